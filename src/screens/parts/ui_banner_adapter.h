// Keeps an object clear of the advertisement: it moves by the banner's height, up from one at the lower
// edge and down from one at the upper.
#pragma once

#include "platform/scene_object.h"

class UIBannerAdapter : public Behaviour {
    CLASS(UIBannerAdapter, Behaviour)
    FIELDS_OF(Super, isLocal)

    bool isLocal = false; // moves within its parent instead of on the screen

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void InitHeight();
    void OnBannerChange(float height);

    Vector3 home;   // where it stands without a banner
    Vector3 offset; // and how far from there now
    bool isStarted = false;
};
