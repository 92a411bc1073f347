#include "screens/inventory/salvage_question.h"

#include "common/translation.h"
#include "events/events.h"
#include "items/item.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"

void TakeApart(Item& item)
{
    if (!item.CanBeSalvaged()) return UIDefaultNotice::Play({"Inventory_NothingToSalvage"});
    const Operation<void()> request(&item, [&item] { Events::ItemSalvageRequest.Ask(&item); });
    if (item.rarity() < Rarity::Rare) return request();
    AskToTakeApart(Translation::Get("Inventory_Salvage_Confirm", Translation::Get(item.translation().title)), request);
}

void AskToTakeApart(const std::string& question, Operation<void()> whenAgreed)
{
    UIDefaultConfirm::Ask(Translation::Get("Inventory_Salvage"), question, std::move(whenAgreed));
}
