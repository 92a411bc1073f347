// Bodies on the field: what they do by themselves, what conditions make of them, and how they go.
#include "battlefield.h"
#include "diary.h"
#include "figures/material_control.h"
#include "figures/speed_control.h"
#include "platform/collider.h"

using enum FigureStateID;

namespace {
struct Figures : Battlefield {};

[[maybe_unused]] void Set(IntBoolean& flag, bool value)
{
    if (value)
        flag.AddModifier(std::make_shared<ValueModifier>(ValueModifier::Method::ValueAdd, 1.0f));
    else
        flag.ClearAllModifiers();
}
}

TEST_F(Figures, AUnitWalksToItsPostFightsAndFalls)
{
    for (const char* event :
         {"UnitActivate", "UnitEnter", "UnitFade", "UnitExit", "UnitRetire", "UnitDissolve", "UnitDeactivate"}) {
        static std::list<TriggerRegistry> registries;
        Trigger::i->Register(registries.emplace_back(
            event, TriggerHandlers{.confirm = {Trigger::i, [event] { diary += std::string(event) + " "; }}}));
    }
    Unit& hero = Add(UnitFactionName::Player, "Bram", {0, 0, -4});
    EXPECT_EQ(StateOf(hero), Idle);
    EXPECT_EQ(hero.figure->object().name, hero.SID());
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(hero.isRecognizable());
    EXPECT_EQ(TakeDiary(), "UnitActivate UnitEnter ");

    SceneObject& post = SceneObject::Create("Post");
    post.SetWorldPosition({2, 0, -1});
    hero.destinationPivot = &post;
    hero.figure->AI->SetFigureStateID(Move);
    SecondsUntil([&] { return StateOf(hero) == Idle; });
    EXPECT_EQ(hero.position(), (Vector3{2, 0, -1}));

    Unit& foe = Add(UnitFactionName::Bot, "Bonekin", {2, 0, 2});
    TakeDiary();
    SecondsUntil([&] { return StateOf(hero) == Attack_HIT; });
    SecondsUntil([&] { return foe.health->current < foe.health->max; });
    SecondsUntil([&] { return !foe.figure; });
    EXPECT_EQ(TakeDiary(), "UnitEnter UnitFade UnitExit UnitRetire UnitDissolve UnitDeactivate ");
    SecondsUntil([&] { return StateOf(hero) == Idle; });
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Figure::list.size(), 1u);
}
