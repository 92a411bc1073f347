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

// Draws the part of the map around the player's current stage in the background and keeps it in the cache, so that the
// map opens immediately.
static Coroutine KeepLandReady()
{
    // PrepareLand() puts a finished drawing into the cache only when it is called again. The pause is short, so that
    // this happens while the loading mask still covers the lobby.
    constexpr float pause = 0.2f; // seconds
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
    const bool comesHome = Account::i && std::exchange(Account::i->openMapOnEnterLobby, false);
    const bool opensMap = comesHome && !UILobbyGuide::HasNews();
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
    auto* guide = object().GetBelow<UILobbyGuide>(); // its warning also points at the deck's button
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
