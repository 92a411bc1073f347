/*
 * Passes a badge refresh on only while the lobby is the current stage.
 */
#include "units/lobby_mark.h"

#include "stages/stage.h"

void LobbyMark::Refresh()
{
    if (Stage::currentIsLobby()) working.Ask();
}
