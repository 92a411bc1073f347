// Attaches particles to points of a body, such as its weapon. Shows the particles of the figure's state, such as
// `Stunned`, and the ring under strong enemies.
#pragma once

#include "common/fx_attachment.h"
#include "common/particle.h"
#include "figures/figure_component.h"

#include <string_view>

class AttachmentControl : public FigureComponent {
    CLASS(AttachmentControl, FigureComponent)
    FIELDS_OF(Super, hud, center, origin, shadow, weaponMuzzle, subWeaponMuzzle, weapon, subWeapon, headHorizontal,
              headVertical)

    // Points of the body. Every body has the first four; the weapons and the parts of the head may be missing.
    Ref<SceneObject> hud, center, origin, shadow;
    Ref<SceneObject> weaponMuzzle, subWeaponMuzzle, weapon, subWeapon;
    Ref<SceneObject> headHorizontal, headVertical;
    std::vector<Ref<Particle>> data; // the attached particles, at most one of each name

    // Returns a point of the body, or `center` if the body has no such point.
    SceneObject* FindPivot(PivotName pivot) const;

    // Attach does nothing if a particle of that name is attached already, even at another point.
    void Attach(PivotName pivot, std::string_view particleName);
    void Detach(PivotName pivot, std::string_view particleName);
    void Detach(Particle* particle);
    void Attach(const FXAttachment& attachment);
    void Detach(const FXAttachment& attachment);

    // Attach or detach the particles that the HUD settings name for a state.
    void UpdateStateParticleList(FigureStateID state);
    void ClearStateParticleList(FigureStateID state);
    void ClearStateParticleList(); // detaches all particles, not only those of states

    // Shows the ring under an enemy of rank Elite, Champion or Boss. Other units and structures get none.
    void AttachSelectionGizmo();
    // Removes the ring and everything else that is attached to the shadow.
    void DetachSelectionGizmo();

    void RegisterBaseEvents() override;

private:
    void InitializeControl();
    void DeactivateControl();
    void LightGround();
    void ForgetEnded();
};

// Plays particles once, without attaching them: they stay where they began.
struct FXControl {
    // Plays each of the attachment's particles at its point of the body. The muzzle's particles are played at `muzzle`,
    // or left out without one.
    static std::vector<Ref<Particle>> ApplyFX(AttachmentControl& figure, const FXAttachment& attachment,
                                              SceneObject* muzzle = nullptr);
    // Play `attachment.shadow` at a point of the battlefield. The attachment's other particles need a body, and are
    // left out.
    static std::vector<Ref<Particle>> ApplyFX(Vector3 position, Quaternion rotation, const FXAttachment& attachment);
    static std::vector<Ref<Particle>> ApplyFX(Vector3 position, const FXAttachment& attachment)
    {
        return ApplyFX(position, {}, attachment);
    }
};
