// How a fight looks to who watches it: whether there is something to see, whether bodies cover each other, who stands
// idle, and what turrets are worth.
#pragma once

#include "core/format.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "figures/figure_target_control.h"
#include "units/unit.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

struct FightWatch {
    float seconds = 0, withEnemies = 0; // in all, and with an enemy within reach of a hero's eyes
    double bodies = 0, covered = 0;     // seconds of all fighters on the field, and of those whom another one hides
    double fighters = 0, idle = 0;      // seconds of heroes who fight hand to hand while enemies strike, without an aim
    double dealt = 0, byTurrets = 0;    // damage to enemies

    void Look(float frame)
    {
        static constexpr float nearness = 6, bodyWidth = 0.8f; // metres
        std::vector<const Unit*> heroes, enemies, all;
        bool isStruck = false;
        for (const Unit* unit : Unit::activeList) {
            if (!unit->isRecognizable() || unit->attribute.category() != UnitCategoryName::Combatant) continue;
            const bool isEnemy = unit->attribute.faction() == UnitFactionName::Bot;
            (isEnemy ? enemies : heroes).push_back(unit);
            all.push_back(unit);
            if (isEnemy) health[unit] = unit->health->current;
            const FigureStateID state = unit->figure->AI->figureStateID();
            isStruck |= isEnemy && (state == FigureStateID::Attack_IDLE || state == FigureStateID::Attack_HIT);
        }
        const auto isWithin = [](const std::vector<const Unit*>& others, const Unit* unit, float distance) {
            return std::ranges::any_of(others, [&](const Unit* other) {
                return other != unit && (other->position() - unit->position()).Length() < distance;
            });
        };
        seconds += frame;
        const bool isFight =
            std::ranges::any_of(enemies, [&](const Unit* enemy) { return isWithin(heroes, enemy, nearness); });
        withEnemies += isFight ? frame : 0;
        for (const Unit* unit : all) covered += isWithin(all, unit, bodyWidth) ? frame : 0;
        bodies += frame * static_cast<double>(all.size());
        if (!isStruck) return;
        for (const Unit* hero : heroes) {
            if (hero->attribute.attackType() != UnitAttackTypeName::Melee) continue;
            fighters += frame;
            const FigureStateID state = hero->figure->AI->figureStateID();
            const bool isIdle = state == FigureStateID::Idle || state == FigureStateID::Move;
            idle += isIdle && !hero->target->entity() ? frame : 0;
        }
    }

    // Called with "UnitDamage" and, for whoever struck, with the "AbilityHit" that follows it.
    void SeeDamage(const Unit& target)
    {
        if (target.attribute.faction() != UnitFactionName::Bot) return void(blow = 0);
        float& before = health.try_emplace(&target, target.health->max).first->second;
        blow = std::max(before - target.health->current, 0.0f);
        before = target.health->current;
        dealt += blow;
    }
    void SeeStriker(const Unit* striker)
    {
        if (striker && striker->attribute.form() == UnitFormName::Structure) byTurrets += blow;
        blow = 0;
    }

    FightWatch& operator+=(const FightWatch& other)
    {
        seconds += other.seconds;
        withEnemies += other.withEnemies;
        bodies += other.bodies;
        covered += other.covered;
        fighters += other.fighters;
        idle += other.idle;
        dealt += other.dealt;
        byTurrets += other.byTurrets;
        return *this;
    }

    std::string Text() const
    {
        const auto share = [](double part, double whole) { return static_cast<float>(whole > 0 ? part / whole : 0); };
        return FormatText("enemies near {0:P0}, covered {1:P0}, idle {2:P0}", share(withEnemies, seconds),
                          share(covered, bodies), share(idle, fighters)) +
               (dealt > 0 ? FormatText(", turrets deal {0:P0}", share(byTurrets, dealt)) : "");
    }

private:
    std::map<const Unit*, float> health; // of enemies, as it was last seen
    float blow = 0;
};
