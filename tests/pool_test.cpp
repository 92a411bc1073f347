// Tests that pools create and reuse clones, and that particles return to their pool after their lifetime.
#include "common/hud_settings.h"
#include "common/object_pool.h"
#include "common/particle.h"
#include "core/battle_camera.h"
#include "diary.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/scenes.h"
#include "files.h"
#include "managers.h"

#include <gtest/gtest.h>

namespace {
// Writes to the diary which of its hooks are called.
class Loot : public PoolObject {
    CLASS(Loot, PoolObject)
    void OnStartRoutine() override { diary += "start "; }
    // The question mark reveals a hook that is called before the object is active.
    void OnEnableRoutine() override { diary += object().isActive() ? "enable " : "?"; }
    void OnReady() override { diary += "ready "; }
    void OnDisposeRoutine() override { diary += "dispose "; }
    void OnDisableRoutine() override
    {
        diary += "disable ";
        Dispose(); // does nothing if the object is already being disposed
    }
};
DEFINE_CLASS(Loot)

// Returns to its pool after one second, and counts its frames until then.
class Shot : public Behaviour, public SpawnListener {
    CLASS(Shot, Behaviour)
    static inline bool hasTarget = true;
    // Is not reset for a new use, so it adds up the frames of all uses of a clone.
    int frames = 0;
    static Coroutine Fly(Shot* shot)
    {
        // Counts once at the start and once in each later frame, so 40 frames make 41.
        for (;; co_await NextFrame()) ++shot->frames;
    }
    void OnSpawned() override
    {
        // Returns the clone while Spawn() is still running, before a coroutine or timer starts.
        if (!hasTarget) return SpawnPool::Despawn(object());
        StartCoroutine(Fly(this));
        CallLater(1, [this] { SpawnPool::Despawn(object()); });
    }
};
DEFINE_CLASS(Shot)

struct Pools : testing::Test {
    void SetUp() override { AddManagers(); }

    // Creates a template. Like those from resources/, it is inactive.
    template <class T>
    static T& Prefab(std::string_view name)
    {
        SceneObject& prefab = SceneObject::Create(std::string(name));
        // The object is inactive before the component is added, so making a template writes
        // nothing to the diary.
        prefab.SetActive(false);
        return prefab.Add<T>();
    }
};
}

TEST_F(Pools, ClonesAreReusedAndLimitedInNumber)
{
    // Prepares one clone and allows two at most.
    ObjectPool::CreatePoolItem(Prefab<Loot>("Gold").object(), 1, 2, "Loots");
    EXPECT_EQ(ObjectPool::GetDisabledCloneCount("Gold"), 1);
    // Preparing a clone must not call its hooks. They belong to its first use.
    EXPECT_EQ(TakeDiary(), "");

    SceneObject* gold = ObjectPool::Spawn("Gold", {1, 2, 3}, Quaternion());
    EXPECT_EQ(gold->WorldPosition(), (Vector3{1, 2, 3}));
    EXPECT_EQ(ObjectPool::GetPrefabNameFromClone(*gold), "Gold");
    // All three hooks run inside Spawn(), so the caller gets a clone that is ready. The next frame
    // must not call them again.
    EXPECT_EQ(TakeDiary(), "start enable ready ");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "");

    gold->Get<Loot>()->Dispose();
    // Disposing also disables the clone, and Loot then calls Dispose() again. That nested call
    // must not add a second "dispose".
    EXPECT_EQ(TakeDiary(), "dispose disable ");
    // A clone that already waits in the pool must not return a second time.
    gold->Get<Loot>()->Dispose();
    EXPECT_EQ(TakeDiary(), "");

    // Reuses the clone. From its second use on, OnEnableRoutine() runs twice.
    SceneObject& chest = SceneObject::Create("Chest");
    chest.position = {5, 0, 0};
    chest.rotation = Quaternion::FromAngles({0, 90, 0});
    EXPECT_EQ(ObjectPool::Spawn("Gold", &chest), gold);
    EXPECT_EQ(gold->Parent(), &chest);
    EXPECT_EQ(gold->WorldPosition(), (Vector3{5, 0, 0}));
    // The clone also takes the rotation of its parent: 90 degrees around the y axis turn forward
    // from z to x.
    EXPECT_NEAR(gold->Forward().x, 1, 1e-4f);
    EXPECT_EQ(TakeDiary(), "enable enable ready ");

    // The limit is two clones. One that is destroyed with its parent no longer counts.
    EXPECT_TRUE(ObjectPool::Spawn("Gold", nullptr));
    // One clone is below the chest and one stands alone, so the limit of two is reached. "Gem"
    // fails for another reason: it has no pool.
    EXPECT_FALSE(ObjectPool::Spawn("Gold", nullptr));
    EXPECT_FALSE(ObjectPool::Spawn("Gem", nullptr));
    Destroy(chest);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(ObjectPool::GetActiveCloneCount(), 1);
    // The clone below the chest was destroyed with it and did not return to the pool.
    EXPECT_EQ(ObjectPool::GetDisabledCloneCount("Gold"), 0);
    SceneObject& destroyed = SceneObject::Create("Destroyed");
    Destroy(destroyed);
    // A destroyed parent must be refused without using up the free place, which the next call then
    // takes.
    EXPECT_FALSE(ObjectPool::Spawn("Gold", &destroyed));
    EXPECT_TRUE(ObjectPool::Spawn("Gold", nullptr));

    FrameLoop::StartCoroutine(ObjectPool::DespawnAllClonesInCategoryRoutine("Loots"));
    EXPECT_EQ(ObjectPool::GetActiveCloneCount(), 0);
    // The clone that was left and the one created after it both wait again.
    EXPECT_EQ(ObjectPool::GetDisabledCloneCount("Gold"), 2);
}

TEST_F(Pools, TimersAndCoroutinesOfACloneEndWhenItReturns)
{
    // With a limit of one, the second Spawn() can only succeed by reusing the same clone.
    ObjectPool::CreatePoolItem(Prefab<Shot>("Arrow").object(), 1, 1, "Projectiles");
    ObjectPool::CreatePoolItem(Prefab<Shot>("Flame").object(), 1, 1, "Particles");
    SceneObject* arrow = ObjectPool::Spawn("Arrow", nullptr);
    SceneObject* flame = ObjectPool::Spawn("Flame", arrow);
    FrameLoop::Steps(40);
    ObjectPool::Despawn(*arrow); // after 0.8 seconds, before its timer ends
    EXPECT_EQ(ObjectPool::Spawn("Arrow", nullptr), arrow);
    // Ends 1.6 seconds after the first use began and 0.8 after the second. A timer left from the
    // first use would have fired at 1 second, while that of the second is not due before 1.8.
    FrameLoop::Steps(40);
    EXPECT_TRUE(arrow->isActive()) << "the timer of its first use must not end its second use";
    // Each of the two uses counts 41 frames. A coroutine left over from the first use would add
    // about 40 more.
    EXPECT_EQ(arrow->Get<Shot>()->frames, 82) << "only one coroutine must run at a time";
    // The flame's own second ends 0.2 seconds into the last wait.
    EXPECT_EQ(ObjectPool::GetActiveCloneCount("Flame"), 0) << "a clone below the arrow must return after its own time";
    EXPECT_FALSE(flame->isActive());
}

TEST_F(Pools, AnObjectThatIsHiddenBeforeItsStartIsDisposed)
{
    SceneObject& gold = SceneObject::Create("Gold");
    gold.Add<Loot>();
    gold.SetActive(false);
    // The object is hidden in the frame of its creation, so "start" and "enable" are missing. Here
    // disabling comes first and Loot's own Dispose() follows, the reverse of the order when a
    // clone is disposed.
    EXPECT_EQ(TakeDiary(), "disable dispose ");
}

TEST_F(Pools, SpawnReturnsNothingIfTheCloneReturnsToThePoolImmediately)
{
    ObjectPool::CreatePoolItem(Prefab<Shot>("Arrow").object(), 1, 1, "Projectiles");
    // The flag is static and shared by all shots, so it must be set back for later spawns and
    // tests.
    Shot::hasTarget = false;
    EXPECT_EQ(ObjectPool::Spawn("Arrow", nullptr), nullptr);
    Shot::hasTarget = true;
    // Succeeds despite the limit of one only if the first clone really is back in the pool.
    EXPECT_TRUE(ObjectPool::Spawn("Arrow", nullptr));
}

TEST_F(Pools, RegisteringATemplateAgainEnlargesItsPool)
{
    ObjectPool::CreatePoolItem(Prefab<Loot>("Gold").object(), 3, 999, "Loots");
    ObjectPool::CreatePoolItem(Prefab<Loot>("Gold").object(), 10, 999, "Gizmos");
    ASSERT_EQ(ObjectPool::GetPrefabCount(), 1);
    const SpawnPool& pool = *SpawnPool::Find("Gold");
    // The numbers of both calls are added: 3 + 10 clones and 999 + 999 as the limit. The category
    // stays that of the first call.
    EXPECT_EQ(pool.preloadCount, 13);
    EXPECT_EQ(pool.limit, 1998);
    EXPECT_EQ(pool.category, "Loots");
    EXPECT_EQ(pool.WaitingCount(), 3); // more are only created when they are needed
}

TEST_F(Pools, PoolsStayWhenTheSceneChanges)
{
    const Loot& prefab = Prefab<Loot>("Gold");
    prefab.object().isPermanent = true;
    ObjectPool::CreatePoolItem(prefab.object(), 2, 999, "Loots");
    Scenes::Load("Start");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(ObjectPool::GetDisabledCloneCount("Gold"), 2);
    // Spawning shows that the pool still works after the change and does not merely keep its
    // count.
    EXPECT_TRUE(ObjectPool::Spawn("Gold", nullptr));
}

TEST_F(Pools, DestroyingAllPoolsDestroysTheirClones)
{
    ObjectPool::CreatePoolItem(Prefab<Loot>("Gold").object(), 2, 999, "Loots");
    ObjectPool::CreatePoolItem(Prefab<Loot>("Gem").object(), 2, 999, "Loots");
    // A Ref becomes empty when its object is destroyed, so it can be checked after the pools are
    // gone.
    const Ref<SceneObject> gold = ObjectPool::Spawn("Gold", nullptr);
    // The jobs run in this order: clones in use first return to their pools, then the pools are
    // destroyed with all that they hold.
    Job::i->Enqueue(ObjectPool::DespawnAllClonesRoutine());
    Job::i->Enqueue(ObjectPool::DestroyAllPoolItemRoutine());
    Job::i->Run("");
    EXPECT_TRUE(ObjectPool::isEmpty());
    // The pools are gone at once, but their clones are only checked after a frame.
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(gold);
    EXPECT_FALSE(ObjectPool::Spawn("Gold", nullptr));
}

TEST_F(Pools, RemovingAPoolDestroysItsClonesInUse)
{
    SpawnPool& pool = SpawnPool::Create(Prefab<Shot>("Arrow").object(), "Projectiles", 1, 9);
    // Only one clone is prepared, so the second has to be created on demand. Both are in use when
    // the pool is removed.
    const Ref<SceneObject> first = pool.Spawn({}, {}, nullptr), second = pool.Spawn({}, {}, nullptr);
    ASSERT_TRUE(first && second);
    // The reference to the pool must not be used after this.
    SpawnPool::Remove(pool);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(first);
    EXPECT_FALSE(second);
    EXPECT_FALSE(SpawnPool::Find("Arrow"));
}

TEST_F(Pools, RegisteringTemplatesSkipsAndLogsMissingOnes)
{
    // Only these three templates exist. All others that the jobs ask for must be logged and
    // skipped without stopping the queue.
    for (const std::string path :
         {"Gizmos/SelectionGizmo_Bot_Elite", "Gizmos/SelectionGizmo_Bot_Boss", "Particles/Burning"})
        WriteResource("World/" + path + ".xml", "<Object/>");
    HudSettings::i = &CreateAsset<HudSettings>();
    // "Burning" appears three times, among empty names and "None", which stand for no particle.
    HudSettings::i->stateParticle = {{"Muzzle", "None", "Burning", "", "Burning"}, {"", "Burning", "", "", ""}};

    Job::i->Enqueue(ObjectPool::RegisterSelectionGizmos());
    Job::i->Enqueue(ObjectPool::RegisterLootParticles());
    Job::i->Enqueue(ObjectPool::RegisterStateParticles());
    Job::i->Run("");
    // Gives the jobs up to 40 frames to finish. The checks below make sense only once all three
    // are done.
    FrameLoop::Steps(40);
    ASSERT_TRUE(Job::i->isComplete);
    for (const char* missing :
         {"Gizmos Not Found: Gizmos/SelectionGizmo_Bot_Champion", "Gizmos Not Found: Gizmos/SelectionGizmo_Player_None",
          "Loots Not Found: Loots/Loot_Gold", "Loots Not Found: Loots/Loot_Gem",
          "Loots Not Found: Loots/Loot_Chest_Normal", "Loots Not Found: Loots/Loot_Chest_Magic",
          "Loots Not Found: Loots/Loot_Chest_Rare", "Loots Not Found: Loots/Loot_Chest_Epic",
          "Loots Not Found: Loots/Loot_Chest_Legendary"})
        EXPECT_TRUE(Log::Has(LogLevel::Error, missing)) << missing;
    // Two gizmos and "Burning" make three pools: naming a particle repeatedly must not create
    // another pool.
    EXPECT_EQ(ObjectPool::GetPrefabCount(), 3);
    EXPECT_EQ(ObjectPool::GetDisabledCloneCount("SelectionGizmo_Bot_Boss"), 50);
    EXPECT_EQ(ObjectPool::GetDisabledCloneCount("Burning"), 150);

    // Returns the name under which clones can be spawned, or an empty string if there is no
    // template to register.
    EXPECT_EQ(ObjectPool::RegisterPoolObject("Particles/Burning", 1, "Particles"), "Burning");
    EXPECT_EQ(ObjectPool::RegisterPoolObject("Particles/Frozen", 1, "Particles"), "");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Particles Not Found: Particles/Frozen"));
    EXPECT_EQ(ObjectPool::RegisterPoolObject("None", 1, "Particles"), "");
}

TEST_F(Pools, ParticlesReturnAfterTheirLifetimeInBattleTime)
{
    for (const bool hasSound : {true, false}) {
        Particle& prefab = Prefab<Particle>(hasSound ? "Loud" : "Silent");
        if (hasSound) prefab.object().Add<EnableSound>();
        ObjectPool::CreatePoolItem(prefab.object(), 1, 999, "Particles");
        // The second use gets the same clone again, whose lifetime and sound must start anew.
        for (int use = 0; use < 2; ++use) {
            const SceneObject* particle = ObjectPool::Spawn(prefab.object(), nullptr);
            const auto* sound = particle->Get<EnableSound>();
            EXPECT_TRUE(!sound || sound->isEnabled()) << use;
            CLOCK::i->globalClock->paused = true;
            // These 2.25 seconds pass while the battle clock is paused, so they must not shorten
            // the particle's life.
            FrameLoop::Steps(9, 0.25f);
            CLOCK::i->globalClock->paused = false;
            // Brings the battle time to 1 second, when the particle must still show. The next
            // frame makes it 1.25 and must end it.
            FrameLoop::Steps(4, 0.25f);
            EXPECT_TRUE(particle->isActive());
            FrameLoop::Step(0.25f);
            EXPECT_FALSE(particle->isActive());
        }
    }

    Particle& endless = Prefab<Particle>("Endless");
    // A lifetime of 0 means that the particle never returns by itself, here not even after 100
    // seconds.
    endless.lifetime = 0;
    ObjectPool::CreatePoolItem(endless.object(), 0, 999, "Particles");
    const SceneObject* particle = ObjectPool::Spawn("Endless", nullptr);
    FrameLoop::Steps(100, 1);
    EXPECT_TRUE(particle->isActive());
}

TEST_F(Pools, ParticlesRequestShakesAndFlashesOfTheScreen)
{
    struct Listener : Object, ITriggerEventListener {
        Listener()
        {
            // Each callback keeps its own copy of the pointer to the event's name, so it can still
            // write the name after the loop has ended.
            for (const char* eventName : {"RequestStartCamShake", "RequestStartFlash", "RequestStopCamShake"})
                Listen(eventName, {.confirm = {this, [eventName] { diary += std::string(eventName) + " "; }}});
            Trigger::Register(*this);
        }
    } listener;
    Particle& prefab = Prefab<Particle>("Meteor");
    prefab.isShakeEffectParticle = prefab.isFlashEffectParticle = true;
    ObjectPool::CreatePoolItem(prefab.object(), 1, 999, "Particles");
    const SceneObject* particle = ObjectPool::Spawn("Meteor", nullptr);
    // Both requests are made inside Spawn(), without waiting for a frame.
    EXPECT_EQ(TakeDiary(), "RequestStartCamShake RequestStartFlash ");
    particle->Get<Particle>()->Dispose();
    EXPECT_EQ(TakeDiary(), "RequestStopCamShake ");
}

TEST_F(Pools, ParticlesCanMoveToTheMiddleOfTheScreenAndSlowTheBattle)
{
    SceneObject& camera = SceneObject::Create("Camera");
    camera.position = {2, 0, 0};
    BattleCamera::i = &camera.Add<Camera>();
    Particle& prefab = Prefab<Particle>("Meteor");
    prefab.flipOverCamera = prefab.isSlowEffectParticle = true;
    ObjectPool::CreatePoolItem(prefab.object(), 1, 999, "Particles");
    // The second use shows that the changes do not build up on a reused clone: mirroring it again
    // must give -1, not 1.
    for (int use = 0; use < 2; ++use) {
        SceneObject* particle = ObjectPool::Spawn("Meteor", {7, 1, 0}, Quaternion());
        // Only x is taken from the camera: 7 becomes 2, while the height of 1 stays.
        EXPECT_EQ(particle->WorldPosition(), (Vector3{2, 1, 0}));
        EXPECT_EQ(particle->scale.x, -1);
        EXPECT_EQ(CLOCK::i->slowEffectAgentCount.value(), 1);
        particle->Get<Particle>()->Dispose();
        // Each particle that slows the battle must take back its own count when it is disposed, or
        // the battle would stay slow.
        EXPECT_EQ(CLOCK::i->slowEffectAgentCount.value(), 0);
    }
}
