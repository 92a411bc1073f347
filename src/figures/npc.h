// A character in the lobby. It changes its idle motion now and then, and reacts when tapped.
#pragma once

#include "engine/handler_list.h"
#include "figures/motion_control.h"

#include <map>
#include <string>

ENUM(NPCAnimatorStateID, Idle, Reaction)
ENUM(NPCAnimatorStateContext, Enter, Update, Exit)

// What the animator reports when it enters, plays or leaves one of a character's states.
struct NPCAnimatorStateData {
    Animator* animator;
    NPCAnimatorStateID stateID;
    NPCAnimatorStateContext stateContext;
    const AnimatorStateInfo& stateInfo;
    int layerIndex;
};

class NPC : public Behaviour {
    CLASS(NPC, Behaviour)
    FIELDS_OF(Super, unitModel, enterEventDelay, OnClickEvent, OnIdleEnterEvent, OnIdleUpdateEvent, OnIdleExitEvent,
              OnReactionEnterEvent, OnReactionUpdateEvent, OnReactionExitEvent, idleMinimumDuration,
              idleRandomizeChance, idleIndexParamName, idleIndexMin, idleIndexMax)

    static inline std::map<const Animator*, NPC*> Buffer; // finds the character that an animator belongs to

    std::string unitModel;        // reported by "NpcEnter"
    float enterEventDelay = 0.1f; // seconds of game time until "NpcEnter" is reported
    HandlerList OnClickEvent;
    HandlerList OnIdleEnterEvent, OnIdleUpdateEvent, OnIdleExitEvent;
    HandlerList OnReactionEnterEvent, OnReactionUpdateEvent, OnReactionExitEvent;

    float idleMinimumDuration = 5;                // seconds after which it changes its idle motion
    float idleRandomizeChance = 0.5f;             // despite its name a switch: 0 turns the changes of idle motion off
    std::string idleIndexParamName = "IdleIndex"; // the animator parameter that selects the idle motion
    int idleIndexMin = 0, idleIndexMax = 0;       // range of the random motion index; idleIndexMax is excluded
    float idleTime = 0;                           // seconds since the last reaction or change of idle motion

    void OnStart() override;
    void OnDestroy() override;
    // Called by the lobby's UINpcContext when the player taps the character.
    void OnClick() override { OnClickEvent.Execute(); }
    void OnAnimatorStateEvent(const NPCAnimatorStateData& data);

private:
    void ReportEntry();
    void MonitorIdleState();
    void ResetIdleState() { idleTime = 0; }
};

// Listens to the states of a character's animator controller and reports them to the character.
class NPCAnimatorStateBehaviour : public AnimatorStateBehaviour {
    CLASS(NPCAnimatorStateBehaviour, AnimatorStateBehaviour)
    FIELDS(stateID)

    NPCAnimatorStateID stateID = NPCAnimatorStateID::Idle;

    using Super::OnStateEnter; // keeps the inherited overload, which ends breath effects
    void OnStateEnter(Animator& animator, const AnimatorStateInfo& info, int layer) override;
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo& info, int layer) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& info, int layer) override;

private:
    void Report(Animator& animator, NPCAnimatorStateContext context, const AnimatorStateInfo& info, int layer) const;
};
