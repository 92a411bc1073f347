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
        Phase* phase;
        UnitFactionName faction;
        Ref<Deck> combatant = {}, turret = {}, core = {}; // each may be none

        std::array<Ref<Deck>, 3> decks() const { return {combatant, turret, core}; }
        Routine Initialize() const;
        Routine Deinitialize() const;
        // A deck that isn't the player's goes with its units.
        Routine DeinitializeDeck(Ref<Deck> deck) const;
    };
    enum class DeckOption { All, Player, Enemy, Guest };

    Phase(Stage& stage, int idx, bool isLast) : stage(&stage), idx(idx), isLast(isLast) {}

    const Ref<Stage> stage;
    const int idx;
    const bool isLast;
    Faction player{this, UnitFactionName::Player}, enemy{this, UnitFactionName::Bot},
        guest{this, UnitFactionName::Guest};

    // Tells the context, the stage and the bus; leaving goes the other way round.
    void Enter();
    void Exit();
    // Puts its units on the field, the player's as far as the stage uses their decks.
    Routine Initialize(DeckOption sides = DeckOption::All);
    // Takes them off again. Foes and guests are gone for good.
    Routine Deinitialize(DeckOption sides = DeckOption::All);
};
