/*
 * Turns the movement of a finger into aiming and casting a skill. OnDragStart() loads an
 * AbilityGizmo, OnDrag() moves the icon with the finger and passes the aim on, and OnDragEnd()
 * executes or cancels. The gizmo's existence is the mark of a running drag, which the other
 * methods test. isRefused() is asked again at each stage of the drag and in each update, because
 * the skill can become impossible while the finger is down.
 */
#include "abilities/ability.h"
#include "common/audio.h"
#include "common/clock.h"
#include "core/battle_camera.h"
#include "engine/collider.h"
#include "figures/figure.h"
#include "screens/battle/ability_gizmo.h"
#include "screens/battle/ui_skill_button.h"
#include "screens/battle/ui_skill_console.h"
#include "stages/stage.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_extension.h"

DEFINE_CLASS(UISkillButtonDragAgent)

void UISkillButtonDragAgent::OnSkillButtonInitialize()
{
    button = object().Get<Button>();
    box = object().Get<BoxCollider>();
    if (box) {
        // The agents share boxSize, and zero means that it hasn't been read yet. Each box is
        // scaled from this common size: with a width of 100 and a figureScale of 1.2, it becomes
        // 120 wide.
        if (boxSize == Vector3{}) boxSize = {box->Box().width, box->Box().height, 0};
        box->size = boxSize * skillButton->ability->caster->reference->figureScale;
    }
}

void UISkillButtonDragAgent::OnSkillButtonUpdate()
{
    if (abilityGizmo && isRefused()) {
        CancelDragging();
        // A drag is also cancelled when a screen pauses the battle or the stage is over. The skill
        // itself may then still be castable, and Explain() would wrongly give the hint on how to
        // cast it.
        if (skillButton->obstacle != SkillObstacle::None) skillButton->Explain();
    }
    if (button) button->SetEnabled(!skillButton->casterIsAutoCaster && skillButton->abilityIsCastable);
    // Puts the icon back after each drag, so the methods that end a drag don't have to.
    if (!abilityGizmo) object().position = {};
    // While dragged, the icon is transparent, so that the player sees the units under it.
    if (auto* look = object().Get<Widget>()) look->alpha = abilityGizmo ? 0.45f : 1;
}

void UISkillButtonDragAgent::RemoveGizmo()
{
    if (abilityGizmo) Destroy(abilityGizmo->object());
    abilityGizmo = nullptr;
}

void UISkillButtonDragAgent::OnClick()
{
    skillButton->Explain();
}

bool UISkillButtonDragAgent::isRefused() const
{
    const Ability* ability = skillButton ? skillButton->ability.Get() : nullptr;
    const Unit* caster = ability ? ability->caster.Get() : nullptr;
    const bool isCovered = CLOCK::i && CLOCK::i->pausingScreenCount.value() > 0;
    // Asks isCastable() directly, because abilityIsCastable is only as recent as the button's last
    // update.
    return !caster || !UISkillButton::isCastable(*caster) || isCovered || !Stage::current() ||
           Stage::current()->isConcluded();
}

bool UISkillButtonDragAgent::isOverCancelArea() const
{
    const BoxCollider* area = UISkillConsole::i ? UISkillConsole::i->skillCancelArea.Get() : nullptr;
    if (!area || !area->object().isActive()) return false;
    // The area's box is in local coordinates, so the icon's position is converted first. OnDrag()
    // has already put the icon under the finger.
    const Vector3 place = area->object().ToLocal(object().WorldPosition());
    return area->Box().Contains({place.x, place.y});
}

bool UISkillButtonDragAgent::WantsDrag(Vector2 movement) const
{
    return movement != Vector2{} && button && button->isEnabled();
}

void UISkillButtonDragAgent::OnDragStart()
{
    if (isRefused()) return;
    abilityGizmo = AbilityGizmo::Load(*skillButton);
    Audio::PlayOneshot("Take");
}

void UISkillButtonDragAgent::OnDrag(Vector2)
{
    if (!abilityGizmo) return;
    if (isRefused()) return CancelDragging();
    const Vector2 finger = Input::Point();
    object().SetWorldPosition({finger.x, finger.y, object().WorldPosition().z});
    Aim();
}

void UISkillButtonDragAgent::OnDragEnd()
{
    if (!abilityGizmo || isRefused()) return CancelDragging();
    abilityGizmo->OnUpdate(); // the finger may have moved since the last frame
    if (abilityGizmo->state == AbilityGizmo::State::Executable) {
        abilityGizmo->Execute();
        // Doesn't go through CancelDragging(), which would call Cancel() on a gizmo that has just
        // been executed.
        return RemoveGizmo();
    }
    // The objection must be read before CancelDragging() destroys the gizmo.
    if (const char* objection = abilityGizmo->Objection()) UIDefaultNotice::Play({objection});
    CancelDragging();
}

void UISkillButtonDragAgent::CancelDragging()
{
    // Without a gizmo this does nothing, so it can be called at any time and more than once.
    if (abilityGizmo) abilityGizmo->Cancel();
    RemoveGizmo();
}

// Moves the indicator to the ground point under the finger, or to the nearest point of the battlefield.
void UISkillButtonDragAgent::Aim()
{
    static constexpr const char* plane = "SkillDragPlane";
    const Camera* camera = BattleCamera::i;
    if (!abilityGizmo || !camera) return;
    const Vector3 place = object().WorldPosition();
    abilityGizmo->finger = {place.x, place.y};
    abilityGizmo->isTakenBack = isOverCancelArea();
    const Ray ray = camera->ScreenRay(place);
    const Collider* ground =
        Collider::Raycast(ray.origin, ray.direction, [](const SceneObject& hit) { return hit.layer == plane; });
    // If the ray misses the ground, dragPoint keeps its last value, while the finger's position
    // and the cancel state are already up to date.
    if (!ground) return;
    const Vector3 hit = ray.origin + ray.direction * ground->RayDistance(ray.origin, ray.direction);
    abilityGizmo->dragPoint = StageExtension::ToZXPlane(UnitExtension::ClosestPointInBattleGround(hit));
}
