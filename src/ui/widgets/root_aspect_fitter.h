// Sets the fields of its object's ScreenRoot, so that the interface fits the longer side of the screen. No scene uses
// it yet.
#pragma once

#include "engine/widgets/widget.h"

class RootAspectFitter : public Behaviour {
    CLASS(RootAspectFitter, Behaviour)

    // Returns the root on the same object.
    ScreenRoot* GetRoot();
    void OnUpdate() override;

private:
    Ref<ScreenRoot> _root;
};
