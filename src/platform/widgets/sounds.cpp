/*
 * Plays a named sound on request or on enabling; an empty name stays silent.
 */
#include "platform/widgets/sounds.h"

#include "platform/sound.h"

DEFINE_CLASS(ClickSound)
DEFINE_CLASS(EnableSound)

void ClickSound::Play()
{
    if (!sound.empty()) Sound::Play(sound);
}

void EnableSound::OnEnable()
{
    if (!sound.empty()) Sound::Play(sound);
}
