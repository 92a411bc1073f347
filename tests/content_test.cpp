// Checks the tables, menus and texts in resources/: each name that a row uses must exist, and no value may keep a
// battle from starting or ending. The messages name the table, the row and the column.
#include "account/account_settings.h"
#include "common/battle_settings.h"
#include "common/translation.h"
#include "complaints.h"
#include "core/query_data.h"
#include "core/unit_enums.h"
#include "engine/atlas.h"
#include "engine/widgets/button.h"
#include "engine/xml.h"
#include "files.h"
#include "loaded_tables.h"
#include "started_game.h"
#include "ui/menu_data.h"

#include <filesystem>
#include <fnmatch.h>
#include <gtest/gtest.h>
#include <map>
#include <regex>
#include <set>
#include <unistd.h>

namespace {
const char* const tableFolder = "Database/Xml Data/";

// A row of a table's XML file. An empty cell has the value of the parent row.
struct Row {
    std::string table;
    int number = 0;
    std::map<std::string, std::string> cells;
    const Row* parent = nullptr;

    std::string operator[](const std::string& column) const
    {
        if (!IsEmpty(column)) return cells.at(column);
        return parent && column != "model" ? (*parent)[column] : "";
    }
    bool IsEmpty(const std::string& column) const
    {
        const auto own = cells.find(column);
        return own == cells.end() || own->second.empty();
    }
    float Number(const std::string& column) const
    {
        const std::string text = (*this)[column];
        return text.empty() ? 0 : StringAndGenericTypeExchangeExtension::ToType<float>(text);
    }
    std::vector<std::string> List(const std::string& column) const { return SplitList((*this)[column]); }
    bool IsA(const std::string& ancestor) const
    {
        return parent && ((*parent)["model"] == ancestor || parent->IsA(ancestor));
    }
    std::string ID() const { return cells.count("prototype_id") ? cells.at("prototype_id") : (*this)["model"]; }

    static std::vector<std::string> SplitList(const std::string& text)
    {
        return StringAndGenericTypeExchangeExtension::ToType<std::vector<std::string>>(text);
    }
};

using Rows = std::vector<Row>;

Rows ReadRows(const std::string& table)
{
    Rows rows;
    const XmlDocument xml = XmlDocument::Parse(*Resources::Text(tableFolder + table));
    for (XmlNode node = xml.Root("Root").FirstChild(); node; node = node.Next()) {
        Row& row = rows.emplace_back();
        row.table = table;
        row.number = static_cast<int>(rows.size());
        for (XmlCells cell(node); cell.Next();) row.cells[cell.name] = TrimWhiteSpace(cell.text);
    }
    for (Row& row : rows)
        for (const Row& other : rows)
            if (row.cells.count("parent") && other.ID() == row.cells["parent"]) row.parent = &other;
    return rows;
}

const Rows& Table(std::string_view name)
{
    static std::map<std::string, Rows, std::less<>> tables;
    const auto found = tables.find(name);
    return found != tables.end() ? found->second : tables.emplace(name, ReadRows(std::string(name))).first->second;
}

// Reports a fault in the row that the cell is inherited from or, if neither the row nor its ancestors fill the cell, in
// the row itself. Reports each fault only once.
void Fault(const Row& row, const std::string& column, const std::string& what)
{
    const Row* owner = &row;
    while (owner->parent && owner->IsEmpty(column)) owner = owner->parent;
    if (owner->IsEmpty(column)) owner = &row;
    const std::string fault =
        FormatText("{0}, row {1} {2}, column {3}: {4}", row.table, owner->number, owner->ID(), column, what);
    static std::set<std::string> reported;
    if (reported.insert(fault).second) ADD_FAILURE() << fault;
}

// Returns the names of all tables that match the pattern, such as "Item*Table".
std::vector<std::string> TablesLike(const char* pattern)
{
    std::vector<std::string> tables;
    for (const std::string& path : Resources::List(tableFolder))
        if (const std::string name = path.substr(path.rfind('/') + 1); fnmatch(pattern, name.c_str(), 0) == 0)
            tables.push_back(name);
    return tables;
}

// --- whether the things that rows name exist

// Returns whether there is something called `name`. `user` is the row in which the name stands.
using Finder = std::function<bool(const Row& user, const std::string& name)>;

Finder RowOf(const std::string& table, const std::string& column = "model")
{
    return [=](const Row&, const std::string& name) {
        static std::map<std::string, std::set<std::string>> names;
        std::set<std::string>& known = names[table + column];
        if (known.empty())
            for (const Row& row : Table(table)) known.insert(row[column]);
        return known.count(name) > 0;
    };
}

// Finds abilities whose rows inherit from the row `ancestor`, such as "Attack" or "Skill".
Finder AbilityLike(const std::string& ancestor)
{
    return [=](const Row&, const std::string& name) {
        const Rows& abilities = Table("AbilityTable");
        return std::any_of(abilities.begin(), abilities.end(),
                           [&](const Row& row) { return row["model"] == name && row.IsA(ancestor); });
    };
}

// Finds sprites in `atlas`. If it is empty, searches the atlas that the row names in its column icon_atlas.
Finder Sprite(const std::string& atlas = "")
{
    return [=](const Row& user, const std::string& name) {
        const Atlas* sprites = Resources::LoadAtlas(atlas.empty() ? user["icon_atlas"] : atlas);
        return sprites && sprites->Has(name);
    };
}

// Finds files in a folder of resources/. `kind` is the folder and the beginning of the file names, such as
// "Scenes/Path_". If there is no file of this kind at all, any name counts as found.
Finder Template(const std::string& kind)
{
    return [=](const Row&, const std::string& name) {
        const std::string folder = kind.substr(0, kind.rfind('/'));
        if (Resources::Exists(folder + "/" + name)) return true;
        const std::vector<std::string> paths = Resources::List(folder);
        return std::none_of(paths.begin(), paths.end(),
                            [&](const std::string& path) { return path.starts_with(kind); });
    };
}

bool IsTranslated(const Row&, const std::string& term)
{
    const Localisation::Term* found = Localisation::FindTerm(term);
    return found && std::find(found->translations.begin(), found->translations.end(), "") == found->translations.end();
}

bool IsPlaylist(const Row&, const std::string& name)
{
    return std::filesystem::exists(Resources::Folder() + "/Music/" + name);
}

// Finds units that have as many stars as the row demands. `stars` is the name of the column with this number.
Finder UnitWith(const std::string& stars)
{
    return [=](const Row& user, const std::string& name) {
        const Rows& units = Table("UnitTable");
        return std::any_of(units.begin(), units.end(),
                           [&](const Row& unit) { return unit["model"] == name && unit["star"] == user[stars]; });
    };
}

using Kinds = std::map<std::string, Finder>;

// Chooses a finder by the value of another column. If there is none for that value, any name counts as found.
Finder ByKind(const std::string& column, const Kinds& kinds)
{
    return [=](const Row& user, const std::string& name) {
        const auto kind = kinds.find(user[column]);
        return kind == kinds.end() || kind->second(user, name);
    };
}

// Checks the value of `key` in a query such as "CreateUnit?model=Dagna&star=2". The query's name chooses the finder.
Finder InQuery(const std::string& key, const Kinds& kinds)
{
    return [=](const Row&, const std::string& text) {
        const QueryData query = QueryDataExtension::ToQueryData(text, "");
        Row clauses;
        for (const QueryClauseData& clause : query.clauseData) clauses.cells[clause.key] = clause.value;
        const auto kind = kinds.find(query.app);
        return kind == kinds.end() || kind->second(clauses, clauses[key]);
    };
}

// Returns whether the subscription `name` has both of its messages to the player.
bool HasMessages(const Row& row, const std::string& name)
{
    const Finder message = RowOf("MessageTable");
    return message(row, "Subscription_" + name) && message(row, "Subscription_" + name + "_Instant");
}

// Returns whether `name` is the beginning of a player's deck's SID, such as "Player_Scenario_Turret_0".
bool IsDeck(const Row&, const std::string& name)
{
    for (const Row& deck : Table("DeckTable"))
        if (name == FormatText("Player_{0}_{1}_{2}", deck["context"], deck["category"], deck["idx"])) return true;
    return false;
}

// Returns whether a page of the shop shows products of this category. Code shows those whose names don't begin with
// "Shop".
bool IsInTheShop(const Row&, const std::string& category)
{
    const auto shows = [&](const std::string& page) {
        return Resources::Text(page)->find("setCategory=\"" + category + "\"") != std::string::npos;
    };
    return !category.starts_with("Shop") || std::ranges::any_of(Resources::List("UI/Tabs"), shows);
}

const Finder asset = RowOf("AssetTable"), item = RowOf("ItemTable"), effect = RowOf("UnitEffectTable"),
             chest = RowOf("ChestTable");
const Kinds rewards = {{"AddAsset", asset},
                       {"CreateItem", item},
                       {"CreateUnit", UnitWith("star")},
                       {"OpenDialog", RowOf("DialogTable", "prefab")},
                       {"UnlockMenuData", Template("Menus/")},
                       {"UnlockUnitRecipe", RowOf("UnitRecipeTable")}};

const struct {
    const char *tables, *columns;
    Finder exists;
} names[] = {
    {"*", "key_[!c]*", IsTranslated}, // all except key_color
    {"*", "icon_sprite", Sprite()},
    {"*", "fee_*_model", asset},
    {"*", "price_*model", asset},
    {"*", "reward_*_model", asset},
    {"*", "asset_*_model", asset},

    {"UnitTable", "parent", RowOf("UnitTable", "prototype_id")},
    {"UnitTable", "figure", RowOf("UnitFigureTable")},
    {"UnitTable", "ability_*", RowOf("AbilityTable")},
    {"UnitTable", "ability_attack*", AbilityLike("Attack")},
    {"UnitTable", "ability_skill*", AbilityLike("Skill")},
    {"UnitTable", "initial_deck_SID", IsDeck},
    {"UnitFigureTable", "prefab_model", Sprite("Figures")},
    {"UnitFigureTable", "prefab_model", Template("World/Units/")},
    {"UnitFigureTable", "icon_small", Sprite()},
    {"UnitFigureTable", "icon_portrait", Sprite()},
    {"UnitFigureTable", "icon_fullshot", Template("UI/Actors/")},
    {"UnitFigureTable", "fx_*", Template("World/Particles/")},
    {"UnitEffectTable", "text_format", IsTranslated},
    {"UnitEffectTable", "range_text_format", IsTranslated},
    {"MobGroupTable", "model_*", RowOf("UnitTable")},
    {"ForceBuffTable", "effect", RowOf("UnitEffectTable")},
    {"FormationTable", "option_*", RowOf("UnitEffectTable")},
    {"FormationTable", "icon", Sprite("Abilities")},
    {"RelicTable", "option", RowOf("UnitEffectTable")},
    {"RelicTable", "icon", Sprite("Assets")},

    {"AbilityTable", "parent", RowOf("AbilityTable")},
    {"AbilityTable", "passive", RowOf("UnitEffectTable")},
    {"AbilityTable", "projectile_passive", RowOf("UnitEffectTable")},
    {"AbilityTable", "projectile_model", Sprite("Projectiles")},
    {"AbilityTable", "projectile_model", Template("World/Projectiles/")},
    {"AbilityTable", "buff_*", RowOf("BuffTable")},
    {"AbilityTable", "summon_model", RowOf("AbilitySummonTable")},
    {"AbilityTable", "fx_model", RowOf("AbilityFxTable")},
    {"AbilityFxTable", "parent", RowOf("AbilityFxTable")},
    {"AbilityFxTable", "fx_*", Template("World/Particles/")},
    {"AbilitySummonTable", "unit_model", RowOf("UnitTable")},
    {"BuffTable", "category", RowOf("BuffMethodTable", "category")},
    {"BuffTable", "fx", RowOf("BuffFxTable")},
    {"BuffFxTable", "fx_*", Template("World/Particles/")},

    {"AchievementTable", "reward", InQuery("model", rewards)},
    {"AchievementTable", "condition", InQuery("model", {{"AssetAmount", asset}, {"AssetTotalAmount", asset}})},
    {"AchievementTable", "condition", InQuery("name", {{"WindowOpen", Template("UI/Windows/")}})},
    {"VipLevelTable", "*_reward", InQuery("model", rewards)},
    {"SubscriptionRewardTable", "model", HasMessages},
    {"SubscriptionRewardTable", "*_reward_model", asset},
    {"ProductTable", "category", IsInTheShop},
    {"ProductTable", "prefab", Template("UI/Instances/")},
    {"ProductTable", "output_model",
     ByKind("output_type", {{"FixedAsset", asset},
                            {"LeveledAsset", asset},
                            {"UnitChest", chest},
                            {"ItemChest", chest},
                            {"AssetChest", chest},
                            {"Unit", UnitWith("output_grade")},
                            {"Subscription", RowOf("SubscriptionRewardTable")}})},
    {"BlackMarketProductTable", "output_model",
     ByKind("output_type", {{"Asset", asset}, {"Unit", UnitWith("output_amount")}})},
    {"ChestTable", "content", RowOf("ChestContentTable")},
    {"ChestTable", "prefab", Template("World/Loots/")},
    {"ChestContentTable", "content",
     ByKind("type", {{"Asset", asset}, {"Item", item}, {"Unit", UnitWith("data_0")}, {"", asset}})},

    {"ItemTable", "set", RowOf("ItemSetTable")},
    {"ItemTable", "option_main", effect},
    {"ItemTable", "option_unique", effect},
    {"ItemTable", "option_availables", effect},
    {"ItemSetTable", "option_set*", effect},
    {"ItemRe*Table", "requirement_*_model", asset},
    {"ItemRecipeTable", "output_model", item},
    {"ItemRediceTable", "model", item},
    {"UnitRecipeTable", "output_model", UnitWith("output_star")},
    {"UnitRecipeTable", "requirement_[0-3]_model", RowOf("UnitTable")},
    {"UnitRecipeTable", "requirement_asset_model", asset},

    {"AssetTable", "supply_method", RowOf("ConditionMenuTable")},
    {"ConditionMenuTable", "window", Template("Menus/")},
    {"DialogTable", "prefab", Template("UI/Cutscenes/UIDialogCutscene_")},
    {"StageTable", "context", RowOf("ContextTable")},
    {"StageTable", "difficulty", RowOf("DifficultyMatrixTable", "difficulty")},
    {"StageTable", "enemy_model", RowOf("MobGroupTable")},
    {"StageTable", "enemy_core", RowOf("UnitTable")},
    {"StageTable", "ticket_model", asset},
    {"StageTable", "scene_bgm", IsPlaylist},
    {"StageTable", "scene_pathway", Template("Scenes/Path_")},
    {"StageTable", "scene_background", Template("Scenes/Field_")},
    {"ContextTable", "model_stage", RowOf("StageTable", "context")},
    {"ContextTable", "model_deck", RowOf("DeckTable", "context")},
};
}

TEST(Content, EveryNameThatARowUsesExists)
{
    for (const auto& [tables, columns, exists] : names)
        for (const std::string& table : TablesLike(tables))
            for (const Row& row : Table(table))
                for (const auto& [column, text] : row.cells) {
                    if (fnmatch(columns, column.c_str(), 0) != 0) continue;
                    for (const std::string& name : Row::SplitList(text))
                        if (StringValidationExtension::IsValid(name) && !exists(row, name))
                            Fault(row, column, "there is no " + name);
                }
}

// A row that nothing uses was usually forgotten in another table: a skill that no unit has, or an enemy that never
// comes. Code uses the buff Summon, and the blasts wait for attacks of their element.
TEST(Content, EveryRowIsUsed)
{
    const std::tuple<const char*, const char*, const char*> users[]{
        {"AbilityTable", "UnitTable", "ability_*"},
        {"AbilityFxTable", "AbilityTable", "fx_model"},
        {"AbilitySummonTable", "AbilityTable", "summon_model"},
        {"BuffTable", "AbilityTable", "buff_*"},
        {"BuffFxTable", "BuffTable", "fx"},
        {"MobGroupTable", "StageTable", "enemy_model"},
        {"UnitFigureTable", "UnitTable", "figure"},
        {"UnitTable", "MobGroupTable", "model_*"}};
    const std::set<std::string> spare{"",           "Summon",    "Lightning_Blast", "Earth_Blast", "Light_Blast",
                                      "Dark_Blast", "Heal_Blast"};
    for (const auto& [table, user, columns] : users) {
        std::set<std::string> used;
        for (const Row& row : Table(user))
            for (const auto& [column, text] : row.cells)
                if (fnmatch(columns, column.c_str(), 0) == 0)
                    for (const std::string& name : Row::SplitList(text)) used.insert(name);
        for (const Row& row : Table(table)) used.insert(row["parent"]);
        for (const Row& row : Table(table)) {
            const bool isEnemy = row["attribute_faction"] == "Bot" && row["attribute_category"] == "Combatant";
            if (spare.contains(row["model"]) || (row.table == "UnitTable" && !isEnemy)) continue;
            if (!used.contains(row["model"])) Fault(row, "model", FormatText("no row of {0} uses it", user));
        }
    }
}

TEST(Content, IdentifiersAreUnique)
{
    for (const std::string& table : TablesLike("*")) {
        std::map<std::string, int> rows;
        for (const Row& row : Table(table)) {
            std::string identifier = row.ID();
            if (identifier.empty()) continue; // rows without a model are told apart by other columns
            for (const char* column : {"idx", "group_idx", "sub_idx", "level", "star"}) identifier += "_" + row[column];
            if (const int first = std::exchange(rows[identifier], row.number))
                Fault(row, "model", "row " + std::to_string(first) + " already has this identifier");
        }
    }
}

// When the player has collected a task's reward, the window shows the task with the next higher `sub_idx`. It would
// skip one with the same `sub_idx`.
TEST(Content, TasksOfAGroupHaveDifferentPlaces)
{
    std::map<std::pair<std::string, std::string>, std::string> tasks;
    for (const Row& row : Table("AchievementTable")) {
        if (row["system"] == "True") continue;
        const auto [first, isNew] = tasks.try_emplace({row["group_idx"], row["sub_idx"]}, row["model"]);
        if (!isNew) Fault(row, "sub_idx", first->second + " already has this place in the group");
    }
}

// Players would get further rewards without seeing them.
TEST(Content, TasksGiveNoMoreRewardsThanTheWindowShows)
{
    const std::string window = *Resources::Text("UI/Instances/UIAchievementDetail"), icon = "<rewardIconList";
    std::size_t icons = 0;
    for (std::size_t at = 0; (at = window.find(icon, at)) != std::string::npos; at += icon.size()) ++icons;
    for (const Row& row : Table("AchievementTable"))
        if (row["system"] != "True" && row.List("reward").size() > icons)
            Fault(row, "reward", "the window has room for " + std::to_string(icons));
}

TEST(Content, EveryLanternHasItsTextsAndAPlaceInTheLobby)
{
    const std::string lobby = *Resources::Text("Scenes/Lobby"), place = "template=\"StreetLantern\"";
    std::size_t at = 0;
    for (const Row& row : Table("VipLevelTable")) {
        if (row["level"] == "1") continue; // a new player's level, which has no lantern
        for (const char* part : {"", "_Description"})
            if (const std::string term = "Lantern_" + row["model"] + part; !IsTranslated(row, term))
                Fault(row, "model", "there is no text " + term);
        at = lobby.find(place, at);
        if (at == std::string::npos)
            Fault(row, "level", "resources/Scenes/Lobby.xml has no StreetLantern for it");
        else
            ++at;
    }
}

// The next lantern is lit when the player has reached `require_exp`, even if there is no next lantern.
TEST(Content, EachLanternNeedsMoreThanTheOneBefore)
{
    float before = 0;
    for (const Row& row : Table("VipLevelTable")) {
        if (row["level"] != ToText(row.number)) Fault(row, "level", "the rows must be numbered from 1");
        if (row.Number("require_exp") <= before)
            Fault(row, "require_exp", "it isn't higher than that of the lantern before");
        before = row.Number("require_exp");
    }
    if (const Row& last = Table("VipLevelTable").back(); last["require_exp"] != "2147483647")
        Fault(last, "require_exp", "the last row needs 2147483647, because no lantern follows it");
}

TEST(Content, EveryMenuIsListedAndCanBeUnlockedAndOpened)
{
    const auto contains = [](const std::string& text, const std::string& path) {
        return std::ranges::any_of(std::string("\",."), [&](char end) { return text.find(path + end) != text.npos; });
    };
    const std::string list = *Resources::Text("Database/MenuTable");
    std::string rewards;
    for (const Row& achievement : Table("AchievementTable")) rewards += achievement["reward"] + ",";
    std::map<std::string, std::string> screens;
    for (const char* folder : {"UI", "Scenes"})
        for (const std::string& path : Resources::List(folder)) screens[path] = *Resources::Text(path);

    for (const std::string& path : Resources::List("Menus")) {
        const auto* menu = dynamic_cast<const MenuData*>(Resources::LoadAsset(path));
        ASSERT_TRUE(menu) << path;
        EXPECT_TRUE(contains(list, path)) << path << " is missing in resources/Database/MenuTable.xml";
        EXPECT_TRUE(menu->isAlwaysUnlocked || rewards.find("UnlockMenuData?model=" + menu->name + ",") != rewards.npos)
            << path << " is neither isAlwaysUnlocked nor a reward of resources/Database/Xml Data/AchievementTable.xml";
        const auto opensIt = [&](const auto& screen) {
            const bool isItsOwn = menu->prefab && screen.first.ends_with("/" + menu->prefab->name);
            return !isItsOwn && (contains(screen.second, path) || contains(screen.second, "menu=\"" + menu->name));
        };
        EXPECT_TRUE(std::ranges::any_of(screens, opensIt))
            << path << " has no button, for example in UILobbyContext.xml";
    }
}

// If somebody edited a generated table or drawing by hand, the next run of its tool would undo the changes.
TEST(Content, GeneratedFilesMatchTheirTools)
{
    namespace files = std::filesystem;
    const files::path copy = files::temp_directory_path() / ("emberwall-tools-" + std::to_string(getpid()));
    for (const char* folder : {"Database/Xml Data", "Texts", "World/Units", "World/Puppets"})
        files::create_directories(copy / "resources" / folder);
    files::copy("tools", copy / "tools", files::copy_options::recursive);
    setenv("COPY", copy.c_str(), 1); // a variable, because the path may have characters that the shell interprets
    // Leaves out make_sounds.py, which takes minutes.
    for (const std::string tool : {"make_tables.py", "make_items.py", "draw_units.py", "draw_icons.py", "draw_items.py",
                                   "draw_marks.py", "draw_effects.py", "draw_chapters.py"})
        ASSERT_EQ(std::system(("python3 -B \"$COPY/tools/" + tool + '"').c_str()), 0) << tool;
    int count = 0;
    for (const auto& file : files::recursive_directory_iterator(copy / "resources")) {
        if (!file.is_regular_file()) continue;
        const files::path own = files::relative(file, copy);
        EXPECT_TRUE(ReadFile(own) == ReadFile(file)) << own << " isn't what its tool in tools/ writes";
        ++count;
    }
    EXPECT_GT(count, 900);
    files::remove_all(copy);
}

TEST(Content, EveryTextThatCodeNamesExists)
{
    const std::string call = "Translation::Get(\"";
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        const std::string code = file.is_regular_file() ? ReadFile(file.path()) : "";
        for (std::size_t at = code.find(call); at != code.npos; at = code.find(call, at)) {
            at += call.size();
            const std::string term = code.substr(at, code.find('"', at) - at);
            EXPECT_TRUE(term.ends_with('_') || Localisation::FindTerm(term))
                << file.path() << " uses the text " << term << ", which doesn't exist";
        }
    }
    const std::string keys = ReadFile("src/common/translation_key.h");
    const std::regex quoted("\"(.+)\"");
    for (std::sregex_iterator key(keys.begin(), keys.end(), quoted), end; key != end; ++key) {
        const std::string term = FormatText((*key)[1].str(), Rarity::Magic);
        EXPECT_TRUE(Localisation::FindTerm(term)) << "TranslationKey names " << term << ", which doesn't exist";
    }
}

// Searches the code and the resources for the term of each text. Names such as "Menu_{menu}" and "Guide_" are patterns
// there: they count as uses of all terms that begin with "Menu_" and "Guide_".
TEST(Content, EveryTextIsUsed)
{
    std::string users;
    std::vector<std::string> patterns;
    for (const char* folder : {"src", "resources"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
            if (const std::string type = file.path().extension();
                (type == ".cpp" || type == ".h" || type == ".xml") && file.path().parent_path().filename() != "Texts")
                users += ReadFile(file.path());
    for (const std::string& term : Localisation::TermNames())
        for (const std::string& text : Localisation::FindTerm(term)->translations)
            if (text.find("{{") != std::string::npos) users += text;

    for (std::size_t start = 0, end; (end = users.find_first_of("\"<>\n", start)) != std::string::npos;
         start = end + 1) {
        std::string name = users.substr(start, end - start), pattern;
        if (name.find_first_of(" ;(") != std::string::npos) continue;
        if (name.ends_with('_')) name += "{}";
        int letters = 0, depth = 0;
        for (const char letter : name) {
            if (letter == '{' && depth++ == 0) pattern += '*';
            if (depth == 0) pattern += letter, ++letters;
            if (letter == '}') --depth;
        }
        if (letters > 4 && pattern.find('*') != std::string::npos) patterns.push_back(pattern);
    }

    for (const std::string& term : Localisation::TermNames()) {
        const auto matches = [&](const std::string& pattern) {
            return fnmatch(pattern.c_str(), term.c_str(), FNM_CASEFOLD) == 0;
        };
        if (Localisation::FindTerm(term)->category.empty() && users.find(term) == std::string::npos &&
            std::none_of(patterns.begin(), patterns.end(), matches))
            ADD_FAILURE() << "nothing uses the text " << term;
    }
}

TEST(Content, NoRowRepeatsAValueOfItsParent)
{
    // Each row must fill these columns itself, even if its parent has the same value.
    const std::set<std::string> own = {"model", "prototype_id", "parent", "star", "attribute_rarity", "attribute_rank"};
    for (const std::string& table : TablesLike("*"))
        for (const Row& row : Table(table))
            for (const auto& [column, text] : row.cells)
                if (row.parent && !own.count(column) && (*row.parent)[column] == text)
                    Fault(row, column, "the parent row already says " + text);
}

// --- whether values are allowed

namespace {
using Condition = bool (*)(const Row& row, const std::string& column);

bool IsAbove0(const Row& row, const std::string& column)
{
    return row.Number(column) > 0;
}
bool IsNotBelow0(const Row& row, const std::string& column)
{
    return row.Number(column) >= 0;
}
bool IsFilled(const Row& row, const std::string& column)
{
    return StringValidationExtension::IsValid(row[column]);
}
// Walking units keep a distance from each other. If the range of an attack is below 0.3 metres, the attacker might
// never get close enough.
bool IsInReach(const Row& row, const std::string& column)
{
    return row.Number(column) >= 0.3f;
}
// An ability's cooldown starts when its cost is consumed. This must happen at the hit, even if the cost is 0.
bool IsPaidOnHit(const Row& row, const std::string& column)
{
    return row[column] == "HIT";
}
// For motion_hit_ability, which says what takes effect when the ability's animation hits: "Self" is the ability itself,
// and "Special" the unit's special attack or skill. With any other value, the animation would hit without an effect.
bool IsOwnHit(const Row& row, const std::string& column)
{
    return row[column] == "Self" || row[column] == "Special";
}
// For castable_on_hard_target: a taunted unit can only use abilities that have True in this column. Without True for
// its attack, it would do nothing.
bool IsTrue(const Row& row, const std::string& column)
{
    return row[column] == "True";
}
// Skills are cast at a point, so they hit units only with their splash. A buff for a main target would have no effect.
bool IsLeftToSplash(const Row& row, const std::string& column)
{
    return row[column].empty();
}
bool IsCost(const Row& row, const std::string&)
{
    return row.Number("cost_consumed") > 0 && row.Number("cost_consumed") <= row.Number("cost_required");
}
// A dialog's cutscene must have the same name as the dialog. Otherwise it couldn't report that the dialog has ended.
bool IsModel(const Row& row, const std::string& column)
{
    return row[column] == row["model"];
}

// Some properties have a name but no effect: cast speeds, SetChainCaster, and SetAutoCaster for a whole account.
bool HasEffect(const Row& row, const std::string& column)
{
    const std::string property = row[column];
    return !property.ends_with("CastSpeed") && property != "SetChainCaster" &&
           !(property == "SetAutoCaster" && row["scope"] == "Account");
}

// Energy, gold and chests belong to the account, all other properties to a single unit.
bool HasItsScope(const Row& row, const std::string& column)
{
    const std::string property = row["property"];
    const bool isOfAccount = property.starts_with("Energy") || property == "GoldFactor" || property == "ChestChance";
    return row[column] == (isOfAccount ? "Account" : "Self") || (row[column].empty() && !isOfAccount);
}

bool IsAny(const Row&)
{
    return true;
}
bool IsUnit(const Row& row)
{
    return !row["model"].empty();
}
bool IsHero(const Row& row)
{
    return IsUnit(row) && row["attribute_rank"] == "Hero";
}
bool IsWalker(const Row& row)
{
    return IsUnit(row) && row.Number("speed_movement") > 0;
}
bool IsAttack(const Row& row)
{
    return row.IsA("Attack"); // also true for skills
}
bool IsSkill(const Row& row)
{
    return row.IsA("Skill");
}
bool IsPlainAttack(const Row& row)
{
    return IsAttack(row) && !IsSkill(row) && row["model"] != "Skill";
}
bool IsScenario(const Row& row)
{
    return row["context"] == "Scenario";
}

const struct {
    const char* tables;
    bool (*isMeant)(const Row&);
    Condition holds;
    std::vector<const char*> columns;
} values[] = {
    {"UnitFigureTable", IsUnit, IsFilled, {"key_title", "key_description", "icon_small", "icon_portrait"}},
    {"UnitFigureTable", IsUnit, IsAbove0, {"prefab_scale", "prefab_radius"}},
    {"UnitTable",
     IsUnit,
     IsFilled,
     {"figure", "attribute_rarity", "attribute_rank", "attribute_category", "attribute_force", "motion_idle_state",
      "ability_attack"}},
    {"UnitTable",
     IsUnit,
     IsAbove0,
     {"star", "figure_scale", "vision", "motion_idle_duration", "aggression", "attack_power_factor",
      "skill_power_factor", "power_base", "health_base", "critical_factor", "block_factor"}},
    {"UnitTable", IsHero, IsFilled, {"ability_skill"}},
    {"UnitTable", IsWalker, IsFilled, {"motion_move_state", "motion_move_type"}},
    {"UnitTable",
     IsWalker,
     IsAbove0,
     {"speed_rotation", "motion_move_duration", "motion_move_speed_factor_movement",
      "motion_move_speed_factor_rotation"}},

    {"AbilityTable", IsAttack, IsInReach, {"main_range_max"}},
    {"AbilityTable", IsAttack, IsPaidOnHit, {"cost_consume_state"}},
    {"AbilityTable", IsAttack, IsOwnHit, {"motion_hit_ability"}},
    {"AbilityTable",
     IsAttack,
     IsFilled,
     {"key_title", "key_description", "icon_sprite", "motion_hit_state", "motion_idle_state", "main_target_priority",
      "fx_model"}},
    {"AbilityTable",
     IsAttack,
     IsAbove0,
     {"cooltime", "motion_hit_duration", "motion_idle_duration", "main_power_caster_base", "repeat_count"}},
    {"AbilityTable", IsPlainAttack, IsTrue, {"castable_on_hard_target"}},
    {"AbilityTable", IsSkill, IsFilled, {"gizmo", "splash_area"}},
    {"AbilityTable", IsSkill, IsAbove0, {"splash_radius"}},
    {"AbilityTable", IsSkill, IsLeftToSplash, {"buff_target"}},
    {"AbilityTable", IsSkill, IsCost, {"cost_consumed"}},

    {"DialogTable", IsAny, IsModel, {"prefab"}},
    {"AssetTable", IsAny, IsFilled, {"category"}}, // without a category, the asset doesn't exist in the game
    {"AssetTable", IsAny, IsAbove0, {"value_max"}},

    // A fee without an asset could never be paid. The pattern leaves out the levels of accounts, content and VIPs,
    // which are free.
    {"[!ACV]*LevelTable", IsAny, IsFilled, {"fee_0_model", "fee_1_model"}},
    {"UnitGradeTable", IsAny, IsFilled, {"fee_0_model", "fee_1_model"}},
    // A negative fee would pay the player.
    {"*", IsAny, IsNotBelow0, {"fee_0_amount", "fee_1_amount", "price_standard_01_value", "price_standard_10_value"}},

    {"UnitEffectTable", IsAny, HasEffect, {"property"}},
    {"UnitEffectTable", IsAny, HasItsScope, {"scope"}},
    {"BuffTable", IsAny, HasEffect, {"property"}},

    {"StageTable", IsScenario, IsFilled, {"scene_bgm", "scene_pathway", "scene_background", "app_background"}},
};
}

TEST(Content, NoValueFreezesABattle)
{
    for (const auto& [tables, isMeant, holds, columns] : values)
        for (const std::string& table : TablesLike(tables))
            for (const Row& row : Table(table))
                for (const char* column : columns)
                    if (isMeant(row) && !holds(row, column))
                        Fault(row, column, "the value can't be '" + row[column] + "'");

    InstallSettings();
    EXPECT_GT(BattleSettings::i->clampData.speed.min, 0);
    EXPECT_GE(BattleSettings::i->clampData.speed.max, 1);
    EXPECT_GT(BattleSettings::i->clampData.resistance.max, 0);
    ForEachField(AccountSettings::i->unitLevelUpCostFactor,
                 [](const char* name, float factor) { EXPECT_GT(factor, 0) << "unitLevelUpCostFactor, " << name; });
    EXPECT_GT(AccountSettings::i->unitExpFactor.Regular, 0);
}

TEST(Content, ColumnsThatNothingReadsAreEmpty)
{
    const std::pair<const char*, std::vector<const char*>> unread[] = {
        {"AbilityTable",
         {"contextual_boost_*", "penetration_*", "stack_*", "impact_interval", "*_count_max", "regeneration_live_*"}},
        {"BuffTable", {"data_[0-2]"}},
        {"MobRankTable", {"scale", "speed_*", "health_*", "power_*", "ability_*"}},
        {"UnitEffectTable", {"is_nuff", "data_[0-2]"}},
        {"UnitTable", {"is_default", "is_potential"}}};
    for (const auto& [table, columns] : unread)
        for (const Row& row : Table(table))
            for (const auto& [column, text] : row.cells)
                for (const char* pattern : columns)
                    if (!text.empty() && fnmatch(pattern, column.c_str(), 0) == 0)
                        Fault(row, column, "nothing reads this column");
}

// --- rows that must be there

namespace {
using Cells = std::vector<std::pair<std::string, std::string>>;

const Row* Find(const std::string& table, const Cells& cells)
{
    for (const Row& row : Table(table))
        if (std::all_of(cells.begin(), cells.end(), [&](const auto& cell) { return row[cell.first] == cell.second; }))
            return &row;
    return nullptr;
}

void Expect(const std::string& table, const Cells& cells)
{
    std::string text;
    for (const auto& [column, value] : cells) text += " " + column + "=" + value;
    EXPECT_TRUE(Find(table, cells)) << table << " has no row with" << text;
}
}

TEST(Content, HasTheRowsThatEveryBattleNeeds)
{
    Expect("ContextTable", {{"model", "Lobby"}, {"model_stage", "Lobby"}, {"initial_state", "True"}});
    Expect("ContextTable", {{"model", "Scenario"},
                            {"model_stage", "Scenario"},
                            {"model_deck", "Scenario"},
                            {"initial_state", "True"},
                            {"min_stage_idx", "1"}});
    Expect("StageTable", {{"context", "Lobby"}, {"quality", "Normal"}, {"mode", "Base"}, {"idx", "0"}});
    Expect("BuffTable", {{"model", "Summon"}, {"script", "Summon"}});
    Expect("BuffTable", {{"model", "Invulnerable_Rush"}});

    // Without a core in the deck, the player would lose as soon as any unit leaves the battlefield.
    for (const char* category : {"Combatant", "Turret", "Core"}) {
        Expect("DeckTable", {{"context", "Scenario"}, {"category", category}, {"idx", "0"}, {"initial_state", "True"}});
        Expect("UnitTable", {{"attribute_category", category},
                             {"attribute_faction", "Player"},
                             {"is_initial", "True"},
                             {"initial_level", "1"},
                             {"initial_deck_SID", FormatText("Player_Scenario_{0}_0", category)}});
    }
    for (const char* caster : {"Player", "Guest", "Bot"})
        for (const char* target : {"Player", "Guest", "Bot"}) {
            const bool areEnemies = (caster == std::string("Bot")) != (target == std::string("Bot"));
            Expect("FactionRelationTable",
                   {{"caster", caster}, {"target", target}, {"relation", areEnemies ? "Enemy" : "Ally"}});
        }
}

TEST(Content, UnitsSeeAsFarAsTheirAbilitiesReach)
{
    for (const Row& unit : Table("UnitTable"))
        for (const char* column : {"ability_attack", "ability_skill"})
            if (const Row* ability = Find("AbilityTable", {{"model", unit[column]}});
                ability && ability->Number("main_range_max") > unit.Number("vision"))
                Fault(unit, "vision", unit[column] + " reaches farther than the unit sees");
}

// The sign above a caster shows the player who casts.
TEST(Content, EachSkillHasItsOwnCastingSign)
{
    std::set<std::string> signs{""};
    for (const Row& unit : Table("UnitTable")) {
        const Row* skill = Find("AbilityTable", {{"model", unit["ability_skill"]}});
        // Bosses and the enemies in nests are copies of other enemies.
        if (!IsUnit(unit) || !skill || unit["model"].starts_with("Boss") || unit["model"].starts_with("Nest")) continue;
        const Row* fx = Find("AbilityFxTable", {{"model", (*skill)["fx_model"]}});
        if (!fx || !signs.insert((*fx)["fx_casting_start_hud"]).second)
            Fault(unit, "ability_skill", (*skill)["model"] + " has no casting sign of its own");
    }
}

// The game only fits circles to the area of a skill. Bands across or along the battlefield need a drawing of their own.
TEST(Content, SkillsThatHitABandAreDrawnAsOne)
{
    const std::pair<const char*, const char*> bands[]{{"Horizontal", "Fx_Area_Across"}, {"Vertical", "Fx_Area_Along"}};
    for (const Row& skill : Table("AbilityTable")) {
        const Row* fx = IsSkill(skill) ? Find("AbilityFxTable", {{"model", skill["fx_model"]}}) : nullptr;
        if (!fx || (*fx)["fx_position_hit"].empty()) continue;
        const std::string drawn = *Resources::Text("World/Particles/" + (*fx)["fx_position_hit"]);
        for (const auto& [area, band] : bands)
            if ((skill["splash_area"] == area) != (drawn.find(band) != drawn.npos))
                Fault(skill, "splash_area", "its particles show another area");
    }
}

TEST(Content, SpecialAbilitiesAndAurasAreFiredByMotions)
{
    for (const Row& unit : Table("UnitTable")) {
        std::set<std::string> fired;
        for (const std::string slot : {"ability_attack", "ability_skill"}) {
            const Row* ability = Find("AbilityTable", {{"model", unit[slot]}});
            if (!ability) continue;
            const std::map<std::string, std::string> columns = {
                {"Special", slot + "_special"}, {"Idle", "ability_aura_idle"}, {"Move", "ability_aura_move"}};
            for (const char* motion : {"motion_hit_ability", "motion_move_ability", "motion_idle_ability"})
                if (const auto column = columns.find((*ability)[motion]); column != columns.end())
                    fired.insert(column->second);
            if ((*ability)["motion_hit_ability"] == "Special" && unit[slot + "_special"].empty())
                Fault(unit, slot + "_special", unit[slot] + " needs an ability here that it can fire");
        }
        for (const char* column :
             {"ability_attack_special", "ability_skill_special", "ability_aura_idle", "ability_aura_move"})
            if (!unit[column].empty() && !fired.count(column)) Fault(unit, column, "no motion fires this ability");
    }
}

TEST(Content, EveryHeroComesFromAChest)
{
    std::set<std::string> inChests;
    for (const Row& content : Table("ChestContentTable"))
        if (content["type"] == "Unit")
            for (const std::string& model : content.List("content")) inChests.insert(model);
    for (const Row& unit : Table("UnitTable"))
        if (IsHero(unit) && !inChests.count(unit["model"])) Fault(unit, "model", "no chest contains this hero");
}

// A nest needs a reward for each siege, spots on the map, and an achievement that opens the first of them.
TEST(Content, EveryNestOpensAndPays)
{
    const std::string spots = ReadFile("resources/Database/MenuTable.xml");
    for (const Row& siege : Table("StageTable")) {
        if (siege["mode"] != "Siege") continue;
        const std::string nest = siege["context"];
        Expect("ClearBonusChestTable", {{"context", nest}, {"stage_from", siege["idx"]}});
        if (siege["idx"] != "1") continue;
        if (spots.find("context=\"" + nest + "\"") == std::string::npos)
            Fault(siege, "context", "MenuTable has no spots for it");
        const auto opens = [&](const Row& task) {
            return task["reward"].find("UnlockSpotData?model=" + nest + "_Normal_1") != std::string::npos;
        };
        if (std::ranges::none_of(Table("AchievementTable"), opens)) Fault(siege, "context", "no achievement opens it");
    }
}

TEST(Content, LevelsAndGradesHaveNoGaps)
{
    float highest = 0;
    for (int star = 1; star <= 5; ++star) {
        float capacity = 0;
        for (int grade = 0; grade <= star; ++grade) {
            const Row* row = Find("UnitGradeTable", {{"star", ToText(star)}, {"idx", ToText(grade)}});
            ASSERT_TRUE(row) << "UnitGradeTable has no grade " << grade << " for " << star << " stars";
            if (row->Number("level_capacity") <= capacity)
                Fault(*row, "level_capacity", "it isn't higher than that of the grade before");
            capacity = row->Number("level_capacity");
        }
        highest = std::max(highest, capacity);
    }
    for (const char* category : {"Combatant", "Turret", "Core"})
        for (int level = 1; level <= highest; ++level)
            Expect("UnitLevelTable", {{"category", category}, {"idx", ToText(level)}});
}

// The sieges of a nest use the same levels as the nights, and each siege should be harder than the one before.
TEST(Content, NoEnemyIsWeakerAtAHigherDifficulty)
{
    std::map<std::string, float> reached; // the level at the difficulty before, for each rank
    for (const Row& difficulty : Table("DifficultyMatrixTable"))
        for (const char* rank : {"regular", "elite", "champion", "boss"}) {
            const std::string column = FormatText("enemy_rank_{0}_level", rank);
            const float level = difficulty.Number(column);
            if (level < reached[column]) Fault(difficulty, column, "it is lower than at the difficulty before");
            reached[column] = level;
        }
}

TEST(Content, EveryStageCanBeFought)
{
    const std::map<std::string, std::string> ranks = {
        {"Regular", "model_regular"}, {"Elite", "model_elite"}, {"Champion", "model_champion"}, {"Boss", "model_boss"}};
    for (const Row& group : Table("MobGroupTable"))
        for (const auto& [rank, column] : ranks) {
            if (group.List(column).empty()) Fault(group, column, "every rank needs an enemy");
            for (const std::string& model : group.List(column))
                if (!Find("UnitTable", {{"model", model},
                                        {"attribute_rank", rank},
                                        {"attribute_category", "Combatant"},
                                        {"attribute_faction", "Bot"}}))
                    Fault(group, column, model + " isn't an enemy of this rank");
        }

    constexpr int mostEnemies = 15;
    std::map<std::string, int> last; // index of the previous stage, for each quality
    for (const Row& stage : Table("StageTable")) {
        if (stage["context"] == "Arena") Fault(stage, "context", "stages of the arena have no waves");
        if (stage.Number("ticket_amount") < 0) Fault(stage, "ticket_amount", "a ticket can't pay the player");
        if (!IsScenario(stage)) continue;
        if (stage["mode"] != "Defence") Fault(stage, "mode", "all stages of the scenario are defences");
        if (stage.Number("idx") != ++last[stage["quality"]])
            Fault(stage, "idx", "the stages of a quality must be numbered without gaps");

        for (int wave = 0; wave < 10; ++wave) {
            const std::string column = FormatText("enemy_phase_{0}", wave);
            int enemies = 0;
            for (const QueryData& query : QueryDataExtension::ToQueryDataList(stage.List(column)))
                for (const QueryClauseData& clause : query.clauseData) {
                    if (query.app == "Bot" && ranks.count(clause.key))
                        enemies += StringAndGenericTypeExchangeExtension::ToType<int>(clause.value);
                    else if (query.app != "Guest")
                        Fault(stage, column, "unknown enemies: " + clause.key);
                    else if (clause.key == "Model" && !Find("UnitTable", {{"model", clause.value}}))
                        Fault(stage, column, "there is no " + clause.value);
                }
            const bool isUsed = wave == 0 || !stage[column].empty();
            if (isUsed && (enemies < 1 || enemies > mostEnemies))
                Fault(stage, column, FormatText("a wave has 1 to {0} enemies, not {1}", mostEnemies, enemies));
        }
    }
    for (const char* quality : {"Normal", "Nightmare", "Hell"}) EXPECT_EQ(last[quality], 200) << quality;
}

TEST(Content, TheGameStartsWithoutWarnings)
{
    StartGame();
    EnterTheLobby();
    EXPECT_EQ(Complaints(), "");
}

// --- whether screens react

// A button needs an `onClick`, or a behaviour beside it that reacts to clicks or makes the icon of a list.
TEST(Content, EveryButtonDoesSomething)
{
    const std::set<std::string_view> inert{"Animator",     "BoxCollider", "Button",
                                           "ClickSound",   "Sprite",      "TweenScale",
                                           "UICancelable", "Widget",      "UIInventoryEquipTab_Slot_Placeholder"};
    for (const char* folder : {"UI", "Scenes"})
        for (const std::string& path : Resources::List(folder)) {
            if (path.starts_with("UI/Parts/")) continue; // the templates that use a part connect its buttons
            for (const Button* button : Resources::Template(path)->GetAllBelow<Button>(true)) {
                const SceneObject& object = button->object();
                const auto isInert = [&](const auto& behaviour) { return inert.contains(behaviour->Class().name); };
                if (object.isActiveSelf() && button->onClick.isEmpty() &&
                    std::ranges::all_of(object.Behaviours(), isInert))
                    ADD_FAILURE() << path << ": nothing happens when the player taps "
                                  << (object.Parent() ? object.Parent()->name + "/" : "") << object.name;
            }
        }
}

// If no template uses a handler or an action, its button usually calls that of another button.
TEST(Content, EveryHandlerAndActionIsUsed)
{
    std::string templates;
    for (const std::string& path : Resources::List(""))
        if (Resources::FileName(path).ends_with(".xml")) templates += *Resources::Text(path);
    const std::set<std::string> spare{"Actions/AccountLogin", "Actions/OpenURL"}; // no screen needs them
    for (const std::string& action : Resources::List("Actions"))
        EXPECT_TRUE(spare.contains(action) || templates.find(action) != templates.npos)
            << "no template uses " << action;

    const std::regex list("HANDLERS\\(([^)]*)"), name("\\w+");
    for (const char* folder : {"src/app", "src/screens"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() != ".h") continue;
            const std::string code = ReadFile(file.path());
            for (std::sregex_iterator handlers(code.begin(), code.end(), list), end; handlers != end; ++handlers) {
                const std::string names = (*handlers)[1];
                for (std::sregex_iterator each(names.begin(), names.end(), name); each != end; ++each)
                    EXPECT_TRUE(templates.find("." + each->str()) != templates.npos)
                        << "no template calls " << each->str() << " of " << file.path();
            }
        }
}
