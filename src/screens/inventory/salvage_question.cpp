/*
 * Sends a salvage request at once for an item below Rare, and otherwise hands the same request to
 * a confirmation window as its callback.
 */
#include "screens/inventory/salvage_question.h"

#include "common/translation.h"
#include "events/events.h"
#include "items/item.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"

void SalvageIfConfirmed(Item& item)
{
    if (!item.CanBeSalvaged()) return UIDefaultNotice::Play({"Inventory_NothingToSalvage"});
    // May run long after this function has returned, so it refers to the item itself and to no
    // local variable.
    const Callback<void()> request(&item, [&item] { Events::ItemSalvageRequest.Ask(&item); });
    if (item.rarity() < Rarity::Rare) return request();
    AskToSalvage(Translation::Get("Inventory_Salvage_Confirm", Translation::Get(item.translation().title)), request);
}

void AskToSalvage(const std::string& question, Callback<void()> whenAgreed)
{
    UIDefaultConfirm::Ask(Translation::Get("Inventory_Salvage"), question, std::move(whenAgreed));
}
