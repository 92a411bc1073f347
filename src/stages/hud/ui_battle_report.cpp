/*
 * Runs the notices after a battle, from the reward to the next stage. Open() finds or creates a
 * notice, Initialize() fills it and plays "Enter". A click passes the button's name to
 * OnClickRoutine(), which goes through PayAndEnter() or ReturnToLobby(); if that works, Leave()
 * plays "Exit", and OnExitEnd() closes the notice and tells the rest of the game. Buttons are off
 * while a choice is being carried out and come back if it fails. On a victory, the chest comes
 * between, and auto-repeat can make the choice instead of the player.
 */
#include "stages/hud/ui_battle_report.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/audio.h"
#include "common/battle_settings.h"
#include "common/platform_services.h"
#include "common/translation.h"
#include "common/ui_settings.h"
#include "core/format.h"
#include "data/events.h"
#include "platform/log.h"
#include "platform/preferences.h"
#include "screens/parts/actor.h"
#include "screens/parts/ui_asset_icon.h"
#include "stages/advice.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "stages/stage_bonuses.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "ui/ui_overlays.h"
#include "units/unit.h"

#include <algorithm>

DEFINE_CLASS(UIBattleReport)
DEFINE_CLASS(UIVictoryNotice)
DEFINE_CLASS(UIDefeatNotice)
DEFINE_CLASS(UIRewardChest)
DEFINE_CLASS(UIRepeatStageConfirm)
DEFINE_CLASS(UITownPortalConfirm)

// --- what both reports do

template <class T>
void UIBattleReport::Open(Stage& stage, const std::string& title)
{
    // A notice that is still open is filled again instead of opening a second one, so Initialize()
    // has to cope with being called twice.
    if (!UI::i) return;
    T* report = UI::i->object().template GetBelow<T>();
    if (!report) report = UI::Open<T>("Notices");
    if (report) report->Initialize(stage, title);
    if (UICoreWarningOverlay::i) Destroy(UICoreWarningOverlay::i->object());
}
// The template's body is in this source file, so a new kind of report needs its own line here to
// be usable elsewhere.
template void UIBattleReport::Open<UIVictoryNotice>(Stage&, const std::string&);
template void UIBattleReport::Open<UIDefeatNotice>(Stage&, const std::string&);

void UIBattleReport::Initialize(Stage& ended, const std::string& title)
{
    stage = &ended;
    isLeaving = false;
    if (titleLabel) titleLabel->text = title;
    if (framePivot) framePivot->alpha = 0;
    if (animator) animator->Play("Enter");
    SetButtonActive(false);
}

void UIBattleReport::OnEnableSubRoutine()
{
    if (framePivot) framePivot->alpha = 0;
    SetButtonActive(false);
    if (auto* sound = object().Get<EnableSound>()) {
        sound->SetEnabled(true);
        if (stage) Audio::StopPlaylist(stage->reference->scene.bgm);
    }
}

void UIBattleReport::OnDisableSubRoutine()
{
    if (auto* sound = object().Get<EnableSound>()) sound->SetEnabled(false);
}

void UIBattleReport::SetButtonActive(bool active)
{
    for (const Ref<Button>& button : buttons)
        if (button) button->object().SetActive(active);
}

void UIBattleReport::OnEnterEnd()
{
    if (activateButtonOnEnter) SetButtonActive(true);
}

void UIBattleReport::OnExitEnd()
{
    if (framePivot) framePivot->alpha = 0;
    OnEndPlay();
}

void UIBattleReport::OnClick()
{
    if (isLeaving || !Button::current || !stage) return;
    SetButtonActive(false);
    // The name of the button's object is the action, so renaming an object in the scene breaks its
    // button.
    OnClickRoutine(Button::current->object().name);
}

void UIBattleReport::Leave()
{
    isLeaving = true;
    SetButtonActive(false);
    if (animator) animator->Play("Exit");
}

// The ticket is paid last: a failed check or a failed change of stage costs nothing, turns the
// buttons on again and leaves the notice open.
bool UIBattleReport::PayAndEnter(const StageReference& target)
{
    if (!target.ticket.IsConsumable()) {
        SetButtonActive(true);
        if (const Asset* asset = AssetExtension::ToAssetEntity(target.ticket.model)) asset->PlayNotEnoughNotice();
        return false;
    }
    if (!Stage::Translate(target.context, target.quality, target.idx)) {
        SetButtonActive(true);
        return false;
    }
    if (Asset* asset = AssetExtension::ToAssetEntity(target.ticket.model)) asset->Consume(target.ticket.amount);
    Leave();
    return true;
}

// After a victory the caller passes the next index, after a defeat the previous one: from stage 7
// that is 8 or 6, and from stage 1 after a defeat still 1. Coming from Scenario, the lobby is told
// to open the map.
void UIBattleReport::ReturnToLobby(int lobbyIndex)
{
    if (!Stage::Translate(ContextName::Lobby, StageQuality::Normal, lobbyIndex)) return SetButtonActive(true);
    if (stage->reference->context == ContextName::Scenario) Account::i->SetOpenMapOnEnterLobby(true);
    Leave();
}

// --- victory

void UIVictoryNotice::Initialize(Stage& ended, const std::string& title)
{
    // A reused notice keeps its listeners; adding them again would handle a request twice.
    if (triggerRegistryList.empty()) {
        Listen(Events::RepeatStageRequest, {.confirm = Bind<&UIVictoryNotice::RepeatStage>(this)});
        Listen(Events::SetAutoRepeatStage, {.confirm = Bind<&UIVictoryNotice::UpdateAutoButton>(this)});
    }
    Trigger::i->Register(*this);
    // Set here as well as in the base class, because the helpers below read it before the base
    // runs.
    stage = &ended;
    Advice::isDue = false;
    FindNextStage();
    GetStageReward();
    ShowPlace();
    ShowHeroes();
    repeatStageFeeUI.Initialize(ended.reference);
    nextStageFeeUI.Initialize(nextStage);
    if (autoButtonParticlePrefab && autoButtonLabel && !autoButtonParticle)
        autoButtonParticle = &AddChild(autoButtonLabel->object(), *autoButtonParticlePrefab);
    UpdateAutoButton();
    if (buttonBackground) buttonBackground->SetActive(false);
    // Has to come last: UpdateAutoButton() turns the buttons on when auto-repeat is off, and the
    // base turns them off again for the entrance.
    UIBattleReport::Initialize(ended, title);
}

void UIVictoryNotice::FindNextStage()
{
    const StageReference& won = *stage->reference;
    nextData = nullptr;
    nextStage = nullptr;
    if (const SpotData* spot = MenuTable::i ? MenuTable::i->FindSpot(won.context, won.quality, won.idx) : nullptr)
        nextData = spot->NextSpot();
    if (nextData) {
        nextStage = StageExtension::ToStageModel(nextData->context, nextData->quality, nextData->idx);
        if (nextStageButtonLabel && nextData->context == ContextName::Scenario)
            nextStageButtonLabel->text =
                FormatText(Translation::Get("GameResultNotice_NextStage_FORMAT"), nextData->idx);
        else if (nextStageButtonLabel && nextData->context == ContextName::Lobby)
            nextStageButtonLabel->text = Translation::Get("GameResultNotice_Ending");
    }
    if (nextStage || !nextStageButton) return;
    nextStageButton->SetEnabled(false);
    for (Widget* widget : nextStageButton->object().GetAllBelow<Widget>(true)) widget->SetEnabled(false);
}

// The rolls are independent: what comes up again is added up.
void UIVictoryNotice::GetStageReward()
{
    const ClearBonusChestReference* chest = stage->clearBonusModel;
    // No more rolls than there are slots, so that each reward finds a place: with 3 slots and a
    // setting of 5, there are 3 rolls.
    const int rolls = std::min(static_cast<int>(clearBonusUI.size()), BattleSettings::i->stageClearRewardCount);
    std::vector<AssetReward> rewards;
    for (int i = 0; chest && i < rolls; ++i) {
        const AssetRangeReward* rolled = chest->table.Throw();
        if (!rolled) continue;
        const int amount =
            DiceRoller::RandomInt(static_cast<int>(rolled->amount_from), static_cast<int>(rolled->amount_to));
        // Paid at once, before the chest opens; the animation just shows what the player already
        // owns.
        if (Asset* asset = AssetExtension::ToAssetEntity(rolled->model)) asset->Add(amount);
        const auto same = std::ranges::find(rewards, rolled->model, &AssetReward::model);
        // Rolls of 30 A, 2 B and 50 A give two entries, 80 A and 2 B, and the third slot stays
        // hidden.
        same == rewards.end() ? rewards.push_back({rolled->model, amount}) : void(same->amount += amount);
    }
    for (std::size_t i = 0; i < clearBonusUI.size(); ++i) {
        if (clearBonusUI[i].widget) clearBonusUI[i].widget->object().SetActive(i < rewards.size());
        if (i < rewards.size()) clearBonusUI[i].Initialize(rewards[i]);
    }
    if (clearBonusGrid) clearBonusGrid->Reposition();
}

// Goes by the enemy decks of the phases, so it has to run while these still exist. With several
// bosses, the first in phase and slot order wins.
static const Unit* FindBoss(const Stage& stage)
{
    for (const auto& phase : stage.phaseList)
        if (phase->enemy.combatant)
            for (const Unit* foe : phase->enemy.combatant->slot.units())
                if (foe->attribute.rank() == UnitRankName::Boss) return foe;
    return nullptr;
}

void UIVictoryNotice::ShowPlace()
{
    const Unit* boss = FindBoss(*stage);
    if (placeLabel) {
        placeLabel->text = stage->reference->GetLocationName();
        if (boss)
            placeLabel->text +=
                " · " + Translation::Get("Battle_BossBeaten", Translation::Get(boss->translation().title));
    }
    if (bossSign) bossSign->SetActive(boss);
    if (!boss || !bossPicture) return;
    bossPicture->atlas = boss->icon().atlas;
    bossPicture->sprite = boss->icon().small;
}

void UIVictoryNotice::ShowHeroes()
{
    const Deck* deck = Account::i->currentScenarioDeck();
    const std::vector<Unit*> heroes = deck ? deck->slot.units() : std::vector<Unit*>();
    for (std::size_t i = 0; i < actorFrames.size(); ++i) {
        actorFrames[i]->SetActive(i < heroes.size());
        if (i < heroes.size()) ShowActor(*actorFrames[i], heroes[i]->icon().fullshot);
    }
    // Without frames, Cheer() must not start: it takes a remainder by their number.
    if (actorFrames.empty()) return;
    if (auto* row = actorFrames.front()->GetAbove<Grid>()) row->Reposition();
    StartRoutine(Cheer());
}

// One after the other, and again.
Routine UIVictoryNotice::Cheer()
{
    static constexpr float pause = 0.35f; // seconds
    // Hidden frames take their turn, too: with 5 frames and 3 heroes, turns 0 to 2 play and turns
    // 3 and 4 pass without a move. The loop has no end of its own.
    for (std::size_t turn = 0;; ++turn) {
        co_await Seconds(pause);
        SceneObject& frame = *actorFrames[turn % actorFrames.size()];
        if (auto* hero = frame.isActive() ? frame.GetBelow<Animator>() : nullptr) hero->Play("Enter");
    }
}

void UIVictoryNotice::OpenChest()
{
    // Shows the question once: the mark goes back to 0 as soon as the panel is opened. The chest
    // plays either way.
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
    if (!Account::i->isAutoRepeatStage()) return SetButtonActive(true);
    // In auto-repeat the other buttons aren't turned on. This one has to be, because RepeatStage()
    // refuses to run while it is inactive.
    if (repeatButton) repeatButton->object().SetActive(true);
    StartRoutine(RepeatStageRoutine(UISettings::i->repeatStageDelay));
}

void UIVictoryNotice::GoRate()
{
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
    const bool isOn = Account::i->isAutoRepeatStage();
    if (autoButtonLabel) autoButtonLabel->text = Translation::Get(isOn ? "Common_On" : "Common_Off");
    if (autoButtonParticle) autoButtonParticle->SetActive(isOn);
    // With auto-repeat off, the player has to choose and needs the buttons. During the exit they
    // stay off, so no second choice can be made.
    if (!isOn && !isLeaving) SetButtonActive(true);
}

void UIVictoryNotice::OnClick_RepeatStageButton()
{
    if (repeatStageConfirmUIData) repeatStageConfirmUIData->Open();
}

void UIVictoryNotice::RepeatStage()
{
    // Requests may come before the buttons are on, or during the exit; both are dropped. The
    // buttons go off before the choice is carried out, so a click can't start another one
    // meanwhile.
    if (isLeaving || !repeatButton || !repeatButton->isActive()) return;
    SetButtonActive(false);
    OnClickRoutine("RepeatStage");
}

Routine UIVictoryNotice::RepeatStageRoutine(float delay)
{
    // If the ticket can't be paid, auto-repeat ends here, before the wait.
    if (!stage->reference->ticket.IsConsumable()) {
        Account::i->SetAutoRepeatStage(false);
        co_return;
    }
    co_await Seconds(delay);
    while (UI::i && UI::i->object().GetBelow<UIRepeatStageConfirm>()) co_await NextFrame();
    // Checked again, because during the wait the player may have switched auto-repeat off or spent
    // the ticket.
    if (stage && Account::i->isAutoRepeatStage() && stage->reference->ticket.IsConsumable()) RepeatStage();
}

void UIVictoryNotice::OnClickRoutine(const std::string& actionName)
{
    // Any choice ends auto-repeat. A repeat turns it on again after the stage has been entered, so
    // a missing ticket breaks the chain.
    Account::i->SetAutoRepeatStage(false);
    if (actionName == "TownPortal")
        ReturnToLobby(stage->reference->idx + 1);
    else if (actionName == "RepeatStage") {
        if (PayAndEnter(*stage->reference)) Account::i->SetAutoRepeatStage(true);
    } else if (actionName == "NextStage" && nextStage)
        PayAndEnter(*nextStage);
}

void UIVictoryNotice::OnEndPlay()
{
    // Taken off the bus first, so that requests no longer reach a notice that is being closed.
    Trigger::i->Unregister(*this);
    UI::DisposeUI(className);
    Events::VictoryNoticeExit.Tell(stage);
}

// --- defeat

void UIDefeatNotice::Initialize(Stage& ended, const std::string& title)
{
    const StageReference& lost = *ended.reference;
    // One stage back, but not below 1: a loss in stage 5 offers stage 4, a loss in stage 1 offers
    // stage 1 again.
    fallbackStage = StageTable::i->FindReference([&](const StageReference& row) {
        return row.context == lost.context && row.quality == lost.quality && row.idx == std::max(lost.idx - 1, 1);
    });
    if (fallbackStageButtonLabel && fallbackStage)
        fallbackStageButtonLabel->text =
            FormatText(Translation::Get("GameResultNotice_FallbackStage_FORMAT"), fallbackStage->idx);
    retryStageFeeUI.Initialize(&lost);
    fallbackStageFeeUI.Initialize(fallbackStage);
    if (adviceLabel) adviceLabel->text = Advice::Find().text;
    Advice::isDue = true;
    UIBattleReport::Initialize(ended, title);
}

void UIDefeatNotice::OnClickRoutine(const std::string& actionName)
{
    if (actionName == "TownPortal")
        ReturnToLobby(std::max(stage->reference->idx - 1, 1));
    else if (actionName == "Retry")
        PayAndEnter(*stage->reference);
    else if (actionName == "Fallback" && fallbackStage)
        PayAndEnter(*fallbackStage);
}

void UIDefeatNotice::OnEndPlay()
{
    UI::DisposeUI(className);
    Events::DefeatNoticeExit.Tell(stage);
}

// --- the chest and what lies in it

void UIRewardChest::Play()
{
    if (auto* animator = object().Get<Animator>()) animator->Play("Play");
}

void UIClearBonus::Initialize(const AssetReward& rolled)
{
    reward = rolled;
    if (clearBonusIconFrame) {
        SceneObject& frame = clearBonusIconFrame->object();
        // A reused notice still has the old icon in its frame.
        DestroyChildren(frame);
        const auto* panel = frame.GetAbove<Panel>();
        UIAssetDetailButton::Show(frame, reward.model, panel ? panel->depth : 0);
    }
    const Asset* asset = AssetExtension::ToAssetEntity(reward.model);
    if (clearBonusAmountLabel) clearBonusAmountLabel->text = ToText(reward.amount, asset ? asset->format() : "N0");
    // Hidden until OnChestOpen() reveals the reward.
    SetActive(false);
}

void UIClearBonus::SetActive(bool active)
{
    if (clearBonusIconFrame) clearBonusIconFrame->object().SetActive(active);
    if (clearBonusAmountLabel) clearBonusAmountLabel->object().SetActive(active);
}

// --- the questions

void UIRepeatStageConfirm::OnStartSubRoutine()
{
    // Asks about the opposite of the current state, which is what OnClick_YES() will switch to.
    if (descriptionLabel)
        descriptionLabel->text =
            Translation::Get(Account::i->isAutoRepeatStage() ? "RepeatStageConfirm_Stop" : "RepeatStageConfirm_Start");
}

void UIRepeatStageConfirm::OnClick_YES()
{
    const bool isOn = !Account::i->isAutoRepeatStage();
    Account::i->SetAutoRepeatStage(isOn);
    // Asked after the setting is on. If the report isn't ready and drops the request, the end of
    // its chest animation still starts the repeat.
    if (isOn) Events::RepeatStageRequest.Ask();
    OnClick_NO();
}

void UIRepeatStageConfirm::OnClick_NO()
{
    if (repeatStageConfirmUIData) repeatStageConfirmUIData->Close();
}

void UITownPortalConfirm::OnClick_YES()
{
    if (std::exchange(isClicked, true) || !Stage::current()) return;
    Account::i->SetAutoRepeatStage(false);
    const Context* context = Stage::current()->context;
    // Asks for the lobby stage with the same index as the context's current stage, or for 1
    // without a context.
    Events::ContextEnterRequest.Ask(ContextExtension::ToContext(ContextName::Lobby),
                                    context ? context->stageControl.currentStageIdx() : 1, StageQuality::Normal, {});
    OnClick_NO();
}

void UITownPortalConfirm::OnClick_NO()
{
    if (townPortalConfirmUIData) townPortalConfirmUIData->Close();
}
