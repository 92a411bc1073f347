/*
 * When the window is disabled, looks for both tabs below the UI's root object, not below the
 * window, and closes them; without a UI it does nothing.
 */
#include "screens/inventory/ui_inventory_window.h"

#include "screens/inventory/ui_inventory_asset_tab.h"
#include "screens/inventory/ui_inventory_equip_tab.h"
#include "ui/ui.h"

DEFINE_CLASS(UIInventoryWindow)
DEFINE_CLASS(UIInventoryEquipSizeCounter)

void UIInventoryWindow::OnDisableSubRoutine()
{
    if (!UI::i) return;
    std::vector<Ref<UIModule>> tabs{UI::i->object().GetBelow<UIInventoryEquipTab>(),
                                    UI::i->object().GetBelow<UIInventoryAssetTab>()};
    CloseTabs(tabs);
}
