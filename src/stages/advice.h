// Advice on what would help the player most. After a defeat, the notice gives it, and the lobby's guide repeats it. If
// the notice advises to cast skills, the guide names the most helpful menu instead. When the player has followed the
// guide's advice, it continues with the next one, until the next victory.
#pragma once

#include "engine/enum.h"

#include <set>
#include <string>

class Unit;

ENUM(AdviceKind, None, Cast, Earn, Open, Post, Task, Level, Promote, Equip, Fortify, Call, Buy)

// How a battle ended. The account saves the number: add new names at the end.
enum class BattleEnd { Victory, Defeat, DefeatWithoutSkills };

struct Advice {
    AdviceKind kind = AdviceKind::None;
    std::string menu;  // name of the menu to open; empty if the player should rather fight
    std::string text;  // translated
    std::string tab{}; // the tab to open in the menu's window, also a menu's name; empty for the first tab

    // Returns the advice that fits the end of the latest battle. Until the first night is won, that is to use skills.
    // After a later victory, that is to spend gold if it is enough for ten level-ups, at most once in ten victories,
    // and otherwise nothing. Until the player has levelled up a hero, gold for one level-up is enough, after each
    // victory.
    static Advice Due();
    // Returns what would help the deck most, except for dismissed advice.
    static Advice Find();
    // Returns the lowest-level hero of the deck that can level up or be promoted now, whichever the kind says. Returns
    // `nullptr` if there is none, and for all other kinds.
    static const Unit* FindHero(AdviceKind kind);

    // The texts that the player has tapped away since the latest battle.
    static inline std::set<std::string> dismissed;

    static void OnBattleEnd(BattleEnd end);
    // Call this when the player sees the advice, which mentions gold only now and then.
    void OnSaid() const;
};
