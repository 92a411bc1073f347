/*
 * Shakes cameras and flashes the screen on request. OnWake() finds the camera, OnStart() begins to
 * listen, and Shake() runs the effect through view() and SetView(), which the subclasses map to
 * their own camera value. As both directors listen for the same request, battlefield and
 * background shake together.
 */
#include "stages/directors.h"

#include "common/battle_settings.h"
#include "common/clock.h"
#include "core/battle_camera.h"
#include "events/events.h"
#include "ui/ui.h"
#include "ui/ui_background.h"

#include <cmath>

DEFINE_CLASS(CameraDirector)
DEFINE_CLASS(Director)
DEFINE_CLASS(BackgroundDirector)

void CameraDirector::OnWake()
{
    cam = object().GetBelow<Camera>();
}

void CameraDirector::OnStart()
{
    if (cam) CameraExtension::InitializeResolution(*cam);
    Listen(Events::RequestStartCamShake, {.confirm = Bind<&CameraDirector::TryShake>(this)});
    Trigger::Register(*this);
}

void CameraDirector::OnDestroy()
{
    Trigger::Unregister(*this);
}

// A request during a shake restarts the shake.
void CameraDirector::TryShake()
{
    // A running Shake() sees the reset time and goes on. A second one would take an already shaken
    // view for its base.
    shakeTime = 0;
    if (!isShaking && cam) StartCoroutine(Shake());
}

Coroutine CameraDirector::Shake()
{
    const float base = view(), loop = BattleSettings::i->camShakeLoopTime;
    isShaking = true;
    while (shakeTime < BattleSettings::i->camShakeDuration && loop > 0) {
        const BattleSettings& settings = *BattleSettings::i;
        shakeTime += CLOCK::i->deltaTime();
        // With a loop of 0.2 seconds, a time of 0.5 gives 0.1 / 0.2 = 0.5, the middle of the
        // curve. The change is a share of the base: a base of 60, an amplitude of 0.1 and a curve
        // value of 1 give 66.
        const float time = std::fmod(shakeTime, loop) / loop;
        SetView(base + base * settings.camShakeAmplitude * settings.camShakeAnimationCurve.At(time));
        co_await NextFrame();
    }
    SetView(base);
    isShaking = false;
}

float Director::view() const
{
    return cam->fieldOfView;
}
void Director::SetView(float value)
{
    cam->fieldOfView = value;
}
float BackgroundDirector::view() const
{
    return cam->orthographicSize;
}
void BackgroundDirector::SetView(float value)
{
    cam->orthographicSize = value;
}

void Director::OnWake()
{
    CameraDirector::OnWake();
    box = object().GetBelow<BoxCollider>();
    BattleCamera::i = cam;
}

void Director::OnStart()
{
    const auto flash = [] {
        if (UI::i) UI::OpenUI("Overlays", "UIColorOverlay");
    };
    Listen(Events::RequestStartFlash, {.confirm = {this, flash}});
    CameraDirector::OnStart();
}
