// Measures opening and scrolling the inventory of a player with 500 items.
#include "../tests/loaded_city.h"
#include "account/account.h"
#include "benchmark.h"
#include "engine/screen.h"
#include "engine/widgets/scroll_view.h"
#include "items/item_table.h"
#include "screens/inventory/ui_inventory_equip_list.h"
#include "ui/menu.h"

namespace {
constexpr int itemCount = 500;

MenuData& InventoryMenu()
{
    return *dynamic_cast<MenuData*>(Resources::LoadAsset("Menus/Inventory"));
}

// Ends with a drawn picture, so that a measurement covers the layout and the drawing too, not only
// the call to Open().
void OpenInventory()
{
    InventoryMenu().Open();
    FrameLoop::Steps(2); // the tab starts, then its grid is laid out
    Screen::Draw();
}

void FillInventory()
{
    LoadCity(540, 960);
    const auto kinds = ItemTable::i->FindReferences([](const ItemReference& item) { return !item.model.empty(); });
    // Goes through the kinds that have a model again and again until there are 500 items.
    for (int i = 0; i < itemCount; ++i) Item::Create(kinds[i % kinds.size()]->model);
    OpenInventory(); // draws the pictures, which later openings reuse
    InventoryMenu().Close();
    FrameLoop::Step(0.02f);
}
}

BENCHMARK(InventoryOpened)
{
    FillInventory();
    // Closing and the frame after it are measured too. They are needed in each round, so that the
    // next one opens a closed menu.
    CompareWithLimit("opening the inventory with 500 items", 0.1, [] {
        OpenInventory();
        InventoryMenu().Close();
        FrameLoop::Step(0.02f);
    });
}

BENCHMARK(InventoryScrolled)
{
    FillInventory();
    OpenInventory();
    auto* list = UI::i->object().GetBelow<UIInventoryEquipTab_List>()->object().GetBelow<ScrollView>();
    float step = 60;
    CompareWithFrame("a frame while scrolling 500 items", 60, [&] {
        list->Scroll({0, step});
        // Turns round near the top and beyond 15,000.
        if (list->Offset().y < 60 || list->Offset().y > 15'000) step = -step;
        FrameLoop::Step(0.02f);
        Screen::Draw();
    });
}
