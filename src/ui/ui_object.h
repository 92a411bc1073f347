// The base of everything that opens from a template: screens, masks, overlays. Its three routines
// come in a fixed order: start and enable together when it starts, then enable and disable in turn.
#pragma once

#include "platform/scene_object.h"

#include <string_view>

class UIObject : public Behaviour {
    CLASS(UIObject, Behaviour)

    static constexpr std::string_view RESOURCE_PATH_STRUCTURE = "UI/{0}/{1}"; // directory and name

    bool isStarted = false;

    virtual void OnStartRoutine() = 0;
    virtual void OnEnableRoutine() = 0;
    virtual void OnDisableRoutine() = 0;

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
};
