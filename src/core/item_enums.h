// Categories of items, and sort orders of items, recipes and chests.
#pragma once

#include "engine/enum.h"

ENUM(ItemCategory, Weapon, Subweapon, Helmet, Armor, Accessory, Rune, None, All)
ENUM(ItemSubCategory, Sword, Axe, Mace, None, All)
ENUM(ItemSortMethod, Default, Name, RarityAscending, RarityDescending)
ENUM(ItemRecipeSortMethod, Default, Name, RarityAscending, RarityDescending)
ENUM(ChestSortMethod, Default)
