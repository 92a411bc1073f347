// Taking items apart, where nobody loses by a slip what he would miss.
#pragma once

#include "engine/callback.h"

#include <string>

class Item;

// Asks first for what is rare; a notice tells why a locked or worn one stays.
void SalvageIfConfirmed(Item& item);
// The question itself, with its own text.
void AskToSalvage(const std::string& question, Callback<void()> whenAgreed);
