// Tests how much damage one hit does, and what it reports.
#include "abilities/damage.h"
#include "battlefield.h"
#include "common/battle_settings.h"
#include "diary.h"

namespace {
// A caster whose hit does 10 damage, and a target with 200 health. All other stats are neutral until a case sets them.
struct Duel {
    Unit &caster = *Unit::Create(false, UnitFactionName::Player, "Wren", 1, 1),
         &target = *Unit::Create(false, UnitFactionName::Bot, "Gloomling", 1, 1);
    // The cases change these three before `Hit`, which passes them on.
    AbilityType type = AbilityType::Attack;
    AbilityContext context = AbilityContext::Default;
    // With 1 the hit heals, even if the ability itself is not marked as a heal.
    int overrideHeal = 0;
    // The caster's normal attack serves for skills and hooks too, because `Hit` overwrites its
    // type.
    Ability& ability = *caster.ability.attack;

    Duel()
    {
        for (Unit* unit : {&caster, &target}) {
            // Clears whatever the tables gave these units, so the expected amounts do not depend
            // on game data.
            for (const auto& stat : EnumList<UnitStat>()) unit->data.finalized.Set(stat.value, 0);
            // Removes rank and force, which can change the damage, but keeps the faction.
            unit->attribute = UnitAttributeData({}, unit->attribute.faction());
            unit->health->max = unit->health->current = 200;
        }
        // The factors are multiplied, so their neutral value is 1. A chance of -1 rules out
        // critical hits and blocks, so that no result depends on luck.
        Set(caster, {{UnitStat::power, 10},
                     {UnitStat::aggression, 1},
                     {UnitStat::attack_power_factor, 1},
                     {UnitStat::attack_splash_power_factor, 1},
                     {UnitStat::skill_power_factor, 1},
                     {UnitStat::skill_splash_power_factor, 1},
                     {UnitStat::critical_chance, -1}});
        Set(target, {{UnitStat::block_chance, -1}});
        ability.critical = {};
        ability.main = ability.splash = {};
        // The hit takes the caster's power once, 1 * 10, and nothing from the target's health.
        ability.main.power = ability.splash.power = {1, 0, 1};
        ability.main.element = Element::Fire;
    }
    // Changes just the stats that are listed. The others keep their neutral values.
    static void Set(Unit& unit, const std::map<UnitStat, float>& stats)
    {
        for (const auto& [stat, value] : stats) unit.data.finalized.Set(stat, value);
    }
    static void Apply(IntBoolean& condition)
    {
        // The condition is a number that counts as true once a modifier raises it above 0.
        condition.AddModifier(std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f));
    }
    Damage Hit()
    {
        // Written last, because a case may change `type` after the duel was made.
        ability.type = type;
        return Damage(ability, target, context, overrideHeal);
    }
};

struct DamageFormula : Battlefield {};
}

TEST_F(DamageFormula, AppliesStatsElementsRanksAndConditions)
{
    using enum UnitStat;
    struct Case {
        const char* name;
        // A plain function pointer is enough, because the lambdas change nothing but the duel they
        // receive.
        void (*prepare)(Duel& duel);
        float amount;
    };
    const Case cases[] = {
        {"power alone", [](Duel&) {}, 10},
        {"a critical hit",
         [](Duel& d) {
             // The two chances add up to 1, so the hit is surely critical. The bonuses come before
             // the factors: (10 + 2 + 3) * (1 + 0.25 + 0.25) = 22.5.
             Duel::Set(d.caster, {{critical_chance, 0.5f},
                                  {attack_critical_chance, 0.5f},
                                  {critical_factor, 0.25f},
                                  {attack_critical_factor, 0.25f},
                                  {critical_bonus, 2}});
             d.ability.critical = {0, 0, 3};
         },
         22.5f},
        {"a blocked hit",
         [](Duel& d) {
             // The factor comes before the bonus: 10 * (1 - 0.5) - 1 = 4.
             Duel::Set(d.target, {{block_chance, 1}, {block_factor, 0.5f}, {block_bonus, 1}});
         },
         4},
        {"a block that is stronger than the hit",
         [](Duel& d) {
             // The formula alone would give 10 * (1 - 2) = -10, but a blocked hit still does 1
             // damage.
             Duel::Set(d.target, {{block_chance, 1}, {block_factor, 2}});
         },
         1},
        {"element",
         [](Duel& d) {
             // Boosts are added up before the resistance applies: 10 * (1 + 0.1 + 0.1) * (1 -
             // 0.25) = 9. The values for ice must not matter to a fire hit.
             Duel::Set(d.caster, {{boost_all, 0.1f}, {boost_fire, 0.1f}, {boost_ice, 5}});
             Duel::Set(d.target, {{resistance_fire, 0.25f}, {resistance_ice, 0.5f}});
         },
         9},
        {"no element",
         [](Duel& d) {
             // The general boost still counts without an element, the one for fire does not: 10 *
             // 1.1 = 11.
             d.ability.main.element = Element::None;
             Duel::Set(d.caster, {{boost_all, 0.1f}, {boost_fire, 5}});
         },
         11},
        {"rank",
         [](Duel& d) {
             // A boss also counts as uber: 10 * (1 + 0.2 + 0.3) * (1 - 0.2) = 12.
             d.target.attribute.Set(UnitRankName::Boss);
             Duel::Set(d.caster, {{boost_to_uber, 0.2f}, {boost_to_boss, 0.3f}, {boost_to_hero, 5}});
             Duel::Set(d.target, {{resistance_to_boss, 0.2f}});
         },
         12},
        {"conditions of both",
         [](Duel& d) {
             // A stunned target also counts as weak. Boosts look at the target's conditions and
             // resistances at the caster's: 10 * (1 + 0.25 + 0.25) * (1 - 0.2) = 12. The target
             // does not burn, so `boost_to_burning` is ignored.
             Duel::Apply(d.target.isStunned);
             Duel::Apply(d.caster.isBurning);
             Duel::Set(d.caster, {{boost_to_weak, 0.25f}, {boost_to_stunned, 0.25f}, {boost_to_burning, 5}});
             Duel::Set(d.target, {{resistance_to_burning, 0.2f}});
         },
         12},
        {"forces",
         [](Duel& d) {
             d.caster.attribute.Set(UnitForceName::Alliance);
             d.target.attribute.Set(UnitForceName::Horde);
         },
         12},
        {"boosts multiply",
         [](Duel& d) {
             // Boosts of different kinds are multiplied, 10 * 2 * 2 = 40. Adding them would give
             // 30.
             Duel::Apply(d.target.isStunned);
             Duel::Set(d.caster, {{boost_fire, 1}, {boost_to_stunned, 1}});
         },
         40},
        {"defence and penetration",
         [](Duel& d) {
             // Penetration lowers the defence before it is subtracted: 10 - (4 - 1) = 7.
             Duel::Set(d.caster, {{penetration, 1}});
             Duel::Set(d.target, {{defence, 4}});
         },
         7},
        {"more penetration than defence",
         [](Duel& d) {
             // The target has no defence, and penetration beyond it must not add damage.
             Duel::Set(d.caster, {{penetration, 9}});
         },
         10},
        {"the target's health", [](Duel& d) { d.ability.main.power.targetBase = 0.1f; }, 30},
        {"an attack's splash",
         [](Duel& d) {
             // A splash uses its own power and both factors: 10 * 0.5 * 2 * 3 = 30.
             d.context = AbilityContext::Splash;
             d.ability.splash.power.casterBase = 0.5f;
             Duel::Set(d.caster, {{attack_power_factor, 2}, {attack_splash_power_factor, 3}});
         },
         30},
        {"a skill's splash",
         [](Duel& d) {
             // The skill factors replace those of the attack: 10 * 2 * 3 = 60.
             d.type = AbilityType::SkillSpecial;
             d.context = AbilityContext::Splash;
             Duel::Set(d.caster, {{skill_power_factor, 2}, {skill_splash_power_factor, 3}});
         },
         60},
        {"a blind attack", [](Duel& d) { Duel::Apply(d.caster.isBlind); }, 0},
        {"a blind skill",
         [](Duel& d) {
             // Blindness stops attacks but not skills.
             Duel::Apply(d.caster.isBlind);
             d.type = AbilityType::Skill;
         },
         10},
        {"an ability of a hook", [](Duel& d) { d.type = AbilityType::HookAllyDamaged; }, 0},
        {"a heal",
         [](Duel& d) {
             // None of the target's protections may reduce a heal.
             d.ability.main.isHeal = true;
             Duel::Set(d.target, {{defence, 9}, {block_chance, 1}, {block_factor, 1}, {resistance_all, 0.5f}});
         },
         10},
        {"a small heal",
         [](Duel& d) {
             // A heal may stay below 1, unlike the blocked hit above.
             d.overrideHeal = 1;
             Duel::Set(d.caster, {{power, 0.5f}});
         },
         0.5f},
        {"a buff that a splash adds",
         [](Duel& d) {
             // The main part has no power, so the result must be exactly 0 and not be raised to 1.
             d.context = AbilityContext::Buff;
             d.ability.main.power = {};
             d.ability.splash.element = Element::Ice;
         },
         0},
    };
    for (const Case& each : cases) {
        // A new duel for each case, so that no stat or condition carries over.
        Duel duel;
        each.prepare(duel);
        const Damage damage = duel.Hit();
        EXPECT_NEAR(damage.finalPower, each.amount, 1e-4f) << each.name << "\n" << damage.ToString();
    }
}

TEST_F(DamageFormula, TheBoostAgainstUberAlsoCountsForElitesChampionsAndBosses)
{
    using enum UnitStat;
    // The last three ranks get the boost of 0.5 against uber on top of their own, such as 10 * (1
    // + 0.5 + 0.3) = 18 for an elite. A hero gets just its own, 10 * 1.2 = 12.
    const std::pair<UnitRankName, float> cases[] = {{UnitRankName::Regular, 10},  {UnitRankName::Minion, 11},
                                                    {UnitRankName::Hero, 12},     {UnitRankName::Elite, 18},
                                                    {UnitRankName::Champion, 19}, {UnitRankName::Boss, 20}};
    for (const auto& [rank, amount] : cases) {
        Duel duel;
        duel.target.attribute.Set(rank);
        Duel::Set(duel.caster, {{boost_to_uber, 0.5f},
                                {boost_to_minion, 0.1f},
                                {boost_to_hero, 0.2f},
                                {boost_to_elite, 0.3f},
                                {boost_to_champion, 0.4f},
                                {boost_to_boss, 0.5f}});
        EXPECT_NEAR(duel.Hit().finalPower, amount, 1e-4f) << EnumName(rank);
    }
}

TEST_F(DamageFormula, AHitInterruptsItsTargetForAWhile)
{
    const float duration = BattleSettings::i->stuckDuration;
    Duel duel;
    duel.ability.main.power.stuckFactor = 4;
    duel.Set(duel.target, {{UnitStat::recovery, 0.25f}});
    // Recovery shortens the interruption: 4 * (1 - 0.25) = 3 times the basic duration.
    EXPECT_FLOAT_EQ(duel.Hit().calculatedStuckDuration, duration * 3);
    DamageExtension::AddDamage(duel.target, duel.Hit());
    EXPECT_FLOAT_EQ(duel.target.isStucked.baseValue(), duration * 3);
    // This hit would interrupt for 0.75 of the basic duration, less than what is already set.
    duel.ability.main.power.stuckFactor = 1;
    DamageExtension::AddDamage(duel.target, duel.Hit());
    EXPECT_FLOAT_EQ(duel.target.isStucked.baseValue(), duration * 3)
        << "a shorter interruption must not replace a longer one";
    // A buff must not interrupt its target.
    duel.context = AbilityContext::Buff;
    EXPECT_EQ(duel.Hit().calculatedStuckDuration, 0);
}

TEST_F(DamageFormula, HealthStaysInItsRangeAndHitsAreReportedButNotHeals)
{
    // A list never moves its elements, so the references passed to `Register` stay valid while
    // more listeners are added.
    std::list<TriggerRegistry> listeners;
    for (const char* event : {"UnitDamage", "AbilityHit", "AbilityGet"})
        Trigger::Register(listeners.emplace_back(
            event, TriggerHandlers{.confirm = {Trigger::i, [event] { diary += std::string(event) + " "; }}}));
    Duel duel;
    // Discards what was written while the duel was set up.
    TakeDiary();
    DamageExtension::AddDamage(duel.target, duel.Hit());
    EXPECT_EQ(duel.target.health->current, 190);
    EXPECT_EQ(TakeDiary(), "UnitDamage AbilityHit AbilityGet ");
    duel.Set(duel.caster, {{UnitStat::power, 999}});
    // The heal of 999 must stop at the maximum of 200 and send none of the three events.
    duel.overrideHeal = 1;
    DamageExtension::AddDamage(duel.target, duel.Hit());
    EXPECT_EQ(duel.target.health->current, 200);
    EXPECT_EQ(TakeDiary(), "");
    duel.overrideHeal = 0;
    DamageExtension::AddDamage(duel.target, duel.Hit());
    // The damage is far above the remaining 200, but health must not fall below 0.
    EXPECT_EQ(duel.target.health->current, 0);
    Duel::Apply(duel.caster.isBlind);
    // Drops the events of the previous hit, so that the last check sees just those of the blind
    // one.
    TakeDiary();
    DamageExtension::AddDamage(duel.target, duel.Hit());
    EXPECT_EQ(TakeDiary(), "UnitDamage AbilityHit AbilityGet ") << "a hit without damage must be reported, too";
}
