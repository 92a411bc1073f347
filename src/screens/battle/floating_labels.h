// Labels that rise over the battlefield and fade: the numbers of hits and heals, and the seconds that a
// sentenced unit has left. They are many and short-lived, so each kind keeps a pool of parked ones, which is
// filled before the battle. They run in battle time.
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

    // Fills the pools of all kinds.
    static Coroutine WarmUp();
    // Back into its pool.
    void Dispose() override;

    struct Pool {
        const HudSettings::FloatingLabel& (*settings)();
        SceneObject* (*container)();
        std::vector<Ref<UIFloatingLabel>> parked;

        bool Allocate(); // false when there is nothing to make one from
        void Put(UIFloatingLabel& instance);
        UIFloatingLabel* Get();
        Coroutine WarmUp();
    };

protected:
    virtual Pool& pool() const = 0;
    virtual void OnBattleUpdate() = 0; // in each frame of the battle while it shows

    void Show(Vector3 place, const std::string& text, const HudSettings::TextStyle& style);
    // At `time`, from 0 to 1, of the settings' curves, with the label so far above its place.
    void Animate(float time, Vector3 offset);

    Vector3 labelPosition;
};

class UIFloatingDamage : public UIFloatingLabel {
    CLASS(UIFloatingDamage, UIFloatingLabel)

    // Over the head of who was hit or healed. Nothing for a hit without effect, and for buffs only if the settings say
    // so.
    static void ShowHit(const Unit& target, const Damage& damage);
    static void ShowRegeneration(const Unit& target, float value);
    // Over a point of the world; none when there is no interface.
    static UIFloatingDamage* Play(Vector3 worldPosition, const std::string& text,
                                  const HudSettings::FloatingDamage::Setting& setting);

protected:
    Pool& pool() const override { return shared; }
    void OnBattleUpdate() override;

private:
    friend UIFloatingLabel;
    static Pool shared;
    // In a hail of hits the older numbers go before they hide the fight.
    void PushOthersAway();
    void AnimateNow();
    float duration = 0; // seconds since it appeared
};

// It follows the buff's target until the buff leaves it.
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
