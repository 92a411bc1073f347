// The tab of the altar where the player gets heroes for their fragments.
#pragma once

#include "core/unit_enums.h"
#include "screens/altar/hero_preview.h"
#include "screens/parts/icon_list.h"
#include "screens/parts/ui_icon.h"
#include "ui/widgets/filter.h"

class Product;
class UIAlterUnitFragmentShopTab;
class UnitReference;

// The icon of a hero in this tab, with the number of fragments that the player has and needs.
class UIHeroProductIcon : public UIIcon {
    CLASS(UIHeroProductIcon, UIIcon)
    FIELDS_OF(Super, counter)
    using Thing = Product;

    Ref<Product> product;
    Ref<Label> counter;

    Product* thing() const { return product; }
    void Initialize(const std::string& SID) override;
    void Refresh();

    static UnitReference* HeroOf(const Product& product);
    // Shows the number of fragments on a label, such as "12/20". Returns whether the player has enough.
    static bool ShowPrice(const Product& product, Label* counter);
};

class UIAlterUnitFragmentShopTab_List_ProductIcon : public ListEntry<UIHeroProductIcon, UIAlterUnitFragmentShopTab> {
    CLASS(UIAlterUnitFragmentShopTab_List_ProductIcon, Behaviour)

    void Refresh() override;
    void OnClick() override;
};

class UIAlterUnitFragmentShopTab : public UIModule {
    CLASS(UIAlterUnitFragmentShopTab, UIModule)
    FIELDS_OF(Super, preview, slot, slotFrame, slotCounter, purchaseButton, productFilter, productSortButtonLabel,
              productIconGrid)
    HANDLERS(ShowFilteredProducts, OnClick_ProductSortButton, OnClick_PurchaseButton, OnClick_CancelButton)

    Ref<HeroPreview> preview;
    // `slot` shows the price of the selected hero. It contains `slotFrame`, with the icon of the hero's fragments, and
    // `slotCounter`.
    Ref<SceneObject> slot, slotFrame;
    Ref<Label> slotCounter;
    Ref<Button> purchaseButton;
    Ref<Filter> productFilter;
    Ref<Label> productSortButtonLabel;
    Ref<Grid> productIconGrid;

    Ref<Product> selectedProduct;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

    // --- handlers for taps
    void OnClick_ProductIcon(Product& product);
    void OnClick_ProductSortButton();
    void OnClick_PurchaseButton();
    void OnClick_CancelButton();

private:
    void Select(Product* product);
    void SortProducts();
    void ShowFilteredProducts();

    UnitFragmentSortMethod productSortMethod = UnitFragmentSortMethod::Default;
    IconList<UIAlterUnitFragmentShopTab_List_ProductIcon> products;
};
