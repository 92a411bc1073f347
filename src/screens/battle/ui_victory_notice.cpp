/*
 * Runs the notice after a won battle: it pays the rewards, presents the place and the heroes, and
 * leads on to the same stage, the next one or the lobby. The rewards are drawn and paid in
 * Initialize(), and the chest only reveals them later. When its animation ends, either all buttons
 * appear or, with automatic repetition, RepeatStageRoutine() starts. The account's
 * isAutoRepeatStage connects the automatic button, that routine and the clicks, so each of them
 * has to read or set it there.
 */
#include "screens/battle/ui_victory_notice.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "common/ui_settings.h"
#include "core/format.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "events/events.h"
#include "screens/parts/actor.h"
#include "screens/parts/ui_asset_icon.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "stages/stage_bonuses.h"
#include "ui/cutscenes/ui_cutscene.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "units/unit.h"

DEFINE_CLASS(UIVictoryNotice)
DEFINE_CLASS(UIRewardChest)

void UIVictoryNotice::Initialize(Stage& ended, const std::string& title)
{
    // Set before the base class is initialized, because the steps in between already read the
    // stage.
    stage = &ended;
    FindNextStage();
    GetStageReward();
    ShowPlace();
    ShowHeroes();
    // Created only once, even if the notice is initialized again, and before UpdateAutoButton(),
    // which switches it on or off.
    if (autoButtonParticlePrefab && autoButtonLabel && !autoButtonParticle)
        autoButtonParticle = &AddChild(autoButtonLabel->object(), *autoButtonParticlePrefab);
    UpdateAutoButton();
    if (buttonBackground) buttonBackground->SetActive(false);
    UIBattleReport::Initialize(ended, title);
}

void UIVictoryNotice::OnStartSubRoutine()
{
    Super::OnStartSubRoutine();
    Listen(Events::RepeatStageRequest, {.confirm = Bind<&UIVictoryNotice::RepeatStage>(this)});
    Listen(Events::SetAutoRepeatStage, {.confirm = Bind<&UIVictoryNotice::UpdateAutoButton>(this)});
}

bool UIVictoryNotice::ShowFees()
{
    // Both fees are initialized before the results are combined, so that a repetition that can't
    // be paid doesn't leave the next stage's fee unset.
    const bool canRepeat = repeatStageFeeUI.Initialize(stage->reference);
    return nextStageFeeUI.Initialize(nextStage) && canRepeat;
}

void UIVictoryNotice::FindNextStage()
{
    const StageReference& won = *stage->reference;
    // Cleared first, so that no earlier result remains if there is no menu table, no matching spot
    // or no next spot.
    nextData = nullptr;
    nextStage = nullptr;
    if (const SpotData* spot = MenuTable::i ? MenuTable::i->FindSpot(won.context, won.quality, stage->idx) : nullptr)
        nextData = spot->NextSpot();
    if (nextData) {
        nextStage = StageExtension::ToStageModel(nextData->context, nextData->quality, nextData->idx);
        // In the scenario, an equal quality means the next stage of the same difficulty, and
        // another quality means that a new difficulty begins. Sieges and the end of the game have
        // their own texts. In any other case, the label keeps the text it has.
        if (nextStageButtonLabel && nextData->context == ContextName::Scenario)
            nextStageButtonLabel->text =
                nextData->quality == won.quality
                    ? Translation::Get("GameResultNotice_NextStage_FORMAT", nextData->idx)
                    : Translation::Get("GameResultNotice_NextDifficulty_FORMAT",
                                       Translation::Get(FormatText("MapWindow_Difficulty_{0}", nextData->quality)));
        else if (nextStageButtonLabel && nextStage && nextStage->isSiege())
            nextStageButtonLabel->text =
                Translation::Get(nextStage->HasEnemy(UnitRankName::Champion) ? "GameResultNotice_HarderSiege_FORMAT"
                                                                             : "GameResultNotice_NextSiege_FORMAT",
                                 nextStage->displayIdx);
        else if (nextStageButtonLabel && nextData->context == ContextName::Lobby)
            nextStageButtonLabel->text = Translation::Get("GameResultNotice_Ending");
    }
    // Also covers a next spot for which no stage was found.
    if (!nextStage) RemoveButton("NextStage");
}

// Chooses a random reward for each slot and pays it immediately. Several slots may show the same asset.
void UIVictoryNotice::GetStageReward()
{
    const ClearBonusChestReference* chest = stage->clearBonusModel;
    for (int i = 0; i < std::ssize(clearBonusUI); ++i) {
        UIClearBonus& slot = clearBonusUI[i];
        // With a rewardCount() of 2 and four slots, slots 0 and 1 draw from the table, and slots 2
        // and 3 are hidden. Without a chest, all slots are hidden.
        const AssetRangeReward* drawn = chest && i < stage->rewardCount() ? chest->table.Throw() : nullptr;
        if (slot.widget) slot.widget->object().SetActive(drawn);
        if (!drawn) continue;
        // The cast rounds down, so the highest amount hardly ever comes up.
        const std::int64_t amount =
            stage->clearBonusFactor * static_cast<std::int64_t>(Random::Range(static_cast<float>(drawn->amount_from),
                                                                              static_cast<float>(drawn->amount_to)));
        // Paid here and not when the chest opens, so the player has the reward even if the notice
        // is left early. The factor applies after the rounding: a draw of 10.7 with a factor of 2
        // gives 20, not 21.
        if (Asset* asset = AssetExtension::ToAssetEntity(drawn->model)) asset->Add(amount);
        slot.Initialize({drawn->model, amount});
    }
    if (clearBonusGrid) clearBonusGrid->Reposition();
}

static const Unit* FindBoss(const Stage& stage)
{
    // The cores of all phases are searched first, so a core in a later phase takes precedence over
    // a boss in an earlier one.
    for (const auto& phase : stage.phaseList)
        if (const Deck* core = phase->enemy.core; core && !core->isEmpty()) return core->slot.units().front();
    const auto isBoss = [](const Unit& enemy) { return enemy.attribute.rank() == UnitRankName::Boss; };
    for (const auto& phase : stage.phaseList)
        if (const Deck* enemies = phase->enemy.combatant)
            if (const Unit* boss = enemies->slot.Find(isBoss)) return boss;
    return nullptr;
}

void UIVictoryNotice::ShowPlace()
{
    const Unit* boss = FindBoss(*stage);
    if (placeLabel) {
        placeLabel->text = stage->locationName();
        if (boss && !boss->isCore()) // a nest's name is already the location
            placeLabel->text +=
                " · " + Translation::Get("Battle_BossBeaten", Translation::Get(boss->translation().title));
    }
    // Without a boss, the sign is hidden and the picture is left as it is.
    if (bossSign) bossSign->SetActive(boss);
    if (!boss || !bossPicture) return;
    bossPicture->Show(boss->icon().atlas, boss->icon().small);
}

void UIVictoryNotice::ShowHeroes()
{
    const Deck* deck = Account::i->currentScenarioDeck();
    const std::vector<Unit*> heroes = deck ? deck->slot.units() : std::vector<Unit*>();
    for (std::size_t i = 0; i < actorFrames.size(); ++i) {
        actorFrames[i]->SetActive(i < heroes.size());
        if (i < heroes.size()) ShowActor(*actorFrames[i], heroes[i]->icon().fullshot);
    }
    // Cheer() divides by the number of frames, so it must not start without any.
    if (actorFrames.empty()) return;
    // Arranges the row only now, when it is settled which frames are shown.
    if (auto* row = actorFrames.front()->GetAbove<Grid>()) row->Reposition();
    StartCoroutine(Cheer());
}

// Lets the heroes cheer in turn, again and again.
Coroutine UIVictoryNotice::Cheer()
{
    static constexpr float pause = 0.35f; // seconds
    for (std::size_t turn = 0;; ++turn) {
        co_await Seconds(pause);
        // With three frames, the turns go 0, 1, 2, 0 and so on. Hidden frames keep their turn, so
        // with five frames and two heroes, three turns of 0.35 seconds pass without a cheer.
        SceneObject& frame = *actorFrames[turn % actorFrames.size()];
        if (auto* hero = frame.isActive() ? frame.GetBelow<Animator>() : nullptr) hero->Play("Enter");
    }
}

void UIVictoryNotice::OpenChest()
{
    // A stored 1 asks for the rating panel. It is set back to 0 at once, so the panel doesn't
    // return with the next chest unless the value is set again. The chest plays in either case,
    // and ClouseRate() brings back what is hidden here.
    if (Preferences::Int("Rate") == 1) {
        Log::Info("弹评价界面了");
        if (wrap) wrap->SetActive(false);
        if (rate) rate->SetActive(true);
        Preferences::SetInt("Rate", 0);
    }
    if (rewardChest) rewardChest->Play();
}

void UIVictoryNotice::OnChestOpen()
{
    for (UIClearBonus& slot : clearBonusUI) slot.SetActive(true);
}

void UIVictoryNotice::OnChestOpenAnimationEnd()
{
    if (buttonBackground) buttonBackground->SetActive(true);
    if (!Account::i->isAutoRepeatStage) return SetButtonActive(true);
    // RepeatStage() ignores requests while this button is inactive, so the button must be shown
    // before the routine can repeat the stage. The other buttons aren't switched on here.
    if (repeatButton) repeatButton->object().SetActive(true);
    StartCoroutine(RepeatStageRoutine(UISettings::i->repeatStageDelay));
}

void UIVictoryNotice::GoRate()
{
    // Nothing changes until the callback runs. Only then is the panel replaced and the rating
    // recorded.
    PlatformServices::AskForRating({this, [this] {
                                        if (rate) rate->SetActive(false);
                                        if (RateAccomplish) RateAccomplish->SetActive(true);
                                        Preferences::SetInt("Ombrecast_Rate", 1);
                                    }});
}

void UIVictoryNotice::ClouseRate()
{
    if (wrap) wrap->SetActive(true);
    if (rate) rate->SetActive(false);
    if (RateAccomplish) RateAccomplish->SetActive(false);
}

void UIVictoryNotice::UpdateAutoButton()
{
    const bool isOn = Account::i->isAutoRepeatStage;
    if (autoButton) {
        autoButton->SetActive(isOn);
        LayOutExtras(*autoButton);
    }
    if (autoButtonLabel) autoButtonLabel->text = Translation::Get(isOn ? "Common_On" : "Common_Off");
    if (autoButtonParticle) autoButtonParticle->SetActive(isOn);
    // If the player switches the repetition off while the routine is waiting, the buttons that
    // OnChestOpenAnimationEnd() didn't show appear now. Once the notice is being left, they must
    // not come back.
    if (!isOn && !isLeaving) SetButtonActive(true);
}

void UIVictoryNotice::OnClick_RepeatStageButton()
{
    // Only opens the question. The stage is repeated when RepeatStageRequest arrives and calls
    // RepeatStage().
    if (repeatStageConfirmUIData) repeatStageConfirmUIData->Open();
}

void UIVictoryNotice::RepeatStage()
{
    // Both the event and RepeatStageRoutine() come through here, so these checks keep a late
    // request from starting the stage again while the notice is being left.
    if (isLeaving || !repeatButton || !repeatButton->isActive()) return;
    OnClickRoutine("RepeatStage");
}

Coroutine UIVictoryNotice::RepeatStageRoutine(float delay)
{
    // The delay gives the player time to switch the repetition off. If the ticket can't be paid,
    // there is nothing to wait for, and the notice about it comes sooner.
    if (stage->reference->ticket.IsConsumable()) co_await Seconds(delay);
    while (!OpenScreens().empty()) co_await NextFrame(); // the player may have opened the bag or a question
    // Both may have changed during the waiting above, so they are checked only now. The ticket is
    // checked again for the same reason.
    if (!stage || !Account::i->isAutoRepeatStage) co_return;
    if (stage->reference->ticket.IsConsumable()) {
        RepeatStage();
    } else {
        // Ends the repetition instead of trying again later. The player has to start it anew.
        Account::i->SetAutoRepeatStage(false);
        if (const Asset* ticket = AssetExtension::ToAssetEntity(stage->reference->ticket.model))
            ticket->PlayNotEnoughNotice();
    }
}

void UIVictoryNotice::OnClickRoutine(const std::string& actionName)
{
    // Repeating the stage switches automatic repetition on. Any other button switches it off, and so does a repetition
    // that fails.
    const bool isRepeating = actionName == "RepeatStage" && PayAndEnter(*stage->reference, stage->idx);
    Account::i->SetAutoRepeatStage(isRepeating);
    if (actionName == "TownPortal") {
        ReturnToLobby(stage->idx + 1);
    } else if (actionName == "NextStage" && nextStage) {
        // After the last stage of the game, the credits lead to the lobby.
        if (nextStage->context == ContextName::Lobby && UI::Open<UICreditCutscene>("Cutscenes"))
            Leave();
        else
            PayAndEnter(*nextStage, nextData->idx);
    }
}

void UIVictoryNotice::OnEndPlay()
{
    UI::DisposeUI(className);
    Events::VictoryNoticeExit.Report(stage);
}

// --- the chest and its rewards

void UIRewardChest::Play()
{
    if (auto* animator = object().Get<Animator>()) animator->Play("Play");
}

void UIClearBonus::Initialize(const AssetReward& drawn)
{
    reward = drawn;
    if (clearBonusIconFrame) {
        SceneObject& frame = clearBonusIconFrame->object();
        // Removes the icon from an earlier call, so that icons don't pile up in the frame when a
        // slot is filled again.
        DestroyChildren(frame);
        UIAssetDetailButton::Show(frame, reward.model);
    }
    const Asset* asset = AssetExtension::ToAssetEntity(reward.model);
    // Uses the asset's own number format, or "N0" if there is no such asset.
    if (clearBonusAmountLabel) clearBonusAmountLabel->text = ToText(reward.amount, asset ? asset->format() : "N0");
    // The slot stays hidden until OnChestOpen(), so that the reward isn't given away before the
    // chest opens.
    SetActive(false);
}

void UIClearBonus::SetActive(bool active)
{
    if (clearBonusIconFrame) clearBonusIconFrame->object().SetActive(active);
    if (clearBonusAmountLabel) clearBonusAmountLabel->object().SetActive(active);
}
