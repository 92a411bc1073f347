/*
 * Shows a proposed store upgrade and sends the player's answer over the event bus. Enabling copies
 * the data from the blackboard; an answer writes the copy back and reports the event that the data
 * names. The dialog closes when the data's done event arrives.
 */
#include "screens/inventory/ui_storage_leveling_confirm.h"

#include "common/platform_services.h"
#include "core/format.h"
#include "core/strings.h"

DEFINE_CLASS(UIStorageLevelingConfirm)

void UIStorageLevelingConfirm::OnEnableSubRoutine()
{
    data = Trigger::i->blackboard.storageLevelingData;
    if (title) title->text = data.title;
    if (description) description->text = data.description;
    if (currentSize) currentSize->text = ToText(data.currentSize);
    if (nextSize) nextSize->text = ToText(data.nextSize);
    for (std::size_t i = 0; i < feeUI.size(); ++i) {
        // With three counters and a fee of two assets, the third counter is switched off, as is
        // one whose model isn't valid.
        const bool isAsked =
            data.fee && i < data.fee->size() && StringValidationExtension::IsValid((*data.fee)[i].model);
        isAsked ? feeUI[i].Initialize((*data.fee)[i].model, (*data.fee)[i].amount) : feeUI[i].Deinitialize();
    }
    if (feeGrid) feeGrid->Reposition();

    triggerRegistryList.clear();
    if (data.doneEventName.empty()) return;
    Listen(data.doneEventName, {.confirm = Bind<&UIStorageLevelingConfirm::Abort>(this)});
    Trigger::i->Register(*this);
}

void UIStorageLevelingConfirm::Request()
{
    // Must come before the report, so that whoever handles the event finds this dialog's data.
    Trigger::i->blackboard.storageLevelingData = data;
    Trigger::i->Report(data.requestEventName);
}

void UIStorageLevelingConfirm::OnClick_AbortButton()
{
    Request();
}

void UIStorageLevelingConfirm::OnClick_ConfirmButton()
{
    PlatformServices::ShowVideo(
        {.placement = "StorageExpansion", .onWatched = Bind<&UIStorageLevelingConfirm::RequestFree>(this)});
}

// The level is left for good, so nobody pays its fee any more.
void UIStorageLevelingConfirm::RequestFree()
{
    // The entries stay in the list with an amount of 0, so 500 becomes 0.
    if (data.fee)
        for (AssetRequirement& fee : *data.fee) fee.amount = 0;
    Request();
}

void UIStorageLevelingConfirm::Abort()
{
    Destroy(object());
}
