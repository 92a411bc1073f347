// A part of a stage, such as one wave of enemies. It has the decks that the player, the enemies and the guests bring to
// the battlefield. The decks of enemies and guests are created together with the stage.
#pragma once

#include "core/unit_enums.h"
#include "engine/coroutine.h"
#include "engine/object.h"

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
        Ref<Deck> combatant = {}, turret = {}, core = {}; // each may be `nullptr`

        std::array<Ref<Deck>, 3> decks() const { return {combatant, turret, core}; }
        Coroutine Initialize() const;
        Coroutine Deinitialize() const;
        // Removes a deck's units from the battlefield. Disposes the deck, too, unless it's the player's.
        Coroutine DeinitializeDeck(Ref<Deck> deck) const;
    };
    enum class DeckOption { All, Player, Enemy, Guest };

    Phase(Stage& stage, int idx, bool isLast) : stage(&stage), idx(idx), isLast(isLast) {}

    const Ref<Stage> stage;
    const int idx;
    const bool isLast;
    Faction player{this, UnitFactionName::Player}, enemy{this, UnitFactionName::Bot},
        guest{this, UnitFactionName::Guest};

    // Enter() notifies the context, the stage, then the bus. Exit() notifies the bus, then the stage.
    void Enter();
    void Exit();
    // Places the phase's units on the battlefield. Of the player's decks, places only those that the stage uses.
    Coroutine Initialize(DeckOption sides = DeckOption::All);
    // Removes the phase's units from the battlefield. Disposes enemies and guests, and their decks.
    Coroutine Deinitialize(DeckOption sides = DeckOption::All);
};
