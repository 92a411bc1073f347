// Asks whether a store shall grow, for a fee or for a watched video; see Storage::RequestLevelUp.
#pragma once

#include "core/storage_leveling.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "screens/parts/asset_counter_ui.h"
#include "ui/ui_division.h"

class UIStorageLevelingConfirm : public UIConfirm {
    CLASS(UIStorageLevelingConfirm, UIConfirm)
    FIELDS_OF(Super, title, description, currentSize, nextSize, feeGrid, feeUI, payButton)
    HANDLERS(OnClick_ConfirmButton, OnClick_AbortButton, Abort)

    Ref<Label> title, description, currentSize, nextSize;
    Ref<Grid> feeGrid;
    std::vector<AssetCounterUI> feeUI;
    Ref<Button> payButton; // green for who can pay

    // There is one question at a time: an open one makes room for the next. `video` is what the makers call the video.
    static void Show(const StorageLevelingData& data, const std::string& video);
    void Initialize(const StorageLevelingData& data);

    void OnClick_AbortButton();   // pays
    void OnClick_ConfirmButton(); // watches
    void Abort();                 // closes

private:
    void RefreshFees();

    StorageLevelingData data;
    std::string video;
    bool isWatching = false; // who watches doesn't pay as well
};
