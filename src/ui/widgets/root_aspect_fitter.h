// Keeps the interface's root fitted to the longer side of the screen. No scene uses it yet.
#pragma once

#include "engine/widgets/widget.h"

class RootAspectFitter : public Behaviour {
    CLASS(RootAspectFitter, Behaviour)

    // On the same object.
    ScreenRoot* GetRoot();
    void OnUpdate() override;

private:
    Ref<ScreenRoot> _root;
};
