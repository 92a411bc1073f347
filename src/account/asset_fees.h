// How requests are paid. Somebody asks for a change that costs something by reporting a request. Each asset that the
// fee names refuses the request if the player has too little, and shows a notice. If nobody refuses, each asset pays
// its part.
#pragma once

#include <cstdint>

class Asset;

struct AssetFeeHandler {
    // Makes the asset listen to all requests that are paid in this way.
    static void Listen(Asset& asset);
};

// Returns whether the player can hold `amount` more of the asset; otherwise shows a notice.
bool RequireRoomFor(const Asset& asset, std::int64_t amount);
