/*
 * Begin() gets a tween from Tweener, and Start() stores the label's current value and the target
 * in it. Apply() then writes the value that lies between them at the given factor.
 */
#include "ui/widgets/label_effect_tweens.h"

DEFINE_CLASS(TweenLabelEffectColor)
DEFINE_CLASS(TweenLabelEffectDistance)

TweenLabelEffectColor& TweenLabelEffectColor::Begin(SceneObject& object, float duration, Color color)
{
    auto& tween = Tweener::Begin<TweenLabelEffectColor>(object, duration);
    tween.Start(color);
    return tween;
}

void TweenLabelEffectColor::Apply(float factor)
{
    // From 0.2 to 1 with a factor of 0.5, this gives 0.2 + 0.8 * 0.5 = 0.6.
    const auto between = [factor](float from, float to) { return from + (to - from) * factor; };
    SetValue({between(from.r, to.r), between(from.g, to.g), between(from.b, to.b), between(from.a, to.a)});
}

TweenLabelEffectDistance& TweenLabelEffectDistance::Begin(SceneObject& object, float duration, Vector2 distance)
{
    auto& tween = Tweener::Begin<TweenLabelEffectDistance>(object, duration);
    tween.Start(distance);
    return tween;
}

void TweenLabelEffectDistance::Apply(float factor)
{
    SetValue(from + (to - from) * factor);
}
