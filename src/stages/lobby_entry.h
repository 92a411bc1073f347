// The way into the lobby.
#pragma once

#include "platform/routine.h"

// Opens what always shows there.
Routine EnterLobby();
