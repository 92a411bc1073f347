// For screens with an advertisement.
#pragma once

#include "engine/scene_object.h"

// Shows it at the upper edge, for as long as its object shows. No screen uses it yet.
class ShowBanner : public Behaviour {
    CLASS(ShowBanner, Behaviour)

    void OnStart() override;
    void OnDisable() override;
};

// Keeps an object clear of it: it moves by the banner's height, up from one at the lower edge and down from one at the
// upper.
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
