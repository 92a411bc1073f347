// The abilities of one unit, grouped by what fires them. If the unit has no ability of a group, the list is
// empty, or the single ability is `nullptr`.
#pragma once

#include "core/ability_enums.h"
#include "units/unit_sub_class.h"

#include <string>
#include <vector>

class Ability;

class UnitAbilityData : public UnitSubClass {
public:
    using AbilityList = std::vector<Ref<Ability>>;

    // Lets the cooltimes run while the unit is on the battlefield.
    explicit UnitAbilityData(Unit& unit);

    // Motions with MotionAbilityType::Special use the special abilities instead of `attack` and `skill`.
    Ref<Ability> attack, attackSpecial, skill, skillSpecial;
    AbilityList counterSelfDamaged, counterSelfRetired, hookAllyDamaged, hookAllyRetired, hookEnemyDamaged,
        hookEnemyRetired, auraLive, auraIdle, auraMove;

    // Creates the abilities that the unit's definition names.
    void Create();
    // Add or remove the passive effects that the abilities have on the unit and its faction. Adding them again changes
    // nothing. RemoveAllPassives returns false if there was nothing to remove.
    void AddAllPassives();
    bool RemoveAllPassives();
    void UpdateCooltime();
    void DisposeAll();

private:
    Ref<Ability> GetAbility(const std::string& MID, AbilityType type);
    AbilityList GetAbilityList(const std::vector<std::string>& MIDs, AbilityType type);
    // Calls `operation` for all abilities except attackSpecial and skillSpecial.
    template <class Callback>
    void ForEach(Callback operation) const;

    bool arePassivesOn = false;
};
