// A character who stands about in the lobby: it looks round now and then, and answers a tap.
#pragma once

#include "engine/handler_list.h"
#include "figures/motion_control.h"

#include <map>
#include <string>

ENUM(NPCAnimatorStateID, Idle, Reaction)
ENUM(NPCAnimatorStateContext, Enter, Update, Exit)

// What an animator tells of a character's states.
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

    static inline std::map<const Animator*, NPC*> Buffer; // whose each animator is

    std::string unitModel;        // whom "NpcEnter" speaks of
    float enterEventDelay = 0.1f; // seconds of game time until then
    HandlerList OnClickEvent;
    HandlerList OnIdleEnterEvent, OnIdleUpdateEvent, OnIdleExitEvent;
    HandlerList OnReactionEnterEvent, OnReactionUpdateEvent, OnReactionExitEvent;

    // After so many seconds of idling it idles in another way.
    float idleMinimumDuration = 5;
    float idleRandomizeChance = 0.5f; // never, at 0
    std::string idleIndexParamName = "IdleIndex";
    int idleIndexMin = 0, idleIndexMax = 0; // without the last
    float idleTime = 0;                     // since the last choice or reaction

    void OnStart() override;
    void OnDestroy() override;
    // The lobby's UINpcContext finds the character under a tap.
    void OnClick() override { OnClickEvent.Execute(); }
    void OnAnimatorStateEvent(const NPCAnimatorStateData& data);

private:
    void ReportEntry();
    void MonitorIdleState();
    void ResetIdleState() { idleTime = 0; }
};

// Stands on the states of a character's controller.
class NPCAnimatorStateBehaviour : public AnimatorStateBehaviour {
    CLASS(NPCAnimatorStateBehaviour, AnimatorStateBehaviour)
    FIELDS(stateID)

    NPCAnimatorStateID stateID = NPCAnimatorStateID::Idle;

    using Super::OnStateEnter; // also ends a breath
    void OnStateEnter(Animator& animator, const AnimatorStateInfo& info, int layer) override;
    void OnStateUpdate(Animator& animator, const AnimatorStateInfo& info, int layer) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& info, int layer) override;

private:
    void Tell(Animator& animator, NPCAnimatorStateContext context, const AnimatorStateInfo& info, int layer) const;
};
