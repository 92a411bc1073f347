// The body of a unit on the battlefield: how it moves, is seen and is hit. A unit gets a new one from its
// template for every battle and loses it when it is deactivated.
#pragma once

#include "core/world_object.h"
#include "engine/event.h"
#include "engine/timeline.h"
#include "figures/figure_state_machine.h"

#include <memory>
#include <string>
#include <vector>

class Animator;
class AttachmentControl;
class MaterialControl;
class MotionControl;
class NavigationAgent;
class NavigationObstacle;
class OffsetControl;
class RadiusControl;
class ScaleControl;
class SpeedControl;
class SphereCollider;

class Figure : public WorldObject {
    CLASS(Figure, WorldObject)

    // All on the field, in the order in which they came.
    static inline std::vector<Ref<Figure>> list;

    FigureStateID state = FigureStateID::None; // the last that was entered
    std::string targetSID;                     // of the unit at which it aims
    std::string figureName;                    // of its template

    Event<> onStart, onEnable, onDisable; // of the object
    Event<> onInitialize, onActivate;     // of its unit
    Event<> onDeactivate;                 // while it has its unit still

    // --- its parts, from the start on
    SphereCollider* box = nullptr; // its radius is the unit's in all ranges, its bounds those in all areas
    Animator* animator = nullptr;
    LocalClock* clock = nullptr; // stands while the unit is held
    Timeline* timeline = nullptr;
    AttachmentControl* attachmentControl = nullptr;
    ScaleControl* scaleControl = nullptr;
    OffsetControl* offsetControl = nullptr;
    MotionControl* motionControl = nullptr;
    MaterialControl* materialControl = nullptr;
    RadiusControl* radiusControl = nullptr;
    SpeedControl* speedControl = nullptr;
    // One of the two while it is active: what walks has an agent, what stands is an obstacle.
    Ref<NavigationAgent> pathfinder;
    Ref<NavigationObstacle> obstacle;

    Ref<Unit> unit;
    std::unique_ptr<FigureStateMachine> AI; // while the unit is active

    bool isInitialized() const { return unit; }
    bool isActivated() const { return AI != nullptr; }
    Vector3 position() const { return object().WorldPosition(); }

    // Binds it to its unit, whose events it follows from now on.
    void Initialize(Unit& unit);
    // Empties the field, figure by figure, a frame's share at a time.
    static Coroutine Clear();
    // Tells every unit on the field where its post is now.
    static void UpdatePivot();
    // The name of its side. "Retired" once it falls, and "Untagged" without a unit.
    std::string tag() const;
    // Looks its parts up anew, after something was added to the body or taken away.
    void CacheComponents();
    std::string ToString() const { return object().name; }

    void OnSpawnedRoutine() override {}
    void OnStartRoutine() override;
    void OnEnableRoutine() override;
    void OnDisposeRoutine() override;
    void OnDisableRoutine() override;

private:
    void InitializeWithUnit() { onInitialize.Raise(); }
    void Activate();
    void Deactivate();
};
