// Tags that describe units. Target priorities and the table of damage factors use them to say which units they mean.
// Each value of the enumerations in unit_enums.h has the tag of the same name.
#pragma once

#include "engine/enum.h"

#include <algorithm>
#include <array>

ENUM(SearchAttribute, None, Normal, Magic, Rare, Epic, Legendary, HealthLow, HealthHigh, DistanceClose, DistanceFar,
     Physical, Fire, Ice, Lightning, Earth, Light, Dark, Self, Ally, Neutral, Hostile, Enemy, Player, Guest, Bot, Core,
     Turret, Combatant, Alliance, Horde, Nature, Darkness, Hell, Heaven, Lifeform, Structure, Ground, Air, Human, Orc,
     Elf, Dwarf, Troll, Undead, Lycan, Taurus, Goblin, Rati, Mummy, Skeleton, Elemental, Giant, Ogre, Dragon, Demon,
     God, Regular, Minion, Elite, Champion, Hero, Boss, Tanker, Assassin, Ranger, Destructor, Healer, Dealer, Small,
     Medium, Large, Massive, Average, Slow, Slowest, Fast, Fastest, Melee, Range, Spell, All)

// The tags of all values of an enumeration, in its order. The compiler finds them by name.
template <NamedEnum Enum>
inline constexpr auto searchAttributes = [] {
    std::array<SearchAttribute, EnumList<Enum>().size()> tags;
    std::transform(EnumList<Enum>().begin(), EnumList<Enum>().end(), tags.begin(), [](const auto& entry) {
        return EnumFromName<SearchAttribute>(entry.name).value_or(SearchAttribute::None);
    });
    return tags;
}();

// Returns the tag with the same name as the value; `None` if there is no such tag.
template <NamedEnum Enum>
constexpr SearchAttribute ToSearchAttribute(Enum value)
{
    const auto list = EnumList<Enum>();
    for (std::size_t i = 0; i < list.size(); ++i)
        if (list[i].value == value) return searchAttributes<Enum>[i];
    return SearchAttribute::None;
}
