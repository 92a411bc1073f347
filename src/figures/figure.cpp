/*
 * Ties a reusable body to the unit that it shows at the moment. The scene object's events find the
 * components and keep enabled figures in `list`; Initialize then binds a unit, whose own events
 * call Activate and Deactivate. The components listen to the figure's events, so the order of
 * steps in these methods decides what they find. Deactivate undoes the bindings, after which the
 * body can take another unit.
 */
#include "figures/figure.h"

#include "common/ui_settings.h"
#include "core/job.h"
#include "engine/collider.h"
#include "engine/navigation.h"
#include "figures/attachment_control.h"
#include "figures/body_controls.h"
#include "figures/material_control.h"
#include "figures/motion_control.h"
#include "figures/speed_control.h"
#include "ui/ui_overlays.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <limits>

DEFINE_CLASS(FigureComponent)
DEFINE_CLASS(Figure)

// --- events of the scene object

void Figure::OnStartRoutine()
{
    figureName = object().name;
    // Both must be added before CacheComponents looks them up and before the loop initialises the
    // components.
    object().Add<RadiusControl>();
    object().Add<SpeedControl>();
    CacheComponents();
    for (FigureComponent* component : object().GetAllBelow<FigureComponent>()) component->Initialize(*this);
    onStart.Raise();
}

void Figure::CacheComponents()
{
    box = object().Get<SphereCollider>();
    clock = object().Get<LocalClock>();
    timeline = object().Get<Timeline>();
    animator = object().GetBelow<Animator>();
    attachmentControl = object().Get<AttachmentControl>();
    scaleControl = object().GetBelow<ScaleControl>();
    offsetControl = object().GetBelow<OffsetControl>();
    motionControl = object().GetBelow<MotionControl>();
    materialControl = object().GetBelow<MaterialControl>();
    radiusControl = object().Get<RadiusControl>();
    speedControl = object().Get<SpeedControl>();
}

std::string Figure::tag() const
{
    if (!unit) return "Untagged";
    // A fading body still has its unit, so the state has to be checked too before the faction
    // becomes the tag.
    const bool isFading = state == FigureStateID::Retire || state == FigureStateID::Surrender;
    return isFading ? "Retired" : ToText(unit->attribute.faction());
}

void Figure::OnEnableRoutine()
{
    list.push_back(this);
    onEnable.Raise();
}

void Figure::OnDisposeRoutine()
{
    Destroy(object());
}

void Figure::OnDisableRoutine()
{
    std::erase(list, this);
    onDisable.Raise();
    if (isActivated()) unit->Deactivate();
    onStart.Clear();
    onEnable.Clear();
    onDisable.Clear();
}

// --- events of the unit

void Figure::Initialize(Unit& newUnit)
{
    // Releases the previous unit, whose event runs Deactivate here and removes its bindings before
    // the new ones are added.
    if (unit) unit->Deactivate();
    OnSpawned(); // calls OnStartRoutine, unless the object has already started
    unit = &newUnit;
    unit->onInitialize.Add(Bind<&Figure::InitializeWithUnit>(this));
    unit->onActivate.Add(Bind<&Figure::Activate>(this));
    unit->onDeactivate.Add(Bind<&Figure::Deactivate>(this));
    object().name = unit->SID();
    box->SetEnabled(true);
}

void Figure::Activate()
{
    // Units that can walk get an agent, others an obstacle. The counterpart is destroyed because a
    // reused body may still have it from a unit of the other sort.
    if (unit->motion().move.movementSpeedFactor > 0) {
        if (obstacle) Destroy(*obstacle);
        pathfinder = &object().GetOrAdd<NavigationAgent>();
        pathfinder->SetEnabled(true);
        // With practically unlimited acceleration the agent reaches its speed at once.
        pathfinder->acceleration = std::numeric_limits<float>::max();
        pathfinder->avoidancePriority = 999;
        // The agent may be new, or may have been disabled when RadiusControl set the radius, so
        // the value is copied here.
        pathfinder->radius = radiusControl->radius();
    } else {
        if (pathfinder) Destroy(*pathfinder);
        obstacle = &object().GetOrAdd<NavigationObstacle>();
        obstacle->SetEnabled(true);
        obstacle->radius = radiusControl->radius();
    }

    // The state machine exists before the listeners of `onActivate` run, but starts only after
    // them.
    AI = std::make_unique<FigureStateMachine>(*this);
    onActivate.Raise();
    if (AI) AI->Start();

    const auto& warningRanks = UISettings::i->enemyWarningOverlayRanks;
    // Starting the state machine can lead to deactivation, which clears `unit`, so it is checked
    // again.
    if (unit && std::ranges::count(warningRanks, EnumName(unit->attribute.rank())))
        UIEnemyWarningOverlay::Play(UISettings::i->enemyWarningOverlayDelay);
}

void Figure::Deactivate()
{
    object().name = unit->prefab().model;
    // Listeners such as ScaleControl still need the unit to unsubscribe from its stats, so `unit`
    // is cleared last.
    onDeactivate.Raise();
    if (AI) AI->Stop();
    unit->onInitialize.Remove(Bind<&Figure::InitializeWithUnit>(this));
    unit->onActivate.Remove(Bind<&Figure::Activate>(this));
    unit->onDeactivate.Remove(Bind<&Figure::Deactivate>(this));
    unit = nullptr;
}

Coroutine Figure::Clear()
{
    // Loops over a copy, because figures leave `list` when they are disabled, also while the
    // coroutine is suspended. The check for null skips those destroyed in the meantime.
    for (const Ref<Figure>& figure : std::vector(list)) {
        if (!figure) continue;
        if (figure->unit)
            figure->unit->Deactivate();
        else
            figure->Dispose();
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
}

void Figure::UpdatePivot()
{
    for (Unit* unit : UnitExtension::ToUnitList(list)) unit->UpdatePivot();
}
