// Flat pictures in the world that turn towards the camera. No scene uses them yet.
#pragma once

#include "engine/camera.h"

ENUM(BillboardTiming, Wake, Enabled, Started, EveryFrame, AfterFrame, PhysicsStep)
ENUM(BillboardMethod, None, Viewport, Forward, Backward, Upward, Downward, Initial, Custom)

class SpriteBillboard : public Behaviour {
    CLASS(SpriteBillboard, Behaviour)
    FIELDS_OF(Super, _eye, timing, method, customRotation)
    using Timing = BillboardTiming;
    using Method = BillboardMethod;

    Ref<Camera> _eye;                      // the camera to face; `nullptr` means the one being rendered
    Timing timing = Timing::AfterFrame;    // when it turns
    Method method = Method::Viewport;      // whether it faces the camera or a fixed direction
    Quaternion customRotation{0, 0, 0, 0}; // only used by Method::Custom

    virtual const Camera* eye() const { return _eye ? _eye : Camera::rendering; }

    void OnWake() override { UpdateAt(Timing::Wake); }
    void OnEnable() override;
    void OnStart() override { UpdateAt(Timing::Started); }
    void OnUpdate() override { UpdateAt(Timing::EveryFrame); }
    void OnLateUpdate() override { UpdateAt(Timing::AfterFrame); }
    void OnDisable() override;

private:
    void OnPhysicsStep() { UpdateAt(Timing::PhysicsStep); }
    void UpdateAt(Timing moment);
    void UpdateBillboard();
};

// Faces the battlefield's camera, if there is one.
class DirectorSpriteBillboard : public SpriteBillboard {
    CLASS(DirectorSpriteBillboard, SpriteBillboard)

    const Camera* eye() const override;
};
