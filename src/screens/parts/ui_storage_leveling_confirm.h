// Asks the player whether to enlarge a storage, for a fee or for watching a video. Storage::RequestLevelUp opens it.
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
    Ref<Button> payButton; // green if the player can pay, else grey

    // Opens the question. A question that is already open changes to `data`. `video` is the placement of the video ad.
    static void Show(const StorageLevelingData& data, const std::string& video);
    void Initialize(const StorageLevelingData& data);

    void OnClick_AbortButton();   // despite its name, pays the fee
    void OnClick_ConfirmButton(); // shows the video
    void Abort();                 // closes the question

private:
    void RefreshFees();

    StorageLevelingData data;
    std::string video;
    bool isWatching = false; // a video is open, so both buttons do nothing
};
