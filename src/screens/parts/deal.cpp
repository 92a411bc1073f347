/*
 * Checks a purchase in two steps, first the fees and then the room, and stops at the first that
 * fails, so the player gets help with one problem at a time. ShowNoRoom() prefers a popup and
 * falls back to a notice.
 */
#include "screens/parts/deal.h"

#include "account/asset.h"
#include "account/storages.h"
#include "common/translation.h"
#include "core/strings.h"
#include "screens/parts/ui_asset_detail_popup.h"
#include "screens/parts/ui_room_confirm.h"
#include "stages/stage.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"

bool RequireDeal(const Deal& deal)
{
    if (const auto missing = RequirementExtension::FindMissing(deal.fees); !missing.empty()) {
        std::vector<std::string> names;
        for (const AssetRequirement& fee : missing)
            if (const Asset* asset = AssetExtension::ToAssetEntity(fee.model)) names.push_back(asset->GetTitle());
        const std::string separator = Translation::Get("Common_Separator");
        UIDefaultNotice::Play({Translation::Get(deal.refusal, StringArrayExchangeExtension::Join(names, separator))});
        if (auto* popup = UI::Open<UIAssetDetailPopup>("Popups")) popup->Initialize(missing);
        return false;
    }
    // A purchase may fill the store exactly: with 90 of 100 places used, 10 more pass and 11
    // don't.
    const bool hasRoom = !deal.store || deal.store->size() + deal.places <= deal.store->limit();
    if (!hasRoom) ShowNoRoom(*deal.store, deal.places);
    return hasRoom;
}

bool RequireDeal(const LevelFees* fees)
{
    return !fees || RequireDeal({.fees = {fees->begin(), fees->end()}});
}

void ShowNoRoom(const Storage& store, int places)
{
    auto* confirm = Stage::isFighting() ? nullptr : UI::Open<UIRoomConfirm>("Confirms");
    if (confirm && confirm->Initialize(store, places)) return;
    // Initialize() may have turned down a popup that is already open, so it is closed before the
    // notice replaces it.
    UI::CloseUI(UIRoomConfirm::className);
    UIDefaultNotice::Play({Translation::Get(FormatText("Account_{0}_ExceedNotice", store.name))});
}
