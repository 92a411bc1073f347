#include "screens/lobby/ui_lobby_context.h"

#include "account/account.h"
#include "common/platform_services.h"
#include "events/events.h"
#include "screens/lobby/lobby_guide.h"
#include "screens/lobby/rank_controller.h"
#include "screens/lobby/ui_map_window.h"
#include "screens/parts/battle_score.h"
#include "services/local_platform.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "ui/menu_button.h"
#include "ui/ui_notice.h"

#include <algorithm>

DEFINE_CLASS(UILobbyContext)

bool UILobbyContext::IsScenarioDeckEmpty()
{
    const Deck* deck = Account::i ? Account::i->currentScenarioDeck() : nullptr;
    return !deck || deck->isEmpty();
}

// Has the land around the player's stage drawn in the background, and keeps the drawings, so that the map opens
// immediately.
static Coroutine KeepLandReady()
{
    constexpr float pause = 0.2f; // seconds; the drawings are taken over while the mask still covers the screen
    for (;;) {
        UIMapWindow::PrepareLand();
        co_await Seconds(pause);
    }
}

void UILobbyContext::OnStartSubRoutine()
{
    StartCoroutine(KeepLandReady());
    for (const char* eventName :
         {Events::DeckIncludeUnitDone.name, Events::DeckExcludeUnitDone.name, Events::DeckFocusDone.name})
        Listen(eventName, {.confirm = Bind<&UILobbyContext::RefreshMapWindowButton>(this)});
    LocalPlatform::OpenBoard = Bind<&UILobbyContext::OpenRank>(this);
}

void UILobbyContext::OnEnableSubRoutine()
{
    RefreshMapWindowButton();
    PlatformServices::ShowBanner(MenuButton::BANNER_HEIGHT);
    MenuButton::MenuOpenCount = 0;
    const bool opensMap = Account::i && std::exchange(Account::i->openMapOnEnterLobby, false);
    const bool wasSiege = Stage::previous() && Stage::previous()->mode() == StageMode::Siege;
    const Ref<MenuData>& way = wasSiege ? nestWindowMenuData : mapWindowMenuData;
    Menu* map = opensMap && way ? way->Required() : nullptr;
    if (map && map->isUnlocked()) map->Open(true);
}

void UILobbyContext::RefreshMapWindowButton()
{
    const bool isEmpty = IsScenarioDeckEmpty();
    if (enabledMapWindowButton) enabledMapWindowButton->SetActive(!isEmpty);
    if (disabledMapWindowButton) disabledMapWindowButton->SetActive(isEmpty);
}

void UILobbyContext::EmptyDeckWarning()
{
    if (!IsScenarioDeckEmpty()) return;
    auto* guide = object().GetBelow<UILobbyGuide>(); // also points at the button of the line-up
    if (!guide || !guide->SayAgain()) UIDefaultNotice::Play({"Error_EmptyDeck"});
}

void UILobbyContext::OpenRank()
{
    const SceneObject* canvas = SceneObject::Find("Canvas");
    if (!canvas || canvas->Children().empty()) return;
    SceneObject& board = *canvas->Children().front();
    if (auto* controller = board.Get<RankController>()) controller->BoardMask = RankMask;
    if (RankMask) RankMask->SetActive(true);
    if (const Deck* deck = Account::i ? Account::i->currentScenarioDeck() : nullptr) SubmitBattleScore(*deck);
    board.SetActive(true);
}
