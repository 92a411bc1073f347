// How a fight looks to who watches it: whether there is something to see, whether bodies cover each other, and who
// stands idle.
#pragma once

#include "core/format.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "units/unit.h"

#include <algorithm>
#include <string>
#include <vector>

struct FightWatch {
    float seconds = 0, withFoes = 0; // in all, and with a foe within reach of a hero's eyes
    double bodies = 0, covered = 0;  // seconds of all fighters on the field, and of those whom another one hides
    double fighters = 0, idle = 0;   // seconds of the player's heroes while a foe is near, and of those without an aim

    void Look(float frame)
    {
        static constexpr float nearness = 6, bodyWidth = 0.8f; // metres
        std::vector<const Unit*> heroes, foes, all;
        for (const Unit* unit : Unit::activeList) {
            if (!unit->isRecognizable() || unit->attribute.category() != UnitCategoryName::Combatant) continue;
            (unit->attribute.faction() == UnitFactionName::Bot ? foes : heroes).push_back(unit);
            all.push_back(unit);
        }
        const auto isWithin = [](const std::vector<const Unit*>& others, const Unit* unit, float distance) {
            return std::ranges::any_of(others, [&](const Unit* other) {
                return other != unit && (other->position() - unit->position()).Length() < distance;
            });
        };
        seconds += frame;
        const bool isFight =
            std::ranges::any_of(foes, [&](const Unit* foe) { return isWithin(heroes, foe, nearness); });
        withFoes += isFight ? frame : 0;
        for (const Unit* unit : all) covered += isWithin(all, unit, bodyWidth) ? frame : 0;
        bodies += frame * static_cast<double>(all.size());
        if (!isFight) return;
        fighters += frame * static_cast<double>(heroes.size());
        for (const Unit* hero : heroes) idle += hero->target->entity() ? 0 : frame;
    }

    FightWatch& operator+=(const FightWatch& other)
    {
        seconds += other.seconds;
        withFoes += other.withFoes;
        bodies += other.bodies;
        covered += other.covered;
        fighters += other.fighters;
        idle += other.idle;
        return *this;
    }

    std::string Text() const
    {
        const auto share = [](double part, double whole) { return static_cast<float>(whole > 0 ? part / whole : 0); };
        return FormatText("foes near {0:P0}, covered {1:P0}, idle {2:P0}", share(withFoes, seconds),
                          share(covered, bodies), share(idle, fighters));
    }
};
