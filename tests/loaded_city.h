// The account, the interface and all tables, for tests of the city's windows: there at once, without the way through
// title and loading.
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
    std::vector<std::string> tables = ShippedTables();
    tables.insert(tables.begin(), "UnitFactionTable");
    tables.emplace_back("MenuTable");
    LoadTables(tables);
}
