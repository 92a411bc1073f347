// Settings and tables as the game installs them, for tests that need game data.
#pragma once

#include "core/query_data.h"
#include "data/database.h"
#include "data/world_settings.h"
#include "engine/frame_loop.h"
#include "files.h"
#include "managers.h"

#include <algorithm>

// Every settings asset that ships.
inline void InstallSettings()
{
    std::vector<Ref<WorldSettings>> settings;
    for (const std::string& path : Resources::List("Settings"))
        settings.push_back(dynamic_cast<WorldSettings*>(Resources::LoadAsset(path)));
    FrameLoop::StartCoroutine(WorldSettings::Install(settings));
    FrameLoop::Step(0.02f);
}

// A table of the test's own.
inline void WriteTable(const std::string& name, const std::string& items)
{
    WriteResource("Database/Xml Data/" + name + ".xml", "<Root>" + items + "</Root>");
}

// The cells of a row, from "power_base=3&star=5".
inline std::string Cells(const std::string& text)
{
    std::string cells;
    for (const QueryClauseData& cell : QueryDataExtension::ToQueryData("?" + text, "").clauseData)
        cells += FormatText("<{0}>{1}</{0}>", cell.key, cell.value);
    return cells;
}

// Installs and loads tables, in this order, as a start of the game does.
inline void InstallTables(const std::vector<Ref<Database>>& tables)
{
    if (!Trigger::i) AddManagers();
    FrameLoop::StartCoroutine(Database::Install(tables));
    FrameLoop::Steps(static_cast<int>(tables.size()) + 2); // each that stood before takes a frame to go
    Database::EnqueueJobs();
    Job::i->Run("");
    while (!Job::i->isComplete) FrameLoop::Step(0.02f);
    FrameLoop::Step(0.02f);
}

// The same by the names of their classes.
inline void LoadTables(const std::vector<std::string>& classNames)
{
    std::vector<Ref<Database>> tables;
    for (const std::string& name : classNames) tables.emplace_back(Database::LoadAsset(name));
    InstallTables(tables);
}

// Every table that ships with a text and has a class.
inline std::vector<std::string> ShippedTables()
{
    std::vector<std::string> names;
    for (const std::string& path : Resources::List("Database/Xml Data")) {
        const std::string name = path.substr(path.rfind('/') + 1);
        if (ClassInfo::Find(name)) names.push_back(name);
    }
    // Other definitions look effects up while they are made.
    std::stable_partition(names.begin(), names.end(),
                          [](const std::string& name) { return name == "UnitEffectTable"; });
    return names;
}
