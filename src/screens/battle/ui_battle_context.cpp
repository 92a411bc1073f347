/*
 * Runs the buttons around the battlefield and the two timed modes, automatic casting and higher
 * speed. Both modes share the same methods and differ only in their ModeRules and widgets. The
 * countdowns drive them: each value they report goes to ShowTime(), which switches the mode and
 * refreshes its widgets. The way to more time leads from AskForVideo() through a confirmation to
 * ShowVideo(), then RewardVideo(), which extends the countdown, and ShowThanks(), which opens the
 * panel that CloseImage() closes.
 */
#include "screens/battle/ui_battle_context.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/battle_settings.h"
#include "common/platform_services.h"
#include "common/time_controller.h"
#include "common/translation.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "events/events.h"
#include "stages/stage.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_mask.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(UIBattleContext)

struct UIBattleContext::ModeRules {
    TimeCtrlKey countdown;
    const char* placement;     // the purpose of the mode's videos, for the ad provider
    const char* countKey;      // key in Preferences: the number of videos since the last reward of gems
    BusEvent<> event;          // reported when the mode is unlocked, switched on or switched off
    const char* lockedTerm;    // translation term that says how to unlock the mode
    const char *title, *offer; // the question that is asked before a video
    bool (*isUnlocked)();
    bool (*isOn)();
    // Unlike isUnlocked and isOn, this doesn't check Account::i, so the caller must.
    void (*Switch)(bool on);
};

const UIBattleContext::ModeRules UIBattleContext::autoSkillRules{
    .countdown = TimeCtrlKey::AutoSkill,
    .placement = "AddAutoSkillTime",
    .countKey = "addSkillTime",
    .event = Events::OnToggleAutoSkillCast,
    .lockedTerm = "自动技能:通关12关后解锁",
    .title = "Battle_AutoTitle",
    .offer = "Battle_AutoOffer",
    .isUnlocked = [] { return Account::i && Account::i->autoSkillCastSubscriptionSubscribed(); },
    .isOn = [] { return Account::i && Account::i->isAutoSkillCast(); },
    .Switch = [](bool on) { Account::i->ToggleAutoSkillCast(on); },
};
const UIBattleContext::ModeRules UIBattleContext::speedUpRules{
    .countdown = TimeCtrlKey::GameSpeedUp,
    .placement = "addSpeedUpTime",
    .countKey = "AddSpeedUpCount",
    .event = Events::OnToggleBoostBattleSpeed,
    .lockedTerm = "游戏加速:通关12关后解锁",
    .title = "Battle_SpeedTitle",
    .offer = "Battle_SpeedOffer",
    .isUnlocked = [] { return Account::i && Account::i->battleSpeedSubscriptionSubscribed(); },
    .isOn = [] { return Account::i && Account::i->useBoostBattleSpeed(); },
    .Switch = [](bool on) { Account::i->ToggleBoostBattleSpeed(on); },
};

// Each mode counts its own videos. The term shown with the reward in RewardVideo() contains the
// amount 200, so it has to change together with gems.
static constexpr int videosForGems = 5, gems = 200;
// A video adds time to a mode. No more videos are offered while the time of this many videos is left.
static constexpr int mostPortions = 4;

void UIBattleContext::ToggleObject::Toggle(bool value)
{
    for (const Ref<SceneObject>& object : on)
        if (object) object->SetActive(value);
    for (const Ref<SceneObject>& object : off)
        if (object) object->SetActive(!value);
}

// Shows the first `count` children and hides the others.
static void ShowPips(const Ref<SceneObject>& parent, int count)
{
    if (!parent) return;
    // A count above the number of children shows them all, and 0 hides them all.
    for (int i = 0; i < static_cast<int>(parent->Children().size()); ++i) parent->Children()[i]->SetActive(i < count);
}

void UIBattleContext::OnStartSubRoutine()
{
    static constexpr float bagDelay = 3; // seconds
    static constexpr int bannerHeight = -160;

    Listen(Events::SetAutoRepeatStage, {.confirm = Bind<&UIBattleContext::UpdateRepeatStageButton>(this)});
    Listen(Events::UnlockAutoSkillCastDone, {.confirm = Bind<&UIBattleContext::UnlockRefreshAutoSkillCast>(this)});
    Listen(Events::UnlockBattleSpeedDone, {.confirm = Bind<&UIBattleContext::UnlockRefreshBattleSpeed>(this)});

    // The particles must exist before the updates below, which switch them on or off.
    repeatStageButtonParticle = AddParticle(repeatStageButtonObject);
    autoSkillCast.particle = AddParticle(autoSkillCast.button);
    boostBattleSpeed.particle = AddParticle(boostBattleSpeed.button);
    if (lootCounter) lootCounter->SetActive(!Stage::current() || Stage::current()->mode() != StageMode::Siege);
    UpdateRepeatStageButton();
    UpdateMode(autoSkillCast, autoSkillRules);
    UpdateMode(boostBattleSpeed, speedUpRules);
    // Comes after the updates, because they decide which buttons are visible and need a place.
    if (buttonGrid) buttonGrid->Reposition();

    // From here on, the countdowns feed ShowTime() for their mode.
    TimeController::GetCountdown(autoSkillRules.countdown).Subscribe(Bind<&UIBattleContext::autoSkillTimer>(this));
    TimeController::GetCountdown(speedUpRules.countdown).Subscribe(Bind<&UIBattleContext::SpeedUpTimer>(this));

    if (openBagBtn) openBagBtn->SetEnabled(false);
    CallLater(bagDelay, [this] {
        if (openBagBtn) openBagBtn->SetEnabled(true);
        // The screen may have been disabled during the delay. Without the check, the banner would
        // be requested again after OnDisableSubRoutine() has already passed 0.
        if (object().isActive()) PlatformServices::ShowBanner(bannerHeight);
    });
}

void UIBattleContext::OnDisableSubRoutine()
{
    PlatformServices::ShowBanner(0);
}

SceneObject* UIBattleContext::AddParticle(const ToggleObject& button)
{
    // Returns null if the prefab or the button's parent is not set, so users of the result check
    // it.
    return particlePrefab && button.parentObject ? &AddChild(*button.parentObject, *particlePrefab) : nullptr;
}

// --- buttons

void UIBattleContext::OnClick_TownPortalButton()
{
    if (!UIMask::isRunning && townPortalConfirmUIData) townPortalConfirmUIData->Open();
}

void UIBattleContext::OnClick_RepeatStageButton()
{
    Log::Info("重复此关");
    if (!UIMask::isRunning && repeatStageConfirmUIData) repeatStageConfirmUIData->Open();
}

void UIBattleContext::OnClick_AutoSkillCastButton1()
{
    UIDefaultNotice::Play({Translation::Get(autoSkillRules.lockedTerm)});
}

void UIBattleContext::OnClick_BoostBattleSpeedButton1()
{
    UIDefaultNotice::Play({Translation::Get(speedUpRules.lockedTerm)});
}

void UIBattleContext::CloseImage()
{
    // Both panels share this handler; the one that contains the pressed button is the one to
    // close.
    for (const TimedMode* mode : {&autoSkillCast, &boostBattleSpeed})
        if (mode->image && Button::current && Button::current->object().isBelow(*mode->image))
            mode->image->SetActive(false);
}

void UIBattleContext::AddAutoSkillTimer()
{
    AskForVideo(autoSkillCast, autoSkillRules);
}

void UIBattleContext::AddSpeedUpTimer()
{
    AskForVideo(boostBattleSpeed, speedUpRules);
}

// --- timed modes

void UIBattleContext::UpdateRepeatStageButton()
{
    const bool isOn = Account::i && Account::i->isAutoRepeatStage;
    repeatStageButtonObject.Toggle(isOn);
    if (repeatStageButtonParticle) repeatStageButtonParticle->SetActive(isOn);
}

void UIBattleContext::UpdateMode(TimedMode& mode, const ModeRules& rules)
{
    const bool isUnlocked = rules.isUnlocked();
    if (mode.button.parentObject) mode.button.parentObject->SetActive(isUnlocked);
    if (mode.locked) mode.locked->SetActive(!isUnlocked);
    // While the mode is locked, its button is hidden, so the on and off objects and the particle
    // are left as they are.
    if (!isUnlocked) return;
    mode.button.Toggle(rules.isOn());
    if (mode.particle) mode.particle->SetActive(rules.isOn());
}

void UIBattleContext::Unlock(TimedMode& mode, const ModeRules& rules)
{
    UpdateMode(mode, rules);
    // Reported after the update, so that listeners find the widgets already in their new state.
    rules.event.Report();
    if (buttonGrid) buttonGrid->Reposition();
}

// Returns how many seconds the player gains on this countdown by watching a video ad.
static int PortionOf(TimeCtrlKey countdown)
{
    // ShowTime() divides by this, so it must not be 0.
    return std::max(TimeController::GetCountdownDefaultValue(countdown), 1);
}

static bool isFull(TimeCtrlKey countdown, int seconds)
{
    // With a portion of 600 seconds, 2400 seconds is full, while 2399 still allows another video.
    return seconds >= mostPortions * PortionOf(countdown);
}

// Shows the time left, and switches the mode on or off: it is on exactly while time is left.
void UIBattleContext::ShowTime(TimedMode& mode, const ModeRules& rules, int seconds)
{
    if (mode.timeText) mode.timeText->text = TimeController::GetCountdownStr(seconds);
    // Read before the switch, so that the event is reported only when the state really changes and
    // not for every value of the countdown.
    const bool wasOn = rules.isOn();
    if (Account::i) rules.Switch(seconds > 0);
    UpdateMode(mode, rules);
    if (rules.isOn() != wasOn) rules.event.Report();

    const int portion = PortionOf(rules.countdown);
    // Rounds up, so that a portion already begun still counts: with 600 seconds each, 601 seconds
    // show 2 pips, 600 show 1 and 0 show none.
    ShowPips(mode.energy, (seconds + portion - 1) / portion);
    if (mode.addButton) mode.addButton->SetEnabled(!isFull(rules.countdown, seconds));
}

void UIBattleContext::AskForVideo(TimedMode& mode, const ModeRules& rules)
{
    if (mode.isVideoRunning) return;
    // Checked here as well as in ShowTime(), because a template without addButton has nothing to
    // disable.
    if (isFull(rules.countdown, TimeController::GetCountdown(rules.countdown).Value()))
        return UIDefaultNotice::Play({Translation::Get("Battle_TimeFull")});
    // The offer names the gain in whole minutes, so 600 seconds become 10 and a remainder is
    // dropped. The video starts only from the callback for the player's consent.
    UIDefaultConfirm::Ask(
        Translation::Get(rules.title),
        Translation::Get(rules.offer, PortionOf(rules.countdown) / 60, BattleSettings::i->boostModeTimescale),
        {this, [this, &mode, &rules] { ShowVideo(mode, rules); }});
}

void UIBattleContext::ShowVideo(TimedMode& mode, const ModeRules& rules)
{
    // Blocks further questions for this mode until onClosed clears it; the other mode has its own
    // flag.
    mode.isVideoRunning = true;
    // TimeController owns the callback, so the reward comes even if the player has left the battle.
    PlatformServices::ShowVideo({.placement = rules.placement,
                                 .onWatched = {TimeController::instance,
                                               [self = Ref<UIBattleContext>(this), &mode, &rules] {
                                                   // This needs no screen: RewardVideo() is static and
                                                   // the rules are static objects. The mode is a member
                                                   // of the screen, so it may be touched only after
                                                   // self has been checked.
                                                   const int count = RewardVideo(rules);
                                                   if (self) self->ShowThanks(mode, count);
                                               }},
                                 .onClosed = {this, [&mode] { mode.isVideoRunning = false; }}});
}

int UIBattleContext::RewardVideo(const ModeRules& rules)
{
    // The stored count stays between 0 and 4. The fifth video makes it 5, which pays the gems and
    // starts again at 0, so ShowThanks() then shows no pips.
    int count = Preferences::Int(rules.countKey) + 1;
    TimeController::AddCountdown(rules.countdown, TimeController::GetCountdownDefaultValue(rules.countdown));
    if (count >= videosForGems) {
        count = 0;
        if (Asset* asset = AssetExtension::ToAssetEntity(Asset::gems)) asset->Add(gems);
        UIDefaultNotice::Play({Translation::Get("恭喜获得200钻石")});
    }
    // Saved after the possible reset, so that the next video counts from 0 once gems were paid.
    Preferences::SetInt(rules.countKey, count);
    return count;
}

void UIBattleContext::ShowThanks(const TimedMode& mode, int count)
{
    if (mode.image) mode.image->SetActive(true);
    ShowPips(mode.count, count);
}
