// The twelve scales by which a unit is classified, each value beside the tag of its name.
#pragma once

#include "platform/fields.h"
#include "units/search_attribute.h"
#include "units/unit_enums.h"

#include <array>
#include <string>

class UnitAttackType;
class UnitCategory;
class UnitFaction;
class UnitForce;
class UnitForm;
class UnitMoveType;
class UnitRace;
class UnitRank;
class UnitRarity;
class UnitRole;
class UnitSize;
class UnitSpeed;

// The place of each scale among the tags.
ENUM(UnitAttributeIndex, Faction, Rarity, Rank, Category, MoveType, Speed, Size, Form, AttackType, Role, Race, Force)

// (how the scale is called, its setter, its values, its place, what counts the kills of each value)
#define UNIT_ATTRIBUTES                                                                                                \
    (faction, SetFaction, UnitFactionName, Faction, UnitFaction), (rarity, SetRarity, Rarity, Rarity, UnitRarity),     \
        (rank, SetRank, UnitRankName, Rank, UnitRank),                                                                 \
        (category, SetCategory, UnitCategoryName, Category, UnitCategory),                                             \
        (moveType, SetMoveType, UnitMoveTypeName, MoveType, UnitMoveType),                                             \
        (speed, SetSpeed, UnitSpeedName, Speed, UnitSpeed), (size, SetSize, UnitSizeName, Size, UnitSize),             \
        (form, SetForm, UnitFormName, Form, UnitForm),                                                                 \
        (attackType, SetAttackType, UnitAttackTypeName, AttackType, UnitAttackType),                                   \
        (role, SetRole, UnitRoleName, Role, UnitRole), (race, SetRace, UnitRaceName, Race, UnitRace),                  \
        (force, SetForce, UnitForceName, Force, UnitForce)

#define UNIT_ATTRIBUTE_ACCESS(item) UNIT_ATTRIBUTE_ACCESS_OF item
#define UNIT_ATTRIBUTE_ACCESS_OF(field, Setter, Values, Place, Entity)                                                 \
    Values field() const                                                                                               \
    {                                                                                                                  \
        return _##field;                                                                                               \
    }                                                                                                                  \
    void Setter(Values value)                                                                                          \
    {                                                                                                                  \
        _##field = value;                                                                                              \
        tags[static_cast<int>(UnitAttributeIndex::Place)] = ToSearchAttribute(value);                                  \
        OnSet(UnitAttributeIndex::Place);                                                                              \
    }
#define UNIT_ATTRIBUTE_FIELD(item) UNIT_ATTRIBUTE_FIELD_OF item
#define UNIT_ATTRIBUTE_FIELD_OF(field, Setter, Values, Place, Entity) Values _##field = Values::None;
#define UNIT_ATTRIBUTE_ENTITY(item) UNIT_ATTRIBUTE_ENTITY_OF item
#define UNIT_ATTRIBUTE_ENTITY_OF(field, Setter, Values, Place, EntityClass) EntityClass* field = nullptr;

// Of a definition. Each scale has a getter and a setter: attribute.SetRace(UnitRaceName::Orc).
class UnitModelAttributeData {
public:
    using Tags = std::array<SearchAttribute, 12>;

    virtual ~UnitModelAttributeData() = default;

    // By UnitAttributeIndex.
    const Tags& tag() const { return tags; }
    // Sets every scale.
    void Reset(const UnitModelAttributeData& source);
    virtual std::string ToString() const;

    FOR_EACH(UNIT_ATTRIBUTE_ACCESS, UNIT_ATTRIBUTES)

protected:
    virtual void OnSet(UnitAttributeIndex) {}

private:
    Tags tags{};
    FOR_EACH(UNIT_ATTRIBUTE_FIELD, UNIT_ATTRIBUTES)
};

// Of a live unit: it also knows the side and the counters that its values stand for.
class UnitAttributeData : public UnitModelAttributeData {
public:
    // Each is none where the tables have no row of the value.
    struct Entity {
        FOR_EACH(UNIT_ATTRIBUTE_ENTITY, UNIT_ATTRIBUTES)
    };
    Entity entity;

    explicit UnitAttributeData(const UnitModelAttributeData& source) { Reset(source); }
    // The side may differ from the definition's.
    UnitAttributeData(const UnitModelAttributeData& source, UnitFactionName faction) : UnitAttributeData(source)
    {
        SetFaction(faction);
    }

    std::string ToString() const override;

protected:
    void OnSet(UnitAttributeIndex index) final;
};
