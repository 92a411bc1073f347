// The live abilities of one unit, by what fires them. Those of a unit that has none are empty.
#pragma once

#include "core/ability_enums.h"
#include "units/unit_sub_class.h"

#include <string>
#include <vector>

class Ability;

class UnitAbilityData : public UnitSubClass {
public:
    using AbilityList = std::vector<Ref<Ability>>;

    // Adds the registration for its cooltimes to the unit's.
    explicit UnitAbilityData(Unit& unit);

    Ref<Ability> attack, attackSpecial, skill, skillSpecial; // the special ones belong to special motions
    AbilityList counterSelfDamaged, counterSelfRetired, hookAllyDamaged, hookAllyRetired, hookEnemyDamaged,
        hookEnemyRetired, auraLive, auraIdle, auraMove;

    // Makes the abilities that the unit's definition names.
    void Create();
    // The passive effects, on the unit and on its side. They are there once, however often they are added. Removing
    // them answers whether they were there.
    void AddAllPassives();
    bool RemoveAllPassives();
    void UpdateCooltime();
    void DisposeAll();

private:
    Ref<Ability> GetAbility(const std::string& MID, AbilityType type);
    AbilityList GetAbilityList(const std::vector<std::string>& MIDs, AbilityType type);
    // Attack, skill and those of the lists.
    template <class Callback>
    void ForEach(Callback operation) const;

    bool arePassivesOn = false;
};
