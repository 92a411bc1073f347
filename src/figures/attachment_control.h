// The points of a body to which particles are attached, and the particles that hang there now: those of the
// figure's state, and the ring under notable enemies.
#pragma once

#include "common/fx_attachment.h"
#include "common/particle.h"
#include "figures/figure_component.h"

#include <string_view>

class AttachmentControl : public FigureComponent {
    CLASS(AttachmentControl, FigureComponent)
    FIELDS_OF(Super, hud, center, origin, shadow, weaponMuzzle, subWeaponMuzzle, weapon, subWeapon, headHorizontal,
              headVertical)

    Ref<SceneObject> hud, center, origin, shadow; // of every body; the others may be missing
    Ref<SceneObject> weaponMuzzle, subWeaponMuzzle, weapon, subWeapon;
    Ref<SceneObject> headHorizontal, headVertical;
    std::vector<Ref<Particle>> data; // the particles, each name once

    // The centre for what the body doesn't have.
    SceneObject* FindPivot(PivotName pivot) const;

    // Nothing for a name that hangs somewhere already.
    void Attach(PivotName pivot, std::string_view particleName);
    void Detach(PivotName pivot, std::string_view particleName);
    void Detach(Particle* particle);
    void Attach(const FXAttachment& attachment);
    void Detach(const FXAttachment& attachment);

    void UpdateStateParticleList(FigureStateID state);
    void ClearStateParticleList(FigureStateID state);
    void ClearStateParticleList(); // all particles

    void AttachSelectionGizmo();
    // With all else at the shadow.
    void DetachSelectionGizmo();

    void RegisterBaseEvents() override;

private:
    void InitializeControl();
    void DeactivateControl();
    void LightGround();
    void ForgetEnded();
};

// Plays particles once, without keeping them.
struct FXControl {
    // At the points of a figure, and at the muzzle when there is one.
    static std::vector<Ref<Particle>> ApplyFX(AttachmentControl& figure, const FXAttachment& attachment,
                                              SceneObject* muzzle);
    // In the field: only the shadow's.
    static std::vector<Ref<Particle>> ApplyFX(Vector3 position, Quaternion rotation, const FXAttachment& attachment);
    static std::vector<Ref<Particle>> ApplyFX(Vector3 position, const FXAttachment& attachment)
    {
        return ApplyFX(position, {}, attachment);
    }
};
