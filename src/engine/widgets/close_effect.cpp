#include "engine/widgets/close_effect.h"

#include "engine/box_collider.h"
#include "engine/widgets/label.h"
#include "engine/widgets/puppet_view.h"
#include "engine/widgets/tween.h"

DEFINE_CLASS(CloseEffect)

namespace {
// Copies only what can be seen: the panels and widgets of an object and its active children.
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
            // Without its term, the copy keeps the text that was shown last.
            if (auto* label = dynamic_cast<Label*>(&copy)) label->term.clear();
            if (auto* view = dynamic_cast<PuppetView*>(&copy); view && view->puppet) {
                auto& body = to.Add<Puppet>();
                body.CopyFrom(*view->puppet);
                view->puppet = &body;
            }
        }
    }
    for (const auto& child : from.Children())
        if (child->isActiveSelf()) CopyLooks(*child, SceneObject::Create("", &to));
}
}

// A destroyed object still gets updates until the frame ends. Creating the copy here puts it on the screen before this
// frame is drawn without the object.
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
    if (!parent || !parent->isActive()) return;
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
