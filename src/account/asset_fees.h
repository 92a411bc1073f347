// How the player pays for requests on the event bus, such as "UnitLevelUpRequest". Each asset in the request's fee
// checks whether the player has enough of it. If not, the asset refuses the request and shows a notice. If no listener
// refuses, each asset pays its part of the fee.
#pragma once

#include <cstdint>

class Asset;

struct AssetFeeHandler {
    // Makes the asset check and pay its part of the fee for each request that asset_fees.cpp lists.
    static void Listen(Asset& asset);
};

// Returns whether the player can hold `amount` more of the asset; otherwise shows a notice.
bool RequireRoomFor(const Asset& asset, std::int64_t amount);
