// The base of cutscenes. While one shows in a battle, the battle's effects stand still.
#pragma once

#include "ui/ui_division.h"

class UICutscene : public UIDivision {
    CLASS(UICutscene, UIDivision)
    HANDLERS(Next)

    static constexpr const char* QUERY_APP_NEXT = "Next";

    // Completes the step that is still being said or shown, and ends one that is complete.
    void Next();

    UIDivisionCategory category() const override { return UIDivisionCategory::UICutscene; }
    void OnEnableRoutine() override;
    void OnDisableRoutine() override;
};

// Two whose templates do it all.
class UICreditCutscene : public UICutscene {
    CLASS(UICreditCutscene, UICutscene)
};
class UIOpenChestCutscene : public UICutscene {
    CLASS(UIOpenChestCutscene, UICutscene)
};
