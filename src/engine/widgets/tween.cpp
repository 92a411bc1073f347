/*
 * Moves a progress between 0 and 1 in real time, bends it with an easing curve and passes the
 * result to the subclass's Apply, which sets an alpha, a position or a scale. Enabling a tween
 * starts its updates and disabling stops them, so the play methods just choose a direction and
 * enable it. The Begin methods reset a tween, then take the object's present state as its start.
 */
#include "engine/widgets/tween.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(Tweener)
DEFINE_CLASS(TweenAlpha)
DEFINE_CLASS(TweenPosition)
DEFINE_CLASS(TweenScale)

void Tweener::OnEnable()
{
    StartRealTimeUpdate();
}
void Tweener::OnDisable()
{
    StopRealTimeUpdate();
}

// Leaves `ease` and `speed` as an earlier use set them.
void Tweener::Restart(float newDuration, float newDelay)
{
    duration = newDuration;
    delay = newDelay;
    repeat = Repeat::Once;
    onFinished.Clear();
    backward = false;
    progress = waited = 0;
    SetEnabled(true);
}

void Tweener::PlayFromBeginning()
{
    progress = waited = 0;
    Apply(Factor(0));
    PlayForward();
}

// Keeps the progress, so a tween reversed halfway continues from where it is.
void Tweener::PlayForward()
{
    backward = false;
    SetEnabled(true);
}
void Tweener::PlayBackward()
{
    backward = true;
    SetEnabled(true);
}

void Tweener::Sample(float part)
{
    Apply(Factor(std::clamp(part, 0.0f, 1.0f)));
}

void Tweener::SampleEnd()
{
    progress = backward ? 0 : 1;
    Apply(Factor(progress));
    SetEnabled(false);
}

void Tweener::OnRealTimeUpdate(float realSeconds)
{
    realSeconds *= speed;
    if (waited < delay) {
        waited += realSeconds;
        Apply(Factor(progress)); // show the start during the delay
        if (waited < delay) return;
        // Only the time beyond the delay counts: with a delay of 0.5, 0.4 waited and an update of
        // 0.2, 0.1 remains.
        realSeconds = waited - delay;
    }
    // Without a duration, one step covers the whole way, which also avoids dividing by zero.
    const float step = duration > 0 ? realSeconds / duration : 1;
    progress += backward ? -step : step;
    const bool isOver = backward ? progress <= 0 : progress >= 1;
    if (isOver && repeat == Repeat::Loop) {
        // Carries the excess into the next round: 1.2 becomes 0.2, and backward -0.3 becomes 0.7.
        progress -= std::floor(progress);
    } else if (isOver && repeat == Repeat::BackAndForth) {
        // Reflects the excess at the end: 1.2 becomes 0.8. The clamp catches steps longer than a
        // whole way.
        progress = std::clamp(backward ? -progress : 2 - progress, 0.0f, 1.0f);
        backward = !backward;
    } else if (isOver) {
        SampleEnd();
        onFinished.Execute();
        return;
    }
    Apply(Factor(progress));
}

float Tweener::Factor(float t) const
{
    const float left = 1 - t;
    switch (ease) {
    case Ease::Linear: break;
    case Ease::In: return t * t;
    case Ease::Out: return 1 - left * left;
    case Ease::InOut: return t < 0.5f ? 2 * t * t : 1 - 2 * left * left;
    // Exceeds 1 from about t = 0.37, peaks near 1.1 and returns to 1.
    case Ease::Overshoot: return 1 - left * left * (2.7f * left - 1.7f);
    case Ease::Bounce:
        // Reaches the end, then bounces off it twice, the second time lower.
        if (t < 0.36f) return t * t / (0.36f * 0.36f);
        // A parabola that is 1 at 0.36 and 0.73 and dips to 0.75 midway; the next one dips to
        // 0.94.
        if (t < 0.73f) return 1 - 0.25f * (1 - std::pow((t - 0.545f) / 0.185f, 2.0f));
        return 1 - 0.06f * (1 - std::pow((t - 0.865f) / 0.135f, 2.0f));
    }
    return t;
}

namespace {
// Returns the alpha that the tween fades: the panel's, the widget's, or that of the first panel or widget below.
float* FindAlpha(const SceneObject& object)
{
    if (auto* panel = object.Get<Panel>()) return &panel->alpha;
    if (auto* widget = object.Get<Widget>()) return &widget->alpha;
    // Searches depth first, so a nested match in an earlier child wins over a later child.
    for (const auto& child : object.Children())
        if (float* alpha = FindAlpha(*child)) return alpha;
    return nullptr;
}
}

float TweenAlpha::Value() const
{
    const float* alpha = FindAlpha(object());
    return alpha ? *alpha : 1;
}

void TweenAlpha::SetValue(float value)
{
    if (float* alpha = FindAlpha(object())) *alpha = value;
}

TweenAlpha& TweenAlpha::Begin(SceneObject& object, float duration, float to, float delay)
{
    auto& tween = Tweener::Begin<TweenAlpha>(object, duration, delay);
    tween.from = tween.Value();
    tween.to = to;
    if (duration <= 0) tween.Sample(1); // onFinished runs in the next real-time update
    return tween;
}

void TweenPosition::Apply(float factor)
{
    const Vector3 place = Lerp(from, to, factor);
    if (inWorld)
        object().SetWorldPosition(place);
    else
        object().position = place;
}

TweenPosition& TweenPosition::Begin(SceneObject& object, float duration, Vector3 to, bool inWorld)
{
    auto& tween = Tweener::Begin<TweenPosition>(object, duration);
    tween.inWorld = inWorld;
    tween.from = inWorld ? object.WorldPosition() : object.position;
    tween.to = to;
    if (duration <= 0) tween.Sample(1); // onFinished runs in the next real-time update
    return tween;
}

TweenScale& TweenScale::Begin(SceneObject& object, float duration, Vector3 to)
{
    auto& tween = Tweener::Begin<TweenScale>(object, duration);
    tween.from = object.scale;
    tween.to = to;
    if (duration <= 0) tween.Sample(1); // onFinished runs in the next real-time update
    return tween;
}
