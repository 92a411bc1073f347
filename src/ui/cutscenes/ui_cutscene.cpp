#include "ui/cutscenes/ui_cutscene.h"

#include "common/clock.h"
#include "ui/cutscenes/ui_cutscene_segment.h"

DEFINE_CLASS(UICutscene)
DEFINE_CLASS(UICreditCutscene)
DEFINE_CLASS(UIOpenChestCutscene)

void UICutscene::Next()
{
    for (UICutsceneSegment* segment : object().GetAllBelow<UICutsceneSegment>()) {
        if (!segment->isStarted) continue; // a tap in the first frame finds them all waiting
        if (segment->isPlaying)
            segment->Fastforward();
        else if (!segment->isEnded)
            segment->Finish();
    }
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
