// Shows the conditions of a unit on its skin: the strongest one tints it. A dying body dissolves. It stands on
// the part of the body that takes part, so that the shadow keeps its colour.
#pragma once

#include "core/figure_enums.h"
#include "engine/world/material.h"
#include "figures/figure_component.h"

class WorldRenderer;

class MaterialControl : public FigureComponent {
    CLASS(MaterialControl, FigureComponent)

    using SkinState = SkinStateName;
    Event<SkinState> onSkinStateChange;

    SkinState skinState() const { return _skinState; }
    void SetSkinState(SkinState value, bool force = false);
    // The template's looks again.
    void ResetState() { SetSkinState(SkinState::Normal, true); }

    struct Key {
        static constexpr const char* TONE_COLOR = "_ToneColor";
        static constexpr const char* TONE_INTENSITY = "_ToneIntensity";
        static constexpr const char* DISSOLVE_STEP = "_DissolveStep";
    };
    // On every skin that has the value; the second gives back what the template says.
    void Set(std::string_view key, const Material::Value& value);
    void Reset(std::string_view key);
    void ResetMaterials();                                          // all values
    void SetDissolve(float step) { Set(Key::DISSOLVE_STEP, step); } // 1 is whole, 0 gone

    void CacheComponents() override;
    void RegisterBaseEvents() override;

private:
    void RegisterFlagEvents();
    void UnregisterFlagEvents();
    void RenderSkinState(); // of the unit's strongest condition
    SkinState FindSkinState() const;

    struct Skin {
        Ref<WorldRenderer> renderer;
        Material backup; // as the template has it
    };
    std::vector<Skin> skins;
    SkinState _skinState = SkinState::Normal;
};
