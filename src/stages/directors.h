// Who holds the cameras of a battle, and lets particles shake the picture or flash the screen without knowing any
// camera: they report "RequestStartCamShake" and "RequestStartFlash".
#pragma once

#include "data/trigger.h"
#include "platform/box_collider.h"
#include "platform/camera.h"

class CameraDirector : public Behaviour, public ITriggerEventListener {
    CLASS(CameraDirector, Behaviour)

    Ref<Camera> cam; // the first one below

    void OnWake() override;
    void OnStart() override;
    void OnDestroy() override;

protected:
    virtual float view() const = 0; // what shaking makes wider and narrower
    virtual void SetView(float value) = 0;

private:
    void TryShake();
    Routine Shake();

    float shakeTime = 0; // seconds
    bool isShaking = false;
};

// In the scene with the battlefield's ways.
class Director : public CameraDirector {
    CLASS(Director, CameraDirector)

    Ref<BoxCollider> box; // the battleground; who stands outside can't be seen

    void OnWake() override;
    void OnStart() override;

protected:
    float view() const override;
    void SetView(float value) override;
};

// In the scene behind it.
class BackgroundDirector : public CameraDirector {
    CLASS(BackgroundDirector, CameraDirector)

protected:
    float view() const override;
    void SetView(float value) override;
};
