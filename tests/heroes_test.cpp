// Tests the screens for heroes in the running game: the page on which a hero gets stronger, and the deck window.
#include "abilities/ability.h"
#include "account/achievement.h"
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "complaints.h"
#include "engine/input.h"
#include "engine/random.h"
#include "engine/screen.h"
#include "screens/parts/video_slots.h"
#include "screens/units/ui_deck_window.h"
#include "screens/units/ui_unit_detail_module.h"
#include "screens/units/ui_unit_upgrading_confirm.h"
#include "screens/units/ui_unit_window.h"
#include "stages/advice.h"
#include "stages/deck.h"
#include "started_game.h"
#include "ui/menu.h"
#include "ui/ui_cancelable.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

namespace {
// Runs every test against a whole game with a headless screen: the constructor starts the game,
// enters the lobby and steps a frame. The tests then find or create heroes, open a window, and
// either tap its objects by name or call its click handlers. They compare the heroes and assets
// with what the labels and icons show. Frames are stepped in between to let windows open, close
// and rebuild. Googletest constructs the fixture anew for each test, so no test may count on
// heroes or levels from another.
struct Heroes : testing::Test {
    Heroes()
    {
        Screen::OpenHeadless();
        StartGame();
        EnterTheLobby();
        FrameLoop::Step(0.02f);
    }

    // The search result is dereferenced at once, so the player must already own a hero of this
    // model. Tests that need one particular hero among several of the same model must keep their
    // own pointer.
    static Unit& Hero(std::string_view model)
    {
        return *UnitTable::i->FindInstance([&](const Unit& unit) {
            return unit.model() == model && unit.attribute.faction() == UnitFactionName::Player;
        });
    }
    // Creates one hero of each model.
    static std::vector<Unit*> CreateAll()
    {
        std::vector<Unit*> heroes;
        // Goes through the references and not the units, so a new hero is made even for models
        // that the player already owns. A model can then occur twice in the roster, which the
        // sorting test relies on.
        for (UnitReference* reference : UnitTable::i->FindReferences([](const UnitReference& reference) {
                 return reference.attribute.faction() == UnitFactionName::Player &&
                        reference.attribute.rank() == UnitRankName::Hero;
             }))
            heroes.push_back(&Unit::Create(true, UnitFactionName::Player, 1, *reference));
        return heroes;
    }
    // Taps a descendant of a screen.
    static void Tap(const std::string& name, const char* screen = "UIUnitWindow") { ::Tap(*UI::Find(screen), name); }
    // The menu must open before the window is looked up below the UI. Initialize then chooses the
    // hero, and the frames let the page settle before a test taps it. The deck may be null.
    static UIUnitWindow& Open(const Unit& unit, Deck* deck = nullptr)
    {
        MenuTable::FindMenu("Unit")->Open(false);
        auto* window = UI::i->object().GetBelow<UIUnitWindow>();
        window->Initialize(unit.SID(), deck);
        FrameLoop::Steps(20);
        return *window;
    }
};
}

TEST_F(Heroes, RiseInLevelAndGradeOnlyForTheirFees)
{
    Asset& gold = *AssetExtension::ToAssetEntity(Asset::gold);
    Asset& gems = *AssetExtension::ToAssetEntity(Asset::gems);
    Unit& hero = Hero("Aldra");
    EXPECT_EQ(Open(hero).unitStar->sprite, FormatText(UIIcon::SPRITE_FORMAT_HORIZONTALSTAR, 3));
    auto& page = *UI::i->object().GetBelow<UIUnitDetailModule>();
    // Read at level 1, so this is the cost of reaching level 2. With exactly this much gold, the
    // first tap leaves 0 and the second one must fail.
    const std::int64_t fee = (*UnitExtension::ToUnitLevelRequirements(hero))[0].amount;

    gold.Set(fee);
    Random::Seed(1);
    while (UIUnitDetailModule::IsOffered(1, Random::Range(1, 100))) {
    }
    Tap("LevelUp");
    EXPECT_EQ(hero.level(), 2);
    EXPECT_EQ(page.levelLabel->text, Translation::Get("Unit_Level_FORMAT", 2, 20));
    EXPECT_EQ(gold.currentAmount(), 0);
    // The sprite only makes the button look disabled. It still takes the next tap, which opens the
    // popup about gold instead of raising the level.
    EXPECT_EQ(page.levelUp_Button->object().Get<Sprite>()->sprite, UI::SPRITE_FORMAT_BUTTON_OFF);
    EXPECT_EQ(page.abilityTitle->text, hero.ability.skill->GetTitle());
    Tap("LevelUp");
    EXPECT_EQ(hero.level(), 2) << "must not rise without its fee";
    UI::CloseUI("UIAssetDetailPopup"); // it shows where to get gold, and covers the page
    FrameLoop::Steps(20);
    Tap("Promote");
    EXPECT_FALSE(UI::Find("UIUnitUpgradingConfirm")) << "must not be promoted before the highest level of the grade";
    EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("UnitDetailPopup_Notice_NOT_ENOUGH_LEVEL", 20));

    // Enough for all levels of this grade, so that the grade's capacity stops the rise and not the
    // gold.
    gold.Set(10'000'000);
    page.OnClick_LevelUp100();
    FrameLoop::Steps(20);
    const int highest = UnitExtension::ToUnitGradeModel(hero)->level_capacity;
    EXPECT_EQ(hero.level(), highest) << "must stop at the highest level of the grade";
    EXPECT_FALSE(page.levelUp_Button->object().isActive());
    EXPECT_EQ(page.levelUp_Exceed->Get<Label>()->term, "Unit_LevelLimit") << "a promotion gives more levels";
    gems.Set(0);
    Tap("Promote");
    auto* confirm = UI::i->object().GetBelow<UIUnitUpgradingConfirm>();
    ASSERT_TRUE(confirm);
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/promotion.png"));
    const auto health = [&](const char* side) { return confirm->health->Child(side)->Get<Label>()->text; };
    // Works out the expected health from the hero's reference, at the current level and the given
    // grade. The value is a local copy, so the hero keeps its own grade, and modifiers on the
    // hero's managed stat don't count.
    const auto healthAtGrade = [&](int grade) {
        LevelingFloat value = hero.reference->health;
        value.SetGrade(grade);
        value.SetLevel(hero.level());
        return ToText(value.value(), "F0");
    };
    EXPECT_EQ(health("Before"), healthAtGrade(0));
    EXPECT_EQ(health("After"), healthAtGrade(1));
    for (const SceneObject* row : {confirm->maxLevel.Get(), confirm->attack.Get()})
        EXPECT_NE(row->Child("Before")->Get<Label>()->text, row->Child("After")->Get<Label>()->text) << row->name;
    // If the window read this managed stat and not the reference, Before would be 5000 too high
    // after the Refresh.
    hero.data.managed[UnitStat::health].AddModifier(
        std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 5000.f));
    confirm->Refresh();
    EXPECT_EQ(health("Before"), healthAtGrade(0)) << "equipment doesn't count";
    confirm->OnClick_Upgrade();
    EXPECT_EQ(hero.grade(), 0) << "must not be promoted without gems";
    gems.Set(1000);
    // The second try uses the same window, so the refused one must have left it open. The gems
    // fall from 1000 to 900, so the promotion costs 100.
    confirm->OnClick_Upgrade();
    FrameLoop::Steps(20);
    EXPECT_EQ(hero.grade(), 1);
    EXPECT_EQ(gems.currentAmount(), 900);
    EXPECT_TRUE(page.levelUp_Button->object().isActive()) << "must offer levels again after the promotion";
    EXPECT_FALSE(UI::Find("UIUnitUpgradingConfirm"));
    while (!UnitExtension::IsGradeMax(hero)) hero.AddGrade(1);
    // In the highest grade no promotion can follow, so the text at the capacity must differ from
    // the one in a lower grade. The hero is changed directly here, hence the Refresh.
    hero.SetLevel(UnitExtension::ToUnitGradeModel(hero)->level_capacity);
    page.Refresh();
    EXPECT_EQ(page.levelUp_Exceed->Get<Label>()->term, "Unit_LastLevel");

    Tap("Lock");
    EXPECT_TRUE(hero.isLocked());
    Tap("Lock");
    EXPECT_FALSE(hero.isLocked());
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Heroes, AVideoGivesThreeLevelsForTheFeeOfOne)
{
    // Each entry holds a level and the lowest and highest roll that bring an offer. At level 29
    // the nine rolls from 2 to 10 do, at 30 five, at 50 three. At 97 the range from 1 to 0 is
    // empty, so no roll does.
    for (const auto& [level, lowest, highest] :
         {std::tuple{29, 2, 10}, {30, 1, 5}, {49, 1, 5}, {50, 1, 3}, {96, 1, 3}, {97, 1, 0}})
        for (int roll = 1; roll < 100; ++roll)
            EXPECT_EQ(UIUnitDetailModule::IsOffered(level, roll), roll >= lowest && roll <= highest) << level;

    // Keeps the callback until the test runs it, so that the time before the video ends can be
    // checked. It is static because the lambda below captures nothing.
    static Callback<void()> video;
    PlatformServices::ShowVideo = [](RewardedVideo shown) { video = std::move(shown.onWatched); };
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
    // From here to OnBattleEnd, the test builds the state in which the guide advises raising a
    // hero's level. This must come before FindHero, whose result is used at once.
    Account::i->SetTutorialComplete();
    const auto isFirstNight = [](const Achievement& task) { return task.model() == "FirstMorning"; };
    Achievement* firstNight = AchievementTable::i->FindInstance(isFirstNight);
    firstNight->snapshot->is_complete = true;
    firstNight->SetDirty();
    Advice::OnBattleEnd(BattleEnd::Defeat);
    Unit& hero = Hero(Advice::FindHero(AdviceKind::Level)->model());
    Open(hero);
    auto& page = *UI::i->object().GetBelow<UIUnitDetailModule>();
    // Presses the button with a roll that brings an offer. After finding a seed whose first draw
    // fits, it seeds again with the same number, so that OnClick_LevelUp draws that roll too. This
    // works only while the handler makes this draw first and with the same range.
    const auto tapWhenOffered = [&] {
        AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
        for (int seed = 1;; ++seed) {
            Random::Seed(seed);
            if (!UIUnitDetailModule::IsOffered(1, Random::Range(1, 100))) continue;
            Random::Seed(seed);
            return page.OnClick_LevelUp();
        }
    };
    tapWhenOffered();
    EXPECT_EQ(hero.level(), 2) << "must level up without an offer while the guide points at the button";
    EXPECT_FALSE(page.VoidUpgrade->isActive());
    tapWhenOffered();
    FrameLoop::Steps(20);
    UICancelable::Cancel();
    EXPECT_FALSE(page.VoidUpgrade->isActive());
    ASSERT_TRUE(page.isActive()) << "the back key must only decline the offer";
    tapWhenOffered();
    ASSERT_TRUE(page.VoidUpgrade->isActive());
    FrameLoop::Steps(20);
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/offer.png"));
    Tap("LevelUp");
    EXPECT_EQ(hero.level(), 3) << "the normal button must work beside the offer";
    // Three levels no longer fit below the capacity. There is plenty of gold, so only the lack of
    // levels can hide the offer.
    hero.SetLevel(UnitExtension::ToUnitGradeModel(hero)->level_capacity - 2);
    AssetExtension::ToAssetEntity(Asset::gold)->Set(100'000);
    page.Refresh();
    EXPECT_FALSE(page.VoidUpgrade->isActive()) << "must not offer three levels if the grade has only two left";
    // The offer was hidden but not withdrawn: back at level 1, it can be accepted without another
    // roll.
    hero.SetLevel(1);
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1000);
    Tap("Accept");
    EXPECT_EQ(hero.level(), 1) << "must not rise before the video has ended";
    // Read before the reward changes the level. In the end the hero must be at 1 + 3 = 4, with
    // this single fee taken from the 1000 gold.
    const std::int64_t fee = UnitExtension::ToUnitLevelRequirements(hero)->front().amount;
    page.Initialize(Hero("Bram").SID());
    EXPECT_FALSE(page.VoidUpgrade->isActive()) << "must not show the offer on another hero's page";
    // The video ends while Bram's page is open. The levels must still go to the hero for whom the
    // offer was accepted, not to the one on the page.
    video();
    EXPECT_EQ(Hero("Bram").level(), 1);
    page.Initialize(hero.SID());
    EXPECT_EQ(hero.level(), 4);
    EXPECT_EQ(AssetExtension::ToAssetEntity(Asset::gold)->currentAmount(), 1000 - fee);
    EXPECT_FALSE(page.VoidUpgrade->isActive());
}

TEST_F(Heroes, ArrowsStepThroughTheHeroesOfADeck)
{
    Deck& deck = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
    for (int i = 0; i < deck.slot.Count(); ++i) deck.slot.SetSlotUnit(i, nullptr);
    deck.slot.SetSlotUnit(0, &Hero("Bram"));
    deck.slot.SetSlotUnit(2, &Hero("Aldra"));
    deck.slot.SetSlotUnit(4, &Hero("Wren"));
    for (const char* model : {"Wren", "Pip"}) Hero(model).SetNew();
    const UIUnitWindow& window = Open(Hero("Bram"), &deck);
    std::string shown;
    // From Bram in slot 0, Previous wraps around to Wren in slot 4, and Next wraps back to Bram.
    // The second Next skips the empty slot 1 and reaches Aldra in slot 2.
    for (const char* arrow : {"Previous", "Next", "Next"}) {
        Tap(arrow);
        shown += window.unit->model() + " ";
    }
    EXPECT_EQ(shown, "Wren Bram Aldra ");
    EXPECT_FALSE(Hero("Wren").isNew()) << "must no longer be new after the player has seen the page";
    EXPECT_TRUE(Hero("Pip").isNew());
}

TEST_F(Heroes, AreSetIntoTheOnlyFreeSlotOrTheTappedOne)
{
    const std::vector<Unit*> heroes = CreateAll();
    Deck& deck = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
    MenuTable::FindMenu("Deck")->Open(false);
    FrameLoop::Steps(20);
    auto& window = *UI::i->object().GetBelow<UIDeckWindow>();
    // The window and the deck number their slots alike, so this index serves for both. The test
    // needs a locked slot: without one, the index would be one past the last slot.
    const auto locked = static_cast<int>(
        std::ranges::find_if(window.deckSlot, [](const auto& slot) { return slot->template GetBelow<LockChange>(); }) -
        window.deckSlot.begin());
    EXPECT_FALSE(deck.slot[locked]) << "the locked slot must be empty: a hero who left it couldn't return";
    for (int i = 0; i < deck.slot.Count(); ++i) deck.slot.SetSlotUnit(i, i == locked ? nullptr : heroes[i]);
    const auto set = [&](Unit& hero) {
        window.OnClick_RosterUnitIcon(&hero);
        FrameLoop::Steps(2);
        Tap("Set", "UIDeckWindow");
    };
    // Each slot except the locked one holds the hero with its own index. So heroes[locked] is left
    // over for the locked slot, and the hero at index Count() has no slot at all.
    Unit &last = *heroes[locked], &another = *heroes[deck.slot.Count()];
    set(last);
    EXPECT_FALSE(deck.slot.Contains(last)) << "must wait for a tap, because another hero could be replaced";
    Tap("Video", "UIDeckWindow");
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/locked_slot.png"));
    // A video now counts as watched at once. This must be set before YES, which asks for the video
    // and so unlocks the slot.
    PlatformServices::ShowVideo = [](RewardedVideo video) { video.onWatched(); };
    UI::i->object().GetBelow<UIDefaultConfirm>()->OnClick_YES();
    FrameLoop::Steps(20);
    set(last);
    EXPECT_EQ(deck.slot[locked], &last);
    set(another);
    EXPECT_FALSE(deck.slot.Contains(another));
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/placing.png"));
    for (const Ref<SceneObject>& slot : window.deckSlot) {
        EXPECT_TRUE(slot->Child("Light")->isActive());
        EXPECT_GT(slot->scale.x, 1) << "must be enlarged while it waits for a tap";
    }
    // While a hero waits for a slot, tapping a deck icon replaces that icon's hero. The same call
    // further down, with nobody waiting, only selects the hero so that Unset can be tapped.
    window.OnClick_DeckUnitIcon(heroes[0]);
    FrameLoop::Steps(2);
    EXPECT_EQ(deck.slot[0], &another);
    EXPECT_EQ(window.deckSlot[1]->scale.x, 1) << "must have its normal size again";
    window.OnClick_DeckUnitIcon(&another);
    FrameLoop::Steps(2);
    Tap("Unset", "UIDeckWindow");
    EXPECT_FALSE(deck.slot.Contains(another));
    Tap("Slots/0", "UIDeckWindow");
    EXPECT_TRUE(window.deckSlot[0]->Child("Light")->isActive());
    window.OnClick_RosterUnitIcon(&another);
    EXPECT_EQ(deck.slot[0], &another) << "the player may also tap the empty slot first";
    EXPECT_EQ(window.deckPowerLabel->text, ToText(DeckExtension::ToBattleScore(deck), "N0"));
    Tap("Close", "UIDeckWindow");
    StepUntil([&] { return std::ranges::all_of(deck.slot.units(), &Unit::isInitialized); }); // they return to the lobby
}

TEST_F(Heroes, CanBeFilteredByForceAndSorted)
{
    const std::vector<Unit*> heroes = CreateAll();
    heroes[7]->SetLevel(9);
    heroes[3]->SetLevel(5);
    heroes[3]->Lock();
    Unit::Create(false, UnitFactionName::Player, "Pip", 1, 1); // summoned in a battle, so not in the roster
    MenuTable::FindMenu("Deck")->Open(false);
    FrameLoop::Steps(20);
    auto& window = *UI::i->object().GetBelow<UIDeckWindow>();
    // Returns the icons in reading order.
    const auto shown = [&] {
        // Sorts by row and then by column. The y axis points up, so y is negated to put the top
        // row first. Rounding keeps tiny differences in height from splitting a row.
        std::vector<const UIUnitIcon*> icons;
        for (const auto* icon : window.rosterGrid->object().GetAllBelow<UIUnitIcon>()) icons.push_back(icon);
        std::ranges::sort(icons, {}, [](const UIUnitIcon* icon) {
            const Vector3 place = icon->object().WorldPosition();
            return std::pair(std::lround(-place.y), std::lround(place.x));
        });
        return icons;
    };
    EXPECT_EQ(shown().size(), heroes.size() + 5) << "a new player has five heroes";

    Tap("Horde", "UIDeckWindow");
    EXPECT_FALSE(shown().empty());
    for (const UIUnitIcon* icon : shown()) EXPECT_EQ(icon->unit->attribute.force(), UnitForceName::Horde);
    Tap("Horde", "UIDeckWindow");
    EXPECT_EQ(shown().size(), heroes.size() + 5);

    {
        // A condition that returns false refuses the filter, so the list must stay complete and
        // the toggle must go back. The refusal must end with this block, because the next filter
        // has to work.
        TriggerRegistry refusal(Events::UnitFilterRequest, {.condition = {&window, [] { return false; }}});
        Trigger::Register(refusal);
        Tap("Nature", "UIDeckWindow");
        EXPECT_EQ(shown().size(), heroes.size() + 5);
        EXPECT_FALSE(window.rosterFilter->object().Child("Nature")->Get<Toggle>()->Value());
    }

    Tap("Alliance", "UIDeckWindow");
    // The roster now holds this model twice: one from CreateAll and one that the player had from
    // the start. Only the first is in heroes, which tells the two apart.
    const auto first = shown();
    ASSERT_GT(first.size(), 1u);
    ASSERT_EQ(first[0]->unit->model(), first[1]->unit->model());
    EXPECT_NE(std::ranges::find(heroes, first[0]->unit.Get()), heroes.end())
        << "of equal heroes, the newest must come first";
    EXPECT_EQ(std::ranges::find(heroes, first[1]->unit.Get()), heroes.end());
    Tap("Alliance", "UIDeckWindow");

    // Each tap moves on to another sort method. The limit of 20 taps makes the test fail, and not
    // hang, if the wanted method never comes.
    for (int i = 0; i < 20 && Account::i->rosterSortMethod() != UnitSortMethod::LevelDescending; ++i)
        Tap("Sort", "UIDeckWindow");
    const auto icons = shown();
    EXPECT_EQ(icons[0]->unit, heroes[7]);
    EXPECT_EQ(icons[1]->unit, heroes[3]);
    EXPECT_EQ(icons[1]->nameLabel->text, Translation::Get(heroes[3]->translation().title));
    EXPECT_TRUE(icons[1]->lockIcon->object().isActive() && !icons[0]->lockIcon->object().isActive());
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/roster.png"));
    Input::Tap({icons[1]->object().WorldPosition().x, icons[1]->object().WorldPosition().y});
    FrameLoop::Steps(20);
    Tap("Detail", "UIDeckWindow");
    EXPECT_EQ(UI::i->object().GetBelow<UIUnitWindow>()->unit, heroes[3]);
    EXPECT_EQ(Complaints(), "");
}

// The player can buy heroes in the shop and salvage others at the altar while the deck window is open below.
TEST_F(Heroes, TheDeckWindowFollowsChangesInOtherWindows)
{
    const auto open = [](const char* menu) {
        MenuTable::FindMenu(menu)->Open(false);
        FrameLoop::Steps(20);
    };
    Unit& salvaged = *Unit::Create(true, UnitFactionName::Player, "Pip", 1, 1);
    open("Deck");
    auto& window = *UI::i->object().GetBelow<UIDeckWindow>();
    // Selects the hero and opens its page, so that both the quick menu and the page refer to a
    // hero who is about to go.
    window.OnClick_RosterUnitIcon(&salvaged);
    window.OnClick_QuickMenu_DetailButton();
    open("Shop");
    // Copied before Dispose, because the hero must not be read afterwards.
    const std::string goneSID = salvaged.SID();
    salvaged.Dispose();
    const std::string newSID = Unit::Create(true, UnitFactionName::Player, "Wren", 1, 1)->SID();
    Hero("Bram").SetLevel(7);
    FrameLoop::Steps(2);
    Tap("Close", "UIShopWindow");
    std::vector<std::string> shown;
    for (const auto* icon : window.rosterGrid->object().GetAllBelow<UIUnitIcon>()) {
        shown.push_back(icon->SID);
        EXPECT_EQ(icon->level->text, ToText(icon->unit->level()));
    }
    // Exactly one, because rebuilding the roster must neither miss the new hero nor add it twice.
    EXPECT_EQ(std::ranges::count(shown, newSID), 1);
    EXPECT_EQ(std::ranges::count(shown, goneSID), 0);
    EXPECT_FALSE(UI::Find("UIUnitWindow")) << "the page of a salvaged hero must close";
    EXPECT_FALSE(window.unitQuickMenu->isActive());
    EXPECT_EQ(Complaints(), "");
}

// Draws each hero's page into pictures/heroes/.
TEST_F(Heroes, HaveTextsThatFitInEveryLanguage)
{
    UIUnitWindow& window = Open(Hero("Aldra"));
    UI::i->object().GetBelow<UIUnitDetailModule>()->OnClick_DetailTextButton();
    auto* sheet = UI::i->object().GetBelow<UIUnitDetailTextModule>();
    auto* offered = UI::Open<UIUnitReferenceDetailModule>("Modules"); // for heroes that the player doesn't have yet
    const std::vector<Unit*> heroes = CreateAll();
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
                    // One unit of extra height allows for rounding. The lower limit for the font
                    // is needed as well, so that a text can't pass merely by being drawn very
                    // small.
                    EXPECT_LE(label->TextSize().y, label->object().size.y + 1) << label->text;
                    EXPECT_GE(label->ShownFont(), 28) << label->text;
                }
        }
    }
    EXPECT_TRUE(Screen::SavePicture("pictures/heroes/offered.png"));
    EXPECT_FALSE(sheet->detailGrid->object().Children().empty());
    // The two extra screens must go first, or they would cover the pages in the pictures below.
    // The pictures show the last language of the list, which is still set.
    offered->OnClick_CloseButton();
    Destroy(sheet->object());
    for (const Unit* hero : heroes) {
        window.Initialize(hero->SID(), nullptr);
        FrameLoop::Steps(10);
        EXPECT_TRUE(Screen::SavePicture("pictures/heroes/" + hero->model() + ".png"));
    }
    EXPECT_EQ(Complaints(), "");
}
