// The base of cutscenes. While one shows in a battle, the battle's effects stand still.
#pragma once

#include "ui/ui_division.h"

class UICutscene : public UIDivision {
    CLASS(UICutscene, UIDivision)
    HANDLERS(Next)

    static constexpr const char* QUERY_APP_NEXT = "Next";

    // Completes what is still being said or shown, and ends what is complete.
    void Next();

    UIDivisionCategory category() const override { return UIDivisionCategory::UICutscene; }
    void OnEnableRoutine() override;
    void OnDisableRoutine() override;
};

// One step of a cutscene, as Next sees it.
class UICutsceneStep {
public:
    virtual ~UICutsceneStep() = default;
    virtual bool isStepPlaying() const = 0;
    virtual bool isStepEnded() const = 0;
    virtual void Fastforward() = 0; // to the end of what it shows
    virtual void Finish() = 0;      // and on to the next one
};
