// A fixture with an empty battlefield and all units of the game.
#pragma once

#include "abilities/ability_table.h"
#include "common/object_pool.h"
#include "engine/game_time.h"
#include "engine/scenes.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "figures/figure_target_control.h"
#include "figures/pathway.h"
#include "loaded_tables.h"
#include "started_game.h"
#include "units/unit_table.h"

#include <stdexcept>

struct Battlefield : testing::Test {
    void SetUp() override
    {
        AddManagers();
        InstallSettings();
        LoadAllTables();

        Scenes::LoadAdditively("Path_OuterWall");
        FrameLoop::Step(0.02f);
    }

    // Adds a unit at `place`, which is also its post, and waits until its figure is loaded.
    static Unit& Add(UnitFactionName faction, const std::string& model, Vector3 place)
    {
        Unit& unit = Unit::Create(false, faction, 1, *UnitTable::Find(model));
        FrameLoop::StartCoroutine(unit.SummonInitialize(unit, place, Unit::MinionDestinationType::SummonPosition));
        if (!StepUntil([&] { return unit.figure; })) throw std::runtime_error(model + " gets no figure");
        unit.Activate();
        return unit;
    }
    // Adds a unit that sees no targets, so it stays where it is and does nothing.
    static Unit& AddIdle(UnitFactionName faction, const std::string& model, Vector3 place)
    {
        Unit& unit = Add(faction, model, place);
        unit.data.finalized.Set(UnitStat::vision, -1);
        unit.data.finalized.Set(UnitStat::block_chance, -1);
        FrameLoop::Step(0.02f); // from the next frame on, other units see it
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

    // Like StepUntil(), but returns how many seconds it took.
    template <class Condition>
    static float SecondsUntil(Condition condition, std::source_location caller = std::source_location::current())
    {
        const double start = GameTime::realNow;
        StepUntil(condition, caller);
        return static_cast<float>(GameTime::realNow - start);
    }
};
