// Behaviours for screens with a banner ad.
#pragma once

#include "engine/scene_object.h"

// Shows a banner at the upper edge until the object is hidden. If the object is shown again, the banner doesn't return.
// No template uses this yet.
class ShowBanner : public Behaviour {
    CLASS(ShowBanner, Behaviour)

    void OnStart() override;
    void OnDisable() override;
};

// Moves its object by the banner's height, so that the banner doesn't cover it: up for a banner at the lower edge, down
// for one at the upper edge.
class UIBannerAdapter : public Behaviour {
    CLASS(UIBannerAdapter, Behaviour)
    FIELDS_OF(Super, isLocal)

    bool isLocal = false; // changes the position within the parent instead of the position on the screen

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void InitHeight();
    void OnBannerChange(float height);

    Vector3 home;   // position without a banner
    Vector3 offset; // current distance from `home`
    bool isStarted = false;
};
