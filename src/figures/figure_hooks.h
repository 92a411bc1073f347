// Hooks fire the abilities with which a unit reacts to something, such as a hit on an ally. Each hook has one occasion
// and its own list of abilities.
#pragma once

#include "core/unit_enums.h"
#include "events/bus_event.h"
#include "figures/figure_sub_class.h"
#include "units/unit_figure_table.h"

#include <vector>

class Ability;
class UnitAbilityData;

class FigureHook : public FigureSubClass {
public:
    using AbilityList = std::vector<Ref<Ability>>;

    const AbilityList& abilityList() const;

    // Executes all abilities whose cooltime is over, at the unit's position.
    virtual void ExecuteAbility();
    void ForceExecuteAbility() { ExecuteAbility(); }

    // Restarts the cooltimes of all abilities.
    void Activate() override;

protected:
    // When a hook fires: at each `event` about a unit that has this `relation` to the hook's own unit.
    struct Occasion {
        const BusEvent<Ref<Unit>>* event;
        UnitRelationName relation;
    };

    // Makes a hook that other code fires. It plays `particles` each time.
    FigureHook(Unit& unit, AbilityList UnitAbilityData::*abilities, FXAttachment UnitFigure::FXData::*particles)
        : FigureSubClass(unit), abilities(abilities), particles(particles)
    {}
    // Makes a hook that fires at each event that matches `occasion`.
    FigureHook(Unit& unit, AbilityList UnitAbilityData::*abilities, Occasion occasion);

private:
    bool isForHits() const;
    bool IsValid() const;

    AbilityList UnitAbilityData::*abilities;
    FXAttachment UnitFigure::FXData::*particles = nullptr;
    Occasion occasion{};
};

class OnFigureSelfDamagedHook : public FigureHook {
public:
    explicit OnFigureSelfDamagedHook(Unit& unit);
};
class OnFigureSelfRetireHook : public FigureHook {
public:
    explicit OnFigureSelfRetireHook(Unit& unit);
};
class OnFigureAllyDamagedHook : public FigureHook {
public:
    explicit OnFigureAllyDamagedHook(Unit& unit);
};
class OnFigureAllyRetireHook : public FigureHook {
public:
    explicit OnFigureAllyRetireHook(Unit& unit);
};
class OnFigureEnemyDamagedHook : public FigureHook {
public:
    explicit OnFigureEnemyDamagedHook(Unit& unit);
};
class OnFigureRetireHook : public FigureHook { // fires when an enemy retires
public:
    explicit OnFigureRetireHook(Unit& unit);
};

// Fired by the hit events of motions whose `ability` is Idle or Move.
class OnFigureIdleHook : public FigureHook {
public:
    explicit OnFigureIdleHook(Unit& unit);
};
class OnFigureMoveHook : public FigureHook {
public:
    explicit OnFigureMoveHook(Unit& unit);
};

// Fires once a second while the unit is on the battlefield.
class OnFigureLiveHook : public FigureHook {
public:
    explicit OnFigureLiveHook(Unit& unit);
    void ExecuteAbility() override;

private:
    void Update();
    float liveDelta = 0; // seconds since the hook last fired
};

// Pauses the body's clock while a hit or a condition stops the unit, and counts down the seconds in Unit::isStucked.
// Unlike the other hooks, it fires no abilities.
class OnFigureUpdateHook : public FigureSubClass {
public:
    explicit OnFigureUpdateHook(Unit& unit);

private:
    void UpdateClockState();
};
