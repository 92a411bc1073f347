/*
 * One action runs its handlers, at most once if isOneShot is set; the other plays its clip, or
 * logs an error while the audio isn't ready.
 */
#include "ui/widgets/play_action.h"

#include "common/audio.h"
#include "engine/log.h"

DEFINE_CLASS(PlayActionOnMonoEvent)
DEFINE_CLASS(PlayAudioAction)

void PlayActionOnMonoEvent::Execute()
{
    if (isOneShot && isExecuted) return;
    // Set before the handlers run, so that one which leads back here can't run a one-shot action
    // twice.
    isExecuted = true;
    onExecute.Execute();
}

void PlayAudioAction::Execute()
{
    if (!Audio::isReady())
        Log::Error(Audio::LOG_FORMAT_NOT_READY);
    else if (isOneshot)
        Audio::PlayOneshot(clipName);
    else
        Audio::PlayPlaylist(clipName);
}
