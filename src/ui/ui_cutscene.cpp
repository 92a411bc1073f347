/*
 * Moves the steps of a cutscene on, and holds one count in the clock's stopEffectAgentCount from
 * the enable routine to the disable routine.
 */
#include "ui/ui_cutscene.h"

#include "stages/clock.h"

DEFINE_CLASS(UICutscene)

void UICutscene::Next()
{
    // One call either completes a playing step or finishes it, not both.
    for (UICutsceneStep* step : object().GetAllBelow<UICutsceneStep>())
        if (step->isStepPlaying())
            step->Fastforward();
        else if (!step->isStepEnded())
            step->Finish();
}

static void StopEffects(int change)
{
    if (CLOCK::i) CLOCK::i->stopEffectAgentCount.SetValue(CLOCK::i->stopEffectAgentCount.value() + change);
}

void UICutscene::OnEnableRoutine()
{
    StopEffects(1);
    OnEnableSubRoutine();
}

void UICutscene::OnDisableRoutine()
{
    StopEffects(-1);
    OnDisableSubRoutine();
}
