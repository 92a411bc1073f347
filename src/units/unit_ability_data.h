// The live abilities of one unit, by what fires them. Those of a unit that has none are empty.
#pragma once

#include "abilities/ability_enums.h"
#include "units/unit_sub_class.h"

#include <functional>
#include <string>
#include <vector>

class Ability;
class UnitFaction;

class UnitAbilityData : public UnitSubClass {
public:
    using AbilityList = std::vector<Ref<Ability>>;

    // Adds its registrations to the unit's.
    explicit UnitAbilityData(Unit& unit);

    Ref<Ability> attack, attackSpecial, skill, skillSpecial; // the special ones belong to special motions
    AbilityList counterSelfDamaged, counterSelfRetired, hookAllyDamaged, hookAllyRetired, hookEnemyDamaged,
        hookEnemyRetired, auraLive, auraIdle, auraMove;

    // Makes the abilities that the unit's definition names.
    void Create();
    // Puts the passive effects on the unit and on its side, each once.
    void Initialize();
    void AddAllPassives();
    void RemoveAllPassives();
    void UpdateCooltime();
    void DisposeAll();

private:
    Ref<Ability> GetAbility(const std::string& MID, AbilityType type);
    AbilityList GetAbilityList(const std::vector<std::string>& MIDs, AbilityType type);
    // Attack, skill and those of the lists.
    void ForEach(const std::function<void(Ability&)>& operation) const;
    bool CheckFaction(const UnitFaction* faction) const;
    bool CheckEquippingFaction();
    bool CheckUnequippingFaction();

    bool arePassivesOn = false;
};
