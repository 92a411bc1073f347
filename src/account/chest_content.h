// What a chest, a message or a subscription hands to the player.
#pragma once

#include "engine/enum.h"

#include <string>

ENUM(ChestContentType, Asset, Unit, Item)

struct ChestContent {
    using Type = ChestContentType;

    Type type = Type::Asset;
    std::string model;
    int value = 0; // the amount of an asset, the star of a unit

    FIELDS(type, model, value)
};
