// Simulates players who never spend real money. They follow simple rules, send the same requests as the game's windows,
// and use a window only once its menu is unlocked.
//
//   Player::habits = Player::Habits::Plain;
//   Player::Prepare();             // before a battle: collects rewards, opens chests, improves equipment and heroes
//   Player::UseSkills(seconds);    // each frame of a battle
#pragma once

#include "core/unit_enums.h"

#include <limits>
#include <string>
#include <vector>

class Asset;
class Unit;

struct Player {
    // Careless players only fight: they never level up units and never cast skills. Plain players follow the city's
    // guide and the red dots: they collect rewards, train heroes and turrets, spend spare gems, and use new recipes.
    // They cast a skill now and then. Keen players also take the daily gifts, watch videos and redraw the options of
    // their equipment, and they cast every skill that is ready.
    enum class Habits { Careless, Plain, Keen };
    static inline Habits habits = Habits::Keen;
    static std::string Name();

    static void Prepare();
    static void UseSkills(float seconds);
    // Spends a stage ticket (a torch) on the next battle. If none is left, or after `battlesPerDay` battles, first
    // waits a day.
    static void TakeTorch();
    static inline int battlesPerDay = std::numeric_limits<int>::max();

    static std::vector<Unit*> Heroes(); // those in the deck
    static void SetHeroes(const std::vector<Unit*>& heroes);
    // Buys the unit's next level or, at the highest level, its next grade. Returns false if that isn't possible.
    static bool Improve(Unit& unit);
    static Asset& Gold();
    static Asset& Gems();

private:
    static inline float sinceSkill = 0; // seconds

    static void FillEmptySlots();
    static void CollectRewards();
    static void OpenChests();
    static void Forge();
    static void Equip();
    static void RedrawOptions();
    static void BuyHeroes();
    static void CreateHeroesFromFragments();
    static bool MakeRoomForAHero();
    static bool SalvageHeroes();
    static void UseTheShop();
    static void ExchangeHeroes();
    static void Train();
    static void ChooseHeroes();
};
