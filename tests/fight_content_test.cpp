// Every attack, reaction and buff that ships, played on a field: none may be without effect.
#include "abilities/ability_delivery.h"
#include "abilities/ability_table.h"
#include "abilities/buff.h"
#include "abilities/projectile.h"
#include "battlefield.h"
#include "common/battle_settings.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

#include <set>

using enum FigureStateID;

namespace {
struct FightContent : Battlefield {
    static constexpr float strong = 1e6f; // health of who shall neither fall nor be whole

    void SetUp() override
    {
        Battlefield::SetUp();
        FillPool();
    }
    Unit& AddIdle(UnitFactionName side, const std::string& model, Vector3 place)
    {
        Unit& unit = Add(side, model, place);
        unit.data.finalized.Set(UnitStat::vision, -1);
        unit.data.finalized.Set(UnitStat::block_chance, -1);
        unit.health->max = strong;
        unit.health->current = strong / 2;
        FrameLoop::Step(0.02f);
        return unit;
    }
    static std::vector<UnitReference*> Kinds()
    {
        return UnitTable::i->FindReferences([](const UnitReference& unit) { return !unit.model.empty(); });
    }
    static void ClearField()
    {
        SecondsUntil([] { return Projectile::projectileList.empty(); });
        Buff::Clear();
        for (Unit* unit : std::vector(UnitTable::i->instanceList)) unit->Dispose();
        FrameLoop::Steps(2);
    }
};

// Which of the buffs somebody has had, as long as one watches.
struct Witness {
    std::vector<Unit*> units;
    std::set<std::string> seen{};
    void Watch()
    {
        for (const Buff* buff : Buff::FindAll(
                 [&](const Buff& buff) { return std::ranges::find(units, buff.target.Get()) != units.end(); }))
            seen.insert(buff->model());
    }
    void ExpectAll(const std::vector<std::string>& buffs, const std::string& who) const
    {
        for (const std::string& buff : buffs) EXPECT_TRUE(seen.contains(buff)) << who << ": " << buff;
    }
};
}

TEST_F(FightContent, EveryUnitAttacksAsItsTextSays)
{
    for (const UnitReference* kind : Kinds()) {
        Unit& agent = Add(UnitFactionName::Player, kind->model, {0, 0, -1});
        if (!agent.ability.attack) {
            ClearField();
            continue;
        }
        agent.ability.skill = nullptr;
        agent.health->max = strong;
        agent.health->current = strong / 2;
        const Ability& attack = *agent.ability.attack;
        const bool helps = attack.main.relation == UnitRelationName::Ally;
        const auto side = helps ? UnitFactionName::Player : UnitFactionName::Bot;
        Unit &first = AddIdle(side, "Raider", {0, 0, 0.6f}), &second = AddIdle(side, "Raider", {0.5f, 0, 0.6f});
        Witness own{{&agent}}, others{{&first, &second}};
        const auto isFelt = [&] {
            own.Watch();
            others.Watch();
            return helps ? first.health->current > strong / 2 || second.health->current > strong / 2
                         : first.health->current < strong / 2 || second.health->current < strong / 2;
        };
        const float before = agent.health->current;
        SecondsUntil(isFelt);
        FrameLoop::Step(0.02f);
        isFelt();
        own.ExpectAll(attack.buff.self, attack.MID());
        others.ExpectAll(attack.buff.target, attack.MID());
        others.ExpectAll(attack.buff.splash, attack.MID());
        EXPECT_TRUE(agent.health->current > before || attack.drain.hit.factor() <= 0) << attack.MID();
        ClearField();
    }
}

// Whoever stands in the way of what pierces is hit, at the very end of it, too.
TEST_F(FightContent, WhatPiercesMissesNobodyOnItsWay)
{
    for (const UnitReference* kind : Kinds()) {
        const AbilityReference* skill = AbilityTable::Find(kind->abilitySkill);
        if (!skill || !skill->projectile.isPenetration || skill->projectile.isStatic()) continue;
        for (float way = 1; way <= skill->main.range.max; way += 0.5f) {
            Unit& agent = AddIdle(UnitFactionName::Player, kind->model, {0, 0, -4});
            Unit& enemy = AddIdle(UnitFactionName::Bot, "Raider", {0, 0, way - 4});
            AbilityDelivery::Execute(*agent.ability.skill, &agent.figure->object(), enemy.position());
            SecondsUntil([] { return Projectile::projectileList.empty(); });
            EXPECT_LT(enemy.health->current, strong / 2) << kind->model << " over " << way << " metres";
            ClearField();
        }
    }
}

// However near the aim is and however fast the game runs.
TEST_F(FightContent, WhatHitsAgainAndAgainKeepsItsWord)
{
    int hits = 0;
    TriggerRegistry hitCount("UnitDamage", {.confirm = {Trigger::i, [&] { ++hits; }}});
    Trigger::i->Register(hitCount);
    const auto countHits = [&](const char* hero, float way, float frame) {
        Unit& agent = AddIdle(UnitFactionName::Player, hero, {0, 0, -3});
        Unit& enemy = AddIdle(UnitFactionName::Bot, "Raider", {0, 0, way - 3});
        hits = 0;
        AbilityDelivery::Execute(*agent.ability.skill, &agent.figure->object(), enemy.position());
        do {
            Buff::Clear(); // only its own hits count
            FrameLoop::Step(frame);
        } while (!Projectile::projectileList.empty());
        ClearField();
        return hits;
    };
    for (const float frame : {1 / 144.0f, 1 / 60.0f, 1 / 30.0f, 1 / 20.0f, 2 / 30.0f, 2 / 20.0f}) {
        EXPECT_EQ(countHits("Nefra", 3, frame), 25) << frame;
        EXPECT_EQ(countHits("Hexer", 3, frame), 21) << frame;
        for (const float way : {0.6f, 1.5f, 2.3f, 3.7f, 5.0f})
            EXPECT_GT(countHits("Skarr", way, frame), 1) << way << " metres, " << frame;
    }
}

// Special attacks belong to motions: here, to running.
TEST_F(FightContent, SpecialAttacksHitWhomOneRunsPast)
{
    int runners = 0;
    for (const UnitReference* kind : Kinds()) {
        if (!AbilityTable::Find(kind->abilityAttackSpecial)) continue;
        ++runners;
        Unit& runner = Add(UnitFactionName::Bot, kind->model, {0, 0, 4});
        runner.ability.skill = nullptr;
        Unit& aim = AddIdle(UnitFactionName::Player, "Dagna", {0, 0, -4});
        std::vector<Unit*> passed;
        for (const float z : {2.0f, 1.0f, 0.0f, -1.0f})
            passed.push_back(&AddIdle(UnitFactionName::Player, "Dagna", {0.8f, 0, z}));
        runner.target->SetTaunted(&aim);
        SecondsUntil([&] { return aim.health->current < strong / 2; });
        EXPECT_TRUE(std::ranges::any_of(passed, [](Unit* unit) { return unit->health->current < strong / 2; }))
            << kind->model;
        ClearField();
    }
    EXPECT_GT(runners, 0);
}

TEST_F(FightContent, EveryReactionAnswersItsOccasion)
{
    const auto hit = [](Unit& by, Unit& target) {
        AbilityDelivery::ApplyDamageTo(*by.ability.attack, target, AbilityContext::Default,
                                       std::make_shared<UnitRefList>());
    };
    const auto fell = [](Unit& unit) { unit.figure->AI->SetFigureStateID(Retire); };
    struct Occasion {
        UnitAbilityData::AbilityList UnitAbilityData::*reactions;
        std::function<void(Unit& unit, Unit& ally, Unit& enemy)> happen;
    };
    const Occasion occasions[] = {
        {&UnitAbilityData::auraLive, [](Unit&, Unit&, Unit&) {}},
        {&UnitAbilityData::counterSelfDamaged, [&](Unit& unit, Unit&, Unit& enemy) { hit(enemy, unit); }},
        {&UnitAbilityData::hookAllyDamaged, [&](Unit&, Unit& ally, Unit& enemy) { hit(enemy, ally); }},
        {&UnitAbilityData::hookEnemyDamaged, [&](Unit&, Unit& ally, Unit& enemy) { hit(ally, enemy); }},
        {&UnitAbilityData::counterSelfRetired, [&](Unit& unit, Unit&, Unit&) { fell(unit); }},
        {&UnitAbilityData::hookAllyRetired, [&](Unit&, Unit& ally, Unit&) { fell(ally); }},
        {&UnitAbilityData::hookEnemyRetired, [&](Unit&, Unit&, Unit& enemy) { fell(enemy); }},
    };
    int reactions = 0;
    for (const UnitReference* kind : Kinds())
        for (const Occasion& occasion : occasions) {
            Unit& unit = AddIdle(UnitFactionName::Bot, kind->model, {0, 0, 0});
            if ((unit.ability.*occasion.reactions).empty()) {
                ClearField();
                continue;
            }
            Unit &ally = AddIdle(UnitFactionName::Bot, "Ghoul", {0.8f, 0, 0}),
                 &enemy = AddIdle(UnitFactionName::Player, "Dagna", {-0.8f, 0, 0});
            for (const Ref<Ability>& reaction : unit.ability.*occasion.reactions) reaction->ReduceCooltime(99);
            Witness own{{&unit}}, others{{&ally, &enemy}};
            occasion.happen(unit, ally, enemy);
            for (int frame = 0; frame < 60; ++frame) {
                own.Watch();
                others.Watch();
                FrameLoop::Step(0.02f);
            }
            for (const Ref<Ability>& reaction : unit.ability.*occasion.reactions) {
                ++reactions;
                own.ExpectAll(reaction->buff.self, reaction->MID());
                others.ExpectAll(reaction->buff.splash, reaction->MID());
                EXPECT_FALSE(reaction->buff.self.empty() && reaction->buff.splash.empty()) << reaction->MID();
            }
            ClearField();
        }
    EXPECT_GT(reactions, 10);
}

// An answer to hits comes with every hit, and an aura every second: their cooltimes only delay the first. Whoever they
// held, threw about or made untouchable would stay so for good.
TEST_F(FightContent, NothingThatComesWithEveryHitHoldsAnybody)
{
    using enum UnitEffectProperty;
    static constexpr UnitEffectProperty tooMuch[] = {SetStopped, SetStunned,  SetFrozen,    SetStonized,    SetShocked,
                                                     SetBlind,   SetPanicked, SetPossessed, SetInvulnerable};
    for (const UnitReference* kind : Kinds())
        for (const auto* reactions : {&kind->abilityAuraLive, &kind->abilityCounterSelfDamaged,
                                      &kind->abilityHookAllyDamaged, &kind->abilityHookEnemyDamaged})
            for (const std::string& MID : *reactions) {
                const AbilityReference& reaction = *AbilityTable::Find(MID);
                for (const auto* buffs : {&reaction.buff.self, &reaction.buff.splash})
                    for (const std::string& model : *buffs) {
                        const BuffReference& buff = *BuffTable::Find(model);
                        EXPECT_FALSE(std::ranges::count(tooMuch, buff.flag) || buff.force.isValid())
                            << kind->model << ": " << MID << " " << model;
                    }
            }
}

// What one can see of a unit, its stats and conditions among it.
static std::vector<float> LookAt(const Unit& unit)
{
    std::vector<float> seen{unit.position().x, unit.position().z, unit.health->current,
                            static_cast<float>(Battlefield::StateOf(unit))};
    for (const auto& stat : EnumList<UnitStat>()) seen.push_back(unit.data.finalized[stat.value]);
    for (const IntBoolean* flag :
         {&unit.isInvisible, &unit.isInvulnerable, &unit.isBerserked, &unit.IsTeleport, &unit.IsSummon, &unit.IsRevive})
        seen.push_back(flag->isTrue());
    seen.push_back(unit.isWeak());
    return seen;
}

TEST_F(FightContent, EveryBuffDoesSomethingAndTakesItBack)
{
    for (const BuffReference* buff : BuffTable::i->referenceList()) {
        if (buff->model.empty()) continue;
        Unit &caster = AddIdle(UnitFactionName::Player, "Dagna", {0, 0, -2}),
             &target = AddIdle(UnitFactionName::Bot, "Raider", {0, 0, 1});
        const std::vector<float> before = LookAt(target);
        Buff::Add(target, *caster.ability.attack, nullptr, {1, 0, 2}, buff->model);
        bool isFelt = false;
        float seconds = SecondsUntil([&] {
            isFelt = isFelt || !target.isActive() || LookAt(target) != before;
            return Buff::list().empty();
        });
        EXPECT_TRUE(isFelt) << buff->model;
        EXPECT_NEAR(seconds, buff->duration, 0.1f) << buff->model;
        if (target.isActive()) {
            std::vector<float> after = LookAt(target);
            std::copy_n(before.begin(), 4, after.begin()); // where it stands and how it is: that stays
            EXPECT_EQ(after, before) << buff->model;
            EXPECT_FALSE(target.isWeak()) << buff->model;
        }
        ClearField();
    }
}

TEST_F(FightContent, SkillsSayHowMuchHarderTheirHeroesHitSomebody)
{
    int boosts = 0;
    for (const UnitReference* hero : Kinds())
        for (const auto& factor : EnumList<ContextualFactor>()) {
            const float boost = hero->boost[factor.value];
            if (boost <= 0 || hero->attribute.faction() != UnitFactionName::Player) continue;
            ++boosts;
            const std::string text = AbilityTable::Find(hero->abilitySkill)->GetDescription();
            EXPECT_NE(text.find(FormatText("{0:0}%", boost * 100)), text.npos) << hero->model;
        }
    EXPECT_GT(boosts, 5);
}

TEST_F(FightContent, HealersFindWhomNoEnemyFinds)
{
    const auto held = std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f);
    for (const char* healer : {"Mosa", "Zuma"})
        for (const auto flag : {&Unit::isInvisible, &Unit::isInvulnerable}) {
            Add(UnitFactionName::Player, healer, {0, 0, -2});
            Unit& hurt = AddIdle(UnitFactionName::Player, "Nib", {1, 0, -2});
            (hurt.*flag).AddModifier(held);
            SecondsUntil([&] { return hurt.health->current > strong / 2; });
            ClearField();
        }
}

// What conditions forbid, beside those that hold the whole body.
TEST_F(FightContent, ConditionsDoWhatTheirNamesSay)
{
    const auto held = std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f);
    Unit &wren = Add(UnitFactionName::Player, "Wren", {0, 0, -2}),
         &friendly = AddIdle(UnitFactionName::Player, "Dagna", {1, 0, -2}),
         &enemy = AddIdle(UnitFactionName::Bot, "Raider", {0, 0, 1});
    wren.ability.skill->ReduceCooltime(99);
    wren.faction()->sharedEnergy = 10;
    const auto aim = [&] {
        wren.figure->AI->SetFigureStateID(Idle);
        wren.target->Reset();
        FrameLoop::Steps(3);
        return wren.target->entity();
    };
    EXPECT_EQ(aim(), &enemy);
    EXPECT_TRUE(wren.ability.skill->isReady());

    wren.isSilent.AddModifier(held);
    EXPECT_FALSE(wren.ability.skill->isReady());
    wren.isSilent.RemoveModifier(held);

    for (IntBoolean* flag : {&enemy.isInvisible, &enemy.isInvulnerable}) {
        flag->AddModifier(held);
        EXPECT_EQ(aim(), nullptr);
        flag->RemoveModifier(held);
    }
    enemy.figure->object().SetWorldPosition({0, 0, 5});
    wren.isConfused.AddModifier(held);
    EXPECT_EQ(aim(), &friendly) << "who doesn't know friend from enemy takes the nearest";
    wren.isConfused.RemoveModifier(held);
    const Vector3 place = wren.position();
    wren.isEntangled.AddModifier(held);
    wren.target->SetPosition({3, 0, 3});
    wren.figure->AI->SetFigureStateID(Move);
    FrameLoop::Steps(50);
    EXPECT_LT((wren.position() - place).Length(), 0.1f);
}
