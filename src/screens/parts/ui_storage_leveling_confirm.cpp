#include "screens/parts/ui_storage_leveling_confirm.h"

#include "account/asset.h"
#include "common/platform_services.h"
#include "core/format.h"
#include "events/events.h"
#include "screens/parts/deal.h"
#include "ui/ui.h"

DEFINE_CLASS(UIStorageLevelingConfirm)

void UIStorageLevelingConfirm::Show(const StorageLevelingData& data, const std::string& video)
{
    auto* confirm = UI::Open<UIStorageLevelingConfirm>("Confirms");
    if (!confirm) return;
    confirm->video = video;
    confirm->Initialize(data);
}

void UIStorageLevelingConfirm::Initialize(const StorageLevelingData& shown)
{
    data = shown;
    isWatching = false;
    if (title) title->text = data.title;
    if (description) description->text = data.description;
    if (currentSize) currentSize->text = ToText(data.currentSize);
    if (nextSize) nextSize->text = ToText(data.nextSize);
    RefreshFees();
    if (feeGrid) feeGrid->Reposition();

    triggerRegistryList.clear();
    Listen(Events::AssetCurrentAmountChange, {.confirm = Bind<&UIStorageLevelingConfirm::RefreshFees>(this)});
    if (!data.doneEventName.empty())
        Listen(data.doneEventName, {.confirm = Bind<&UIStorageLevelingConfirm::Abort>(this)});
    Trigger::Register(*this);
}

void UIStorageLevelingConfirm::RefreshFees()
{
    AssetCounterUI::ShowFees(feeUI, data.fee ? *data.fee : LevelFees());
    const bool canPay = !data.fee || RequirementExtension::IsConsumable(*data.fee);
    if (payButton) payButton->SetNormalSprite(UI::ButtonSprite(canPay));
}

static void Request(const StorageLevelingData& data)
{
    Trigger::i->blackboard.storageLevelingData = data;
    Trigger::i->Report(data.requestEventName);
}

void UIStorageLevelingConfirm::OnClick_AbortButton()
{
    if (!isWatching && RequireDeal(data.fee)) Request(data);
}

void UIStorageLevelingConfirm::OnClick_ConfirmButton()
{
    if (isWatching) return;
    isWatching = true;
    // This question may have closed by the time the video ends, or ask about another storage. So keep a copy of `data`.
    const auto grow = [asked = data] {
        // The request charges the fee from the storage's table, so set the fee there to 0. No later request needs
        // that fee, because storages never lose levels.
        if (asked.fee)
            for (AssetRequirement& fee : *asked.fee) fee.amount = 0;
        Request(asked);
    };
    PlatformServices::ShowVideo(
        {.placement = video, .onWatched = {Trigger::i, grow}, .onClosed = {this, [this] { isWatching = false; }}});
}

void UIStorageLevelingConfirm::Abort()
{
    Destroy(object());
}
