// Tests scene objects and the order in which the hooks of their behaviours run. Every screen relies on that order.
#include "diary.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/scene_object.h"

#include <gtest/gtest.h>

#include <functional>

namespace {
// Writes a word into the shared text diary for each hook, with the letter of the behaviour before
// it. A test makes objects, runs frames with FrameLoop::Step and compares what TakeDiary()
// returns, so a missing, repeated or misplaced hook fails it. As TakeDiary() also empties the
// diary, each comparison covers only what happened since the last one. The other behaviours run
// code inside a hook, to change the tree while the engine is walking through it.
class DiaryWriter : public Behaviour {
    CLASS(DiaryWriter, Behaviour)
    FIELDS_OF(Super, letter, friendObject, partner)
    HANDLERS(Shout)

    std::string letter = "?";
    // The clone test points these two references inside and outside of the copied tree.
    Ref<SceneObject> friendObject;
    Ref<DiaryWriter> partner;

    // Not a hook. Timers and coroutines call it, and its "!" tells their words from those of the
    // hooks.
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
DEFINE_CLASS(DiaryWriter)

class Duplicate : public Behaviour {
    CLASS(Duplicate, Behaviour)
    void OnWake() override
    {
        // Destroy comes first, so the object is already dying when the exception leaves the hook.
        Destroy(object());
        throw std::runtime_error("one too many");
    }
};
DEFINE_CLASS(Duplicate)

// Runs the callbacks of a test in its hooks.
class HookRunner : public Behaviour {
    CLASS(HookRunner, Behaviour)
    std::function<void()> onWake, onDisable;
    // Calling an empty std::function throws, so a test must set each callback before its hook can
    // run.
    void OnWake() override { onWake(); }
    void OnDisable() override { onDisable(); }
};
DEFINE_CLASS(HookRunner)

// Lacks a CLASS line. So Add<Nameless>() must not compile, because it would create a plain HookRunner.
class Nameless : public HookRunner {};
template <class T>
concept Addable = requires(SceneObject& object)
{
    object.Add<T>();
};
// The first half proves that the concept can be true at all. Otherwise the second half could pass
// for a wrong reason.
static_assert(Addable<HookRunner> && !Addable<Nameless>);

// Runs a test's callback when its object is disabled or destroyed.
class EndHookRunner : public Behaviour {
    CLASS(EndHookRunner, Behaviour)
    static inline std::function<void(SceneObject&)> atEnd;
    // All objects share atEnd, and it outlives a test. So each test that uses this class sets its
    // own before anything is disabled.
    void OnDisable() override { atEnd(object()); }
};
DEFINE_CLASS(EndHookRunner)
}

TEST(Scene, HooksRunInOrder)
{
    SceneObject& object = SceneObject::Create("A");
    object.Add<DiaryWriter>();
    // Wake and enable run within Add, but start waits for the next frame.
    EXPECT_EQ(TakeDiary(), "?wake ?enable ");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "?start ?update ?late ");
    object.SetActive(false);
    // An inactive object gets no update, and activating it again doesn't wake it a second time.
    FrameLoop::Step(0.02f);
    object.SetActive(true);
    EXPECT_EQ(TakeDiary(), "?disable ?enable ");

    const Ref<SceneObject> handle = &object;
    Destroy(object);
    // The second call must not repeat the hooks.
    Destroy(object);
    EXPECT_EQ(SceneObject::Find("A"), nullptr);
    EXPECT_TRUE(handle);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "?disable ?destroy ");
    EXPECT_FALSE(handle);
}

TEST(Scene, DestroyingAnObjectDestroysItsChildrenAndBehavioursToo)
{
    SceneObject &body = SceneObject::Create("Body"), &head = SceneObject::Create("Head", &body);
    auto &first = body.Add<DiaryWriter>(), &second = head.Add<DiaryWriter>();
    // This timer is due in the next frame, but its object is destroyed before. A "?! " in the
    // diary would show that it still ran.
    second.CallLater(0, [&] { second.Shout(); });
    Destroy(body);
    EXPECT_TRUE(first.isDying() && head.isDying() && second.isDying());
    EXPECT_FALSE(body.isActive() || first.isActive() || head.isActive() || second.isActive());
    EXPECT_EQ(head.GetAbove<DiaryWriter>(), &second)
        << "destroyed objects can still find each other until the frame ends";
    // Leaving the dying parent doesn't save the child. It stays hidden from Find and still gets
    // its last hooks.
    head.SetParent(nullptr);
    EXPECT_EQ(SceneObject::Find("Head"), nullptr);
    // Emptied after Destroy, so the words expected below prove that disable and destroy only run
    // in the next step.
    TakeDiary();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "?disable ?destroy ?disable ?destroy ");
}

TEST(Scene, ObjectsThatAHookMovesAwayStillGetTheirHooksOnce)
{
    SceneObject& body = SceneObject::Create("Body");
    body.SetActive(false);
    auto& runner = body.Add<HookRunner>();
    SceneObject& flame = SceneObject::Create("Flame", &body);
    flame.Add<DiaryWriter>();
    SceneObject &world = SceneObject::Create("World"), &store = SceneObject::Create("Store");
    store.SetActive(false);

    // Flame leaves while its old parent is being activated. The move and the walk through the tree
    // could both wake it, but only one may.
    runner.onWake = [&] { flame.SetParent(&world); };
    body.SetActive(true);
    EXPECT_EQ(TakeDiary(), "?wake ?enable ");
    // Both parents are active, so this move writes nothing.
    flame.SetParent(&body);
    // Here flame is switched off and moved below an inactive object while body is being disabled.
    // It must write "?disable " once, before "stored ".
    runner.onDisable = [&] {
        flame.SetActive(false);
        flame.SetParent(&store);
        diary += "stored ";
    };
    body.SetActive(false);
    EXPECT_EQ(TakeDiary(), "?disable stored ");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "");
}

TEST(Scene, AHookMayDestroyItsObjectAndThrow)
{
    // A Duplicate destroys itself and throws when it wakes, like a second manager of the same class.
    SceneObject& group = SceneObject::Create("Group");
    // While the group is inactive, Add wakes nothing. So all six objects wake in one walk, during
    // which three of them destroy themselves, two of these side by side.
    group.SetActive(false);
    for (const char* name : {"A", "Double", "B", "Double", "Double", "C"}) {
        SceneObject& object = SceneObject::Create(name, &group);
        if (object.name == "Double")
            object.Add<Duplicate>();
        else
            object.Add<DiaryWriter>().letter = name;
    }
    group.SetActive(true);
    // Every object wakes before the first one is enabled, and the exceptions stop neither round.
    EXPECT_EQ(TakeDiary(), "Awake Bwake Cwake Aenable Benable Cenable ");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Duplicate: one too many"));
}

TEST(Scene, DestroyingAnObjectInADisableHookSkipsNoOtherObject)
{
    // Destroys an object that is already being destroyed with its group.
    EndHookRunner::atEnd = [](SceneObject& object) { Destroy(object); };
    SceneObject& group = SceneObject::Create("Group");
    for (const char* name : {"A", "B"}) {
        SceneObject& object = SceneObject::Create(name, &group);
        object.Add<EndHookRunner>();
        object.Add<DiaryWriter>().letter = name;
    }
    FrameLoop::Step(0.02f);
    TakeDiary();
    Destroy(group);
    // The second step would show hooks that run again because of the repeated Destroy.
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "Adisable Adestroy Bdisable Bdestroy ");
}

TEST(Scene, ObjectsAddedToADestroyedTreeAreDestroyedToo)
{
    SceneObject &group = SceneObject::Create("Group"), &first = SceneObject::Create("First", &group);
    SceneObject& visitor = SceneObject::Create("Visitor");
    first.Add<DiaryWriter>().letter = "F";
    visitor.Add<DiaryWriter>().letter = "V";
    // Second comes after First, so its hook runs when First has already had its last hooks.
    SceneObject::Create("Second", &group).Add<EndHookRunner>();
    EndHookRunner::atEnd = [&](SceneObject&) {
        SceneObject::Create("Child", &first).Add<DiaryWriter>().letter = "C";
        visitor.SetParent(&first);
        first.SetActive(false);
        first.SetActive(true);
        // The host is a parameter because a coroutine keeps its parameters. A capture would be
        // lost with the lambda, which ends before the coroutine does.
        first.Get<DiaryWriter>()->StartCoroutine([](DiaryWriter* host) -> Coroutine {
            for (;; co_await NextFrame()) host->Shout();
        }(first.Get<DiaryWriter>()));
    };
    Destroy(group);
    TakeDiary();
    FrameLoop::Steps(3);
    // Visitor is destroyed with its new parent. Child never wakes, so no C appears. Switching
    // First off and on writes nothing, and its coroutine shouts once but isn't resumed in the
    // later frames.
    EXPECT_EQ(TakeDiary(), "Vstart Vupdate Vlate Fdisable Fdestroy F! Vdisable Vdestroy ");
}

TEST(Scene, CloneRedirectsReferencesInsideTheTreeAndKeepsOthers)
{
    SceneObject& outside = SceneObject::Create("Outside");
    SceneObject& top = SceneObject::Create("Top");
    SceneObject& child = SceneObject::Create("Child", &top);
    auto& first = top.Add<DiaryWriter>();
    auto& second = child.Add<DiaryWriter>();
    first.letter = "a";
    first.friendObject = &outside;
    first.partner = &second;
    second.friendObject = &top;
    TakeDiary();

    SceneObject& copy = Clone(top);
    // The copy of top already wakes with the letter "a", so fields are copied before the hooks
    // run.
    EXPECT_EQ(TakeDiary(), "awake ?wake aenable ?enable ");
    EXPECT_EQ(copy.name, "Top");
    EXPECT_EQ(copy.Get<DiaryWriter>()->friendObject.Get(), &outside);
    // The partner is now the child of the copy, not that of the original.
    EXPECT_EQ(copy.Get<DiaryWriter>()->partner.Get(), copy.Child("Child")->Get<DiaryWriter>());
    EXPECT_EQ(copy.Child("Child")->Get<DiaryWriter>()->friendObject.Get(), &copy);
}

TEST(Scene, ObjectsThatNeverWokeGetNoDestroyHook)
{
    SceneObject& object = SceneObject::Create("A");
    object.SetActive(false);
    // Added to an inactive object, so it never wakes and has nothing to undo when destroyed.
    object.Add<DiaryWriter>();
    FrameLoop::Step(0.02f);
    Destroy(object);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "");
}

TEST(Scene, WorldPositionsFollowTheRotationAndScaleOfParents)
{
    SceneObject& top = SceneObject::Create("Top");
    top.position = {10, 0, 0};
    top.rotation = Quaternion::FromAngles({0, 90, 0});
    top.scale = {2, 2, 2};
    SceneObject& child = SceneObject::Create("Child", &top);
    child.position = {0, 0, 1};
    // The scale makes (0, 0, 1) into (0, 0, 2), the rotation turns that to (2, 0, 0), and the
    // parent's position adds 10, so x is 12.
    const Vector3 world = child.WorldPosition();
    EXPECT_NEAR(world.x, 12, 1e-4);
    EXPECT_NEAR(world.z, 0, 1e-4);
    child.SetWorldPosition({1, 2, 3});
    EXPECT_NEAR((child.WorldPosition() - Vector3{1, 2, 3}).Length(), 0, 1e-4);
    // With true, the object keeps its place in the world although its parent no longer moves it.
    child.SetParent(nullptr, true);
    EXPECT_NEAR((child.WorldPosition() - Vector3{1, 2, 3}).Length(), 0, 1e-4);
    // The angle must come back as 200, not as the equal -160.
    EXPECT_NEAR(Quaternion::FromAngles({20, 200, 45}).Angles().y, 200, 1e-2);
}

TEST(Scene, TheStepsOfAFrameRunInAFixedOrder)
{
    SceneObject& object = SceneObject::Create("A");
    // The first element names the type of the pair, which the braces after it rely on.
    for (auto [event, name] : {std::pair(&FrameLoop::onInput, "input "),
                               {&FrameLoop::onContacts, "contacts "},
                               {&FrameLoop::onRealTimeUpdate, "motion "},
                               {&FrameLoop::onDraw, "draw "},
                               {&FrameLoop::onFrameEnd, "end "}})
        event->Add({&object, [name = name] { diary += name; }});
    auto& writer = object.Add<DiaryWriter>();
    writer.StartCoroutine([]() -> Coroutine {
        co_await NextFrame();
        diary += "routine ";
        co_await FrameEnd();
        diary += "drawn ";
    }());
    // Due after half of the step below, so it must run in that frame.
    writer.CallLater(0.01f, [] { diary += "timer "; });
    TakeDiary();
    FrameLoop::Step(0.02f);
    // Start runs before the contacts and update after them. A coroutine that waits for FrameEnd
    // goes on after drawing, but before the handlers of onFrameEnd.
    EXPECT_EQ(TakeDiary(), "input ?start contacts ?update routine timer motion ?late draw drawn end ");
}
