// The body of a unit on the battlefield, with everything that lets it move, be seen and be hit. It is cloned from the
// unit's template when the unit enters the battlefield, and disposed when the unit is deactivated.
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

    // All enabled figures, oldest first.
    static inline std::vector<Ref<Figure>> list;

    FigureStateID state = FigureStateID::None; // the state entered last
    std::string targetSID;                     // SID of the targeted unit; empty if there is none
    std::string figureName;                    // name of its template

    Event<> onStart, onEnable, onDisable;           // raised when the scene object starts, is enabled or disabled
    Event<> onInitialize, onActivate, onDeactivate; // raised by the events of `unit` with the same names

    // --- components, found before onStart
    SphereCollider* box = nullptr; // a sphere, despite its name; ranges are measured from its edge, not its centre
    Animator* animator = nullptr;
    LocalClock* clock = nullptr; // paused while a hit or a condition such as `isFrozen` stops the unit
    Timeline* timeline = nullptr;
    AttachmentControl* attachmentControl = nullptr;
    ScaleControl* scaleControl = nullptr;
    OffsetControl* offsetControl = nullptr;
    MotionControl* motionControl = nullptr;
    MaterialControl* materialControl = nullptr;
    RadiusControl* radiusControl = nullptr;
    SpeedControl* speedControl = nullptr;
    // An active figure has one of these: an agent if it can walk, otherwise an obstacle.
    Ref<NavigationAgent> pathfinder;
    Ref<NavigationObstacle> obstacle;

    Ref<Unit> unit;
    std::unique_ptr<FigureStateMachine> AI; // `nullptr` unless the unit is active

    bool isInitialized() const { return unit; }
    bool isActivated() const { return AI != nullptr; }
    Vector3 position() const { return object().WorldPosition(); }

    // Binds the figure to a unit and subscribes to the unit's events. Deactivates the unit that it had before.
    void Initialize(Unit& unit);
    // Deactivates all units and disposes their figures. Takes several frames if there are many.
    static Coroutine Clear();
    // Updates the posts of all units on the battlefield. Nothing calls it yet.
    static void UpdatePivot();
    // Returns the name of the unit's faction, "Retired" if the unit retires or surrenders, "Untagged" without a unit.
    std::string tag() const;
    // Finds the components again. Call it after adding or removing one.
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
