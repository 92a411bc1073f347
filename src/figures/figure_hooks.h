// Abilities that answer what happens: each hook has one occasion and fires those of its unit's abilities
// that are ready, at the unit's own place.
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

    // Fires all that are ready.
    virtual void ExecuteAbility();
    // For who has no event: the timer, and the hits of motions.
    void ForceExecuteAbility() { ExecuteAbility(); }

    // Their cooltimes begin anew.
    void Activate() override;

protected:
    // An event of the bus, told of a unit that stands so to this one.
    struct Occasion {
        const BusEvent<Ref<Unit>>* event;
        UnitRelationName relation;
    };

    // Shows its particles each time.
    FigureHook(Unit& unit, AbilityList UnitAbilityData::*abilities, FXAttachment UnitFigure::FXData::*particles)
        : FigureSubClass(unit), abilities(abilities), particles(particles)
    {}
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
class OnFigureRetireHook : public FigureHook { // of an enemy
public:
    explicit OnFigureRetireHook(Unit& unit);
};

// By hits of motions that are marked for them.
class OnFigureIdleHook : public FigureHook {
public:
    explicit OnFigureIdleHook(Unit& unit);
};
class OnFigureMoveHook : public FigureHook {
public:
    explicit OnFigureMoveHook(Unit& unit);
};

// Once a second while the unit is on the field.
class OnFigureLiveHook : public FigureHook {
public:
    explicit OnFigureLiveHook(Unit& unit);
    void ExecuteAbility() override;

private:
    void Update();
    float liveDelta = 0; // seconds since the last time
};

// No ability: it stops the body's clock while the unit is stuck or held.
class OnFigureUpdateHook : public FigureSubClass {
public:
    explicit OnFigureUpdateHook(Unit& unit);

private:
    void UpdateClockState();
};
