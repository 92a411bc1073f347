// Explains an asset, and offers the screens where the player can get more of it. If the player can't pay for something,
// the popup shows all missing assets, and explains the one that the player taps.
#pragma once

#include "core/asset_amounts.h"
#include "engine/widgets/label.h"
#include "screens/parts/ui_asset_icon.h"
#include "ui/menu_data.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Asset;

// A button that opens a screen where the player can get more of the asset.
class UIAssetDetailPopup_SupplyMethod : public Behaviour {
    CLASS(UIAssetDetailPopup_SupplyMethod, Behaviour)
    FIELDS_OF(Super, title)
    HANDLERS(OnClick_SupplyMethod)

    Ref<Label> title;
    std::vector<Ref<MenuData>> menuData;

    void Initialize(const std::string& text, const std::vector<Ref<MenuData>>& menus);
    void OnClick_SupplyMethod();
};

class UIAssetDetailPopup : public UIPopup {
    CLASS(UIAssetDetailPopup, UIPopup)
    FIELDS_OF(Super, assetIconFrame, assetNameLabel, assetDescriptionLabel, supplyMethod, missingSlots, addButton,
              removeButton)
    HANDLERS(OnClick_AddButton, OnClick_RemoveButton, OnClick_CloseButton)

    Ref<SceneObject> assetIconFrame;
    Ref<UIAssetIcon> assetIcon;
    Ref<Label> assetNameLabel, assetDescriptionLabel;
    std::vector<Ref<UIAssetDetailPopup_SupplyMethod>> supplyMethod;
    std::vector<Ref<SceneObject>> missingSlots; // shown instead of the icon, one for each missing asset
    Ref<SceneObject> addButton, removeButton;   // change the player's amount; visible in debug mode

    void OnStartSubRoutine() override;
    void Initialize(const std::string& SID); // explains this asset
    // Shows the fees that the player can't pay. Once the player can pay them all, the popup closes.
    void Initialize(const std::vector<AssetRequirement>& lacking);
    void OnClick_AddButton();
    void OnClick_RemoveButton();
    void OnClick_CloseButton();

private:
    void RefreshSupplyMethods(const Asset& asset);
    void SetAmount(std::int64_t amount);
    std::vector<AssetRequirement> missing;
    Ref<Asset> debugAsset;
};
