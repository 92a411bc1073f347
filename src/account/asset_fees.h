// How requests are paid. Whoever asks for a change that costs something reports a request; each asset that the fee
// names vetoes it when the player holds too little, with a notice, and pays its share when nobody does.
#pragma once

#include <cstdint>

class Asset;

struct AssetFeeHandler {
    // Has the asset listen to all requests that are paid in this way.
    static void Listen(Asset& asset);
};

// Whether the player can hold so much more of it; he is told when he can't.
bool RequireRoomFor(const Asset& asset, std::int64_t amount);
