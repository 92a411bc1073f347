// What lies behind a screen and is drawn by a camera of its own: it keeps its proportions on every display.
#pragma once

#include "engine/camera.h"
#include "engine/screen.h"

// The screen itself already keeps to these proportions; who draws on more of a display switches the bands on.
struct CameraExtension {
    static inline bool useLetterbox = false, usePillarbox = false;
    static inline float minAspectRatio = 1080 / Screen::longest, maxAspectRatio = 1080 / Screen::shortest;

    // A display that is too narrow gets bands above and below the camera's view, one that is too wide beside it.
    static void InitializeResolution(Camera& camera);
};

class UIBackgroundCamera : public Behaviour {
    CLASS(UIBackgroundCamera, Behaviour)

    Ref<Camera> cam; // the first one below
    void OnStart() override;
};

class UIBackground : public Behaviour {
    CLASS(UIBackground, Behaviour)

    Ref<UIBackgroundCamera> cam; // the first one below
    void OnStart() override { cam = object().GetBelow<UIBackgroundCamera>(); }
};
