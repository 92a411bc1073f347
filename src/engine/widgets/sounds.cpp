/*
 * Plays named sounds on a press or on enabling. An empty name is valid and stays silent, while
 * FieldProblem reports a name that has no sound.
 */
#include "engine/widgets/sounds.h"

#include "engine/sound.h"

DEFINE_CLASS(ClickSound)
DEFINE_CLASS(EnableSound)

static std::string ProblemOf(const std::string& sound)
{
    return sound.empty() || Sound::Exists(sound) ? "" : "there is no sound '" + sound + "'";
}

std::string ClickSound::FieldProblem() const
{
    return ProblemOf(sound);
}
std::string EnableSound::FieldProblem() const
{
    return ProblemOf(sound);
}

void ClickSound::Play()
{
    if (!sound.empty()) Sound::Play(sound);
}

void EnableSound::OnEnable()
{
    if (!sound.empty()) Sound::PlayAmongMany(sound);
}
