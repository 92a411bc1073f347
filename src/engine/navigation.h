// Walking on the battlefield. A mesh describes where agents can walk. They avoid each other and anything else that is a
// NavigationBody. All agents move together once a frame, after the OnUpdate hooks.
#pragma once

#include "engine/real_time_update.h"
#include "engine/scene_object.h"

#include <memory>
#include <vector>

// A flat, rectangular area with its object in the middle. Box colliders below this object make holes in it if they are
// on the layer "Obstacle".
class NavigationMesh : public Behaviour, private RealTimeUpdate {
    CLASS(NavigationMesh, Behaviour)
    FIELDS_OF(Super, size)
    NavigationMesh();
    ~NavigationMesh() override;

    static inline Ref<NavigationMesh> i; // the mesh that woke last, which all agents use

    Vector2 size{12, 20}; // metres along the x and z axes

    bool isWalkable(Vector3 point) const;

    void OnWake() override;
    void OnDestroy() override;

private:
    friend class NavigationBody;
    void OnRealTimeUpdate(float realSeconds) override;
    struct Crowd;
    std::unique_ptr<Crowd> crowd;
};

// The base of everything that takes up space on the battlefield.
class NavigationBody : public Behaviour {
    CLASS(NavigationBody, Behaviour)
    FIELDS_OF(Super, radius)

    float radius = 0.3f; // metres

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class NavigationMesh;
    static inline std::vector<NavigationBody*> list; // all active bodies
    Ref<NavigationMesh> mesh;                        // the mesh whose crowd the body has joined
    int place = -1;                                  // the body's index in that crowd, or -1
};

// A body that agents walk around.
class NavigationObstacle : public NavigationBody {
    CLASS(NavigationObstacle, NavigationBody)
};

class NavigationAgent : public NavigationBody {
    CLASS(NavigationAgent, NavigationBody)

    // The seconds in these fields pass at the speed of the object's Timeline.
    float speed = 3.5f;         // the maximum, in metres per second
    float angularSpeed = 360;   // degrees per second
    float acceleration = 8;     // metres per second, gained in each second
    int avoidancePriority = 50; // has no effect
    float stoppingDistance = 0; // metres from the destination

    // Makes the agent walk to a point. It stops as soon as it is within the stopping distance. If something else
    // changes the position of the object, the agent continues from there.
    void SetDestination(Vector3 point);
    Vector3 Destination() const { return destination; }
    // Moves the agent to a point immediately, and cancels its destination.
    void Warp(Vector3 point);

private:
    friend class NavigationMesh;
    Vector3 destination, requested; // `requested` is the destination for which the crowd has planned a path
    bool hasDestination = false;
    // `milestone` is where the agent last made progress. If it stays near this place for a second, it is stuck among
    // other bodies, and doesn't try to avoid them for a while.
    Vector3 milestone;
    float sinceMilestone = 0; // seconds
    float ignoresOthers = 0;  // for this many more seconds
};
