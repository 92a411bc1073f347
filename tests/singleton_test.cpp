// Tests the base classes of managers and of reusable scene objects: when their hooks run.
#include "core/singleton.h"
#include "core/world_object.h"
#include "diary.h"
#include "engine/frame_loop.h"

#include <gtest/gtest.h>

namespace {
// The hooks write down whether i was right when they ran: it must already point to the new copy in
// the awake hook and must already be empty in the destroy hook. A "?" in the diary means that this
// order was broken.
class Manager : public Singleton<Manager> {
    CLASS(Manager, Singleton<Manager>)
    void OnAwakeRoutine() override { diary += i == this ? "awake " : "?"; }
    void OnDestroyRoutine() override { diary += i ? "?" : "destroyed "; }
};
DEFINE_CLASS(Manager)

class Service : public MonoSingleton<Service> {
    CLASS(Service, MonoSingleton<Service>)
    void OnAwakeRoutine() override { diary += "awake "; }
    void OnStartRoutine() override {}
    // Unlike in Manager, i is still set here when the valid copy goes. The comparison shows which
    // of the copies is being destroyed.
    void OnDestroyRoutine() override { diary += i == this ? "destroyed " : "destroyed another "; }
};
DEFINE_CLASS(Service)

class Body : public WorldObject {
    CLASS(Body, WorldObject)
    void OnSpawnedRoutine() override { diary += "spawned "; }
    void OnStartRoutine() override { diary += "start "; }
    void OnEnableRoutine() override { diary += "enable "; }
    void OnDisposeRoutine() override { diary += "dispose "; }
    void OnDisableRoutine() override { diary += "disable "; }
};
DEFINE_CLASS(Body)

template <class T>
T& AddToNewObject()
{
    return SceneObject::Create("Object").Add<T>();
}
}

TEST(Singleton, PointsToTheLastCopyUntilAnyCopyIsDestroyed)
{
    Manager& first = AddToNewObject<Manager>();
    Manager& second = AddToNewObject<Manager>();
    EXPECT_EQ(Manager::i, &second);
    // The second copy is alive and i points to it, yet destroying the first one empties i.
    Destroy(first.object());
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Manager::i, nullptr);
    EXPECT_EQ(TakeDiary(), "awake awake destroyed ");
}

TEST(MonoSingleton, ASecondCopyDestroysItself)
{
    Service& first = AddToNewObject<Service>();
    // A Ref becomes empty when its object is destroyed, so it can be checked after the frame. A
    // plain reference would dangle.
    const Ref<Service> second = &AddToNewObject<Service>();
    EXPECT_EQ(Service::i, &first);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(second);
    EXPECT_EQ(Service::i, &first);
    EXPECT_EQ(TakeDiary(), "awake awake destroyed another ");

    Destroy(first.object());
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Service::i, nullptr);
    Service& third = AddToNewObject<Service>();
    EXPECT_EQ(Service::i, &third);
    EXPECT_EQ(TakeDiary(), "destroyed awake ");
}

TEST(WorldObject, RunsItsHooksOnceForEachSpawn)
{
    Body& body = AddToNewObject<Body>();
    EXPECT_EQ(TakeDiary(), "");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "start enable ");

    // Repeated calls count once: two spawns and two disposals leave one entry each.
    body.OnSpawned();
    body.OnSpawned();
    body.Dispose();
    body.Dispose();
    EXPECT_EQ(TakeDiary(), "spawned dispose ");
    // Activating the object again resets isDisposed, so the next OnSpawned() runs its hook.
    body.object().SetActive(false);
    body.object().SetActive(true);
    EXPECT_FALSE(body.isDisposed);
    body.OnSpawned();
    EXPECT_EQ(TakeDiary(), "disable enable spawned ");

    Body& early = AddToNewObject<Body>();
    // The object was spawned before its first frame, so the spawn hook waits until start and
    // enable have run.
    early.OnSpawned();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "start enable spawned ");
}
