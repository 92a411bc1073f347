// Whatever is destroyed or switched off would vanish from one frame to the next. With this behaviour it leaves its
// image for a moment, which shrinks and fades and takes no touch. For windows and popups.
#pragma once

#include "platform/scene_object.h"
#include "platform/widgets/motion.h"

class Afterimage : public Behaviour, private Moving {
    CLASS(Afterimage, Behaviour)
    FIELDS_OF(Super, duration, scale)

    float duration = 0.12f; // in seconds
    float scale = 0.94f;    // to which it shrinks

    void OnEnable() override { StartMoving(); }
    void OnDisable() override;

private:
    void OnMotion(float realSeconds) override;
    void Leave() const;
};
