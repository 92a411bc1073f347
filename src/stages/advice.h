// What would help the player's line-up most, with what he has at this moment: told after a lost night, and shown to him
// at home.
#pragma once

#include "platform/enum.h"

#include <string>

ENUM(AdviceKind, Earn, Post, Level, Promote, Equip)

struct Advice {
    AdviceKind kind = AdviceKind::Earn;
    std::string menu; // where it is done; empty when only more nights help
    std::string text; // translated

    static Advice Find();

    // A night was lost, and nothing has been done about it yet.
    static inline bool isDue = false;
};
