// Objects and behaviours over their life: the order of the hooks is what every screen builds on.
#include "diary.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/scene_object.h"

#include <gtest/gtest.h>

#include <functional>

namespace {
class Diarist : public Behaviour {
    CLASS(Diarist, Behaviour)
    FIELDS_OF(Super, letter, friendObject, partner)
    HANDLERS(Shout)

    std::string letter = "?";
    Ref<SceneObject> friendObject;
    Ref<Diarist> partner;

    void Shout() { diary += letter + "! "; }
    void OnWake() override { Note("wake"); }
    void OnEnable() override { Note("enable"); }
    void OnStart() override { Note("start"); }
    void OnUpdate() override { Note("update"); }
    void OnLateUpdate() override { Note("late"); }
    void OnDisable() override { Note("disable"); }
    void OnDestroy() override { Note("destroy"); }
    void Note(const std::string& event) { diary += letter + event + " "; }
};
DEFINE_CLASS(Diarist)

class Rival : public Behaviour {
    CLASS(Rival, Behaviour)
    void OnWake() override
    {
        Destroy(object());
        throw std::runtime_error("one too many");
    }
};
DEFINE_CLASS(Rival)

// Does what the test put in.
class Carrier : public Behaviour {
    CLASS(Carrier, Behaviour)
    std::function<void()> onWake, onDisable;
    void OnWake() override { onWake(); }
    void OnDisable() override { onDisable(); }
};
DEFINE_CLASS(Carrier)

// Without a CLASS line it can't be made: a plain Carrier would stand in its place.
class Nameless : public Carrier {};
template <class T>
concept Addable = requires(SceneObject& object)
{
    object.Add<T>();
};
static_assert(Addable<Carrier> && !Addable<Nameless>);

// Does what the test put in when it ends.
class Heir : public Behaviour {
    CLASS(Heir, Behaviour)
    static inline std::function<void(SceneObject&)> atEnd;
    void OnDisable() override { atEnd(object()); }
};
DEFINE_CLASS(Heir)
}

TEST(Scene, HooksComeInOrder)
{
    SceneObject& object = SceneObject::Create("A");
    object.Add<Diarist>();
    EXPECT_EQ(TakeDiary(), "?wake ?enable ");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "?start ?update ?late ");
    object.SetActive(false);
    FrameLoop::Step(0.02f);
    object.SetActive(true);
    EXPECT_EQ(TakeDiary(), "?disable ?enable ");

    const Ref<SceneObject> handle = &object;
    Destroy(object);
    Destroy(object);
    EXPECT_EQ(SceneObject::Find("A"), nullptr);
    EXPECT_TRUE(handle);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "?disable ?destroy ");
    EXPECT_FALSE(handle);
}

TEST(Scene, WithAnObjectAllThatIsBelowAndOnItIsGone)
{
    SceneObject &body = SceneObject::Create("Body"), &head = SceneObject::Create("Head", &body);
    auto &first = body.Add<Diarist>(), &second = head.Add<Diarist>();
    second.CallLater(0, [&] { second.Shout(); });
    Destroy(body);
    EXPECT_TRUE(first.isDying() && head.isDying() && second.isDying());
    EXPECT_FALSE(body.isActive() || first.isActive() || head.isActive() || second.isActive());
    EXPECT_EQ(head.GetAbove<Diarist>(), &second) << "its parts may still look at each other";
    head.SetParent(nullptr);
    EXPECT_EQ(SceneObject::Find("Head"), nullptr);
    TakeDiary();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "?disable ?destroy ?disable ?destroy ");
}

TEST(Scene, WhatMovesWhileTheTreeAboveItIsShownOrHiddenHearsOfIt)
{
    SceneObject& body = SceneObject::Create("Body");
    body.SetActive(false);
    auto& carrier = body.Add<Carrier>();
    SceneObject& flame = SceneObject::Create("Flame", &body);
    flame.Add<Diarist>();
    SceneObject &world = SceneObject::Create("World"), &store = SceneObject::Create("Store");
    store.SetActive(false);

    carrier.onWake = [&] { flame.SetParent(&world); };
    body.SetActive(true);
    EXPECT_EQ(TakeDiary(), "?wake ?enable ");
    flame.SetParent(&body);
    carrier.onDisable = [&] {
        flame.SetActive(false);
        flame.SetParent(&store);
        diary += "stored ";
    };
    body.SetActive(false);
    EXPECT_EQ(TakeDiary(), "?disable stored ");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "");
}

TEST(Scene, HooksMayDestroyNeighboursAndFail)
{
    // As a second manager does that finds the first one.
    SceneObject& group = SceneObject::Create("Group");
    group.SetActive(false);
    for (const char* name : {"A", "Double", "B", "Double", "Double", "C"}) {
        SceneObject& object = SceneObject::Create(name, &group);
        if (object.name == "Double")
            object.Add<Rival>();
        else
            object.Add<Diarist>().letter = name;
    }
    group.SetActive(true);
    EXPECT_EQ(TakeDiary(), "Awake Bwake Cwake Aenable Benable Cenable ");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Rival: one too many"));
}

TEST(Scene, WhatLeavesAnEndingTreeHidesNobody)
{
    Heir::atEnd = [](SceneObject& object) { Destroy(object); };
    SceneObject& group = SceneObject::Create("Group");
    for (const char* name : {"A", "B"}) {
        SceneObject& object = SceneObject::Create(name, &group);
        object.Add<Heir>();
        object.Add<Diarist>().letter = name;
    }
    FrameLoop::Step(0.02f);
    TakeDiary();
    Destroy(group);
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "Adisable Adestroy Bdisable Bdestroy ");
}

TEST(Scene, WhatComesToAnEndedTreeEndsToo)
{
    SceneObject &group = SceneObject::Create("Group"), &first = SceneObject::Create("First", &group);
    SceneObject& visitor = SceneObject::Create("Visitor");
    first.Add<Diarist>().letter = "F";
    visitor.Add<Diarist>().letter = "V";
    SceneObject::Create("Second", &group).Add<Heir>();
    Heir::atEnd = [&](SceneObject&) {
        SceneObject::Create("Child", &first).Add<Diarist>().letter = "C";
        visitor.SetParent(&first);
        first.SetActive(false);
        first.SetActive(true);
        first.Get<Diarist>()->StartCoroutine([](Diarist* host) -> Coroutine {
            for (;; co_await NextFrame()) host->Shout();
        }(first.Get<Diarist>()));
    };
    Destroy(group);
    TakeDiary();
    FrameLoop::Steps(3);
    EXPECT_EQ(TakeDiary(), "Vstart Vupdate Vlate Fdisable Fdestroy F! Vdisable Vdestroy ");
}

TEST(Scene, CloneFollowsReferencesInsideTheTreeAndSharesOthers)
{
    SceneObject& outside = SceneObject::Create("Outside");
    SceneObject& top = SceneObject::Create("Top");
    SceneObject& child = SceneObject::Create("Child", &top);
    auto& first = top.Add<Diarist>();
    auto& second = child.Add<Diarist>();
    first.letter = "a";
    first.friendObject = &outside;
    first.partner = &second;
    second.friendObject = &top;
    TakeDiary();

    SceneObject& copy = Clone(top);
    EXPECT_EQ(TakeDiary(), "awake ?wake aenable ?enable ");
    EXPECT_EQ(copy.name, "Top");
    EXPECT_EQ(copy.Get<Diarist>()->friendObject.Get(), &outside);
    EXPECT_EQ(copy.Get<Diarist>()->partner.Get(), copy.Child("Child")->Get<Diarist>());
    EXPECT_EQ(copy.Child("Child")->Get<Diarist>()->friendObject.Get(), &copy);
}

TEST(Scene, WhatNeverWokeHearsNothingOfItsEnd)
{
    SceneObject& object = SceneObject::Create("A");
    object.SetActive(false);
    object.Add<Diarist>();
    FrameLoop::Step(0.02f);
    Destroy(object);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "");
}

TEST(Scene, PlacesTurnAndScaleThroughTheTree)
{
    SceneObject& top = SceneObject::Create("Top");
    top.position = {10, 0, 0};
    top.rotation = Quaternion::FromAngles({0, 90, 0});
    top.scale = {2, 2, 2};
    SceneObject& child = SceneObject::Create("Child", &top);
    child.position = {0, 0, 1};
    const Vector3 world = child.WorldPosition();
    EXPECT_NEAR(world.x, 12, 1e-4);
    EXPECT_NEAR(world.z, 0, 1e-4);
    child.SetWorldPosition({1, 2, 3});
    EXPECT_NEAR((child.WorldPosition() - Vector3{1, 2, 3}).Length(), 0, 1e-4);
    child.SetParent(nullptr, true);
    EXPECT_NEAR((child.WorldPosition() - Vector3{1, 2, 3}).Length(), 0, 1e-4);
    EXPECT_NEAR(Quaternion::FromAngles({20, 200, 45}).Angles().y, 200, 1e-2);
}

// Everything that happens in a frame, in its order.
TEST(Scene, AFrameHasOneOrder)
{
    SceneObject& object = SceneObject::Create("A");
    for (auto [event, name] : {std::pair(&FrameLoop::onInput, "input "),
                               {&FrameLoop::onContacts, "contacts "},
                               {&FrameLoop::onRealTimeUpdate, "motion "},
                               {&FrameLoop::onDraw, "draw "},
                               {&FrameLoop::onFrameEnd, "end "}})
        event->Add({&object, [name = name] { diary += name; }});
    auto& diarist = object.Add<Diarist>();
    diarist.StartCoroutine([]() -> Coroutine {
        co_await NextFrame();
        diary += "routine ";
        co_await FrameEnd();
        diary += "drawn ";
    }());
    diarist.CallLater(0.01f, [] { diary += "timer "; });
    TakeDiary();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "input ?start contacts ?update routine timer motion ?late draw drawn end ");
}
