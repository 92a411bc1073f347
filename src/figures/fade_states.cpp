/*
 * Takes a figure out of the battle, or holds it still for other code. On entry a fading figure
 * loses its target, ring, shadow, collider and navigation; then each stay waits for the right
 * animator state, announces the dissolve, lowers `dissolveDelta` and at last deactivates the unit.
 * The two fading states differ in their clip, their effects and the moment when dissolving may
 * begin.
 */
#include "figures/fade_states.h"

#include "common/battle_settings.h"
#include "common/clock.h"
#include "engine/collider.h"
#include "engine/navigation.h"
#include "events/events.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "figures/material_control.h"
#include "figures/motion_control.h"
#include "units/unit.h"

void FadeState::OnEnter()
{
    dissolveDelta = 1;
    isDissolving = false;
    unit().target->Reset();
    unit().isConsumed = true;
    unit().SetRecognizable(false);
    figure().materialControl->ResetState();
    figure().attachmentControl->DetachSelectionGizmo();
    if (const Ref<SceneObject>& shadow = figure().attachmentControl->shadow) shadow->SetActive(false);
    figure().box->SetEnabled(false);
    if (figure().pathfinder) figure().pathfinder->SetEnabled(false);
    if (figure().obstacle) figure().obstacle->SetEnabled(false);
    PlayMotion();
    UpdateMovement();
    Events::UnitRetire.Report(&unit());
}

void FadeState::OnStay()
{
    // The animator may still be in the previous state after PlayMotion. Without the check on the
    // name, SurrenderState could take that state's progress for its own and dissolve too early.
    if (!figure().animator->CurrentState().IsName(animatorState().state) || !isReadyToDissolve()) return;
    if (!isDissolving) {
        isDissolving = true;
        // The report takes up this call, so listeners hear of the dissolve before the material
        // first changes.
        return Events::UnitDissolve.Report(&unit());
    }
    if (dissolveDelta < 0) {
        // Must come before Deactivate, which clears the figure's unit, while RetireState still
        // reads its effects from it.
        OnDissolved();
        return unit().Deactivate();
    }
    figure().materialControl->SetDissolve(dissolveDelta);
    // With steps of 0.4 s the material gets 1, 0.6 and 0.2; the next call finds -0.2 and ends the
    // state, so no negative value is shown.
    dissolveDelta -= CLOCK::i->deltaTime();
}

UnitMotion RetireState::GetAnimatorState() const
{
    return ClipMotion("Retire");
}

void RetireState::OnEnter()
{
    FXControl::ApplyFX(*figure().attachmentControl, unit().fx().retire.start);
    FadeState::OnEnter();
}

void RetireState::OnMotionHit()
{
    FXControl::ApplyFX(*figure().attachmentControl, unit().fx().retire.hit);
}

void RetireState::OnDissolved()
{
    FXControl::ApplyFX(*figure().attachmentControl, unit().fx().retire.end);
}

UnitMotion SurrenderState::GetAnimatorState() const
{
    return ClipMotion("Idle");
}

bool SurrenderState::isReadyToDissolve() const
{
    return figure().animator->CurrentState().normalizedTime >= BattleSettings::i->animatorStateNormalizedTimeAsComplete;
}

UnitMotion CinematicState::GetAnimatorState() const
{
    return unit().motion().idle;
}

void CinematicState::OnEnter()
{
    unit().target->Reset();
}

void CinematicState::OnExit()
{
    Events::OnCinematicStateExit.Report(&unit());
}
