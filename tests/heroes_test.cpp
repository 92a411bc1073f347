// The pages of the heroes in the running game: what makes them stronger, and that all of them can be read.
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/input.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "screens/lobby/lobby_guide.h"
#include "screens/parts/video_slots.h"
#include "screens/units/ui_deck_window.h"
#include "screens/units/ui_unit_detail_module.h"
#include "screens/units/ui_unit_upgrading_confirm.h"
#include "screens/units/ui_unit_window.h"
#include "stages/deck.h"
#include "started_game.h"
#include "ui/menu_data.h"
#include "ui/ui_default_confirm.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

namespace {
struct Heroes : testing::Test {
    Heroes()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        FrameLoop::Step(0.02f);
    }

    static Unit& Hero(std::string_view model)
    {
        return *UnitTable::i->FindInstance([&](const Unit& unit) {
            return unit.model() == model && unit.attribute.faction() == UnitFactionName::Player;
        });
    }
    static std::vector<Unit*> MakeAll()
    {
        std::vector<Unit*> heroes;
        for (UnitReference* reference : UnitTable::i->FindReferences([](const UnitReference& reference) {
                 return reference.attribute.faction() == UnitFactionName::Player &&
                        reference.attribute.rank() == UnitRankName::Hero;
             }))
            heroes.push_back(&Unit::Create(false, UnitFactionName::Player, 1, *reference));
        return heroes;
    }
    // As a finger does.
    static void Tap(const std::string& name, const char* screen = "UIUnitWindow")
    {
        const SceneObject* target = UI::Find(screen)->Descendant(name);
        ASSERT_TRUE(target) << name;
        Input::Tap({target->WorldPosition().x, target->WorldPosition().y});
        FrameLoop::Steps(20);
    }
    static UIUnitWindow& Open(const Unit& unit, Deck* deck = nullptr)
    {
        dynamic_cast<MenuData*>(Resources::LoadAsset("Menus/Unit"))->Open();
        auto* window = UI::i->object().GetBelow<UIUnitWindow>();
        window->Initialize(unit.SID(), deck);
        FrameLoop::Steps(20);
        return *window;
    }
};
}

TEST_F(Heroes, GrowAsLongAsTheirFeesArePaid)
{
    Asset& gold = *AssetExtension::ToAssetEntity(Asset::gold);
    Asset& gems = *AssetExtension::ToAssetEntity(Asset::gems);
    Unit& hero = Hero("Aldra");
    Open(hero);
    auto& page = *UI::i->object().GetBelow<UIUnitDetailModule>();
    const std::int64_t fee = (*UnitExtension::ToUnitLevelRequirements(hero))[0].amount;

    gold.Set(fee);
    Random::Seed(1);
    while (UIUnitDetailModule::IsOffered(1, Random::Range(1, 100))) {
    }
    Tap("LevelUp");
    EXPECT_EQ(hero.level(), 2);
    EXPECT_EQ(gold.currentAmount(), 0);
    Tap("LevelUp");
    EXPECT_EQ(hero.level(), 2) << "nobody has paid";
    Tap("Promote");
    EXPECT_FALSE(UI::Find("UIUnitUpgradingConfirm")) << "his level is too low";

    gold.Set(10'000'000);
    page.OnClick_LevelUp100();
    FrameLoop::Steps(20);
    const int highest = UnitExtension::ToUnitGradeModel(hero)->level_capacity;
    EXPECT_EQ(hero.level(), highest) << "beyond it he could never be promoted";
    EXPECT_FALSE(page.levelUp_Button->object().isActive());
    gems.Set(0);
    Tap("Promote");
    auto* confirm = UI::i->object().GetBelow<UIUnitUpgradingConfirm>();
    ASSERT_TRUE(confirm);
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/promotion.png"));
    const auto power = [&](const char* side) { return confirm->power->Child(side)->Get<Label>()->text; };
    const std::string promised = power("After");
    EXPECT_EQ(power("Before"), page.mainPower->text);
    confirm->OnClick_Upgrade();
    EXPECT_EQ(hero.grade(), 0) << "the gems are missing";
    gems.Set(1000);
    confirm->OnClick_Upgrade();
    FrameLoop::Steps(20);
    EXPECT_EQ(hero.grade(), 1);
    EXPECT_EQ(page.mainPower->text, promised);
    EXPECT_TRUE(page.levelUp_Button->object().isActive()) << "there is room for more";
    EXPECT_FALSE(UI::Find("UIUnitUpgradingConfirm"));

    Tap("Lock");
    EXPECT_TRUE(hero.isLocked());
    Tap("Lock");
    EXPECT_FALSE(hero.isLocked());
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Heroes, AVideoGivesThreeLevelsForTheFeeOfOne)
{
    for (const auto& [level, lowest, highest] :
         {std::tuple{29, 2, 10}, {30, 1, 5}, {49, 1, 5}, {50, 1, 3}, {96, 1, 3}, {97, 1, 0}})
        for (int roll = 1; roll < 100; ++roll)
            EXPECT_EQ(UIUnitDetailModule::IsOffered(level, roll), roll >= lowest && roll <= highest) << level;

    static Callback<void()> video;
    PlatformServices::ShowVideo = [](RewardedVideo shown) { video = std::move(shown.onWatched); };
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
    Account::i->SetTutorialComplete();
    UILobbyGuide::isLeading = true;
    Unit& hero = Hero("Bram");
    Open(hero);
    auto& page = *UI::i->object().GetBelow<UIUnitDetailModule>();
    const auto tapWhenOffered = [&] {
        hero.SetLevel(1);
        AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
        for (int seed = 1;; ++seed) {
            Random::Seed(seed);
            if (!UIUnitDetailModule::IsOffered(1, Random::Range(1, 100))) continue;
            Random::Seed(seed);
            return page.OnClick_LevelUp();
        }
    };
    tapWhenOffered();
    EXPECT_EQ(hero.level(), 2) << "a finger points at his next level";
    EXPECT_FALSE(page.VoidUpgrade->isActive());
    tapWhenOffered();
    ASSERT_TRUE(page.VoidUpgrade->isActive());
    FrameLoop::Steps(20);
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/offer.png"));
    Tap("LevelUp");
    EXPECT_EQ(hero.level(), 2) << "the button stays where it was";
    hero.SetLevel(UnitExtension::ToUnitGradeModel(hero)->level_capacity - 2);
    AssetExtension::ToAssetEntity(Asset::gold)->Set(100'000);
    page.Refresh();
    EXPECT_FALSE(page.VoidUpgrade->isActive()) << "he would rise by two";
    hero.SetLevel(1);
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
    Tap("Accept");
    EXPECT_EQ(hero.level(), 1) << "not before it has ended";
    const std::int64_t fee = UnitExtension::ToUnitLevelRequirements(hero)->front().amount;
    page.Initialize(Hero("Aldra").SID());
    EXPECT_FALSE(page.VoidUpgrade->isActive()) << "the video isn't hers";
    video();
    EXPECT_EQ(Hero("Aldra").level(), 1);
    page.Initialize(hero.SID());
    EXPECT_EQ(hero.level(), 4);
    EXPECT_EQ(AssetExtension::ToAssetEntity(Asset::gold)->currentAmount(), 1000 - fee);
    EXPECT_FALSE(page.VoidUpgrade->isActive());
}

TEST_F(Heroes, OfALineUpFollowOneAnother)
{
    Deck& deck = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
    for (int i = 0; i < deck.slot.Count(); ++i) deck.slot.SetSlotUnit(i, nullptr);
    deck.slot.SetSlotUnit(0, &Hero("Bram"));
    deck.slot.SetSlotUnit(2, &Hero("Aldra"));
    deck.slot.SetSlotUnit(4, &Hero("Wren"));
    for (const char* model : {"Wren", "Pip"}) Hero(model).SetNew();
    const UIUnitWindow& window = Open(Hero("Bram"), &deck);
    std::string shown;
    for (const char* arrow : {"Previous", "Next", "Next"}) {
        Tap(arrow);
        shown += window.unit->model() + " ";
    }
    EXPECT_EQ(shown, "Wren Bram Aldra ");
    EXPECT_FALSE(Hero("Wren").isNew()) << "he was looked at";
    EXPECT_TRUE(Hero("Pip").isNew());
}

TEST_F(Heroes, GoToTheOnlyFreePlaceOrWaitForATap)
{
    const std::vector<Unit*> heroes = MakeAll();
    Deck& deck = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
    dynamic_cast<MenuData*>(Resources::LoadAsset("Menus/Deck"))->Open();
    FrameLoop::Steps(20);
    auto& window = *UI::i->object().GetBelow<UIDeckWindow>();
    const auto closed = static_cast<int>(
        std::ranges::find_if(window.deckSlot, [](const auto& slot) { return slot->template GetBelow<LockChange>(); }) -
        window.deckSlot.begin());
    EXPECT_FALSE(deck.slot[closed]) << "whoever begins with the player can leave his place and come back";
    for (int i = 0; i < deck.slot.Count(); ++i) deck.slot.SetSlotUnit(i, i == closed ? nullptr : heroes[i]);
    const auto place = [&](Unit& hero) {
        window.OnClick_RosterUnitIcon(&hero);
        FrameLoop::Steps(2);
        Tap("Set", "UIDeckWindow");
    };
    Unit &last = *heroes[closed], &another = *heroes[deck.slot.Count()];
    place(last);
    EXPECT_FALSE(deck.slot.Contains(last)) << "he may as well take somebody's place";
    Tap("Video", "UIDeckWindow");
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/closed_place.png"));
    PlatformServices::ShowVideo = [](RewardedVideo video) { video.onWatched(); };
    UI::i->object().GetBelow<UIDefaultConfirm>()->OnClick_YES();
    FrameLoop::Steps(20);
    place(last);
    EXPECT_EQ(deck.slot[closed], &last);
    place(another);
    EXPECT_FALSE(deck.slot.Contains(another));
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/placing.png"));
    for (const Ref<SceneObject>& slot : window.deckSlot) {
        EXPECT_TRUE(slot->Child("Light")->isActive());
        EXPECT_GT(slot->scale.x, 1) << "it shakes with whoever stands there";
    }
    window.OnClick_DeckUnitIcon(heroes[0]);
    FrameLoop::Steps(2);
    EXPECT_EQ(deck.slot[0], &another);
    EXPECT_EQ(window.deckSlot[1]->scale.x, 1) << "they rest again";
}

TEST_F(Heroes, AreFoundByForceAndOrder)
{
    const std::vector<Unit*> heroes = MakeAll();
    heroes[7]->SetLevel(9);
    heroes[3]->SetLevel(5);
    dynamic_cast<MenuData*>(Resources::LoadAsset("Menus/Deck"))->Open();
    FrameLoop::Steps(20);
    auto& window = *UI::i->object().GetBelow<UIDeckWindow>();
    // Row by row.
    const auto shown = [&] {
        std::vector<const UIUnitIcon*> icons;
        for (const auto* icon : window.rosterGrid->object().GetAllBelow<UIUnitIcon>()) icons.push_back(icon);
        std::ranges::sort(icons, {}, [](const UIUnitIcon* icon) {
            const Vector3 place = icon->object().WorldPosition();
            return std::pair(std::lround(-place.y), std::lround(place.x));
        });
        return icons;
    };
    EXPECT_EQ(shown().size(), heroes.size() + 5) << "with those of a new player";

    Tap("Horde", "UIDeckWindow");
    EXPECT_FALSE(shown().empty());
    for (const UIUnitIcon* icon : shown()) EXPECT_EQ(icon->unit->attribute.force(), UnitForceName::Horde);
    Tap("Horde", "UIDeckWindow");
    EXPECT_EQ(shown().size(), heroes.size() + 5);

    {
        TriggerRegistry refusal(Events::UnitFilterRequest, {.condition = {&window, [] { return false; }}});
        Trigger::i->Register(refusal);
        Tap("Nature", "UIDeckWindow");
        EXPECT_EQ(shown().size(), heroes.size() + 5);
        EXPECT_FALSE(window.rosterFilter->object().Child("Nature")->Get<Toggle>()->Value());
    }

    Tap("Alliance", "UIDeckWindow");
    const auto first = shown();
    ASSERT_GT(first.size(), 1u);
    ASSERT_EQ(first[0]->unit->model(), first[1]->unit->model());
    EXPECT_NE(std::ranges::find(heroes, first[0]->unit.Get()), heroes.end()) << "of equal ones the newest comes first";
    EXPECT_EQ(std::ranges::find(heroes, first[1]->unit.Get()), heroes.end());
    Tap("Alliance", "UIDeckWindow");

    for (int i = 0; i < 20 && Account::i->rosterSortMethod() != UnitSortMethod::LevelDescending; ++i)
        Tap("Sort", "UIDeckWindow");
    const auto icons = shown();
    EXPECT_EQ(icons[0]->unit, heroes[7]);
    EXPECT_EQ(icons[1]->unit, heroes[3]);
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/roster.png"));
    Input::Tap({icons[1]->object().WorldPosition().x, icons[1]->object().WorldPosition().y});
    FrameLoop::Steps(20);
    Tap("Detail", "UIDeckWindow");
    EXPECT_EQ(UI::i->object().GetBelow<UIUnitWindow>()->unit, heroes[3]);
    EXPECT_EQ(Complaints(), "");
}

// From the line-up a missing fee leads into the shop, and a full barracks from there to the altar.
TEST_F(Heroes, ComeAndGoInWindowsAboveTheLineUp)
{
    const auto open = [](const char* menu) {
        dynamic_cast<MenuData*>(Resources::LoadAsset(FormatText("Menus/{0}", menu)))->Open();
        FrameLoop::Steps(20);
    };
    Unit& sent = *Unit::Create(true, UnitFactionName::Player, "Pip", 1, 1);
    open("Deck");
    auto& window = *UI::i->object().GetBelow<UIDeckWindow>();
    window.OnClick_RosterUnitIcon(&sent);
    window.OnClick_QuickMenu_DetailButton();
    open("Shop");
    const std::string gone = sent.SID();
    sent.Dispose();
    const std::string come = Unit::Create(true, UnitFactionName::Player, "Wren", 1, 1)->SID();
    FrameLoop::Steps(2);
    Tap("Close", "UIShopWindow");
    std::vector<std::string> shown;
    for (const auto* icon : window.rosterGrid->object().GetAllBelow<UIUnitIcon>()) shown.push_back(icon->SID);
    EXPECT_EQ(std::ranges::count(shown, come), 1);
    EXPECT_EQ(std::ranges::count(shown, gone), 0);
    EXPECT_FALSE(UI::Find("UIUnitWindow")) << "nobody is left to whom it belongs";
    EXPECT_FALSE(window.unitQuickMenu->isActive());
    EXPECT_EQ(Complaints(), "");
}

// The pages lie in pictures/heroes, too.
TEST_F(Heroes, CanAllBeReadInEveryLanguage)
{
    UIUnitWindow& window = Open(Hero("Aldra"));
    UI::i->object().GetBelow<UIUnitDetailModule>()->OnClick_DetailTextButton();
    auto* sheet = UI::i->object().GetBelow<UIUnitDetailTextModule>();
    auto* offered = UI::Open<UIUnitReferenceDetailModule>("Modules"); // who isn't there yet
    const std::vector<Unit*> heroes = MakeAll();
    EXPECT_GE(heroes.size(), 16u);
    for (const std::string& language : Translation::languageList()) {
        Translation::SetLanguage(language);
        for (const Unit* hero : heroes) {
            window.Initialize(hero->SID(), nullptr);
            sheet->Initialize(hero->SID());
            offered->Initialize(hero->MID());
            FrameLoop::Step(0.02f);
            for (const SceneObject* screen : {&window.object(), &sheet->object(), &offered->object()})
                for (const auto* label : screen->GetAllBelow<Label>()) {
                    EXPECT_LE(label->TextSize().y, label->object().size.y + 1) << label->text;
                    EXPECT_GE(label->ShownFont(), 28) << label->text;
                }
        }
    }
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/offered.png"));
    offered->OnClick_CloseButton();
    Destroy(sheet->object());
    for (const Unit* hero : heroes) {
        window.Initialize(hero->SID(), nullptr);
        FrameLoop::Steps(10);
        EXPECT_TRUE(Screen::SavePicture("pictures/heroes/" + hero->model() + ".png"));
    }
    EXPECT_EQ(Complaints(), "");
}
