/*
 * Fills the account's window from Account::i and runs the popups for names and coupons. To change
 * a name, the window first checks whether a change is possible now and opens the popup, which
 * sends the name through Events::CheckValidNickname. Events::ChangeNicknameDone then closes the
 * popup and refreshes the window. A free name is sent directly; any other is sent after a video,
 * which also starts the countdown that the window's button shows. Coupons take a similar path
 * through Events::ApplyCoupon, but their popup stays open for more codes.
 */
#include "screens/lobby/ui_account_window.h"

#include "account/account.h"
#include "common/app_preferences.h"
#include "common/platform_services.h"
#include "common/player_name.h"
#include "common/rank_colors.h"
#include "common/time_controller.h"
#include "common/translation.h"
#include "engine/game_time.h"
#include "engine/input.h"
#include "engine/preferences.h"
#include "engine/utf8.h"
#include "engine/widgets/button.h"
#include "events/events.h"
#include "screens/lobby/account_notices.h"
#include "screens/parts/battle_score.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"

#include <cctype>

DEFINE_CLASS(UIAccountWindow)
DEFINE_CLASS(UIAccountLevelCounter)
DEFINE_CLASS(UICreateNicknamePopup)
DEFINE_CLASS(UICouponPopup)

void UIAccountWindow::OnStartSubRoutine()
{
    Listen(Events::ChangeNicknameDone, {.confirm = Bind<&UIAccountWindow::Refresh>(this)});
    if (renameButton)
        TimeController::GetCountdown(TimeCtrlKey::NickNameCd)
            .Subscribe(Bind<&UIAccountWindow::ShowNicknameCountdown>(this));
}

void UIAccountWindow::OnEnableSubRoutine()
{
    Refresh();
    if (debugButtonContainer) debugButtonContainer->SetActive(AppPreferences::debugMode());
}

void UIAccountWindow::Refresh()
{
    const Account& account = *Account::i;
    nickname->text = account.nickname();
    accountID->object().SetActive(!Account::localUserID.empty());
    accountID->text = Account::localUserID;
    ShowLevel();
    ShowPower();
    ShowFaction();
    maxScenarioStage->text = account.GetScenarioMaxStageText();
    const std::pair<const Ref<Label>&, int> counters[] = {
        {itemPurchaseCount, account.itemPurchaseCount()}, {itemCraftCount, account.itemCraftCount()},
        {itemSalvageCount, account.itemSalvageCount()},   {unitSummonCount, account.unitSummonCount()},
        {unitCraftCount, account.unitCraftCount()},       {unitSalvageCount, account.unitSalvageCount()}};
    for (const auto& [label, count] : counters) label->text = ToText(count, "N0");
}

void UIAccountWindow::ShowFaction()
{
    const UnitFaction* faction = Account::i->faction();
    // Without a faction, the labels below keep their text.
    if (!faction) return;
    coreHealth->text = ToText(Account::i->GetCoreHealth(), "N0");
    // The factors are fractions: 1.2 is shown as 120%.
    goldFactor->text = ToText(faction->goldRewardFactor.value() * 100, "F0") + "%";
    chestChanceFactor->text = ToText(faction->chestChance.value() * 100, "F0") + "%";
    energyBase->text = ToText(faction->sharedEnergyMax.value(), "F0");
    energyRegeneration->text = ToText(faction->sharedEnergyRestorationCalculatedValue(), "F2");
}

void UIAccountWindow::ShowLevel()
{
    const Account& account = *Account::i;
    level->text = ToText(account.accountLevel());
    const bool isMax = account.isMaxLevel();
    const std::int64_t current = account.GetCurrentExp(), required = account.GetRequireExp();
    // At the highest level the bar is simply full, and the division is skipped. Below it, 250 of
    // 1000 points fill a quarter of the bar, with the text "250/1,000".
    expBar->SetValue(isMax ? 1 : static_cast<float>(current) / static_cast<float>(required));
    experience->text = isMax ? "MAX" : FormatText("{0:N0}/{1:N0}", current, required);
    const AccountLevelGain gain(1);
    nextLevel->text = isMax ? Translation::Get("Account_LastLevel") : gain.coreHealth + "\n" + gain.energyRestoration;
}

void UIAccountWindow::ShowPower()
{
    // Without a deck for the scenario, the power is shown as 0.
    const Deck* deck = Account::i->currentScenarioDeck();
    const float score = deck ? SubmitBattleScore(*deck) : 0;
    battleScore->text = ToText(score, "N0");
}

// --- changing the player's name

static bool isNextNameFree()
{
    // The preference belongs to the device, so another account may have set it.
    return !Preferences::Has(AppPreferences::NamedTag) ||
           !Account::i->stringData.ContainsKey(Account::KEY_STRING_NICKNAME);
}

// Returns whether the player may change their name now. Only names that cost a video have to wait for the countdown.
static bool CanRename(int countdown)
{
    // The countdown is in seconds, and anything below 1 means that the wait is over. A free name
    // passes even with an hour left.
    return countdown < 1 || isNextNameFree();
}

// Called by the countdown that OnStartSubRoutine subscribes to. It uses the same rule as the tap,
// so the button's look and its effect agree.
void UIAccountWindow::ShowNicknameCountdown(int seconds)
{
    const bool canRename = CanRename(seconds);
    renameButton->text = canRename ? Translation::Get("Account_Rename") : TimeController::GetCountdownStr(seconds);
    if (auto* button = renameButton->object().GetAbove<Button>())
        button->SetNormalSprite(canRename ? "UI_Control_Button_Blue" : UI::SPRITE_FORMAT_BUTTON_OFF);
}

void UIAccountWindow::OnClick_ChangeNickname()
{
    // Checked again here, because during the countdown the button only looks switched off and can
    // still be tapped.
    if (CanRename(TimeController::GetCountdown(TimeCtrlKey::NickNameCd).Value()))
        UI::OpenUI("Popups", UICreateNicknamePopup::className);
}

void UICreateNicknamePopup::OnStartSubRoutine()
{
    Listen(Events::ChangeNicknameDone, {.confirm = Bind<&UICreateNicknamePopup::Cancel>(this)});
    // The answer may come later than the player's first tap. Until then rankUserName is empty, and
    // OnConfirm suggests nothing.
    PlatformServices::AskRankUserName({this, [this](std::string name) { rankUserName = std::move(name); }});
    label->onChange.Add(Bind<&UICreateNicknamePopup::ShowLength>(this));
    label->SetValue(Account::i->nickname());
    label->Focus();
}

// Checks in each frame which button fits, because the ranking may refuse the player's last name at any time, which
// makes the next one free.
void UICreateNicknamePopup::OnUpdate()
{
    const bool isFree = isNextNameFree();
    firstButton->SetActive(isFree);
    button->SetActive(!isFree);
}

// Returns whether the player already has this name. If so, the popup just closes, without using up the free name or a
// video.
static bool isNameOfPlayer(const std::string& name)
{
    // Both names are converted first, so a difference that ToPlayerName removes doesn't count as a
    // new name.
    return ToPlayerName(name) == ToPlayerName(Account::i->nickname());
}

void UICreateNicknamePopup::ShowLength()
{
    // Counts characters and not bytes: "战力" counts as 2, although it takes 6 bytes in UTF-8.
    length->text = Translation::Get("Account_Name_Length_FORMAT", CharacterCount(label->Value()), label->maxLength);
}

// Confirms a free name. With an empty input, the first tap only fills in the name from the
// ranking, and a later tap accepts it.
void UICreateNicknamePopup::OnConfirm()
{
    // After a suggestion at second 20, taps before second 21 do nothing. Without a suggestion,
    // suggestedAt is -1, which puts the limit at 0, so no tap is held back.
    static constexpr double secondsToRead = 1;
    if (label->Value().empty() && !rankUserName.empty()) {
        suggestedAt = GameTime::realNow;
        // The ranking may allow longer names than the input does, so the suggestion is cut to
        // whole characters.
        label->SetValue(std::string(FirstCharacters(rankUserName, static_cast<std::size_t>(label->maxLength))));
        return label->Focus();
    }
    // The second tap of a double tap must not accept a name that the player hasn't read yet.
    if (GameTime::realNow < suggestedAt + secondsToRead) return;
    if (isNameOfPlayer(label->Value())) return Cancel();
    label->Focus(); // the name may be refused
    // The popup stays open until ChangeNicknameDone arrives, so the player can correct a refused
    // name.
    Events::CheckValidNickname.Ask(label->Value());
}

// Checks the name before the video plays, so that nobody watches a video for a name that is then refused.
void UICreateNicknamePopup::VideoConfirm()
{
    // This copy is checked and later sent, so editing the input in the meantime doesn't change
    // which name the video pays for.
    const std::string name = label->Value();
    if (isNameOfPlayer(name)) return Cancel();
    if (!AccountExtension::IsValidNickname(name)) {
        label->Focus();
        // A name can be empty after the conversion although the input isn't. The converted name
        // therefore decides which notice appears.
        const bool isEmpty = ToPlayerName(name).empty();
        return UIDefaultNotice::Play(
            {Translation::Get(isEmpty ? "请输入正确名字" : "Account_Nickname_InvalidNicknameNotice")});
    }
    // The countdown starts only once the video has been watched. Breaking off the video costs the
    // player no waiting time.
    const auto change = [name] {
        TimeController::StartCountdown(TimeCtrlKey::NickNameCd);
        Events::CheckValidNickname.Ask(name);
    };
    // The change is tied to the account and needs only the copied name, so it doesn't depend on
    // the popup. Setting the focus uses the popup's input and is tied to the popup.
    PlatformServices::ShowVideo(
        {.placement = "ChangeName", .onWatched = {Account::i, change}, .onClosed = {this, [this] { label->Focus(); }}});
}

void UICreateNicknamePopup::Submit()
{
    // Goes through the button, so Enter takes the same path as a tap. OnUpdate keeps just one of
    // the two visible.
    Input::Tap(firstButton->isActive() ? *firstButton : *button);
}

void UICreateNicknamePopup::Cancel()
{
    Destroy(object());
}

// --- coupons

void UIAccountWindow::OnClick_Coupon()
{
    UI::OpenUI("Popups", UICouponPopup::className);
}

void UICouponPopup::OnStartSubRoutine()
{
    // The input is cleared only on success, so a mistyped code stays there to be corrected.
    Listen(Events::ApplyCouponSuccess, {.confirm = Bind<&UICouponPopup::ClearInput>(this)});
    label->Focus();
}

void UICouponPopup::OnConfirm()
{
    label->Focus(); // for the next code
    // " ab 12c" becomes "AB12C". The letters are read as unsigned char below because isspace is
    // undefined for negative values, which bytes of non-English text can have.
    std::string code = ToUpper(label->Value());
    // Players often paste spaces together with the code.
    std::erase_if(code, [](unsigned char letter) { return std::isspace(letter); });
    Events::ApplyCoupon.Ask(code);
}

void UICouponPopup::CloseUI()
{
    Destroy(object());
}

// --- the badge with the account's level

std::string UIAccountLevelCounter::labelText() const
{
    return ToText(Account::i->accountLevel());
}

void UIAccountLevelCounter::RefreshRoutine()
{
    if (icon) icon->sprite = ColorExtensionMethods::ToAccountLevelSpriteName(Account::i->accountLevel());
}

// --- development builds

void UIAccountWindow::OnClick_AddButton()
{
    Account::i->AddAccountExp(value);
    // The window doesn't listen for gains in experience, so it has to refresh itself.
    Refresh();
}

// Unlocks the whole map and makes its last stage the current one.
void UIAccountWindow::OnClick_StageButton()
{
    // Spots of every context are unlocked, but only those of the scenario can become the current
    // stage. The last one in the list's order wins.
    const SpotData* last = nullptr;
    for (const auto& spot : MenuTable::i->spotDataList) {
        spot->Unlock();
        if (spot->context == ContextName::Scenario) last = spot;
    }
    if (Context* scenario = ContextExtension::ToContext(ContextName::Scenario); scenario && last)
        scenario->stageControl.SetCurrentStage(last->quality, last->idx);
    Refresh();
}

// Creates a unit for each of the player's rows in the table. None and All are skipped, since they
// don't name the rarity of a single unit.
void UIAccountWindow::OnClick_AddUnitButton()
{
    for (const UnitReference* row : UnitTable::i->referenceList())
        if (row->attribute.faction() == UnitFactionName::Player && row->attribute.rarity() != Rarity::None &&
            row->attribute.rarity() != Rarity::All)
            Unit::Create(true, UnitFactionName::Player, row->model, row->star, 1);
}
