/*
 * Keeps each button in step with its saved menu and turns clicks into opening or closing that
 * menu. Buttons join a shared list when they wake and leave it when they are destroyed, and
 * RefreshAll() walks that list to update those that share an asset. A click must first pass
 * RequireAccess(), which lets it through or shows a notice.
 */
#include "ui/menu_button.h"

#include "common/translation.h"
#include "events/events.h"
#include "ui/ui_notice.h"

#include <algorithm>

DEFINE_CLASS(MenuButton)

void MenuButton::OnWake()
{
    menuButtonList.push_back(this);
    Refresh();
    const auto isOwn = [this](const Menu& menu) { return menuData && menuData->control() == &menu; };
    ListenFor(Events::MenuUnlock, isOwn, [this](Menu&) { OnExecuteUnlockEvent.Execute(); });
    Trigger::Register(*this);
}

void MenuButton::OnDestroy()
{
    Trigger::Unregister(*this);
    std::erase(menuButtonList, this);
}

void MenuButton::RefreshAll(const MenuData* data)
{
    // An index stays usable if a handler run by Refresh() wakes another button and the list grows,
    // which could invalidate iterators.
    for (std::size_t i = 0; i < menuButtonList.size(); ++i)
        if (menuButtonList[i]->menuData == data) menuButtonList[i]->Refresh();
}

void MenuButton::Refresh()
{
    Menu* menu = menuData ? menuData->Required() : nullptr;
    if (!menu) return;
    (menu->isUnlocked() ? OnUnlockEvent : OnLockEvent).Execute();
    if (menu->isNew()) menu->MarkAsRead();
    const bool isOpen = menu->isActivated();
    (isOpen ? OnActivateEvent : OnDeactiveEvent).Execute();
    for (const Ref<SceneObject>& object : activate)
        if (object) object->SetActive(isOpen);
    for (const Ref<SceneObject>& object : deactivate)
        if (object) object->SetActive(!isOpen);
}

bool MenuButton::RequireAccess(const Menu& menu)
{
    // A menu without a window still counts as there if it has child menus. An unlocked one with
    // neither gets "Menu_Unfinished".
    const bool isThere = menu.data && (menu.data->prefab || !menu.data->childMenuList.empty());
    if (menu.isUnlocked() && isThere) return true;
    const std::string name = Translation::Get("Menu_" + menu.name());
    const int stage = FindOpeningStage(menu.name());
    UIDefaultNotice::Play({menu.isUnlocked() ? "Menu_Unfinished"
                           : stage           ? Translation::Get("Menu_LockedUntil", name, stage)
                                             : Translation::Get("Menu_Locked", name)});
    return false;
}

void MenuButton::OnClick()
{
    Menu* menu = menuData ? menuData->Required() : nullptr;
    if (!menu || !RequireAccess(*menu)) return;
    // With `isCloseable` off, an open menu goes on to Open(), which brings a covered window to the
    // front.
    if (menu->isActivated() && isCloseable) {
        menu->Close();
        return;
    }
    menu->Open(isBannerBtn);
    for (const Ref<MenuData>& child : childMenuDataList)
        if (child) child->Open();
}
