// Counts how many clones of each particle and projectile a stage may need, and creates them before the stage begins.
#pragma once

#include "core/ordered_map.h"
#include "engine/coroutine.h"

#include <memory>
#include <string>
#include <vector>

class Ability;
class AbilityReference;
class Deck;
class Phase;
class Unit;
class UnitReference;
struct AbilityBuffData;
struct AbilityFxData;
struct AbilityProjectileData;
struct FXAttachment;
struct FXSequence;

class StagePool {
public:
    // Creates the pools for all phases of a stage. Logs templates that can't be loaded.
    static Coroutine RegisterStagePoolObjects(const std::vector<std::unique_ptr<Phase>>& phaseList);

    OrderedMap<std::string, int> counts; // number of clones by resource path

    void Add(const Phase& phase);
    void Add(const Deck& deck);
    void Add(const Unit& unit);
    void Add(const Ability& ability); // includes the unit it summons, but not that unit's own summons
    void Add(const UnitReference& unit);
    void Add(const AbilityReference& ability);
    void Add(const FXSequence& sequence, int count);
    void Add(const FXAttachment& attachment, int count);
    void Register() const;

private:
    void Add(const AbilityProjectileData& projectile, const AbilityFxData* fx);
    void Add(const AbilityBuffData& buffs);
    void AddFigure(const UnitReference& unit);
    void AddParticle(const std::string& name, int count);
};
