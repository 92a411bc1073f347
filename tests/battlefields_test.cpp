// Draws each battlefield with the units of both factions into pictures/fields/.
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "engine/screen.h"
#include "figures/pathway.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace {
// Checks and draws every battlefield found among the scenes, so a new field is tested without a
// change here. Battlefields() supplies the names before the tests run, and each name selects a
// pair of scenes, Field_ and Path_. The units are bare models placed on the posts that Pathway
// returns, so no tables are loaded and nobody fights.
class EveryBattlefield : public testing::TestWithParam<std::string> {};

// Returns "OuterWall" for the scene Field_OuterWall, and so on. Leaves out Field_City, where nobody fights.
std::vector<std::string> Battlefields()
{
    const std::string start = "Scenes/Field_";
    std::vector<std::string> names;
    // Only the exact name Field_City is left out; a longer name that begins the same way would
    // stay.
    for (const std::string& scene : Resources::List("Scenes"))
        if (scene.starts_with(start) && scene != start + "City") names.push_back(scene.substr(start.size()));
    return names;
}

void Put(const std::string& unit, Vector3 place, bool looksLeft)
{
    // Clones just the model, without creating a Unit, so it stays where it is put.
    SceneObject& body = Clone(*Resources::Template("World/Units/" + unit));
    body.SetWorldPosition(place);
    body.SetForward({looksLeft ? -1.0f : 1.0f, 0, 0});
}
}

TEST_P(EveryBattlefield, HasPostsForBothFactionsAndIsDrawn)
{
    Screen::OpenHeadless(540, 1200); // a long phone, which shows the whole background
    Scenes::LoadAdditively("Field_" + GetParam());
    Scenes::LoadAdditively("Path_" + GetParam());
    FrameLoop::Steps(2);
    const char* const heroes[]{"Bram", "Aldra", "Dagna", "Fenn", "Hulda", "Ignar"};
    const char* const enemies[]{"Ghoul",  "Gravekin", "Nightwolf", "Nightrider",
                                "Raider", "Hexer",    "Crusher",   "Duskbat"};
    using enum UnitCategoryName;
    constexpr auto player = UnitFactionName::Player, bot = UnitFactionName::Bot;
    // A missing post fails the test but yields the origin, so the remaining posts are still
    // checked and the picture is still drawn.
    const auto post = [](UnitFactionName faction, UnitCategoryName category, int slot) {
        const SceneObject* pivot = Pathway::i->GetUnitPivot(0, faction, category, slot);
        EXPECT_TRUE(pivot) << EnumName(faction) << " " << EnumName(category) << " " << slot;
        return pivot ? pivot->WorldPosition() : Vector3{};
    };
    // One loop serves all groups, and the bot's 15 slots set its length.
    for (int slot = 0; slot < 15; ++slot) {
        if (slot < 6) Put(heroes[slot], post(player, Combatant, slot), false);
        if (slot < 4) Put(slot < 2 ? "Ballista" : "Mortar", post(player, Turret, slot), false);
        // The eight models repeat, so slot 8 is a Ghoul again. The first five stand 6 before their
        // posts along z, the others 2.
        Put(enemies[slot % 8], post(bot, Combatant, slot) + Vector3{0, 0, slot < 5 ? -6.0f : -2.0f}, true);
    }
    Put("Hearth", post(player, Core, 0), false);
    FrameLoop::Steps(30);
    EXPECT_TRUE(Screen::SavePicture("pictures/fields/" + GetParam() + ".png"));
    EXPECT_FALSE(Log::Has(LogLevel::Error, ""));
}

// The field's name becomes part of the test's name, where GoogleTest accepts only letters, digits
// and underscores, without duplicates.
INSTANTIATE_TEST_SUITE_P(Scenes, EveryBattlefield, testing::ValuesIn(Battlefields()),
                         [](const auto& field) { return field.param; });
