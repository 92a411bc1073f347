// The twelve attributes by which a unit is classified, such as its race and its rank.
//
//   attribute.race() == UnitRaceName::Orc
//   attribute.Set(UnitRaceName::Orc);          // the value's type says which attribute to set
#pragma once

#include "core/unit_enums.h"
#include "units/search_attribute.h"

#include <array>
#include <string>
#include <tuple>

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

// The attributes in a unit's definition.
class UnitModelAttributeData {
public:
    using Values =
        std::tuple<UnitFactionName, Rarity, UnitRankName, UnitCategoryName, UnitMoveTypeName, UnitSpeedName,
                   UnitSizeName, UnitFormName, UnitAttackTypeName, UnitRoleName, UnitRaceName, UnitForceName>;
    using Tags = std::array<SearchAttribute, std::tuple_size_v<Values>>;

    UnitModelAttributeData() = default;
    explicit UnitModelAttributeData(const Values& values)
    {
        std::apply([this](auto... value) { (Set(value), ...); }, values);
    }

    template <class Scale>
    Scale Get() const
    {
        return std::get<Scale>(values);
    }
    template <class Scale>
    void Set(Scale value)
    {
        std::get<Scale>(values) = value;
        std::apply(
            [&](const auto&... scale) {
                int place = 0;
                ((std::is_same_v<decltype(scale), const Scale&> ? void(tags[place] = ToSearchAttribute(value)) : void(),
                  ++place),
                 ...);
            },
            values);
    }

    UnitFactionName faction() const { return Get<UnitFactionName>(); }
    Rarity rarity() const { return Get<Rarity>(); }
    UnitRankName rank() const { return Get<UnitRankName>(); }
    UnitCategoryName category() const { return Get<UnitCategoryName>(); }
    UnitMoveTypeName moveType() const { return Get<UnitMoveTypeName>(); }
    UnitSpeedName speed() const { return Get<UnitSpeedName>(); }
    UnitSizeName size() const { return Get<UnitSizeName>(); }
    UnitFormName form() const { return Get<UnitFormName>(); }
    UnitAttackTypeName attackType() const { return Get<UnitAttackTypeName>(); }
    UnitRoleName role() const { return Get<UnitRoleName>(); }
    UnitRaceName race() const { return Get<UnitRaceName>(); }
    UnitForceName force() const { return Get<UnitForceName>(); }

    // Returns the tags of all values, in the order of `Values`.
    const Tags& tag() const { return tags; }
    std::string ToString() const;

private:
    Values values{};
    Tags tags{};
};

// The attributes of a unit itself. Only the faction can differ from the definition.
class UnitAttributeData : public UnitModelAttributeData {
public:
    UnitAttributeData(const UnitModelAttributeData& source, UnitFactionName faction) : UnitModelAttributeData(source)
    {
        Set(faction);
    }

    // The saved records of the attributes' values. Each is `nullptr` if the value has no record.
    struct Entity {
        UnitFaction* faction;
        UnitRarity* rarity;
        UnitRank* rank;
        UnitCategory* category;
        UnitMoveType* moveType;
        UnitSpeed* speed;
        UnitSize* size;
        UnitForm* form;
        UnitAttackType* attackType;
        UnitRole* role;
        UnitRace* race;
        UnitForce* force;
    };
    Entity entity() const;
    std::string ToString() const;
};
