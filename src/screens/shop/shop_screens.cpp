/*
 * Defines the shop's plain screens, and closes the four event tabs when the event window is
 * disabled.
 */
#include "screens/shop/shop_screens.h"

#include "ui/ui.h"

DEFINE_CLASS(UIShopWindow)
DEFINE_CLASS(UIShopAssetTab)
DEFINE_CLASS(UIShopSummonTab)
DEFINE_CLASS(UIShopEventItemTab)
DEFINE_CLASS(UIShopEventLoginTab)
DEFINE_CLASS(UIShopEventPremiumTab)
DEFINE_CLASS(UIShopEventUnitTab)
DEFINE_CLASS(UIShopEventWindow)

template <class Page>
static Ref<UIModule> FindOpen()
{
    // Gives null while there is no UI, so the list for CloseTabs can hold empty entries.
    return UI::i ? UI::i->object().GetBelow<Page>() : nullptr;
}

void UIShopEventWindow::OnDisableSubRoutine()
{
    std::vector<Ref<UIModule>> pages{FindOpen<UIShopEventItemTab>(), FindOpen<UIShopEventLoginTab>(),
                                     FindOpen<UIShopEventPremiumTab>(), FindOpen<UIShopEventUnitTab>()};
    CloseTabs(pages);
}
