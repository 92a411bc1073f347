// Tints a unit's body by its strongest condition, and makes a defeated body dissolve. Belongs on the object that
// contains the parts of the body to tint, but not the shadow.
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
    // Restores the template's colours and makes a dissolved body visible again.
    void ResetState() { SetSkinState(SkinState::Normal, true); }

    struct Key {
        static constexpr const char* TONE_COLOR = "_ToneColor";
        static constexpr const char* TONE_INTENSITY = "_ToneIntensity";
        static constexpr const char* DISSOLVE_STEP = "_DissolveStep";
    };
    // Set a value in all materials that have it, or restore the template's value.
    void Set(std::string_view key, const Material::Value& value);
    void Reset(std::string_view key);
    void ResetMaterials();                                          // restores all values
    void SetDissolve(float step) { Set(Key::DISSOLVE_STEP, step); } // from 1, fully visible, to 0, invisible

    void CacheComponents() override;
    void RegisterBaseEvents() override;

private:
    void RegisterFlagEvents();
    void UnregisterFlagEvents();
    void RenderSkinState(); // shows the unit's strongest condition
    SkinState FindSkinState() const;

    struct Skin {
        Ref<WorldRenderer> renderer;
        Material backup; // a copy of the template's material
    };
    std::vector<Skin> skins;
    SkinState _skinState = SkinState::Normal;
};
