// Labels that rise over the battlefield and fade: UIFloatingDamage shows the numbers of hits and heals, UIBuffTimer the
// seconds that a buff has left. There are many short-lived labels, so both classes reuse them from pools, which are
// filled before the battle. The labels slow down and pause with the battle.
#pragma once

#include "common/hud_settings.h"
#include "engine/widgets/label.h"
#include "events/trigger.h"
#include "ui/ui_hud_instance.h"

class Buff;
class Damage;
class Unit;

class UIFloatingLabel : public UIHudInstance, public ITriggerEventListener {
    CLASS(UIFloatingLabel, UIHudInstance)
    FIELDS_OF(Super, label)

    Ref<Label> label;

    // Fills the pools of UIFloatingDamage and UIBuffTimer.
    static Coroutine WarmUp();
    // Hides the label and returns it to its pool.
    void Dispose() override;

    struct Pool {
        const HudSettings::FloatingLabel& (*settings)();
        SceneObject* (*container)(); // the parent of the labels
        std::vector<Ref<UIFloatingLabel>> parked;

        bool Allocate(); // adds a label; returns false if UI::i or the template is missing
        void Put(UIFloatingLabel& instance);
        UIFloatingLabel* Get(); // takes a label, or returns `nullptr` if none can be created
        Coroutine WarmUp();
    };

protected:
    virtual Pool& pool() const = 0;
    virtual void OnBattleUpdate() = 0; // called on each "Update" event while the label shows

    void Show(Vector3 place, const std::string& text, const HudSettings::TextStyle& style);
    // Sets the label's transparency and size by the settings' curves at `time`, from 0 to 1, and moves it to `offset`.
    void Animate(float time, Vector3 offset);

    Vector3 labelPosition; // the latest offset
};

class UIFloatingDamage : public UIFloatingLabel {
    CLASS(UIFloatingDamage, UIFloatingLabel)

    // These two show a number over the unit's head. ShowHit() shows nothing for a hit without effect, nor for damage
    // and healing by buffs unless the settings ask for it.
    static void ShowHit(const Unit& target, const Damage& damage);
    static void ShowRegeneration(const Unit& target, float value);
    // Shows a text over a point of the battlefield. Returns `nullptr` if the pool can't provide a label.
    static UIFloatingDamage* Play(Vector3 worldPosition, const std::string& text,
                                  const HudSettings::FloatingDamage::Setting& setting);

protected:
    Pool& pool() const override { return shared; }
    void OnBattleUpdate() override;

private:
    friend UIFloatingLabel;
    static Pool shared;
    // Lets older numbers near this one fade soon, so that many hits don't hide the fight.
    void FadeNeighbors();
    void AnimateNow();
    float duration = 0; // seconds since it appeared
};

// The seconds that a buff has left. Follows the buff's target until the buff ends.
class UIBuffTimer : public UIFloatingLabel {
    CLASS(UIBuffTimer, UIFloatingLabel)

    static void ShowSentence(const Buff& sentence);
    static UIBuffTimer* Play(const SceneObject& pivot, const Buff& buff,
                             const HudSettings::BuffTimer::Setting& setting);

protected:
    Pool& pool() const override { return shared; }
    void OnBattleUpdate() override;

private:
    friend UIFloatingLabel;
    static Pool shared;
    void AnimateNow(float time);
    Ref<const Buff> buff;
    Ref<Unit> target;
};
