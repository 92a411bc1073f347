// The orders of lists: what comes after an order when the player taps its button, what the button says, and the
// name under which a grid places an entry. Equal ones the grid places newest first.
//
//   method = AccountExtension::ToNextSortingMethod(method);
//   label->text = AccountExtension::ToButtonLabel(method);
//   std::string name = AccountExtension::ToSortingName(unit, method);
#pragma once

#include "core/asset_enums.h"
#include "core/item_enums.h"
#include "core/unit_enums.h"

#include <string>
#include <string_view>

class Asset;
class Item;
class ItemRecipe;
class Unit;
class UnitReference;

namespace AccountExtension {
template <NamedEnum Method>
Method ToNextSortingMethod(Method method)
{
    const auto next = static_cast<Method>(static_cast<int>(method) + 1);
    return EnumName(method).empty() || EnumName(next).empty() ? Method::Default : next;
}

std::string ToButtonLabel(AssetSortMethod method);
std::string ToButtonLabel(ItemSortMethod method);
std::string ToButtonLabel(ItemRecipeSortMethod method);
std::string ToButtonLabel(UnitSortMethod method);
std::string ToButtonLabel(UnitFragmentSortMethod method);

std::string ToSortingName(const Asset& asset, AssetSortMethod method);
std::string ToSortingName(const Item& item, ItemSortMethod method);
std::string ToSortingName(const ItemRecipe& recipe, ItemRecipeSortMethod method);
// Of the same heroes the best trained comes first, or last where the player looks for whom he can spare.
std::string ToSortingName(const Unit& unit, UnitSortMethod method, bool isTrainedFirst = true);
std::string ToSortingName(const UnitReference& fragmentUnit, UnitFragmentSortMethod method);
}
