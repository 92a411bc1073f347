/*
 * Turns clicks into stage changes: the action asks through an event, while a map spot calls Stage
 * directly.
 */
#include "stages/stage_ways.h"

#include "events/events.h"
#include "stages/stage.h"

DEFINE_CLASS(StageTranslateRequestAction)
DEFINE_CLASS(StageLoader)

void StageTranslateRequestAction::Execute()
{
    Events::StageTranslateRequest.Ask(contextName, stageIndex, stageQuality);
}

void StageLoader::OnClick()
{
    if (spot) Stage::Translate(spot->context, spot->quality, spot->idx);
}
