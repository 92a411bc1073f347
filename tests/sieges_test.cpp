// Tests the sieges of the nests: what opens them, how they are won, and that they don't count as scenario stages.
#include "abilities/ability.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "engine/collider.h"
#include "engine/preferences.h"
#include "events/events.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "screens/battle/ui_defeat_notice.h"
#include "screens/battle/ui_victory_notice.h"
#include "screens/lobby/ui_dungeon_window.h"
#include "stages/battle_stage.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "started_game.h"
#include "ui/menu.h"
#include "ui/ui_overlays.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <algorithm>

namespace {
// The pointer is dereferenced without a check, so the context must exist already. The tests
// therefore call StartGame() first.
Context& FindContext(ContextName name)
{
    return *ContextExtension::ToContext(name);
}

// Translate() only asks for the change. The stage itself is replaced in later frames, so the
// helper steps until the current stage is another object and the mask has finished. ASSERT_TRUE
// leaves only this function when it fails, and the calling test goes on.
void Enter(ContextName context, int idx)
{
    // This is taken before Translate(), and objects are compared instead of indices. Entering the
    // same siege twice in a row is thus still recognised as a change.
    const Ref<Stage> before = Stage::current();
    ASSERT_TRUE(Stage::Translate(context, StageQuality::Normal, idx));
    StepUntil([&] { return Stage::current() != before && !UIMask::isRunning; });
}

// Takes every active unit of one side and category out of the battle at once, then steps until the
// stage has noticed and concluded. The caller must choose units whose loss ends the stage.
void Defeat(UnitFactionName side, UnitCategoryName category)
{
    // The loop runs over a copy, so it stays valid even if Deactivate() changes activeList. The
    // Refs also allow for units that are destroyed on the way.
    const std::vector<Ref<Unit>> field(Unit::activeList.begin(), Unit::activeList.end());
    for (const Ref<Unit>& unit : field)
        if (unit->attribute.category() == category && unit->attribute.faction() == side) {
            unit->isConsumed = true;
            unit->Deactivate();
        }
    StepUntil([] { return Stage::current()->isConcluded(); });
}

// The nest is the Core unit of the Bot faction, so removing that combination ends a siege with a
// victory.
void BurnTheNest()
{
    Defeat(UnitFactionName::Bot, UnitCategoryName::Core);
}

// Keeps the siege from ending before the test has seen what it waits for.
void LetEveryoneSurvive()
{
    // Raising max together with current keeps everyone at full health. Only units that are active
    // now are changed: those of later waves keep their own health, so call this after the units of
    // interest have appeared.
    for (const Unit* unit : Unit::activeList) unit->health->current = unit->health->max = 1e9f;
}

// The units may appear some frames after the stage has changed, so this steps until a Bot core is
// active before it searches. Call it only after a siege has been entered.
Unit& FindNest()
{
    const auto isNest = [](const Unit* unit) {
        return unit->isCore() && unit->attribute.faction() == UnitFactionName::Bot;
    };
    StepUntil([&] { return std::ranges::any_of(Unit::activeList, isNest); });
    return **std::ranges::find_if(Unit::activeList, isNest);
}
}

TEST(Sieges, OpenForPlayersWhoWonTheirNightInAnEarlierVersion)
{
    StartGame();
    EnterTheLobby();
    EXPECT_FALSE(MenuTable::FindMenu("Dungeon")->isUnlocked());
    // These stages were won in a version of the game without nests.
    FindContext(ContextName::Scenario).snapshot->stage_idx_max = 120;
    // The number is written straight into the snapshot, so the context has to be marked as
    // changed. The frames that follow let the game store it before the second StartGame() loads it
    // again.
    FindContext(ContextName::Scenario).SetDirty();
    FrameLoop::Steps(2);
    StartGame();
    EnterTheLobby();
    EXPECT_TRUE(MenuTable::FindMenu("Dungeon")->isUnlocked());
    // 120 won nights are enough for the Nightmare nest but not for the Hell nest, so this pair of
    // checks encloses the condition from both sides.
    EXPECT_TRUE(FindContext(ContextName::DungeonNightmare).isEnable());
    EXPECT_FALSE(FindContext(ContextName::DungeonHell).isEnable());
    EXPECT_EQ(FindContext(ContextName::Scenario).stageControl.maxStageIdx(), 120);
}

TEST(Sieges, TurretsReachTheNestWhichSendsMoreEnemies)
{
    StartGame();
    EnterTheLobby();
    // The posts belong to the Scenario deck although the battle below is a siege: a siege takes
    // its turrets from the deck of the nights.
    Deck& posts = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Turret, 0);
    const std::vector<Unit*> turrets = UnitTable::i->FindInstances([](const Unit& unit) {
        return unit.attribute.faction() == UnitFactionName::Player &&
               unit.attribute.category() == UnitCategoryName::Turret;
    });
    // The loop below reads one turret for each slot by index, so there must be at least as many
    // turrets as slots.
    ASSERT_GE(std::ssize(turrets), posts.slot.Count());
    for (int i = 0; i < posts.slot.Count(); ++i) posts.slot.SetSlotUnit(i, turrets[i]);
    Enter(ContextName::DungeonNormal, 1);
    FrameLoop::Steps(20);
    const auto find = [](auto condition) { return std::ranges::find_if(Unit::activeList, condition); };
    const Unit& nest = FindNest();
    EXPECT_TRUE(UIEnemyWarningOverlay::i) << "a nest is announced as a strong enemy";
    for (const Unit* turret : posts.slot.units()) {
        ASSERT_TRUE(turret->isLive()) << turret->model() << " isn't on the battlefield";
        // The range counts from edge to edge, while positions are centres, so both radii are
        // added. With a range of 5 and radii of 0.5 and 2, the centres may be up to 7.5 apart.
        const float reach = turret->ability.attack->main.range.max + turret->figure->box->radius;
        EXPECT_LE((nest.position() - turret->position()).Length(), reach + nest.figure->box->radius)
            << turret->model() << " stands too far away";
    }

    // A unit may have no figure, so that is checked before its AI is asked for its state.
    const auto isComing = [](const Unit* unit) {
        return unit->figure && unit->figure->AI->figureStateID() == FigureStateID::Spawn;
    };
    EXPECT_TRUE(find(isComing) == Unit::activeList.end()) << "the first guards need no spawn animation";
    // This comes after the check of the first guards and before the wait. Otherwise the battle
    // could be decided before the next wave is sent.
    LetEveryoneSurvive();
    ASSERT_TRUE(StepUntil([&] { return find(isComing) != Unit::activeList.end(); }));
    const Ref<Unit> sent = *find(isComing);
    // Phases count from 0, so 1 is the second wave.
    EXPECT_EQ(sent->phaseIndex, 1);
    // The unit could vanish while it spawns, so the wait also ends when the Ref becomes empty. The
    // next line tells the two outcomes apart.
    StepUntil([&] { return !sent || !isComing(sent); });
    ASSERT_TRUE(sent);
    EXPECT_TRUE(sent->isLive());
}

TEST(Sieges, ShowMoreFiresTheMoreTheNestIsDamaged)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::DungeonNormal, 1);
    Unit& nest = FindNest();
    FrameLoop::Steps(20);
    const std::size_t fires = nest.figure->attachmentControl->data.size();
    nest.health->current = nest.health->max / 2;
    // Writing to health informs nobody. The report makes the listeners look at the new value, and
    // the fires must appear within this call, as no frame runs before they are counted.
    Events::UnitDamage.Report(&nest);
    EXPECT_EQ(nest.figure->attachmentControl->data.size(), fires + 2);
}

TEST(Sieges, WarnThePlayerOfTheirHearthOnly)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::DungeonNormal, 1);
    Unit& nest = FindNest();
    FrameLoop::Steps(20);
    Unit& hearth =
        **std::ranges::find_if(Unit::activeList, [&](const Unit* unit) { return unit->isCore() && unit != &nest; });
    const auto damage = [](Unit& core) {
        core.health->current = core.health->max / 10;
        Events::UnitDamage.Report(&core);
    };
    // The nest comes first. After the hearth's warning the overlay would exist anyway, and the
    // check for the nest would prove nothing.
    damage(nest);
    EXPECT_FALSE(UICoreWarningOverlay::i);
    damage(hearth);
    EXPECT_TRUE(UICoreWarningOverlay::i);
}

TEST(Sieges, AreWonByTheSpreadingFireWhenNobodyIsDefeated)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::DungeonNormal, 1);
    FindNest();
    FrameLoop::Steps(20);
    LetEveryoneSurvive();
    float seconds = 0;
    // The limit of 120 seconds only keeps the loop from running for ever. A siege that never
    // concludes then fails the check for less than 90 below.
    for (; !Stage::current()->isConcluded() && seconds < 120; seconds += 0.1f) FrameLoop::Step(0.1f);
    EXPECT_TRUE(UI::i->object().GetBelow<UIVictoryNotice>());
    EXPECT_LT(seconds, 90);
    EXPECT_TRUE(std::ranges::none_of(Unit::activeList, [](const Unit* unit) {
        return unit->isLive() && unit->attribute.faction() == UnitFactionName::Bot;
    }));
}

// The nest falls shortly before it sends its next wave. No enemy of that wave may remain.
TEST(Sieges, LeaveNoEnemiesOnceTheNestHasFallen)
{
    StartGame();
    EnterTheLobby();
    for (const float before : {0.3f, 0.7f, 1.1f}) {
        Enter(ContextName::DungeonNormal, 1);
        Unit& nest = FindNest();
        FrameLoop::Steps(20);
        LetEveryoneSurvive();
        const auto& siege = dynamic_cast<const BattleStage&>(*Stage::current());
        // Stops just ahead of the next wave. With a timer of 30 and 0.3 for before, the nest falls
        // once phaseTimer has reached 29.7.
        StepUntil([&] { return siege.phaseTimer >= siege.reference->enemy.timer - before; });
        nest.health->current = 0;
        Events::UnitDamage.Report(&nest);
        StepUntil([&] { return siege.isConcluded(); });
        // The siege has concluded here, but a wave that was nearly due could still arrive. These
        // frames give it time to show up.
        FrameLoop::Steps(60);
        EXPECT_TRUE(std::ranges::none_of(Unit::activeList, [](const Unit* unit) {
            return unit->isLive() && unit->attribute.faction() == UnitFactionName::Bot;
        })) << before;
    }
}

TEST(Sieges, AreWonWhenTheLastHeroDiesWhileTheNestIsFalling)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::DungeonNormal, 1);
    Unit& nest = FindNest();
    FrameLoop::Steps(20);
    nest.health->current = 0;
    Events::UnitDamage.Report(&nest);
    // The nest has no health left, but the siege hasn't concluded yet. Now the player's last
    // fighters go as well, and the victory must take precedence over the defeat.
    Defeat(UnitFactionName::Player, UnitCategoryName::Combatant);
    EXPECT_TRUE(UI::i->object().GetBelow<UIVictoryNotice>());
}

TEST(Sieges, OfferThePreviousStageAfterADefeatUnlessItWasTheFirst)
{
    StartGame();
    EnterTheLobby();
    const struct {
        ContextName mode;
        int idx;
        const char* ways;
    } defeats[] = {
        {ContextName::DungeonNormal, 1, "TownPortal Retry "},
        {ContextName::DungeonNormal, 2, "TownPortal Fallback Retry "},
        {ContextName::Scenario, 1, "TownPortal Retry "},
        {ContextName::Scenario, 2, "TownPortal Fallback Retry "},
    };
    for (const auto& [mode, idx, ways] : defeats) {
        Enter(mode, idx);
        FrameLoop::Steps(20);
        const bool isNight = mode == ContextName::Scenario;
        // A night is lost with the player's core, a siege with the player's combatants.
        Defeat(UnitFactionName::Player, isNight ? UnitCategoryName::Core : UnitCategoryName::Combatant);
        const auto* report = UI::i->object().GetBelow<UIDefeatNotice>();
        ASSERT_TRUE(report);
        FrameLoop::Steps(100);
        std::string shown;
        // Each name is followed by a space, hence the space at the end of the expected texts. A
        // missing, additional or misplaced button changes the text and fails the comparison.
        for (const Button* way : report->object().GetAllBelow<Button>()) shown += way->object().name + " ";
        EXPECT_EQ(shown, ways) << EnumName(mode) << " " << idx;
    }
}

TEST(Sieges, StartWithATapOnTheirNest)
{
    StartGame();
    EnterTheLobby();
    // Three won sieges give the progress text its 3 of 10, and they leave earlier stages to go
    // back to with the button below.
    FindContext(ContextName::DungeonNormal).stageControl.SetMaxStageIdx(StageQuality::Normal, 3);
    const auto& window = *UI::Open<UIDungeonWindow>("Windows");
    FrameLoop::Steps(2);
    auto* nest = window.object().GetBelow<UIDungeonDetail>();
    EXPECT_EQ(nest->progressText->text, Translation::Get("Nest_Progress", 3, 10));
    EXPECT_TRUE(nest->hint->object().isActive());
    EXPECT_NE(nest->hint->text.find("25"), std::string::npos) << "it says which night opens the nest";
    nest->Enter();
    ASSERT_TRUE(window.stageInfo->object().isActive());
    const std::string next = window.stageInfo->stageTitle->text;
    window.earlier->SendClick();
    EXPECT_NE(window.stageInfo->stageTitle->text, next);
    window.later->SendClick();
    EXPECT_EQ(window.stageInfo->stageTitle->text, next);
    window.stageInfo->OnClick_PlayStageButton();
    StepUntil([] { return Stage::current()->mode() == StageMode::Siege; });
}

TEST(Sieges, ProgressCountsForTheirOwnNestNotForTheNights)
{
    StartGame();
    EnterTheLobby();
    // Any number would do, as long as the siege leaves it unchanged.
    Preferences::SetInt("StoreStage", 7);
    const int night = FindContext(ContextName::Scenario).stageControl.currentStageIdx();
    Enter(ContextName::DungeonNormal, 10);
    FrameLoop::Steps(20);
    EXPECT_EQ(std::ranges::count_if(Unit::activeList, &Unit::isCore), 2) << "one for each faction";
    BurnTheNest();
    const auto* report = UI::i->object().GetBelow<UIVictoryNotice>();
    ASSERT_TRUE(report);
    EXPECT_FALSE(report->nextStageButton->isActive()) << "the last siege of a nest has no next one";
    EXPECT_EQ(FindContext(ContextName::DungeonNormal).stageControl.maxStageIdx(), 10);
    EXPECT_EQ(FindContext(ContextName::Scenario).stageControl.currentStageIdx(), night);
    EXPECT_EQ(FindContext(ContextName::Scenario).stageControl.maxStageIdx(), 0);
    EXPECT_EQ(Preferences::Int("StoreStage"), 7) << "the ranking only counts nights";
    EXPECT_FALSE(
        MenuTable::i->FindSpot(ContextName::DungeonNightmare, StageQuality::Normal, 1)->control()->isUnlocked());

    // Siege 10 is already won. Winning siege 1 again must not lower the highest one to 1, which
    // would make NextSiege() offer 2.
    Enter(ContextName::DungeonNormal, 1);
    BurnTheNest();
    EXPECT_EQ(UIDungeonWindow::NextSiege(FindContext(ContextName::DungeonNormal)), 10)
        << "repeating an early siege loses no progress";
}
