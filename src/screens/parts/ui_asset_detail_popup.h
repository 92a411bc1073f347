// Explains one asset: its name and use, how much of it is held, and the screens where more can be got. Whoever can't
// pay something sees all that he lacks for it, and the ways to what he taps of it.
#pragma once

#include "core/asset_amounts.h"
#include "engine/widgets/label.h"
#include "screens/parts/ui_asset_icon.h"
#include "ui/menu_data.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Asset;

// A way to get more of it.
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
    std::vector<Ref<SceneObject>> missingSlots; // in place of the icon, one for each asset that he lacks
    Ref<SceneObject> addButton, removeButton;   // shown in debug mode

    void OnStartSubRoutine() override;
    void Initialize(const std::string& SID);
    void Initialize(const std::vector<AssetRequirement>& lacking); // closes once he has it all
    void OnClick_AddButton();
    void OnClick_RemoveButton();
    void OnClick_CloseButton();

private:
    void RefreshSupplyMethods(const Asset& asset);
    void SetAmount(std::int64_t amount);
    std::vector<AssetRequirement> missing;
    Ref<Asset> debugAsset;
};
