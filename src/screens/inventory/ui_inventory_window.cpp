#include "screens/inventory/ui_inventory_window.h"

#include "account/account.h"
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

std::vector<std::string> UIInventoryEquipSizeCounter::refreshEventName() const
{
    return {"ItemCreateDone", "ItemDestroyDone", "AccountInventoryLevelUpDone", "AccountBonusInventorySizeChange"};
}

std::string UIInventoryEquipSizeCounter::labelText() const
{
    return Account::i->inventorySizeCounterLable();
}

bool UIInventoryEquipSizeCounter::canLevelUp() const
{
    return !Storage::inventory.isMax();
}

bool UIInventoryEquipSizeCounter::isExceeded() const
{
    return Account::i->inventorySize() >= Account::i->inventorySizeLimit();
}

void UIInventoryEquipSizeCounter::RequestLevelUp()
{
    Account::i->RequestInventoryLevelUp();
}
