// The advice that would help the player's deck most right now. Shown after a defeat, and then in the lobby.
#pragma once

#include "engine/enum.h"

#include <string>

class Unit;

ENUM(AdviceKind, Earn, Open, Post, Task, Level, Promote, Equip, Fortify, Call, Buy)

struct Advice {
    AdviceKind kind = AdviceKind::Earn;
    std::string menu;  // name of the menu to open; empty if the advice is to fight more battles
    std::string text;  // translated
    std::string tab{}; // the tab to open in the menu's window, also a menu's name; empty for the first tab

    static Advice Find();
    // Returns the lowest-level hero of the deck that can level up now, or `nullptr`.
    static const Unit* FindHeroToLevel();

    // Whether the lobby should show the advice: from a defeat until the player wins or dismisses it.
    static inline bool isDue = false;
};
