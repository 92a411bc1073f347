// The base of cutscenes. While a cutscene shows, the effects of a battle stand still.
#pragma once

#include "ui/ui_division.h"

class UICutscene : public UIDivision {
    CLASS(UICutscene, UIDivision)
    HANDLERS(Next)

    static constexpr const char* QUERY_APP_NEXT = "Next";

    // Completes the segment that is playing, so that its whole text shows, or ends a segment that is complete.
    void Next();

    UIDivisionCategory category() const override { return UIDivisionCategory::UICutscene; }
    void OnEnableRoutine() override;
    void OnDisableRoutine() override;
};

// Cutscenes without code of their own.
class UICreditCutscene : public UICutscene {
    CLASS(UICreditCutscene, UICutscene)
};
class UIOpenChestCutscene : public UICutscene {
    CLASS(UIOpenChestCutscene, UICutscene)
};
