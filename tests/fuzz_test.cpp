// Tests that random actions cause no errors. Behaviours act inside all their hooks, saved instances act inside their
// event handlers, and a player taps anywhere. Built with the sanitizers, these tests also find accesses to freed
// memory. tests/fuzz runs them for longer.
#include "account/asset.h"
#include "complaints.h"
#include "data/tables.h"
#include "engine/application.h"
#include "engine/box_collider.h"
#include "engine/event.h"
#include "engine/frame_loop.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/save_package.h"
#include "engine/screen.h"
#include "engine/spawn_pool.h"
#include "engine/widgets/button.h"
#include "engine/widgets/draw_item.h"
#include "engine/widgets/tween.h"
#include "loaded_tables.h"
#include "shop/product.h"
#include "stages/stage.h"
#include "started_game.h"
#include "ui/menu.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <random>

namespace {
// Rolls dice to choose actions, and runs them at moments when the engine is busy with something
// else. Hooks and event handlers call one of the `DoSomething` functions, whose actions set off
// further hooks, so the calls nest until `depth` stops them. Each test first calls `Begin`, which
// seeds these dice, and then checks after its frames that no hook ran wrongly, that the save
// matches the living instances, or that the log has no error. As all choices come from one
// generator, the same seed repeats the same choices.
std::minstd_rand dice; // separate from the game's random numbers
// Returns 0 to faces - 1, so Roll(2) is a coin flip and Roll(4) == 0 is true once in four times.
// The argument must be greater than 0.
int Roll(int faces)
{
    return static_cast<int>(dice() % faces);
}

void DoSomething(Behaviour* caller);

// Does something random in each of its hooks.
class Imp : public Behaviour, public SpawnListener, public ContactListener, public DragReceiver {
    CLASS(Imp, Behaviour)
    FIELDS_OF(Super, partner)

    static constexpr int alive = 12345;
    static inline int wrongCalls = 0; // calls of a deleted object's hooks, or of OnUpdate() while inactive
    // The number of Imps that exist. Actions that would create more stop at 300, or the scene
    // would grow without end.
    static inline int count = 0;
    Ref<Imp> partner;
    // Set to 0 when the object is destroyed. A hook that is called on a destroyed Imp finds
    // another value than `alive` and is counted as wrong.
    int state = alive;

    Imp() { ++count; }
    ~Imp() override
    {
        --count;
        state = 0;
    }
    // The state is checked first, since the action may destroy this very object. Nothing may use
    // the members after `DoSomething` returns.
    void Act()
    {
        if (state != alive) ++wrongCalls;
        DoSomething(this);
    }
    void OnWake() override { Act(); }
    void OnEnable() override { Act(); }
    void OnStart() override { Act(); }
    void OnUpdate() override
    {
        if (!isActive()) ++wrongCalls;
        // This hook runs in each frame, so it acts only sometimes and leaves room for the rarer
        // hooks.
        if (Roll(4) == 0) Act();
    }
    void OnLateUpdate() override
    {
        if (Roll(8) == 0) Act();
    }
    void OnDisable() override { Act(); }
    void OnDestroy() override { Act(); }
    void OnClick() override { Act(); }
    void OnPress(bool) override { Act(); }
    void OnApplicationPause(bool) override { Act(); }
    void OnSpawned() override { Act(); }
    void OnDespawned() override { Act(); }
    void OnTriggerEnter(Collider&) override { Act(); }
    void OnTriggerExit(Collider&) override { Act(); }
    void OnDragStart() override { Act(); }
    void OnDrag(Vector2) override { Act(); }
    void OnDragEnd() override { Act(); }

    // Holds a reference that turns empty when the Imp is deleted, instead of a plain `this`. It
    // waits 1 to 6 times, as the loop also runs for 0.
    static Coroutine Wander(Ref<Imp> self)
    {
        for (int steps = Roll(6); steps >= 0; --steps) {
            if (Roll(2))
                co_await NextFrame();
            else if (Roll(2))
                co_await FrameEnd();
            else
                co_await Seconds(0.03f);
            // The Imp may have been destroyed during the wait, so this has to be checked after
            // each one.
            if (!self) co_return;
            self->Act();
        }
    }
};
DEFINE_CLASS(Imp)

std::vector<Ref<SceneObject>> known;
Event<> event;
// Counts the actions that run inside each other. Behaviours and saved instances share it.
int depth = 0;

// Returns an object that still exists, or `nullptr` if a few tries found none.
SceneObject* Any()
{
    // Deleted objects keep their place in `known` as empty references, so a single try would often
    // find nothing.
    for (int tries = 0; tries < 5 && !known.empty(); ++tries)
        if (SceneObject* object = known[Roll(static_cast<int>(known.size()))]) return object;
    return nullptr;
}

void Remember(SceneObject& object)
{
    // Once there are 300 entries, a new object replaces a random one. This also clears out
    // references to deleted objects over time.
    if (known.size() < 300)
        known.emplace_back(&object);
    else
        known[Roll(300)] = &object;
}

// Limits what may be cloned or pooled. An object can be cloned into its own children, which could
// otherwise double the tree each time.
bool isSmall(const SceneObject& object, std::size_t limit)
{
    return object.GetAllBelow<Behaviour>(true).size() < limit;
}

void Make(SceneObject* parent)
{
    SceneObject& made = SceneObject::Create("Imp", parent);
    // Objects of this size, at positions from -150 to 149, cover much of the area that the test
    // touches, so presses and drags often hit one.
    made.size = {100, 100};
    made.position = {static_cast<float>(Roll(300) - 150), static_cast<float>(Roll(300) - 150), 0};
    // Remembered before the Imp is added, so that a hook which runs while it is added can already
    // choose this object.
    Remember(made);
    made.Add<Imp>();
    if (Roll(2)) made.Add<BoxCollider>().isTrigger = Roll(2);
}

void DoSomething(Behaviour* caller)
{
    // Actions cause hooks, and hooks cause actions. At most five levels may run inside each other,
    // or the stack could overflow.
    if (depth > 4) return;
    // Lowers the depth in its destructor, so the count stays right on every early return and also
    // when an action throws.
    const struct Level {
        Level() { ++depth; }
        ~Level() { --depth; }
    } level;
    // Both may be the same object, one may be a child of the other, and either may be the object
    // whose hook is running. `b` may also be missing.
    SceneObject *a = Any(), *b = Any();
    // With nothing to act on, it makes something. This is also how the very first object comes
    // into being.
    if (!a) return Make(nullptr);
    auto* imp = a->Get<Imp>();
    const auto& pools = SpawnPool::All();
    switch (Roll(22)) {
    case 0:
    case 1:
        if (Imp::count < 300) Make(Roll(3) ? a : nullptr);
        break;
    // May destroy the object whose hook is running at this moment, so callers further up must cope
    // with that.
    case 2: return Destroy(*a);
    case 3:
        if (imp) Destroy(*imp);
        break;
    case 4:
    case 5: return a->SetParent(Roll(4) ? b : nullptr, Roll(2));
    case 6:
    case 7: return a->SetActive(Roll(2));
    case 8:
        if (isSmall(*a, 30) && Imp::count < 300) Remember(Clone(*a, b));
        break;
    case 9:
        // The right side of an assignment is evaluated first, so the partner is looked up before
        // adding the Imp can run any hook.
        if (a->Behaviours().size() < 6 && Imp::count < 300) a->Add<Imp>().partner = b ? b->Get<Imp>() : nullptr;
        break;
    case 10:
        if (caller) caller->SetEnabled(Roll(2));
        break;
    case 11:
        if (imp) imp->StartCoroutine(Imp::Wander(imp));
        break;
    case 12:
        // The call keeps a plain pointer. If it still ran after the Imp was deleted, `Act` would
        // count it as wrong.
        if (imp) imp->CallLater(0.02f * static_cast<float>(Roll(4)), [imp] { imp->Act(); });
        break;
    case 13:
        if (imp) event.Add(Bind<&Imp::Act>(imp));
        break;
    case 14:
        // The guard above has already raised the depth to at least 1, so only an outermost action
        // raises the event. Its handlers act too, and would otherwise raise it again.
        if (depth < 2) event.Raise();
        // Handlers are added again and again, so the event is emptied now and then.
        if (Roll(10) == 0) event.Clear();
        break;
    case 15:
        // Throws out of whatever hook or handler is running, about once in 198 actions. The engine
        // has to continue with the others.
        if (Roll(9) == 0) throw std::runtime_error("random failure");
        break;
    case 16:
        if (!pools.empty())
            if (SceneObject* clone = pools[Roll(static_cast<int>(pools.size()))]->Spawn({}, {}, Roll(2) ? a : nullptr))
                Remember(*clone);
        break;
    case 17: return SpawnPool::Despawn(*a, Roll(2));
    case 18:
        // Allows at most three pools, and none for an object that itself came from a pool.
        if (pools.size() < 3 && !SpawnPool::Of(*a) && isSmall(*a, 8)) SpawnPool::Create(*a, "Imps", Roll(3), 6);
        break;
    case 19:
        // Removes a pool only while another remains, so the actions that spawn still find one.
        if (pools.size() > 1 && Roll(4) == 0) SpawnPool::Remove(*pools[0]);
        break;
    case 20:
        if (imp) TweenScale::Begin(*a, 0.02f, {1, 1, 1}).onFinished.Add(Bind<&Imp::Act>(imp));
        break;
    // The delay is between 0 and 0.06 seconds, so the object may go at once or some frames later.
    case 21: return DestroyLater(*a, 0.02f * static_cast<float>(Roll(4)));
    }
}
}

namespace {
class CinderTable;

class CinderReference : public InstanceReference {};

class CinderSnapshot : public InstanceSnapshot {
public:
    // The number identifies the instance, and the heat only exists to be changed, so that there is
    // something new to save.
    int number = 0, heat = 0;
    CinderSnapshot() = default;
    CinderSnapshot(const CinderReference& reference, int number) : InstanceSnapshot(reference), number(number) {}
    FIELDS(_SID, MID, number, heat, is_new, timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return std::to_string(number); }
};

// A saved instance that exists only for this test. Does something random in each frame, and whenever a Cinder is
// created or destroyed.
class Cinder : public DisposableInstance<CinderSnapshot, CinderReference, CinderTable>, public ITriggerEventListener {
public:
    using DisposableInstance::DisposableInstance;

    static void DoSomething();
    void OnCreate() override
    {
        // Every Cinder hears of each creation, each end and each frame. The condition lets 8 of 9
        // reports through, so the set of those that react keeps changing.
        for (const char* name : {"CinderCreate", "CinderDestroy", "Update", "LateUpdate"})
            Listen(name, {.condition = {this, [] { return Roll(9) > 0; }}, .confirm = {this, [] { DoSomething(); }}});
        Trigger::Register(*this);
        // Reported after registering, so the new instance can react to its own creation.
        Trigger::i->Report("CinderCreate");
    }
    // Makes others act while this instance is being disposed. They may create or dispose further
    // ones at that moment.
    void OnDispose() override { Trigger::i->Report("CinderDestroy"); }
};

// Its scheme is written in the code and has a single row, from which all instances are created.
class CinderTable : public DisposableDatabase<CinderTable, Cinder, CinderSnapshot, CinderReference> {
    CLASS(CinderTable, Database)
    SchemeList ReadRows() override { return SchemeList("CinderTable", "<Root><Item/></Root>"); }
};
DEFINE_CLASS(CinderTable)

void Cinder::DoSomething()
{
    // Goes up for each instance and is never reused, so no two of them share an SID, even after
    // one was disposed.
    static int number = 0;
    const auto& all = CinderTable::i->instanceList;
    const int count = static_cast<int>(all.size());
    // Three of four calls do nothing. As every instance hears each event, the actions would
    // otherwise multiply.
    if (depth > 4 || Roll(4)) return;
    const struct Level {
        Level() { ++depth; }
        ~Level() { --depth; }
    } level;
    // Always creates below 10 instances, sometimes from 10 to 39, and never from 40. Past this
    // point there are at least 10, so choosing one from the list can't fail.
    if (count < 10 || (count < 40 && Roll(6) == 0)) {
        CinderReference* reference = CinderTable::i->FindFirstReference();
        CreateInstance<Cinder>(reference, std::make_shared<CinderSnapshot>(*reference, ++number));
        return;
    }
    Cinder& cinder = *all[Roll(count)];
    switch (Roll(6)) {
    case 0: return cinder.Dispose();
    case 1: return Trigger::Unregister(cinder);
    case 2: return Trigger::Register(cinder);
    // Empties the list of registrations, possibly while a handler from that very list is running.
    case 3: return cinder.triggerRegistryList.clear();
    case 4: throw std::runtime_error("random failure");
    // Marks the instance after the change, so that the new heat gets into the save.
    default: ++cinder.snapshot->heat; cinder.SetDirty();
    }
}
}

// Seeds the dice. Returns how many frames to test: FUZZ_FRAMES, which tests/fuzz sets, or otherwise `frames`.
static int Begin(int frames)
{
    const char *asked = std::getenv("FUZZ_FRAMES"), *again = std::getenv("FUZZ_SEED");
    unsigned seed = 1;
    // Normal runs use the seed 1 and are the same each time. Asking for a number of frames gives a
    // random seed, unless FUZZ_SEED names one, which wins over both.
    if (asked) seed = std::random_device()();
    if (again && *again) seed = static_cast<unsigned>(std::atoll(again));
    // Printed before anything happens, so that a run that crashes can be repeated with its seed.
    std::printf("seed %u\n", seed);
    dice.seed(seed);
    return asked ? std::atoi(asked) : frames;
}

TEST(Fuzz, RandomActionsInsideEveryHookBreakNothing)
{
    const int frames = Begin(1000);
    const auto point = [] { return Vector2{static_cast<float>(Roll(300) - 150), static_cast<float>(Roll(300) - 150)}; };
    for (int frame = 0; frame < frames; ++frame) {
        // Random failures are thrown on purpose, and one that gets this far must not end the test.
        for (int i = 0; i < 3; ++i) RunSafely("Fuzz", [] { DoSomething(nullptr); });
        // Presses, drags and releases are rolled separately, so a drag may come without a press,
        // or a press without a release.
        if (Roll(3) == 0) Input::Press(point(), Roll(3));
        if (Roll(3) == 0) Input::Drag(point(), Roll(3));
        if (Roll(3) == 0) Input::Release(point(), Roll(3));
        if (Roll(100) == 0) Input::LoseAll();
        if (Roll(200) == 0) FrameLoop::ReportPause(true);
        FrameLoop::Step(0.02f);
        BuildDrawList();
        if (Log::Lines().size() > 1000) Log::Clear();
        if (Imp::count < 300) continue;
        std::vector<Ref<SceneObject>> tops;
        // Collects the objects first, because destroying one changes the list of children and may
        // delete others. That is why each reference is checked again before use.
        for (const auto& top : SceneObject::Root().Children())
            if (!top->isPermanent && Roll(2)) tops.emplace_back(top.get());
        for (const auto& top : tops)
            if (top) Destroy(*top);
    }
    EXPECT_EQ(Imp::wrongCalls, 0);
}

TEST(Fuzz, TheSaveHasExactlyTheInstancesThatExist)
{
    const int frames = Begin(1000);
    InstallTables({&CreateAsset<CinderTable>()});
    for (int frame = 0; frame < frames; ++frame) {
        RunSafely("Fuzz", &Cinder::DoSomething);
        FrameLoop::Step(0.02f);
        // Compares both directions at once. An instance that wasn't saved, a disposed one that is
        // still in the file and an outdated record all make the maps differ.
        std::map<std::string, std::string> saved, expected;
        for (const std::string& tag : SavePackage::Tags("Default/Cinder.txt"))
            saved[tag] = *SavePackage::Load("Default/Cinder.txt", tag);
        for (const Cinder* cinder : CinderTable::i->instanceList) expected[cinder->SID()] = ToRecord(*cinder->snapshot);
        saved.erase("ID"); // names the owner of the file, and isn't an instance
        // Stops at the first frame with a difference, which is closest to the action that caused
        // it.
        ASSERT_EQ(saved, expected) << "in frame " << frame;
        if (Log::Lines().size() > 1000) Log::Clear();
    }
}

TEST(Fuzz, RandomTapsCauseNoErrors)
{
    const int frames = Begin(5000);
    // Takes the seed of the game's own random numbers from the dice, so the printed seed also
    // decides these.
    Random::Seed(static_cast<unsigned>(Roll(1000000)));
    Screen::OpenHeadless();
    StartGame();
    EnterTheLobby();
    Account::i->boolData.Set(Account::KEY_BOOL_TUTORIAL_COMPLETED, true); // otherwise the back key has no effect
    // Sometimes the player can pay for everything, and some menus are already unlocked.
    if (Roll(2))
        for (Asset* asset : AssetTable::i->instanceList) asset->Add(1000000);
    for (Menu* menu : MenuTable::i->instanceList)
        if (Roll(2)) menu->Unlock();
    for (int frame = 0; frame < frames; ++frame) {
        // Covers a screen of 1080 x 1920 with its centre at 0, so x goes from -540 to 539.
        Vector2 point{static_cast<float>(Roll(1080) - 540), static_cast<float>(Roll(1920) - 960)};
        // Random points seldom hit a button, so half of the time one is chosen on purpose. If it
        // has no point to tap, the random point is kept.
        if (const auto buttons = SceneObject::Root().GetAllBelow<Button>(); !buttons.empty() && Roll(2))
            point = Input::TapPoint(buttons[Roll(static_cast<int>(buttons.size()))]->object()).value_or(point);
        const SceneObject* touched = Input::Receiver(point);
        // Skips the whole frame, including the step and the checks.
        if (touched && touched->name == "Restart") continue; // would restart the game
        // Only 8 of the 20 results do something. In the other frames, the game can go on with its
        // animations and loading.
        switch (Roll(20)) {
        case 0: Input::PressKey(Input::backKey); break;
        case 1: Input::Press(point, Roll(3)); break;
        case 2: Input::Drag(point, Roll(3)); break;
        case 3: Input::Release(point, Roll(3)); break;
        case 4: Input::Wheel(point, 1); break;
        case 5:
            // Happens about once in 1000 frames, and only from the lobby while no mask is running,
            // so most taps go to the menus.
            if (Roll(50) == 0 && Stage::currentIsLobby() && !UIMask::isRunning)
                Stage::Translate(ContextName::Scenario, StageQuality::Normal, 1 + Roll(40));
            break;
        case 6:
        case 7: Input::Tap(point); break;
        }
        FrameLoop::Step(0.02f);
        // Checked after each frame, so the message names the frame in which the first error
        // appeared.
        ASSERT_FALSE(Log::Has(LogLevel::Error, "")) << Complaints() << "in frame " << frame;
        // The countdown of a subscription is only saved once a second.
        const bool isCounting = std::ranges::any_of(ProductTable::i->instanceList, &Product::isSubscribed);
        // Looks only at every 50th frame for instances that were changed but not saved.
        if (frame % 50 == 0 && !isCounting) {
            ASSERT_EQ(Database::UnsavedInstances(), std::vector<std::string>()) << "in frame " << frame;
        }
    }
}
