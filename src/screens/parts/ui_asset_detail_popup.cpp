/*
 * Shows one asset in detail with the ways to get it and, if a purchase lacks assets, a slot for
 * each of them as far as the slots reach. The overload for a list fills the slots, picks one asset
 * and hands it to the overload for a SID, which draws the details. Changes of amounts filter the
 * list again, and the popup closes once nothing is missing. `debugAsset` holds the asset on
 * display, which the debug buttons and the next refresh use.
 */
#include "screens/parts/ui_asset_detail_popup.h"

#include "account/asset.h"
#include "account/condition_menu.h"
#include "common/app_preferences.h"
#include "core/saturated.h"
#include "events/events.h"
#include "screens/parts/follow_assets.h"
#include "ui/menu_button.h"
#include "ui/ui.h"
#include "ui/widgets/amount_label.h"

#include <algorithm>

DEFINE_CLASS(UIAssetDetailPopup)
DEFINE_CLASS(UIAssetDetailPopup_SupplyMethod)

static constexpr std::int64_t debugAmount = 1'000'000'000;

void UIAssetDetailPopup::Initialize(const std::string& SID)
{
    for (const Ref<SceneObject>& button : {addButton, removeButton})
        if (button) button->SetActive(AppPreferences::debugMode());
    Asset* asset = AssetExtension::ToAssetEntity(SID);
    // For an unknown SID, the previous asset stays on display and in `debugAsset`.
    if (!asset) return;
    debugAsset = asset;
    if (!assetIcon && assetIconFrame) assetIcon = UIAssetIcon::Create(*assetIconFrame);
    if (assetIcon) assetIcon->Initialize(SID);
    if (assetNameLabel) assetNameLabel->text = asset->GetTitle();
    if (assetDescriptionLabel) assetDescriptionLabel->text = asset->GetDescription();
    for (const Ref<SceneObject>& slot : missingSlots)
        if (const auto* icon = slot->GetBelow<UIAssetIcon>()) icon->sprite->alpha = icon->SID == SID ? 1 : 0.5f;
    RefreshSupplyMethods(*asset);
}

void UIAssetDetailPopup::OnStartSubRoutine()
{
    const auto refresh = [this] {
        // A popup that was opened for a single SID has an empty list; without this check, the
        // first refresh would close it.
        if (!missing.empty()) Initialize(RequirementExtension::FindMissing(missing));
    };
    FollowAssets(*this, {this, refresh});
    refresh(); // the player's amounts may have changed since Initialize()
}

void UIAssetDetailPopup::Initialize(const std::vector<AssetRequirement>& lacking)
{
    missing = lacking;
    if (missing.empty()) return OnClick_CloseButton();
    if (assetIconFrame) assetIconFrame->SetActive(false);
    // Slots without an entry in the list are hidden: with 3 slots and 2 missing assets, the third
    // disappears. Assets beyond the last slot get none.
    for (std::size_t i = 0; i < missingSlots.size(); ++i) {
        const Asset* asset = i < missing.size() ? AssetExtension::ToAssetEntity(missing[i].model) : nullptr;
        missingSlots[i]->SetActive(asset);
        if (!asset) continue;
        UIAssetDetailButton::Show(*missingSlots[i]->Child("Frame"), asset->SID());
        AmountLabelExtensions::SetAvailableAmountFormat(*missingSlots[i]->Child("Count")->Get<Label>(), "{0} / {1}",
                                                        asset->currentAmount(), missing[i].amount, asset->format(),
                                                        missing[i].amount, false);
    }
    // Keeps the asset on display while it is still missing, and otherwise takes the first. This
    // comes after the slots are filled, because the call below sets the opacity of their icons.
    const auto chosen = std::ranges::find(missing, debugAsset ? debugAsset->SID() : "", &AssetRequirement::model);
    Initialize((chosen == missing.end() ? missing.front() : *chosen).model);
}

void UIAssetDetailPopup::RefreshSupplyMethods(const Asset& asset)
{
    const auto& methods = asset.reference->supplyMethod;
    // Rows beyond the asset's supply methods are hidden, and methods beyond the last row aren't
    // shown.
    for (std::size_t i = 0; i < supplyMethod.size(); ++i) {
        if (!supplyMethod[i]) continue;
        supplyMethod[i]->object().SetActive(i < methods.size());
        if (i < methods.size()) supplyMethod[i]->Initialize(methods[i]->title(), methods[i]->menuData());
    }
}

void UIAssetDetailPopup::SetAmount(std::int64_t amount)
{
    if (!debugAsset) return;
    debugAsset->Set(amount);
    Initialize(debugAsset->SID());
}

void UIAssetDetailPopup::OnClick_AddButton()
{
    if (debugAsset) SetAmount(SaturatedPlus(debugAsset->currentAmount(), debugAmount));
}

void UIAssetDetailPopup::OnClick_RemoveButton()
{
    // With 300,000,000 owned, the difference is -700,000,000, so the amount becomes 0.
    if (debugAsset) SetAmount(std::max<std::int64_t>(debugAsset->currentAmount() - debugAmount, 0));
}

void UIAssetDetailPopup::OnClick_CloseButton()
{
    UI::CloseUI(className);
}

void UIAssetDetailPopup_SupplyMethod::Initialize(const std::string& text, const std::vector<Ref<MenuData>>& menus)
{
    if (title) title->text = text;
    menuData = menus;
    // The first menu is the window, and the others are its tabs.
    Menu* window = menus.empty() || !menus.front() ? nullptr : menus.front()->control();
    if (auto* button = object().Get<Button>())
        button->SetNormalSprite(window && window->isUnlocked() ? "UI_Control_Button_Blue"
                                                               : UI::SPRITE_FORMAT_BUTTON_OFF);
}

void UIAssetDetailPopup_SupplyMethod::OnClick_SupplyMethod()
{
    const MenuData* locked = nullptr;
    bool hasOpened = false;
    for (const Ref<MenuData>& data : menuData) {
        // A refused menu takes its tabs with it: for a locked window and two of its tabs, access
        // is checked once, nothing opens and the popup stays. If only a tab is refused, the window
        // still opens and the popup closes.
        const bool isTabOfLocked =
            locked && std::ranges::find(locked->childMenuList, data) != locked->childMenuList.end();
        Menu* menu = data && !isTabOfLocked ? data->Required() : nullptr;
        if (!menu) continue;
        if (!MenuButton::RequireAccess(*menu)) {
            locked = data;
            continue;
        }
        menu->Open(false);
        hasOpened = true;
    }
    if (hasOpened) UI::CloseUI(UIAssetDetailPopup::className);
}
