// Tests abilities on the battlefield: whom they hit, how their projectiles fly, and what their buffs do.
#include "abilities/ability_area_fx.h"
#include "abilities/ability_delivery.h"
#include "abilities/ability_fx.h"
#include "abilities/ability_summon.h"
#include "abilities/buff.h"
#include "abilities/projectile.h"
#include "battlefield.h"
#include "common/battle_settings.h"
#include "common/clock.h"
#include "common/object_pool.h"
#include "common/particle.h"
#include "engine/world/world_sprite.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "started_game.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

#include <set>

using enum FigureStateID;

namespace {
struct Fight : Battlefield {
    Unit* caster = nullptr;
    Ability* ability = nullptr; // the caster's attack, without splash and projectile

    void SetUp() override
    {
        Battlefield::SetUp();
        // The tests below fire projectiles with the model "Arrow", which has to be in the pool
        // before the first shot.
        ObjectPool::RegisterPoolObject(ObjectPool::ToProjectilePrefabResourcePath("Arrow"), 5,
                                       ObjectPool::Category::PROJECTILES);
        // Stands at z = -3, which the distances and flight times in the tests rely on.
        caster = &AddIdle(UnitFactionName::Player, "Dagna", {0, 0, -3});
        ability = caster->ability.attack;
        ability->splash.area = SearchArea::None;
        // Critical hits would let the damage vary from cast to cast, while some tests compare it
        // with a tolerance of 0.1.
        ability->critical = {-99, 0, 0};
    }
    Unit& AddEnemy(Vector3 place) { return AddIdle(UnitFactionName::Bot, "Crusher", place); }
    // Aims at a unit; the overload below aims at a point on the ground. Neither waits for the
    // caster's own decisions or its cooldown.
    void Cast(Unit& target) { AbilityDelivery::Execute(*ability, &caster->figure->object(), target); }
    void Cast(Vector3 point) { AbilityDelivery::Execute(*ability, &caster->figure->object(), point); }
    // The caster's attack is the source of the buff, also when the target is the caster itself.
    void AddBuff(Unit& target, const std::string& model)
    {
        Buff::Add(target, *ability, nullptr, target.position(), model);
    }
    static float LostHealth(const Unit& unit) { return unit.health->max - unit.health->current; }
};
}

TEST_F(Fight, SearchAreasFindUnitsWithinTheirRange)
{
    struct Case {
        SearchArea area;
        float min, radius, degree;
        Vector3 place; // relative to the caster, who looks along z
        bool isFound;
    };
    using enum SearchArea;
    // The first case finds a unit at 2.2 metres with a radius of 2, so reaching a part of its body
    // is enough. A radius of 0 means no limit. In a sector of 90 degrees, {1, 0, 2} lies 27
    // degrees aside and is found, while {2, 0, 1} lies 63 degrees aside, beyond the 45 on each
    // side. Horizontal looks only at the distance along z, Vertical only at that along x.
    const Case cases[] = {
        {Circular, 0, 2, 0, {0, 0, -2.2f}, true},    {Circular, 0, 2, 0, {0, 0, 4}, false},
        {Circular, 3, 5, 0, {0, 0, 2}, false},       {Circular, 0, 0, 0, {4, 0, 9}, true},
        {SplashDegree, 0, 5, 90, {1, 0, 2}, true},   {SplashDegree, 0, 5, 90, {2, 0, 1}, false},
        {SplashDegree, 0, 5, 360, {0, 0, -2}, true}, {Horizontal, 0, 1, 0, {5, 0, 1}, true},
        {Horizontal, 0, 1, 0, {0, 0, 4}, false},     {Vertical, 0, 1, 0, {1, 0, 9}, true},
        {Vertical, 0, 1, 0, {4, 0, 0}, false},       {None, 0, 9, 0, {0, 0, 1}, false},
    };
    // The sectors are measured from the direction in which the caster looks, so it has to be
    // fixed.
    caster->figure->object().SetForward({0, 0, 1});
    Unit& enemy = AddEnemy({0, 0, 3});
    for (const Case& each : cases) {
        ability->splash.origin = SearchOrigin::Self;
        ability->splash.area = each.area;
        ability->splash.range = {each.min, each.radius, each.degree};
        // One enemy is moved from case to case, so the result can only be this unit or nobody.
        enemy.figure->object().SetWorldPosition(caster->position() + each.place);
        const UnitList found = AbilityTargetSearch::FindTargetListInSearchOrigin(*ability, Unit::activeList, nullptr,
                                                                                 ability->splash, nullptr, {}, false);
        EXPECT_EQ(found, each.isFound ? UnitList{&enemy} : UnitList{})
            << EnumName(each.area) << " " << each.place.x << " " << each.place.z;
    }
}

TEST_F(Fight, EarlierPrioritiesWeighMore)
{
    using enum SearchAttribute;
    Unit& enemy = AddEnemy({0, 0, 1}); // 4 metres from the caster
    enemy.health->current = enemy.health->max * 0.4f;
    // SetSortWeight() stores its result in the unit, from where it is read back.
    const auto weight = [&](Unit& unit, std::vector<SearchAttribute> priority) {
        AbilityTargetSearch::SetSortWeight(unit, priority, caster->position());
        return unit.sortWeight;
    };
    EXPECT_EQ(weight(enemy, {}), 0);
    EXPECT_EQ(weight(enemy, {Champion}), 100);
    // Each place further to the front multiplies a weight by 100: the champion gives 100 * 100,
    // and the missing 60 % of health add 60 in the last place.
    EXPECT_EQ(weight(enemy, {Champion, HealthLow}), 10060);
    // The enemy is no hero, so only its remaining 40 % of health count.
    EXPECT_EQ(weight(enemy, {Hero, HealthHigh}), 40);
    EXPECT_EQ(weight(enemy, {DistanceFar, DistanceClose}), 40960);
    EXPECT_EQ(weight(enemy, {Champion, Champion}), 200)
        << "a tag that is listed twice must count twice, with the weight of its last place";
    // Champion is listed four times, the last time at the very end, where the weight is a plain
    // 100. The tags for heroes add nothing.
    EXPECT_EQ(weight(enemy, {Champion, Hero, Hero, Hero, Hero, Champion, Champion, Champion}), 400);
}

TEST_F(Fight, EveryKindOfProjectileHitsOrEndsInTime)
{
    struct Kind {
        ProjectileMoveType type;
        float speed;
        float seconds; // until the hit; 0 for projectiles that stay in place and hit nobody
    };
    using enum ProjectileMoveType;
    // The target is six metres away, so speed 6 takes one second and speed 12 half a second. The
    // two kinds that fall take longer than the distance alone would explain. Rush has to be the
    // last, because it moves the caster to the target and would spoil the distance for any kind
    // after it.
    const Kind kinds[] = {{Missile, 6, 1},    {Beam, 12, 0.5f},  {Boomerang, 6, 1}, {Wave, 6, 1},
                          {Trajectory, 6, 1}, {Artillery, 6, 1}, {Fall, 6, 1.9f},   {DirectFall, 6, 1.65f},
                          {Place, 1, 0},      {Attach, 1, 0},    {Rush, 6, 1}};
    Unit& enemy = AddEnemy({0, 0, 3});
    // Clears the projectile data once; the loop then changes only the type and the speed.
    ability->projectile = {};
    ability->projectile.model = "Arrow";
    for (const Kind& kind : kinds) {
        ability->projectile.type = kind.type;
        ability->projectile.speed = kind.speed;
        enemy.health->current = enemy.health->max;
        Cast(enemy);
        ASSERT_EQ(Projectile::projectileList.size(), 1u) << EnumName(kind.type);
        // Stops at the hit or, for projectiles that hit nobody, when the projectile is gone.
        const float hit = SecondsUntil([&] { return LostHealth(enemy) > 0 || Projectile::projectileList.empty(); });
        if (kind.seconds > 0)
            EXPECT_NEAR(hit, kind.seconds, 0.15f) << EnumName(kind.type);
        else
            EXPECT_NEAR(hit, kind.speed, 0.05f) << EnumName(kind.type);
        EXPECT_EQ(LostHealth(enemy) > 0, kind.seconds > 0) << EnumName(kind.type);
        // A projectile may still be listed in the frame of its hit, so it gets one more to
        // disappear.
        FrameLoop::Step(0.02f);
        EXPECT_TRUE(Projectile::projectileList.empty()) << EnumName(kind.type);
    }
    EXPECT_LT((caster->position() - enemy.position()).Length(), 1) << "a rush must take the caster to the target";
    // The rush must also give the caster back its normal state.
    EXPECT_EQ(StateOf(*caster), Idle);
}

TEST_F(Fight, PlacedProjectilesKeepTheirPassiveEffectsWithoutTheirCaster)
{
    Unit& ally = AddIdle(UnitFactionName::Player, "Dagna", {3, 0, -3});
    const ModifiableFloat& gold = ally.faction()->goldRewardFactor;
    const float before = gold.value();
    // A reference into the ability of the ally, who is disposed before the projectile ends. What
    // the projectile needs after that can't come from the ally.
    AbilityProjectileData& trap = ally.ability.attack->projectile;
    trap = {};
    trap.model = "Arrow";
    trap.type = ProjectileMoveType::Place;
    trap.speed = 1;
    trap.passiveList = {UnitEffectTable::Find("Gold_Normal")};
    AbilityDelivery::Execute(*ally.ability.attack, nullptr, ally.position());
    // The effect belongs to the whole faction and starts as soon as the trap is placed.
    EXPECT_GT(gold.value(), before);
    // The ally goes away while its trap is still there. The trap must run to its end and then take
    // back exactly what it added.
    ally.Deactivate();
    ally.Dispose();
    StepUntil([] { return Projectile::projectileList.empty(); });
    EXPECT_EQ(gold.value(), before);
}

TEST_F(Fight, ProjectilesSpreadAsTheirAbilitySays)
{
    struct Case {
        ProjectileDeployType type;
        int count;
        float degree;
        std::set<int> angles; // degrees to the right of the aim
    };
    using enum ProjectileDeployType;
    // Distribute spreads its projectiles evenly from one edge of the angle to the other: three
    // over 90 degrees are 45 apart. Four over 35 degrees fly at about -17.5, -5.8, 5.8 and 17.5,
    // which the conversion to int cuts to -17, -5, 5 and 17. A negative angle yields no projectile
    // at all.
    const Case cases[] = {{None, 5, 0, {0}},
                          {Bounce, 5, 0, {0}},
                          {Distribute, 1, 90, {0}},
                          {Distribute, 3, 90, {-45, 0, 45}},
                          {Distribute, 4, 35, {-17, -5, 5, 17}},
                          {Distribute, 3, 0, {0}},
                          {Distribute, 3, -10, {}}};
    ability->main.range.max = 5;
    for (const Case& each : cases) {
        ability->projectile = {};
        ability->projectile.model = "Arrow";
        ability->projectile.type = ProjectileMoveType::Missile;
        ability->projectile.speed = 6;
        ability->projectile.deploy = {each.type, each.count, each.degree, 2};
        Cast(caster->position() + Vector3{0, 0, 3});
        std::set<int> angles;
        for (const Projectile* projectile : Projectile::projectileList) {
            // Read right after the cast, before a frame passes, so it is the direction of the
            // start.
            const Vector3 ahead = projectile->object().Forward();
            angles.insert(static_cast<int>(std::atan2(ahead.x, ahead.z) / degreesToRadians));
        }
        EXPECT_EQ(angles, each.angles) << EnumName(each.type) << " " << each.count << " over " << each.degree;
        // The number is checked apart from the angles, because three projectiles over 0 degrees
        // share a single angle and the set would hide two of them.
        EXPECT_EQ(Projectile::projectileList.size(), each.angles.empty()       ? 0u
                                                     : each.type == Distribute ? each.count
                                                                               : 1u);
        StepUntil([] { return Projectile::projectileList.empty(); });
    }

    // Spread has no fixed angles to compare with, so it is enough that all five directions differ.
    ability->projectile.deploy = {Spread, 5, 0, 2};
    Cast(Vector3{0, 0, 3});
    std::set<float> directions;
    for (const Projectile* projectile : Projectile::projectileList) directions.insert(projectile->object().Forward().x);
    EXPECT_EQ(directions.size(), 5u);

    // The enemies come only now, so that the shots above had nobody to hit.
    for (const float x : {-1, 0, 1}) AddEnemy({x, 0, 0});
    // The projectiles of Spread must be gone, or they would be counted with those of Fork.
    StepUntil([] { return Projectile::projectileList.empty(); });
    ability->projectile.deploy = {Fork, 2};
    Cast(Vector3{});
    EXPECT_EQ(Projectile::projectileList.size(), 2u) << "two of the three enemies";
}

TEST_F(Fight, BouncingProjectilesFindTheNextTargetAndPiercingOnesFlyOn)
{
    std::vector<Unit*> enemies;
    for (const float z : {0.0f, 2.0f, 4.0f, 6.0f}) enemies.push_back(&AddEnemy({0, 0, z}));
    // Returns one character for each enemy, from the nearest to the farthest, with an x for those
    // that were hit. It also heals them for the next shot.
    const auto hits = [&] {
        StepUntil([] { return Projectile::projectileList.empty(); });
        std::string text;
        for (Unit* enemy : enemies) {
            text += LostHealth(*enemy) > 0 ? "x" : ".";
            enemy->health->current = enemy->health->max;
        }
        return text;
    };
    ability->main.range.max = 3;
    ability->projectile = {};
    ability->projectile.model = "Arrow";
    ability->projectile.type = ProjectileMoveType::Missile;
    ability->projectile.speed = 10;
    // Two bounces after the first hit make three targets. The next enemy is always two metres
    // further, within the range of 3, so the fourth is spared only because the bounces are used
    // up.
    ability->projectile.deploy = {ProjectileDeployType::Bounce, 2, 0, 0};
    Cast(*enemies[0]);
    EXPECT_EQ(hits(), "xxx.");

    ability->projectile.deploy = {};
    ability->projectile.speed = 5;
    ability->projectile.isPenetration = true;
    ability->projectile.useMaxRange = true;
    // From z = -3 a range of 7 ends at z = 4. That covers the enemies at 0, 2 and 4, while the one
    // at 6 is two metres from the end and out of the splash radius of 1.
    ability->main.range.max = 7;
    // Copies the main search first, so that the splash keeps its relation and power, and then
    // changes only what differs.
    ability->splash = ability->main;
    ability->splash.isSplash = true;
    ability->splash.origin = SearchOrigin::Muzzle;
    ability->splash.range = {0, 1, 0};
    Cast(Vector3{0, 0, -1});
    EXPECT_EQ(hits(), "xxx.") << "it must fly to the end of its range, past the point that was aimed at";
}

TEST_F(Fight, HitsSplashAndDrainHealthOncePerTarget)
{
    // The second enemy stands one metre beside the first, inside the splash radius of 2. The third
    // is ten metres away.
    Unit &first = AddEnemy({0, 0, -2}), &second = AddEnemy({1, 0, -2}), &far = AddEnemy({0, 0, 8});
    ability->splash = ability->main;
    ability->splash.isSplash = true;
    ability->splash.origin = SearchOrigin::Target;
    ability->splash.area = SearchArea::Circular;
    ability->splash.range = {0, 2, 0};
    // Each hit restores 5 health and each kill 100, whatever the damage.
    ability->drain.hit.Reset(0, 5);
    ability->drain.kill.Reset(0, 100);
    caster->health->current = 100;
    Cast(first);
    // The first enemy is both the target and within the splash. Were it hit twice, the caster
    // would have 115.
    EXPECT_EQ(caster->health->current, 110) << "each of the two hits must heal 5";
    EXPECT_GT(LostHealth(first), 0);
    EXPECT_NEAR(LostHealth(first), LostHealth(second), 0.1f);
    EXPECT_EQ(LostHealth(far), 0);
    second.health->current = 1;
    Cast(first);
    // Two hits and one kill add 2 * 5 + 100 = 110 to the previous 110.
    EXPECT_EQ(caster->health->current, 220);
    EXPECT_EQ(StateOf(second), Retire);
}

// Each of these enemies reacts when an ally is hit, with an ability that hits the ally again. Without a limit, their
// reactions would trigger each other forever.
TEST_F(Fight, HooksDontTriggerEachOtherForever)
{
    std::vector<Unit*> enemies;
    for (const float x : {-1.0f, 0.0f, 1.0f}) {
        Unit& enemy = *enemies.emplace_back(&AddIdle(UnitFactionName::Bot, "Bonekin", {x, 0, 0}));
        // Builds the reaction from the enemy's own attack, but registers it for the event that an
        // ally is damaged.
        Ability& reaction =
            UnitExtension::ToAbilityEntity(*enemy.ability.attack->reference, enemy, AbilityType::HookAllyDamaged);
        reaction.splash = {};
        reaction.splash.relation = UnitRelationName::Ally;
        reaction.splash.origin = SearchOrigin::Self;
        reaction.splash.area = SearchArea::Circular;
        // Large enough for each of the three to reach the others, which is what would keep the
        // chain going.
        reaction.splash.range.max = 9;
        reaction.buff.splash = {"Might"};
        // Counts as having waited long enough, so that the cooldown isn't what stops the chain.
        reaction.currentCooltime = 99;
        enemy.ability.hookAllyDamaged.emplace_back(&reaction);
    }
    Cast(*enemies[0]);
    const auto mighty = Buff::FindAll([](const Buff& buff) { return buff.model() == "Might"; });
    EXPECT_EQ(mighty.size(), 4u) << "each of the other two must react once, and reach both of its allies";
}

TEST_F(Fight, BuffsStackAsTheirCategorySays)
{
    Unit &enemy = AddEnemy({0, 0, 3}), &rival = AddIdle(UnitFactionName::Player, "Dagna", {3, 0, -3});
    // Adds the buff four times, in turns from two casters, and returns how many remain.
    const auto count = [&](const std::string& model) {
        for (int i = 0; i < 2; ++i) {
            Buff::Add(enemy, *ability, nullptr, {}, model);
            Buff::Add(enemy, *rival.ability.attack, nullptr, {}, model);
        }
        return Buff::FindAll([&](const Buff& buff) { return buff.model() == model; }).size();
    };
    EXPECT_EQ(count("Silence"), 2u) << "the buffs of different casters must not replace each other";
    EXPECT_EQ(count("Weaken"), 1u) << "a new buff must replace the old one, whoever the caster is";
    // Here nothing is replaced, so all four stay.
    EXPECT_EQ(count("Bleed"), 4u);
    EXPECT_EQ(count("Sentence"), 2u);
    EXPECT_EQ(count("Taunt"), 1u);
    // The rival was the last to add the buff in count().
    EXPECT_EQ(enemy.target->hardTarget(), &rival) << "the target must be the last caster";
    EXPECT_EQ(count("NoSuchBuff"), 0u);
    // Lets the remaining time of Silence run down a little, so that the next lines can tell a
    // renewed buff from an old one.
    FrameLoop::Steps(20);
    count("Silence");
    const Buff* renewed = Buff::Find([](const Buff& buff) { return buff.model() == "Silence"; });
    // No frame has passed since it was added again, so the full duration must be left.
    EXPECT_EQ(renewed->remainTime(), renewed->duration);

    EXPECT_TRUE(enemy.isBleeding.isTrue());
    EXPECT_TRUE(enemy.isWeaken());
    // Once the buffs are gone, each condition and the forced target must be gone as well.
    StepUntil([] { return Buff::list().empty(); });
    EXPECT_FALSE(enemy.isBleeding.isTrue());
    EXPECT_FALSE(enemy.isWeaken());
    EXPECT_EQ(enemy.target->hardTarget(), nullptr);
}

TEST_F(Fight, BuffsAreStolenFromEnemiesAndDebuffsPassedOnToThem)
{
    Unit& enemy = AddEnemy({0, 0, 3});
    // Lists the names in the order in which the unit got its buffs, so the expected texts depend
    // on that order too.
    const auto buffsOf = [](const Unit& unit) {
        std::string names;
        for (const Buff* buff : unit.buff()) names += buff->model() + " ";
        return names;
    };
    for (const char* model : {"Might", "Burn"}) AddBuff(*caster, model);
    // Only the harmful Burn changes sides; Might is useful and stays with the caster.
    Buff::TossNuff(*ability, 9, 2);
    EXPECT_EQ(buffsOf(*caster), "Might ");
    EXPECT_EQ(buffsOf(enemy), "Burn ");
    for (const char* model : {"Summon", "Haste", "Silence"}) AddBuff(enemy, model);
    Buff::StealBuff(*ability, 9, 2);
    EXPECT_EQ(buffsOf(enemy), "Burn Summon Silence ") << "the buff that ends a summoned unit can't be stolen";
    // Haste is the only buff taken: Burn and Silence are harmful and stay with the enemy.
    EXPECT_EQ(buffsOf(*caster), "Might Haste ");
    AddBuff(*caster, "Silence");
    // Removes the Silence that the caster has just received and leaves the useful buffs alone.
    Buff::RemoveNuff(*ability, 9, 9);
    EXPECT_EQ(buffsOf(*caster), "Might Haste ");
}

TEST_F(Fight, BuffsHurtOrHealAtEachTickOrAtTheirEnd)
{
    Unit& enemy = AddEnemy({0, 0, 3});
    // Calculates the damage without doing any, as a measure for the buffs below.
    const float hit = Damage(*ability, enemy, AbilityContext::Buff, -1).finalPower;
    AddBuff(enemy, "Burn"); // does a fifth of a hit's damage each second, for four seconds
    StepUntil([] { return Buff::list().empty(); });
    // Four ticks of a fifth are 0.8 of a hit.
    EXPECT_NEAR(LostHealth(enemy), hit * 0.8f, 0.1f);

    enemy.health->current = enemy.health->max;
    AddBuff(enemy, "Sentence");
    // Sentence does nothing until its end, so the first loss of health is the whole damage, and
    // the buff must be gone in the same moment.
    StepUntil([&] { return LostHealth(enemy) > 0; });
    EXPECT_NEAR(LostHealth(enemy), hit * 2.5f, 0.1f);
    EXPECT_TRUE(Buff::list().empty());

    caster->health->current = caster->health->max / 2;
    AddBuff(*caster, "Regrowth"); // restores 3 % of the health each second, for four seconds
    StepUntil([] { return Buff::list().empty(); });
    // Half of the health plus four times 3 % is 62 %. The tolerance is just above one tick, so one
    // more or less is accepted.
    EXPECT_NEAR(caster->health->percent(), 0.62f, 0.031f);
}

TEST_F(Fight, BuffScriptsDoWhatTheirNamesSay)
{
    // Each step starts where the one before has left the enemy. It begins three metres in front of
    // the caster.
    Unit& enemy = AddEnemy({0, 0, 0});
    AddBuff(enemy, "Knockback");
    StepUntil([] { return Buff::list().empty(); });
    // Pushed 1.5 metres away from the caster. The pull then brings it two metres back, to z =
    // -0.5.
    EXPECT_NEAR(enemy.position().z, 1.5f, 0.15f);
    AddBuff(enemy, "Pull");
    StepUntil([] { return Buff::list().empty(); });
    EXPECT_NEAR(enemy.position().z, -0.5f, 0.2f);

    AddBuff(enemy, "Kidnap");
    // While a script moves the unit, it must not act by itself. The end of the buff has to return
    // it to Idle.
    EXPECT_EQ(StateOf(enemy), Cinematic);
    StepUntil([] { return Buff::list().empty(); });
    EXPECT_LT((enemy.position() - caster->position()).Length(), 0.1f);
    EXPECT_EQ(StateOf(enemy), Idle);

    // The point is far outside the field on purpose.
    Buff::Add(*caster, *ability, nullptr, {2, 0, 99}, "Blink");
    EXPECT_EQ(StateOf(*caster), Cinematic);
    StepUntil([] { return Buff::list().empty(); });
    EXPECT_LT((caster->position() - UnitExtension::ClosestPointInBattleGround({2, 0, 99})).Length(), 0.1f)
        << "a jump that is too long must end at the edge of the battlefield";
    EXPECT_EQ(StateOf(*caster), Idle);

    // The last argument replaces the duration from the table. When the time is up, the summoned
    // unit must retire.
    Buff::Add(enemy, *ability, nullptr, {}, "Summon", 0.5f);
    EXPECT_NEAR(SecondsUntil([&] { return StateOf(enemy) == Retire; }), 0.5f, 0.05f);

    Unit& bomb = AddEnemy({0, 0, 3});
    AddBuff(bomb, "Fuse");
    StepUntil([&] { return !bomb.isActivated(); });
    // The unit is used up by its own explosion, and its buff must go with it.
    EXPECT_TRUE(bomb.isConsumed);
    EXPECT_TRUE(Buff::list().empty());
}

// These two skills share the drawing of their area.
TEST_F(Fight, SkillsShowTheSectorOrCircleThatTheyHit)
{
    FillPool();
    // The full circle is drawn as a sector of 360 degrees.
    for (const auto& [model, degree] : {std::pair{"BossGargoyle", 60.0f}, {"Gargoyle", 360.0f}}) {
        const Ability& skill = *AddIdle(UnitFactionName::Bot, model, {0, 0, 2}).ability.skill;
        AbilityAreaFx::Play(skill, {}, skill.fx().position.hit);
        // Searches the scene anew at each call and returns null when no such sprite exists, so it
        // can also be used to wait for its end.
        const auto drawing = [] {
            const std::vector<WorldSprite*> sprites = SceneObject::Root().GetAllBelow<WorldSprite>();
            const auto found = std::ranges::find(sprites, "Fx_Gargoyle_Skill", &WorldSprite::sprite);
            return found == sprites.end() ? nullptr : *found;
        };
        ASSERT_TRUE(drawing());
        EXPECT_EQ(drawing()->degree, degree);
        // The drawing has to disappear before the next pass, which would otherwise find the sprite
        // of the previous skill.
        StepUntil([&] { return !drawing(); });
    }
}

TEST_F(Fight, ImpactsPullNearbyEnemiesTogether)
{
    // Changes the row that the ability refers to, because the impact is read from there and not
    // from the ability itself.
    ability->reference->impact = {UnitRelationName::Enemy, 1, 3, 2, 0};
    const Unit &near = AddEnemy({0, 0, 1.5f}), &far = AddEnemy({0, 0, 6}),
               &friendly = AddIdle(UnitFactionName::Player, "Dagna", {1.5f, 0, 0});
    Cast({0, 0, 0});
    FrameLoop::Steps(60);
    // The near enemy must arrive at the point of the impact. The far one is out of reach, and the
    // friendly unit, though equally close, belongs to the wrong side.
    EXPECT_LT(near.position().Length(), 0.2f);
    EXPECT_NEAR(far.position().Length(), 6, 0.1f);
    EXPECT_NEAR(friendly.position().Length(), 1.5f, 0.1f);
}

// Casts all skills of the game at a group of units.
TEST_F(Fight, EverySkillHitsBuffsAndSummonsAsItsRowSays)
{
    FillPool();
    // These six units serve all skills. They are put back in their places and at half of their
    // health before each cast.
    std::vector<Unit*> enemies, allies;
    for (int i = 0; i < 3; ++i) {
        enemies.push_back(&AddIdle(UnitFactionName::Bot, "Raider", {}));
        allies.push_back(&AddIdle(UnitFactionName::Player, "Dagna", {}));
    }
    int skills = 0;
    for (const UnitReference* unit : UnitTable::i->referenceList()) {
        if (unit->model.empty() || !AbilityTable::Find(unit->abilitySkill)) continue;
        ++skills;
        Unit& agent = AddIdle(UnitFactionName::Player, unit->model, {0, 0, -1});
        Ability& skill = *agent.ability.skill;
        // Skills around the caster have their targets closer. As the agent stands at z = -1, the
        // enemies are at 0.2 or at 1.5, side by side at -0.6, 0 and 0.6.
        const float reach = skill.splash.origin == SearchOrigin::Self ? 1.2f : 2.5f;
        for (std::size_t i = 0; i < enemies.size(); ++i) {
            const float aside = static_cast<float>(i) * 0.6f - 0.6f;
            enemies[i]->figure->object().SetWorldPosition({aside, 0, reach - 1});
            allies[i]->figure->object().SetWorldPosition({aside, 0, -1.8f});
            for (Unit* each : {enemies[i], allies[i]}) each->health->max = 1e6f, each->health->current = 5e5f;
        }
        agent.figure->object().SetForward({0, 0, 1});
        // The number before the cast, so that only the new minions are judged below.
        const std::size_t summoned = Unit::summonList.size();
        const bool helps = skill.splash.relation == UnitRelationName::Ally;
        // Skills that help or that work around their caster are aimed at the agent's own place,
        // all others at the enemy in the middle.
        AbilityDelivery::Execute(skill, &agent.figure->object(),
                                 helps || skill.splash.origin == SearchOrigin::Self ? agent.position()
                                                                                    : enemies[1]->position());
        std::set<std::string> onSelf, onSplash;
        // Collects the buffs over 1.2 seconds, because some arrive late and others end early.
        for (int i = 0; i < 60; ++i) {
            for (const Buff* buff : Buff::FindAll([](const Buff&) { return true; })) {
                if (buff->target == &agent) onSelf.insert(buff->model());
                if (std::ranges::count(helps ? allies : enemies, buff->target.Get())) onSplash.insert(buff->model());
            }
            FrameLoop::Step(0.02f);
        }
        for (const std::string& buff : skill.buff.self)
            EXPECT_TRUE(onSelf.contains(buff)) << skill.MID() << " " << buff;
        for (const std::string& buff : skill.buff.splash)
            EXPECT_TRUE(onSplash.contains(buff)) << skill.MID() << " " << buff;
        const bool isFelt = std::ranges::any_of(helps ? allies : enemies, [&](const Unit* each) {
            return helps ? each->health->current > 5e5f : each->health->current < 5e5f;
        });
        // Works in both directions: a skill with power must change somebody's health, and one
        // without power must not.
        EXPECT_EQ(isFelt, skill.splash.power.casterBase > 0) << skill.MID();
        const AbilitySummonReference* summon = skill.summonReference();
        EXPECT_EQ(Unit::summonList.size(), summoned + (summon ? summon->summonAmount : 0)) << skill.MID();

        // Clears what could touch the next skill: projectiles first, then buffs, the minions and
        // the agent. The minions are disposed from a copy of their list.
        StepUntil([] { return Projectile::projectileList.empty(); });
        Buff::Clear();
        for (Unit* minion : std::vector(Unit::summonList)) minion->Dispose();
        agent.Dispose();
        FrameLoop::Step(0.02f);
    }
    EXPECT_GT(skills, 30);
}

// Each boss reacts to one kind of event with a buff of its own, so that players can learn it.
TEST_F(Fight, EveryBossReactsToItsEvent)
{
    enum Event { HeroIsNear, BossIsHit, AllyIsHit, AllyDies, HeroDies };
    const struct {
        const char* boss;
        Event event;
        bool isForBoss; // who gets the buff: the boss, or otherwise any hero nearby
        // The model of the buff that the reaction adds.
        const char* buff;
    } reactions[] = {
        {"BossRaider", AllyDies, true, "Guard"},        {"BossCrusher", HeroDies, true, "Berserk"},
        {"BossIronhoof", BossIsHit, true, "Haste"},     {"BossHexer", AllyDies, false, "Toll"},
        {"Ashwyrm", AllyDies, true, "Might"},           {"BossFrostwight", HeroIsNear, false, "Chill"},
        {"BossGargoyle", AllyIsHit, true, "Stoneskin"}, {"BossStormheart", HeroIsNear, false, "Silence"},
        {"BossNightrider", AllyDies, false, "Possess"}, {"Eclipse", HeroDies, true, "Totality"},
    };
    for (const auto& [model, event, isForBoss, buff] : reactions) {
        // The close hero is two metres from the boss and the far one seven. The ally stands in a
        // corner, about 8.5 metres away.
        Unit& boss = AddIdle(UnitFactionName::Bot, model, {0, 0, 0});
        Unit& ally = AddIdle(UnitFactionName::Bot, "Raider", {6, 0, 6});
        Unit& close = AddIdle(UnitFactionName::Player, "Wren", {0, 0, -2});
        Unit& far = AddIdle(UnitFactionName::Player, "Wren", {0, 0, -7});
        // 750 frames of 0.02 seconds are 15 seconds.
        FrameLoop::Steps(750, 0.02f); // until the boss can react
        const auto has = [&, name = std::string(buff)](const Unit& unit) {
            return !Buff::FindAll([&](const Buff& each) {
                        return each.target == &unit && each.model() == name;
                    }).empty();
        };
        // Before the event, the buff may only be there if the mere presence of a hero causes it.
        // Otherwise the check after the event would prove nothing.
        EXPECT_EQ(has(isForBoss ? boss : close), event == HeroIsNear) << model;
        if (event == BossIsHit) Cast(boss);
        if (event == AllyIsHit) Cast(ally);
        if (event == AllyDies || event == HeroDies) {
            // The hero that dies is the far one, so the close one lives on to be checked.
            Unit& victim = event == HeroDies ? far : ally;
            // With one point of health, a single hit is certain to be enough. A hero is struck by
            // the ally of the boss, and the ally by the caster.
            victim.health->current = 1;
            AbilityDelivery::Execute(event == HeroDies ? *ally.ability.attack : *ability, nullptr, victim);
            FrameLoop::Steps(5, 0.02f);
        }
        EXPECT_TRUE(has(isForBoss ? boss : close)) << model << " " << buff;
        // The effect must end somewhere: a hero seven metres away never gets it.
        EXPECT_FALSE(has(far)) << model;
        Buff::Clear();
        for (Unit* unit : {&boss, &ally, &close, &far})
            if (!unit->isDisposed()) unit->Dispose();
        FrameLoop::Step(0.02f);
    }
}

// The texts of these heroes promise more damage to enemies that have a certain condition.
TEST_F(Fight, HeroesDoMoreDamageToEnemiesWithTheirFavouriteCondition)
{
    const struct {
        const char *hero, *buff;
        float boost;
    } cases[] = {{"Dagna", "Freeze", 0.5f},    {"Nib", "Stun", 0.5f},     {"Aldra", "Burn", 0.25f},
                 {"Tamsin", "Entangle", 0.5f}, {"Fenn", "Bleed", 0.3f},   {"Zephra", "Chill", 0.3f},
                 {"Skarr", "Taunt", 0.3f},     {"Ignar", "Hooked", 0.3f}, {"Vesper", "Weaken", 0.25f},
                 {"Umbra", "Blind", 0.3f}};
    for (const auto& [model, buff, boost] : cases) {
        Unit& hero = AddIdle(UnitFactionName::Player, model, {0, 0, -3});
        Unit& enemy = AddEnemy({0, 0, 0});
        const auto factor = [&] {
            // Only calculates the damage and hurts nobody, so the enemy stays the same for both
            // comparisons.
            return Damage(*hero.ability.skill, enemy, AbilityContext::Splash).casterStatusBoostFactor;
        };
        EXPECT_EQ(factor(), 0) << model;
        // The buff comes from the fixture's caster and not from the hero. The bonus depends on the
        // condition alone, whoever caused it.
        AddBuff(enemy, buff);
        FrameLoop::Steps(2, 0.02f);
        EXPECT_FLOAT_EQ(factor(), boost) << model;
        Buff::Clear();
        hero.Dispose();
        enemy.Dispose();
        FrameLoop::Step(0.02f);
    }
}

TEST_F(Fight, BombsDontHitFlyingUnits)
{
    Unit& bat = AddIdle(UnitFactionName::Bot, "Duskbat", {0, 0, 0});
    const struct {
        const char* model;
        bool reaches;
    } cases[] = {{"Pip", false}, {"Mortar", false}, {"Hearth", true}, {"Wren", true}};
    for (const auto& [model, reaches] : cases) {
        const Ability& attack = *AddIdle(UnitFactionName::Player, model, {0, 0, -3}).ability.attack;
        // Asks only whether the bat is a valid target of the attack; nothing is fired.
        EXPECT_EQ(AbilityTargetValidation::IsValidCombatantTarget(&bat, attack, attack.main), reaches) << model;
    }
}

// Rushes and some buffs put a figure into the state Cinematic, which doesn't end by itself. They may be interrupted at
// any moment.
TEST_F(Fight, InterruptedRushesAndBuffsEndTheStateCinematic)
{
    Unit& enemy = AddEnemy({0, 0, 3});
    ability->projectile = {};
    ability->projectile.model = "Arrow";
    ability->projectile.type = ProjectileMoveType::Rush;
    // At this speed the six metres take three seconds, so the rush is still under way when the
    // stun interrupts it.
    ability->projectile.speed = 2;
    Cast(enemy);
    FrameLoop::Steps(3);
    EXPECT_EQ(StateOf(*caster), Cinematic);
    Buff::Add(*caster, *enemy.ability.attack, nullptr, {}, "Stun");
    FrameLoop::Step(0.02f);
    // The stun must replace the state at once and remove the projectile, or the rush would go on
    // moving the stunned unit.
    EXPECT_EQ(StateOf(*caster), Stunned);
    EXPECT_TRUE(Projectile::projectileList.empty());
    // After the stun the unit has to be free, and not fall back into the state of the broken rush.
    StepUntil([&] { return StateOf(*caster) == Idle; });

    AddBuff(enemy, "Kidnap");
    // The caster disappears in the middle of the kidnapping. Its victim must still return to Idle.
    caster->Deactivate();
    StepUntil([&] { return StateOf(enemy) == Idle; });
}

TEST_F(Fight, UnitsThatCantReachTheirTargetGiveUpAndPayNothing)
{
    // A reference to the energy of the faction, so the last check reads the current value.
    float& energy = caster->faction()->sharedEnergy = 10;
    // Far beyond the battlefield, so the caster can walk but never arrive.
    caster->target->SetPosition({0, 0, 99});
    caster->figure->AI->SetFigureStateID(Skill_START);
    EXPECT_EQ(StateOf(*caster), Skill_MOVE);
    StepUntil([&] { return StateOf(*caster) == Idle; });
    // Not an exact comparison, because energy also returns while time passes.
    EXPECT_GE(energy, 10);
}

// The skills of these enemies have a shorter range than their attacks.
TEST_F(Fight, EntangledUnitsAttackTargetsThatTheirSkillCantReach)
{
    FillPool();
    for (const char* model : {"Stormheart", "BossHexer"}) {
        // Five metres from the caster and entangled, so it can't come closer to use its skill.
        Unit& enemy = Add(UnitFactionName::Bot, model, {0, 0, 2});
        enemy.isEntangled.AddModifier(std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f));
        enemy.faction()->sharedEnergy = 10;
        enemy.ability.skill->ReduceCooltime(99);
        caster->health->current = caster->health->max;
        StepUntil([&] { return LostHealth(*caster) > 0; });
        // A skill that is still ready wasn't cast, so the damage came from the attack.
        EXPECT_TRUE(enemy.ability.skill->isReady()) << model;
        EXPECT_NEAR(enemy.position().z, 2, 0.1f) << model;
        enemy.Dispose();
        // A late projectile would hurt the caster in the next pass and be taken for an attack of
        // the next enemy.
        StepUntil([] { return Projectile::projectileList.empty(); });
    }
}

TEST_F(Fight, BlindUnitsDontHit)
{
    // Stands 0.8 metres from the caster and can strike without walking. Its attack poisons, which
    // serves as the sign of a hit.
    Unit& blind = Add(UnitFactionName::Bot, "Nib", {0, 0, -2.2f});
    blind.ability.skill = nullptr;
    AddBuff(blind, "Blind");
    // Ends when the blindness does. Until then, the unit must never reach the phase in which it
    // hits.
    StepUntil([&] {
        if (!blind.isBlind.isTrue()) return true;
        EXPECT_NE(StateOf(blind), Attack_HIT);
        return false;
    });
    StepUntil([&] { return StateOf(blind) == Attack_HIT; });
    // The attack has begun, but its hit must fail all the same.
    AddBuff(blind, "Blind"); // during the attack
    StepUntil([&] { return StateOf(blind) != Attack_HIT; });
    EXPECT_FALSE(caster->isPoisoned.isTrue());
    // Proves that the poison does appear once the unit sees again, so its absence above was due to
    // the blindness.
    StepUntil([&] { return caster->isPoisoned.isTrue(); });
}

TEST_F(Fight, SummoningIsPossibleAgainOnceTheMinionsAreGone)
{
    Unit& summoner = AddIdle(UnitFactionName::Player, "Morrow", {0, 0, -1});
    Ability& skill = *summoner.ability.skill;
    skill.currentCooltime = 99;
    summoner.faction()->sharedEnergy = 10;
    summoner.SetLevel(20);
    for (int i = 0; i < 3; ++i) {
        // Leaves room for one more unit only, which makes the limit matter in each of the three
        // rounds.
        BattleSettings::i->maxUnitCount = static_cast<int>(Unit::activeList.size()) + 1;
        EXPECT_TRUE(skill.isReady()) << i;
        AbilityDelivery::Execute(skill, nullptr, {0, 0, 1});
        const auto isSummoned = [](const Unit* unit) { return unit->isMinion() && unit->isLive(); };
        StepUntil([&] {
            return std::ranges::count_if(Unit::activeList, isSummoned) >= skill.summonReference()->summonAmount;
        });
        EXPECT_FALSE(skill.isReady()) << i;
        // Forces the cast although the skill isn't ready. The unit must refuse and keep the
        // energy.
        summoner.figure->AI->SetFigureStateID(Skill_HIT);
        EXPECT_EQ(StateOf(summoner), Idle) << "a skill that can't summon must be neither cast nor paid";
        EXPECT_GE(summoner.faction()->sharedEnergy, 10);
        // Runs over a copy, since retiring units may leave the list.
        for (Unit* unit : std::vector(Unit::activeList))
            if (isSummoned(unit)) {
                EXPECT_EQ(unit->level(), summoner.level());
                // The first buff of a minion is the one that limits its life, so it can't last
                // longer than the skill says.
                EXPECT_LE(unit->buff().at(0)->remainTime(), skill.summonReference()->summonDuration);
                unit->figure->AI->SetFigureStateID(Retire);
            }
        // The next round expects the skill to be ready again, so it may only start when no minion
        // is left.
        StepUntil([&] { return std::ranges::none_of(Unit::activeList, &Unit::isMinion); });
    }
}

TEST_F(Fight, EnergyReturnsInTimeAndFasterWithItems)
{
    UnitFaction& side = *caster->faction();
    side.sharedEnergy = 0;
    // Entering a stage fills the energy up to its starting value.
    Events::StageEnter.Report(nullptr);
    EXPECT_EQ(side.sharedEnergy, BattleSettings::i->energyStartDefault);
    // Returns the energy that comes back within two seconds.
    const auto restored = [&] {
        const float before = side.sharedEnergy;
        FrameLoop::Steps(100, 0.02f);
        return side.sharedEnergy - before;
    };
    const float usual = restored();
    EXPECT_GT(usual, 0);
    UnitEffectExtension::AddTo(*UnitEffectTable::Find("Energy_Normal"), side);
    // The margin of 1 % keeps rounding errors from passing as an effect of the item.
    EXPECT_GT(restored(), usual * 1.01f);
}

TEST_F(Fight, UnitsCantCastMoreThanTheSharedEnergyAllows)
{
    Unit& other = AddIdle(UnitFactionName::Player, "Dagna", {2, 0, -3});
    // Enough for one cast, with 1 left over. Both units are of the same kind and draw on the same
    // energy.
    float& energy = caster->faction()->sharedEnergy = caster->ability.skill->costRequired() + 1;
    for (Unit* unit : {caster, &other}) unit->figure->AI->SetFigureStateID(Skill_HIT);
    // The first unit pays as soon as it enters the phase, so the second finds too little and falls
    // back to Idle. No frame passes, hence exactly 1 remains.
    EXPECT_EQ(StateOf(*caster), Skill_HIT);
    EXPECT_EQ(StateOf(other), Idle);
    EXPECT_FLOAT_EQ(energy, 1);
}

TEST_F(Fight, DefeatedUnitsShowTheParticlesAndShakesOfTheirFigure)
{
    FillPool();
    int shakes = 0;
    TriggerRegistry shaken("RequestStartCamShake", {.confirm = {Trigger::i, [&] { ++shakes; }}});
    Trigger::Register(shaken);
    // Compares the names of the prefabs, because the particles in the scene are clones from the
    // pool.
    const auto shows = [](const std::string& name) {
        return std::ranges::any_of(SceneObject::Root().GetAllBelow<Particle>(), [&](const Particle* particle) {
            return ObjectPool::GetPrefabNameFromClone(particle->object()) == name;
        });
    };
    // An ordinary enemy leaves ash but must not shake the camera.
    AddEnemy({0, 0, 1}).figure->AI->SetFigureStateID(Retire);
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(shows("Fx_Retire_Ash"));
    EXPECT_EQ(shakes, 0);
    // The boss shakes it exactly once and slows the clock for a while.
    AddIdle(UnitFactionName::Bot, "BossCrusher", {0, 0, 2}).figure->AI->SetFigureStateID(Retire);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(shakes, 1);
    EXPECT_TRUE(CLOCK::i->isSlow());
    StepUntil([] { return !CLOCK::i->isSlow(); });
}

TEST(FightOnAStage, RevivedUnitsReturnToTheirPosts)
{
    StartGame();
    EnterTheLobby();
    Stage::Translate(ContextName::Scenario, StageQuality::Normal, 1);
    StepUntil([] { return !Stage::currentIsLobby() && !UIMask::isRunning; });
    const std::vector<Unit*> heroes = Stage::current()->CombatantDeck(0, UnitFactionName::Player)->slot.units();
    // One hero casts and two are defeated.
    ASSERT_GE(heroes.size(), 3u);
    StepUntil([&] { return std::ranges::all_of(heroes, &Unit::isActive); });
    Unit &caster = *heroes[0], &revived = *heroes[1];
    // Kept so that the new figure can be told from the old one.
    const Ref<Figure> body = revived.figure;
    // An arbitrary value that a restart of the phases would overwrite.
    revived.phaseIndex = 7;
    FrameLoop::StartCoroutine(revived.Initialize(*revived.currentDeck));
    EXPECT_EQ(revived.phaseIndex, 7) << "a unit that has a figure must stay in its phase";
    for (const Unit* fallen : {heroes[1], heroes[2]}) fallen->figure->AI->SetFigureStateID(Retire);
    const auto revive = [&] { Buff::Add(caster, *caster.ability.attack, nullptr, {}, "Revive"); };
    revive();
    // A single buff must bring back both fallen heroes, the observed one with a new figure.
    StepUntil([&] { return revived.isActive() && revived.figure != body && heroes[2]->isActive(); });
    EXPECT_LT((revived.position() - revived.startPivot->WorldPosition()).Length(), 0.5f);

    // In a siege, a revived unit appears beside the caster.
    Stage::current()->reference->mode = StageMode::Siege;
    Buff::Clear();
    revived.Deactivate();
    // Away from the heroes' posts, so that appearing beside the caster differs from returning to
    // the old place.
    caster.figure->object().SetWorldPosition({0, 0, 8});
    revive();
    StepUntil([&] { return revived.isActive(); });
    EXPECT_LT((revived.position() - caster.position()).Length(), 3);

    // A unit whose revival is interrupted by the end of the battle must not appear twice in the lobby.
    Buff::Clear();
    revived.Deactivate();
    // The stage changes right after the buff is added, before the revival can finish.
    revive();
    Stage::Translate(ContextName::Lobby, StageQuality::Normal, -1);
    StepUntil([] { return Stage::currentIsLobby() && !UIMask::isRunning; });
    EXPECT_TRUE(Buff::list().empty());
    // The list may hold empty entries, which are skipped. No figure at all is fine too; two would
    // be the duplicate.
    EXPECT_LE(std::ranges::count_if(Figure::list, [&](const auto& body) { return body && body->unit == &revived; }), 1);
}
