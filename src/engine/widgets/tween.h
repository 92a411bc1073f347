// Tweens lead a value from one state to another. They run on real time, so also while the game's time
// stands still; one that is in a template plays as soon as it is enabled.
//
//   TweenAlpha::Begin(window, 0.5f, 1).onFinished.Set(Bind<&UIMask::SetEntered>(this));
#pragma once

#include "engine/enum.h"
#include "engine/handler_list.h"
#include "engine/real_time_update.h"
#include "engine/widgets/widget.h"

ENUM(Ease, Linear, In, Out, InOut, Overshoot, Bounce)
ENUM(Repeat, Once, Loop, BackAndForth)

class Tweener : public Behaviour, private RealTimeUpdate {
    CLASS(Tweener, Behaviour)
    FIELDS_OF(Super, duration, delay, ease, repeat, onFinished)
    HANDLERS(ToBeginning, PlayForward, PlayBackward)

    float duration = 1, delay = 0; // in seconds
    Ease ease = Ease::Linear;
    Repeat repeat = Repeat::Once;
    float speed = 1; // an Animator's
    // Runs when the tween has ended and is disabled already, so it may begin the next one.
    HandlerList onFinished;

    // The object's tweener of this kind, made when it has none, ready to play its values from the
    // start. Listeners of an earlier tween are dropped. Set `from` and `to` right after.
    template <class Tween>
    static Tween& Begin(SceneObject& object, float duration, float delay = 0)
    {
        Tween& tween = object.GetOrAdd<Tween>();
        tween.Restart(duration, delay);
        return tween;
    }

    void ToBeginning();
    void PlayForward();
    void PlayBackward();
    // Shows the state at this part of the way, 0..1, and leaves the playing as it is.
    void Sample(float progress);
    // Shows the end and stops there, without running onFinished.
    void SampleEnd();

    void OnEnable() override;
    void OnDisable() override;

protected:
    // Sets the value: 0 is `from`, 1 is `to`; an overshooting ease goes beyond.
    virtual void Apply(float) {}
    // Turns the part of the time into the part of the way.
    virtual float Factor(float progress) const;

private:
    void Restart(float newDuration, float newDelay);
    void OnRealTimeUpdate(float realSeconds) override;

    float progress = 0, waited = 0;
    bool backward = false;
};

// Of the object's panel, else of its widget, else of the first of them below.
class TweenAlpha : public Tweener {
    CLASS(TweenAlpha, Tweener)
    FIELDS_OF(Super, from, to)

    float from = 1, to = 1;

    // From the present value; a duration of 0 is there at once. So for the others below.
    static TweenAlpha& Begin(SceneObject& object, float duration, float to, float delay = 0);
    float Value() const;
    void SetValue(float alpha);

protected:
    void Apply(float factor) override { SetValue(from + (to - from) * factor); }
};

class TweenPosition : public Tweener {
    CLASS(TweenPosition, Tweener)
    FIELDS_OF(Super, from, to, inWorld)

    Vector3 from, to;
    bool inWorld = false; // places on the screen instead of within the parent

    static TweenPosition& Begin(SceneObject& object, float duration, Vector3 to, bool inWorld = false);

protected:
    void Apply(float factor) override;
};

class TweenScale : public Tweener {
    CLASS(TweenScale, Tweener)
    FIELDS_OF(Super, from, to)

    Vector3 from{1, 1, 1}, to{1, 1, 1};

    static TweenScale& Begin(SceneObject& object, float duration, Vector3 to);

protected:
    void Apply(float factor) override { object().scale = Lerp(from, to, factor); }
};
