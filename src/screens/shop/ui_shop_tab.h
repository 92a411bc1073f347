// A page that sells the products of one category: a row for each, made from the template that the product names. Every
// such page is the same class; its template says what it sells.
//
//   <UIShopCategoryTab grid="Products/Grid" setCategory="ShopGoldTab"/>
//
// Of the taps on one page only the first counts, until the bus has told how the purchase went.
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

// A row, the base of all kinds. What its template leaves out isn't shown.
class UIProductInstance : public UIInstance {
    CLASS(UIProductInstance, UIInstance)
    FIELDS_OF(Super, title, icon, description, firstTimeMark)

    Ref<Product> product;
    Ref<Label> title, description;
    Ref<Sprite> icon;
    Ref<SceneObject> firstTimeMark; // the first purchase gives more

    void Initialize(const std::string& productSID) override;
    // Shows stock, price and time as they are now.
    virtual void OnRefresh();

protected:
    // Asks whether the player wants so many, at their price or at one in words, once he can pay it and has room.
    void Ask(const std::string& question, int count, Callback<void()> whenAgreed) const;
    UIProductPurchaseConfirm* Ask(const std::string& question, const std::string& price,
                                  Callback<void()> whenAgreed) const;
    // Through the page that the row is on, or without one at once.
    void RequestPurchase(int count, bool isFree);
    // What so many cost, on a button that is grey while the player can't pay it; hidden without a price. The button's
    // OilSign says how much lamp oil comes with them, to whoever knows Lantern Street and hasn't lit all of it.
    void ShowPrice(const AssetCounterUI& counter, int count) const;
    virtual const Storage* store() const { return nullptr; } // where what he buys needs a place

private:
    // None when something stands in the way.
    UIProductPurchaseConfirm* OpenQuestion(std::vector<AssetRequirement> fees, int count) const;
    void ShowOil(const SceneObject& button, int count) const;
};

class UIShopCategoryTab : public UIModule {
    CLASS(UIShopCategoryTab, UIModule)
    FIELDS_OF(Super, grid, setCategory)

    Ref<Grid> grid;
    ProductCategory setCategory = ProductCategory::None;
    std::vector<Ref<UIProductInstance>> list;
    bool isClicked = false; // a purchase is on its way

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }

    void Rebuild();
    void Refresh(); // all rows, and the next purchase may come
    void RequestPurchase(Product& product, int count, bool isFree);

private:
    void RefreshRows();
    bool CheckPurchasingProductCategory() const;
};
