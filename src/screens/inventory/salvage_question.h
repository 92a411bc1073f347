// Asks before the player salvages something valuable.
#pragma once

#include "engine/callback.h"

#include <string>

class Item;

// Salvages the item. If its rarity is Rare or higher, asks the player first. If the item is locked or equipped, plays a
// notice instead.
void SalvageIfConfirmed(Item& item);
// Asks `question`, and calls `whenAgreed` if the player agrees.
void AskToSalvage(const std::string& question, Callback<void()> whenAgreed);
