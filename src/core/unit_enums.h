// Enumerations by which units are classified, sorted and filtered. `None` means that a unit has no such attribute, and
// `All` is the wildcard of filters.
#pragma once

#include "engine/enum.h"

// Items, assets and chests have a rarity, too.
ENUM(Rarity, None, Normal, Magic, Rare, Epic, Legendary, All)

// Bot is the enemy. Guests fight for the player, but don't belong to the player.
ENUM(UnitFactionName, None, Player, Bot, Guest, All)
ENUM(UnitRankName, None, Minion, Regular, Elite, Champion, Hero, Boss, All)
ENUM(UnitCategoryName, None, Core, Turret, Combatant, All)
ENUM(UnitMoveTypeName, None, Ground, Air, All)
ENUM(UnitSpeedName, None, Average, Slow, Slowest, Fast, Fastest, All)
ENUM(UnitSizeName, None, Small, Medium, Large, Massive, All)
ENUM(UnitFormName, None, Lifeform, Structure, All)
ENUM(UnitAttackTypeName, None, Melee, Range, Spell, All)
ENUM(UnitRoleName, None, Tanker, Assassin, Ranger, Destructor, Healer, Dealer, All)
ENUM(UnitRaceName, None, Human, Orc, Elf, Dwarf, Troll, Undead, Lycan, Taurus, Goblin, Rati, Mummy, Skeleton, Elemental,
     Giant, Ogre, Dragon, Demon, God, All)
ENUM(UnitForceName, None, Alliance, Horde, Nature, Darkness, Hell, Heaven, All)

// What a target is to a caster. Negating a relation gives its opposite: -Ally is Hostile, and -Self is Enemy.
ENUM(UnitRelationName, None = 100, Self = 2, Ally = 1, Neutral = 0, Hostile = -1, Enemy = -2, All = -100)

ENUM(UnitSortMethod, Default, Name, RarityAscending, RarityDescending, LevelAscending, LevelDescending)
ENUM(UnitFragmentSortMethod, Default, Name, RarityAscending, RarityDescending)
