/*
 * Registers a character's animators in NPC::Buffer and turns the callbacks of its animator states
 * into handler calls. NPCAnimatorStateBehaviour adds its stateID to each callback, looks up the
 * animator's owner in the buffer and passes the data to OnAnimatorStateEvent, which runs the
 * matching handler list. Idle updates also drive a timer that changes the idle motion. The entries
 * exist from OnStart to OnDestroy; reports from an animator without an entry are dropped.
 */
#include "figures/npc.h"

#include "core/numeric.h"
#include "engine/game_time.h"
#include "events/events.h"
#include "figures/animator_extension.h"

DEFINE_CLASS(NPC)
DEFINE_CLASS(NPCAnimatorStateBehaviour)

void NPC::OnStart()
{
    for (const Animator* animator : object().GetAllBelow<Animator>()) Buffer[animator] = this;
    CallLater(enterEventDelay, Bind<&NPC::ReportEntry>(this));
}

void NPC::OnDestroy()
{
    // One character can own several entries, so they are found by value. The buffer is static: an
    // entry left here would lead Report to a destroyed character.
    std::erase_if(Buffer, [this](const auto& entry) { return entry.second == this; });
}

void NPC::ReportEntry()
{
    Events::NpcEnter.Report(unitModel);
}

void NPC::OnAnimatorStateEvent(const NPCAnimatorStateData& data)
{
    using enum NPCAnimatorStateContext;
    const bool isReaction = data.stateID == NPCAnimatorStateID::Reaction;
    switch (data.stateContext) {
    case Enter:
        (isReaction ? OnReactionEnterEvent : OnIdleEnterEvent).Execute();
        if (isReaction) ResetIdleState();
        break;
    case Update:
        (isReaction ? OnReactionUpdateEvent : OnIdleUpdateEvent).Execute();
        // Time spent in a reaction does not count towards the next change of idle motion.
        if (!isReaction) MonitorIdleState();
        break;
    case Exit: (isReaction ? OnReactionExitEvent : OnIdleExitEvent).Execute(); break;
    }
}

void NPC::MonitorIdleState()
{
    if (idleRandomizeChance <= 0) return;
    idleTime += GameTime::delta;
    if (idleTime < idleMinimumDuration) return;
    ResetIdleState();
    // With a range of 0 to 3, the index is 0, 1 or 2.
    const int index = NumericExtension::Randomize(idleIndexMin, idleIndexMax);
    AnimatorExtension::Set(object().GetAllBelow<Animator>(), idleIndexParamName, index);
}

// --- NPCAnimatorStateBehaviour

void NPCAnimatorStateBehaviour::OnStateEnter(Animator& animator, const AnimatorStateInfo& info, int layer)
{
    Report(animator, NPCAnimatorStateContext::Enter, info, layer);
}

void NPCAnimatorStateBehaviour::OnStateUpdate(Animator& animator, const AnimatorStateInfo& info, int layer)
{
    Report(animator, NPCAnimatorStateContext::Update, info, layer);
}

void NPCAnimatorStateBehaviour::OnStateExit(Animator& animator, const AnimatorStateInfo& info, int layer)
{
    Report(animator, NPCAnimatorStateContext::Exit, info, layer);
}

void NPCAnimatorStateBehaviour::Report(Animator& animator, NPCAnimatorStateContext context,
                                       const AnimatorStateInfo& info, int layer) const
{
    const auto owner = NPC::Buffer.find(&animator);
    if (owner != NPC::Buffer.end()) owner->second->OnAnimatorStateEvent({&animator, stateID, context, info, layer});
}
