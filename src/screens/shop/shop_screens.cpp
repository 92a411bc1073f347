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

void UIShopEventWindow::OnDisableSubRoutine()
{
    std::vector<Ref<UIModule>> pages;
    const auto find = [&]<class Page>(std::type_identity<Page>) {
        if (auto* page = UI::i ? UI::i->object().GetBelow<Page>() : nullptr) pages.emplace_back(page);
    };
    find(std::type_identity<UIShopEventItemTab>());
    find(std::type_identity<UIShopEventLoginTab>());
    find(std::type_identity<UIShopEventPremiumTab>());
    find(std::type_identity<UIShopEventUnitTab>());
    CloseTabs(pages);
}
