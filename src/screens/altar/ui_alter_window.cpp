/*
 * Disposes of the three tabs by class name when the window is disabled, since they are separate
 * menus and wouldn't close with it.
 */
#include "screens/altar/ui_alter_window.h"

#include "screens/altar/ui_alter_craft_tab.h"
#include "screens/altar/ui_alter_salvage_tab.h"
#include "screens/altar/ui_alter_unit_fragment_shop_tab.h"
#include "ui/ui.h"

DEFINE_CLASS(UIAlterWindow)

void UIAlterWindow::OnDisableSubRoutine()
{
    for (const char* tab :
         {UIAlterCraftTab::className, UIAlterSalvageTab::className, UIAlterUnitFragmentShopTab::className})
        UI::DisposeUI(tab);
}
