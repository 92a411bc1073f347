// What would help the player's line-up most, with what he has at this moment: told after a lost night, and shown to him
// at home.
#pragma once

#include "platform/enum.h"

#include <string>

class Unit;

ENUM(AdviceKind, Earn, Post, Task, Level, Promote, Equip, Fortify, Call)

struct Advice {
    AdviceKind kind = AdviceKind::Earn;
    std::string menu; // where it is done; empty when only more nights help
    std::string text; // translated

    static Advice Find();
    // Who of the line-up should rise first, the one farthest behind; none while nobody can.
    static const Unit* FindPupil();

    // A night was lost, and nothing has been done about it yet.
    static inline bool isDue = false;
};
