/*
 * Schedules a badge update in the lobby or, with isInBattles, in every stage.
 */
#include "units/new_mark_keeper.h"

#include "stages/stage.h"

void NewMarkKeeper::Refresh()
{
    if (isInBattles || Stage::currentIsLobby()) updating.Schedule();
}
