// The health bar over a unit. Behind it, a second bar follows slowly, so that the player sees how much a hit took.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/slider.h"
#include "ui/ui_hud_instance.h"

class Unit;

class UIHealthBar : public UIHudInstance {
    CLASS(UIHealthBar, UIHudInstance)
    FIELDS_OF(Super, widget, valueSlider, burnSlider, nameLabel, dangerColor)

    Ref<Widget> widget; // the whole bar; its alpha shows and hides it
    Ref<Slider> valueSlider, burnSlider;
    Ref<Label> nameLabel;          // only in the bars of bosses
    Color dangerColor{0, 0, 0, 0}; // the bar's colour at low health; if transparent, the colour doesn't change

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
    Color colorCache; // the bar's normal colour, from the template
};

// These classes differ only in their templates.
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
