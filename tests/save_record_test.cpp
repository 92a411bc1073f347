// Checks that each saved class can be read back, also from older saves. saved_layout_test.cpp checks the order of its
// fields.
#include "abilities/ability_snapshot.h"
#include "account/account_snapshot.h"
#include "account/achievement_snapshot.h"
#include "account/asset_snapshot.h"
#include "account/collection_snapshot.h"
#include "account/coupon_snapshot.h"
#include "account/dispatch_snapshot.h"
#include "account/log_snapshot.h"
#include "account/vip_level_snapshot.h"
#include "engine/save_record.h"
#include "items/item_recipe_snapshot.h"
#include "items/item_redice_snapshot.h"
#include "items/item_set_snapshot.h"
#include "items/item_snapshot.h"
#include "shop/black_market_product.h"
#include "shop/chest_snapshot.h"
#include "shop/message_snapshot.h"
#include "shop/product_snapshot.h"
#include "stages/context_snapshot.h"
#include "stages/deck_snapshot.h"
#include "ui/cutscenes/dialog_snapshot.h"
#include "ui/menu_snapshot.h"
#include "units/formation_snapshot.h"
#include "units/relic_snapshot.h"
#include "units/unit_attribute_snapshot.h"
#include "units/unit_faction_snapshot.h"
#include "units/unit_recipe_snapshot.h"
#include "units/unit_snapshot.h"

#include <gtest/gtest.h>
#include <limits>

namespace {
// Gives each field a different value, except flags and enumerations.
struct Filler {
    // Also serves as a divisor below, so it must not start at 0.
    int next = 1;

    void Fill(std::string& value) { value = "text " + std::to_string(next++); }
    // A bool is arithmetic too, but an overload that isn't a template wins over an equally good
    // template.
    void Fill(bool& value) { value = true; }
    void Fill(DateTime& value) { value = WallClock::FromTicks(WallClock::ticksAt1970 + 123'456'789'0000 * next++); }
    // Large values use the full width of the type: for an int, the first three are 2147483647,
    // 1073741823 and 715827882.
    template <class T>
    requires std::is_arithmetic_v<T>
    void Fill(T& value) { value = std::numeric_limits<T>::max() / static_cast<T>(next++); }
    template <NamedEnum T>
    void Fill(T& value)
    {
        value = EnumList<T>().back().value;
    }
    template <class T>
    void Fill(std::vector<T>& value)
    {
        value.resize(3);
        for (std::size_t i = 0; i < value.size(); ++i) {
            T element{};
            // Fills a separate element first, because value[i] of a std::vector<bool> is a proxy
            // that can't be passed as a bool&.
            Fill(element);
            value[i] = element;
        }
    }
    template <class Key, class Value>
    void Fill(OrderedMap<Key, Value>& value)
    {
        // Flags and enumerations get the same value each time, so a map with such keys ends up
        // with one entry instead of three.
        for (int i = 0; i < 3; ++i) {
            Key key{};
            Fill(key);
            Fill(value[key]);
        }
    }
    template <class T>
    requires requires(T& record)
    {
        record.VisitFields([](const char*, auto) {});
    }
    void Fill(T& record)
    {
        // Calls Fill for each field, which leads back here for a field that is itself a saved
        // class.
        ForEachField(record, [this](const char*, auto& field) { this->Fill(field); });
    }
};

// Names a class in failure messages by its fields, separated by spaces: "name oil" for Lantern
// below.
template <class T>
std::string FieldNames()
{
    std::string names;
    const T sample{};
    ForEachField(sample, [&](const char* name, const auto&) { names += std::string(names.empty() ? "" : " ") + name; });
    return names;
}

// Runs the same check for each type, starting from a default object whose fields Filler then sets.
template <class... Types>
void ExpectReadBack()
{
    const auto check = []<class T>(T value) {
        Filler().Fill(value);
        const std::string record = ToRecord(value);
        T read;
        EXPECT_TRUE(FromRecord(record, read)) << FieldNames<T>();
        // Compares records instead of objects, so the classes need no operator==. A field lost in
        // reading would show up as a different record.
        EXPECT_EQ(ToRecord(read), record) << FieldNames<T>();
        // One byte too many must be refused like a record that is cut off.
        EXPECT_FALSE(FromRecord(record + "b", read)) << FieldNames<T>();
        EXPECT_FALSE(FromRecord(std::string_view(record).substr(0, record.size() / 2), read)) << FieldNames<T>();
        // The refused records may have left parts of their values in this object, and it must
        // still be usable for reading.
        EXPECT_TRUE(FromRecord(ToRecord(T()), read)) << FieldNames<T>();
        for (std::size_t at = 0; at < record.size(); ++at) {
            std::string damaged = record;
            // Flips the highest bit of one byte at a time, which turns a small number such as 0x03
            // into 0x83. Lengths and counts thus become far too large for the record.
            damaged[at] ^= 0x80;
            FromRecord(damaged, read); // may succeed or fail, but must not crash
        }
    };
    (check(Types()), ...);
}
}

TEST(SaveRecord, ReadsBackEverySavedClass)
{
    ExpectReadBack<UnitSnapshot, UnitFactionSnapshot, UnitAttributeSnapshot, FormationSnapshot, RelicSnapshot,
                   AbilitySnapshot, AccountSnapshot, AchievementSnapshot, AssetSnapshot, CollectionSnapshot,
                   CollectionItemSnapshot, CouponSnapshot, DialogSnapshot, DispatchSnapshot, LogSnapshot,
                   VipLevelSnapshot, ItemSnapshot, ItemSetSnapshot, ItemRecipeSnapshot, ItemRediceSnapshot,
                   UnitRecipeSnapshot, ChestSnapshot, MessageSnapshot, ProductSnapshot, BlackMarketProduct,
                   ContextSnapshot, DeckSnapshot, MenuSnapshot>();
    // Starts with the current time, so that the comparison fails if the empty date isn't read into
    // it.
    DateTime never, read = WallClock::Now();
    ASSERT_TRUE(FromRecord(ToRecord(never), read));
    EXPECT_EQ(read, never);
}

struct Lantern {
    std::string name;
    int oil = 0;
    FIELDS(name, oil)
};
// Stands for Lantern in a later version: FIELDS repeats the old fields first, in their old order,
// and adds the new ones at the end.
struct LaterLantern : Lantern {
    std::string colour = "amber";
    bool isLit = true;
    FIELDS(name, oil, colour, isLit)
};

TEST(SaveRecord, OldRecordsLeaveNewFieldsAtTheirDefaults)
{
    const Lantern wall{"Wall", 7};
    LaterLantern later;
    later.colour = "blue";
    const std::string record = ToRecord(wall), longer = ToRecord(later);
    LaterLantern read;
    ASSERT_TRUE(FromRecord(record, read));
    // "Wall" comes from the record, while "amber" is the default of a field that the record
    // doesn't have.
    EXPECT_EQ(read.name + read.colour, "Wallamber");
    EXPECT_TRUE(read.oil == 7 && read.isLit);
    std::vector<LaterLantern> street;
    // In a list, the reader must also see where each shorter element ends. If it took the next
    // element's bytes for the missing fields, the third lantern would not have its 7.
    ASSERT_TRUE(FromRecord(ToRecord(std::vector<Lantern>(3, wall)), street));
    EXPECT_EQ(street.size(), 3u);
    EXPECT_EQ(street[2].oil, 7);

    // Includes cuts that fall exactly between two fields. A record cut off there must not pass for
    // one from an older version.
    for (std::size_t size = 0; size < longer.size(); ++size)
        EXPECT_FALSE(FromRecord(longer.substr(0, size), later)) << "cut off at " << size;
    Lantern earlier;
    EXPECT_FALSE(FromRecord(longer, earlier))
        << "a later version's record must be refused, as saving it again would lose fields";
}

TEST(SaveRecord, FormationsSaveAMarkOfTheirOwnInsteadOfTheUsualOne)
{
    FormationSnapshot formation, read;
    formation.is_new_formation = formation.is_new = true;
    ASSERT_TRUE(FromRecord(ToRecord(formation), read));
    EXPECT_TRUE(read.is_new_formation);
    // Was true before saving, so false shows that the record doesn't carry this field.
    EXPECT_FALSE(read.is_new);
}
