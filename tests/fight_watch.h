// Measures what a player sees of battles: for how long enemies are near, how often figures overlap, how often heroes
// stand idle, and how much of the damage turrets do.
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
    float seconds = 0, withEnemies = 0; // in total, and with an enemy near a hero
    double bodies = 0, covered = 0;     // summed seconds of all units, and of those that overlap with another one
    double fighters = 0, idle = 0; // summed seconds of melee heroes while enemies attack, and of those without a target
    double dealt = 0, byTurrets = 0; // damage to enemies, in total and by turrets

    void Look(float frame)
    {
        static constexpr float nearness = 6, bodyWidth = 0.8f; // metres
        std::vector<const Unit*> heroes, enemies, all;
        bool isAttacked = false;
        for (const Unit* unit : Unit::activeList) {
            if (!unit->isRecognizable() || unit->attribute.category() != UnitCategoryName::Combatant) continue;
            const bool isEnemy = unit->attribute.faction() == UnitFactionName::Bot;
            (isEnemy ? enemies : heroes).push_back(unit);
            all.push_back(unit);
            if (isEnemy) health[unit] = unit->health->current;
            const FigureStateID state = unit->figure->AI->figureStateID();
            isAttacked |= isEnemy && (state == FigureStateID::Attack_IDLE || state == FigureStateID::Attack_HIT);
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
        if (!isAttacked) return;
        for (const Unit* hero : heroes) {
            if (hero->attribute.attackType() != UnitAttackTypeName::Melee) continue;
            fighters += frame;
            const FigureStateID state = hero->figure->AI->figureStateID();
            const bool isIdle = state == FigureStateID::Idle || state == FigureStateID::Move;
            idle += isIdle && !hero->target->entity() ? frame : 0;
        }
    }

    // Call SeeDamage() at each "UnitDamage", and SeeAttacker() at the "AbilityHit" that follows it.
    void SeeDamage(const Unit& target)
    {
        if (target.attribute.faction() != UnitFactionName::Bot) return void(damage = 0);
        float& before = health.try_emplace(&target, target.health->max).first->second;
        damage = std::max(before - target.health->current, 0.0f);
        before = target.health->current;
        dealt += damage;
    }
    void SeeAttacker(const Unit* attacker)
    {
        if (attacker && attacker->attribute.form() == UnitFormName::Structure) byTurrets += damage;
        damage = 0;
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
        return FormatText("enemies near {0:P0} of the time, {1:P0} of units overlap, {2:P0} of melee heroes idle",
                          share(withEnemies, seconds), share(covered, bodies), share(idle, fighters)) +
               (dealt > 0 ? FormatText(", turrets do {0:P0} of the damage", share(byTurrets, dealt)) : "");
    }

private:
    std::map<const Unit*, float> health; // of enemies, when it was last checked
    float damage = 0;
};
