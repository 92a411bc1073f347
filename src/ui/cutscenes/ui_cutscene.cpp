/*
 * Passes a tap on to the segments below the cutscene, and keeps a shared count raised while the
 * cutscene is enabled.
 */
#include "ui/cutscenes/ui_cutscene.h"

#include "common/clock.h"
#include "ui/cutscenes/ui_cutscene_segment.h"

DEFINE_CLASS(UICutscene)
DEFINE_CLASS(UICreditCutscene)
DEFINE_CLASS(UIOpenChestCutscene)

void UICutscene::Next()
{
    for (UICutsceneSegment* segment : object().GetAllBelow<UICutsceneSegment>()) {
        if (!segment->isStarted) continue; // a tap in the first frame must not end segments that haven't started
        if (segment->isPlaying)
            segment->Fastforward();
        else if (!segment->isEnded)
            segment->Finish();
    }
}

void UICutscene::OnEnableRoutine()
{
    CLOCK::Count(&CLOCK::stopEffectAgentCount, 1);
    OnEnableSubRoutine();
}

// Takes back exactly what OnEnableRoutine() added. The count is shared, so a missing decrement
// would leave it raised.
void UICutscene::OnDisableRoutine()
{
    CLOCK::Count(&CLOCK::stopEffectAgentCount, -1);
    OnDisableSubRoutine();
}
