// What a unit of one model and star is before it has lived: its looks, scales, base values and abilities.
#pragma once

#include "core/leveling_value.h"
#include "core/ordered_map.h"
#include "data/instance_data.h"
#include "units/animator_state.h"
#include "units/regeneration.h"
#include "units/unit_attribute_data.h"
#include "units/unit_figure_table.h"
#include "units/value_boosters.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class UnitReference;

struct UnitSpeedData {
    float movement = 0; // 0 for what doesn't walk
    float rotation = 0;
};

// What its body plays while nothing else is asked of it.
struct UnitMotionData {
    UnitMotion idle, move;
};

// The values that a unit's detail screen shows, at level 1 and grade 0, each as a text in a number format.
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
    int order = 0; // in lists
    int star = 0;
    bool isDefault = false, isPotential = false;
    bool isInitial = false; // a new account has it, at this level and in this deck
    int initialLevel = 0;
    std::string initialDeckSID; // how the deck's SID begins
    int initialDeckSlotIndex = 0;
    UnitModelAttributeData attribute;
    float vision = 0; // how far it sees
    UnitSpeedData speed;
    UnitMotionData motion;
    float recovery = 0;
    LevelingFloat power; // at grade and level 0, like all that grow with them
    float attackPowerFactor = 0, skillPowerFactor = 0;
    LevelingFloat penetration;
    ConditionalValueBooster critical;
    ContextualValueBooster boost;
    float aggression = 0;
    Regeneration regeneration;
    LevelingFloat health, defence;
    ConditionalValueBooster block;
    ContextualValueBooster resistance;

    // Models of abilities: the four that it uses, and those that answer what happens.
    std::string abilityAttack, abilityAttackSpecial, abilitySkill, abilitySkillSpecial;
    std::vector<std::string> abilityCounterSelfDamaged, abilityCounterSelfRetired;
    std::vector<std::string> abilityHookAllyDamaged, abilityHookAllyRetired;
    std::vector<std::string> abilityHookEnemyDamaged, abilityHookEnemyRetired;
    std::vector<std::string> abilityAuraLive, abilityAuraIdle, abilityAuraMove;
    int baseExp = 0; // for the account that defeats it

    FIELDS(order, star, vision, recovery, aggression)
    void SubInitializeData(const InstanceScheme& row) override;

    // None when the table has no such figure.
    UnitFigureReference* figure() const;
    // Of its body; 0 without a figure.
    float scale() const;
    int maxGrade() const { return std::min(star, 5); }
    const UnitReferenceDisplayData& display() const;
    std::string ToString() const;

private:
    mutable UnitFigureReference* _figure = nullptr;
    mutable std::unique_ptr<UnitReferenceDisplayData> _display;
};
