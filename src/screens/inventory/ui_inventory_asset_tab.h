// The inventory's tab for assets, such as materials and tokens. A tap on an asset explains what it is for and where to
// get more.
#pragma once

#include "screens/parts/icon_list.h"
#include "screens/parts/ui_asset_icon.h"
#include "ui/ui_division.h"

class UIInventoryAssetTab;

class UIInventoryAssetTab_List_UIAssetIcon : public ListEntry<UIAssetIcon, UIInventoryAssetTab> {
    CLASS(UIInventoryAssetTab_List_UIAssetIcon, Behaviour)
    void Refresh() override;
    void OnClick() override;
};

class UIInventoryAssetTab : public UIModule {
    CLASS(UIInventoryAssetTab, UIModule)
    FIELDS_OF(Super, assetIconGrid, emptyNotice, assetSortButtonLabel, addButton, removeButton, value)
    HANDLERS(OnClick_AssetSortButton, OnClick_AddButton, OnClick_RemoveButton)

    Ref<Grid> assetIconGrid;
    Ref<SceneObject> emptyNotice; // shown while the list is empty
    Ref<Label> assetSortButtonLabel;
    Ref<SceneObject> addButton, removeButton; // shown in debug mode; they change all assets by `value`
    int value = 1000;

    void OnClick_AssetSortButton();
    void OnClick_AddButton() { ChangeAll(value); }
    void OnClick_RemoveButton() { ChangeAll(-value); }

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { RebuildList(); }

private:
    void RebuildList();
    void UpdateList();
    void SortItemsByMethod();
    void Refresh();
    void ChangeAll(int amount);

    IconList<UIInventoryAssetTab_List_UIAssetIcon> icons;
};
