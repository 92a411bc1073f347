#include "figures/figure_state_machine.h"

#include "data/events.h"
#include "figures/attack_states.h"
#include "figures/fade_states.h"
#include "figures/figure.h"
#include "figures/idle_states.h"
#include "figures/paused_states.h"
#include "figures/skill_states.h"
#include "units/unit.h"

namespace {
// The conditions that hold a figure, the strongest first.
constexpr struct {
    IntBoolean Unit::*flag;
    FigureStateID state;
} holdingFlags[] = {
    {&Unit::isPanicked, FigureStateID::Panicked}, {&Unit::isStunned, FigureStateID::Stunned},
    {&Unit::isStonized, FigureStateID::Stonized}, {&Unit::isFrozen, FigureStateID::Frozen},
    {&Unit::isShocked, FigureStateID::Shocked},   {&Unit::isStopped, FigureStateID::Stopped},
};
}

FigureStateMachine::FigureStateMachine(Figure& figure)
    : figure(figure), unit(*figure.unit),
      updateRegistry(Events::Update, {.confirm = Bind<&FigureStateMachine::Update>(this)})
{}

void FigureStateMachine::Start()
{
    if (Trigger::i) Trigger::i->Register(updateRegistry);
    Activate();
    for (const auto& holding : holdingFlags)
        (unit.*holding.flag).onChangeSimple.Add(Bind<&FigureStateMachine::CheckFlagStates>(this));
}

void FigureStateMachine::Stop()
{
    if (Trigger::i) Trigger::i->Unregister(updateRegistry);
    Deactivate();
    for (const auto& holding : holdingFlags)
        (unit.*holding.flag).onChangeSimple.Remove(Bind<&FigureStateMachine::CheckFlagStates>(this));
    Bury(std::move(figure.AI)); // its state may be what stops it
}

void FigureStateMachine::SetFigureStateID(FigureStateID id)
{
    const FigureStateID now = figureStateID();
    if (now != FigureStateID::Retire && now != FigureStateID::Surrender) SetID(static_cast<int>(id));
}

void FigureStateMachine::CheckFlagStates()
{
    for (const auto& holding : holdingFlags)
        if ((unit.*holding.flag).isTrue()) return SetFigureStateID(holding.state);
    SetFigureStateID(FigureStateID::Idle);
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
    for (const FigureStateID id : {Stunned, Frozen, Stonized, Stopped, Shocked})
        list.push_back(std::make_unique<PausedState>(id));
    list.push_back(std::make_unique<PausedState_PANICKED>());
    for (const FigureStateID id : {Appear, Enter, Spawn}) list.push_back(std::make_unique<MotionState>(id));
    list.push_back(std::make_unique<CinematicState>());
    return list;
}
