// Tweens for the colour and the size of a label's outline or shadow. No screen uses them yet.
//
//   TweenLabelEffectColor::Begin(label.object(), 0.3f, ember);
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/tween.h"

template <class Value, Value Label::*member>
class LabelEffectTween : public Tweener {
public:
    FIELDS_OF(Tweener, from, to)

    Value from, to;

    // Returns the value for an object without a label.
    virtual Value None() const = 0;
    Value GetValue() const
    {
        const auto* label = object().template Get<Label>();
        return label ? label->*member : None();
    }
    void SetValue(const Value& value)
    {
        if (auto* label = object().template Get<Label>()) label->*member = value;
    }

    void SetStartToCurrentValue() { from = GetValue(); }
    void SetEndToCurrentValue() { to = GetValue(); }
    void SetCurrentValueToStart() { SetValue(from); }
    void SetCurrentValueToEnd() { SetValue(to); }

protected:
    void Start(const Value& target)
    {
        from = GetValue();
        to = target;
        if (duration <= 0) SampleEnd();
    }
};

class TweenLabelEffectColor : public LabelEffectTween<Color, &Label::effectColor> {
    CLASS(TweenLabelEffectColor, Tweener)

    // Starts from the current colour. With a duration of 0, sets the new colour immediately.
    // TweenLabelEffectDistance::Begin() works in the same way.
    static TweenLabelEffectColor& Begin(SceneObject& object, float duration, Color color);
    Color None() const override { return {0, 0, 0, 1}; }

protected:
    void Apply(float factor) override;
};

class TweenLabelEffectDistance : public LabelEffectTween<Vector2, &Label::effectDistance> {
    CLASS(TweenLabelEffectDistance, Tweener)

    static TweenLabelEffectDistance& Begin(SceneObject& object, float duration, Vector2 distance);
    Vector2 None() const override { return {}; }

protected:
    void Apply(float factor) override;
};
