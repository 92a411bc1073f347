// Categories and sort orders of assets: currencies, materials and other things that the player has an amount of.
#pragma once

#include "engine/enum.h"

ENUM(AssetCategory, None, All, Currency, Token, Fragment, Ingredient, Material, Scroll, Essense, Blueprint)
ENUM(AssetSortMethod, Default, Name, Category, RarityAscending, RarityDescending, AmountAscending, AmountDescending)
