// Checks whether the player can pay for something and has room for it, and helps them if not. All screens that sell
// something call this before they ask for confirmation.
//
//   if (RequireDeal({.fees = {price}, .store = &Storage::roster, .places = 10})) AskForConfirmation();
#pragma once

#include "core/asset_amounts.h"

#include <vector>

struct Storage;

struct Deal {
    std::vector<AssetRequirement> fees; // empty if the player pays by watching a video
    const Storage* store = nullptr;     // where the purchase is put: Storage::roster, Storage::inventory or nowhere
    int places = 1;                     // how much room it needs there
    const char* refusal = "Error_Asset_NotEnough_FORMAT"; // term of the notice that names the missing assets
};

// Returns whether the player can pay and has enough room. If not, shows what is missing and how to get it.
bool RequireDeal(const Deal& deal);
// Does the same for the fees of a level-up. Also returns true for `nullptr`, which means that there is no next level:
// the request for the level-up is refused then, so nobody has to pay.
bool RequireDeal(const LevelFees* fees);

// Tells the player that a storage needs this much free room, and offers ways to get it. During a battle, or while those
// ways are locked, only says that the storage is full.
void ShowNoRoom(const Storage& store, int places = 1);
