#include "screens/lobby/lobby_guide.h"

#include "account/until_achieved.h"
#include "common/translation.h"
#include "engine/widgets/tween.h"
#include "events/events.h"
#include "items/item_table.h"
#include "screens/lobby/ui_lobby_context.h"
#include "screens/parts/ui_unit_icon.h"
#include "shop/chest.h"
#include "shop/message.h"
#include "units/unit.h"

#include <algorithm>
#include <cmath>
#include <utility>

DEFINE_CLASS(UILobbyGuide)
DEFINE_CLASS(GuideFinger)

// Remembers that the player has found the menu: the guide no longer explains it.
static void MarkAsKnown(Menu& door)
{
    if (door.snapshot->state) return;
    door.SetState(true);
    door.SetDirty();
}

static void MarkOpenMenus()
{
    for (const Ref<MenuData>& door : MenuTable::i->menuDataList)
        if (Menu* menu = door->control(); menu && menu->isActivated()) MarkAsKnown(*menu);
}

void UILobbyGuide::OnStartSubRoutine()
{
    Listen(Events::WindowOpen, {.confirm = {this, MarkOpenMenus}});
    Listen(Events::WindowClose, {.confirm = Bind<&UILobbyGuide::ShowNext>(this)});
}

// Waits until the city's name, which the lobby shows first, has left the screen.
void UILobbyGuide::OnEnableSubRoutine()
{
    static constexpr float delay = 3.4f; // seconds
    isCityNamed = false;
    content->SetActive(false);
    CallLater(delay, [this] {
        isCityNamed = true;
        ShowNext();
    });
}

// Returns whether the menu's window would be empty. The guide doesn't recommend such a menu yet.
static bool isEmpty(const std::string& door)
{
    return (door == "Postbox" && MessageTable::i->instanceList.empty()) ||
           (door == "Bag" && ChestTable::i->instanceList.empty()) ||
           (door == "Inventory" && ItemTable::i->instanceList.empty());
}

// Returns what the guide says next. If that is nothing, the menu's name is empty.
static Advice FindNext()
{
    if (UILobbyContext::IsScenarioDeckEmpty()) return {AdviceKind::None, "Deck", Translation::Get("Error_EmptyDeck")};
    if (!UntilAchieved::isAchieved("FirstMorning")) return {}; // the first night needs no hint
    if (const Advice advice = Advice::Due(); !advice.menu.empty()) return advice;
    for (const Ref<MenuData>& door : MenuTable::i->menuDataList) {
        const std::string term = "Guide_" + door->name;
        const Menu* menu = door->control();
        if (menu && menu->isUnlocked() && !menu->snapshot->state && !isEmpty(door->name) && Translation::Exists(term))
            return {AdviceKind::None, door->name, Translation::Get(term)};
    }
    return {};
}

bool UILobbyGuide::HasNews()
{
    return !FindNext().menu.empty();
}

void UILobbyGuide::ShowNext()
{
    if (isFollowed && shown && shown->menuData->control()->isActivated()) return; // the player still follows the advice
    if (std::exchange(isFollowed, false)) Advice::dismissed.insert(line->text);
    if (shown) shown->childMenuDataList.clear();
    shown = nullptr;
    content->SetActive(false);
    if (!isCityNamed) return;
    const Advice next = FindNext();
    isAdvice = next.kind != AdviceKind::None;
    if (Show(next)) next.OnSaid();
}

// Points at the menu's button and shows the text. The button then also opens the tab. Returns false if there is no such
// button or it isn't visible.
bool UILobbyGuide::Show(const Advice& next)
{
    const auto button = std::ranges::find_if(MenuButton::menuButtonList, [&](const MenuButton* each) {
        return each->menuData && each->menuData->name == next.menu && each->menuData->prefab &&
               each->object().isActive();
    });
    if (button == MenuButton::menuButtonList.end()) return false;
    shown = *button;
    if (const Menu* page = MenuTable::FindMenu(next.tab)) shown->childMenuDataList = {page->data};
    line->text = next.text;
    content->SetActive(true);
    if (auto* entrance = content->GetBelow<TweenScale>()) entrance->PlayFromBeginning();
    pointer->SetWorldPosition(shown->object().WorldPosition());
    // Puts the finger where the screen has room for it: below the buttons of the upper bar, beside the buttons at the
    // left and right edges, and above all other buttons.
    const Vector3 place = pointer->position;
    static constexpr float column = 300, lowerRow = -600, upperBar = 310;
    const float angle = place.y > content->size.y / 2 - upperBar           ? 180
                        : std::abs(place.x) < column || place.y < lowerRow ? 0
                        : place.x < 0                                      ? -90
                                                                           : 90;
    pointer->rotation = Quaternion::FromAngles({0, 0, angle});
    return true;
}

void UILobbyGuide::OnTap()
{
    if (!shown) return;
    if (UILobbyContext::IsScenarioDeckEmpty()) return content->SetActive(false); // hidden until the next window closes
    if (isAdvice) {
        isFollowed = true;
        return shown->OnClick();
    }
    MarkAsKnown(*shown->menuData->control());
    ShowNext();
}

bool UILobbyGuide::SayAgain()
{
    ShowNext();
    return content->isActive();
}

void GuideFinger::OnStartSubRoutine()
{
    Listen(Events::UnitLevelUpDone, {.confirm = {this, [this] { picture->SetActive(false); }}});
    Listen(Events::WindowClose, {.confirm = Bind<&GuideFinger::OnEnableSubRoutine>(this)});
    Listen(Events::DeckFocusDone, {.confirm = Bind<&GuideFinger::OnEnableSubRoutine>(this)});
}

void GuideFinger::OnEnableSubRoutine()
{
    const Advice advice = Advice::Due();
    const bool isHomeDue = !advice.menu.empty();
    picture->SetActive(leadsHome ? isHomeDue
                       : leadsOn ? !isHomeDue && advice.kind != AdviceKind::Earn
                                 : advice.kind == kind);
    if (leadsHome) advice.OnSaid();
}

void GuideFinger::OnUpdate()
{
    static constexpr Vector3 onIcon{0, -96, 0};
    if (!findsHero || !isPointing()) return;
    const Unit* pupil = Advice::FindHero(kind);
    if (!pupil) return picture->SetActive(false); // the player has taken the hero out of the deck
    for (const UIUnitIcon* icon : object().Parent()->GetAllBelow<UIUnitIcon>())
        if (icon->unit == pupil) return object().SetWorldPosition(icon->object().ToWorld(onIcon));
}
