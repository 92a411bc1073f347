/*
 * Builds texts whose alphabetical order is the order of a list, and finds the labels of the sort
 * buttons. A key starts with the value that the sort method compares and goes on with parts that
 * settle ties, such as the MID. The compared numbers are padded to a fixed width; for a descending
 * order they are first subtracted from the maximum of their type.
 */
#include "account/sort_keys.h"

#include "account/asset.h"
#include "common/translation.h"
#include "core/strings.h"
#include "items/item.h"
#include "items/recipes.h"
#include "units/unit.h"

#include <limits>

namespace {
// Formats that pad numbers with zeros, so that their texts sort like the numbers.
constexpr std::string_view padded = "D10", paddedLong = "D20";
// Has ten digits, as many as `padded` writes, so no int from 0 up is wider than the rest.
constexpr int most = std::numeric_limits<int>::max();

template <class Method>
std::string LabelOf(const char* kind, Method method)
{
    // Example: kind "Equip" gives a key that starts with "#ENUM_EQUIP_SORTMETHOD_".
    return Translation::Get(ToUpper(FormatText("#Enum_{0}_SortMethod_{1}", kind, method)));
}

std::string Ascending(int value)
{
    // 7 becomes "0000000007" and sorts before "0000000012"; without the zeros, "12" would come
    // before "7".
    return ToText(value, padded);
}
std::string Descending(int value)
{
    // 3 becomes 2147483644 and 5 becomes 2147483642, so 5 comes first. `value` must not be
    // negative, or the subtraction overflows.
    return ToText(most - value, padded);
}

// Joins the parts of a sort key. The constant `last` only matters if one key is the beginning of another.
std::string SortKey(const std::string& first, const std::string& second)
{
    static const std::string last = ToText(std::numeric_limits<double>::max(), ZeroPadFormat::DOUBLE);
    return first + "_" + second + "_" + last;
}
}

std::string AccountExtension::ToButtonLabel(AssetSortMethod method)
{
    return LabelOf("Asset", method);
}
std::string AccountExtension::ToButtonLabel(ItemSortMethod method)
{
    return LabelOf("Equip", method);
}
// Recipes share the labels of items, and fragments below share those of units.
std::string AccountExtension::ToButtonLabel(ItemRecipeSortMethod method)
{
    return LabelOf("Equip", method);
}
std::string AccountExtension::ToButtonLabel(UnitSortMethod method)
{
    return LabelOf("Unit", method);
}
std::string AccountExtension::ToButtonLabel(UnitFragmentSortMethod method)
{
    return LabelOf("Unit", method);
}

std::string AccountExtension::ToSortingName(const Asset& asset, AssetSortMethod method)
{
    // Breaks ties between assets, and alone decides the order for methods that reach the default.
    const std::string order = ToText(asset.order(), "000000000000");
    switch (method) {
    case AssetSortMethod::Name: return SortKey(asset.GetTitle(), order);
    // Categories with higher enum numbers come first.
    case AssetSortMethod::Category: return SortKey(Descending(static_cast<int>(asset.category())), order);
    case AssetSortMethod::RarityAscending: return SortKey(Ascending(static_cast<int>(asset.rarity())), order);
    case AssetSortMethod::RarityDescending: return SortKey(Descending(static_cast<int>(asset.rarity())), order);
    case AssetSortMethod::AmountAscending: return SortKey(ToText(asset.currentAmount(), paddedLong), order);
    case AssetSortMethod::AmountDescending:
        // Amounts are 64-bit, so Descending, which takes an int, can't be used. The maximum here
        // has 19 digits and fits the 20 of `paddedLong`.
        return SortKey(ToText(std::numeric_limits<std::int64_t>::max() - asset.currentAmount(), paddedLong), order);
    default: return SortKey("", order);
    }
}

// Returns the sort key of an item or recipe. Both have the same sort methods.
template <class Method>
static std::string ItemSortKey(const std::string& model, const std::string& MID, const ItemReference* row,
                               Method method)
{
    // Without a table row, the entry counts as rarity 0, and sorting by name uses its model
    // instead of a title.
    const int rarity = row ? static_cast<int>(row->rarity) : 0;
    switch (method) {
    case Method::Name: return SortKey(Translation::Get(row ? row->translation.title : model), MID);
    case Method::RarityAscending: return SortKey(Ascending(rarity), MID);
    case Method::RarityDescending: return SortKey(Descending(rarity), MID);
    default: return SortKey(model, MID);
    }
}

std::string AccountExtension::ToSortingName(const Item& item, ItemSortMethod method)
{
    return ItemSortKey(item.model(), item.MID(), item.reference, method);
}

std::string AccountExtension::ToSortingName(const ItemRecipe& recipe, ItemRecipeSortMethod method)
{
    return ItemSortKey(recipe.model(), recipe.MID(), recipe.itemReference(), method);
}

std::string AccountExtension::ToSortingName(const Unit& unit, UnitSortMethod method, bool isTrainedFirst)
{
    const int rarity = static_cast<int>(unit.attribute.rarity());
    // The MID comes before the level, so this level only decides between units with the same MID.
    // With `isTrainedFirst`, levels 30 and 10 give 2147483617 and 2147483637, so level 30 comes
    // first.
    const std::string who = unit.MID() + "_" + (isTrainedFirst ? Descending(unit.level()) : Ascending(unit.level()));
    switch (method) {
    case UnitSortMethod::Name: return SortKey(Translation::Get(unit.translation().title), who);
    case UnitSortMethod::RarityAscending: return SortKey(Ascending(rarity), who);
    case UnitSortMethod::RarityDescending: return SortKey(Descending(rarity), who);
    case UnitSortMethod::LevelAscending: return SortKey(Ascending(unit.level()), who);
    case UnitSortMethod::LevelDescending: return SortKey(Descending(unit.level()), who);
    default: return SortKey("", who);
    }
}

std::string AccountExtension::ToSortingName(const UnitReference& unit, UnitFragmentSortMethod method)
{
    const int rarity = static_cast<int>(unit.attribute.rarity());
    const UnitFigureReference* figure = unit.figure();
    // When sorting by name, a unit without a figure uses its model in place of a title.
    const std::string first = method == UnitFragmentSortMethod::Name
                                  ? Translation::Get(figure ? figure->translation.title : unit.model)
                              : method == UnitFragmentSortMethod::RarityAscending  ? Ascending(rarity)
                              : method == UnitFragmentSortMethod::RarityDescending ? Descending(rarity)
                                                                                   : "";
    return FormatText("{0}_{1}_{2}", first, unit.MID, unit.order);
}
