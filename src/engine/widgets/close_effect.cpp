#include "engine/widgets/close_effect.h"

#include "engine/box_collider.h"
#include "engine/widgets/label.h"
#include "engine/widgets/puppet_view.h"
#include "engine/widgets/tween.h"

DEFINE_CLASS(CloseEffect)

namespace {
// All that is seen, and nothing that does anything.
void CopyLooks(const SceneObject& from, SceneObject& to)
{
    to.position = from.position;
    to.rotation = from.rotation;
    to.scale = from.scale;
    to.size = from.size;
    for (const auto& behaviour : from.Behaviours()) {
        if (!behaviour->isEnabled() || (behaviour->isDying() && !from.isDying())) continue;
        if (const auto* panel = dynamic_cast<const Panel*>(behaviour.get())) {
            auto& copy = to.Add<Panel>();
            copy.alpha = panel->alpha;
            copy.depth = panel->depth;
            copy.clip = panel->clip;
        } else if (dynamic_cast<const Widget*>(behaviour.get())) {
            Behaviour& copy = to.Add(behaviour->Class());
            behaviour->Class().CopyFields(*behaviour, copy);
            if (auto* label = dynamic_cast<Label*>(&copy)) label->term.clear(); // it says what it said last
            if (auto* view = dynamic_cast<PuppetView*>(&copy); view && view->puppet) {
                auto& body = to.Add<Puppet>();
                body.StandAs(*view->puppet);
                view->puppet = &body;
            }
        }
    }
    for (const auto& child : from.Children())
        if (child->isActiveSelf()) CopyLooks(*child, SceneObject::Create("", &to));
}
}

// What is destroyed goes on moving until the frame ends: its image stands in its place before the frame is drawn.
void CloseEffect::OnRealTimeUpdate(float)
{
    if (!object().isDying()) return;
    StopRealTimeUpdate();
    Leave();
}

void CloseEffect::OnDisable()
{
    StopRealTimeUpdate();
    if (!object().isDying() && !object().isActiveSelf()) Leave();
}

void CloseEffect::Leave() const
{
    SceneObject* parent = object().Parent();
    if (!parent || parent->isDying() || !parent->isActive()) return;
    SceneObject& image = SceneObject::Create("", parent);
    CopyLooks(object(), image);
    TweenScale::Begin(image, duration, object().scale * scale);
    TweenAlpha::Begin(image, duration, 0).onFinished.Set({&image, [&image] { Destroy(image); }});
    if (guardDuration <= 0) return;
    SceneObject& guard = SceneObject::Create("", parent);
    guard.position = object().position;
    guard.size = object().size;
    if (const auto* panel = object().Get<Panel>()) guard.Add<Panel>().depth = panel->depth;
    guard.Add<BoxCollider>();
    TweenScale::Begin(guard, guardDuration, guard.scale).onFinished.Set({&guard, [&guard] { Destroy(guard); }});
}
