// How lists are sorted: the sort method that follows when the player taps the sort button, the button's label, and the
// sort key of an entry. Lists show entries with equal keys newest first.
//
//   method = AccountExtension::ToNextSortingMethod(method);
//   label->text = AccountExtension::ToButtonLabel(method);
//   std::string key = AccountExtension::ToSortingName(unit, method);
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
// If the keys of two units are otherwise equal, the unit with the higher level comes first. With `isTrainedFirst`
// false, the lower level comes first, for lists in which the player chooses units to salvage.
std::string ToSortingName(const Unit& unit, UnitSortMethod method, bool isTrainedFirst = true);
std::string ToSortingName(const UnitReference& fragmentUnit, UnitFragmentSortMethod method);
}
