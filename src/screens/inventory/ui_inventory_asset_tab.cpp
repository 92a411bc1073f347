#include "screens/inventory/ui_inventory_asset_tab.h"

#include "account/asset.h"
#include "common/app_preferences.h"
#include "events/events.h"
#include "screens/parts/follow_assets.h"
#include "screens/parts/saved_order.h"

DEFINE_CLASS(UIInventoryAssetTab)
DEFINE_CLASS(UIInventoryAssetTab_List_UIAssetIcon)

static constexpr SavedOrder assetOrder{&Account::assetSortMethod, Events::ChangeInventoryAssetSortMethodRequest};

void UIInventoryAssetTab::OnStartSubRoutine()
{
    Listen(Events::ChangeInventoryAssetSortMethodDone,
           {.confirm = Bind<&UIInventoryAssetTab::SortItemsByMethod>(this)});
    FollowAssets(*this, Bind<&UIInventoryAssetTab::Refresh>(this));
    Listen(Events::WindowClose, {.confirm = Bind<&UIInventoryAssetTab::UpdateList>(this)});
    for (const Ref<SceneObject>& button : {addButton, removeButton})
        if (button) button->SetActive(AppPreferences::debugMode());
}

// Returns the assets that the tab lists. The lobby shows currencies, and the altar shows fragments.
static std::vector<Asset*> FindStored()
{
    return AssetTable::i->FindInstances([](const Asset& asset) {
        return asset.category() != AssetCategory::Currency && asset.category() != AssetCategory::Fragment &&
               asset.currentAmount() > 0;
    });
}

void UIInventoryAssetTab::RebuildList()
{
    icons.Build(assetIconGrid, FindStored(), emptyNotice);
    SortItemsByMethod();
}

void UIInventoryAssetTab::UpdateList()
{
    icons.Update(FindStored());
}

void UIInventoryAssetTab::SortItemsByMethod()
{
    assetOrder.ShowOn(assetSortButtonLabel);
    icons.Sort(assetOrder.Names());
}

// Updates the amounts. An asset that the player has used up stays in the list, with an amount of 0, until another
// window closes or this tab opens again.
void UIInventoryAssetTab::Refresh()
{
    icons.Refresh();
    icons.Arrange();
}

void UIInventoryAssetTab::OnClick_AssetSortButton()
{
    assetOrder.AskForNext();
}

void UIInventoryAssetTab::ChangeAll(int amount)
{
    for (Asset* asset : AssetTable::i->instanceList) asset->Add(amount);
    RebuildList();
}

void UIInventoryAssetTab_List_UIAssetIcon::Refresh()
{
    ListEntry::Refresh();
    if (SceneObject* ground = object().Child("Ground")) ground->SetActive(true);
}

void UIInventoryAssetTab_List_UIAssetIcon::OnClick()
{
    UIAssetDetailButton::Open(icon()->SID);
}
