// How fast a stage plays itself without a window. Tests and the campaign's balance live on that.
#include "lobby.h"
#include "measure.h"
#include "stages/stage.h"

namespace {
// With loading and all. Answers how many seconds a player would have waited and watched.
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

MEASURE(StagePlayed)
{
    constexpr int stage = 10, timesFaster = 50;
    EnterTheLobby();
    const float seconds = PlayStage(stage);
    CompareWithLimit("a stage played to its end", seconds / timesFaster, [] { PlayStage(stage); });
}
