// What a player with 500 items waits for: the stores that open, and their list that follows his finger.
#include "../tests/loaded_city.h"
#include "account/account.h"
#include "engine/screen.h"
#include "engine/widgets/scroll_view.h"
#include "items/item_table.h"
#include "measure.h"
#include "screens/inventory/ui_inventory_equip_list.h"
#include "ui/menu.h"

namespace {
constexpr int itemCount = 500;

MenuData& Stores()
{
    return *dynamic_cast<MenuData*>(Resources::LoadAsset("Menus/Inventory"));
}

void OpenStores()
{
    Stores().Open();
    FrameLoop::Steps(2); // the tab starts, then its grid is laid out
    Screen::Draw();
}

void FillStores()
{
    LoadCity(540, 960);
    const auto kinds = ItemTable::i->FindReferences([](const ItemReference& item) { return !item.model.empty(); });
    for (int i = 0; i < itemCount; ++i) Item::Create(kinds[i % kinds.size()]->model);
    OpenStores(); // the first time draws the pictures
    Stores().Close();
    FrameLoop::Step(0.02f);
}
}

MEASURE(StoresOpened)
{
    FillStores();
    CompareWithLimit("500 items listed", 0.1, [] {
        OpenStores();
        Stores().Close();
        FrameLoop::Step(0.02f);
    });
}

MEASURE(StoresScrolled)
{
    FillStores();
    OpenStores();
    auto* list = UI::i->object().GetBelow<UIInventoryEquipTab_List>()->object().GetBelow<ScrollView>();
    float way = 60;
    CompareWithFrame("a frame while 500 items are scrolled", 60, [&] {
        list->Scroll({0, way});
        if (list->Offset().y < 60 || list->Offset().y > 15'000) way = -way;
        FrameLoop::Step(0.02f);
        Screen::Draw();
    });
}
