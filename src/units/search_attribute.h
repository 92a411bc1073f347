// One vocabulary for all that can be said of a unit, so that target priorities, filters and the damage
// matrix compare a single kind of tag. Each value of the scales in unit_enums.h has the tag of its name.
#pragma once

#include "platform/enum.h"

ENUM(SearchAttribute, None, Normal, Magic, Rare, Epic, Legendary, HealthLow, HealthHigh, DistanceClose, DistanceFar,
     Physical, Fire, Ice, Lightning, Earth, Light, Dark, Self, Ally, Neutral, Hostile, Enemy, Player, Guest, Bot, Core,
     Turret, Combatant, Alliance, Horde, Nature, Darkness, Hell, Heaven, Lifeform, Structure, Ground, Air, Human, Orc,
     Elf, Dwarf, Troll, Undead, Lycan, Taurus, Goblin, Rati, Mummy, Skeleton, Elemental, Giant, Ogre, Dragon, Demon,
     God, Regular, Minion, Elite, Champion, Hero, Boss, Tanker, Assassin, Ranger, Destructor, Healer, Dealer, Small,
     Medium, Large, Massive, Average, Slow, Slowest, Fast, Fastest, Melee, Range, Spell, All)

// The tag of a value of any scale.
template <NamedEnum Enum>
constexpr SearchAttribute ToSearchAttribute(Enum value)
{
    return EnumFromName<SearchAttribute>(EnumName(value)).value_or(SearchAttribute::None);
}
