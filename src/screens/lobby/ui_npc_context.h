// Lies between the lobby's scene and its buttons. A tap that no button took goes to the character below.
#pragma once

#include "ui/ui_division.h"

class UINpcContext : public UIContext {
    CLASS(UINpcContext, UIContext)
    HANDLERS(TryRaycast)

    // Acts only in the frame in which the finger lets go.
    void TryRaycast();
};
