// The directors hold a stage's cameras. Particles can shake the picture or flash the screen without access to a camera,
// by reporting "RequestStartCamShake" or "RequestStartFlash".
#pragma once

#include "engine/box_collider.h"
#include "engine/camera.h"
#include "events/trigger.h"

class CameraDirector : public Behaviour, public ITriggerEventListener {
    CLASS(CameraDirector, Behaviour)

    Ref<Camera> cam; // the first camera in the subtree

    void OnWake() override;
    void OnStart() override;
    void OnDestroy() override;

protected:
    virtual float view() const = 0; // the camera's field of view or orthographic size; changes during a shake
    virtual void SetView(float value) = 0;

private:
    void TryShake();
    Coroutine Shake();

    float shakeTime = 0; // seconds of battle time since the last request
    bool isShaking = false;
};

// The director of the battlefield's scene (StageSceneData::pathway).
class Director : public CameraDirector {
    CLASS(Director, CameraDirector)

    Ref<BoxCollider> box; // the battlefield; units outside of it aren't recognizable

    void OnWake() override;
    void OnStart() override;

protected:
    float view() const override;
    void SetView(float value) override;
};

// The director of the scene behind the battlefield (StageSceneData::background).
class BackgroundDirector : public CameraDirector {
    CLASS(BackgroundDirector, CameraDirector)

protected:
    float view() const override;
    void SetView(float value) override;
};
