/*
 * Implements what the notices after a battle share: opening, showing fees and lost chests, and
 * leaving. Open() clears other screens and initializes the report, which plays "Enter" with its
 * buttons hidden. A tap passes the button's name to the subclass, which can call PayAndEnter() or
 * ReturnToLobby(); both change the stage first and then play "Exit". When that animation ends,
 * OnExitEnd() hands over to the subclass. isLeaving marks the time from leaving on and blocks
 * further taps.
 */
#include "screens/battle/ui_battle_report.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/audio.h"
#include "common/translation.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/sounds.h"
#include "screens/parts/deal.h"
#include "screens/parts/follow_assets.h"
#include "screens/parts/ui_asset_icon.h"
#include "stages/stage.h"
#include "ui/ui.h"
#include "ui/ui_overlays.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(UIBattleReport)

std::vector<SceneObject*> UIBattleReport::OpenScreens()
{
    using enum UIDivisionCategory;
    // The screens are collected before any is destroyed, so that Open() doesn't walk goList while
    // closing them.
    std::vector<SceneObject*> open;
    if (!UI::i) return open;
    for (const Ref<SceneObject>& screen : UI::i->goList) {
        const auto* division = screen && !screen->isDying() ? screen->Get<UIDivision>() : nullptr;
        if (division &&
            (division->category() == UIWindow || division->category() == UIPopup || division->category() == UIConfirm))
            open.push_back(screen);
    }
    return open;
}

void UIBattleReport::Open(const char* notice, Stage& stage, const std::string& title)
{
    if (!UI::i) return;
    for (SceneObject* screen : OpenScreens()) Destroy(*screen);
    SceneObject* opened = UI::OpenUI("Notices", notice);
    if (auto* report = opened ? opened->GetBelow<UIBattleReport>() : nullptr) report->Initialize(stage, title);
    if (UICoreWarningOverlay::i) Destroy(UICoreWarningOverlay::i->object());
}

void UIBattleReport::Initialize(Stage& ended, const std::string& title)
{
    // The stage and isLeaving must be set before the Show methods: ShowLostChests() reads the
    // stage unchecked, and ShowTickets() does nothing while isLeaving is true.
    stage = &ended;
    isLeaving = false;
    ShowTickets();
    ShowLostChests();
    if (titleLabel) titleLabel->text = title;
    if (framePivot) framePivot->alpha = 0;
    if (animator) animator->Play("Enter");
    SetButtonActive(false);
}

void UIBattleReport::OnStartSubRoutine()
{
    FollowAssets(*this, Bind<&UIBattleReport::ShowTickets>(this));
}

void UIBattleReport::ShowTickets()
{
    if (isLeaving) return; // the player has already paid
    // Until Initialize() has set a stage, there are no fees to show and the hint stays hidden.
    const bool canPay = !stage || ShowFees();
    if (noTicketInfo) noTicketInfo->SetActive(!canPay);
}

void UIBattleReport::LayOutExtras(SceneObject& changed)
{
    if (auto* row = changed.GetAbove<Grid>()) row->Reposition();
}

void UIBattleReport::ShowLostChests()
{
    if (lostChests) {
        lostChests->SetActive(stage->lostChests > 0);
        LayOutExtras(*lostChests);
    }
    if (lostChestsLabel) lostChestsLabel->text = Translation::Get("Battle_LostChests", stage->lostChests);
}

void UIBattleReport::OnClick_MoreTicketsButton()
{
    if (stage) UIAssetDetailButton::Open(stage->reference->ticket.model);
}

void UIBattleReport::OnEnableSubRoutine()
{
    if (framePivot) framePivot->alpha = 0;
    SetButtonActive(false);
    if (auto* sound = object().Get<EnableSound>()) {
        sound->SetEnabled(true);
        // The playlist starts only if the object has an EnableSound.
        Audio::PlayPlaylist(music, true);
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

void UIBattleReport::RemoveButton(const std::string& name)
{
    const auto way =
        std::ranges::find_if(buttons, [&](const Ref<Button>& button) { return button->object().name == name; });
    if (way == buttons.end()) return;
    (*way)->object().SetActive(false);
    // Measured before the erase, because the button to remove may be the first one, from which the
    // step is taken.
    const float place = (*way)->object().position.x;
    // Of three buttons, the first is one step away from the centre.
    const float halfStep = std::abs(buttons.front()->object().position.x) / 2;
    // Once erased, the button can't be shown again by SetButtonActive().
    buttons.erase(way);
    for (const Ref<Button>& button : buttons) {
        float& x = button->object().position.x;
        // With buttons at -200, 0 and 200, the half step is 100. Removing any of them leaves the
        // other two at -100 and 100.
        x += x < place ? halfStep : -halfStep;
    }
}

void UIBattleReport::OnEnterEnd()
{
    // If the flag is off, the buttons stay hidden until a subclass calls SetButtonActive().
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
    OnClickRoutine(Button::current->object().name);
}

void UIBattleReport::Leave()
{
    isLeaving = true;
    if (animator) animator->Play("Exit");
}

bool UIBattleReport::PayAndEnter(const StageReference& target, int stageIndex)
{
    if (!RequireDeal({.fees = {target.ticket}})) return false;
    // Comes before the payment, so that a refused change of stage costs no ticket.
    if (!Stage::Translate(target.context, target.quality, stageIndex)) return false;
    // Must precede Consume(): it sets isLeaving, so that ShowTickets() ignores the spent ticket
    // instead of showing that the player can't pay.
    Leave();
    RequirementExtension::Consume(target.ticket);
    return true;
}

void UIBattleReport::ReturnToLobby(int lobbyIndex)
{
    // If the change is refused, the notice stays open and its buttons still work.
    if (!Stage::Translate(ContextName::Lobby, StageQuality::Normal, lobbyIndex)) return;
    Account::i->SetOpenMapOnEnterLobby(true);
    Leave();
}
