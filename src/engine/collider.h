// Boxes and spheres in the world, for collisions and raycasts. A trigger reports other colliders that enter or leave
// it. Flat boxes belong to the interface and only receive touches (input.h).
#pragma once

#include "engine/scene_object.h"

#include <functional>

class Collider : public Behaviour {
    CLASS(Collider, Behaviour)
    FIELDS_OF(Super, center, isTrigger)

    Vector3 center{};       // relative to the object
    bool isTrigger = false; // reports collisions to the ContactListeners on its object

    // Returns the box around the collider, parallel to the world's axes.
    virtual Bounds WorldBounds() const = 0;
    virtual bool isInWorld() const { return true; }
    // Returns whether the two colliders overlap or touch. Two boxes are compared by their WorldBounds(), so rotated
    // ones count as larger than they are.
    bool Meets(const Collider& other) const;
    // Returns how far the ray travels before it enters the collider, as a multiple of `direction`; or a negative number
    // if it misses.
    virtual float RayDistance(Vector3 from, Vector3 direction) const = 0;

    // Returns the first active collider that a ray hits, or `nullptr`. With `counts`, skips objects for which it
    // returns false.
    static Collider* Raycast(Vector3 from, Vector3 direction,
                             const std::function<bool(const SceneObject&)>& counts = {});

    void OnEnable() override;
    void OnDisable() override;

protected:
    // Returns the point of the collider that is nearest to `point`. Both are in the world.
    virtual Vector3 NearestPoint(Vector3 point) const = 0;

private:
    static void ReportAllContacts();
    void ReportContacts();
    std::vector<Ref<Collider>> inside; // colliders that were inside this trigger in the last frame
};

class SphereCollider : public Collider {
    CLASS(SphereCollider, Collider)
    FIELDS_OF(Super, radius)

    float radius = 0.5f; // multiplied by the largest component of the object's scale

    float WorldRadius() const;
    Bounds WorldBounds() const override;
    float RayDistance(Vector3 from, Vector3 direction) const override;

protected:
    Vector3 NearestPoint(Vector3 point) const override;
};

// An interface for behaviours on the object of a trigger. OnTriggerExit is also called if the other collider is
// disabled, but not if it is destroyed.
class ContactListener {
public:
    virtual ~ContactListener() = default;
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {} // called in every frame after OnTriggerEnter, until OnTriggerExit
    virtual void OnTriggerExit(Collider&) {}
};
