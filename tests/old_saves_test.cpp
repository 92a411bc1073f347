// Tests that saves of earlier versions load completely. Each file in tests/saves/ was written by another version, for
// the same player. After extending a saved class or enumeration, run SAVE_AS=NAME ./test -R OldSaves: it adds a save of
// the current version.
#include "account/achievement.h"
#include "account/asset.h"
#include "complaints.h"
#include "core/format.h"
#include "engine/application.h"
#include "engine/archive.h"
#include "engine/save_package.h"
#include "events/events.h"
#include "items/item.h"
#include "items/item_table.h"
#include "shop/chest.h"
#include "shop/message.h"
#include "stages/context.h"
#include "started_game.h"
#include "units/unit.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"

#include <filesystem>

namespace {
namespace files = std::filesystem;

const std::string folder = "tests/saves";
constexpr const char* expected =
    "Moth, Bram 9, wears Sword_Normal 4, 1234 gold, 500 gems, 1 chest, 1 message, night 12";

Unit& Bram()
{
    return *UnitTable::i->FindInstance([](const Unit& unit) { return unit.model() == "Bram"; });
}

Context& Scenario()
{
    return *ContextTable::i->FindInstance([](const Context& context) { return context.MID() == "Scenario"; });
}

// Gives a new player everything that `expected` lists.
void Play()
{
    Account::i->SetTutorialComplete();
    Account::i->SetNickname("Moth");
    Bram().snapshot->level = 9;
    Bram().SetDirty();
    Item& sword = *Item::Create("Sword_Normal");
    sword.snapshot->level = 4;
    sword.SetDirty();
    Events::FactionEquipItemRequest.Ask(Account::i->faction(), 0, 0, &sword);
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1234);
    Chest::Create("Chest_Scenario_Rare");
    Message::CreateContent({});
    Scenario().snapshot->stage_idx_max = 12;
    Scenario().SetDirty();
    FrameLoop::Steps(2);
}

// Describes what the player has, in the form of `expected`.
std::string Describe()
{
    const Item* worn = ItemTable::i->FindInstance([](const Item& item) { return item.isEquiped(); });
    return FormatText("{0}, Bram {1}, wears {2} {3}, {4} gold, {5} gems, {6} chest, {7} message, night {8}",
                      Account::i->nickname(), Bram().level(), worn ? worn->MID() : "nothing", worn ? worn->level() : 0,
                      AssetExtension::ToAssetEntity(Asset::gold)->currentAmount(),
                      AssetExtension::ToAssetEntity(Asset::gems)->currentAmount(), ChestTable::i->instanceList.size(),
                      MessageTable::i->instanceList.size(), Scenario().snapshot->stage_idx_max);
}
}

// Creates the player of the old saves again. If the environment variable SAVE_AS is set, also adds the new save to
// tests/saves/.
TEST(OldSaves, TheCurrentVersionCreatesTheSamePlayer)
{
    StartGame();
    EnterTheLobby();
    Play();
    EXPECT_EQ(Describe(), expected);
    if (const char* name = std::getenv("SAVE_AS")) {
        ASSERT_TRUE(SavePackage::CloseFolder("Default"));
        ASSERT_TRUE(Archive::Pack(Application::DataFolder() + "/Default/saves.db", folder + "/" + name + ".zip", name));
    }
}

TEST(OldSaves, LoadWithEverythingThatThePlayerHad)
{
    for (const auto& save : files::directory_iterator(folder)) {
        if (save.path().extension() != ".zip") continue;
        StartGame();
        ASSERT_TRUE(SavePackage::CloseFolder("Default"));
        const std::string target = Application::DataFolder() + "/Default";
        files::create_directories(target);
        ASSERT_TRUE(Archive::Unpack(save.path(), "saves.db", target + "/saves.db"));
        EnterTheLobby();
        EXPECT_EQ(Describe(), expected) << save.path();
        EXPECT_EQ(Account::i->vipLevel(), 1) << "no lantern was lit in these saves";
        // Loading updates the names of rows that have moved. They are only saved with the next change.
        for (Achievement* task : AchievementTable::i->instanceList) task->SetDirty();
    }
    EXPECT_EQ(Complaints(), "");
}
