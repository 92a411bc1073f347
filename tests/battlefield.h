// A fixture with an empty battlefield and all units of the game.
#pragma once

#include "abilities/ability_table.h"
#include "common/object_pool.h"
#include "engine/scenes.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "figures/figure_target_control.h"
#include "figures/pathway.h"
#include "loaded_tables.h"
#include "units/unit_table.h"

#include <gtest/gtest.h>
#include <stdexcept>

struct Battlefield : testing::Test {
    void SetUp() override
    {
        AddManagers();
        InstallSettings();
        std::vector<std::string> tables = ShippedTables();
        tables.insert(tables.begin(), "UnitFactionTable"); // has no XML file, so ShippedTables() leaves it out
        LoadTables(tables);

        Scenes::LoadAdditively("Path_OuterWall");
        FrameLoop::Step(0.02f);
    }

    // Adds a unit at `place`, which is also its post, and waits until its figure is loaded.
    Unit& Add(UnitFactionName faction, const std::string& model, Vector3 place)
    {
        UnitReference* kind = UnitTable::i->FindReference([&](auto& reference) { return reference.model == model; });
        Unit& unit = Unit::Create(false, faction, 1, *kind);
        FrameLoop::StartCoroutine(unit.SummonInitialize(unit, place, Unit::MinionDestinationType::SummonPosition));
        for (int frame = 0; !unit.figure; ++frame) {
            if (frame > 500) throw std::runtime_error(model + " gets no figure");
            FrameLoop::Step(0.02f);
        }
        unit.Activate();
        return unit;
    }

    // Adds all projectiles and particles to the pool.
    static void FillPool()
    {
        for (const char* category : {ObjectPool::Category::PROJECTILES, ObjectPool::Category::PARTICLES})
            for (const std::string& path : Resources::List(std::string("World/") + category))
                ObjectPool::RegisterPoolObject(path.substr(path.find('/') + 1), 10, category);
    }

    static FigureStateID StateOf(const Unit& unit)
    {
        return unit.isActivated() ? unit.figure->AI->figureStateID() : FigureStateID::None;
    }

    // Waits until the condition holds, and returns the seconds it took. After a minute, the test fails.
    template <class Condition>
    static float SecondsUntil(Condition condition, std::source_location caller = std::source_location::current())
    {
        for (int frame = 0; frame < 3000; ++frame) {
            if (condition()) return static_cast<float>(frame) * 0.02f;
            FrameLoop::Step(0.02f);
        }
        ADD_FAILURE_AT(caller.file_name(), static_cast<int>(caller.line()))
            << "the condition didn't become true within a minute";
        return 60;
    }
};
