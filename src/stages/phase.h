// One wave of a stage: who stands on the field for the player, for the night, and as a guest. Foes and guests are
// made with the stage.
#pragma once

#include "core/unit_enums.h"
#include "platform/object.h"
#include "platform/routine.h"

#include <array>
#include <vector>

class Deck;
class Stage;
class Unit;

class Phase : public Object {
public:
    struct Faction {
        UnitFactionName faction = UnitFactionName::None;
        Ref<Deck> combatant, turret, core; // each may be none

        std::array<Ref<Deck>, 3> decks() const { return {combatant, turret, core}; }
    };

    Phase(Stage& stage, int idx, bool isLast) : stage(&stage), idx(idx), isLast(isLast) {}

    const Ref<Stage> stage;
    const int idx;
    const bool isLast;
    Faction player{UnitFactionName::Player, {}, {}, {}}, enemy{UnitFactionName::Bot, {}, {}, {}},
        guest{UnitFactionName::Guest, {}, {}, {}};

    // Tells the context, the stage and the bus; leaving goes the other way round.
    void Enter();
    void Exit();
    // Puts its units on the field, as far as the stage uses their decks.
    Routine Initialize();
    // Takes them off again. Foes and guests are gone for good.
    Routine Deinitialize();
};
