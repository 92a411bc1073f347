#include "screens/lobby/ui_npc_context.h"

#include "figures/npc.h"
#include "platform/touch.h"

DEFINE_CLASS(UINpcContext)

void UINpcContext::TryRaycast()
{
    if (!Touch::isReleased()) return;
    const SceneObject* hit = Touch::Receiver(Touch::Point(), [this](const SceneObject& candidate) {
        return !candidate.isBelow(object()) && candidate.layer != "Combatant";
    });
    if (auto* npc = hit ? hit->Get<NPC>() : nullptr) npc->OnClick();
}
