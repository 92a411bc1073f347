// The full-screen mask that covers the game while long work runs, as the job queue sees it. The
// interface's masks write this state and fill in how one is opened.
#pragma once

#include "engine/object.h"

#include <string>

class MaskState {
public:
    static inline std::string nextName;   // the mask of the next stage change
    static inline bool isRunning = false; // a mask plays: no new work is taken
    static inline bool isEntered = false; // it covers the screen
    static inline bool isWaiting = false; // the work is done and it holds a moment longer
    static inline bool isExited = false;  // it has faded out

    // Opens the mask of this name; answers none when there is no such mask.
    static inline Object* (*Open)(const std::string& name) = [](const std::string&) -> Object* { return nullptr; };
};
