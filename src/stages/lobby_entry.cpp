#include "stages/lobby_entry.h"

#include "platform/sound.h"
#include "ui/ui.h"

Routine EnterLobby()
{
    co_await UI::Clear();
    for (const char* context : {"UINpcContext", "UIDashboardContext", "UILobbyContext"})
        UI::OpenUI("Contexts", context);
    Sound::StartPlaylist("Lobby");
}
