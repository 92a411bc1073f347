// How strong a line-up is. Whenever a screen wants to know, the ranking hears of it, too.
#pragma once

class Deck;

float SubmitBattleScore(const Deck& deck);
