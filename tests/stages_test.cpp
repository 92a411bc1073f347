// Tests stages and contexts in the running game: changing stages, battles, their reports, and the lobby's advice.
#include "abilities/ability.h"
#include "abilities/ability_delivery.h"
#include "abilities/damage.h"
#include "account/asset.h"
#include "common/clock.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "complaints.h"
#include "core/job.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "engine/screen.h"
#include "engine/sound.h"
#include "events/events.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "figures/pathway.h"
#include "items/item.h"
#include "screens/battle/stage_widgets.h"
#include "screens/battle/ui_battle_confirms.h"
#include "screens/battle/ui_battle_context.h"
#include "screens/battle/ui_defeat_notice.h"
#include "screens/battle/ui_skill_button.h"
#include "screens/battle/ui_victory_notice.h"
#include "screens/lobby/account_notices.h"
#include "screens/lobby/lobby_guide.h"
#include "screens/lobby/ui_lobby_context.h"
#include "screens/lobby/ui_map_window.h"
#include "screens/lobby/ui_reentry.h"
#include "screens/parts/ui_asset_icon.h"
#include "screens/units/ui_deck_window.h"
#include "screens/units/ui_unit_detail_module.h"
#include "screens/units/ui_unit_window.h"
#include "shop/chest.h"
#include "stages/advice.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage_kinds.h"
#include "started_game.h"
#include "ui/menu.h"
#include "units/mob_tables.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"

#include <map>
#include <set>

namespace {
// Asks for the change through the event and then runs frames until it has happened, so code after
// a call may use the new stage at once. A refused request leaves the wait unsatisfied, so tests
// that expect a refusal call Stage::Translate instead.
void Enter(ContextName context, StageQuality quality, int index)
{
    // The old stage is remembered as an object, not by index or quality, so entering the same
    // night again also counts as a change.
    const Ref<Stage> old = Stage::current();
    Events::StageTranslateRequest.Ask(context, index, quality);
    // A new current stage isn't enough: while the mask still runs, a further change would be
    // refused, and the next Enter in a test would fail.
    StepUntil([&] { return old != Stage::current() && !UIMask::isRunning; });
}

// A null deck counts as zero units, so a wave without enemies fails a check on the count instead
// of crashing the test.
int CountUnits(const Ref<Deck>& deck)
{
    return deck ? static_cast<int>(deck->slot.units().size()) : 0;
}

// Wins the current battle without fighting. It marks the enemies of all phases as consumed, clears
// the battlefield and then lets the stage look for a victory once more.
void Win()
{
    // A copy of the list, held by Refs, so that the loop doesn't depend on a list that may change
    // while units are deactivated.
    const std::vector<Ref<Unit>> field(Unit::activeList.begin(), Unit::activeList.end());
    // The waves that haven't been sent yet are included. If their enemies weren't marked as well,
    // the stage would go on to the next wave instead of ending.
    for (const auto& phase : Stage::current()->phaseList)
        for (Unit* enemy : phase->enemy.combatant->slot.units()) enemy->isConsumed = true;
    for (const Ref<Unit>& unit : field) unit->Deactivate();
    Events::UnitDeactivate.Report(nullptr); // the stage checks for victory whenever a unit leaves the battlefield
}

// Destroys the Hearth. Also removes all other units, so that none of them drops a chest while the report opens.
void Lose()
{
    // Copied for the same reason as in Win: deactivating units must not disturb the loop.
    const std::vector<Ref<Unit>> field(Unit::activeList.begin(), Unit::activeList.end());
    for (const Ref<Unit>& unit : field) {
        // The mark is set before Deactivate, so that whoever reacts to the deactivation already
        // finds the core consumed.
        if (unit->isCore()) unit->isConsumed = true;
        unit->Deactivate();
    }
}

// Taps a button of the victory or defeat notice as soon as the player can see it.
void TapInReport(const char* name, int taps = 1)
{
    // Both the report and the button must exist, because the results of the searches are
    // dereferenced without a check. Call this once a victory or defeat notice has been opened.
    const SceneObject& button = *UI::i->object().GetBelow<UIBattleReport>()->object().Descendant(name);
    // A button can be active while its parent is still hidden, so both are awaited.
    StepUntil([&] { return button.isActive() && button.Parent()->isActive(); });
    FrameLoop::Steps(20);
    // Read after the extra frames, so that a button that moves while the report appears is tapped
    // where it ends up.
    const Vector3 place = button.WorldPosition();
    // Several taps go to the same place, one frame apart, whether or not the button still reacts.
    // This imitates an impatient player, and must not start two nights or cost two tickets.
    for (int i = 0; i < taps; ++i) {
        Input::Tap({place.x, place.y});
        FrameLoop::Step(0.02f);
    }
}

// Wins the first night, after which the guide begins to speak, and returns to the lobby.
void StartAfterTheFirstNight()
{
    // The victory has to come before the return to the lobby: without a first night won, the guide
    // stays silent and tests that read its words would find nothing.
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    Win();
    Enter(ContextName::Lobby, StageQuality::Normal, 1);
}

// Looks the context up at each call, so a test can go on using it after the game has been started
// again. The game must be running, since the result is dereferenced unchecked.
Context& Scenario()
{
    return *ContextExtension::ToContext(ContextName::Scenario);
}
}

// Follows one round trip and checks at both ends what has been loaded, activated and cleaned away.
TEST(Stages, LeadFromTheLobbyToANightAndBack)
{
    StartGame();
    EnterTheLobby();
    ASSERT_TRUE(Stage::currentIsLobby());
    Deck* heroes =
        DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
    ASSERT_TRUE(heroes);
    EXPECT_FALSE(heroes->isEmpty()) << "a new player starts with heroes in the deck";

    // Held as a Ref, because the test asks later whether this object has been destroyed, which a
    // plain pointer couldn't tell.
    const Ref<Stage> lobby = Stage::current();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    Stage& night = *Stage::current();
    // The SID joins context, index and quality, here Scenario, 1 and Normal.
    EXPECT_EQ(night.SID(), "Scenario_1_Normal");
    EXPECT_EQ(night.phaseIndex(), 0);
    EXPECT_TRUE(lobby->isConcluded());
    // The lobby's background must be gone while the pathway of the night is there, so that the
    // scenes of two stages don't lie on top of each other.
    EXPECT_FALSE(Scenes::isLoaded(lobby->reference->scene.background));
    EXPECT_TRUE(Scenes::isLoaded(night.reference->scene.pathway));
    EXPECT_EQ(Sound::Playlist(), night.reference->scene.bgm);
    // Units aren't expected on the battlefield in the very frame in which the mask disappears.
    FrameLoop::Steps(10);
    for (const Unit* hero : heroes->slot.units()) EXPECT_TRUE(hero->isActivated()) << hero->model();
    const Phase& wave = *night.currentPhase();
    // Checks the player's core and the first wave alike. The assertion on the count comes first,
    // because the inner loop would dereference a null deck.
    for (const Ref<Deck>& deck : {wave.player.core, wave.enemy.combatant}) {
        ASSERT_GT(CountUnits(deck), 0);
        for (const Unit* unit : deck->slot.units()) EXPECT_TRUE(unit->isActivated()) << unit->model();
    }

    // Switched on here just to show that the way home switches it off again.
    Account::i->SetAutoRepeatStage(true);
    UI::Open<UITownPortalConfirm>("Confirms")->OnClick_YES();
    StepUntil([] { return Stage::currentIsLobby() && !UIMask::isRunning; });
    EXPECT_FALSE(Account::i->isAutoRepeatStage);
    // The stage kept as the former one is now the night, so the first lobby must be gone or about
    // to go.
    EXPECT_TRUE(lobby.Get() == nullptr || lobby->isDying()) << "only one former stage is kept";
    // The list may contain empty Refs, which have to be skipped before the unit is read.
    EXPECT_TRUE(std::ranges::all_of(Figure::list, [](const Ref<Figure>& figure) {
        return !figure || figure->unit->isWritable();
    })) << "only heroes stand in the lobby";
    // The decks of a battle's enemies have to go with the battle, or they would pile up from night
    // to night.
    EXPECT_FALSE(
        DeckTable::i->InstanceExists([](const Deck& deck) { return deck.faction() != UnitFactionName::Player; }));
}

// Calls Stage::Translate directly, because its return value tells whether a change was accepted
// and because the test must act before the change is complete.
TEST(Stages, CantChangeAgainDuringAChange)
{
    StartGame();
    EnterTheLobby();
    const int units = static_cast<int>(UnitTable::i->instanceList.size());
    EXPECT_TRUE(Stage::Translate(ContextName::Scenario, StageQuality::Normal, 2));
    // Counted before any frame has run: the units of the new stage are created within the call
    // itself. That makes the number a good witness for whether the refused calls below have done
    // any work.
    const auto unitsOfNight = UnitTable::i->instanceList.size();
    EXPECT_GT(static_cast<int>(unitsOfNight), units);
    EXPECT_FALSE(Stage::Translate(ContextName::Scenario, StageQuality::Normal, 3)) << "the stage is changing already";
    // After one frame the first call has long returned, but the mask is still up. This covers the
    // second reason for a refusal.
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(Stage::Translate(ContextName::Scenario, StageQuality::Normal, 3))
        << "nor while the loading mask shows";
    EXPECT_EQ(UnitTable::i->instanceList.size(), unitsOfNight) << "a refused change creates no units";
    StepUntil([] { return !UIMask::isRunning; });
    EXPECT_EQ(Stage::current()->idx, 2);
    // A stage that can't be found is refused before the current one is touched, so the battle in
    // progress goes on.
    EXPECT_FALSE(Stage::Translate(ContextName::Arena, StageQuality::Normal, 1)) << "there is no such stage";
    EXPECT_FALSE(Stage::current()->isConcluded());
}

// Starts with an empty purse and then with five tickets, first from the lobby and then from within
// a battle, to see when the map takes a ticket.
TEST(Stages, StartFromTheMapForOneTicket)
{
    StartGame();
    EnterTheLobby();
    UIMapWindow_StageInfo& night = *UI::Open<UIMapWindow>("Windows")->stageInfo;
    Asset& tickets = *AssetExtension::ToAssetEntity(Asset::stageTicket);
    // Set before Refresh, so that the window is filled in for a player who can't pay.
    tickets.Set(0);
    night.Refresh(*StageExtension::ToStageModel(ContextName::Scenario, StageQuality::Normal, 1));
    EXPECT_TRUE(night.noTicketInfo->isActiveSelf()) << "it says when the next torch comes";
    EXPECT_FALSE(night.feeUI.finger->isActiveSelf()) << "the button is grey";
    night.OnClick_MoreTicketsButton();
    EXPECT_TRUE(UI::Find("UIAssetDetailPopup")) << "it shows where to get torches";
    // The purse is filled while the screens are open. The frames after it give the labels time to
    // show the new amount.
    tickets.Set(5);
    FrameLoop::Steps(2);
    // Reads the first label below a named place of a screen. Screen, place and label must exist.
    const auto shown = [](const char* screen, const char* place) {
        return UI::Find(screen)->Descendant(place)->GetBelow<Label>()->text;
    };
    EXPECT_EQ(shown("UIDashboardContext", "Torches"), "5");
    EXPECT_NE(shown("UIDashboardContext", "NextTorch"), "");
    EXPECT_EQ(shown("UILobbyContext", "Night"), "1");
    // The second tap must have no effect: one ticket is taken from five, which leaves four.
    for (int tap = 0; tap < 2; ++tap) night.OnClick_PlayStageButton();
    EXPECT_EQ(tickets.currentAmount(), 4);
    StepUntil([] { return UI::Find("UIBattleContext"); });
    AssetExtension::ToAssetEntity(Asset::gold)->Set(1234);
    FrameLoop::Steps(2);
    // Amounts are shown with separators between the thousands.
    EXPECT_EQ(shown("UIBattleContext", "Gold"), "1,234");

    StepUntil([] { return !UIMask::isRunning; });
    // From here on, a battle is running, so the same button has to ask first. The ticket is due
    // when the player agrees, which is why four remain.
    UIMapWindow_StageInfo& next = *UI::Open<UIMapWindow>("Windows")->stageInfo;
    next.Refresh(*StageExtension::ToStageModel(ContextName::Scenario, StageQuality::Normal, 2));
    next.OnClick_PlayStageButton();
    EXPECT_TRUE(UI::Find("UITownPortalConfirm")) << "it asks before the player loses the battle";
    EXPECT_EQ(tickets.currentAmount(), 4);
}

// Records the names of the reported triggers in order, so each step can check which reports came,
// how often and in what sequence.
TEST(Contexts, KeepTheirProgressAndReportItsChanges)
{
    StartGame();
    EnterTheLobby();
    std::string reported;
    // A std::list builds each registry in place and doesn't move it afterwards.
    std::list<TriggerRegistry> listeners;
    for (const char* name :
         {"ContextProgressUp", "ContextProgressDown", "ContextProgressChange", "ContextMaxProgressChange"})
        listeners.emplace_back(name, TriggerHandlers{.confirm = {Trigger::i, [&reported, name] {
                                                                     // Adding 7 to the pointer skips the letters of
                                                                     // "Context", so "ContextProgressUp" is recorded as
                                                                     // "ProgressUp" and a blank.
                                                                     reported += name + 7 + std::string(" ");
                                                                 }}});
    for (TriggerRegistry& listener : listeners) Trigger::Register(listener);
    // Returns the record and empties it in one go, so that each check sees just what was reported
    // since the one before.
    const auto takeReported = [&] { return std::exchange(reported, ""); };

    ContextStageControl& stage = Scenario().stageControl;
    EXPECT_EQ(stage.currentStageIdx(), 1);
    // The current stage starts at 1 and the highest one won at 0, so the two mustn't be mixed up.
    EXPECT_EQ(stage.maxStageIdx(), 0) << "nothing is won yet";
    // From 1 to 9 is a step up. The direction is reported first and the general change after it.
    stage.SetCurrentStage(StageQuality::Normal, 9);
    EXPECT_EQ(takeReported(), "ProgressUp ProgressChange ");
    // The index is raised to 1. Although Nightmare is harder than Normal, going from 9 to 1 is
    // reported as a step down.
    stage.SetCurrentStage(StageQuality::Nightmare, -3);
    EXPECT_EQ(stage.currentStageIdx(), 1) << "the first stage is the lowest";
    EXPECT_EQ(takeReported(), "ProgressDown ProgressChange ");
    // Setting the stage that is already current still reports a change, but no direction.
    stage.SetCurrentStage(StageQuality::Nightmare, 1);
    EXPECT_EQ(takeReported(), "ProgressChange ");
    stage.SetCurrentStage(StageQuality::Normal, 1);
    EXPECT_EQ(takeReported(), "ProgressUp ProgressChange ")
        << "a change to an easier difficulty is reported as going up";

    // Takes the place of the platform's ranking and writes the score into the preferences, where
    // the test can read what was sent last.
    PlatformServices::SendRankRecord = [](std::string, int score) { Preferences::SetInt("Sent", score); };
    stage.SetMaxStageIdx(StageQuality::Nightmare, 3);
    // The score counts the nights of the easier difficulty too: the 200 nights of Normal plus the
    // third of Nightmare make 203.
    EXPECT_EQ(Preferences::Int("Sent"), 203);
    EXPECT_EQ(Preferences::Int("StoreStage"), 203);
    // Night 50 of Normal counts as 50 and is behind 203, so the maximum stays at Nightmare 3. The
    // single report checked next comes from the call before; this one adds none.
    stage.SetMaxStageIdx(StageQuality::Normal, 50);
    EXPECT_EQ(takeReported(), "MaxProgressChange ");
    EXPECT_EQ(stage.maxStageIdx(), 3);
    Preferences::SetInt("StoreStage", 300); // the score of another player, who got further
    // Nightmare 4 makes 204, which is more than the last score sent but less than the stored 300.
    // The stored score decides.
    stage.SetMaxStageIdx(StageQuality::Nightmare, 4);
    EXPECT_EQ(Preferences::Int("Sent"), 203) << "a lower score isn't sent";
}

// Rewards for entering a context are kept in its snapshot first and paid when the stage is
// reached.
TEST(Contexts, PayTheRewardsForEnteringThem)
{
    StartGame();
    EnterTheLobby();
    Asset& gold = *AssetExtension::ToAssetEntity("Currency_001");
    const std::int64_t before = gold.currentAmount();
    // The same asset is named twice on purpose: the amounts have to be added, 5 + 7 = 12, and not
    // replace each other.
    Events::ContextEnterRequest.Ask(&Scenario(), 4, StageQuality::Normal, {{"Currency_001", 5}, {"Currency_001", 7}});
    EXPECT_EQ(Scenario().snapshot->reward_reentry["Currency_001"], 12);
    StepUntil([] { return Stage::current()->idx == 4 && !UIMask::isRunning; });
    EXPECT_EQ(gold.currentAmount(), before + 12);
    // The snapshot must be emptied with the payment, or the same rewards would be paid once more
    // later.
    EXPECT_TRUE(Scenario().snapshot->reward_reentry.isEmpty());
}

// Loots chests in the lobby until the bag is full, then loses two and follows the number into the
// battle report.
TEST(Chests, AFullBagIsReportedOnceANightAndInTheBattleReport)
{
    StartGame();
    EnterTheLobby();
    const auto loot = [] { return Chest::Loot(ContextName::Scenario, Rarity::Normal, {}); };
    const auto isNoticeShown = [] { return UIDefaultNotice::isPlaying(); };
    while (Account::i->bagSize() < Account::i->bagSizeLimit()) ASSERT_TRUE(loot());
    // Notices from filling the bag have to be over, otherwise the next checks couldn't tell them
    // from the notice about the full bag.
    StepUntil([&] { return !isNoticeShown(); });
    EXPECT_FALSE(loot());
    EXPECT_TRUE(isNoticeShown());
    StepUntil([&] { return !isNoticeShown(); });
    // The second loss is silent, yet it is counted: the report further down speaks of 2 lost
    // chests.
    EXPECT_FALSE(loot());
    EXPECT_FALSE(isNoticeShown());

    // The tap at the end is meant to open the bag, which needs its menu unlocked.
    MenuTable::FindMenu("Bag")->Unlock();
    UIBattleReport::Open<UIVictoryNotice>(*Stage::current(), "");
    const auto* report = UI::i->object().GetBelow<UIVictoryNotice>();
    EXPECT_TRUE(report->lostChests->isActiveSelf());
    EXPECT_EQ(report->lostChestsLabel->text, Translation::Get("Battle_LostChests", 2));
    // The sign is switched on at once, as the check of isActiveSelf shows, but it can be seen only
    // when its parents are active too.
    StepUntil([&] { return report->lostChests->isActive(); });
    FrameLoop::Steps(50);
    // The position is taken late, so that the tap meets the sign where it has come to rest.
    const Vector3 place = report->lostChests->WorldPosition();
    Input::Tap({place.x, place.y});
    StepUntil([] { return UI::Find("UIBagWindow"); });
}

// Opens the report with auto-repeat on and takes the tickets away while it is shown, so both the
// buttons and the automatic repetition have to react to an amount that changes.
TEST(BattleReports, ShowMissingTicketsAndStopAutoRepeat)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    Asset& tickets = *AssetExtension::ToAssetEntity(Asset::stageTicket);
    Account::i->SetAutoRepeatStage(true);
    UIBattleReport::Open<UIVictoryNotice>(*Stage::current(), "");
    FrameLoop::Steps(2);
    tickets.Set(0); // the victory may have brought tickets
    FrameLoop::Steps(2);
    auto* report = UI::i->object().GetBelow<UIVictoryNotice>();
    EXPECT_EQ(report->repeatStageFeeUI.feeLabel->text, "1");
    // Looks the sprite up anew at each call, because the button is expected to change it as
    // tickets come and go.
    const auto look = [&] { return report->nextStageButton->object().Get<Sprite>()->sprite; };
    EXPECT_EQ(look(), UI::SPRITE_FORMAT_BUTTON_OFF);
    EXPECT_TRUE(report->noTicketInfo->isActiveSelf());
    EXPECT_TRUE(report->nextStageFeeUI.feeObject->isActiveSelf()) << "the player sees what is missing";
    // Auto-repeat isn't stopped silently; the check after this relies on the notice having come.
    StepUntil([] { return UIDefaultNotice::isPlaying(); });
    EXPECT_FALSE(Account::i->isAutoRepeatStage);
    report->OnClick_MoreTicketsButton();
    EXPECT_TRUE(UI::Find("UIAssetDetailPopup"));
    // One ticket is exactly the fee, the smallest amount with which the button must light up
    // again. The report isn't reopened for it.
    tickets.Set(1);
    FrameLoop::Steps(2);
    EXPECT_EQ(look(), UI::SPRITE_FORMAT_BUTTON_ON);
    EXPECT_FALSE(report->noTicketInfo->isActiveSelf());
    report->OnClick_RepeatStageButton();
    UI::i->object().GetBelow<UIRepeatStageConfirm>()->OnClick_YES();
    // The ticket is taken as soon as the player agrees, before the new night has begun.
    EXPECT_EQ(tickets.currentAmount(), 0);
    // The comparison works by object, since the repeated night has the same index as the one just
    // won.
    const Ref<Stage> won = Stage::current();
    StepUntil([&] { return won != Stage::current(); });
    EXPECT_EQ(Stage::current()->idx, 1) << "the same night begins again";
}

// Runs through the report twice: in the first round the player stops auto-repeat, in the second
// the repetition takes its course.
TEST(BattleReports, OnlyOfferToRepeatTheStageDuringAutoRepeat)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    // The round that stops comes first because it stays in the same night. The other one ends with
    // a change of stage, after which no further report could be opened here.
    for (const bool isStopped : {true, false}) {
        Account::i->SetAutoRepeatStage(true);
        UIBattleReport::Open<UIVictoryNotice>(*Stage::current(), "");
        const auto* report = UI::i->object().GetBelow<UIVictoryNotice>();
        // Joins the names of the visible buttons in the order of the report's list, so one
        // comparison checks both which are shown and that no others are.
        const auto ways = [&] {
            std::string shown;
            for (const Ref<Button>& button : report->buttons)
                if (button->isActive()) shown += button->object().name + " ";
            return shown;
        };
        StepUntil([&] { return !ways().empty(); });
        EXPECT_EQ(ways(), "RepeatStage ");
        if (isStopped) {
            // While auto-repeat is on, the same button asks whether to stop it instead of starting
            // a repetition.
            UI::i->object().GetBelow<UIVictoryNotice>()->OnClick_RepeatStageButton();
            auto* question = UI::i->object().GetBelow<UIRepeatStageConfirm>();
            FrameLoop::Step(0.02f);
            EXPECT_EQ(question->descriptionLabel->text, Translation::Get("RepeatStageConfirm_Stop"));
            question->OnClick_YES();
            // Checked without another frame: the other two ways appear as soon as the player has
            // agreed.
            EXPECT_EQ(ways(), "TownPortal RepeatStage NextStage ");
            // The first report must be gone before the second round opens its own, so that the
            // search below the root finds the new one.
            UI::DisposeUI(UIVictoryNotice::className);
        } else {
            // Nobody taps anything in this round; the mask shows that the report has started the
            // repetition by itself.
            StepUntil([] { return UIMask::isRunning; });
            EXPECT_EQ(ways(), "RepeatStage ") << "the other buttons must not appear while the report fades";
            EXPECT_TRUE(Account::i->isAutoRepeatStage) << "the stage is also repeated after the next victory";
        }
    }
}

// Compares the purse before and after a victory with the sum of the slots on the report, for each
// asset in the table.
TEST(BattleReports, PayExactlyWhatTheyShow)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    int victories = 0;
    TriggerRegistry won("StageWin", {.confirm = {Trigger::i, [&] { ++victories; }}});
    Trigger::Register(won);
    std::map<std::string, std::int64_t> owned, shown;
    // Noted before the victory, because rewards are paid as soon as the report opens.
    for (const Asset* asset : AssetTable::i->instanceList) owned[asset->SID()] = asset->currentAmount();

    // The seed is chosen so that two slots draw the same asset. Another seed, or a change in the
    // number of random draws before the rewards, can make the check on the number of assets fail.
    Random::Seed(2);
    Win();
    // Win reports several deactivations, and each may make the stage look for a victory. The
    // victory itself must be announced just once.
    EXPECT_EQ(victories, 1);

    auto* report = UI::i->object().GetBelow<UIVictoryNotice>();
    ASSERT_TRUE(report);
    EXPECT_EQ(report->titleLabel->text, Translation::Get("关卡 {0} 完成", 1));
    ASSERT_EQ(std::ssize(report->clearBonusUI), Stage::current()->rewardCount());
    for (const UIClearBonus& slot : report->clearBonusUI) {
        EXPECT_GT(slot.reward.amount, 0) << "slots with the same asset aren't merged";
        // Slots with the same asset are added up here, because the purse knows one amount per
        // asset.
        shown[slot.reward.model] += slot.reward.amount;
        const Asset& asset = *AssetExtension::ToAssetEntity(slot.reward.model);
        EXPECT_EQ(slot.clearBonusAmountLabel->text, ToText(slot.reward.amount, asset.format()));
    }
    // There are fewer different assets than slots only if at least one was drawn twice. Without
    // that, the test wouldn't cover such a draw.
    EXPECT_LT(shown.size(), report->clearBonusUI.size()) << "this seed draws an asset twice";
    report->OnChestOpen();
    report->clearBonusUI[0]
        .clearBonusIconFrame->object()
        .GetBelow<UIAssetDetailButton>()
        ->OnClick_OpenAssetDetailButton();
    EXPECT_TRUE(UI::Find("UIAssetDetailPopup")) << "a tap on a reward shows its details";
    // An asset that isn't on the report has no entry in the map and is read as 0, so it must not
    // have changed at all.
    for (const Asset* asset : AssetTable::i->instanceList)
        EXPECT_EQ(asset->currentAmount(), owned[asset->SID()] + shown[asset->SID()]) << asset->SID();
}

// Gives all heroes a ready skill but limits the energy that they share, then adds up the cost of
// the skills begun in a single frame.
TEST(BattleStages, AutoCastSkillsOnlyWhileEnergyLasts)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    const std::vector<Unit*> heroes = Stage::current()->CombatantDeck(0, UnitFactionName::Player)->slot.units();
    const auto isEnemy = [](const Unit* unit) {
        return unit->isRecognizable() && unit->attribute.faction() == UnitFactionName::Bot;
    };
    // Skills need someone to cast them and someone to hit, so the test waits for all heroes and at
    // least one enemy.
    StepUntil([&] {
        return std::ranges::all_of(heroes, &Unit::isRecognizable) && std::ranges::any_of(Unit::activeList, isEnemy);
    });
    // With a single hero, nobody would compete for the energy and the limit would prove little.
    ASSERT_GE(heroes.size(), 2u);
    for (Unit* hero : heroes) {
        // A wide vision and no cooldown leave energy as the thing that holds a hero back.
        hero->data.finalized.Set(UnitStat::vision, 50);
        hero->ability.skill->ReduceCooltime(99);
    }
    // Enough for the first hero's skill with 1 to spare. If each hero looked at the full amount
    // without regard to the others, the sum could exceed it.
    const float energy = heroes[0]->ability.skill->costRequired() + 1;
    heroes[0]->faction()->sharedEnergy = energy;
    Account::i->SetUnlockAutoSkillCast(true);
    Account::i->ToggleAutoSkillCast(true);
    Events::OnToggleAutoSkillCast.Report();
    // One frame is enough for the skills to begin, and leaves little time for energy to be
    // refilled, which would blur the comparison.
    FrameLoop::Step(0.02f);
    // A hero counts as casting when the figure's state is Skill_START or one that comes after it
    // in the enumeration.
    float cost = 0;
    for (const Unit* hero : heroes)
        if (hero->figure->AI->figureStateID() >= FigureStateID::Skill_START)
            cost += hero->ability.skill->costRequired();
    // Makes sure that something was cast; a sum of zero would satisfy the limit without testing
    // it.
    EXPECT_GT(cost, 0);
    EXPECT_LE(cost, energy);
}

// Holds the first hero's skill in the state of being dragged and lets auto-cast run around it,
// first with all skills ready and then with just this one.
TEST(BattleStages, NeverAutoCastTheSkillThatThePlayerIsAiming)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    const std::vector<Unit*> heroes = Stage::current()->CombatantDeck(0, UnitFactionName::Player)->slot.units();
    const std::vector<Unit*> enemies = Stage::current()->CombatantDeck(0, UnitFactionName::Bot)->slot.units();
    StepUntil([&] { return std::ranges::any_of(enemies, &Unit::isRecognizable); });
    for (Unit* hero : heroes) {
        hero->data.finalized.Set(UnitStat::vision, 50);
        hero->ability.skill->ReduceCooltime(99);
    }
    heroes[0]->faction()->sharedEnergy = 10;
    // The button belongs to the hero whose ability it holds, so the search compares the ability
    // and not a position in the list.
    const auto aimed = std::ranges::find_if(
        UISkillButton::list, [&](const UISkillButton* button) { return button->ability == heroes[0]->ability.skill; });
    ASSERT_NE(aimed, UISkillButton::list.end());
    (*aimed)->dragAgent->OnDragStart();
    Account::i->SetUnlockAutoSkillCast(true);
    Account::i->ToggleAutoSkillCast(true);
    Events::OnToggleAutoSkillCast.Report();
    FrameLoop::Steps(300);
    // The other heroes may cast meanwhile, but they have to leave enough energy for the skill that
    // is being aimed.
    EXPECT_GE(heroes[0]->faction()->sharedEnergy, heroes[0]->ability.skill->costRequired());
    // Sends the others back into cooldown, so that in the second part auto-cast has nothing else
    // to choose even though there is plenty of energy.
    for (Unit* hero : heroes)
        if (hero != heroes[0]) hero->ability.skill->ResetCooltime();
    heroes[0]->faction()->sharedEnergy = 10;
    Events::OnToggleAutoSkillCast.Report(); // casts immediately
    FrameLoop::Steps(10);
    EXPECT_TRUE(heroes[0]->ability.skill->isAimed) << "only this skill is ready";
}

// Winning night 2 while the progress stands at 7 must not change it. Winning night 7 itself moves
// it on to 8.
TEST(BattleStages, LeaveTheProgressAloneWhenAnEarlierNightIsRepeated)
{
    StartGame();
    EnterTheLobby();
    Scenario().stageControl.SetCurrentStage(StageQuality::Normal, 7);
    Enter(ContextName::Scenario, StageQuality::Normal, 2);
    Win();
    EXPECT_EQ(Scenario().stageControl.currentStageIdx(), 7);
    Enter(ContextName::Scenario, StageQuality::Normal, 7);
    Win();
    EXPECT_EQ(Scenario().stageControl.currentStageIdx(), 8);
}

// Checks the pause by the game's clock: with a window open its delta is 0, although frames go on
// being stepped.
TEST(BattleStages, PauseBehindAWindowAndCloseItWhenTheyEnd)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    Menu* bag = MenuTable::FindMenu("Bag");
    bag->Open(true);
    FrameLoop::Steps(3);
    EXPECT_EQ(CLOCK::i->deltaTime(), 0);
    bag->Close();
    FrameLoop::Steps(3);
    EXPECT_GT(CLOCK::i->deltaTime(), 0);

    // The bag is opened a second time so that the defeat finds a window on the screen, which has
    // to give way to the notice.
    bag->Open(true);
    FrameLoop::Steps(3);
    Account::i->SetAutoRepeatStage(true);
    Lose();
    EXPECT_TRUE(UI::i->object().GetBelow<UIDefeatNotice>());
    EXPECT_FALSE(UI::Find("UIBagWindow"));
    EXPECT_FALSE(Account::i->isAutoRepeatStage) << "a defeat stops auto-repeat";
}

TEST(BattleStages, ShowTheirDifficulty)
{
    // The screen is opened before the game starts, so that the interface is drawn for this size
    // and can be saved as a picture.
    Screen::OpenHeadless(540, 960);
    StartGame();
    EnterTheLobby();
    // A set keeps equal texts once, so three entries at the end mean that each difficulty has its
    // own title.
    std::set<std::string> titles;
    for (const StageQuality quality : {StageQuality::Normal, StageQuality::Nightmare, StageQuality::Hell}) {
        Enter(ContextName::Scenario, quality, 10);
        FrameLoop::Steps(300);
        titles.insert(UI::i->object().GetBelow<UIStageIndexSign>()->counter->text);
        EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/fields/Difficulty_{0}.png", quality)));
    }
    EXPECT_EQ(titles.size(), 3u);
}

TEST(BattleReports, ShowTheCreditsAfterTheLastNight)
{
    Screen::OpenHeadless(540, 960);
    StartGame();
    EnterTheLobby();
    // Wins the given night, saves a picture of the report and returns the notice for a look at its
    // button. The pointer is good until the next change of stage.
    const auto winAndLookAhead = [](StageQuality quality, int idx) {
        Enter(ContextName::Scenario, quality, idx);
        Win();
        FrameLoop::Steps(200);
        EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/fields/After_{0}_{1}.png", quality, idx)));
        return UI::i->object().GetBelow<UIVictoryNotice>();
    };
    // Night 200 is the last of its difficulty, so the button leads on to the next difficulty
    // instead of night 201.
    EXPECT_EQ(
        winAndLookAhead(StageQuality::Normal, 200)->nextStageButtonLabel->text,
        Translation::Get("GameResultNotice_NextDifficulty_FORMAT", Translation::Get("MapWindow_Difficulty_Nightmare")));
    // After Hell there is no further difficulty, so the same button leads to the ending.
    const UIVictoryNotice* report = winAndLookAhead(StageQuality::Hell, 200);
    EXPECT_EQ(report->nextStageButtonLabel->text, Translation::Get("GameResultNotice_Ending"));
    Input::Tap(report->nextStageButton->object());
    StepUntil([] { return UI::Find("UICreditCutscene"); });
    // Three pictures spread over the credits, 700 frames apart.
    for (const int moment : {1, 2, 3}) {
        FrameLoop::Steps(700);
        EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/fields/Credits_{0}.png", moment)));
    }
    // The credits lead back to the lobby by themselves, without another tap.
    StepUntil([] { return Stage::currentIsLobby() && !UIMask::isRunning; });
    EXPECT_FALSE(UI::Find("UICreditCutscene"));
}

TEST(BattleReports, PayFourTimesAsMuchForTheFirstVictoryOverABoss)
{
    StartGame();
    EnterTheLobby();
    // Opens the report without winning, so the highest stage won stays as it was and night 20
    // still counts as a first victory.
    const auto payWithTheSameLuck = [](int night) {
        Enter(ContextName::Scenario, StageQuality::Normal, night);
        // Seeded after entering, because the change of stage may draw random numbers too. The
        // rewards then begin with the same draws on each call.
        Random::Seed(1);
        UIBattleReport::Open<UIVictoryNotice>(*Stage::current(), "");
        std::int64_t sum = 0;
        for (const UIClearBonus& slot : UI::i->object().GetBelow<UIVictoryNotice>()->clearBonusUI)
            sum += slot.reward.amount;
        return sum;
    };
    // Night 19 has no boss and serves as the measure. With the same luck, night 20 pays four times
    // as much at first.
    const std::int64_t ordinary = payWithTheSameLuck(19);
    EXPECT_EQ(payWithTheSameLuck(20), 4 * ordinary);
    // Now night 20 counts as won, so the next report pays the ordinary sum, although the boss sign
    // is still shown.
    Scenario().stageControl.SetMaxStageIdx(StageQuality::Normal, 20);
    EXPECT_EQ(payWithTheSameLuck(20), ordinary);
    const auto& report = *UI::i->object().GetBelow<UIVictoryNotice>();
    EXPECT_TRUE(report.bossSign->isActiveSelf());
    EXPECT_TRUE(report.actorFrames.at(0)->isActiveSelf()) << "the heroes celebrate";
}

TEST(BattleReports, ShowTheirButtonsBelowTheLevelUpNotice)
{
    Screen::OpenHeadless(540, 960);
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    // Exactly the experience that is missing for one level, so that the notice appears before the
    // battle is won.
    Account::i->AddAccountExp(Account::i->GetRequireExp());
    FrameLoop::Steps(20);
    // The strip is the parent of the level label; its size is what the button must keep clear of.
    const SceneObject& strip = *UI::i->object().GetBelow<UIAccountLevelingNotice>()->level->object().Parent();
    Win();
    FrameLoop::Steps(100);
    const SceneObject& button = UI::i->object().GetBelow<UIVictoryNotice>()->nextStageButton->object();
    // Both must be visible at the same moment, or a distance between them would mean nothing.
    ASSERT_TRUE(strip.isActive() && button.isActive());
    const SceneObject& screen = UI::i->object();
    // Both positions are converted to the space of the interface's root, so that they fit the
    // sizes used in the next check. A positive result means that the strip is above the button.
    const float apart = screen.ToLocal(strip.WorldPosition()).y - screen.ToLocal(button.WorldPosition()).y;
    // The centres must be at least half of both heights apart: a strip of 60 and a button of 40
    // may not be closer than 50.
    EXPECT_GE(apart, (strip.size.y + button.size.y) / 2);
}

// Goes through three nights in a row and hurts the heroes at the end of each, so that the next one
// has something to heal.
TEST(BattleStages, BeginEachNightWithHealthyHeroesAllTheirSkillsAndAGuest)
{
    StartGame();
    EnterTheLobby();
    for (const int night : {1, 2, 3}) {
        Enter(ContextName::Scenario, StageQuality::Normal, night);
        const std::vector<Unit*> heroes = Stage::current()->CombatantDeck(0, UnitFactionName::Player)->slot.units();
        StepUntil([&] { return std::ranges::all_of(heroes, &Unit::isActivated); });
        // Each hero needs a button for the skill, also after a change of stage in which the
        // buttons of the last battle went away.
        EXPECT_TRUE(std::ranges::all_of(heroes, [](const Unit* hero) {
            return UISkillButton::Find(*hero->ability.skill);
        })) << night;
        for (Unit* hero : heroes) {
            EXPECT_GT(hero->health->percent(), 0.9f) << night;
            // Nearly dead heroes are taken into the next night, where the check above must find
            // them healthy again.
            hero->health->current = 1;
        }
        FrameLoop::Steps(20);
        const bool hasGuest = std::ranges::any_of(
            Unit::activeList, [](const Unit* unit) { return unit->attribute.faction() == UnitFactionName::Guest; });
        // The first night must be without a guest, the second and third with one.
        EXPECT_EQ(hasGuest, night > 1) << "Ignar helps new players in nights 2 and 3";
        if (hasGuest) StepUntil([] { return UIDefaultNotice::isPlaying(); }); // a notice names him
    }
}

TEST(BattleStages, StopTheHealersWhenTheyEnd)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    // Counts how often the sound of healing is played during the given number of frames.
    const auto heal = [](int frames) {
        const int before = Sound::PlayCount("Heal");
        for (int frame = 0; frame < frames; ++frame) {
            // All units of the player are put back to half their health before each frame, so
            // there is always somebody to heal and silence can't be explained by good health.
            for (const Unit* unit : Unit::activeList)
                if (unit->attribute.faction() == UnitFactionName::Player) unit->health->current = unit->health->max / 2;
            FrameLoop::Step(0.02f);
        }
        return Sound::PlayCount("Heal") - before;
    };
    // Shows that healing does take place in this battle; otherwise the silence at the end would
    // prove nothing.
    EXPECT_GT(heal(500), 1);
    // Ends the stage without a victory or defeat, so the healers remain on the battlefield with
    // wounded around them.
    Stage::current()->SetConcluded();
    heal(100); // until the heals that had already begun are over
    EXPECT_EQ(heal(300), 0);
}

TEST(BattleStages, SendTheNextWaveInTimeOrOnceTheLastIsDefeated)
{
    StartGame();
    EnterTheLobby();
    // A reference into the stage's own row, so changes take effect in the running night as well.
    float& timer = StageExtension::ToStageModel(ContextName::Scenario, StageQuality::Normal, 1)->enemy.timer;
    // With 0, no wave is sent because of the time: the first one stays alone until it is defeated.
    timer = 0;
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    const Stage& night = *Stage::current();
    FrameLoop::Steps(50);
    EXPECT_EQ(night.phaseIndex(), 0);
    // Defeats the first wave by hand. Both steps are needed: consumed marks the enemy as beaten,
    // Deactivate takes it from the battlefield.
    for (Unit* enemy : night.CombatantDeck(0, UnitFactionName::Bot)->slot.units()) {
        enemy->isConsumed = true;
        enemy->Deactivate();
    }
    // A reference, so that the later comparison reads the slider as it is then. The value before
    // is copied for the same reason.
    const float& progress = UI::i->object().GetBelow<UIStageIndexSign>()->slider->fill;
    const float before = progress;
    FrameLoop::Steps(10);
    EXPECT_EQ(night.phaseIndex(), 1);
    timer = 10;
    // At 0.02 seconds a frame, 450 frames are 9 seconds, and the few frames since the wave began
    // still don't make 10. The 50 frames further down bring the time past 10, and the next wave
    // comes though no enemy was defeated.
    FrameLoop::Steps(9 * 50);
    EXPECT_GT(progress, before);
    EXPECT_EQ(night.phaseIndex(), 1);
    FrameLoop::Steps(50);
    EXPECT_EQ(night.phaseIndex(), 2);
}

// Reduces the night to one enemy who summons others, then removes the summoner first and the
// summoned units afterwards.
TEST(BattleStages, AreNotWonWhileASummonedEnemyStands)
{
    StartGame();
    EnterTheLobby();
    StageReference& row = *StageExtension::ToStageModel(ContextName::Scenario, StageQuality::Normal, 1);
    // The row is changed before the night is entered, since the phases and their units are made
    // from it on entering.
    row.enemy.phase = {{QueryDataExtension::ToQueryData("Bot?Elite=1", "None")}};
    MobGroupReference& group = *MobGroupTable::Find(row.enemy.model);
    // Both lists of the group get the same single name, so that the enemy is sure to be the one
    // who can summon.
    group.MIDs = group.rankedMIDsData[1].models = {"Gravecaller"};
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    const Stage& night = *Stage::current();
    Unit& summoner = *night.CombatantDeck(0, UnitFactionName::Bot)->slot.units().at(0);
    // Delivers the skill directly, at the summoner's own place and without a target, so the test
    // needn't wait for it to be cast.
    AbilityDelivery::Execute(*summoner.ability.skill, nullptr, summoner.position());
    StepUntil([] { return Unit::summonList.size() == 2 && std::ranges::all_of(Unit::summonList, &Unit::isLive); });
    summoner.isConsumed = true;
    summoner.Deactivate();
    // The last enemy of the last phase is beaten, yet two summoned units stand. The stage must
    // count them as well.
    EXPECT_FALSE(night.isConcluded());
    // Copied, because the list of summoned units may shrink as they leave. They needn't be marked
    // as consumed; leaving is enough.
    for (Unit* summoned : std::vector(Unit::summonList)) summoned->Deactivate();
    EXPECT_TRUE(night.isConcluded());
}

TEST(BattleStages, PayTheExperienceOfAnEnemyOnce)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    Unit& enemy = *Stage::current()->CombatantDeck(0, UnitFactionName::Bot)->slot.units().at(0);
    const std::int64_t before = Account::i->accountExp();
    // Reports damage to an enemy without health three times, as when several hits land on it in
    // one moment. Only the first may pay.
    enemy.health->current = 0;
    for (int hit = 0; hit < 3; ++hit) Events::UnitDamage.Report(&enemy);
    EXPECT_GT(Account::i->accountExp(), before);
    const int paid = UnitExtension::ToAccountExp(enemy);
    EXPECT_EQ(Account::i->accountExp(), before + paid);
    // The experience grows in proportion to the level, so level 10 pays ten times the amount from
    // before.
    enemy.SetLevel(10);
    EXPECT_EQ(UnitExtension::ToAccountExp(enemy), paid * 10);
    // Noted before the level-up, because the notice shows the old health of the core beside the
    // new one.
    const float hearth = Account::i->GetCoreHealth();
    Account::i->AddAccountExp(Account::i->GetRequireExp());
    EXPECT_GT(Account::i->GetCoreHealth(), hearth) << "a higher level makes the Hearth stronger";
    EXPECT_EQ(UIAccountLevelingNotice::i()->coreHealth->text,
              Translation::Get("Account_Notice_LevelUp_Text_CoreHealth_FORMAT", ToText(hearth, "N0"),
                               ToText(Account::i->GetCoreHealth(), "N0")));
}

// Measures how much of a heal of 100 arrives as time passes without a defeat: all of it after 80
// seconds, about half after 120 and nothing after 160.
TEST(BattleStages, HealLessAndLessWhileNobodyIsDefeated)
{
    StartGame();
    EnterTheLobby();
    // A timer this long keeps further waves away for the whole test.
    StageExtension::ToStageModel(ContextName::Scenario, StageQuality::Normal, 1)->enemy.timer = 1e6f;
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    // Removes everyone but the core, so nobody can be defeated by chance and reset the decline.
    // The core is then the first unit on the list.
    for (Unit* unit : std::vector(Unit::activeList))
        if (!unit->isCore()) unit->Deactivate();
    Unit& core = *Unit::activeList.at(0);
    // Starts from 1 health each time and returns what was gained, so earlier heals and a full
    // health bar don't distort the result.
    const auto heal = [&] {
        core.health->current = 1;
        DamageExtension::ExecuteRegeneration(core, 100);
        return core.health->current - 1;
    };
    FrameLoop::Steps(800, 0.1f);
    EXPECT_EQ(heal(), 100);
    FrameLoop::Steps(400, 0.1f);
    EXPECT_NEAR(heal(), 50, 5);
    // Static, so that the lambda can write to it without capturing anything.
    static float shown = 0;
    UnitExtension::FloatDamageText = [](const Unit&, const Damage& heal) { shown = heal.finalPower; };
    core.health->current = 1;
    // A heal that comes from an ability takes another way than regeneration. It has to shrink as
    // well, and the floating text must show the reduced amount, not the 100 put in.
    Damage cure(*core.ability.attack, core, AbilityContext::Default, 1);
    cure.finalPower = 100;
    DamageExtension::AddDamage(core, cure);
    EXPECT_NEAR(shown, 50, 5);
    EXPECT_FLOAT_EQ(core.health->current, 1 + shown);
    FrameLoop::Steps(400, 0.1f);
    EXPECT_EQ(heal(), 0);
    Unit* enemy = Stage::current()->CombatantDeck(0, UnitFactionName::Bot)->slot.units().at(0);
    // One defeated enemy is enough to make heals work fully again at once.
    Events::UnitRetire.Report(enemy);
    EXPECT_EQ(heal(), 100);
}

TEST(BattleStages, EnemiesDestroyAnUndefendedHearth)
{
    StartGame();
    EnterTheLobby();
    StageExtension::ToStageModel(ContextName::Scenario, StageQuality::Normal, 100)->enemy.timer = 1e6f;
    Enter(ContextName::Scenario, StageQuality::Normal, 100);
    // The heroes are taken away for good, so the enemies have nobody to walk towards but the core.
    for (Unit* hero : Stage::current()->CombatantDeck(0, UnitFactionName::Player)->slot.units()) {
        hero->Deactivate();
        hero->isConsumed = true;
    }
    const Unit& hearth = **std::ranges::find_if(Unit::activeList, &Unit::isCore);
    FrameLoop::Steps(100, 0.02f);
    EXPECT_EQ(hearth.health->percent(), 1) << "no enemy has reached it yet";
    // Begins at 2 because the 100 frames before lasted 0.02 seconds each. The limit of 120 seconds
    // keeps the loop from running forever if no enemy arrives.
    float seconds = 2;
    for (; !Stage::current()->isConcluded() && seconds < 120; seconds += 0.1f) FrameLoop::Step(0.1f);
    EXPECT_TRUE(UI::i->object().GetBelow<UIDefeatNotice>());
    EXPECT_LT(seconds, 60) << "enemies walk to the Hearth even if there is no hero to attack";
}

// Turns the first night into a siege by changing its row, and adds a core to the enemies.
TEST(BattleStages, ASiegeIsWonByDestroyingTheEnemysCore)
{
    StartGame();
    EnterTheLobby();
    StageReference& row = *StageExtension::ToStageModel(ContextName::Scenario, StageQuality::Normal, 1);
    row.mode = StageMode::Siege;
    row.enemy.phase = {{QueryDataExtension::ToQueryData("Bot?Regular=2", "None")}};
    MobGroupReference& group = *MobGroupTable::Find(row.enemy.model);
    // The core's name is added to both lists of the group, beside the ordinary enemies, who stay
    // in.
    group.MIDs.emplace_back("Hearth");
    group.rankedMIDsData[0].models.emplace_back("Hearth");
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    FrameLoop::Steps(50, 0.02f);
    EXPECT_EQ(std::ranges::count_if(Unit::activeList, &Unit::isCore), 2) << "one for each faction";
    // At most 1200 steps of 0.1 seconds, which gives the heroes two minutes.
    for (int frame = 0; !Stage::current()->isConcluded() && frame < 1200; ++frame) FrameLoop::Step(0.1f);
    EXPECT_TRUE(UI::i->object().GetBelow<UIVictoryNotice>()) << "the heroes walk to the core and destroy it";
}

TEST(BattleStages, AnArenaNeverEndsAndHasPostsForBothFactions)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    // The arena has no row of its own, so the stage is made from the row of the current night.
    auto& arena = CreateInstance<ArenaStage>(Stage::current()->reference, 1);
    const Stage& stage = arena;
    for (const auto side : {UnitFactionName::Player, UnitFactionName::Bot})
        EXPECT_EQ(stage.GetUnitDestinationPosition(0, side, UnitCategoryName::Combatant, 0),
                  Pathway::i->GetUnitPivot(0, side, UnitCategoryName::Combatant, 0));
    // Registered so that the arena receives the report that follows. An ordinary stage would look
    // for a victory on it; the arena must go on.
    Trigger::Register(arena);
    Events::UnitDeactivate.Report(nullptr);
    EXPECT_FALSE(arena.isConcluded());
    // Held as a Ref, so that the wait at the end can notice when the deck is destroyed. Leaving a
    // phase must dispose of its enemies, or they would gather in a battle without end.
    Ref<Deck> enemies = arena.phaseList[0]->enemy.combatant;
    ASSERT_TRUE(enemies);
    arena.OnPhaseExit(*arena.phaseList[0]);
    StepUntil([&] { return !enemies; });
}

// Returns what the guide says in the lobby, or an empty text.
std::string WordsOfTheGuide()
{
    FrameLoop::Steps(200, 0.02f); // the guide waits until the city's name has left the screen
    const auto* guide = UI::i->object().GetBelow<UILobbyGuide>();
    // Whether the guide is visible decides, not whether there is a text.
    return guide->content->isActive() ? guide->line->text : "";
}

void TapTheGuide()
{
    // Calls the handler directly instead of tapping a place on the screen. The frames give the
    // menu to which the guide leads time to open.
    UI::i->object().GetBelow<UILobbyGuide>()->OnTap();
    FrameLoop::Steps(2);
}

// Leads the guide through its hints in order: growth after the first victory, then the quest, with
// the bag in between once it holds a chest.
TEST(LobbyGuide, ShowsOneHintAfterTheOther)
{
    StartGame();
    EnterTheLobby();
    EXPECT_EQ(WordsOfTheGuide(), "") << "the first night needs no hint";
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    Win();
    Enter(ContextName::Lobby, StageQuality::Normal, 1);
    EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Guide_Growth"));
    // The night may have dropped chests. They are removed, since a chest in the bag would bring
    // its own hint before the quest.
    for (Chest* chest : ChestTable::i->FindInstances([](const Chest&) { return true; })) chest->Dispose();
    TapTheGuide();
    Menu* deck = MenuTable::FindMenu("Deck");
    EXPECT_TRUE(deck->isActivated());
    deck->Close();
    EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Guide_Quest")) << "the bag is empty";
    Advice::OnBattleEnd(BattleEnd::DefeatWithoutSkills);
    EXPECT_TRUE(UI::i->object().GetBelow<UILobbyGuide>()->SayAgain()) << "advice for battles hides no new menu";
    // Without gold no hero can level up, so the hint about the bag isn't preceded by one about
    // growth.
    AssetExtension::ToAssetEntity(Asset::gold)->Set(0);
    Advice::OnBattleEnd(BattleEnd::Victory);
    Chest::Create("Chest_Scenario_Normal");
    UI::i->object().GetBelow<UILobbyGuide>()->SayAgain();
    EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Guide_Bag"));
    Menu* bag = MenuTable::FindMenu("Bag");
    // The player opens the bag without the guide's help, and that alone has to end the hint about
    // it.
    bag->Open(true);
    FrameLoop::Steps(2);
    bag->Close();
    EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Guide_Quest")) << "the player has found the bag";
    TapTheGuide();
    EXPECT_EQ(WordsOfTheGuide(), "");
}

TEST(LobbyGuide, KeepsTheMapClosedWhenThePlayerComesHomeToNews)
{
    StartGame();
    EnterTheLobby();
    // Plays the first night, ends it with the given function and goes home by the button of the
    // report. Returns whether the map is open on arrival.
    const auto seesTheMap = [](void (*end)()) {
        Enter(ContextName::Scenario, StageQuality::Normal, 1);
        end();
        TapInReport("TownPortal");
        StepUntil([] { return Stage::currentIsLobby() && !UIMask::isRunning; });
        // The wish to open the map is used up on arrival, whether it was granted or not; otherwise
        // it would linger until a later visit.
        EXPECT_FALSE(Account::i->openMapOnEnterLobby);
        return MenuTable::FindMenu("Map")->isActivated();
    };
    EXPECT_TRUE(seesTheMap(Lose)) << "the guide says nothing until the first night is won";
    EXPECT_FALSE(seesTheMap(Win));
    EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Guide_Growth"));
    Account::i->currentScenarioDeck()->slot.units().front()->SetLevel(2); // ends the advice after each victory
    EXPECT_FALSE(seesTheMap(Win)) << "there are new menus";
    // Marks all menus as known to the player, which takes away the last piece of news that kept
    // the map closed.
    for (const auto& menu : MenuTable::i->menuDataList) {
        menu->control()->SetState(true);
        menu->control()->SetDirty();
    }
    EXPECT_TRUE(seesTheMap(Win));
}

// Follows one piece of advice through the screens: it stays until the player acts on it or
// dismisses it, the fingers point where it leads, and a victory ends it.
TEST(LobbyGuide, SaysWhatHelpsNextUntilThePlayerWins)
{
    StartAfterTheFirstNight();
    Asset& gold = *AssetExtension::ToAssetEntity(Asset::gold);
    // Plenty of gold, so that levelling up a hero is the advice after the defeat.
    gold.Set(100'000);
    Enter(ContextName::Scenario, StageQuality::Normal, 2);
    Lose();
    Enter(ContextName::Lobby, StageQuality::Normal, 1);
    const std::string first = WordsOfTheGuide();
    EXPECT_EQ(first, Advice::Find().text);
    // Opening a menu that has nothing to do with the advice must not count as following it.
    MenuTable::FindMenu("Bag")->Open(true);
    FrameLoop::Steps(2);
    MenuTable::FindMenu("Bag")->Close();
    EXPECT_EQ(WordsOfTheGuide(), first) << "the player hasn't followed the advice";

    TapTheGuide();
    // There may be no finger at all below the place, so its presence is checked before its state.
    const auto isPointedAt = [](const SceneObject& place) {
        const auto* finger = place.GetBelow<GuideFinger>();
        return finger && finger->isPointing();
    };
    // Opens the hero's page from the line-up, where it leaves the small menu open.
    const auto openPage = [](Unit* hero) -> UIUnitWindow& {
        auto& lineUp = *UI::i->object().GetBelow<UIDeckWindow>();
        lineUp.OnClick_DeckUnitIcon(hero);
        lineUp.OnClick_QuickMenu_DetailButton();
        FrameLoop::Steps(2);
        return *UI::i->object().GetBelow<UIUnitWindow>();
    };
    // Opens the page of each hero in turn: the finger may appear on the page of the advised one
    // and on no other.
    for (Unit* hero : Account::i->currentScenarioDeck()->slot.units()) {
        EXPECT_EQ(isPointedAt(openPage(hero).object()), hero == Advice::FindHero(AdviceKind::Level)) << hero->model();
        MenuTable::FindMenu("Unit")->Close();
        EXPECT_EQ(Advice::Due().text, first) << "the player still follows the advice";
    }
    // Switches the line-up to another deck and looks again, because the finger belongs to the hero
    // and not to the window.
    const auto pointsAtHeroOf = [&](int deck) {
        Events::DeckFocusRequest.Ask(
            DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, deck));
        FrameLoop::Steps(2);
        return isPointedAt(UI::i->object().GetBelow<UIDeckWindow>()->object());
    };
    EXPECT_FALSE(pointsAtHeroOf(1)) << "nobody is in this deck";
    EXPECT_TRUE(pointsAtHeroOf(0));
    MenuTable::FindMenu("Deck")->Close();
    EXPECT_NE(WordsOfTheGuide(), first) << "the player has tapped it away";
    EXPECT_NE(WordsOfTheGuide(), Translation::Get("Guide_Growth")) << "the night was lost";
    Events::UnitLevelUpRequest.Ask(Account::i->currentScenarioDeck()->slot.units().front(), 1);
    UI::i->object().GetBelow<UILobbyGuide>()->SayAgain();
    EXPECT_EQ(WordsOfTheGuide(), Advice::Find().text) << "the next hero could level up";
    // One more coin changes the amount in the text. The tap must still find the same advice and
    // lead to the deck.
    gold.Add(1);
    TapTheGuide();
    EXPECT_TRUE(MenuTable::FindMenu("Deck")->isActivated()) << "only the amount in the text has changed";
    // The hero is looked up again by SID to get the unit itself, which the request for a level-up
    // needs.
    Unit* pupil = UnitExtension::ToUnitEntity(Advice::FindHero(AdviceKind::Level)->SID());
    openPage(pupil);
    const SceneObject& smallMenu = *UI::i->object().GetBelow<UIDeckWindow>()->unitQuickMenu;
    EXPECT_TRUE(isPointedAt(smallMenu));
    Events::UnitLevelUpRequest.Ask(pupil, 1);
    MenuTable::FindMenu("Unit")->Close();
    EXPECT_FALSE(isPointedAt(smallMenu)) << "the advice now names another hero";
    MenuTable::FindMenu("Deck")->Close();

    // Without gold no level-up can be advised, and the victory must clear what the defeat had left
    // behind.
    gold.Set(0);
    Enter(ContextName::Scenario, StageQuality::Normal, 2);
    Win();
    EXPECT_EQ(Advice::Due().text, "");
}

TEST(LobbyGuide, LeadsToThePromotionThatItAdvises)
{
    StartAfterTheFirstNight();
    // With all heroes at the highest level of their grade, levelling up is out of the question and
    // promotion becomes the advice.
    for (Unit* each : Account::i->currentScenarioDeck()->slot.units())
        each->SetLevel(UnitExtension::ToUnitGradeModel(*each)->level_capacity);
    Unit* hero = Account::i->currentScenarioDeck()->slot.units().front();
    // Provides just what the first hero's promotion costs, so the advice can name this hero.
    for (const AssetRequirement& fee : UnitExtension::ToUnitGradeModel(*hero)->requirement)
        AssetExtension::ToAssetEntity(fee.model)->Set(fee.amount);
    Advice::OnBattleEnd(BattleEnd::Defeat);
    EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Advice_Promote", Translation::Get(hero->translation().title)));
    TapTheGuide();

    // Gives the fingers two frames to appear or vanish, then looks at all of them below the place.
    const auto isPointing = [](const SceneObject& place) {
        FrameLoop::Steps(2);
        return std::ranges::any_of(place.GetAllBelow<GuideFinger>(), &GuideFinger::isPointing);
    };
    auto& lineUp = *UI::i->object().GetBelow<UIDeckWindow>();
    // The finger moves along with the player: first the line-up, then the small menu, then the
    // button on the page. Each step has to be open before the next can be checked.
    EXPECT_TRUE(isPointing(lineUp.object()));
    lineUp.OnClick_DeckUnitIcon(hero);
    EXPECT_TRUE(isPointing(*lineUp.unitQuickMenu));
    lineUp.OnClick_QuickMenu_DetailButton();
    const auto& page = *UI::i->object().GetBelow<UIUnitDetailModule>();
    EXPECT_TRUE(isPointing(page.upgradeButton->object()));
    Events::UnitUpgradeRequest.Ask(hero, 1);
    // The promotion fulfils the advice, so the fingers must disappear from the page as well as
    // from the line-up behind it.
    EXPECT_FALSE(isPointing(page.object()));
    EXPECT_FALSE(isPointing(lineUp.object()));
}

// Checks when the guide speaks of growth after a victory: regularly for new players, later after
// one victory in ten and only with gold for ten levels.
TEST(LobbyGuide, SpeaksOfGoldForTenLevelsAfterOneVictoryInTen)
{
    StartAfterTheFirstNight();
    for (int victory = 0; victory < 2; ++victory) {
        EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Guide_Growth")) << "new players hear of their first level-up";
        Advice::OnBattleEnd(BattleEnd::Victory);
        UI::i->object().GetBelow<UILobbyGuide>()->SayAgain();
    }

    Asset& gold = *AssetExtension::ToAssetEntity(Asset::gold);
    static constexpr std::int64_t wealth = 100'000;
    gold.Set(wealth);
    const std::vector<Unit*> heroes = Account::i->currentScenarioDeck()->slot.units();
    const auto fee = [](const Unit* hero) { return UnitExtension::ToUnitLevelRequirements(*hero)->front().amount; };
    // A hero above level 1 ends the special rule for new players.
    heroes.front()->SetLevel(2);
    // Buys the cheapest level ten times, so the price of ten levels is taken from the game itself
    // and stays right when the fees change.
    for (int i = 0; i < 10; ++i) Events::UnitLevelUpRequest.Ask(*std::ranges::min_element(heroes, {}, fee), 1);
    const std::int64_t tenLevels = wealth - gold.currentAmount();
    // Undoes the levels, so that the price just measured is valid again for the checks below.
    for (Unit* hero : heroes) hero->SetLevel(hero == heroes.front() ? 2 : 1);

    const auto speaksAfterVictory = [&](std::int64_t savings) {
        gold.Set(savings);
        Advice::OnBattleEnd(BattleEnd::Victory);
        UI::i->object().GetBelow<UILobbyGuide>()->SayAgain();
        return WordsOfTheGuide() == Translation::Get("Guide_Growth");
    };
    for (int victory = 1; victory < 10; ++victory) EXPECT_FALSE(speaksAfterVictory(wealth)) << victory;
    // This is the tenth victory, but one coin is missing. The reminder isn't used up by that: the
    // next victory, with the exact sum, brings it.
    EXPECT_FALSE(speaksAfterVictory(tenLevels - 1));
    EXPECT_TRUE(speaksAfterVictory(tenLevels));
    // After the guide has spoken, the count begins anew, however rich the player is.
    EXPECT_FALSE(speaksAfterVictory(wealth));

    // After each victory, the player goes straight on to the next night.
    const auto pointsHomeAfterVictory = [] {
        Advice::OnBattleEnd(BattleEnd::Victory);
        // Makes a finger from the template for each victory, as a newly opened report would.
        GuideFinger& finger = *Clone(*Resources::Template("UI/Parts/GuideFinger")).Get<GuideFinger>();
        EXPECT_FALSE(finger.isPointing()) << "it would flash for one frame before it starts";
        finger.leadsHome = true;
        finger.OnEnableSubRoutine();
        return finger.isPointing();
    };
    int reminders = 0;
    // Twenty victories without a visit to the lobby bring two reminders, the same one in ten as
    // above.
    for (int victory = 0; victory < 20; ++victory) reminders += pointsHomeAfterVictory();
    EXPECT_EQ(reminders, 2);
}

// Runs through two pieces of advice, one for the shop and one for the altar. Each time another tab
// is requested first and the guide is tapped afterwards.
TEST(LobbyGuide, OnlyTheButtonThatItPointsAtOpensTheTabOfTheAdvice)
{
    StartAfterTheFirstNight();
    // Called for its waiting, not for its result: the guide has to be ready before it is asked to
    // speak again.
    WordsOfTheGuide();
    auto& guide = *UI::i->object().GetBelow<UILobbyGuide>();
    // Without gold but with gems, buying gold in the shop is the advice of the first round.
    AssetExtension::ToAssetEntity(Asset::gold)->Set(0);
    AssetExtension::ToAssetEntity(Asset::gems)->Set(3000);
    for (const auto& [menu, tab, other] :
         {std::tuple{"Shop", "ShopGoldTab", "ShopTicketTab"}, {"Altar", "AltarShop", "AltarSalvage"}}) {
        const auto isOpen = [](const char* name) {
            FrameLoop::Steps(2);
            return MenuTable::FindMenu(name)->isActivated();
        };
        MenuTable::FindMenu(menu)->Unlock();
        Advice::OnBattleEnd(BattleEnd::Defeat);
        ASSERT_TRUE(guide.SayAgain());
        EXPECT_EQ(guide.line->text, Advice::Find().text);
        // Opens the menu and a tab that the advice doesn't mean. An advice that is due must not
        // redirect such a request to its own tab.
        for (const char* asked : {menu, other}) MenuTable::FindMenu(asked)->Open(false);
        EXPECT_TRUE(isOpen(other)) << "somebody else has asked for it";
        MenuTable::FindMenu(menu)->Close();
        guide.OnTap();
        EXPECT_TRUE(isOpen(menu));
        EXPECT_TRUE(isOpen(tab));
        MenuTable::FindMenu(menu)->Close();
        // Prepares the second round: with these fragments the altar becomes the advice, in place
        // of the shop.
        AssetExtension::ToAssetEntity("Fragment_Ignar_5_Legendary_Hero")->Set(60);
    }
    EXPECT_EQ(Complaints(), "");
}

// An empty deck keeps the player from starting a night, so this message has to return when it is
// needed, unlike hints that stay away once tapped.
TEST(LobbyGuide, SaysThatTheDeckIsEmptyEvenAfterItWasDismissed)
{
    StartGame();
    EnterTheLobby();
    Deck& deck = *Account::i->currentScenarioDeck();
    for (int i = 0; i < deck.slot.Count(); ++i) deck.slot.SetSlotUnit(i, nullptr);
    EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Error_EmptyDeck"));
    auto& guide = *UI::i->object().GetBelow<UILobbyGuide>();
    guide.OnTap();
    EXPECT_FALSE(guide.content->isActive());
    UI::i->object().GetBelow<UILobbyContext>()->EmptyDeckWarning();
    EXPECT_TRUE(guide.content->isActive());
    EXPECT_EQ(guide.line->text, Translation::Get("Error_EmptyDeck"));
    EXPECT_FALSE(UIDefaultNotice::isPlaying()) << "the guide says so already";
}

// Adds one possibility after another without taking the earlier ones away, so each check shows
// that the newer advice comes before the older.
TEST(Advice, SuggestsOtherMenusOnceTheDeckIsComplete)
{
    StartGame();
    EnterTheLobby();
    const auto asset = [](const char* model) -> Asset& { return *AssetExtension::ToAssetEntity(model); };
    asset(Asset::gold).Set(0);
    asset(Asset::gems).Set(9000);
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Earn) << "all menus are locked";
    for (const auto& menu : MenuTable::i->menuDataList) menu->Unlock();
    EXPECT_EQ(Advice::Find().menu, "Shop");
    asset("Fragment_Ilse_2_Magic_Hero").Set(60);
    asset("Fragment_Ignar_5_Legendary_Hero").Set(60);
    // There are fragments for two heroes, and the advice names the legendary one.
    EXPECT_EQ(Advice::Find().text, Translation::Get("Advice_Fragments", Translation::Get("Unit_Ignar_Title")));
    Deck& wall = *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Turret, 0);
    wall.slot.Remove(*wall.slot.units().front());
    EXPECT_EQ(Advice::Find().menu, "Fortress") << "placing a turret that was built already is free";
    Item::Create("Helmet_Normal");
    // Created after the plainer item; the advice has to name the better of the two.
    const Item& better = *Item::Create("Shield_Rare");
    EXPECT_EQ(Advice::Find().text, Translation::Get("Advice_Equip", Translation::Get(better.translation().title)));
}

TEST(Advice, NamesAFullBagFirstAndTheGoldOfTheShopBeforeMoreBattles)
{
    StartGame();
    EnterTheLobby();
    for (const auto& menu : MenuTable::i->menuDataList) menu->Unlock();
    Asset &gold = *AssetExtension::ToAssetEntity(Asset::gold), &gems = *AssetExtension::ToAssetEntity(Asset::gems);
    gold.Set(0);
    const std::size_t heroes = Account::i->currentScenarioDeck()->slot.units().size();
    // These gems are held back, 100 for each hero in the deck. With three heroes that is 300, so
    // buying gold for 200 is advised from 500 gems on, but not at 499.
    const auto promotions = static_cast<std::int64_t>(heroes) * 100; // the first promotion of each hero
    gems.Set(promotions + 199);
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Earn) << "the gems are for promotions";
    gems.Set(promotions + 200);
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Buy);
    gems.Set(9000);
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Call);
    Chest::Create("Chest_Scenario_Normal");
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Open) << "it costs nothing";
    gold.Set(9000);
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Level);
    // Dismisses one advice after the other to see the whole order. The loop ends with the advice
    // that names no menu, and while there is gold left, none of them may be to buy more.
    for (Advice next = Advice::Find(); !next.menu.empty(); next = Advice::Find()) {
        EXPECT_NE(next.kind, AdviceKind::Buy) << "the player hasn't spent their gold yet";
        Advice::dismissed.insert(next.text);
    }
    Advice::OnBattleEnd(BattleEnd::Defeat); // from now on, the player hears the advice again
    while (Account::i->bagSize() < Account::i->bagSizeLimit()) Chest::Create("Chest_Scenario_Normal");
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Open) << "the next chests would be lost";
}

// Returns the advice of the defeat notice and the names of the buttons that it points at.
std::string AdviceAfterDefeat()
{
    // Waits for a finger to exist, then gives it two frames to decide whether it points.
    StepUntil([] { return UI::i->object().GetBelow<GuideFinger>(); });
    FrameLoop::Steps(2);
    std::string said = UI::i->object().GetBelow<UIDefeatNotice>()->adviceLabel->text;
    // The parent of a finger is the button it stands on, so a text followed by " Retry" means that
    // the finger points at that button.
    for (const GuideFinger* finger : UI::i->object().GetAllBelow<GuideFinger>())
        if (finger->isPointing()) said += " " + finger->object().Parent()->name;
    return said;
}

TEST(Advice, StandsInTheDefeatNoticeBesideAFingerThatShowsWhereToFollowIt)
{
    StartAfterTheFirstNight();
    Enter(ContextName::Scenario, StageQuality::Normal, 5);
    // The defeat has to come in the second wave: by then more waves have been sent than skills
    // were cast, which is what the advice about skills depends on.
    StepUntil([] { return Stage::current()->phaseIndex() == 1; });
    for (Chest* chest : std::vector(ChestTable::i->instanceList)) chest->Dispose(); // the enemies may have dropped some
    Asset& gold = *AssetExtension::ToAssetEntity(Asset::gold);
    // Enough for one level-up, as the next check shows, but too little to come before the advice
    // about skills.
    gold.Set(100);
    EXPECT_TRUE(Advice::FindHero(AdviceKind::Level));
    Lose();
    EXPECT_EQ(AdviceAfterDefeat(), Translation::Get("Advice_Skills") + " Retry") << "more waves than skills";
    Asset& torches = *AssetExtension::ToAssetEntity(Asset::stageTicket);
    // The notice is open while the tickets vanish. The advice stays, but the finger must not point
    // at a button that can't be used.
    torches.Set(0);
    EXPECT_EQ(AdviceAfterDefeat(), Translation::Get("Advice_Skills")) << "the button is grey";
    torches.Set(9);
    gold.Set(100'000);
    EXPECT_EQ(Advice::Due().kind, AdviceKind::Level) << "ten level-ups help more than skills";
    gold.Set(0);
    Chest::Create("Chest_Scenario_Normal");
    EXPECT_EQ(Advice::Due().kind, AdviceKind::Cast) << "skills help more than chests";
    // The defeat still counts, but advice that can be followed only in a battle has to make way
    // for the next best.
    Enter(ContextName::Lobby, StageQuality::Normal, 1);
    EXPECT_EQ(WordsOfTheGuide(), Translation::Get("Advice_Chests")) << "the player can't cast skills here";

    Enter(ContextName::Scenario, StageQuality::Normal, 5);
    Lose();
    EXPECT_EQ(AdviceAfterDefeat(), Translation::Get("Advice_Chests") + " TownPortal");
    Menu& bag = *MenuTable::FindMenu("Bag");
    // The bag is opened over the notice. When it closes, text and finger must have been chosen
    // afresh, here in favour of an earlier night.
    bag.Open(false);
    FrameLoop::Steps(2);
    for (Chest* chest : std::vector(ChestTable::i->instanceList)) chest->Dispose();
    bag.Close();
    EXPECT_EQ(AdviceAfterDefeat(), Translation::Get("Advice_Earn") + " Fallback") << "the player has opened the chests";
}

// A hero or an item without a place to go must not be advised. The test unlocks a place in the
// deck and one for worn items and watches the advice change.
TEST(Advice, IgnoresSlotsThatAVideoHasntUnlockedYet)
{
    StartGame();
    EnterTheLobby();
    AssetExtension::ToAssetEntity(Asset::gold)->Set(9000);
    Unit::Create(true, UnitFactionName::Player, "Ignar", 5, 1);
    // There is a hero outside the deck now, but no free slot, so levelling up stays the advice.
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Level);
    Deck& heroes = *Account::i->currentScenarioDeck();
    heroes.slot.Remove(*heroes.slot.units().front());
    // The unit created last is the one just added, whom the advice is expected to name.
    const std::string strongest = Translation::Get(UnitTable::i->instanceList.back()->translation().title);
    EXPECT_EQ(Advice::Find().text, Translation::Get("Advice_Post", strongest));
    heroes.slot.SetSlotUnit(0, UnitTable::i->FindInstance([](const Unit& unit) { return unit.model() == "Ignar"; }));
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Level);
    Account::i->boolData.Set("DeckPlace_2", true);
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Post) << "a video has unlocked the next slot";
    AssetExtension::ToAssetEntity(Asset::gold)->Set(0);
    // Fills the unlocked slot with any combatant of the player who isn't in the deck yet, so that
    // posting heroes is no longer advised.
    heroes.slot.SetSlotUnit(2, UnitTable::i->FindInstance([&](const Unit& unit) {
        return unit.isWritable() && unit.attribute.category() == UnitCategoryName::Combatant &&
               !heroes.slot.Contains(unit);
    }));
    MenuTable::FindMenu("Inventory")->Unlock();
    // An amulet goes to a place that is still locked. Having it doesn't lead to advice until that
    // place is open.
    Item::Create("Amulet_Normal");
    EXPECT_NE(Advice::Find().kind, AdviceKind::Equip);
    Account::i->boolData.Set("WornPlace_4", true);
    EXPECT_EQ(Advice::Find().kind, AdviceKind::Equip);
}

TEST(BattleScreen, TheBagHasABadgeWhileItHoldsChests)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    // Taken from the battle's own bar; the path leads to the mark within the unlocked look of the
    // button.
    const SceneObject& badge = *UI::Find("UIBattleContext")->Descendant("5_Bag")->Child("Unlocked/New");
    EXPECT_FALSE(badge.isActive());
    Chest* chest = Chest::Loot(ContextName::Scenario, Rarity::Normal, {});
    ASSERT_TRUE(chest);
    FrameLoop::Steps(2);
    EXPECT_FALSE(badge.isActive()) << "the player can't open the bag yet";
    MenuTable::FindMenu("Bag")->Unlock();
    FrameLoop::Steps(2);
    EXPECT_TRUE(badge.isActive());
    // Opening the only chest empties the bag, so the badge has to go within two frames.
    chest->Open();
    FrameLoop::Steps(2);
    EXPECT_FALSE(badge.isActive());
    StepUntil([] { return UI::i->object().GetBelow<UIBattleContext>()->openBagBtn->isEnabled(); });
}

TEST(BattleScreen, AsksBeforeItRepeatsTheNight)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    auto& screen = *UI::i->object().GetBelow<UIBattleContext>();
    // Goes from off to on and back again, because the question is asked in both directions and the
    // button has to show the state each time.
    for (const bool isOn : {true, false}) {
        screen.OnClick_RepeatStageButton();
        auto* question = UI::i->object().GetBelow<UIRepeatStageConfirm>();
        ASSERT_TRUE(question);
        question->OnClick_YES();
        EXPECT_EQ(Account::i->isAutoRepeatStage, isOn);
        EXPECT_EQ(screen.repeatStageButtonObject.on[0]->isActive(), isOn);
        FrameLoop::Steps(20);
        EXPECT_FALSE(UI::Find("UIRepeatStageConfirm"));
    }
}

TEST(BattleReports, SayWhatTheNightHasUnlocked)
{
    StartGame();
    EnterTheLobby();
    // Night 12 is won directly, without the ones before, since the victory itself unlocks the
    // mode.
    Enter(ContextName::Scenario, StageQuality::Normal, 12);
    Win();
    StepUntil([] { return UIDefaultNotice::isPlaying(); });
    EXPECT_EQ(UIDefaultNotice::i()->message->text,
              " " + Translation::Get("Battle_ModeOpened_FORMAT", Translation::Get("Battle_AutoTitle")));
}

// Taps the button five times in quick succession in three situations: without tickets, during a
// change of stage, and when the night can really begin.
TEST(BattleReports, StartTheNextNightOnceAndForOneTicket)
{
    StartGame();
    EnterTheLobby();
    Enter(ContextName::Scenario, StageQuality::Normal, 1);
    int exits = 0;
    TriggerRegistry exited("VictoryNoticeExit", {.confirm = {Trigger::i, [&] { ++exits; }}});
    Trigger::Register(exited);
    const Ref<Stage> night = Stage::current();
    // Held as a Ref, like the report below it, so the test can see both the change of stage and
    // the end of the notice.
    UIBattleReport::Open<UIVictoryNotice>(*night, "");
    const Ref<UIVictoryNotice> report = UI::i->object().GetBelow<UIVictoryNotice>();
    ASSERT_TRUE(report);
    EXPECT_EQ(report->nextStageButtonLabel->text, Translation::Get("GameResultNotice_NextStage_FORMAT", 2));
    const SceneObject& next = report->nextStageButton->object();
    const auto tapQuickly = [] { TapInReport("NextStage", 5); };
    Asset& tickets = *AssetExtension::ToAssetEntity(Asset::stageTicket);
    tickets.Set(0);
    tapQuickly();
    EXPECT_EQ(night, Stage::current());
    EXPECT_TRUE(next.isActive()) << "the player can still choose";
    tickets.Set(3);
    // Set by hand, so that the change is refused. The ticket must be taken only for a change that
    // is accepted.
    UIMask::isRunning = true; // as if the game were changing stages already
    tapQuickly();
    UIMask::isRunning = false;
    EXPECT_EQ(tickets.currentAmount(), 3) << "a night that doesn't begin costs no ticket";
    tapQuickly();
    // Five taps, but one night further, one ticket less and one exit reported.
    StepUntil([&] { return night != Stage::current() && !UIMask::isRunning; });
    EXPECT_EQ(Stage::current()->idx, 2);
    EXPECT_EQ(tickets.currentAmount(), 2);
    EXPECT_FALSE(report);
    EXPECT_EQ(exits, 1);
}

TEST(BattleReports, LeadBackToTheLostStageOrTheOneBefore)
{
    StartGame();
    EnterTheLobby();
    // These stages have no row of their own.
    for (const auto& [way, next] : {std::pair("Retry", "Scenario_230_Hell"), {"Fallback", "Scenario_229_Hell"}}) {
        // Each round starts from the same lost night, 230: Retry has to lead to 230 again and
        // Fallback to 229.
        Enter(ContextName::Scenario, StageQuality::Hell, 230);
        const Ref<Stage> night = Stage::current();
        UIBattleReport::Open<UIDefeatNotice>(*night, "");
        TapInReport(way);
        StepUntil([&] { return night != Stage::current() && !UIMask::isRunning; });
        EXPECT_EQ(Stage::current()->SID(), next);
    }
}

// Starts the context over several times and checks that the bonus pays for new progress alone,
// however often the player begins again.
TEST(Contexts, CanBeStartedOverFromTheMapForABonus)
{
    StartGame();
    EnterTheLobby();
    // Closes an open map before opening it again, so that the offer is decided afresh. Returns
    // null when there is no offer.
    const auto offered = [] {
        if (UI::Find("UIMapWindow")) UI::CloseUI("UIMapWindow");
        auto* map = UI::Open<UIMapWindow>("Windows");
        FrameLoop::Steps(2);
        return map->object().GetBelow<UIContextChangeButton>();
    };
    EXPECT_FALSE(offered()) << "not offered to a player who has only just begun";
    Scenario().stageControl.SetCurrentStage(StageQuality::Normal, 12);
    UIContextChangeButton* button = offered();
    ASSERT_TRUE(button);
    button->OnClick();
    FrameLoop::Steps(2);
    auto* question = UI::i->object().GetBelow<UIReentryConfirm>();
    ASSERT_TRUE(question);
    EXPECT_NE(question->question->text.find("长夜"), std::string::npos)
        << "the question names the current difficulty, whatever the map shows";
    // This progress hasn't been paid for yet, so the remark that there is nothing to gain must be
    // hidden.
    EXPECT_FALSE(question->nothingNew->isActive());
    Asset& gold = *AssetExtension::ToAssetEntity("Currency_001");
    const std::int64_t before = gold.currentAmount();
    const Ref<Stage> old = Stage::current();
    question->OnClick_YES();
    StepUntil([&] { return old != Stage::current() && !UIMask::isRunning; });
    EXPECT_TRUE(Stage::currentIsLobby());
    EXPECT_EQ(Scenario().stageControl.currentStageIdx(), 1);
    const std::int64_t paid = gold.currentAmount();
    EXPECT_GT(paid, before);

    // Sets the progress, starts over from it and returns the gold owned afterwards. At 12, which
    // has been paid for already, the remark has to appear.
    const auto again = [&](int stage) {
        Scenario().stageControl.SetCurrentStage(StageQuality::Normal, stage);
        offered()->OnClick();
        FrameLoop::Steps(2);
        const Ref<Stage> left = Stage::current();
        auto* question = UI::i->object().GetBelow<UIReentryConfirm>();
        EXPECT_EQ(question->nothingNew->isActive(), stage == 12);
        question->OnClick_YES();
        StepUntil([&] { return left != Stage::current() && !UIMask::isRunning; });
        return gold.currentAmount();
    };
    EXPECT_EQ(again(12), paid) << "the same progress isn't paid for twice";
    const std::int64_t farther = again(30);
    std::int64_t whole = 0;
    // Adds up the rows that begin at 30 or below. With rows at 10, 20, 30 and 40, the first three
    // would count.
    for (const ReentryBonusReference* row : ReentryBonusTable::i->referenceList())
        if (row->progress.from <= 30) whole += row->reward[0].amount;
    // The sum of both payments is compared: what was paid at 12 is subtracted from the bonus at
    // 30, so starting over early costs the player nothing.
    EXPECT_EQ(farther, before + whole) << "as much as a player gets who starts over for the first time now";

    Account::i->SetTutorialComplete();
    FrameLoop::Steps(2);
    // A second start within the test, as if the player came back later. The gold must be neither
    // lost nor paid once more.
    StartGame();
    EnterTheLobby();
    FrameLoop::Steps(2);
    EXPECT_EQ(AssetExtension::ToAssetEntity("Currency_001")->currentAmount(), farther)
        << "nothing is paid again at the next start";
    Enter(ContextName::Scenario, StageQuality::Normal, 12);
    EXPECT_FALSE(offered()) << "not offered in a battle, which the player would lose";
}
