// The state of the mask that covers the screen during long work. The masks in ui/ui_mask.h set it. It is declared here
// so that the job queue can use it without knowing the interface.
#pragma once

#include "engine/object.h"

#include <string>

class MaskState {
public:
    static inline std::string nextName;   // class name of the mask that will cover the next change of stages
    static inline bool isRunning = false; // a mask is shown; the job queue then refuses new work
    static inline bool isEntered = false; // the mask covers the whole screen
    static inline bool isWaiting = false; // the work is done, and the mask stays a moment longer
    static inline bool isExited = false;  // the mask has faded out

    // Opens the mask with this class name. Returns `nullptr` if there is none. Replaced at start-up by APP.
    static inline Object* (*Open)(const std::string& name) = [](const std::string&) -> Object* { return nullptr; };
};
