/*
 * Draws an asset's picture and amount from its SID, and turns such an icon into a button that
 * opens the asset's details. The icon stores the SID and looks the asset up again for each
 * refresh, so Initialize() has to set the SID before anything can appear. UIAssetDetailButton sits
 * on the same object as the icon and reads the SID from it when the player taps.
 */
#include "screens/parts/ui_asset_icon.h"

#include "account/asset.h"
#include "core/format.h"
#include "screens/parts/ui_asset_detail_popup.h"
#include "ui/ui.h"

DEFINE_CLASS(UIAssetIcon)
DEFINE_CLASS(UIAssetDetailButton)

UIAssetIcon* UIAssetIcon::Create(SceneObject& parent)
{
    auto* icon = UI::AddInstance<UIAssetIcon>(parent);
    // Scales the icon, because a new `size` wouldn't resize the picture and the label inside it.
    if (icon && parent.size.x > 0 && icon->object().size.x > 0) {
        // A parent 60 wide and an icon 120 wide give a scale of 0.5. The check above keeps a width
        // of zero out of the division.
        const float scale = parent.size.x / icon->object().size.x;
        icon->object().scale = {scale, scale, 1};
    }
    return icon;
}

Asset* UIAssetIcon::asset() const
{
    return AssetExtension::ToAssetEntity(SID);
}

void UIAssetIcon::Initialize(const std::string& identifier)
{
    SID = identifier;
    Refresh();
}

void UIAssetIcon::Refresh()
{
    const Asset* shown = asset();
    if (!shown) return;
    if (sprite) sprite->Show(shown->icon().atlasName, shown->icon().spriteName);
    ShowAmount(shown->currentAmount());
    const bool isPart = shown->category() == AssetCategory::Fragment || shown->category() == AssetCategory::Blueprint;
    if (fragmentIcon) fragmentIcon->object().SetActive(isPart);
}

void UIAssetIcon::ShowAmount(std::int64_t amount)
{
    const Asset* shown = asset();
    if (counter && shown) counter->text = ToText(amount, shown->format());
}

void UIAssetIcon::HideCounter()
{
    if (counter) counter->object().SetActive(false);
}

void UIAssetIcon::OverrideOnClicEvent(const HandlerList& onClickOverride)
{
    if (button) button->onClick = onClickOverride;
}

void UIAssetIcon::OnEnableSubRoutine()
{
    // Before Initialize() there is no SID to show. Later, this picks up amounts that changed while
    // the icon was hidden.
    if (!SID.empty() && autoInitialize) Initialize(SID);
}

UIAssetIcon* UIAssetDetailButton::Show(SceneObject& parent, const std::string& SID)
{
    auto* icon = parent.GetBelow<UIAssetIcon>();
    if (!icon) icon = UIAssetIcon::Create(parent);
    if (!icon) return nullptr;
    icon->Initialize(SID);
    icon->HideCounter();
    // Show() can run repeatedly on one parent: the icon and this behaviour are reused, and the new
    // handler list replaces the old one.
    auto& opener = icon->object().GetOrAdd<UIAssetDetailButton>();
    HandlerList onClick;
    onClick.Set(Bind<&UIAssetDetailButton::OnClick_OpenAssetDetailButton>(&opener));
    icon->OverrideOnClicEvent(onClick);
    return icon;
}

void UIAssetDetailButton::ShowFee(SceneObject& parent, const AssetRequirement& fee)
{
    // Sets the opacity in both cases, because a reused icon may still be dimmed from an earlier
    // fee.
    if (const UIAssetIcon* icon = Show(parent, fee.model); icon && icon->sprite)
        icon->sprite->alpha = fee.IsConsumable() ? 1 : 0.5f;
}

void UIAssetDetailButton::OnClick_OpenAssetDetailButton()
{
    if (const auto* icon = object().Get<UIAssetIcon>()) Open(icon->SID);
}

void UIAssetDetailButton::Open(const std::string& SID)
{
    if (auto* popup = UI::Open<UIAssetDetailPopup>("Popups")) popup->Initialize(SID);
}
