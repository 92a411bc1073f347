// Players who pay nothing, and what they do before and in a night: all by plain rules, with what the game gave them, by
// the requests that the windows send, and only through doors that are open.
//
//   Player::habits = Player::Habits::Plain;
//   Player::Prepare();             // rewards, chests, equipment, heroes, levels
//   Player::UseSkills(seconds);    // each frame of a battle
#pragma once

#include "core/unit_enums.h"

#include <string>
#include <vector>

class Asset;
class Unit;

struct Player {
    // The careless only fights: he never levels and never casts. The plain one collects, trains his best heroes, and
    // casts a skill now and then. The keen one leaves out nothing that the city offers, and casts whatever is ready.
    enum class Habits { Careless, Plain, Keen };
    static inline Habits habits = Habits::Keen;
    static std::string Name();

    static void Prepare();
    static void UseSkills(float seconds);
    // Takes a torch for the next night. Without one he comes back a day later.
    static void TakeTorch();

    static std::vector<Unit*> LineUp();
    static void SetLineUp(const std::vector<Unit*>& heroes);
    // The next level, or the next grade when there is none left. False when it can't be had or paid.
    static bool Improve(Unit& unit);
    static Asset& Gold();
    static Asset& Gems();

private:
    static inline float sinceSkill = 0; // seconds

    static void FillPlaces();
    static void CollectRewards();
    static void OpenChests();
    static void Forge();
    static void Equip();
    static void DrawAnew();
    static void CallHeroes();
    static void CallFromFragments();
    static bool MakeRoomForAHero();
    static bool TakeHeroesApart();
    static void UseTheShop();
    static void JoinHeroes();
    static void Train();
    static void ChooseHeroes();
};
