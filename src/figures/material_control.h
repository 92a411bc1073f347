// Shows the conditions of a unit on its skin: the strongest one tints it. A dying body dissolves.
#pragma once

#include "figures/figure_component.h"

class MaterialControlNode;

ENUM(SkinStateName, Focused, Stucked, Stonized, Frozen, Sentenced, Chilling, Burning, Poisoned, Invisible, Berserked,
     Normal)

class MaterialControl : public FigureComponent {
    CLASS(MaterialControl, FigureComponent)

    using SkinState = SkinStateName;
    struct Key {
        static constexpr const char* TONE_COLOR = "_ToneColor";
        static constexpr const char* TONE_INTENSITY = "_ToneIntensity";
        static constexpr const char* DISSOLVE_STEP = "_DissolveStep"; // 1 is whole, 0 gone
    };

    Event<SkinState> onSkinStateChange;
    std::vector<Ref<MaterialControlNode>> materialControlNodeList;

    SkinState skinState() const { return _skinState; }
    void SetSkinState(SkinState value, bool force = false);
    // The template's looks again.
    void ResetState() { SetSkinState(SkinState::Normal, true); }

    void SetTone(Color color, float intensity);
    void ResetTone();
    void SetDissolve(float step);
    void ResetDissolve();

    void CacheComponents() override;
    void RegisterBaseEvents() override;

private:
    void RegisterFlagEvents();
    void UnregisterFlagEvents();
    void RenderSkinState(); // of the unit's strongest condition
    SkinState _skinState = SkinState::Normal;
};
