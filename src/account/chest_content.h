// What a chest, a message or a reward gives the player.
#pragma once

#include "engine/enum.h"

#include <string>

ENUM(ChestContentType, Asset, Unit, Item)

struct ChestContent {
    using Type = ChestContentType;

    Type type = Type::Asset;
    std::string model;
    int value = 0; // amount of an asset, or stars of a unit

    FIELDS(type, model, value)
};
