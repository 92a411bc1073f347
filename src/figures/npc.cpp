#include "figures/npc.h"

#include "data/trigger.h"

DEFINE_CLASS(NPC)

void NPC::OnStart()
{
    CallLater(enterEventDelay, Bind<&NPC::ReportEntry>(this));
}

void NPC::ReportEntry()
{
    if (!Trigger::i) return;
    Trigger::i->blackboard.npcEnterUnitModel = unitModel;
    Trigger::i->Report("NpcEnter");
}
