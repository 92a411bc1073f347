// Keeps an object clear of the advertisement at the lower edge: it moves up by the banner's height.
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
    void OnBannerChange(int height);

    Vector3 home; // where it stands without a banner
    bool isStarted = false;
};
