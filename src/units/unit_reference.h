// The definition of a kind of unit: its looks, attributes, base values and abilities. A model has a definition of its
// own for each number of stars.
#pragma once

#include "core/leveling_value.h"
#include "core/ordered_map.h"
#include "data/instance_data.h"
#include "units/regeneration.h"
#include "units/unit_attribute_data.h"
#include "units/unit_figure_table.h"
#include "units/unit_motion.h"
#include "units/value_boosters.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class UnitReference;

struct UnitSpeedData {
    float movement = 0; // 0 for units that can't walk
    float rotation = 0;
};

// The motions with which a unit stands and walks, except during attacks and skills.
struct UnitMotionData {
    UnitMotion idle, move;
};

// The values at level 1 and grade 0, which screens show for units that the player doesn't own. Each function takes a
// number format and returns the value as a text.
struct UnitReferenceDisplayData {
    explicit UnitReferenceDisplayData(const UnitReference& reference);

    OrderedMap<std::string, std::function<std::string(std::string_view format)>> property;
};

class UnitReference : public InstanceReference {
public:
    static constexpr const char* LOG_FORMAT_NOT_FOUND = "Unit Model Not Found: {0}";

    std::string model; // with `star` it selects the definition
    std::string figureModel;
    float figureScale = 0;
    int order = 0; // position in sorted lists
    int star = 0;
    bool isDefault = false, isPotential = false; // no rule reads these
    bool isInitial = false;                      // new players get the unit, at `initialLevel` and in the initial deck
    int initialLevel = 0;
    std::string initialDeckSID; // the beginning of the initial deck's SID
    int initialDeckSlotIndex = 0;
    UnitModelAttributeData attribute;
    float vision = 0; // how many metres it sees
    UnitSpeedData speed;
    UnitMotionData motion;
    float recovery = 0;
    // For this and the other LevelingFloats, read baseValue(), the value at grade 0 and level 1. Don't read value(),
    // which is lower because it is for level 0.
    LevelingFloat power;
    float attackPowerFactor = 0, skillPowerFactor = 0;
    LevelingFloat penetration;
    ConditionalValueBooster critical;
    ContextualValueBooster boost;
    float aggression = 0;
    Regeneration regeneration;
    LevelingFloat health, defence;
    ConditionalValueBooster block;
    ContextualValueBooster resistance;

    // MIDs of the unit's abilities: first its attack and its skill with their special variants, then those that hooks
    // fire (see figure_hooks.h).
    std::string abilityAttack, abilityAttackSpecial, abilitySkill, abilitySkillSpecial;
    std::vector<std::string> abilityCounterSelfDamaged, abilityCounterSelfRetired;
    std::vector<std::string> abilityHookAllyDamaged, abilityHookAllyRetired;
    std::vector<std::string> abilityHookEnemyDamaged, abilityHookEnemyRetired;
    std::vector<std::string> abilityAuraLive, abilityAuraIdle, abilityAuraMove;
    int baseExp = 0; // experience for defeating it; see UnitExtension::ToAccountExp

    FIELDS(order, star, vision, recovery, aggression)
    void SubInitializeData(const InstanceScheme& row) override;

    UnitFigureReference* figure() const; // `nullptr` if the table has no such figure
    float scale() const;                 // scale of the body; 0 without a figure
    int maxGrade() const { return std::min(star, 5); }
    const UnitReferenceDisplayData& display() const;
    std::string ToString() const;

private:
    mutable UnitFigureReference* _figure = nullptr;
    mutable std::unique_ptr<UnitReferenceDisplayData> _display;
};
