// Bodies in the world that meet: boxes and spheres. A trigger tells who comes into it and who leaves;
// rays find what they hit first. Flat boxes belong to the interface: they are only touched (touch.h).
#pragma once

#include "engine/scene_object.h"

#include <functional>

class Collider : public Behaviour {
    CLASS(Collider, Behaviour)
    FIELDS_OF(Super, center, isTrigger)

    Vector3 center{};       // from the object's place, in its own units
    bool isTrigger = false; // watches the others; see ContactListener

    // The upright box around it, in the world.
    virtual Bounds WorldBounds() const = 0;
    virtual bool isInWorld() const { return true; }
    // Whether the two overlap, or touch. For two boxes their bounds decide.
    bool Meets(const Collider& other) const;
    // How far along `direction`, in its lengths, the ray enters it; negative when it never does.
    virtual float RayDistance(Vector3 from, Vector3 direction) const = 0;

    // The first that a ray meets, of those whose objects count; none when it meets nothing.
    static Collider* Raycast(Vector3 from, Vector3 direction,
                             const std::function<bool(const SceneObject&)>& counts = {});

    void OnEnable() override;
    void OnDisable() override;

protected:
    // The point of it that is nearest to another, in the world.
    virtual Vector3 NearestPoint(Vector3 point) const = 0;

private:
    static void TellContacts();
    void Watch();
    std::vector<Ref<Collider>> inside; // this trigger
};

class SphereCollider : public Collider {
    CLASS(SphereCollider, Collider)
    FIELDS_OF(Super, radius)

    float radius = 0.5f; // in the object's own units; the largest scale counts

    float WorldRadius() const;
    Bounds WorldBounds() const override;
    float RayDistance(Vector3 from, Vector3 direction) const override;

protected:
    Vector3 NearestPoint(Vector3 point) const override;
};

// For behaviours on a trigger's object. A body that is disabled inside leaves, too; one that is destroyed
// goes without a word.
class ContactListener {
public:
    virtual ~ContactListener() = default;
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {} // each frame after that
    virtual void OnTriggerExit(Collider&) {}
};
