// Tests how units behave on the battlefield: what they do on their own, what conditions do to them, and how they end.
#include "battlefield.h"
#include "common/battle_settings.h"
#include "common/hud_settings.h"
#include "common/object_pool.h"
#include "data/resource_cache.h"
#include "diary.h"
#include "engine/puppet.h"
#include "engine/random.h"
#include "engine/world/world_sprite.h"
#include "events/events.h"
#include "figures/attachment_control.h"
#include "figures/breath.h"
#include "figures/figure_hooks.h"
#include "figures/figure_movement_control.h"
#include "figures/material_control.h"
#include "figures/motion_control.h"
#include "figures/speed_control.h"
#include "units/unit_faction.h"
#include "units/unit_figure_table.h"

using enum FigureStateID;

namespace {
// Puts units on a battlefield, advances the game frame by frame and checks what the units do by
// themselves. A test usually adds units, steps at least once so that they are active, then changes
// a flag, a health value, a position or a target, and reads the result from the state of the
// figure. `StepUntil` waits for an event whose exact frame doesn't matter, while fixed step counts
// check durations; a step is 0.02 seconds, so 50 steps are one second. State and target changes go
// through the same calls that the game offers, such as `SetFigureStateID` and `SetTaunted`.
struct Figures : Battlefield {};

// Switches a condition through modifiers. Switching off clears all modifiers, so one call is
// enough however often the flag was switched on, and modifiers from elsewhere go too.
void Set(IntBoolean& flag, bool value)
{
    if (value)
        flag.AddModifier(std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f));
    else
        flag.ClearAllModifiers();
}
}

TEST_F(Figures, UnitsWalkToTheirPostFightAndDie)
{
    // Each handler appends the name of its event and a space. The diary thus shows the order of
    // the events, and an expected text that isn't empty ends with a space.
    for (const char* event :
         {"UnitActivate", "UnitEnter", "UnitFade", "UnitExit", "UnitRetire", "UnitDissolve", "UnitDeactivate"}) {
        // A list doesn't move its elements when it grows, so each registry stays at the address at
        // which it was registered. Being static, it also outlives this loop.
        static std::list<TriggerRegistry> registries;
        Trigger::Register(registries.emplace_back(
            event, TriggerHandlers{.confirm = {Trigger::i, [event] { diary += std::string(event) + " "; }}}));
    }
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, -4});
    EXPECT_EQ(StateOf(hero), Idle);
    EXPECT_EQ(hero.figure->object().name, hero.SID());
    EXPECT_EQ(hero.figure->attachmentControl->shadow->GetBelow<WorldSprite>()->sprite, "Shadow_Player");
    // Activating and entering are reported only once a frame has run, and from then on the unit
    // counts as recognizable.
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(hero.isRecognizable());
    EXPECT_EQ(TakeDiary(), "UnitActivate UnitEnter ");

    SceneObject& post = SceneObject::Create("Post");
    post.SetWorldPosition({2, 0, -1});
    // The post is what the state Move walks to. The unit must arrive exactly on it, and turn idle
    // by itself.
    hero.destinationPivot = &post;
    hero.figure->AI->SetFigureStateID(Move);
    StepUntil([&] { return StateOf(hero) == Idle; });
    EXPECT_EQ(hero.position(), (Vector3{2, 0, -1}));

    Unit& enemy = Add(UnitFactionName::Bot, "Bonekin", {2, 0, 2});
    // Drops what adding the enemy has reported so far. The next check therefore starts with
    // UnitEnter, which comes only in a later frame.
    TakeDiary();
    StepUntil([&] { return StateOf(hero) == Attack_HIT; });
    StepUntil([&] { return enemy.health->current < enemy.health->max; });
    // The puppet belongs to the figure of the enemy, so it may only be read until that figure is
    // gone. The flash is therefore awaited before the end of the figure.
    const Puppet& body = *enemy.figure->object().GetBelow<Puppet>();
    EXPECT_GT(body.hurt, 0) << "it must flash";
    StepUntil([&] { return body.hurt == 0; });
    StepUntil([&] { return !enemy.figure; });
    // This is the whole end of a unit in its fixed order: it fades, exits, retires, dissolves, and
    // only then is deactivated.
    EXPECT_EQ(TakeDiary(), "UnitEnter UnitFade UnitExit UnitRetire UnitDissolve UnitDeactivate ");
    StepUntil([&] { return StateOf(hero) == Idle; });
    // One more frame, after which the list must hold nothing but the figure of the hero.
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Figure::list.size(), 1u);

    // Brings the same unit back with itself as the parent. What leaving reports is dropped first,
    // so anything in the diary afterwards comes from the return.
    hero.Deactivate();
    TakeDiary();
    FrameLoop::StartCoroutine(hero.SummonInitialize(hero, {}, Unit::MinionDestinationType::SummonPosition));
    StepUntil([&] { return bool(hero.figure); });
    EXPECT_EQ(TakeDiary(), "") << "a unit that comes back must not report again that it left";
}

TEST_F(Figures, TheStrongestConditionDecidesTheState)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    Unit& taunter = Add(UnitFactionName::Bot, "Crusher", {0, 0, 6});
    FrameLoop::Step(0.02f);
    // Conditions are added from the weakest to the strongest, and later removed in the opposite
    // order. Each removal then shows that the weaker condition below was still remembered.
    Set(hero.isFrozen, true);
    EXPECT_EQ(StateOf(hero), Frozen);
    Set(hero.isStunned, true);
    EXPECT_EQ(StateOf(hero), Stunned);
    // The taunt comes before the panic and is repeated during it. In neither order may it replace
    // the state Panicked.
    hero.target->SetTaunted(&taunter);
    Set(hero.isPanicked, true);
    EXPECT_EQ(StateOf(hero), Panicked);
    hero.target->SetTaunted(&taunter);
    EXPECT_EQ(StateOf(hero), Panicked);
    float way = 0, farthest = 0; // measured in each frame, as the unit may run back to its start
    // 40 frames are 0.8 seconds, so a path of more than 1 needs an average speed above 1.25.
    for (int frame = 0; frame < 40; ++frame) {
        const Vector3 before = hero.position();
        FrameLoop::Step(0.02f);
        // Adds up the path instead of the distance from the start. A unit that runs 0.6 away and
        // 0.6 back has a way of 1.2, although it ends where it began.
        way += (hero.position() - before).Length();
        // The unit started at the origin, so the length of its position is its distance from its
        // place.
        farthest = std::max(farthest, hero.position().Length());
    }
    // The unit is still stunned and frozen here, but a panicked unit has to run, so the weaker
    // conditions must not pause it.
    EXPECT_FALSE(hero.isPaused());
    EXPECT_GT(way, 1) << "a panicked unit must keep running";
    EXPECT_LT(farthest, 1.1f) << "a panicked unit must stay near its place";
    // Without an enemy on the field, the hero has nothing to attack and can become idle once the
    // last condition ends.
    taunter.Deactivate();

    Set(hero.isPanicked, false);
    // The state changes as soon as the flag does, without a frame between. The pause is checked
    // only after the next frame.
    EXPECT_EQ(StateOf(hero), Stunned);
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(hero.isPaused());
    Set(hero.isStunned, false);
    EXPECT_EQ(StateOf(hero), Frozen);
    Set(hero.isFrozen, false);
    EXPECT_EQ(StateOf(hero), Idle);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(hero.isPaused());

    // A hit pauses the unit for a moment, but doesn't change its state.
    hero.isStucked.SetBaseValue(0.1f);
    // The base value works as a time in seconds. Of 0.1 seconds, 0.04 have passed after these 2
    // frames, and 0.16 after the 6 that follow, so the pause is over by then.
    FrameLoop::Steps(2);
    EXPECT_TRUE(hero.isPaused());
    EXPECT_EQ(StateOf(hero), Idle);
    FrameLoop::Steps(6);
    EXPECT_FALSE(hero.isPaused());
    // This pause would last 50 frames. No frame runs before the check, so it can only end because
    // the unit is deactivated.
    hero.isStucked.SetBaseValue(1);
    hero.Deactivate();
    EXPECT_FALSE(hero.isStucked.isTrue()) << "the pause must not last until the next battle";
}

TEST_F(Figures, SkinsShowTheStrongestCondition)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    const Material& skin = hero.figure->object().GetBelow<WorldRenderer>()->material;
    MaterialControl& control = *hero.figure->materialControl;
    // Both conditions hold at the same time, so the first check shows that Focused outranks
    // Frozen, and the second that Frozen appears once Focused ends.
    Set(hero.isFocused, true);
    Set(hero.isFrozen, true);
    EXPECT_EQ(control.skinState(), SkinStateName::Focused);
    Set(hero.isFocused, false);
    EXPECT_EQ(control.skinState(), SkinStateName::Frozen);
    Set(hero.isFrozen, false);
    EXPECT_EQ(control.skinState(), SkinStateName::Normal);
    // Returning to the normal skin must also reset the tone in the material, or the unit would
    // keep the colour of its last condition.
    EXPECT_EQ(skin.Get<float>("_ToneIntensity"), 0);

    hero.attribute.Set(UnitCategoryName::Core);
    hero.isStucked.SetBaseValue(1);
    EXPECT_EQ(control.skinState(), SkinStateName::Normal)
        << "a core must not show hits, because it is hit all the time";
    // Only hits are hidden on a core. Other conditions, such as burning, must still show while the
    // hit lasts.
    Set(hero.isBurning, true);
    EXPECT_EQ(control.skinState(), SkinStateName::Burning);
}

TEST_F(Figures, WaitingAttackersDontFollowSmallSteps)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    Unit& enemy = Add(UnitFactionName::Bot, "Crusher", {0, 0, 1});
    // A stunned enemy stays where the test puts it, so only the test changes the distance.
    Set(enemy.isStunned, true);
    StepUntil([&] { return StateOf(hero) == Attack_IDLE; });
    Ability& attack = *hero.ability.attack;
    // Starts each case from Attack_IDLE, places the enemy at the wanted distance beyond the range,
    // and returns what the hero decides within one frame.
    const auto stateAt = [&](float metresBeyondRange, bool isReady) {
        // The cooltime counts up to the required value. At -60 it is so far away that the attack
        // can't become ready during the test.
        attack.currentCooltime = isReady ? attack.requiredCooltime() : -60;
        hero.figure->AI->SetFigureStateID(Attack_IDLE);
        // Moves the enemy by the difference only. If it is 0.2 beyond the range and should be 0.5
        // beyond it, it moves by 0.3. This works because both units stand on one line along z,
        // with the enemy farther out.
        const float step = metresBeyondRange - hero.target->DistanceBeyondRange(attack);
        enemy.figure->object().SetWorldPosition(enemy.position() + Vector3{0, 0, step});
        FrameLoop::Step(0.02f);
        return StateOf(hero);
    };
    // The same 0.2 appears twice. A hero that waits for its cooltime ignores it and follows only a
    // larger gap, such as 0.5, but a hero that is ready to attack must close even the small one.
    EXPECT_EQ(stateAt(0.2f, false), Attack_IDLE);
    EXPECT_EQ(stateAt(0.5f, false), Attack_MOVE);
    EXPECT_EQ(stateAt(0.2f, true), Attack_MOVE);
}

TEST_F(Figures, BreathEndsWithTheMotion)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    SceneObject& body = hero.figure->animator->object();
    auto& breaths = body.Add<BreathControl>();
    // The breath sits below the object of the animator, where the control that was added to that
    // object can find it.
    SceneObject& fire = SceneObject::Create("Fire", &body);
    fire.Add<Breath>();
    FrameLoop::Step(0.02f);
    // Every round starts again from the attack and lights the fire anew, so the fire can only go
    // out because of the motion that follows.
    for (const char* next : {"Idle", "Run", "Retire"}) {
        hero.figure->animator->Play("Attack");
        FrameLoop::Step(0.02f);
        breaths.BeginBreath(0);
        // The fire must still burn after a whole frame of the attack, which shows that it isn't
        // put out too early.
        FrameLoop::Step(0.02f);
        EXPECT_TRUE(fire.isActive());
        hero.figure->animator->Play(next);
        FrameLoop::Step(0.02f);
        EXPECT_FALSE(fire.isActive()) << next;
    }
}

TEST_F(Figures, UnitsWalkBackToTheirPostAfterBeingPushed)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    Unit& tower = Add(UnitFactionName::Player, "Ballista", {4, 0, 0});
    // Moves only the figure. The post stays where the unit was added, so the push is exactly the
    // distance that the unit has to notice.
    const auto push = [](Unit& unit, float way) {
        unit.figure->object().SetWorldPosition(unit.figure->position() + Vector3{way, 0, 0});
    };
    push(hero, 0.1f);
    // Two seconds are much longer than the wait that is tested below, so the unit stays because
    // the push is small, and not because it is still waiting.
    FrameLoop::Steps(100);
    EXPECT_EQ(StateOf(hero), Idle) << "10 cm must not matter";
    push(hero, 0.5f);
    push(tower, 0.5f);
    // The wait has to end between 0.8 seconds, after these 40 frames, and 1.1 seconds, after the
    // 15 that follow.
    FrameLoop::Steps(40);
    EXPECT_EQ(StateOf(hero), Idle) << "the unit must wait a moment first";
    FrameLoop::Steps(15);
    EXPECT_EQ(StateOf(hero), Move);
    EXPECT_EQ(StateOf(tower), Idle) << "a turret can't walk";
    StepUntil([&] { return StateOf(hero) == Idle; });
    // The unit must stand exactly on its post again, so the walk also undoes the first push, which
    // was too small to start one.
    EXPECT_EQ(hero.position(), Vector3());
}

TEST_F(Figures, DeadUnitsStayDeadAndAreCountedOnce)
{
    Unit& enemy = Add(UnitFactionName::Bot, "Ghoul", {0, 0, 0});
    FrameLoop::Step(0.02f);
    int fades = 0, counted = 0;
    const auto count = [&] {
        ++fades;
        // Adds 1 only while the unit isn't marked as counted. The first report finds the mark
        // missing, the second finds it set, so 2 fades give a count of 1.
        counted += !enemy.isCounted;
    };
    // The handler changes local variables through references, so it is only valid while this test
    // runs.
    TriggerRegistry onFade(Events::UnitFade, {.confirm = {Trigger::i, count}});
    Trigger::Register(onFade);
    // Writing the health reports nothing by itself. The unit notices its death when damage is
    // reported.
    enemy.health->current = 0;
    // Both reports come in the same frame, like two hits that land together when the unit is
    // already dead.
    for (int hit = 0; hit < 2; ++hit) Events::UnitDamage.Report(&enemy);
    EXPECT_EQ(fades, 2);
    EXPECT_EQ(counted, 1);
    EXPECT_EQ(StateOf(enemy), Retire);
    EXPECT_FALSE(enemy.isRecognizable());

    // Neither a new condition nor a direct request for another state may bring a unit back from
    // Retire.
    Set(enemy.isStunned, true);
    enemy.figure->AI->SetFigureStateID(Idle);
    EXPECT_EQ(StateOf(enemy), Retire);
    const WorldRenderer& skin = *enemy.figure->object().GetBelow<MaterialControl>()->object().GetBelow<WorldRenderer>();
    // After these 0.5 seconds the skin is about half dissolved, and the figure must be gone about
    // 0.55 seconds later. The whole end therefore takes a little over one second.
    FrameLoop::Steps(25);
    EXPECT_NEAR(skin.material.Get<float>("_DissolveStep"), 0.55f, 0.05f);
    EXPECT_NEAR(SecondsUntil([&] { return !enemy.figure; }), 0.55f, 0.05f);
}

TEST_F(Figures, UnitsThatAreDisposedWhileTheirFigureLoadsGetNone)
{
    Unit& parent = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    // Returns a unit whose figure is still loading. Two routines wait for it at the same time, but
    // they must create only one figure and one post together.
    const auto summon = [&](const char* model) -> Unit& {
        Unit& minion = Unit::Create(false, UnitFactionName::Player, 1, *UnitTable::Find(model));
        for (int routine = 0; routine < 2; ++routine)
            FrameLoop::StartCoroutine(
                minion.SummonInitialize(parent, {1, 0, 0}, Unit::MinionDestinationType::SummonPosition));
        EXPECT_FALSE(minion.figure);
        return minion;
    };
    // Disposes the unit before a frame has run, so both routines continue after their unit is gone
    // and must create nothing.
    summon("Wren").Dispose();
    Unit& fenn = summon("Fenn");
    FrameLoop::Steps(5);
    ASSERT_TRUE(fenn.figure);
    EXPECT_EQ(Figure::list.size(), 2u) << "only the two remaining units must have a figure";
    const auto isPost = [](const auto& object) { return object->name == "Minion Destination Pivot"; };
    // One post belongs to the parent and one to Fenn. A third would mean that both routines of a
    // minion had made one, or that the disposed unit had left its own behind.
    EXPECT_EQ(std::ranges::count_if(SceneObject::Root().Children(), isPost), 2)
        << "and each of them must have one post";

    // The figure must also disappear if its unit is disposed before it was active.
    Unit::summonList.push_back(&fenn);
    // The list holds plain pointers, so disposing the unit must also remove its entry, or the list
    // would point to a unit that no longer exists.
    fenn.Dispose();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Figure::list.size(), 1u);
    EXPECT_TRUE(Unit::summonList.empty());
}

TEST_F(Figures, TurretsWithoutAbilitiesStayIdleAndCanBeMoved)
{
    Unit& tower = Add(UnitFactionName::Player, "Ballista", {0, 0, 0});
    // The tower must have no skill from the start, because the test takes away only its attack.
    ASSERT_FALSE(tower.ability.skill);
    tower.ability.attack = nullptr;
    // Each of these states uses an attack or a skill. Without one, the request must end in Idle at
    // once, without waiting for a frame.
    for (const FigureStateID state :
         {Attack_START, Attack_MOVE, Attack_IDLE, Attack_HIT, Skill_START, Skill_MOVE, Skill_HIT}) {
        tower.figure->AI->SetFigureStateID(state);
        EXPECT_EQ(StateOf(tower), Idle);
    }
    tower.attribute.Set(UnitRankName::None);
    // Nothing is checked after this call. It only has to return for a unit without a rank.
    tower.PlayJoinedNotice();

    UnitMotion leap;
    leap.movement = MotionMoveType::Instant;
    tower.target->SetPosition({1, 0, 2});
    // An instant move reaches the target within this call, so the position is checked without a
    // frame between.
    FigureMovementControl::MoveToTargetPosition(*tower.figure, leap, 0);
    EXPECT_EQ(tower.position(), (Vector3{1, 0, 2})) << "a turret can't walk, but can be put elsewhere";
}

TEST_F(Figures, TauntedUnitsKeepTheirTarget)
{
    // The enemy called near is 2 away and the taunter 4, so a hero that simply took the closest
    // enemy would choose the wrong one.
    Unit& hero = Add(UnitFactionName::Player, "Wren", {0, 0, -2});
    Unit& near = Add(UnitFactionName::Bot, "Ghoul", {0, 0, 0});
    Unit& taunter = Add(UnitFactionName::Bot, "Crusher", {4, 0, -2});
    Unit& ally = Add(UnitFactionName::Player, "Hulda", {0, 0, -4});
    FrameLoop::Steps(2);
    hero.target->SetTaunted(&taunter);
    // Names another target after the taunt. The taunt must win, although this call came later.
    hero.target->SetEntity(&near);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(hero.target->entity(), &taunter);
    EXPECT_EQ(hero.figure->targetSID, taunter.SID());
    StepUntil([&] { return StateOf(hero) == Attack_HIT; });
    // The taunter is in the direction of x and the other enemy in the direction of z. Facing the
    // right one gives an x close to 1, and facing the wrong one gives 0.
    EXPECT_GT(hero.figure->object().Forward().x, 0.9f) << "it must turn to its target";
    hero.target->ExpireTaunt(&near);
    EXPECT_EQ(hero.target->hardTarget(), &taunter) << "the end of another unit's taunt must not end this one";
    // The taunt must end with the taunter, or the hero would keep a target that has left the
    // battle.
    taunter.Deactivate();
    FrameLoop::Steps(2);
    EXPECT_FALSE(hero.target->hardTarget());
    // The ally is on the hero's own side and can't be attacked, so the hero must turn to the enemy
    // that is left.
    hero.target->SetTaunted(&ally);
    FrameLoop::Steps(3);
    EXPECT_EQ(hero.target->entity(), &near) << "the taunt of a confused ally must not keep it from attacking";
}

TEST_F(Figures, TauntsWaitUntilAPanicEnds)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    Unit& taunter = Add(UnitFactionName::Bot, "Crusher", {0, 0, 4});
    FrameLoop::Steps(2);
    Set(hero.isPanicked, true);
    hero.target->SetTaunted(&taunter);
    // For 0.4 seconds the hero must have no target at all, although the taunter is on the field
    // and has taunted it.
    FrameLoop::Steps(20);
    EXPECT_FALSE(hero.target->entity());
    // The taunt isn't repeated here, so it must have been remembered during the panic.
    Set(hero.isPanicked, false);
    FrameLoop::Steps(2);
    EXPECT_EQ(hero.target->entity(), &taunter);
}

TEST_F(Figures, ConditionsHoldAgainAfterTheStateCinematic)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    Set(hero.isStunned, true);
    hero.figure->AI->SetFigureStateID(Cinematic);
    // The stun was set before the cinematic and isn't set again, so ending the cinematic has to
    // look at the conditions anew.
    hero.figure->AI->EndCinematic();
    EXPECT_EQ(StateOf(hero), Stunned);
}

TEST_F(Figures, ChangingTheMaximumHealthKeepsThePercentage)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    const float max = hero.health->max;
    hero.health->current = max / 2;
    auto& health = hero.data.buffed[UnitStat::health];
    // Adds 1 to the factor, which doubles the value. With a maximum of 100 and 50 left, the unit
    // has 100 of 200 while the modifier holds, and 50 of 100 afterwards.
    const auto twice = std::make_shared<ValueModifier>(ValueModifier::Method::FactorAdd, 1.0f);
    health.AddModifier(twice);
    EXPECT_FLOAT_EQ(hero.health->max, max * 2);
    EXPECT_FLOAT_EQ(hero.health->current, max);
    // Removal needs the same modifier that was added, which is why the test keeps a pointer to it.
    health.RemoveModifier(twice);
    EXPECT_FLOAT_EQ(hero.health->current, max / 2);
}

TEST_F(Figures, EnemiesThatLoseTheirTargetOutsideTheBattlefieldStillEnterIt)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    Unit& enemy = Add(UnitFactionName::Bot, "Ghoul", {0, 0, 14});
    FrameLoop::Steps(2);
    // The test only makes sense if a unit at z = 14 is still outside the battlefield.
    ASSERT_FALSE(enemy.isRecognizable());
    enemy.figure->object().SetWorldPosition({2, 0, 14}); // away from its post
    enemy.target->SetTaunted(&hero);
    // The hero was the target because of the taunt. When it leaves, the enemy has nothing to
    // follow and must go back to its own way in.
    hero.Deactivate();
    FrameLoop::Steps(100);
    // The enemy was moved to x = 2, and its post is at x = 0. Coming below 1.5 within 2 seconds
    // proves that it walks again, without waiting for its arrival.
    EXPECT_LT(enemy.position().x, 1.5f);
}

TEST_F(Figures, SkillsConsumeTheirEnergyWhenTheyHit)
{
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    Unit& enemy = Add(UnitFactionName::Bot, "Crusher", {0, 0, 1});
    FrameLoop::Step(0.02f);
    Ability& skill = *hero.ability.skill;
    ASSERT_EQ(skill.costConsumeState(), CostConsumeState::HIT);
    // Fills the cooltime, so only the energy can prevent the first cast.
    skill.currentCooltime = skill.requiredCooltime();
    float& energy = hero.faction()->sharedEnergy;
    // Asks for the hit directly, without the start and the walk that normally come before it.
    const auto cast = [&] {
        hero.target->SetEntity(&enemy);
        hero.figure->AI->SetFigureStateID(Skill_HIT);
    };
    // With one energy too little, the request must be refused and the hero must become idle.
    energy = skill.costRequired() - 1;
    cast();
    EXPECT_EQ(StateOf(hero), Idle);
    energy = skill.costRequired();
    // Makes the energy that is used up differ from the energy that is needed. The cast has to
    // check the one and subtract the other.
    skill.reference->costConsumed = 1;
    cast();
    EXPECT_EQ(StateOf(hero), Skill_HIT);
    EXPECT_EQ(energy, skill.costRequired() - 1);
    // Plenty of energy, so that only the cooltime can keep the skill from being ready.
    energy = 10;
    EXPECT_FALSE(skill.isReady()) << "it can only be cast again after its cooltime";
    StepUntil([&] { return StateOf(hero) != Skill_HIT; });
}

TEST_F(Figures, RocksTurnTransparentInFrontOfUnits)
{
    const auto* rock = SceneObject::Root().GetBelow<PathwayObstacle>();
    // A reference to the colour of the sprite, so the conditions below see each change while
    // frames run.
    const auto& opacity = rock->object().Get<WorldSprite>()->color.a;
    // Stands 1.2 behind the rock and slightly to its side, where the rock would cover it.
    Unit& hero = Add(UnitFactionName::Player, "Bram", rock->object().WorldPosition() + Vector3{0.5f, 0, 1.2f});
    EXPECT_LT(SecondsUntil([&] { return opacity < 0.5f; }), 1);
    hero.figure->object().SetWorldPosition({});
    // The rock must become fully opaque again, and not just nearly so.
    EXPECT_LT(SecondsUntil([&] { return opacity == 1; }), 1);
}

TEST_F(Figures, ParticlesOfAConditionComeAndGoWithIt)
{
    FrameLoop::StartCoroutine(ObjectPool::RegisterStateParticles());
    // Gives the routine some frames to fill the pool before a unit needs a particle from it.
    FrameLoop::Steps(20);
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, 0});
    AttachmentControl& body = *hero.figure->attachmentControl;
    // The second round shows that a particle that went back to the pool can be used again.
    for (int time = 0; time < 2; ++time) {
        Set(hero.isStunned, true);
        EXPECT_EQ(ObjectPool::GetActiveCloneCount("Fx_State_Stunned"), 1);
        EXPECT_EQ(body.data.size(), 1u);
        Set(hero.isStunned, false);
        EXPECT_EQ(ObjectPool::GetActiveCloneCount("Fx_State_Stunned"), 0);
    }
    // A particle that ends by itself returns to the pool, where another unit may get it. The first unit must leave it
    // alone.
    Set(hero.isStunned, true);
    body.data[0]->lifetime = 0.1f;
    // These 0.2 seconds are longer than the 0.1 that the particle has left, so it ends by itself
    // while the hero is still stunned.
    FrameLoop::Steps(10);
    EXPECT_EQ(ObjectPool::GetActiveCloneCount("Fx_State_Stunned"), 0);
    Unit& other = Add(UnitFactionName::Player, "Wren", {2, 0, 0});
    Set(other.isStunned, true);
    // The hero cleans up although its particle has ended long ago. The one that is active now
    // belongs to the other unit, so the count must remain 1.
    body.ClearStateParticleList();
    EXPECT_EQ(ObjectPool::GetActiveCloneCount("Fx_State_Stunned"), 1);
    Set(other.isStunned, false);
    Set(hero.isStunned, false);

    // Detaching must return the particle to the pool and forget it, since another unit may get it.
    body.Attach(PivotName::SHADOW, "Fx_State_Frozen");
    body.DetachSelectionGizmo();
    EXPECT_TRUE(body.data.empty());
    EXPECT_EQ(ObjectPool::GetActiveCloneCount("Fx_State_Frozen"), 0);
}

TEST_F(Figures, TheSameSeedGivesTheSameBattle)
{
    const auto fight = [&] {
        // Seeding at the start of each fight makes the fights independent of the random numbers
        // used before.
        Random::Seed(7);
        std::vector<Unit*> units;
        for (int i = 0; i < 5; ++i) {
            const char *const heroes[]{"Bram", "Wren", "Fenn", "Dagna", "Pip"}, *const enemies[]{"Ghoul", "BoneArcher",
                                                                                                 "Nightwolf", "Raider",
                                                                                                 "Bonekin"};
            // The five columns are at -3, -1.5, 0, 1.5 and 3, each with a hero and an enemy that
            // stand 4 apart.
            const float column = static_cast<float>(i) * 1.5f - 3;
            units.push_back(&Add(UnitFactionName::Player, heroes[i], {column, 0, -2}));
            units.push_back(&Add(UnitFactionName::Bot, enemies[i], {column, 0, 2}));
        }
        std::string course;
        // Records every unit once a second for 12 seconds, so two courses differ as soon as one
        // state, position or health value does.
        for (int second = 0; second < 12; ++second) {
            FrameLoop::Steps(50);
            for (const Unit* unit : units)
                course += FormatText("{0} {1} {2} {3}\n", StateOf(*unit), unit->position().x, unit->position().z,
                                     unit->health->current);
        }
        // Empties the field and waits 2 seconds, so that figures of this fight can't take part in
        // the next.
        for (Unit* unit : units) unit->Deactivate();
        FrameLoop::Steps(100);
        return course;
    };
    fight(); // loads all figures, which takes some frames the first time
    const std::string course = fight();
    // Makes sure that at least one unit died, or the comparison would say nothing about deaths.
    EXPECT_NE(course.find("Retire"), std::string::npos);
    EXPECT_EQ(course, fight());
}

TEST_F(Figures, EveryFigureHasTheClipsOfItsStatesAndAbilities)
{
    const auto units = UnitTable::i->FindReferences([](auto& row) { return !row.model.empty(); });
    // Without this, an empty table would pass because the loop had nothing to check.
    ASSERT_GT(units.size(), 30u);
    for (UnitReference* unit : units) {
        const SceneObject* prefab =
            unit->figure() ? ResourceCache::LoadWorld<SceneObject>({"Units", unit->figure()->prefab.model}) : nullptr;
        ASSERT_TRUE(prefab) << unit->model;
        // Works on a copy, so the loaded prefab stays unchanged. No pool spawns this copy, so the
        // test calls the hook itself before it looks for clips.
        Figure& body = *Clone(*prefab).Get<Figure>();
        body.OnSpawned();
        for (const char* state : {"Idle", "Run", "Retire", "Appear", "Enter", "Spawn"})
            EXPECT_TRUE(body.motionControl->FindClip(state)) << unit->model << " " << state;
        // A unit may lack an attack or a skill. Its MID then finds no ability and is skipped, so
        // only abilities that exist need a clip.
        for (const std::string& MID : {unit->abilityAttack, unit->abilitySkill})
            if (const AbilityReference* ability = AbilityTable::Find(MID)) {
                const AnimationClip* clip = body.motionControl->FindClip(ability->motion.hit.state);
                // The clip must exist and also have events. A hit motion without any event fails
                // as well.
                EXPECT_TRUE(clip && !clip->events.empty()) << unit->model << " " << MID;
            }
        body.Dispose();
    }
}
