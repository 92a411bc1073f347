/*
 * Turns an object at one chosen moment: the callbacks pass their own Timing to UpdateAt(), which
 * goes on to UpdateBillboard() only if it equals `timing`.
 */
#include "core/sprite_billboard.h"

#include "core/battle_camera.h"
#include "engine/frame_loop.h"

DEFINE_CLASS(SpriteBillboard)
DEFINE_CLASS(DirectorSpriteBillboard)

void SpriteBillboard::OnEnable()
{
    // OnDisable() must remove this same binding, so that physics steps arrive only between the two
    // calls.
    FrameLoop::onContacts.Add(Bind<&SpriteBillboard::OnPhysicsStep>(this));
    UpdateAt(Timing::Enabled);
}

void SpriteBillboard::OnDisable()
{
    FrameLoop::onContacts.Remove(Bind<&SpriteBillboard::OnPhysicsStep>(this));
}

void SpriteBillboard::UpdateAt(Timing moment)
{
    if (timing == moment && isEnabled()) UpdateBillboard();
}

void SpriteBillboard::UpdateBillboard()
{
    switch (method) {
    case Method::None:
    case Method::Initial: break;
    case Method::Viewport:
        // Opposes the viewing direction instead of aiming at the camera's position, so such
        // pictures stay parallel to each other. Without a camera, the rotation stays as it was.
        if (const Camera* camera = eye()) object().SetForward(-camera->object().Forward());
        break;
    case Method::Forward: object().SetForward({0, 0, 1}); break;
    case Method::Backward: object().SetForward({0, 0, -1}); break;
    case Method::Upward: object().SetForward({0, 1, 0}); break;
    case Method::Downward: object().SetForward({0, -1, 0}); break;
    case Method::Custom: object().SetWorldRotation(customRotation); break;
    }
}

const Camera* DirectorSpriteBillboard::eye() const
{
    return BattleCamera::i ? BattleCamera::i : SpriteBillboard::eye();
}
