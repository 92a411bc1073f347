// What frames cost while a window lies over the lobby, where no graphics card helps.
#include "items/item_table.h"
#include "lobby.h"
#include "measure.h"
#include "platform/resources.h"
#include "platform/screen.h"
#include "ui/menu_data.h"

namespace {
void MeasureOpen(const std::string& name, const std::string& menu)
{
    constexpr int frames = 20;
    const auto play = [] {
        for (int i = 0; i < frames; ++i) {
            FrameLoop::Step(0.02f);
            Screen::Draw();
        }
    };
    dynamic_cast<MenuData*>(Resources::FindAsset(menu))->Open();
    play(); // until it has opened
    CompareWithLimit("20 frames of " + name, frames * 0.003, play);
}
}

MEASURE(MapShown)
{
    Screen::OpenHeadless(540, 960);
    EnterTheLobby();
    MeasureOpen("the map", "Menus/Map");
}

MEASURE(ItemsShown)
{
    Screen::OpenHeadless(540, 960);
    EnterTheLobby();
    const auto kinds = ItemTable::i->FindReferences([](const ItemReference& item) { return !item.model.empty(); });
    for (std::size_t i = 0; i < 40; ++i) Item::Create(kinds[i % kinds.size()]->model);
    MeasureOpen("a window full of items", "Menus/Inventory");
}
