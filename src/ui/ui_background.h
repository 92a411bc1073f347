// A background behind a screen, drawn by a camera of its own so that it keeps its proportions on every display.
#pragma once

#include "engine/camera.h"
#include "engine/screen.h"

// Fits a camera to the display, with bands at its edges if necessary. The bands are off by default, because the screen
// itself keeps its proportions between minAspectRatio and maxAspectRatio.
struct CameraExtension {
    static inline bool useLetterbox = false, usePillarbox = false;
    static inline float minAspectRatio = 1080 / Screen::longest, maxAspectRatio = 1080 / Screen::shortest;

    // Leaves room for bands above and below the view if the display is too narrow, or beside it if it's too wide.
    static void InitializeResolution(Camera& camera);
};

class UIBackgroundCamera : public Behaviour {
    CLASS(UIBackgroundCamera, Behaviour)

    Ref<Camera> cam; // the first camera on or below the object
    void OnStart() override;
};

class UIBackground : public Behaviour {
    CLASS(UIBackground, Behaviour)

    Ref<UIBackgroundCamera> cam; // the first camera on or below the object
    void OnStart() override { cam = object().GetBelow<UIBackgroundCamera>(); }
};
