// For tests of the lobby's windows: loads the account, the UI and all tables directly, without the title screen and the
// loading mask.
#pragma once

#include "account/account.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "loaded_tables.h"

inline void LoadCity(int width = 720, int height = 1280)
{
    Screen::OpenHeadless(width, height);
    AddManagers();
    Clone(*Resources::Template("Managers/UI"));
    InstallSettings();
    FrameLoop::StartCoroutine(Account::Install(&CreateAsset<Account>()));
    FrameLoop::Steps(4);
    LoadAllTables();
    LoadTables({"MenuTable"});
}
