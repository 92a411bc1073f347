/*
 * Turns the conditions of a unit into the state of its figure. Start registers the frame update,
 * builds the states and then listens to the flags of those conditions that force a state; Stop
 * undoes this and hands the machine over for deletion. A change of such a flag leads through
 * CheckFlagStates to SetFigureStateID, which guards the two final states before the base class
 * makes the switch.
 */
#include "figures/figure_state_machine.h"

#include "events/events.h"
#include "figures/attack_states.h"
#include "figures/fade_states.h"
#include "figures/figure.h"
#include "figures/idle_states.h"
#include "figures/paused_states.h"
#include "figures/skill_states.h"
#include "units/conditions.h"
#include "units/unit.h"

// Start and Stop share this walk, so that the flags unsubscribed are the same ones that were
// subscribed. Conditions with the state `None` don't hold the figure and are skipped.
template <class Step>
static void ForEachHoldingFlag(Unit& unit, Step step)
{
    for (const Condition& condition : Condition::list)
        if (condition.state != FigureStateID::None) step(condition.Flag(unit));
}

FigureStateMachine::FigureStateMachine(Figure& figure)
    : figure(figure), unit(*figure.unit),
      updateRegistry(Events::Update, {.confirm = Bind<&FigureStateMachine::Update>(this)})
{}

void FigureStateMachine::Start()
{
    Trigger::Register(updateRegistry);
    Initialize();
    Activate();
    // Comes after Activate, which fills the state list: without the list, CheckFlagStates would
    // find no state to enter.
    ForEachHoldingFlag(unit, [this](ModifiableValue& flag) {
        flag.onChangeSimple.Add(Bind<&FigureStateMachine::CheckFlagStates>(this));
    });
}

void FigureStateMachine::Stop()
{
    Trigger::Unregister(updateRegistry);
    // The flags are still subscribed while the current state exits. If one changes there, the base
    // class ignores the resulting SetID because it is already leaving a state.
    Deactivate();
    ForEachHoldingFlag(unit, [this](ModifiableValue& flag) {
        flag.onChangeSimple.Remove(Bind<&FigureStateMachine::CheckFlagStates>(this));
    });
    DeleteAtFrameEnd(std::move(figure.AI)); // one of its states may be the caller
}

void FigureStateMachine::SetFigureStateID(FigureStateID id)
{
    const FigureStateID now = figureStateID();
    // Both states are final for this method: once in one of them, a figure can't be pulled out by
    // a flag that changes later.
    const bool isDying = now == FigureStateID::Retire || now == FigureStateID::Surrender;
    if (!isDying) SetID(static_cast<int>(id));
}

void FigureStateMachine::CheckFlagStates()
{
    // The first match wins, so the order of the list is the priority. If the state of that match
    // refuses entry, the figure stays as it is; weaker conditions aren't tried.
    for (const Condition& condition : Condition::list)
        if (condition.state != FigureStateID::None && condition.Holds(unit)) return SetFigureStateID(condition.state);
    // Also interrupts a walk or an attack when a flag changes and no condition holds the figure.
    SetFigureStateID(FigureStateID::Idle);
}

void FigureStateMachine::EndCinematic()
{
    // Goes through CheckFlagStates instead of straight to `Idle`, so a condition that still holds
    // decides what follows.
    if (figureStateID() == FigureStateID::Cinematic) CheckFlagStates();
}

std::vector<std::unique_ptr<FigureState>> FigureStateMachine::GetStateList()
{
    using enum FigureStateID;
    std::vector<std::unique_ptr<FigureState>> list;
    list.push_back(std::make_unique<IdleState>());
    list.push_back(std::make_unique<MoveState>());
    list.push_back(std::make_unique<SurrenderState>());
    list.push_back(std::make_unique<RetireState>());
    list.push_back(std::make_unique<AttackState_IDLE>());
    list.push_back(std::make_unique<AttackState_START>());
    list.push_back(std::make_unique<AttackState_MOVE>());
    list.push_back(std::make_unique<AttackState_HIT>());
    list.push_back(std::make_unique<SkillState_START>());
    list.push_back(std::make_unique<SkillState_MOVE>());
    list.push_back(std::make_unique<SkillState_HIT>());
    // Builds a trial state for each ID and keeps it only if it calls itself paused, so a further
    // paused ID needs no line of its own here.
    for (const auto& id : EnumList<FigureStateID>())
        if (auto state = std::make_unique<PausedState>(id.value); state->isPausedState())
            list.push_back(std::move(state));
    list.push_back(std::make_unique<PausedState_PANICKED>());
    for (const FigureStateID id : {Appear, Enter, Spawn}) list.push_back(std::make_unique<MotionState>(id));
    list.push_back(std::make_unique<CinematicState>());
    return list;
}
