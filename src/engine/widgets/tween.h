// Tweens change a value gradually. They run in real time, so also while the game is paused. A tween in a template plays
// as soon as it's enabled.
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
    HANDLERS(PlayFromBeginning, PlayForward, PlayBackward)

    float duration = 1, delay = 0; // seconds
    Ease ease = Ease::Linear;
    Repeat repeat = Repeat::Once;
    float speed = 1; // a factor, set by an Animator that plays this tween
    // Runs after the tween has ended and disabled itself, so a handler may start it again.
    HandlerList onFinished;

    // Returns the object's tween of this type, created if necessary, ready to play from its start. Removes the handlers
    // of an earlier use. Set `from` and `to` immediately afterwards.
    template <class Tween>
    static Tween& Begin(SceneObject& object, float duration, float delay = 0)
    {
        Tween& tween = object.GetOrAdd<Tween>();
        tween.Restart(duration, delay);
        return tween;
    }

    void PlayFromBeginning();
    void PlayForward();
    void PlayBackward();
    // Shows the state at this share of the way, from 0 to 1, without affecting what is playing.
    void Sample(float progress);
    // Shows the final state and stops, without running onFinished.
    void SampleEnd();

    void OnEnable() override;
    void OnDisable() override;

protected:
    // Sets the value for a position between `from` (0) and `to` (1). Some eases go beyond 1.
    virtual void Apply(float) {}
    // Returns the position for a share of the duration, according to the ease.
    virtual float Factor(float progress) const;

private:
    void Restart(float newDuration, float newDelay);
    void OnRealTimeUpdate(float realSeconds) override;

    float progress = 0, waited = 0;
    bool backward = false;
};

// Fades the object's panel or, without one, its widget. If the object has neither, fades the first panel or widget
// below it.
class TweenAlpha : public Tweener {
    CLASS(TweenAlpha, Tweener)
    FIELDS_OF(Super, from, to)

    float from = 1, to = 1;

    // Starts from the current value. With a duration of 0, the new value is set immediately. Begin() of the classes
    // below does the same.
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
    bool inWorld = false; // `from` and `to` are screen positions instead of positions within the parent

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
