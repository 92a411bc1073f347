/*
 * Sends the player to the menus where room can be made, or falls back to a notice if the way there
 * is closed. The store decides which menus these are, and the same list serves for the check and
 * for opening them.
 */
#include "screens/parts/room_question.h"

#include "account/storages.h"
#include "common/translation.h"
#include "core/format.h"
#include "stages/stage.h"
#include "ui/menu.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"

#include <algorithm>
#include <vector>

void AskForRoom(const Storage& store)
{
    const std::vector<std::string> names = &store == &Storage::roster
                                               ? std::vector<std::string>{"Altar", "AltarSalvage"}
                                               : std::vector<std::string>{"Inventory", "InventoryEquipTab"};
    std::vector<Ref<Menu>> way;
    for (const std::string& name : names) way.emplace_back(MenuTable::FindMenu(name));
    // Each menu on the way has to exist and be unlocked; one locked tab is enough for the plain
    // notice.
    const bool isOpen = Stage::currentIsLobby() &&
                        std::ranges::all_of(way, [](const auto& door) { return door && door->isUnlocked(); });
    if (!isOpen) return UIDefaultNotice::Play({Translation::Get(FormatText("Account_{0}_ExceedNotice", store.name))});
    UIDefaultConfirm::Ask(Translation::Get(FormatText("Account_{0}_Full", store.name)),
                          Translation::Get(FormatText("Account_{0}_MakeRoom", store.name)),
                          {way.front(), [way] {
                               for (const Ref<Menu>& door : way) door->Open(false);
                           }});
}
