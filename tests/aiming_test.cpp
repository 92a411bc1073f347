// Tests how the player aims skills by dragging them onto the battlefield. Draws each of the eleven kinds of gizmo into
// pictures/aiming/. Each picture should show what the skill will hit.
#include "abilities/buff.h"
#include "abilities/damage.h"
#include "account/asset.h"
#include "battlefield.h"
#include "common/clock.h"
#include "common/hud_settings.h"
#include "common/platform_services.h"
#include "common/time_controller.h"
#include "common/translation.h"
#include "engine/input.h"
#include "engine/puppet.h"
#include "engine/screen.h"
#include "engine/widgets/sprite.h"
#include "figures/attachment_control.h"
#include "figures/body_controls.h"
#include "screens/battle/ability_gizmo.h"
#include "screens/battle/floating_labels.h"
#include "screens/battle/skill_lesson.h"
#include "screens/battle/stage_widgets.h"
#include "screens/battle/ui_battle_context.h"
#include "screens/battle/ui_health_bar.h"
#include "screens/battle/ui_skill_button.h"
#include "screens/battle/ui_skill_console.h"
#include "stages/directors.h"
#include "stages/stage.h"
#include "stages/stage_table.h"
#include "started_game.h"
#include "ui/ui_default_confirm.h"
#include "ui/ui_notice.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

#include <cmath>
#include <set>

namespace {
// The hero stands at z = -2 and the rows of enemies begin at z = 0. Units added by the fixture are
// blind and keep still, so a test can aim at fixed places and compare marks and hits by the index
// of an enemy.
struct Aiming : testing::Test {
    std::vector<Ref<Unit>> enemies; // three rows of five
    Ref<Unit> hero;
    Ref<UISkillButton> button;

    // Starts the first stage and removes all units but the core. One enemy far away keeps the battle from ending.
    void SetUp() override
    {
        // A fixed seed makes the random numbers, and with them the hits and pictures, repeatable.
        Random::Seed(1);
        Screen::OpenHeadless(540, 960);
        StartGame();
        EnterTheLobby();
        // The row is changed in place, so this has to happen before the stage is started from it.
        StageReference* night = StageTable::i->FindReference([](const StageReference& row) {
            return row.context == ContextName::Scenario && row.quality == StageQuality::Normal && row.idx == 1;
        });
        night->enemy.timer = 1e6f; // no more waves
        ASSERT_TRUE(Stage::Translate(ContextName::Scenario, StageQuality::Normal, 1));
        // The battle interface must exist and the mask must be gone before the tests can touch any
        // buttons.
        StepUntil([] { return UI::Find("UIBattleContext") && !UIMask::isRunning; });
        Battlefield::FillPool();
        FrameLoop::Steps(200);
        // A copy, for two reasons: deactivating units may change the list, and the far enemy added
        // on the next line must not be among the units that are removed.
        const std::vector<Unit*> others = Unit::activeList;
        Add(UnitFactionName::Bot, "Ghoul", {0, 0, 10});
        // Cores stay on the field, but they are blinded so that they don't attack the units of the
        // tests.
        for (Unit* unit : others)
            if (unit->isCore())
                unit->data.finalized.Set(UnitStat::vision, -1);
            else
                unit->Deactivate();
        FrameLoop::Steps(200); // until the projectiles of the removed units have landed
    }

    // Adds a unit that sees no targets, so it stays where it is and does nothing.
    static Unit& Add(UnitFactionName side, const std::string& model, Vector3 place)
    {
        // The vision is set after the unit was added, because it overwrites a finalized stat of
        // the existing unit.
        Unit& unit = Battlefield::Add(side, model, place);
        unit.data.finalized.Set(UnitStat::vision, -1);
        return unit;
    }

    void PlaceEnemy(Vector3 place)
    {
        // With a million health an enemy survives the skills, and any value below 1e6 shows that
        // it was hit.
        enemies.emplace_back(&Add(UnitFactionName::Bot, "Ghoul", place));
        enemies.back()->health->current = enemies.back()->health->max = 1e6f;
    }

    void PlaceEnemies()
    {
        // The old enemies leave first, so each call starts with unmarked enemies at full health.
        // Extra enemies from PlaceEnemy are in the same list and leave as well.
        for (const Ref<Unit>& enemy : enemies) enemy->Deactivate();
        enemies.clear();
        // The columns lie at x = -3.6, -1.8, 0, 1.8 and 3.6, the rows at z = 0, 2.2 and 4.4. Index
        // 7, for example, is column 2 of row 1, which is x = 0 and z = 2.2, the centre of the
        // formation.
        for (int i = 0; i < 15; ++i)
            PlaceEnemy({static_cast<float>(i % 5) * 1.8f - 3.6f, 0, static_cast<float>(i / 5) * 2.2f});
    }

    // Replaces the hero with another one, whose skill is ready.
    void PlaceHero(const char* model, float x = 0)
    {
        // Both references are empty on the first call. Later the old button has to go, or it would
        // remain beside the new one.
        if (button) button->Dispose();
        if (hero) hero->Deactivate();
        hero = &Add(UnitFactionName::Player, model, {x, 0, -2});
        // The button isn't created here. It is found through its caster, so adding the unit must
        // already have put a button into the list.
        const auto found = std::ranges::find_if(UISkillButton::list, [&](const UISkillButton* each) {
            return each->ability && each->ability->caster == hero;
        });
        // A failed assertion leaves only this function, not the test that called it.
        ASSERT_NE(found, UISkillButton::list.end()) << model;
        button = *found;
        // Enough energy and no remaining cooldown make the skill castable, but the button notices
        // this only while frames pass.
        hero->faction()->sharedEnergy = 10;
        hero->ability.skill->ReduceCooltime(99);
        StepUntil([&] { return button->abilityIsCastable; });
        FrameLoop::Steps(60);
    }

    static Vector2 HomeOf(const UISkillButton& skill)
    {
        const Vector3 place = skill.object().WorldPosition();
        return {place.x, place.y};
    }
    Vector2 home() const { return HomeOf(*button); }
    // Converts a place on the battlefield to the coordinates that Input and the buttons use. The
    // depth is dropped.
    static Vector2 OnScreen(Vector3 place)
    {
        const Vector3 point = Pathway::i->director()->cam->ToInterface(place);
        return {point.x, point.y};
    }

    void DragTo(Vector2 point)
    {
        // Presses only if no finger is down. A second call without a release in between therefore
        // continues the same drag, as when a player changes their mind.
        if (!Input::isHeld()) Input::Press(home());
        FrameLoop::Step(0.02f);
        // The finger stops halfway for one frame, so the drag arrives as a movement and not as a
        // single jump. The steps at the end let the gizmo follow.
        Input::Drag((home() + point) * 0.5f);
        FrameLoop::Step(0.02f);
        Input::Drag(point);
        FrameLoop::Steps(10);
    }

    // Returns a text such as "..X..", with an X for each enemy that meets the condition and a dot for each other one.
    template <class Condition>
    std::string Which(Condition condition) const
    {
        // The marks are in the order in which the enemies were placed, so the first five
        // characters are the front row from left to right.
        std::string marks;
        for (const Ref<Unit>& enemy : enemies) marks += condition(*enemy) ? 'X' : '.';
        return marks;
    }
};
}

TEST_F(Aiming, MarksTheEnemiesThatWillBeHit)
{
    struct Way {
        const char* hero;
        Vector3 aim;
        bool isExact = true; // hits all marked enemies and no others; if false, hits whatever is in the way
    };
    // Each aim is chosen so that at least one enemy lies in the area. The three inexact skills may
    // be stopped by another enemy than the marked ones.
    const Way ways[]{{"Bram", {0, 0, 1.8f}},      {"Vesper", {0, 0, 2.2f}},  {"Zephra", {0, 0, 1.8f}},
                     {"Aurel", {0, 0, 1.8f}},     {"Pip", {1, 0, 1}, false}, {"Ilse", {0, 0, 1.8f}},
                     {"Tamsin", {-1.8f, 0, 1}},   {"Aldra", {1, 0, 1}},      {"Wren", {-1, 0, 2}, false},
                     {"Skarr", {2, 0, 2}, false}, {"Dagna", {2, 0, 1}}};
    std::set<AbilityGizmoName> seen;
    for (const Way& way : ways) {
        SCOPED_TRACE(way.hero);
        PlaceEnemies();
        // It stands between the second and third rows, 1.15 behind one and 1.05 before the other,
        // and becomes the sixteenth character of the marks.
        PlaceEnemy({0, 0, 3.35f}); // touches the enemies in front of it and behind it
        PlaceHero(way.hero);
        const AbilityGizmoName kind = hero->ability.skill->reference->gizmo;
        seen.insert(kind);
        DragTo(OnScreen(way.aim));
        EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/aiming/{0}.png", kind)));
        // The marks are read while the finger is still down, and the hits only after the skill has
        // had 150 frames to land.
        const std::string marked = Which([](const Unit& enemy) { return enemy.isFocused.isTrue(); });
        Input::Release(OnScreen(way.aim));
        FrameLoop::Steps(150);
        const std::string hit = Which([](const Unit& enemy) { return enemy.health->current < 1e6f; });
        EXPECT_NE(marked.find('X'), std::string::npos);
        // An exact skill must hit the same set that was marked, so both a missing and an
        // additional enemy fail the test. Otherwise a single hit is enough.
        EXPECT_TRUE(way.isExact ? hit == marked : hit.find('X') != std::string::npos) << marked << "\n" << hit;
    }
    // A set ignores duplicates, so its size reaches the number of heroes only if no two of them
    // share a gizmo.
    EXPECT_EQ(seen.size(), std::size(ways)) << "each hero must have another kind of gizmo";
}

// The camera looks down at an angle. If a finger touches a body, the ground under the finger is metres behind the unit.
TEST_F(Aiming, TargetsTheUnitWhoseBodyIsUnderTheFinger)
{
    // Aims halfway between the feet and the attachment point above the head. The ground behind
    // that screen position is not where the unit stands, which is what makes this hard.
    const auto middleOf = [](const Unit& unit) {
        const Vector3 feet = unit.figure->position(), head = unit.figure->attachmentControl->hud->WorldPosition();
        return OnScreen({feet.x, (feet.y + head.y) / 2, feet.z});
    };
    for (const char* model : {"Mosa", "Nib", "Vesper", "Umbra", "Zephra", "Aurel"}) {
        SCOPED_TRACE(model);
        PlaceEnemies();
        PlaceHero(model);
        // Healers aim at their own side, so the three extra units have to join the side that the
        // skill can target.
        const bool isHealer = hero->ability.skill->main.isHeal;
        const UnitFactionName side = isHealer ? UnitFactionName::Player : UnitFactionName::Bot;
        // `before` stands 1.2 nearer than `behind` and almost in line with it, so their bodies
        // overlap on the screen and the front one must win.
        const Ref<Unit> behind = &Add(side, "Ghoul", {4.2f, 0, 6.6f}), before = &Add(side, "Ghoul", {4.4f, 0, 5.4f}),
                        farthest = &Add(side, "Ghoul", {-3, 0, 6.8f});
        // Both units are aimed at in one uninterrupted drag, so the target also has to change
        // while the finger is down.
        for (const Ref<Unit>& unit : {farthest, before}) {
            unit->health->current = unit->health->max / 2;
            DragTo(middleOf(*unit));
            const auto* gizmo = SceneObject::Root().GetBelow<AbilityGizmo>();
            EXPECT_TRUE(Screen::SavePicture(
                FormatText("pictures/aiming/{0}_{1}.png", model, unit == before ? "Covering" : "Far")));
            EXPECT_EQ(gizmo->target(), unit.Get());
            EXPECT_EQ(gizmo->state, AbilityGizmo::State::Executable);
        }
        // Nobody stands near this place. The same drag must lose its target here, and lifting the
        // finger must show a notice instead of spending the skill.
        const Vector2 nobody = OnScreen({-5, 0, -4});
        DragTo(nobody);
        EXPECT_EQ(SceneObject::Root().GetBelow<AbilityGizmo>()->target(), nullptr);
        EXPECT_EQ(SceneObject::Root().GetBelow<AbilityGizmo>()->state, AbilityGizmo::State::NonExecutable);
        Input::Release(nobody);
        FrameLoop::Steps(20);
        EXPECT_TRUE(button->abilityIsCastable);
        ASSERT_TRUE(UIDefaultNotice::i());
        EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("Battle_NoTarget"));
        EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/aiming/{0}_Nobody.png", model)));
        // After the failed attempt, the skill must still work when it is aimed at a unit.
        DragTo(middleOf(*before));
        Input::Release(middleOf(*before));
        StepUntil([&] { return hero->ability.skill->currentCooltime < 1; });
        // The skill may have removed one of the units, so each reference is tested before it is
        // used.
        for (const Ref<Unit>& unit : {behind, before, farthest})
            if (unit) unit->Deactivate();
    }
}

TEST_F(Aiming, MarksEnemiesInSplashRangeEvenWithoutATarget)
{
    PlaceEnemies();
    PlaceHero("Zephra");
    // The leftmost column is at x = -3.6, so the finger is 1.8 away from the nearest enemy. That
    // is too far to be a target, but the splash still reaches the whole second row.
    DragTo(OnScreen({-5.4f, 0, 2.2f})); // beside the second row
    EXPECT_FALSE(SceneObject::Root().GetBelow<AbilityGizmo>()->target());
    EXPECT_TRUE(Screen::SavePicture("pictures/aiming/Zephra_Beside.png"));
    EXPECT_EQ(Which([](const Unit& enemy) { return enemy.isFocused.isTrue(); }), ".....XXXXX.....");
}

// An area skill needs no unit under the finger, because enemies may still walk into the area.
TEST_F(Aiming, CastsAreaSkillsOnEmptyGround)
{
    // This test places no rows of enemies, so the spot is empty for each hero.
    const Vector2 nobody = OnScreen({2.5f, 0, 1});
    for (const char* model : {"Oru", "Pip", "Ilse", "Tamsin", "Aldra", "Wren", "Skarr", "Dagna", "Morrow", "Nefra"}) {
        SCOPED_TRACE(model);
        PlaceHero(model);
        DragTo(nobody);
        EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/aiming/{0}_Nobody.png", model)));
        Input::Release(nobody);
        // Waiting for the cooldown shows that the release on empty ground was accepted. The next
        // hero is placed only after that.
        StepUntil([&] { return hero->ability.skill->currentCooltime < 1; });
    }
}

// After a quick swipe, the last movement and the release can arrive in the same frame.
TEST_F(Aiming, CastsASwipedSkillWhereTheFingerWasLifted)
{
    PlaceEnemies();
    PlaceHero("Vesper");
    // Index 2 is the middle of the front row, directly in front of the hero.
    const Vector2 aim = OnScreen(enemies[2]->position());
    Input::Press(home());
    Input::Drag((home() + aim) * 0.5f);
    FrameLoop::Step(0.02f);
    // No frame passes between the last movement and the release. The gizmo was last updated at the
    // halfway point, so the cast must take its aim from the release itself.
    Input::Drag(aim);
    Input::Release(aim);
    FrameLoop::Steps(150);
    EXPECT_EQ(Which([](const Unit& enemy) { return enemy.health->current < 1e6f; }), "..X............");
}

TEST_F(Aiming, AimsTwoSkillsWithTwoFingers)
{
    // Loops over a copy, because disposing of a button may change the list.
    for (UISkillButton* old : std::vector(UISkillButton::list)) old->Dispose();
    PlaceEnemies();
    PlaceHero("Vesper", -2);
    // Takes the first button out of the fixture and leaves an empty reference. Otherwise the next
    // PlaceHero would dispose of it, and the same applies to the first hero below.
    const Ref<UISkillButton> other = std::exchange(button, {});
    std::exchange(hero, {});
    PlaceHero("Umbra", 2);
    const auto marked = [&] { return Which([](const Unit& enemy) { return enemy.isFocused.isTrue(); }); };
    // DragTo follows only one finger, so this test presses and drags with explicit finger numbers.
    const auto drag = [](const UISkillButton& skill, int finger, Vector2 point) {
        Input::Press(HomeOf(skill), finger);
        Input::Drag(point, finger);
        FrameLoop::Steps(5);
    };
    // The left and right ends of the front row are far enough apart that the two areas don't share
    // an enemy.
    const Vector2 left = OnScreen(enemies[0]->position()), right = OnScreen(enemies[4]->position());
    drag(*other, 1, left);
    drag(*button, 2, right);
    EXPECT_TRUE(Screen::SavePicture("pictures/aiming/TwoThumbs.png"));
    // Each finger marks its own enemy, and the energy display must add up both costs while both
    // skills are being aimed.
    EXPECT_EQ(marked(), "X...X..........");
    EXPECT_EQ(UISkillCostIndicator::consumeAmount(),
              hero->ability.skill->costRequired() + other->ability->costRequired());

    // Dragging the first skill back to its button cancels only that skill. The second can still be cancelled, too.
    Input::Drag(HomeOf(*other), 1);
    Input::Release(HomeOf(*other), 1);
    FrameLoop::Steps(3);
    EXPECT_EQ(marked(), "....X..........");
    // Slow motion and the cancel area belong to both drags together. They must stay as long as one
    // finger is still aiming.
    EXPECT_TRUE(CLOCK::i->isSlow());
    EXPECT_TRUE(UISkillConsole::i->skillCancelArea->object().isActive());

    // The first skill is aimed again before the second one is cast. Casting must clear only the
    // mark of the second, although both skills are in use.
    drag(*other, 1, left);
    Input::Release(right, 2);
    FrameLoop::Steps(3);
    EXPECT_EQ(marked(), "X..............");
    Input::Release(left, 1);
    FrameLoop::Steps(150);
    EXPECT_EQ(Which([](const Unit& enemy) { return enemy.health->current < 1e6f; }), "X...X..........");
    // Time returns to normal only now that no finger is aiming any more.
    EXPECT_FALSE(CLOCK::i->isSlow());
}

TEST_F(Aiming, SaysWhyASkillCannotBeCast)
{
    PlaceEnemies();
    PlaceHero("Pip");
    // Tries to use the skill and compares the notice with the expected text. Without `way` it is a
    // tap, otherwise a drag. The hero's name, the cooldown rounded up to whole seconds and the
    // cost are passed for each term, so a text can use the ones it needs.
    const auto expect = [&](const char* term, Vector2 way = {}) {
        FrameLoop::Steps(20); // otherwise the tap counts as a double tap
        Input::Press(home());
        Input::Drag(home() + way);
        Input::Release(home() + way);
        FrameLoop::Steps(3);
        EXPECT_TRUE(Screen::SavePicture(FormatText("pictures/aiming/Why_{0}.png", button->obstacle)));
        EXPECT_EQ(UIDefaultNotice::i()->message->text,
                  Translation::Get(term, Translation::Get(hero->translation().title),
                                   std::ceil(button->remainingCooltime), hero->ability.skill->costRequired()));
    };
    // This and the opacity are references to the live widgets, so later checks read the current
    // state without looking them up again.
    const SceneObject& sign = button->casterIndicator->obstacleSign->object();
    const float& opacity = button->abilityIndicator->abilityIcon->alpha;
    EXPECT_EQ(button->abilityIndicator->costLabel->text, ToText(hero->ability.skill->costRequired()));
    EXPECT_EQ(button->casterIndicator->casterIcon->sprite, hero->icon().small);
    // Nothing stands in the way of the skill here, so a tap has to explain that skills are
    // dragged.
    expect("Battle_DragHint");
    EXPECT_EQ(opacity, 1);
    hero->faction()->sharedEnergy = 0;
    expect("Battle_Skill_Unpaid");
    EXPECT_TRUE(button->abilityIndicator->unpaidSign->isActive());
    // The energy was used up just before, yet the cooldown is named as the reason and the sign for
    // missing energy is hidden. Only one obstacle is shown at a time. This attempt is a drag of
    // 400 upwards, because a drag must be answered as well as a tap.
    hero->ability.skill->currentCooltime = 1;
    expect("Battle_Skill_Cooling", {0, 400});
    EXPECT_LT(opacity, 1);
    EXPECT_FALSE(button->abilityIndicator->unpaidSign->isActive());
    EXPECT_LT(button->cooldownIndicator->cooltimePercentIndicator->fill, 1);
    EXPECT_TRUE(button->cooldownIndicator->remainingCooltimeIndicator->isActive());
    EXPECT_FALSE(sign.isActive());
    // One modifier serves both silence and stun. It is removed by the same pointer each time, so
    // each obstacle is gone before the next one is tried.
    const auto held = std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f);
    hero->isSilent.AddModifier(held);
    expect("Battle_Skill_Silenced");
    EXPECT_TRUE(sign.isActive());
    hero->isSilent.RemoveModifier(held);
    hero->isStunned.AddModifier(held);
    expect("Battle_Skill_Held");
    hero->isStunned.RemoveModifier(held);
    hero->target->SetTaunted(enemies[0]);
    expect("Battle_Skill_Taunted");
    // A deactivated hero keeps the button, which then says that the hero has fallen. The button
    // disappears only when the hero is disposed of.
    hero->Deactivate();
    expect("Battle_Skill_Fallen");
}

// Uses the scene of the aiming tests to draw units with conditions, which should tint bodies but not hide faces.
TEST_F(Aiming, SceneShowsConditionsHealthAndCountdowns)
{
    PlaceEnemies();
    PlaceHero("Vesper");
    Unit& boss = Add(UnitFactionName::Bot, "Ashwyrm", {-3, 0, 6});
    boss.health->current = boss.health->max * 0.6f;
    const auto held = std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f);
    std::size_t next = 0;
    // The list holds pointers to members, so each flag is set on another enemy. The seven flags go
    // to the enemies 0 to 6, the front row and the first two of the second.
    for (IntBoolean Unit::*flag : {&Unit::isBurning, &Unit::isFrozen, &Unit::isChilling, &Unit::isPoisoned,
                                   &Unit::isStonized, &Unit::isBerserked, &Unit::isInvisible})
        (enemies[next++].Get()->*flag).AddModifier(held);
    Unit &sentenced = *enemies[12], &safe = *enemies[14];
    Buff::Add(sentenced, *hero->ability.skill, nullptr, {}, "Sentence");
    // The unit becomes invulnerable before it starts to burn, so even the first damage of the
    // burning must be ignored.
    safe.isInvulnerable.AddModifier(held);
    Buff::Add(safe, *hero->ability.skill, nullptr, {}, "Burn");
    FrameLoop::Steps(95);
    // These two are hurt only two frames before the picture, so that it catches them in the middle
    // of the movement.
    for (const std::size_t hit : {7u, 8u}) {
        enemies[hit]->isStucked.SetBaseValue(1);
        enemies[hit]->figure->object().GetBelow<Puppet>()->Hurt();
    }
    FrameLoop::Steps(2);
    EXPECT_TRUE(Screen::SavePicture("pictures/aiming/Conditions.png"));
    EXPECT_EQ(safe.health->current, 1e6f) << "burning must not hurt an invulnerable unit";
    const auto* bar = UI::i->object().GetBelow<UIHealthBarEnemy_LARGE>();
    ASSERT_TRUE(bar);
    EXPECT_GT(boss.figure->scaleControl->object().scale.x, 1.5f) << "bosses are large";
    EXPECT_EQ(UI::i->object().GetBelow<UIStageIndexSign>()->plate->alpha, 0) << "it would cover the boss's bar";
    // Looks for a visible number in exactly this colour. Inactive labels are skipped, because a
    // number that has disappeared may still be in the tree.
    const auto isFloating = [](Color color) {
        return std::ranges::any_of(
            UI::i->object().GetAllBelow<UIFloatingDamage>(),
            [&](const UIFloatingDamage* number) { return number->isActive() && number->label->color == color; });
    };
    const auto& colors = HudSettings::i->floatingDamage.enemy;
    DamageExtension::ExecuteRegeneration(boss, 5);
    EXPECT_TRUE(isFloating(colors.heal.color));
    // Such a low critical value rules out a critical hit, so the number must have the colour of
    // ordinary damage.
    hero->ability.skill->critical = {-99, 0, 0};
    DamageExtension::AddDamage(boss, {*hero->ability.skill, boss, AbilityContext::Default});
    EXPECT_TRUE(isFloating(colors.damage.color));
    // The position is remembered before the boss moves from x = -3 to x = 2. One frame must be
    // enough for the bar to follow.
    const float x = bar->object().WorldPosition().x;
    boss.figure->object().SetWorldPosition({2, 0, 6});
    FrameLoop::Step(0.02f);
    EXPECT_GT(bar->object().WorldPosition().x, x + 100) << "the bar must follow the boss";
    // Sets the hero's health to a fraction of its maximum and looks for an ally's bar in the
    // danger colour after one frame. The limit must lie between 0.2 and 0.5.
    const auto warns = [&](float health) {
        hero->health->current = hero->health->max * health;
        FrameLoop::Step(0.02f);
        return std::ranges::any_of(UI::i->object().GetAllBelow<UIHealthBarAlly>(), [](const UIHealthBarAlly* bar) {
            return bar->valueSlider->fill->Get<Widget>()->color == bar->dangerColor;
        });
    };
    EXPECT_FALSE(warns(0.5f));
    EXPECT_TRUE(warns(0.2f));
    const auto* timer = UI::i->object().GetBelow<UIBuffTimer>();
    ASSERT_TRUE(timer);
    // Measures the label within its timer, so a movement of the unit itself doesn't count as
    // rising.
    const auto height = [&] { return timer->label->object().position.y; };
    const float before = height();
    const std::string seconds = timer->label->text;
    // The 60 frames are split in two so that a picture can be taken halfway. Together they are
    // long enough for the seconds to change and for the healing number to vanish.
    FrameLoop::Steps(30);
    EXPECT_TRUE(Screen::SavePicture("pictures/aiming/Countdown.png"));
    FrameLoop::Steps(30);
    EXPECT_GT(height(), before) << "the countdown must keep rising";
    EXPECT_NE(timer->label->text, seconds);
    EXPECT_FALSE(isFloating(colors.heal.color)) << "numbers must disappear";
    EXPECT_LT(height(), 100) << "the countdown must stay above the unit's head";
}

TEST_F(Aiming, IsCancelledByDraggingTheSkillBackToItsButton)
{
    PlaceEnemies();
    PlaceHero("Pip");
    // Aiming turns the hero, so the direction is kept to check that cancelling turns the hero
    // back.
    const Vector3 before = hero->figure->object().Forward();
    DragTo(OnScreen({2, 0, 1}));
    EXPECT_TRUE(CLOCK::i->isSlow());
    EXPECT_TRUE(SceneObject::Root().GetBelow<AbilityGizmo>());
    // The scale of the range gizmo must equal the maximum range, so the circle shows how far the
    // skill reaches.
    EXPECT_EQ(SceneObject::Root().GetBelow<AbilityRangeGizmo>()->size->scale.x, hero->ability.skill->main.range.max);
    const auto marked = std::ranges::find_if(enemies, [](const auto& enemy) { return enemy->isFocused.isTrue(); });
    // The iterator is dereferenced below, so the test has to stop here if no enemy is marked.
    ASSERT_NE(marked, enemies.end());
    (*marked)->Deactivate();
    // No frame passes after the deactivation, so the mark must be removed at once and not by the
    // next update of the gizmo.
    EXPECT_FALSE((*marked)->isFocused.isTrue()) << "an enemy that leaves must lose its mark";
    // The finger needn't return to the exact centre. 60 units beside it still count as the button.
    DragTo(home() + Vector2{60, 0});
    EXPECT_EQ(SceneObject::Root().GetBelow<AbilityGizmo>()->state, AbilityGizmo::State::NonExecutable);
    Input::Release(home() + Vector2{60, 0});
    FrameLoop::Steps(3);
    EXPECT_FALSE(CLOCK::i->isSlow());
    EXPECT_FALSE(SceneObject::Root().GetBelow<AbilityGizmo>());
    EXPECT_EQ(hero->figure->object().Forward(), before);
    // Other tests give a skill the same 150 frames to land, so a cast that slipped through would
    // show up as a hit here.
    FrameLoop::Steps(150);
    EXPECT_TRUE(button->abilityIsCastable);
    EXPECT_EQ(Which([](const Unit& enemy) { return enemy.health->current < 1e6f; }), std::string(15, '.'));
}

TEST_F(Aiming, AFingerShowsNewPlayersHowToDragASkill)
{
    PlaceEnemies();
    PlaceHero("Vesper");
    FrameLoop::Steps(5);
    const auto* lesson = UI::i->object().GetBelow<UISkillLesson>();
    ASSERT_TRUE(lesson);
    EXPECT_TRUE(lesson->content->isActive());
    // The finger is still down when the lesson is checked, so it has to vanish during the drag and
    // not only after a cast.
    DragTo(OnScreen(enemies[7]->position()));
    FrameLoop::Steps(2);
    EXPECT_FALSE(lesson->content->isActive()) << "the player has understood it";
}

TEST_F(Aiming, ShowsHowMuchEnergyTheSkillWillCost)
{
    PlaceEnemies();
    PlaceHero("Pip");
    // PlaceHero has filled the energy to 10, so it is lowered afterwards. With 6 of 10 the label
    // of the current amount must stand to the left of the maximum.
    hero->faction()->sharedEnergy = 6;
    DragTo(OnScreen({2, 0, 1}));
    Screen::SavePicture("pictures/aiming/Cost.png");
    const auto& indicator = *UI::i->object().GetBelow<UISkillCostIndicator>();
    const Sprite& cost = *indicator.consumeAmountIndicator->fill->Get<Sprite>();
    EXPECT_TRUE(cost.object().isActive());
    EXPECT_EQ(indicator.currentAmountLabel->text, "6");
    EXPECT_LT(indicator.currentAmountLabel->object().position.x, indicator.maximumAmountLabel->object().position.x);
    const float whole = indicator.energyBar->object().size.x;
    // The whole bar stands for 10 energy. A skill that costs 3, for example, would cover three
    // tenths of its width.
    EXPECT_NEAR(cost.object().size.x * cost.fill, whole * hero->ability.skill->costRequired() / 10, 1);
    // The bar is centred, so its left end is at minus half its width. The cost must begin there.
    EXPECT_NEAR(cost.object().position.x - cost.object().size.x / 2, -whole / 2, 1);
}

TEST_F(Aiming, EndsWithoutACastWhenItIsInterrupted)
{
    PlaceEnemies();
    PlaceHero("Vesper");
    const Vector2 aim = OnScreen(enemies[7]->position());
    const auto isAiming = [] { return SceneObject::Root().GetBelow<AbilityGizmo>() != nullptr; };
    // Interrupts a drag with `happen` while the finger is down. The gizmo must vanish before the
    // finger is lifted, and the release must do nothing. The obstacle is undone only after the
    // release, so the skill can't fail merely because it is still blocked at the end.
    const auto aimAndLetGo = [&](auto happen, auto undo) {
        DragTo(aim);
        EXPECT_TRUE(isAiming());
        happen();
        FrameLoop::Steps(5);
        EXPECT_FALSE(isAiming());
        Input::Release(aim);
        undo();
        FrameLoop::Steps(30);
        EXPECT_TRUE(button->abilityIsCastable) << "the skill must not be cast";
    };
    Ref<SceneObject> window;
    // The window is still open when the finger is lifted and is destroyed afterwards.
    aimAndLetGo([&] { window = UI::OpenUI("Windows", "UISettingsWindow"); },
                [&] {
                    FrameLoop::Steps(5);
                    Destroy(*window);
                });
    const auto held = std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f);
    // A stun must also tell the player why the aiming ended, so the notice is checked before the
    // next case can replace it.
    aimAndLetGo([&] { hero->isStunned.AddModifier(held); }, [&] { hero->isStunned.RemoveModifier(held); });
    EXPECT_EQ(UIDefaultNotice::i()->message->text,
              Translation::Get("Battle_Skill_Held", Translation::Get(hero->translation().title)));
    aimAndLetGo([&] { hero->target->SetTaunted(enemies[0]); }, [&] { hero->target->Reset(); });
    // All touches are lost at once, and nothing has to be undone. The release that follows belongs
    // to a finger that is no longer known.
    aimAndLetGo([] { Input::LoseAll(); }, [] {});
    const Vector2 gate = OnScreen({0, 0.8f, 10}); // the far enemy has stopped there, outside the battlefield
    DragTo(gate);
    Input::Release(gate);
    FrameLoop::Steps(3);
    EXPECT_EQ(UIDefaultNotice::i()->message->text, Translation::Get("Battle_TooEarly"));
    EXPECT_TRUE(button->abilityIsCastable);

    // Disposing of the hero in the middle of a drag is the hardest case, because both the gizmo
    // and the button refer to that hero.
    DragTo(aim);
    hero->Dispose();
    FrameLoop::Steps(2);
    EXPECT_FALSE(isAiming());
    EXPECT_FALSE(button) << "the button must disappear with its hero";
}

TEST_F(Aiming, StaysOnTheBattlefieldWhereverTheFingerGoes)
{
    for (const char* model : {"Nefra", "Morrow"}) {
        SCOPED_TRACE(model);
        PlaceHero(model);
        // Far above the battlefield, where the line of sight may not meet the ground at a useful
        // place. The drag point has to be kept inside the battlefield all the same.
        const Vector2 sky{0, 900};
        DragTo(sky);
        EXPECT_TRUE(UnitExtension::IsInBattleGround(SceneObject::Root().GetBelow<AbilityGizmo>()->dragPoint));
        Input::Release(sky);
        StepUntil([&] { return hero->ability.skill->currentCooltime < 1; });
        // The hero must have finished the cast before the next round replaces them.
        StepUntil([&] { return hero->figure->AI->figureStateID() == FigureStateID::Idle; });
    }
}

TEST_F(Aiming, IgnoresTheHeightOfThePointThatIsAimedAt)
{
    PlaceHero("Dagna");
    // The gizmo is created directly, without a finger or a drag, so the test has to destroy it
    // itself.
    AbilityGizmo& gizmo = *AbilityGizmo::Load(*button);
    // Moves only the height of the drag point and returns the resulting casting position. Equal
    // results for 4 and 0 show that the height has no influence.
    const auto reach = [&](float height) {
        gizmo.dragPoint = {0, height, 1};
        gizmo.UpdateTransform();
        return gizmo.castingPosition;
    };
    EXPECT_EQ(reach(4), reach(0));
    Destroy(gizmo.object());
}

// Uses the scene of the aiming tests to watch videos. Each gives the player some minutes in which skills are cast
// automatically.
TEST_F(Aiming, SceneLimitsAutoCastTimeAndSwitchesItOnOnce)
{
    // Replaces the real video with one that is watched and closed within the same call, so the
    // reward arrives before ShowVideo returns.
    PlatformServices::ShowVideo = [](RewardedVideo video) {
        video.onWatched();
        video.onClosed();
    };
    int switches = 0;
    TriggerRegistry switched("OnToggleAutoSkillCast", {.confirm = {Trigger::i, [&] { ++switches; }}});
    auto* context = UI::i->object().GetBelow<UIBattleContext>();
    // The mode is still locked here, so the button may only show a notice. It is unlocked right
    // after this.
    context->OnClick_AutoSkillCastButton1();
    EXPECT_TRUE(UIDefaultNotice::isPlaying()) << "it says when the mode opens";
    Account::i->SetUnlockAutoSkillCast(true);
    FrameLoop::Steps(3);
    Trigger::Register(switched);
    Asset& gems = *AssetExtension::ToAssetEntity("Currency_002");
    const std::int64_t before = gems.currentAmount();
    // Far more videos than the limits allow. Only the first is required to ask a question, and any
    // question that appears is answered with yes.
    for (int i = 0; i < 60; ++i) {
        context->AddAutoSkillTimer();
        SceneObject* question = UI::Find(UIDefaultConfirm::className);
        EXPECT_TRUE(question || i > 0) << "the first video must come with a question";
        if (question) question->Get<UIDefaultConfirm>()->OnClick_YES();
        // Frames pass only after every second video, so two videos can also follow each other
        // within one frame.
        if (i % 2) FrameLoop::Steps(2);
    }
    const SceneObject& thanks = *context->autoSkillCast.image;
    EXPECT_TRUE(thanks.isActive());
    // Closes the picture with a tap at the place of its button, which also shows that nothing
    // covers the button.
    const Vector3 close = thanks.Child("Close")->WorldPosition();
    Input::Tap({close.x, close.y});
    FrameLoop::Steps(2);
    EXPECT_FALSE(thanks.isActive());
    const Label& time = *context->autoSkillCast.timeText;
    EXPECT_TRUE(time.isActive());
    // No frame passes between reading the label and the countdown, so the two texts can be
    // compared exactly.
    EXPECT_EQ(time.text, TimeController::GetCountdownStr(TimeController::GetCountdown(TimeCtrlKey::AutoSkill).Value()));
    FrameLoop::Steps(150);
    // The gems must be paid a single time, although sixty videos were requested.
    EXPECT_EQ(gems.currentAmount(), before + 200) << "the fifth video brings gems";
    // The time that videos add is capped at five times the default, however many are watched.
    EXPECT_LE(TimeController::GetCountdown(TimeCtrlKey::AutoSkill).Value(),
              5 * TimeController::GetCountdownDefaultValue(TimeCtrlKey::AutoSkill));
    // Further videos only extend the time. Switching the mode on again for each of them would
    // raise this count.
    EXPECT_EQ(switches, 1);
}
