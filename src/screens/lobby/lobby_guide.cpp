#include "screens/lobby/lobby_guide.h"

#include "account/until_achieved.h"
#include "common/translation.h"
#include "engine/preferences.h"
#include "engine/widgets/tween.h"
#include "events/events.h"
#include "items/item_table.h"
#include "screens/lobby/ui_lobby_context.h"
#include "screens/parts/ui_unit_icon.h"
#include "shop/chest.h"
#include "shop/message.h"
#include "stages/advice.h"
#include "ui/menu_button.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(UILobbyGuide)
DEFINE_CLASS(GuideFinger)

static constexpr const char *firstNight = "FirstMorning", *growthShown = "Guide_GrowthShown";

bool UILobbyGuide::isGrowthDue()
{
    if (!UntilAchieved::isAchieved(firstNight) || Preferences::Int(growthShown)) return false;
    const bool hasGrown = UnitTable::i->InstanceExists([](const Unit& unit) {
        return unit.attribute.faction() == UnitFactionName::Player &&
               unit.attribute.category() == UnitCategoryName::Combatant && unit.level() > 1;
    });
    return !hasGrown && Advice::FindHeroToLevel();
}

void UILobbyGuide::OnStartSubRoutine()
{
    Listen(Events::WindowOpen, {.confirm = Bind<&UILobbyGuide::OnWindowOpen>(this)});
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

void UILobbyGuide::ShowNext()
{
    shown = nullptr;
    content->SetActive(false);
    if (!isCityNamed) return;
    if (UILobbyContext::IsScenarioDeckEmpty()) {
        Show("Deck", Translation::Get("Error_EmptyDeck"));
        return;
    }
    if (!UntilAchieved::isAchieved(firstNight)) return;
    if (Advice::isDue) {
        const Advice advice = Advice::Find();
        if (Show(advice.menu, advice.text)) return;
        Advice::isDue = false;
    }
    if (isGrowthDue() && Show("Deck", Translation::Get("Guide_Growth"))) return;
    for (const Ref<MenuData>& door : MenuTable::i->menuDataList) {
        if (isEmpty(door->name)) continue;
        const std::string term = "Guide_" + door->name;
        const Menu* menu = door->control();
        if (menu && !menu->snapshot->state && Translation::Exists(term) && Show(door->name, Translation::Get(term)))
            return;
    }
}

// Points at the menu's button and shows the text. Returns false if the menu is locked or its button isn't visible.
bool UILobbyGuide::Show(const std::string& menu, const std::string& text)
{
    const auto button = std::ranges::find_if(MenuButton::menuButtonList, [&](const MenuButton* each) {
        return each->menuData && each->menuData->name == menu && each->menuData->prefab && each->object().isActive();
    });
    if (button == MenuButton::menuButtonList.end()) return false;
    Menu* door = (*button)->menuData->control();
    if (!door || !door->isUnlocked()) return false;
    shown = door;
    line->text = text;
    content->SetActive(true);
    if (auto* entrance = content->GetBelow<TweenScale>()) {
        entrance->ToBeginning();
        entrance->PlayForward();
    }
    pointer->SetWorldPosition((*button)->object().WorldPosition());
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

static void MarkAsKnown(Menu& door)
{
    if (door.snapshot->state) return;
    door.SetState(true);
    door.SetDirty();
}

void UILobbyGuide::OnWindowOpen()
{
    for (const Ref<MenuData>& door : MenuTable::i->menuDataList)
        if (Menu* menu = door->control(); menu && menu->isActivated()) MarkAsKnown(*menu);
    if (!shown || !shown->isActivated()) return;
    if (!UILobbyContext::IsScenarioDeckEmpty()) {
        const Advice advice = Advice::isDue ? Advice::Find() : Advice{};
        if (Menu* tab = MenuTable::FindMenu(advice.tab)) tab->Open(false);
        if (shown->name() == "Deck") isLeading = !Advice::isDue || advice.kind == AdviceKind::Level;
    }
    Dismiss();
}

void UILobbyGuide::OnTap()
{
    if (Advice::isDue && shown && !UILobbyContext::IsScenarioDeckEmpty())
        shown->Open(true);
    else
        Dismiss();
}

void UILobbyGuide::Dismiss()
{
    if (!shown) return;
    if (UILobbyContext::IsScenarioDeckEmpty()) return content->SetActive(false); // hidden until the next window closes
    if (Advice::isDue)
        Advice::isDue = false;
    else if (shown->name() == "Deck")
        Preferences::SetInt(growthShown, 1);
    else
        MarkAsKnown(*shown);
    ShowNext();
}

bool UILobbyGuide::SayAgain()
{
    ShowNext();
    return content->isActive();
}

void GuideFinger::OnStartSubRoutine()
{
    if (leadsOn) return;
    const auto rest = [this] {
        UILobbyGuide::isLeading = false;
        object().SetActive(false);
    };
    Listen(Events::UnitLevelUpDone, {.confirm = {this, rest}});
}

void GuideFinger::OnEnableSubRoutine()
{
    const bool isGrowthDue = UILobbyGuide::isGrowthDue();
    const Advice advice = Advice::isDue && UntilAchieved::isAchieved(firstNight) ? Advice::Find() : Advice{};
    if (findsHero && !Advice::FindHeroToLevel()) return object().SetActive(false);
    const bool isHomeDue = isGrowthDue || !advice.menu.empty();
    object().SetActive(leadsOn     ? !isHomeDue
                       : leadsHome ? isHomeDue
                                   : isGrowthDue || UILobbyGuide::isLeading || advice.kind == AdviceKind::Level);
}

void GuideFinger::OnUpdate()
{
    static constexpr Vector3 belowIcon{0, -142, 0};
    const Unit* pupil = findsHero ? Advice::FindHeroToLevel() : nullptr;
    if (!pupil) return;
    for (const UIUnitIcon* icon : object().Parent()->GetAllBelow<UIUnitIcon>())
        if (icon->unit == pupil) return object().SetWorldPosition(icon->object().ToWorld(belowIcon));
}
