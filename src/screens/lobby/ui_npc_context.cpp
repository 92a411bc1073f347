/*
 * Forwards a lifted finger to the NPC under it, and keeps a hero's tappable area over that hero's
 * place in the scene. Greeting and positioning both ask post() for this place, which is null while
 * no Pathway exists.
 */
#include "screens/lobby/ui_npc_context.h"

#include "engine/input.h"
#include "figures/figure.h"
#include "figures/npc.h"
#include "figures/pathway.h"
#include "stages/stage_table.h"
#include "units/unit.h"

DEFINE_CLASS(UINpcContext)
DEFINE_CLASS(HeroGreeting)

void UINpcContext::TryRaycast()
{
    if (!Input::isReleased()) return;
    const SceneObject* hit = Input::Receiver(Input::Point(), [this](const SceneObject& candidate) {
        // Leaves out the objects below this context and the combatants, which could otherwise take
        // the tap in front of an NPC.
        return !candidate.isBelow(object()) && candidate.layer != "Combatant";
    });
    if (auto* npc = hit ? hit->Get<NPC>() : nullptr) npc->OnClick();
}

SceneObject* HeroGreeting::post() const
{
    return Pathway::i ? Pathway::i->GetUnitPivot(0, UnitFactionName::Player, UnitCategoryName::Combatant, slotIndex)
                      : nullptr;
}

void HeroGreeting::Greet()
{
    const SceneObject* place = post();
    for (const Ref<Figure>& figure : Figure::list)
        if (figure && figure->unit && figure->unit->startPivot == place) figure->animator->Play("Skill");
}

// Looks for the post in every frame, because its scene loads later than this object.
void HeroGreeting::OnUpdate()
{
    // The area is raised by half its own height, so one that is 200 high is placed 100 above the
    // projected post.
    if (const SceneObject* place = post())
        object().SetWorldPosition(StageExtension::ToUIPoint(place->WorldPosition()) +
                                  Vector3{0, object().size.y / 2, 0});
}
