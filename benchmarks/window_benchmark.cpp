// Measures frames with a window above the lobby, and frames of battles, without a graphics card.
#include "benchmark.h"
#include "fighters.h"
#include "items/item_table.h"
#include "lobby.h"
#include "pictures.h"
#include "screens/battle/ui_victory_notice.h"
#include "stages/stage.h"
#include "ui/menu.h"

namespace {
void MeasureFrames(const std::string& name, double maxSeconds)
{
    constexpr int frames = 20;
    DrawFrames(frames); // until the window has opened
    CompareWithLimit("20 frames of " + name, frames * maxSeconds, [] { DrawFrames(frames); });
}

void MeasureOpen(const std::string& name, const std::string& menu)
{
    MenuTable::FindMenu(menu)->Open(false);
    MeasureFrames(name, 0.003);
}
}

BENCHMARK(BossReportShown)
{
    Screen::OpenHeadless(540, 960);
    EnterTheLobby();
    Stage::Translate(ContextName::Scenario, StageQuality::Normal, 20);
    StepUntil([] { return !Stage::currentIsLobby() && !UIMask::isRunning; });
    Stage::current()->SetConcluded();
    UIBattleReport::Open<UIVictoryNotice>(*Stage::current(), "");
    FrameLoop::Steps(50);
    for (const auto& [width, maxSeconds] : {std::pair{540, 0.015}, {1080, 0.05}}) {
        Screen::OpenHeadless(width, width * 16 / 9);
        MeasureFrames("a victory report, " + std::to_string(width) + " wide", maxSeconds);
    }
}

// Measures frames of a night and of a siege with the same number of units. Both have the same limit, although a siege
// also draws a nest, which has more parts than other units.
BENCHMARK(BattlesShown)
{
    static constexpr std::size_t units = 30;
    Screen::OpenHeadless(540, 960);
    EnterTheLobby();
    for (const ContextName mode : {ContextName::Scenario, ContextName::DungeonNormal}) {
        const Ref<Stage> before = Stage::current();
        Stage::Translate(mode, StageQuality::Normal, 1);
        StepUntil([&] { return before != Stage::current() && !UIMask::isRunning; });
        FrameLoop::Steps(50, 0.02f);
        for (int i = 0; Unit::activeList.size() < units; ++i)
            AddFighter(i, {static_cast<float>(i % 6) - 2.5f, 0, static_cast<float>(i / 6) - 2.5f});
        for (Unit* unit : Unit::activeList) unit->health->current = unit->health->max = 1e9f;
        MeasureFrames(mode == ContextName::Scenario ? "a night with 30 units" : "a siege with 30 units", 0.005);
    }
}

BENCHMARK(MapShown)
{
    Screen::OpenHeadless(540, 960);
    EnterTheLobby();
    MeasureOpen("the map", "Map");
}

BENCHMARK(ItemsShown)
{
    Screen::OpenHeadless(540, 960);
    EnterTheLobby();
    const auto kinds = ItemTable::i->FindReferences([](const ItemReference& item) { return !item.model.empty(); });
    for (std::size_t i = 0; i < 40; ++i) Item::Create(kinds[i % kinds.size()]->model);
    MeasureOpen("a window full of items", "Inventory");
}
