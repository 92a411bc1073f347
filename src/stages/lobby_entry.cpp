/*
 * Clears the interface, waits until the lobby scene has loaded, then opens the three lobby
 * contexts and starts the music.
 */
#include "stages/lobby_entry.h"

#include "common/audio.h"
#include "platform/scenes.h"
#include "ui/ui.h"

Routine EnterLobby()
{
    co_await UI::Clear();
    Scenes::LoadAdditively("Lobby");
    while (!Scenes::isLoaded("Lobby")) co_await NextFrame();
    for (const char* context : {"UINpcContext", "UIDashboardContext", "UILobbyContext"})
        UI::OpenUI("Contexts", context);
    Audio::PlayPlaylist("Lobby");
}
