// The kinds of currencies and materials, and the orders in which they are listed.
#pragma once

#include "engine/enum.h"

ENUM(AssetCategory, None, All, Currency, Token, Fragment, Ingredient, Material, Scroll, Essense, Blueprint)
ENUM(AssetSortMethod, Default, Name, Category, RarityAscending, RarityDescending, AmountAscending, AmountDescending)
