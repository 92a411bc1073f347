// The one picture of a currency, token, fragment or material in all screens, with the amount held. A caller that
// shows another amount writes it and then calls SetAutoInitialize(false), or it would return to what is held
// when the icon is shown again.
#pragma once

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

    // A copy below `parent`, as large as it; none without the template.
    static UIAssetIcon* Create(SceneObject& parent);

    Asset* asset() const;
    Asset* thing() const { return asset(); }
    void Initialize(const std::string& identifier) override;
    void Refresh();
    void ShowAmount(std::int64_t amount);
    void HideCounter();
    void SetAutoInitialize(bool value) { autoInitialize = value; }
    // These handlers alone hear a tap.
    void OverrideOnClicEvent(const HandlerList& onClickOverride);

    void OnEnableSubRoutine() override;

private:
    bool autoInitialize = true;
};

// An icon that explains its asset when it is tapped.
class UIAssetDetailButton : public Behaviour {
    CLASS(UIAssetDetailButton, Behaviour)
    HANDLERS(OnClick_OpenAssetDetailButton)

    // Shows the asset without an amount.
    static UIAssetIcon* Show(SceneObject& parent, const std::string& SID);
    // The explanation itself.
    static void Open(const std::string& SID);
    void OnClick_OpenAssetDetailButton();
};
