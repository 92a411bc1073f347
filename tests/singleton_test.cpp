// Managers and reusable scene objects: which hook comes when, and what repeated notices do.
#include "core/singleton.h"
#include "core/world_object.h"
#include "diary.h"
#include "engine/frame_loop.h"

#include <gtest/gtest.h>

namespace {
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
T& Place()
{
    return SceneObject::Create("Object").Add<T>();
}
}

TEST(Singleton, TheLastCopyIsTheOneAndEitherEndEmptiesIt)
{
    Manager& first = Place<Manager>();
    Manager& second = Place<Manager>();
    EXPECT_EQ(Manager::i, &second);
    Destroy(first.object());
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Manager::i, nullptr);
    EXPECT_EQ(TakeDiary(), "awake awake destroyed ");
}

TEST(MonoSingleton, ASecondCopyRemovesItself)
{
    Service& first = Place<Service>();
    const Ref<Service> second = &Place<Service>();
    EXPECT_EQ(Service::i, &first);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(second);
    EXPECT_EQ(Service::i, &first);
    EXPECT_EQ(TakeDiary(), "awake awake destroyed another ");

    Destroy(first.object());
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Service::i, nullptr);
    Service& third = Place<Service>();
    EXPECT_EQ(Service::i, &third);
    EXPECT_EQ(TakeDiary(), "destroyed awake ");
}

TEST(WorldObject, LivesFromSpawnToSpawn)
{
    Body& body = Place<Body>();
    EXPECT_EQ(TakeDiary(), "");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "start enable ");

    body.OnSpawned();
    body.OnSpawned();
    body.Dispose();
    body.Dispose();
    EXPECT_EQ(TakeDiary(), "spawned dispose ");
    body.object().SetActive(false);
    body.object().SetActive(true);
    EXPECT_FALSE(body.isDisposed);
    body.OnSpawned();
    EXPECT_EQ(TakeDiary(), "disable enable spawned ");

    Body& early = Place<Body>();
    early.OnSpawned();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "start enable spawned ");
}
