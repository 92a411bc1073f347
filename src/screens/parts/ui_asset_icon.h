// The icon of an asset, such as a currency or a material, with the amount that the player has. To show another amount,
// call ShowAmount() and then SetAutoInitialize(false). Otherwise the icon returns to the player's amount whenever it is
// hidden and shown again.
#pragma once

#include "core/asset_amounts.h"
#include "engine/handler_list.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "ui/ui_division.h"

#include <cstdint>
#include <string>

class Asset;

class UIAssetIcon : public UIInstance {
    CLASS(UIAssetIcon, UIInstance)
    FIELDS_OF(Super, button, sprite, fragmentIcon, counter)
    using Thing = Asset;

    Ref<Button> button;
    Ref<Sprite> sprite;
    Ref<Sprite> fragmentIcon; // marks fragments and blueprints
    Ref<Label> counter;
    std::string SID;

    // Adds an icon below `parent`, scaled to its width. Returns `nullptr` if the template is missing.
    static UIAssetIcon* Create(SceneObject& parent);

    Asset* asset() const;
    Asset* thing() const { return asset(); }
    void Initialize(const std::string& identifier) override;
    void Refresh();
    void ShowAmount(std::int64_t amount);
    void HideCounter();
    void SetAutoInitialize(bool value) { autoInitialize = value; }
    // Replaces all handlers of the icon's button.
    void OverrideOnClicEvent(const HandlerList& onClickOverride);

    void OnEnableSubRoutine() override;

private:
    bool autoInitialize = true;
};

// Makes an icon open the details of its asset when the player taps it.
class UIAssetDetailButton : public Behaviour {
    CLASS(UIAssetDetailButton, Behaviour)

    // Shows an asset's icon below `parent`, without an amount, and lets the player tap it. Reuses an icon that is
    // already there.
    static UIAssetIcon* Show(SceneObject& parent, const std::string& SID);
    // Shows the icon of an asset that the player has to pay, and dims it if they have too little.
    static void ShowFee(SceneObject& parent, const AssetRequirement& fee);
    // Opens the details of an asset.
    static void Open(const std::string& SID);
    void OnClick_OpenAssetDetailButton();
};
