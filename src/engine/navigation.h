// Walking on the battlefield: a mesh that says where one can walk, agents that find their way on it round obstacles
// and each other, and obstacles that stand. All walk together, once a frame, after the updates.
#pragma once

#include "engine/real_time_update.h"
#include "engine/scene_object.h"

#include <memory>
#include <vector>

// A flat field around its object. Box colliders below it on the layer "Obstacle" are holes in it.
class NavigationMesh : public Behaviour, private RealTimeUpdate {
    CLASS(NavigationMesh, Behaviour)
    FIELDS_OF(Super, size)
    NavigationMesh();
    ~NavigationMesh() override;

    static inline Ref<NavigationMesh> i; // the one that woke last; all walk on it

    Vector2 size{12, 20}; // metres across and away

    // Whether one can walk there.
    bool Holds(Vector3 point) const;

    void OnWake() override;
    void OnDestroy() override;

private:
    friend class NavigationBody;
    void OnRealTimeUpdate(float realSeconds) override;
    struct Crowd;
    std::unique_ptr<Crowd> crowd;
};

// A capsule around which others walk.
class NavigationBody : public Behaviour {
    CLASS(NavigationBody, Behaviour)
    FIELDS_OF(Super, radius)

    float radius = 0.3f; // metres

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class NavigationMesh;
    static inline std::vector<NavigationBody*> list; // all that are active
    Ref<NavigationMesh> mesh;                        // on which it has its place in the crowd
    int place = -1;
};

class NavigationObstacle : public NavigationBody {
    CLASS(NavigationObstacle, NavigationBody)
};

class NavigationAgent : public NavigationBody {
    CLASS(NavigationAgent, NavigationBody)

    float speed = 3.5f;         // metres a second by the object's own clock; reads as it was set, also while standing
    float angularSpeed = 360;   // degrees a second by the same clock
    float acceleration = 8;     // metres a second more in each second
    int avoidancePriority = 50; // kept for who reads it: all give way alike
    float stoppingDistance = 0;

    // Walks there, and stands at or inside the stopping distance. Put somewhere else it goes on from there.
    void SetDestination(Vector3 point);
    Vector3 Destination() const { return destination; }
    // Stands there at once and forgets its way.
    void Warp(Vector3 point);

private:
    friend class NavigationMesh;
    Vector3 destination, asked; // the second as the crowd knows it
    bool hasDestination = false;
    // Who gets nowhere between those who stand is let through.
    Vector3 milestone;
    float sinceMilestone = 0, letThrough = 0; // seconds
};
