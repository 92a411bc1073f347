// Adds heroes and enemies that can't be defeated, for battles that never end.
#pragma once

#include "engine/frame_loop.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "units/unit_table.h"

inline void AddFighter(int number, Vector3 place)
{
    static constexpr const char *heroes[]{"Bram", "Dagna", "Fenn", "Wren", "Skarr"},
        *enemies[]{"Ghoul", "Bonekin", "Nightwolf", "BoneArcher", "Raider"};
    // Number 0 is a Ghoul, 1 is Bram, 2 is a Bonekin, and from 10 on the kinds repeat.
    const bool isHero = number % 2 == 1;
    UnitReference& kind = *UnitTable::Find((isHero ? heroes : enemies)[number / 2 % 5]);
    Unit& unit = Unit::Create(false, isHero ? UnitFactionName::Player : UnitFactionName::Bot, 1, kind);
    // The summoning runs as a coroutine, so the loop below steps the whole game until the figure
    // exists. The health is set last, after the unit was activated.
    FrameLoop::StartCoroutine(unit.SummonInitialize(unit, place, Unit::MinionDestinationType::SummonPosition));
    while (!unit.figure) FrameLoop::Step(0.02f);
    unit.Activate();
    unit.health->current = unit.health->max = 1e9f;
}
