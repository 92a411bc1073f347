// For tests that need game data: installs settings and tables as the game does.
#pragma once

#include "core/query_data.h"
#include "data/database.h"
#include "data/world_settings.h"
#include "engine/frame_loop.h"
#include "files.h"
#include "managers.h"

#include <algorithm>

// Installs all settings in resources/Settings/.
inline void InstallSettings()
{
    std::vector<Ref<WorldSettings>> settings;
    for (const std::string& path : Resources::List("Settings"))
        settings.push_back(dynamic_cast<WorldSettings*>(Resources::LoadAsset(path)));
    FrameLoop::StartCoroutine(WorldSettings::Install(settings));
    FrameLoop::Step(0.02f);
}

// Writes a table of the test's own. From then on, the game reads no resources but those that the test writes.
inline void WriteTable(const std::string& name, const std::string& items)
{
    WriteResource("Database/Xml Data/" + name + ".xml", "<Root>" + items + "</Root>");
}

// Returns the XML cells of a row, from a text such as "power_base=3&star=5".
inline std::string Cells(const std::string& text)
{
    std::string cells;
    for (const QueryClauseData& cell : QueryDataExtension::ToQueryData("?" + text, "").clauseData)
        cells += FormatText("<{0}>{1}</{0}>", cell.key, cell.value);
    return cells;
}

// Installs and loads tables, as the game does at its start.
inline void InstallTables(const std::vector<Ref<Database>>& tables)
{
    if (!Trigger::i) AddManagers();
    FrameLoop::StartCoroutine(Database::Install(tables));
    FrameLoop::Steps(static_cast<int>(tables.size()) + 2); // replacing a table takes a frame
    Database::EnqueueJobs();
    Job::i->Run("");
    while (!Job::i->isComplete) FrameLoop::Step(0.02f);
    FrameLoop::Step(0.02f);
}

// Installs and loads the tables with these class names.
inline void LoadTables(const std::vector<std::string>& classNames)
{
    std::vector<Ref<Database>> tables;
    for (const std::string& name : classNames) tables.emplace_back(Database::LoadAsset(name));
    InstallTables(tables);
}

// Returns the class names of all tables in resources/Database/Xml Data/.
inline std::vector<std::string> ShippedTables()
{
    std::vector<std::string> names;
    for (const std::string& path : Resources::List("Database/Xml Data")) {
        const std::string name = path.substr(path.rfind('/') + 1);
        if (ClassInfo::Find(name)) names.push_back(name);
    }
    // UnitEffectTable comes first, because definitions of other tables look up effects while they load.
    std::stable_partition(names.begin(), names.end(),
                          [](const std::string& name) { return name == "UnitEffectTable"; });
    return names;
}

// Installs and loads all tables of the game except MenuTable, which needs the UI.
inline void LoadAllTables()
{
    std::vector<std::string> tables = ShippedTables();
    tables.insert(tables.begin(), "UnitFactionTable"); // has no XML file, so ShippedTables() leaves it out
    LoadTables(tables);
}
