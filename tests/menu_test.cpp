// Tests how menus are unlocked, which of them open and close together, and what their buttons show.
#include "common/platform_services.h"
#include "engine/log.h"
#include "engine/save_package.h"
#include "loaded_tables.h"
#include "ui/menu_button.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"

#include <gtest/gtest.h>

namespace {
// Starts at a value that differs from both 0, which hides the banner, and 160, which shows it. A
// missing call is therefore noticed.
int bannerHeight = -1;

// Tests first describe their menus with Add(), then call Load() once the lists are complete.
// Controls exist only after that.
class Menus : public testing::Test {
protected:
    void SetUp() override
    {
        AddManagers();
        Clone(*Resources::Template("Managers/UI"));
        // Records the height instead of showing a real banner.
        PlatformServices::ShowBanner = [](int height) { bannerHeight = height; };
        table = &CreateAsset<MenuTable>();
    }

    // Adds a menu to the table, with an empty window.
    MenuData& Add(const std::string& name, bool isAlwaysUnlocked = true)
    {
        auto& data = CreateAsset<MenuData>();
        data.name = name;
        data.isAlwaysUnlocked = isAlwaysUnlocked;
        SceneObject& window = SceneObject::Create(name + "Window");
        window.Add<UIContext>();
        // The window serves as a template, so it must not be active itself.
        window.SetActive(false);
        data.prefab = &window;
        table->menuDataList.emplace_back(&data);
        return data;
    }

    // May be called again after the table has changed, which installs the table anew.
    void Load()
    {
        InstallTables({table});
        // The windows that Add() created are only templates, but they registered themselves as open screens.
        for (const Ref<MenuData>& data : table->menuDataList)
            if (data->prefab) UI::i->Unregister(*data->prefab);
    }

    // Returns the names of those menus that are open.
    static std::string OpenOnes(const std::vector<MenuData*>& menus)
    {
        // The names follow the order of the argument, not the order of opening, so results can be
        // compared as plain text.
        std::string names;
        for (MenuData* data : menus)
            if (data->control()->isActivated()) names += data->name;
        return names;
    }

    MenuTable* table = nullptr;
};

// The object stays inactive until the menu and both lists are set, so the button never becomes
// active half filled.
MenuButton& AddButton(MenuData& data, bool isMain = true)
{
    SceneObject& object = SceneObject::Create("Button");
    object.SetActive(false);
    auto& button = object.Add<MenuButton>();
    button.menuData = &data;
    button.isBannerBtn = isMain;
    // Each list gets one sign of its own, which tests reach as activate[0] and deactivate[0].
    for (auto* list : {&button.activate, &button.deactivate}) list->emplace_back(&SceneObject::Create("Sign"));
    object.SetActive(true);
    return button;
}
}

TEST_F(Menus, CountAsUnlockedBeforeTheyHaveAButton)
{
    Add("Free");
    Add("Locked", false);
    Load();
    EXPECT_TRUE(MenuTable::FindMenu("Free")->isUnlocked());
    EXPECT_FALSE(MenuTable::FindMenu("Locked")->isUnlocked());
}

TEST_F(Menus, OpenAndCloseTogetherWithTheirChildrenAndCloseOtherTabs)
{
    MenuData &a = Add("A"), &b = Add("B"), &child = Add("C"), &grandchild = Add("D");
    // Both menus list the whole group, themselves included. Opening either one closes the other.
    a.tabMenuList = b.tabMenuList = {&a, &b};
    a.defaultChildMenuList = a.childMenuList = {&child};
    child.defaultChildMenuList = child.childMenuList = {&grandchild};
    Load();
    a.Open();
    // Opening A opens its default child C, which in turn opens D. B stays closed.
    EXPECT_EQ(OpenOnes({&a, &b, &child, &grandchild}), "ACD");
    b.Open();
    // Switching the tab closes A together with its child and grandchild, not A alone.
    EXPECT_EQ(OpenOnes({&a, &b, &child, &grandchild}), "B");
    // No frame passes between these two calls, so a delayed closing would wrongly hit the menu
    // that has just opened again.
    b.Close();
    b.Open();
    EXPECT_EQ(OpenOnes({&a, &b}), "B") << "must be open again after closing and opening in one frame";
}

// A opens B, and B would open A again. The loop must stop there with both menus open, rather than
// recurse without end.
TEST_F(Menus, OpenOnceEvenIfTheyAreEachOthersChildren)
{
    MenuData &a = Add("A"), &b = Add("B");
    a.defaultChildMenuList = {&b};
    b.defaultChildMenuList = {&a};
    Load();
    a.Open();
    EXPECT_EQ(OpenOnes({&a, &b}), "AB");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Menu Is Its Own Child: A"));
}

TEST_F(Menus, HideTheBannerWhileAMainMenuIsOpen)
{
    MenuData &a = Add("A"), &b = Add("B"), &page = Add("Page");
    Load();
    MenuButton &ofA = AddButton(a), &ofB = AddButton(b);
    ofA.OnClick();
    EXPECT_EQ(bannerHeight, 0);
    ofB.OnClick();
    a.control()->Open(true);
    EXPECT_EQ(MenuButton::MenuOpenCount, 2) << "opening an open menu again must not count";
    EXPECT_TRUE(ofA.activate[0]->isActive());
    EXPECT_FALSE(ofA.deactivate[0]->isActive());
    // A second click closes the menu again. The count falls from 2 to 1, and its signs switch
    // back.
    ofA.OnClick();
    EXPECT_FALSE(ofA.activate[0]->isActive());
    // This menu has no main button, so opening and closing it must neither change the count nor
    // bring the banner back while B is open.
    page.Open();
    page.Close();
    EXPECT_EQ(bannerHeight, 0);
    // A click on the button of an open menu now leaves it open. With the flag set again, the same
    // click closes it.
    ofB.isCloseable = false;
    ofB.OnClick();
    EXPECT_EQ(OpenOnes({&b}), "B");
    ofB.isCloseable = true;
    ofB.OnClick();
    // The last main menu has closed, so the banner returns.
    EXPECT_EQ(bannerHeight, 160);
    UI::Open(*b.prefab); // opens only the window, which doesn't count as a main menu
    // The menu itself was already closed. If closing it counted again, the count would become -1.
    b.Close();
    EXPECT_EQ(MenuButton::MenuOpenCount, 0);
}

TEST_F(Menus, AButtonOpensItsMenuOnlyOnceItIsUnlocked)
{
    MenuData& shop = Add("Shop", false);
    Load();
    SceneObject& object = Clone(*Resources::Template("UI/Parts/MenuButton"));
    MenuButton& button = *object.Get<MenuButton>();
    button.menuData = &shop;
    // The clone was made without its menu, so its signs have to be updated after the menu is
    // assigned.
    button.Refresh();
    EXPECT_TRUE(object.Child("Locked")->isActive());
    button.OnClick();
    EXPECT_EQ(OpenOnes({&shop}), "");

    int reports = 0;
    TriggerRegistry listener("MenuUnlock", {.confirm = {UI::i.Get(), [&] { ++reports; }}});
    Trigger::Register(listener);
    shop.Unlock();
    // Unlocking an unlocked menu must not report the event a second time.
    shop.Unlock();
    EXPECT_EQ(reports, 1);
    EXPECT_FALSE(object.Child("Locked")->isActive());
    EXPECT_FALSE(shop.control()->isNew()) << "the button must have marked it as read";
    // Writes the changes at once, so the saved record can be read without waiting for a frame.
    Database::SaveChanges();
    MenuSnapshot saved;
    ASSERT_TRUE(FromRecord(*SavePackage::Load("Default/Menu.txt", "Shop"), saved));
    EXPECT_TRUE(saved.isUnlocked);
    button.OnClick();
    EXPECT_EQ(OpenOnes({&shop}), "Shop");
}

TEST_F(Menus, UnlockingTheFirstNightOfADifficultyTellsThePlayer)
{
    const struct {
        ContextName context;
        int idx;
        // A notice is due only for spot 1 of the Scenario context. That case stands last, because
        // a notice still playing would spoil the checks for the other two.
        bool hasNotice;
    } cases[] = {{ContextName::Scenario, 2, false}, {ContextName::Lobby, 1, false}, {ContextName::Scenario, 1, true}};
    SpotDataPartList part;
    for (const auto& row : cases) {
        auto& spot = CreateAsset<SpotData>();
        spot.name = FormatText("{0}_{1}", row.context, row.idx);
        spot.context = row.context;
        spot.idx = row.idx;
        spot.quality = StageQuality::Nightmare;
        part.partList.emplace_back(&spot);
    }
    table->spotDataPartList = {part};
    // A table without any menus counts as failed, so one is added although the test is about
    // spots.
    Add("Map");
    Load();
    EXPECT_EQ(MenuTable::i->spotDataList.size(), 3u);
    for (std::size_t i = 0; i < 3; ++i) {
        part.partList[i]->Unlock();
        EXPECT_EQ(UIDefaultNotice::isPlaying(), cases[i].hasNotice) << part.partList[i]->name;
    }
    EXPECT_EQ(UIDefaultNotice::i()->message->text, "新难度已开启：梦魇");
}

TEST_F(Menus, KeepTheirSavesWhenTheTableCannotBeRead)
{
    Add("Shop");
    Load();
    // Lets a frame pass so that the record of Shop is saved before the table is broken.
    FrameLoop::Step(0.02f);
    auto& spot = CreateAsset<SpotData>();
    spot.name = "Spot";
    const auto menus = table->menuDataList;
    // The second list has a part without spots, which makes the table unreadable just as missing
    // menus do.
    const std::vector<SpotDataPartList> spots = {{{&spot}}}, withGap = {{{&spot}}, {}};
    // Breaks one list at a time: first no menus but good spots, then good menus but a gap in the
    // spots. In both cases the saved record must remain.
    for (const bool areMenusMissing : {true, false}) {
        table->menuDataList = areMenusMissing ? std::vector<Ref<MenuData>>() : menus;
        table->spotDataPartList = areMenusMissing ? spots : withGap;
        Load();
        EXPECT_TRUE(MenuTable::i->hasFailed());
        EXPECT_TRUE(SavePackage::Exists("Default/Menu.txt", "Shop"));
    }
}

TEST_F(Menus, DoNothingButLogAnErrorIfTheTableDoesNotListThem)
{
    Add("Map");
    Load();
    auto& unlisted = CreateAsset<MenuData>();
    unlisted.name = "Unlisted";
    EXPECT_EQ(unlisted.control(), nullptr);
    MenuButton& button = AddButton(unlisted);
    unlisted.Open();
    unlisted.Close();
    unlisted.Unlock();
    button.OnClick();
    // The exact number matters: a call that fails silently or logs twice would change it.
    EXPECT_EQ(Log::Lines().size(), 5u);
    for (const LogLine& line : Log::Lines()) EXPECT_EQ(line.text, "Menu Not Found: Unlisted");
}
