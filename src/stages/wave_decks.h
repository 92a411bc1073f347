// Creates a phase's decks: enemies drawn by rank from the stage's mob group, and guests who help the player.
#pragma once

class Phase;

struct WaveDecks {
    static void Fill(Phase& phase);
};
