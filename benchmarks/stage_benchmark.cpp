// Measures how fast the game plays a stage without a window. Tests and balance runs depend on that.
#include "benchmark.h"
#include "lobby.h"
#include "stages/stage.h"

namespace {
// Loads and plays a stage. Returns how many seconds that would take a player.
float PlayStage(int index)
{
    float seconds = 0;
    const auto step = [&seconds](auto condition) {
        for (; !condition(); seconds += 1 / 30.0f) FrameLoop::Step(1 / 30.0f);
    };
    const Ref<Stage> before = Stage::current();
    Stage::Translate(ContextName::Scenario, StageQuality::Normal, index);
    step([&] { return before != Stage::current() && !UIMask::isRunning; });
    step([] { return Stage::current()->isConcluded(); });
    return seconds;
}
}

BENCHMARK(StagePlayed)
{
    constexpr int stage = 10, timesFaster = 50;
    EnterTheLobby();
    const float seconds = PlayStage(stage);
    CompareWithLimit("playing a stage to its end", seconds / timesFaster, [] { PlayStage(stage); });
}
