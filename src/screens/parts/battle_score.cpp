/*
 * Sends the deck's score to the "Power" ranking as the nearest whole number, but returns it
 * unrounded.
 */
#include "screens/parts/battle_score.h"

#include "common/platform_services.h"
#include "stages/deck.h"

#include <cmath>

float SubmitBattleScore(const Deck& deck)
{
    const float score = DeckExtension::ToBattleScore(deck);
    PlatformServices::SendRankRecord("Power", static_cast<int>(std::lround(score)));
    return score;
}
