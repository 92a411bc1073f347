// Random deeds inside every hook: objects are made, moved, copied, pooled, hidden and destroyed while others are
// being told. Whoever breaks a list or touches freed memory is found within minutes; tests/fuzz runs it longer.
#include "platform/box_collider.h"
#include "platform/event.h"
#include "platform/frame_loop.h"
#include "platform/log.h"
#include "platform/spawn_pool.h"
#include "platform/touch.h"
#include "platform/widgets/shown.h"
#include "platform/widgets/tween.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <random>

namespace {
std::minstd_rand dice;
int Roll(int faces)
{
    return static_cast<int>(dice() % faces);
}

void DoSomething(Behaviour* who);

class Imp : public Behaviour, public SpawnListener, public ContactListener, public DragReceiver {
    CLASS(Imp, Behaviour)
    FIELDS_OF(Super, partner)

    static constexpr int alive = 12345;
    static inline int ghosts = 0; // told after their end
    static inline int count = 0;
    Ref<Imp> partner;
    int sign = alive;

    Imp() { ++count; }
    ~Imp() override
    {
        --count;
        sign = 0;
    }
    void Act()
    {
        if (sign != alive) ++ghosts;
        DoSomething(this);
    }
    void OnWake() override { Act(); }
    void OnEnable() override { Act(); }
    void OnStart() override { Act(); }
    void OnUpdate() override
    {
        if (!isActive()) ++ghosts;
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

    static Routine Wander(Ref<Imp> self)
    {
        for (int steps = Roll(6); steps >= 0; --steps) {
            if (Roll(2))
                co_await NextFrame();
            else if (Roll(2))
                co_await FrameEnd();
            else
                co_await Seconds(0.03f);
            if (!self) co_return;
            self->Act();
        }
    }
};
DEFINE_CLASS(Imp)

std::vector<Ref<SceneObject>> known;
Event<> event;
int depth = 0;

SceneObject* Any()
{
    for (int tries = 0; tries < 5 && !known.empty(); ++tries)
        if (SceneObject* object = known[Roll(static_cast<int>(known.size()))]) return object;
    return nullptr;
}

void Remember(SceneObject& object)
{
    if (known.size() < 300)
        known.emplace_back(&object);
    else
        known[Roll(300)] = &object;
}

bool isSmall(const SceneObject& object, std::size_t limit)
{
    return object.GetAllBelow<Behaviour>(true).size() < limit;
}

void Make(SceneObject* parent)
{
    SceneObject& made = SceneObject::Create("Imp", parent);
    made.size = {100, 100};
    made.position = {static_cast<float>(Roll(300) - 150), static_cast<float>(Roll(300) - 150), 0};
    Remember(made);
    made.Add<Imp>();
    if (Roll(2)) made.Add<BoxCollider>().isTrigger = Roll(2);
}

void DoSomething(Behaviour* who)
{
    if (depth > 4) return;
    const struct Level {
        Level() { ++depth; }
        ~Level() { --depth; }
    } level;
    SceneObject *a = Any(), *b = Any();
    if (!a) return Make(nullptr);
    auto* imp = a->Get<Imp>();
    const auto& pools = SpawnPool::All();
    switch (Roll(22)) {
    case 0:
    case 1:
        if (Imp::count < 300) Make(Roll(3) ? a : nullptr);
        break;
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
        if (a->Behaviours().size() < 6 && Imp::count < 300) a->Add<Imp>().partner = b ? b->Get<Imp>() : nullptr;
        break;
    case 10:
        if (who) who->SetEnabled(Roll(2));
        break;
    case 11:
        if (imp) imp->StartRoutine(Imp::Wander(imp));
        break;
    case 12:
        if (imp) imp->CallLater(0.02f * static_cast<float>(Roll(4)), [imp] { imp->Act(); });
        break;
    case 13:
        if (imp) event.Add(Bind<&Imp::Act>(imp));
        break;
    case 14:
        if (depth < 2) event.Raise();
        if (Roll(10) == 0) event.Clear();
        break;
    case 15:
        if (Roll(9) == 0) throw std::runtime_error("a deed gone wrong");
        break;
    case 16:
        if (!pools.empty())
            if (SceneObject* clone = pools[Roll(static_cast<int>(pools.size()))]->Spawn({}, {}, Roll(2) ? a : nullptr))
                Remember(*clone);
        break;
    case 17: return SpawnPool::Despawn(*a, Roll(2));
    case 18:
        if (pools.size() < 3 && !SpawnPool::Of(*a) && isSmall(*a, 8)) SpawnPool::Create(*a, "Imps", Roll(3), 6);
        break;
    case 19:
        if (pools.size() > 1 && Roll(4) == 0) SpawnPool::Remove(*pools[0]);
        break;
    case 20:
        if (imp) TweenScale::Begin(*a, 0.02f, {1, 1, 1}).onFinished.Add(Bind<&Imp::Act>(imp));
        break;
    case 21: return DestroyLater(*a, 0.02f * static_cast<float>(Roll(4)));
    }
}
}

TEST(Fuzz, RandomDeedsInsideEveryHookBreakNothing)
{
    const char* asked = std::getenv("FUZZ_FRAMES");
    const int frames = asked ? std::atoi(asked) : 1000;
    const char* again = std::getenv("FUZZ_SEED");
    const unsigned seed = again && *again ? static_cast<unsigned>(std::atoll(again))
                          : asked         ? std::random_device()()
                                          : 1;
    std::printf("seed %u\n", seed);
    dice.seed(seed);
    const auto point = [] { return Vector2{static_cast<float>(Roll(300) - 150), static_cast<float>(Roll(300) - 150)}; };
    for (int frame = 0; frame < frames; ++frame) {
        for (int deed = 0; deed < 3; ++deed) RunSafely("Fuzz", [] { DoSomething(nullptr); });
        if (Roll(3) == 0) Touch::Press(point());
        if (Roll(3) == 0) Touch::Drag(point());
        if (Roll(3) == 0) Touch::Release(point());
        if (Roll(200) == 0) FrameLoop::TellPause(true);
        FrameLoop::Step(0.02f);
        ListShown();
        if (Log::Lines().size() > 1000) Log::Clear();
        if (Imp::count < 300) continue;
        std::vector<Ref<SceneObject>> tops;
        for (const auto& top : SceneObject::Root().Children())
            if (!top->isPermanent && Roll(2)) tops.emplace_back(top.get());
        for (const auto& top : tops)
            if (top) Destroy(*top);
    }
    EXPECT_EQ(Imp::ghosts, 0);
}
