// A tab that sells all products of one category, with a row for each. The product names the template of its row. All
// these tabs have the same class, and their templates name the category.
//
//   <UIShopCategoryTab grid="Products/Grid" setCategory="ShopGoldTab"/>
//
// While the event bus hasn't reported the outcome of a purchase, the tab ignores further ones.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "screens/parts/asset_counter_ui.h"
#include "shop/product.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

struct Storage;
class UIProductPurchaseConfirm;

// The base class of all rows. A template may leave out fields that it doesn't show.
class UIProductInstance : public UIInstance {
    CLASS(UIProductInstance, UIInstance)
    FIELDS_OF(Super, title, icon, description, firstTimeMark)

    Ref<Product> product;
    Ref<Label> title, description;
    Ref<Sprite> icon;
    Ref<SceneObject> firstTimeMark; // shown while the next purchase is the first, and gives more

    void Initialize(const std::string& productSID) override;
    // Updates the stock, the price and the timer.
    virtual void OnRefresh();

protected:
    // Asks whether the player wants to buy `count` pieces, for their price in assets or for one that is given as text.
    // If the player can't pay or has no room, says so instead.
    void Ask(const std::string& question, int count, Callback<void()> whenAgreed) const;
    UIProductPurchaseConfirm* Ask(const std::string& question, const std::string& price,
                                  Callback<void()> whenAgreed) const;
    // Buys through the row's tab, if there is one, so that two taps don't buy twice.
    void RequestPurchase(int count, bool isFree);
    // Shows the price of `count` pieces on its button, which is grey while the player can't pay, and hidden if there is
    // no price. The button's OilSign also shows how much lamp oil they bring, if the player has any oil and a lantern
    // left to light.
    void ShowPrice(const AssetCounterUI& counter, int count) const;
    // Returns the storage that needs room for the product, or `nullptr`.
    virtual const Storage* store() const { return nullptr; }

private:
    // Returns `nullptr` if the player can't pay or has no room.
    UIProductPurchaseConfirm* OpenQuestion(std::vector<AssetRequirement> fees, int count) const;
    void ShowOil(const SceneObject& button, int count) const;
};

class UIShopCategoryTab : public UIModule {
    CLASS(UIShopCategoryTab, UIModule)
    FIELDS_OF(Super, grid, setCategory)

    Ref<Grid> grid;
    ProductCategory setCategory = ProductCategory::None;
    std::vector<Ref<UIProductInstance>> list;
    bool isClicked = false; // whether the outcome of a purchase is still open

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }

    void Rebuild();
    void Refresh(); // updates all rows, and allows the next purchase
    void RequestPurchase(Product& product, int count, bool isFree);

private:
    void RefreshRows();
    bool CheckPurchasingProductCategory() const;
};
