// What stands between the player and something that he pays for. Every screen asks here, and so he hears of it in the
// same order everywhere: what he can't pay, then where there is no room for what he gets, each with the ways to it.
// What is left is the screen's own question, where he can't take back what he does.
//
//   if (RequireDeal({.fees = {price}, .store = &Storage::roster, .places = 10})) AskWhetherHeMeansIt();
#pragma once

#include "core/asset_amounts.h"

#include <vector>

struct Storage;

struct Deal {
    std::vector<AssetRequirement> fees; // none for what a video pays
    const Storage* store = nullptr;     // which takes what he gets: Storage::roster or Storage::inventory
    int places = 1;                     // that it needs there
    const char* refusal = "Error_Asset_NotEnough_FORMAT"; // the term that says what he lacks
};

// Whether nothing stands in the way now. He is told of the first thing that does.
bool RequireDeal(const Deal& deal);
bool RequireDeal(const LevelFees* fees); // of a level; none where there is no further one

// Says that so many places are missing there, and where he gets them. In a battle, and while all ways are locked, he
// only hears that it is full.
void ShowNoRoom(const Storage& store, int places = 1);
