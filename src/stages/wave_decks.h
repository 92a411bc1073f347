// Who comes in a wave: foes drawn from the stage's group by their ranks, and now and then a guest on the player's side.
#pragma once

class Phase;

struct WaveDecks {
    // Makes the decks of foes and guests that the stage's row asks for in this phase.
    static void Fill(Phase& phase);
};
