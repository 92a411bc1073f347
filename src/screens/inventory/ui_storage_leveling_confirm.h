// Asks whether a store shall grow, for a fee or for a watched film. What it shows stands in the blackboard's
// storageLevelingData; see Storage::RequestLevelUp.
#pragma once

#include "core/storage_leveling.h"
#include "data/trigger.h"
#include "platform/widgets/arrange.h"
#include "screens/parts/asset_counter_ui.h"
#include "ui/ui_division.h"

class UIStorageLevelingConfirm : public UIConfirm {
    CLASS(UIStorageLevelingConfirm, UIConfirm)
    FIELDS_OF(Super, title, description, currentSize, nextSize, feeGrid, feeUI)
    HANDLERS(OnClick_ConfirmButton, OnClick_AbortButton, Abort)

    Ref<Label> title, description, currentSize, nextSize;
    Ref<Grid> feeGrid;
    std::vector<AssetCounterUI> feeUI;

    void OnEnableSubRoutine() override;

    void OnClick_AbortButton();   // pays
    void OnClick_ConfirmButton(); // watches
    void Abort();                 // closes

private:
    void Request();
    void RequestFree();
    StorageLevelingData data;
};
