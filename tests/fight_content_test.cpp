// Plays every attack, reaction and buff of the game on a battlefield. Each must have an effect.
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
    static constexpr float strong = 1e6f; // health of units that must neither die nor be completely healed
    int hits = 0;                         // since a test has last set this to 0
    // Reports each damage to a unit, whoever causes it. Tests that count hits must therefore keep
    // other sources of damage away.
    TriggerRegistry hitCount{"UnitDamage"};

    void SetUp() override
    {
        Battlefield::SetUp();
        FillPool();
        hitCount.confirm = {Trigger::i, [this] { ++hits; }};
        Trigger::Register(hitCount);
    }
    // Hides the function of the base class to leave the unit at half of its health. Damage and
    // healing are then both visible, as a value below or above `strong / 2`.
    static Unit& AddIdle(UnitFactionName faction, const std::string& model, Vector3 place)
    {
        Unit& unit = Battlefield::AddIdle(faction, model, place);
        unit.health->max = strong;
        unit.health->current = strong / 2;
        return unit;
    }
    // Skips rows without a model, which can't be put on the field.
    static std::vector<UnitReference*> Kinds()
    {
        return UnitTable::i->FindReferences([](const UnitReference& unit) { return !unit.model.empty(); });
    }
    // Ends a round so that nothing of it reaches the next one. Projectiles fly to their end while
    // their targets still exist, then buffs and units go. The loop runs over a copy, so it stays
    // valid if Dispose() changes the list of units.
    static void ClearField()
    {
        StepUntil([] { return Projectile::projectileList.empty(); });
        Buff::Clear();
        for (Unit* unit : std::vector(UnitTable::i->instanceList)) unit->Dispose();
        FrameLoop::Steps(2);
    }
};

// Records which buffs these units have at each call of Watch().
struct BuffRecorder {
    std::vector<Unit*> units;
    // Only ever grows, so a buff that has ended since still counts as seen.
    std::set<std::string> seen{};
    // Has to be called in each frame of interest: a buff that starts and ends between two calls
    // goes unnoticed.
    void Watch()
    {
        for (const Buff* buff : Buff::FindAll(
                 [&](const Buff& buff) { return std::ranges::find(units, buff.target.Get()) != units.end(); }))
            seen.insert(buff->model());
    }
    // Buffs beyond the expected ones are no failure.
    void ExpectAll(const std::vector<std::string>& buffs, const std::string& who) const
    {
        for (const std::string& buff : buffs) EXPECT_TRUE(seen.contains(buff)) << who << ": " << buff;
    }
};
}

TEST_F(FightContent, EveryAttackHitsAndAddsItsBuffs)
{
    for (const UnitReference* kind : Kinds()) {
        // The agent comes from Add() and not AddIdle(), because it must attack on its own. That is
        // why its health is set by hand below.
        Unit& agent = Add(UnitFactionName::Player, kind->model, {0, 0, -1});
        if (!agent.ability.attack) {
            ClearField();
            continue;
        }
        // Without a skill, the unit has only its attack to use, so the buffs and hits seen here
        // come from that.
        agent.ability.skill = nullptr;
        agent.health->max = strong;
        agent.health->current = strong / 2;
        const Ability& attack = *agent.ability.attack;
        const bool helps = attack.main.relation == UnitRelationName::Ally;
        // Attacks that help allies get their targets from the agent's own side.
        const auto faction = helps ? UnitFactionName::Player : UnitFactionName::Bot;
        // Two targets half a metre apart, 1.6 metres in front of the agent, so that buffs for the
        // surroundings of the target have somebody to reach.
        Unit &first = AddIdle(faction, "Raider", {0, 0, 0.6f}), &second = AddIdle(faction, "Raider", {0.5f, 0, 0.6f});
        BuffRecorder own{{&agent}}, others{{&first, &second}};
        // Also records the buffs at each call, so StepUntil() watches every frame while it waits
        // for the first change of health.
        const auto isFelt = [&] {
            own.Watch();
            others.Watch();
            return helps ? first.health->current > strong / 2 || second.health->current > strong / 2
                         : first.health->current < strong / 2 || second.health->current < strong / 2;
        };
        const float before = agent.health->current;
        StepUntil(isFelt);
        // One more frame and one more look, for buffs that only appear after the damage.
        FrameLoop::Step(0.02f);
        isFelt();
        own.ExpectAll(attack.buff.self, attack.MID());
        others.ExpectAll(attack.buff.target, attack.MID());
        others.ExpectAll(attack.buff.splash, attack.MID());
        // An attack that drains health must have healed the agent. It starts at half of its
        // health, so there is room for that, and its idle targets don't hurt it.
        EXPECT_TRUE(agent.health->current > before || attack.drain.hit.factor() <= 0) << attack.MID();
        ClearField();
    }
}

TEST_F(FightContent, SkarrStrikesTwiceInEachAttack)
{
    Unit& skarr = Add(UnitFactionName::Player, "Skarr", {0, 0, 0});
    skarr.ability.skill = nullptr;
    // The Raider is idle and never strikes back, so the hits counted are Skarr's own.
    AddIdle(UnitFactionName::Bot, "Raider", {0, 0, 1});
    // Waits for the start and then the end of a single hit phase. Both strikes must fall into it,
    // because a second attack would come too late to be counted.
    StepUntil([&] { return StateOf(skarr) == Attack_HIT; });
    StepUntil([&] { return StateOf(skarr) != Attack_HIT; });
    EXPECT_EQ(hits, 2);
}

TEST_F(FightContent, UnitsOfTwiceTheSpeedWalkAndAttackTwiceAsFast)
{
    // Returns the seconds that a hero needs to walk up to an enemy five metres away and hit it
    // `wanted` times.
    const auto secondsFor = [&](float speed, int wanted) {
        Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, -4});
        hero.ability.skill = nullptr;
        // Overwrites the finished value, so the hero's level and equipment play no part in the
        // comparison.
        hero.data.finalized.Set(UnitStat::speed, speed);
        AddIdle(UnitFactionName::Bot, "Raider", {0, 0, 1});
        // Must follow the setup and precede the timing, since the hits of the previous round are
        // still in the counter.
        hits = 0;
        const float seconds = SecondsUntil([&] { return hits == wanted; });
        ClearField();
        return seconds;
    };
    // One hit mostly measures the walk, six hits also measure the pace of the attacks. If a hero
    // needs 4 seconds at speed 1, it must need between 1.9 and 2.1 at speed 2.
    for (const int wanted : {1, 6}) EXPECT_NEAR(secondsFor(2, wanted), secondsFor(1, wanted) / 2, 0.1f) << wanted;
}

TEST_F(FightContent, PiercingProjectilesHitAtEveryDistanceUpToTheirRange)
{
    for (const UnitReference* kind : Kinds()) {
        const AbilityReference* skill = AbilityTable::Find(kind->abilitySkill);
        // Leaves out projectiles that stop at their first target and those that don't move.
        if (!skill || !skill->projectile.isPenetration || skill->projectile.isStatic()) continue;
        // Half metres are exact in floating point, so the range itself is reached: a range of 4 is
        // tried at 1, 1.5 and so on up to 4.
        for (float way = 1; way <= skill->main.range.max; way += 0.5f) {
            Unit& agent = AddIdle(UnitFactionName::Player, kind->model, {0, 0, -4});
            Unit& enemy = AddIdle(UnitFactionName::Bot, "Raider", {0, 0, way - 4});
            // Aims at the enemy's position rather than at the enemy, so that the projectile has to
            // find the unit on its way.
            AbilityDelivery::Execute(*agent.ability.skill, &agent.figure->object(), enemy.position());
            StepUntil([] { return Projectile::projectileList.empty(); });
            EXPECT_LT(enemy.health->current, strong / 2) << kind->model << " over " << way << " metres";
            ClearField();
        }
    }
}

// Some projectiles hit the same enemy several times.
TEST_F(FightContent, RepeatedHitsDependOnNeitherFrameRateNorDistance)
{
    // Fires the hero's skill once at an enemy `way` metres ahead and returns the number of hits.
    // `frame` is the length of a frame in seconds.
    const auto countHits = [&](const char* hero, float way, float frame) {
        Unit& agent = AddIdle(UnitFactionName::Player, hero, {0, 0, -3});
        Unit& enemy = AddIdle(UnitFactionName::Bot, "Raider", {0, 0, way - 3});
        hits = 0;
        AbilityDelivery::Execute(*agent.ability.skill, &agent.figure->object(), enemy.position());
        // Steps before it checks the list for the first time. Frames of a fixed length are
        // essential here, because they are what the test varies.
        do {
            Buff::Clear(); // count only the hits of the projectile
            FrameLoop::Step(frame);
        } while (!Projectile::projectileList.empty());
        ClearField();
        return hits;
    };
    // From about 7 to 100 milliseconds. In long frames a projectile covers a large distance at
    // once and must make up for the hits in between, or the exact counts below would differ.
    for (const float frame : {1 / 144.0f, 1 / 60.0f, 1 / 30.0f, 1 / 20.0f, 2 / 30.0f, 2 / 20.0f}) {
        EXPECT_EQ(countHits("Nefra", 3, frame), 25) << frame;
        EXPECT_EQ(countHits("Hexer", 3, frame), 21) << frame;
        for (const float way : {0.6f, 1.5f, 2.3f, 3.7f, 5.0f})
            EXPECT_GT(countHits("Skarr", way, frame), 1) << way << " metres, " << frame;
    }
}

// The units that have a special attack fire it while they run to their target.
TEST_F(FightContent, SpecialAttacksHitUnitsThatTheAttackerRunsPast)
{
    // Counted so that the test can't pass merely because no unit has a special attack.
    int runners = 0;
    for (const UnitReference* kind : Kinds()) {
        if (!AbilityTable::Find(kind->abilityAttackSpecial)) continue;
        ++runners;
        Unit& runner = Add(UnitFactionName::Bot, kind->model, {0, 0, 4});
        runner.ability.skill = nullptr;
        Unit& aim = AddIdle(UnitFactionName::Player, "Dagna", {0, 0, -4});
        std::vector<Unit*> passed;
        // They stand 0.8 metres beside the straight line from the runner to its aim, so they are
        // passed but not in the way.
        for (const float z : {2.0f, 1.0f, 0.0f, -1.0f})
            passed.push_back(&AddIdle(UnitFactionName::Player, "Dagna", {0.8f, 0, z}));
        // The taunt makes the runner keep its distant target. Otherwise it could stop at one of
        // the closer units and never run past them.
        runner.target->SetTaunted(&aim);
        // Once the aim is hurt, the run is over and the units beside it have had their chance to
        // be hit.
        StepUntil([&] { return aim.health->current < strong / 2; });
        EXPECT_TRUE(std::ranges::any_of(passed, [](Unit* unit) { return unit->health->current < strong / 2; }))
            << kind->model;
        ClearField();
    }
    EXPECT_GT(runners, 0);
}

TEST_F(FightContent, EveryReactionFollowsItsEvent)
{
    // Applies the damage of the attack directly, without a movement or projectile, so that the
    // event happens at once.
    const auto hit = [](Unit& by, Unit& target) {
        AbilityDelivery::ApplyDamageTo(*by.ability.attack, target, AbilityContext::Default,
                                       std::make_shared<UnitRefList>());
    };
    const auto defeat = [](Unit& unit) { unit.figure->AI->SetFigureStateID(Retire); };
    // Connects a list of reactions, given as a pointer to the member, with the event that has to
    // set it off.
    struct Cause {
        UnitAbilityData::AbilityList UnitAbilityData::*reactions;
        std::function<void(Unit& unit, Unit& ally, Unit& enemy)> happen;
    };
    const Cause causes[] = {
        {&UnitAbilityData::auraLive, [](Unit&, Unit&, Unit&) {}},
        {&UnitAbilityData::counterSelfDamaged, [&](Unit& unit, Unit&, Unit& enemy) { hit(enemy, unit); }},
        {&UnitAbilityData::hookAllyDamaged, [&](Unit&, Unit& ally, Unit& enemy) { hit(enemy, ally); }},
        {&UnitAbilityData::hookEnemyDamaged, [&](Unit&, Unit& ally, Unit& enemy) { hit(ally, enemy); }},
        {&UnitAbilityData::counterSelfRetired, [&](Unit& unit, Unit&, Unit&) { defeat(unit); }},
        {&UnitAbilityData::hookAllyRetired, [&](Unit&, Unit& ally, Unit&) { defeat(ally); }},
        {&UnitAbilityData::hookEnemyRetired, [&](Unit&, Unit&, Unit& enemy) { defeat(enemy); }},
    };
    int reactions = 0;
    for (const UnitReference* kind : Kinds())
        for (const Cause& cause : causes) {
            // The unit and its ally are on the side of the bots and the enemy on that of the
            // player, as the hooks for allies and enemies require.
            Unit& unit = AddIdle(UnitFactionName::Bot, kind->model, {0, 0, 0});
            if ((unit.ability.*cause.reactions).empty()) {
                ClearField();
                continue;
            }
            Unit &ally = AddIdle(UnitFactionName::Bot, "Ghoul", {0.8f, 0, 0}),
                 &enemy = AddIdle(UnitFactionName::Player, "Dagna", {-0.8f, 0, 0});
            // Makes the reactions ready, because their cooldown would otherwise hold back the
            // first use.
            for (const Ref<Ability>& reaction : unit.ability.*cause.reactions) reaction->ReduceCooltime(99);
            BuffRecorder own{{&unit}}, others{{&ally, &enemy}};
            cause.happen(unit, ally, enemy);
            // Watches for 60 * 0.02 = 1.2 seconds, looking before each step so that buffs of the
            // very first moment are seen.
            for (int frame = 0; frame < 60; ++frame) {
                own.Watch();
                others.Watch();
                FrameLoop::Step(0.02f);
            }
            for (const Ref<Ability>& reaction : unit.ability.*cause.reactions) {
                ++reactions;
                own.ExpectAll(reaction->buff.self, reaction->MID());
                // A splash buff may land on the ally or on the enemy, depending on the reaction.
                // `others` covers both, so the test doesn't tell them apart.
                others.ExpectAll(reaction->buff.splash, reaction->MID());
                // Buffs are all that can be observed here, so a reaction without them would go
                // untested and counts as a failure.
                EXPECT_FALSE(reaction->buff.self.empty() && reaction->buff.splash.empty()) << reaction->MID();
            }
            ClearField();
        }
    EXPECT_GT(reactions, 10);
}

// Reactions answer every hit, and auras take effect every second, because the cooldown only delays their first use. If
// such an ability stunned a unit, pushed it or made it invulnerable, that could go on forever.
TEST_F(FightContent, ReactionsToHitsNeverStunPushOrProtect)
{
    using enum UnitEffectProperty;
    static constexpr UnitEffectProperty forbidden[] = {SetStopped,  SetStunned,   SetFrozen,
                                                       SetStonized, SetShocked,   SetBlind,
                                                       SetPanicked, SetPossessed, SetInvulnerable};
    // Reads only the tables and needs no units. Reactions to a defeat are left out, as they don't
    // answer hits.
    for (const UnitReference* kind : Kinds())
        for (const auto* reactions : {&kind->abilityAuraLive, &kind->abilityCounterSelfDamaged,
                                      &kind->abilityHookAllyDamaged, &kind->abilityHookEnemyDamaged})
            for (const std::string& MID : *reactions) {
                const AbilityReference& reaction = *AbilityTable::Find(MID);
                for (const auto* buffs : {&reaction.buff.self, &reaction.buff.splash})
                    for (const std::string& model : *buffs) {
                        const BuffReference& buff = *BuffTable::Find(model);
                        // Checks two separate ways to control a unit: the property that the buff
                        // sets, and the force with which it pushes.
                        EXPECT_FALSE(std::ranges::count(forbidden, buff.flag) || buff.force.isValid())
                            << kind->model << ": " << MID << " " << model;
                    }
            }
}

// Returns all values of a unit that a buff may change.
static std::vector<float> ValuesOf(const Unit& unit)
{
    // The order matters: EveryBuffHasAnEffectThatEndsWithIt skips the first four values, the
    // position, the health and the state, in its comparison afterwards.
    std::vector<float> values{unit.position().x, unit.position().z, unit.health->current,
                              static_cast<float>(Battlefield::StateOf(unit))};
    for (const auto& stat : EnumList<UnitStat>()) values.push_back(unit.data.finalized[stat.value]);
    // Flags become 0 or 1, so that one vector can hold and compare everything.
    for (const IntBoolean* flag :
         {&unit.isInvisible, &unit.isInvulnerable, &unit.isBerserked, &unit.IsTeleport, &unit.IsSummon, &unit.IsRevive})
        values.push_back(flag->isTrue());
    values.push_back(unit.isWeak());
    return values;
}

TEST_F(FightContent, EveryBuffHasAnEffectThatEndsWithIt)
{
    for (const BuffReference* buff : BuffTable::i->referenceList()) {
        if (buff->model.empty()) continue;
        Unit &caster = AddIdle(UnitFactionName::Player, "Dagna", {0, 0, -2}),
             &target = AddIdle(UnitFactionName::Bot, "Raider", {0, 0, 1});
        const std::vector<float> before = ValuesOf(target);
        Buff::Add(target, *caster.ability.attack, nullptr, {1, 0, 2}, buff->model);
        bool isFelt = false;
        float seconds = SecondsUntil([&] {
            // Remembers the effect once it has been seen, because nothing of it may be left when
            // the buff ends. A target that is no longer active was certainly affected.
            isFelt = isFelt || !target.isActive() || ValuesOf(target) != before;
            return Buff::list().empty();
        });
        EXPECT_TRUE(isFelt) << buff->model;
        // The buff must also last as long as its row says, within a tenth of a second.
        EXPECT_NEAR(seconds, buff->duration, 0.1f) << buff->model;
        if (target.isActive()) {
            std::vector<float> after = ValuesOf(target);
            std::copy_n(before.begin(), 4, after.begin()); // the unit's position, health and state may stay changed
            // Compares the numbers exactly, so a modifier that the buff leaves behind shows up
            // even if it is tiny.
            EXPECT_EQ(after, before) << buff->model;
            EXPECT_FALSE(target.isWeak()) << buff->model;
        }
        ClearField();
    }
}

TEST_F(FightContent, SkillTextsNameTheBonusDamageOfTheirHeroes)
{
    int boosts = 0;
    for (const UnitReference* hero : Kinds())
        for (const auto& factor : EnumList<ContextualFactor>()) {
            const float boost = hero->boost[factor.value];
            // Only heroes of the player are checked, and only for conditions that really raise
            // their damage.
            if (boost <= 0 || hero->attribute.faction() != UnitFactionName::Player) continue;
            ++boosts;
            const std::string text = AbilityTable::Find(hero->abilitySkill)->GetDescription();
            // A boost of 0.3 must appear in the text of the skill as "30%".
            EXPECT_NE(text.find(FormatText("{0:0}%", boost * 100)), text.npos) << hero->model;
        }
    EXPECT_GT(boosts, 5);
}

TEST_F(FightContent, HealersFindInvisibleAndInvulnerableAllies)
{
    // Adding 1 to such a flag makes it true, and removing the same modifier makes it false again.
    const auto modifier = std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f);
    for (const char* healer : {"Mosa", "Zuma"})
        for (const auto flag : {&Unit::isInvisible, &Unit::isInvulnerable}) {
            Add(UnitFactionName::Player, healer, {0, 0, -2});
            // Starts with half of its health, like each idle unit of this fixture, so the healer
            // has a reason to act.
            Unit& hurt = AddIdle(UnitFactionName::Player, "Nib", {1, 0, -2});
            (hurt.*flag).AddModifier(modifier);
            StepUntil([&] { return hurt.health->current > strong / 2; });
            ClearField();
        }
}

TEST_F(FightContent, HealersReachTheMostWoundedAlly)
{
    for (const char* healer : {"Mosa", "Lume"}) {
        Add(UnitFactionName::Player, healer, {0, 0, -2});
        // This ally lacks half of its health and would be a valid target too. The healer must
        // still get to the one with a single point left.
        AddIdle(UnitFactionName::Player, "Dagna", {1, 0, -2});
        const Unit& wounded = AddIdle(UnitFactionName::Player, "Dagna", {-1, 0, -2});
        wounded.health->current = 1;
        StepUntil([&] { return wounded.health->current > 1; });
        ClearField();
    }
}

// Conditions that stop a unit completely, such as Stunned, are tested in figures_test.cpp.
TEST_F(FightContent, ConditionsDoWhatTheirNamesSay)
{
    const auto modifier = std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f);
    Unit &wren = Add(UnitFactionName::Player, "Wren", {0, 0, -2}),
         &friendly = AddIdle(UnitFactionName::Player, "Dagna", {1, 0, -2}),
         &enemy = AddIdle(UnitFactionName::Bot, "Raider", {0, 0, 1});
    // A long wait and enough energy are simulated, so that only the condition under test can keep
    // the skill from being ready.
    wren.ability.skill->ReduceCooltime(99);
    wren.faction()->sharedEnergy = 10;
    // Forgets the old target and returns the one that the unit picks by itself within three
    // frames, or null if it finds none.
    const auto aim = [&] {
        wren.figure->AI->SetFigureStateID(Idle);
        wren.target->Reset();
        FrameLoop::Steps(3);
        return wren.target->entity();
    };
    EXPECT_EQ(aim(), &enemy);
    EXPECT_TRUE(wren.ability.skill->isReady());

    wren.isSilent.AddModifier(modifier);
    EXPECT_FALSE(wren.ability.skill->isReady());
    wren.isSilent.RemoveModifier(modifier);

    for (IntBoolean* flag : {&enemy.isInvisible, &enemy.isInvulnerable}) {
        flag->AddModifier(modifier);
        // The ally beside Wren must not become a substitute target either.
        EXPECT_EQ(aim(), nullptr);
        flag->RemoveModifier(modifier);
    }
    // Moves the enemy seven metres away from Wren, so that the ally, at one metre, is clearly the
    // nearest unit.
    enemy.figure->object().SetWorldPosition({0, 0, 5});
    wren.isConfused.AddModifier(modifier);
    EXPECT_EQ(aim(), &friendly) << "a confused unit must attack the nearest unit, even an ally";
    wren.isConfused.RemoveModifier(modifier);
    const Vector3 place = wren.position();
    wren.isEntangled.AddModifier(modifier);
    // Orders a walk of several metres. After 50 frames, the entangled unit must still be within 10
    // centimetres of its place.
    wren.target->SetPosition({3, 0, 3});
    wren.figure->AI->SetFigureStateID(Move);
    FrameLoop::Steps(50);
    EXPECT_LT((wren.position() - place).Length(), 0.1f);
}
