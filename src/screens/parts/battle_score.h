#pragma once

class Deck;

// Returns how strong a deck is. Also sends this score to the online ranking.
float SubmitBattleScore(const Deck& deck);
