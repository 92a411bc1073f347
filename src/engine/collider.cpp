/*
 * Keeps a list of the enabled colliders, which serves both raycasts and triggers. Enabling a
 * collider adds it to the list and registers ReportAllContacts with the frame loop. Each report
 * finds what overlaps a trigger now, compares that with the set kept from its previous report, and
 * tells the listeners on the trigger's object. Bounds, ray distances and nearest points come from
 * the shapes through virtual methods.
 */
#include "engine/collider.h"

#include "engine/frame_loop.h"
#include "engine/log.h"

#include <algorithm>

DEFINE_CLASS(Collider)
DEFINE_CLASS(SphereCollider)

namespace {
std::vector<Collider*> colliders; // all that are active
}

bool Collider::Meets(const Collider& other) const
{
    if (!WorldBounds().Meets(other.WorldBounds())) return false;
    // A sphere meets another collider if the nearest point of that collider lies within the sphere's radius.
    const auto* sphere = dynamic_cast<const SphereCollider*>(this);
    const Collider* second = &other;
    // With two spheres, this one gives the centre and radius, the other the nearest point. For
    // radii 1 and 2 with centres 3 apart, that point is 1 away from this centre, and 1 <= 1 counts
    // as touching.
    if (!sphere) {
        sphere = dynamic_cast<const SphereCollider*>(&other);
        second = this;
    }
    if (!sphere) return true;
    const Vector3 middle = sphere->WorldBounds().center;
    return (second->NearestPoint(middle) - middle).Length() <= sphere->WorldRadius();
}

Collider* Collider::Raycast(Vector3 from, Vector3 direction, const std::function<bool(const SceneObject&)>& counts)
{
    Collider* first = nullptr;
    float shortest = 0;
    for (Collider* collider : colliders) {
        if (!collider->isActive() || !collider->isInWorld() || (counts && !counts(collider->object()))) continue;
        const float way = collider->RayDistance(from, direction);
        // `shortest` means nothing until there is a first hit. On a tie, the collider that was
        // enabled earlier wins.
        if (way < 0 || (first && way >= shortest)) continue;
        first = collider;
        shortest = way;
    }
    return first;
}

void Collider::OnEnable()
{
    FrameLoop::onContacts.AddOnce(&Collider::ReportAllContacts);
    colliders.push_back(this);
}

void Collider::OnDisable()
{
    std::erase(colliders, this);
    // Listeners get no notice of this. After enabling again, whatever still overlaps is reported
    // as entering.
    inside.clear();
}

void Collider::ReportAllContacts()
{
    // Copy the list, because listeners may enable and disable colliders.
    std::vector<Ref<Collider>> triggers;
    for (Collider* collider : colliders)
        if (collider->isTrigger) triggers.emplace_back(collider);
    for (const auto& trigger : triggers)
        if (trigger->isActive()) trigger->ReportContacts();
}

void Collider::ReportContacts()
{
    const auto report = [this](void (ContactListener::*notice)(Collider&), Collider& other) {
        for (std::size_t i = 0; i < object().Behaviours().size(); ++i) {
            Behaviour& behaviour = *object().Behaviours()[i];
            auto* listener = behaviour.isActive() ? dynamic_cast<ContactListener*>(&behaviour) : nullptr;
            if (listener) RunSafely(behaviour.Class().name, [&] { (listener->*notice)(other); });
        }
    };
    std::vector<Ref<Collider>> before = std::exchange(inside, {});
    for (Collider* other : colliders)
        if (&other->object() != &object() && other->isActive() && other->isInWorld() && Meets(*other))
            inside.emplace_back(other);
    // A listener may disable this trigger, which clears `inside`, so the loops below need a copy.
    const std::vector<Ref<Collider>> now = inside;
    const auto isIn = [](const std::vector<Ref<Collider>>& list, const Ref<Collider>& collider) {
        return std::any_of(list.begin(), list.end(), [&](const auto& entry) { return entry.Get() == collider.Get(); });
    };
    // If A and B were inside and now B and C are, A exits first; then the next loop reports B as
    // staying and C as entering.
    for (const auto& other : before)
        if (other && !other->isDying() && !isIn(now, other)) report(&ContactListener::OnTriggerExit, *other);
    for (const auto& other : now)
        report(isIn(before, other) ? &ContactListener::OnTriggerStay : &ContactListener::OnTriggerEnter, *other);
}

float SphereCollider::WorldRadius() const
{
    const Vector3 scale = object().WorldScale();
    return radius * std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
}

Bounds SphereCollider::WorldBounds() const
{
    const float reach = WorldRadius();
    return {object().ToWorld(center), {reach, reach, reach}};
}

float SphereCollider::RayDistance(Vector3 from, Vector3 direction) const
{
    // Solves |from + t * direction - middle| = radius, and returns the smaller t. Returns 0 if the ray starts inside,
    // and -1 if it misses.
    const Vector3 way = object().ToWorld(center) - from;
    const float a = direction.LengthSquared(), b = Dot(way, direction);
    const float c = way.LengthSquared() - WorldRadius() * WorldRadius();
    if (c <= 0) return 0;
    // From the origin with direction (2, 0, 0), a sphere of radius 1 at (5, 0, 0) gives a = 4, b =
    // 10, c = 24 and inner = 4, so the result is (10 - 2) / 4 = 2. A negative b means that the
    // sphere lies behind the start.
    const float inner = b * b - a * c;
    return a == 0 || inner < 0 || b < 0 ? -1 : (b - std::sqrt(inner)) / a;
}

Vector3 SphereCollider::NearestPoint(Vector3 point) const
{
    const Vector3 middle = object().ToWorld(center), way = point - middle;
    const float distance = way.Length(), reach = WorldRadius();
    return distance <= reach ? point : middle + way * (reach / distance);
}
