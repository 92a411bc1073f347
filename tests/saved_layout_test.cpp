// Compares the saved classes with tests/saves/layout.txt. That file has a line for each saved class, which lists its
// fields in order, and one for each saved enumeration, which lists its numbers. A line may only grow at its end.
#include "account/account.h"
#include "account/achievement.h"
#include "account/asset.h"
#include "account/collection.h"
#include "account/coupon.h"
#include "account/dispatch.h"
#include "account/log_entry.h"
#include "account/vip_level.h"
#include "core/format.h"
#include "engine/save_package.h"
#include "engine/save_record.h"
#include "files.h"
#include "items/item_sets.h"
#include "items/item_table.h"
#include "items/recipes.h"
#include "shop/black_market_product.h"
#include "shop/chest.h"
#include "shop/message.h"
#include "shop/product.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "started_game.h"
#include "ui/cutscenes/dialog.h"
#include "ui/menu.h"
#include "units/formation.h"
#include "units/relic.h"
#include "units/unit_attributes.h"
#include "units/unit_faction.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

#include <map>
#include <sstream>

namespace {
// Relative, so the test has to run in the folder that contains "tests".
const std::string file = "tests/saves/layout.txt";

class Layout {
public:
    // Maps the name of a class or enumeration to the rest of its line. The map is sorted, so the
    // text doesn't depend on the order in which the types are described.
    std::map<std::string, std::string> lines;

    template <class... Tables>
    static Layout OfTables()
    {
        Layout layout;
        // The pointer only carries the type of the table and is null. The table itself is reached
        // through Table::i, which must be set before.
        const auto add = [&]<class Table>(Table*) {
            using Snapshot =
                typename std::remove_reference_t<decltype(Table::i->snapshotList)>::value_type::element_type;
            layout.Describe<Snapshot>(Table::i->InstanceName());
        };
        (add(static_cast<Tables*>(nullptr)), ...);
        return layout;
    }
    // Returns the type of a value in the notation of layout.txt. Adds a line for each class and enumeration in the
    // value.
    template <class T>
    std::string Describe(const std::string& name)
    {
        if constexpr (NamedEnum<T>) {
            // Sorts by number, so moving an enumerator within the declaration changes nothing as
            // long as it keeps its number.
            std::map<int, std::string_view> names;
            for (const auto& [enumerator, value] : EnumList<T>()) names[static_cast<int>(value)] = enumerator;
            // Empties the line first, because an enumeration used by several fields is described
            // again each time.
            std::string& line = lines[std::string(EnumEntries<T>::name)] = "";
            // The comma after each entry also marks its end. Without it, "1 Red" would still be a
            // valid beginning of "1 Redder" in the comparison below.
            for (const auto& [number, enumerator] : names) line += FormatText(" {0} {1},", number, enumerator);
            return std::string(EnumEntries<T>::name);
        } else if constexpr (RecordMap<T>) {
            // A class used as a value or key gets a line of its own under the longer name, ending
            // in ".value" or ".key".
            return FormatText("{0} by {1}", Describe<typename T::Entry::second_type>(name + ".value"),
                              Describe<std::remove_const_t<typename T::Entry::first_type>>(name + ".key"));
        } else if constexpr (requires(T value) { value.VisitFields([](const char*, auto) {}); }) {
            std::string fields;
            ForEachField(*std::make_unique<T>(), [&]<class Field>(const char* field, const Field&) {
                // Describes the type of the field first, which adds the lines of nested classes
                // under names such as "Account." followed by the field.
                fields += FormatText(" {0}: {1},", field, Describe<Field>(name + "." + field));
            });
            lines[name] = fields;
            return "class";
        } else if constexpr (requires { typename T::allocator_type; } && !std::is_same_v<T, std::string>) {
            // A std::string has an allocator_type as well, and without the exception above it
            // would be listed as a list of characters.
            return "list of " + Describe<typename T::value_type>(name + ".element");
        } else {
            RecordWriter writer;
            // Writes a default value only to learn its letter. Two C++ types with the same letter
            // therefore look the same in the layout.
            writer.Write(T());
            return writer.bytes.substr(0, 1); // the letter that marks this type in a record
        }
    }
};
}

TEST(OldSaves, SavedClassesAndEnumerationsOnlyGrowAtTheirEnd)
{
    // Must come first, as OfTables reads the tables through their instances.
    StartGame();
    Layout now = Layout::OfTables<
        AchievementTable, AssetTable, ChestTable, CollectionTable, ContextTable, CouponTable, DeckTable, DialogTable,
        DispatchTable, FormationTable, ItemTable, ItemRecipeTable, ItemRediceTable, ItemSetTable, LogTable, MenuTable,
        MessageTable, ProductTable, RelicTable, UnitTable, UnitAttackTypeTable, UnitCategoryTable, UnitFactionTable,
        UnitForceTable, UnitFormTable, UnitMoveTypeTable, UnitRaceTable, UnitRankTable, UnitRarityTable,
        UnitRecipeTable, UnitRelationTable, UnitRoleTable, UnitSizeTable, UnitSpeedTable, VipLevelTable>();
    now.Describe<AccountSnapshot>("Account");
    now.Describe<BlackMarketProduct>("BlackMarketProduct");
    // Catches a new table that loads snapshots but wasn't added to the list above, since its class
    // would otherwise go unchecked.
    for (const Database* table : Database::tableList)
        EXPECT_TRUE(!table->useLoadSnapshotList() || now.lines.contains(table->InstanceName()))
            << table->InstanceName() << " is missing in the list of this test";

    std::istringstream kept(ReadFile(file));
    int keptLayout = 0;
    // The first line holds the number of the layout. Skipping the white space after it lets
    // getline start at the first class.
    kept >> keptLayout >> std::ws;
    std::string text = FormatText("{0}\n", SavePackage::layout);
    // Has to be built before the loop below, whose lookups add empty lines for names that no
    // longer exist.
    for (const auto& [name, content] : now.lines) text += name + ":" + content + "\n";
    for (std::string line; std::getline(kept, line);) {
        const std::string name = line.substr(0, line.find(':'));
        // A kept line "Colour: 0 Red," accepts "Colour: 0 Red, 1 Blue," but not a changed or
        // removed entry. For a class that has gone, the lookup yields an empty line, which fails
        // as well.
        EXPECT_TRUE((name + ":" + now.lines[name]).starts_with(line))
            << "Players would lose their progress. This line may only grow at its end:\n"
            << line;
    }
    // New classes have no kept line and pass the loop, but they make the texts differ here.
    if (text == ReadFile(file)) return;
    EXPECT_GT(SavePackage::layout, keptLayout) << "The saved classes have grown: raise SavePackage::layout by one.";
    // Stores the new layout only if nothing has failed so far, so neither a reordered field nor an
    // unchanged number can replace the kept one.
    if (std::getenv("SAVE_AS") && !HasFailure())
        WriteFile(file, text);
    else
        ADD_FAILURE() << "Store a save of this version in tests/saves: SAVE_AS=NAME ./test -R OldSaves";
}
