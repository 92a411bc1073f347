/*
 * Translates the difficulty for titles and, on each update, colours the background after the
 * running stage.
 */
#include "stages/difficulty.h"

#include "common/translation.h"
#include "engine/world/world_sprite.h"
#include "stages/stage.h"

DEFINE_CLASS(DifficultyLight)

std::string InDifficulty(StageQuality quality, const std::string& text)
{
    if (quality == StageQuality::Normal) return text;
    return Translation::Get("MapWindow_InDifficulty_FORMAT",
                            Translation::Get(FormatText("MapWindow_Difficulty_{0}", quality)), text);
}

void DifficultyLight::OnUpdate()
{
    // Read anew on each update, so a change of stage needs no event. Without a stage, the default
    // colour applies, as for Normal.
    const StageQuality quality = Stage::current() ? Stage::current()->quality() : StageQuality::Normal;
    if (auto* land = object().Get<WorldSprite>())
        land->color = quality == StageQuality::Hell ? hell : quality == StageQuality::Nightmare ? nightmare : Color{};
}
