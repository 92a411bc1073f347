/*
 * Plays named states and reports their course to listeners. Find() turns a name into a set of
 * tweens or a controller's state with its clip, and Begin() makes that the current state in `now`.
 * Each update then plays the states of raised triggers, reports a change of state, advances the
 * time while reporting the clip's events, and poses the puppet. Listeners and event receivers may
 * call Play() in the middle of this, so a count of plays tells when to stop.
 */
#include "engine/animator.h"

#include "engine/puppet.h"
#include "engine/timeline.h"
#include "engine/widgets/tween.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(Animator)
DEFINE_CLASS(PlayState)

void Animator::OnWake()
{
    if (!controller) return;
    // Clips() promises that clips are never deleted. Resources only releases assets without a Ref, so keep a Ref to
    // each controller.
    static std::vector<Ref<AnimatorController>>& used = *new std::vector<Ref<AnimatorController>>;
    // Animators can share a controller, so add it only once. The vector itself is never destroyed,
    // not even at exit.
    if (std::find(used.begin(), used.end(), controller) == used.end()) used.push_back(controller);

    // A copy, so that each animator changes only its own values.
    parameters = controller->Parameters();
    for (std::size_t i = 0; i < parameters.size(); ++i)
        if (parameters[i].name == "SpeedScale" && parameters[i].kind == AnimatorParameterKind::Float)
            speedScale = static_cast<int>(i);
    // A state that was played before waking is kept. Otherwise the controller's first state is the
    // default.
    if (!now && !controller->States().empty()) Begin(Find(controller->States().front().name));
}

void Animator::OnEnable()
{
    timeline = object().GetAbove<Timeline>();
    puppet = object().GetBelow<Puppet>();
    const Vector3 place = object().WorldPosition();
    // MovePuppet() uses only the fraction: at x = 10 and z = 5 this is 8.065, so a loop is shown
    // 0.065 of its length ahead. It must not be negative, because fmod() would keep the sign.
    phase = std::abs(place.x * 0.618f + place.z * 0.377f);
    StartRealTimeUpdate();
}

// --- playing states

Animator::Playing Animator::Find(std::string_view name) const
{
    // Tween sets take precedence over a controller's state of the same name. The result points
    // into `states`, so don't resize that vector while one of its sets plays.
    for (const TweenState& set : states)
        if (set.name == name) return {.tweens = &set};
    if (controller)
        for (const AnimatorController::State& state : controller->States())
            if (state.name == name) return {.state = &state, .clip = ClipOf(state)};
    return {};
}

const AnimationClip* Animator::ClipOf(const AnimatorController::State& state) const
{
    // From weakest to strongest: the state's name, its own clip, this figure's override, the
    // chosen variant.
    const auto other = std::find_if(overrides.begin(), overrides.end(),
                                    [&](const Override& override) { return override.state == state.name; });
    std::string_view clip = state.clip.empty() ? state.name : state.clip;
    if (other != overrides.end()) clip = other->clip;
    // Variants count from 1: the value 2 selects variants[1]. A missing parameter, 0, a negative
    // value or one beyond the list keeps the clip chosen so far.
    const auto variant = static_cast<std::size_t>(std::max(GetInt(state.variantParameter), 0));
    if (variant > 0 && variant <= state.variants.size()) clip = state.variants[variant - 1];
    return controller->FindClip(clip);
}

bool Animator::Play(std::string_view state, float)
{
    const Playing next = Find(state);
    if (next) Begin(next);
    return bool(next);
}

void Animator::Begin(const Playing& next)
{
    // Stop the previous state's repeating tweens, which would never end.
    if (now.tweens)
        for (const Ref<Tweener>& tween : now.tweens->tweens)
            if (tween && tween->repeat != Repeat::Once) {
                tween->Sample(0);
                tween->SetEnabled(false);
            }
    now = next;
    // Also counts a restart of the same state, which comparing `now` with `reported` can't reveal.
    ++plays;
    if (now.tweens)
        for (const Ref<Tweener>& tween : now.tweens->tweens)
            if (tween) tween->PlayFromBeginning();
}

std::vector<std::pair<std::string, const AnimationClip*>> Animator::Clips() const
{
    std::vector<std::pair<std::string, const AnimationClip*>> list;
    if (controller)
        for (const AnimatorController::State& state : controller->States())
            if (const AnimationClip* clip = ClipOf(state)) list.emplace_back(state.name, clip);
    return list;
}

void Animator::SetSpeed(float value)
{
    speed = value;
    // Tweens keep their own time, so they need the factor themselves. Clips get it in
    // OnRealTimeUpdate().
    for (const TweenState& set : states)
        for (const Ref<Tweener>& tween : set.tweens)
            if (tween) tween->speed = value;
}

AnimatorStateInfo Animator::CurrentState() const
{
    return Info(now);
}

AnimatorStateInfo Animator::Info(const Playing& playing) const
{
    AnimatorStateInfo info;
    info.speedMultiplier = SpeedScale();
    if (playing.tweens) {
        info.name = playing.tweens->name;
        // A set lasts until its latest tween ends: a delay of 0.5 and a duration of 1 give 1.5
        // seconds. Repetitions don't count.
        for (const Ref<Tweener>& tween : playing.tweens->tweens)
            if (tween) info.length = std::max(info.length, tween->delay + tween->duration);
    } else if (playing.state) {
        info.name = playing.state->name;
        info.tag = playing.state->tag;
        info.speed = playing.state->speed;
        info.loop = playing.state->loop;
        if (playing.clip) info.length = playing.clip->length;
    }
    // A state without a length counts as finished, which also avoids a division by zero.
    info.normalizedTime = info.length > 0 ? playing.time / info.length : 1;
    return info;
}

// --- the update

void Animator::OnRealTimeUpdate(float realSeconds)
{
    if (isDying()) return;
    // Triggers come first, so that a state they play is reported as entered before its time
    // advances in this same update.
    PlayTriggered();
    ReportTransition();
    const float seconds = (timeline ? timeline->deltaTime() : realSeconds) * speed;
    if (now.state)
        Advance(seconds * now.state->speed * SpeedScale());
    else
        now.time += seconds;
    if (puppet) MovePuppet(seconds);
}

void Animator::MovePuppet(float seconds)
{
    if (!puppet->isActive()) return;
    if (now.clip) {
        const float length = std::max(now.clip->length, 0.001f);
        // The phase shifts only the pose. Events and `normalizedTime` follow the unshifted time.
        puppet->Pose(*now.clip, now.state->loop ? std::fmod(now.time + phase * length, length) : now.time);
    }
    puppet->Turn(seconds);
}

void Animator::PlayTriggered()
{
    for (AnimatorParameter& parameter : parameters)
        if (parameter.kind == AnimatorParameterKind::Trigger && parameter.whole) {
            // Lower the trigger even if no state has its name. If several are raised, the last one
            // in the list decides which state remains.
            parameter.whole = 0;
            Play(parameter.name);
        }
}

void Animator::ReportTransition()
{
    if (now == reported) return;
    // Store the new state before calling listeners, so that a state they play differs from
    // `reported` and is noticed in the next update.
    const Playing cut = std::exchange(reported, now);
    if (cut.state && cut.state->tellsWhenCut && cut.state->listener)
        cut.state->listener->OnStateExit(*this, Info(cut), 0);
    // The exit listener may have played another state. Then this one is no longer current, and its
    // entry isn't reported.
    if (!now.state || !now.state->listener || !(now == reported)) return;
    // Keep the listener and the info, because the first call may change `now`, while the second
    // must still describe the entered state.
    const Ref<AnimatorStateListener> listener = now.state->listener;
    const AnimatorStateInfo info = Info(now);
    listener->OnStateEnter(*this, info, 0);
    listener->OnStateEnter(*this, info, 0, *controller);
}

void Animator::Advance(float seconds)
{
    const int play = plays;
    // Without a clip, a state that doesn't loop is over as soon as its time reaches a millisecond.
    const float length = now.clip ? std::max(now.clip->length, 0.001f) : 0.001f;
    // Keep `time` small: after days in one state, it would be so large that adding a frame's length has no effect.
    if (now.state->loop && now.time > 1000 * length) now.time = length + std::fmod(now.time, length);
    const float before = now.time;
    now.time += seconds;
    // `reported` is a copy. If the state is cut later, its exit is described with this time.
    reported.time = now.time;

    // Report the clip's events. A long frame may play a loop to its end several times.
    const bool loops = now.state->loop;
    // True only in the one frame that crosses the end. After that, `before` is no longer below
    // `length`, so neither the end nor events are reported again.
    const bool isOver = !loops && before < length && now.time >= length;
    if (loops) {
        // With a length of 2, `before` 3.5 and a frame of 3 seconds, this reports 1.5 to the end,
        // then 0 to the end, then 0 to 0.5.
        float from = before - std::floor(before / length) * length;
        float left = seconds;
        while (left > 0) {
            const float to = from + left;
            if (!ReportEvents(from, to, to >= length)) return;
            left = to - length;
            from = 0;
        }
        // Choose the variant anew when a repetition begins, so that a changed parameter never
        // swaps the clip halfway.
        if (!now.state->variants.empty() && std::floor(before / length) < std::floor(now.time / length))
            now.clip = ClipOf(*now.state);
    } else if (before < length && !ReportEvents(before, now.time, isOver)) {
        return;
    }

    const Ref<AnimatorStateListener> listener = now.state->listener;
    if (!isOver || !now.state->returns) {
        if (listener) listener->OnStateUpdate(*this, Info(now), 0);
        return;
    }
    // Describe the ended state before Begin() replaces it.
    const AnimatorStateInfo ended = Info(now);
    Begin(Find(controller->States().front().name));
    // Forget the ended state, so that ReportTransition() doesn't report its exit a second time,
    // and reports an entry even if the first state follows itself.
    reported = {};
    if (listener) listener->OnStateExit(*this, ended, 0);
    // One more play means that only the Begin() above has run. If the exit listener played
    // something else, the next update reports that.
    if (plays == play + 1) ReportTransition();
}

// Reports the clip's events from the time `from` until just before `to` or, with `toEnd`, until the end of the clip.
// Stops and returns false if a receiver plays another state.
bool Animator::ReportEvents(float from, float to, bool toEnd)
{
    if (!now.clip) return true;
    const int play = plays;
    for (const AnimationClip::Event& event : now.clip->events) {
        // An event exactly at `to` waits for the next call, where it equals `from`, so it is
        // reported once.
        if (event.time < from || (event.time >= to && !toEnd)) continue;
        const bool isRenamed = event.name == "Hit" && !now.state->hit.empty();
        const AnimationEvent message{isRenamed ? now.state->hit : event.name, event.parameter, Info(now)};
        // Use an index and read the size each time, because a receiver may add or remove
        // behaviours, which would invalidate iterators.
        for (std::size_t i = 0; i < object().Behaviours().size(); ++i) {
            Behaviour& behaviour = *object().Behaviours()[i];
            if (behaviour.isDying()) continue;
            if (auto* receiver = dynamic_cast<AnimationEventReceiver*>(&behaviour)) receiver->OnAnimationEvent(message);
        }
        // All receivers get the current event, but the clip's later events are dropped.
        if (plays != play) return false;
    }
    return true;
}

// --- parameters

float Animator::SpeedScale() const
{
    // The index stays valid because `parameters` is filled only in OnWake().
    return speedScale < 0 ? 1 : parameters[static_cast<std::size_t>(speedScale)].number;
}

const std::vector<AnimatorParameter>& Animator::Parameters() const
{
    static const std::vector<AnimatorParameter> none;
    return isActive() ? parameters : none;
}

const AnimatorParameter* Animator::Find(std::string_view name, AnimatorParameterKind kind) const
{
    for (const AnimatorParameter& parameter : parameters)
        if (parameter.kind == kind && parameter.name == name) return &parameter;
    return nullptr;
}

AnimatorParameter* Animator::Find(std::string_view name, AnimatorParameterKind kind)
{
    return const_cast<AnimatorParameter*>(std::as_const(*this).Find(name, kind));
}

float Animator::GetFloat(std::string_view name) const
{
    const AnimatorParameter* parameter = Find(name, AnimatorParameterKind::Float);
    return parameter ? parameter->number : 0;
}

int Animator::GetInt(std::string_view name) const
{
    const AnimatorParameter* parameter = Find(name, AnimatorParameterKind::Int);
    return parameter ? parameter->whole : 0;
}

bool Animator::GetBool(std::string_view name) const
{
    const AnimatorParameter* parameter = Find(name, AnimatorParameterKind::Bool);
    return parameter && parameter->whole;
}

void Animator::SetFloat(std::string_view name, float value)
{
    if (AnimatorParameter* parameter = Find(name, AnimatorParameterKind::Float)) parameter->number = value;
}

void Animator::SetInt(std::string_view name, int value)
{
    if (AnimatorParameter* parameter = Find(name, AnimatorParameterKind::Int)) parameter->whole = value;
}

void Animator::SetBool(std::string_view name, bool value)
{
    if (AnimatorParameter* parameter = Find(name, AnimatorParameterKind::Bool)) parameter->whole = value;
}

void Animator::SetTrigger(std::string_view name)
{
    // Only raises a flag, so several calls before the next update play the state once.
    if (AnimatorParameter* parameter = Find(name, AnimatorParameterKind::Trigger)) parameter->whole = 1;
}

void Animator::ResetTrigger(std::string_view name)
{
    if (AnimatorParameter* parameter = Find(name, AnimatorParameterKind::Trigger)) parameter->whole = 0;
}

void PlayState::Play()
{
    if (auto* animator = object().Get<Animator>()) animator->Play(state);
}
