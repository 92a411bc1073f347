// Checks whether the player can pay for something and has room for it, and helps them if not. Screens call this before
// they sell something or ask the player to confirm a purchase.
//
//   if (RequireDeal({.fees = {price}, .store = &Storage::roster, .places = 10})) AskForConfirmation();
#pragma once

#include "core/asset_amounts.h"

#include <vector>

struct Storage;

struct Deal {
    std::vector<AssetRequirement> fees; // empty if the player pays by watching a video
    const Storage* store = nullptr;     // receives the purchase; `nullptr` if the purchase needs no room
    int places = 1;                     // how much room the purchase needs in `store`
    const char* refusal = "Error_Asset_NotEnough_FORMAT"; // translation term of the notice about missing assets
};

// Returns whether the player can pay and has enough room. If not, shows what is missing and how to get it.
bool RequireDeal(const Deal& deal);
// Returns whether the player can pay the fees of a level-up. If not, shows what is missing. `nullptr` means that there
// is no next level. Then no fee is due, so this returns true; the request for the level-up is refused later.
bool RequireDeal(const LevelFees* fees);

// Tells the player that a storage needs this much free room, and offers ways to get it. During a battle, or while those
// ways are locked, only says that the storage is full.
void ShowNoRoom(const Storage& store, int places = 1);
