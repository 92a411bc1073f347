// The bar over a unit: its health, and a second bar that runs after it, so that the eye sees what a hit took.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "ui/ui_hud_instance.h"

class Unit;

class UIHealthBar : public UIHudInstance {
    CLASS(UIHealthBar, UIHudInstance)
    FIELDS_OF(Super, widget, valueSlider, burnSlider, nameLabel, dangerColor)

    Ref<Widget> widget; // the whole bar, seen through its alpha
    Ref<Slider> valueSlider, burnSlider;
    Ref<Label> nameLabel;          // of those that have one
    Color dangerColor{0, 0, 0, 0}; // of little health; clear for a bar that doesn't warn

    void Initialize(Unit* target);
    void Dispose() override;
    void OnLateUpdate() override;

private:
    void ShowHealth();
    void ShowColor();
    void ShowOrHide();
    void Follow();
    Widget* Foreground() const;

    Ref<Unit> target;
    bool isLive = false;
    Color colorCache; // of the health itself, while the unit isn't stuck
};

// Told apart by their templates alone.
class UIHealthBarAlly : public UIHealthBar {
    CLASS(UIHealthBarAlly, UIHealthBar)
};
class UIHealthBarAlly_LARGE : public UIHealthBar {
    CLASS(UIHealthBarAlly_LARGE, UIHealthBar)
};
class UIHealthBarEnemy : public UIHealthBar {
    CLASS(UIHealthBarEnemy, UIHealthBar)
};
class UIHealthBarEnemy_LARGE : public UIHealthBar {
    CLASS(UIHealthBarEnemy_LARGE, UIHealthBar)
};
