// A player who pays nothing, and what he does between two nights: all by plain rules, with what the game gave him, and
// by the requests that the screens send.
//
//   Player::Prepare();          // rewards, chests, equipment, heroes, levels
//   Player::CastSkills();       // as soon as they are ready; call it a few times a second
#pragma once

#include "core/unit_enums.h"

#include <string>
#include <vector>

class Asset;
class Unit;

struct Player {
    // Watches each film, reads his mail, and has the Watch pay him.
    static inline bool usesTheShop = false;

    static void Prepare();
    static void CastSkills();
    // Takes a torch for the next night. Without one he comes back a day later.
    static void TakeTorch();

    static std::vector<Unit*> LineUp();
    static void SetLineUp(const std::vector<Unit*>& heroes);
    // The next level, or the next grade when there is none left. False when it can't be had or paid.
    static bool Improve(Unit& unit);
    static Asset& Gold();
    static Asset& Gems();

private:
    static void CollectRewards();
    static void OpenChests();
    static void Forge();
    static void Equip();
    static void CallHeroes();
    static void UseTheShop();
    static void JoinHeroes();
    static void Train();
    static void ChooseHeroes();
};
