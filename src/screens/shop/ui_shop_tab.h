// A tab that sells all products of one category, with a row for each product. The tab's template sets the category, and
// each product names the template of its row.
//
//   <UIShopCategoryTab grid="Products/Grid" setCategory="ShopGoldTab"/>
//
// After a purchase request, the tab ignores further requests until the event bus has reported the outcome.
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
    // Updates everything that the row shows. Called after each purchase, and when the player's assets change.
    virtual void OnRefresh();

protected:
    // Ask the player to confirm a purchase: `count` pieces at their current price, or one piece at a price given as
    // text. If the player can't pay or has no room, these functions show what is missing instead, and return `nullptr`.
    UIProductPurchaseConfirm* Ask(const std::string& question, int count, Callback<void()> whenAgreed) const;
    UIProductPurchaseConfirm* Ask(const std::string& question, const std::string& price,
                                  Callback<void()> whenAgreed) const;
    // Requests the purchase. If the row is in a UIShopCategoryTab, the tab sends the request, so that two quick taps
    // don't buy twice.
    void RequestPurchase(int count, bool isFree);
    // Shows the price of `count` pieces in `counter`. The button around the counter is grey while the player can't pay,
    // and hidden if there is no price. If the player has VIP experience and hasn't reached the last VIP level, the
    // button also shows how much VIP experience the purchase brings.
    void ShowPrice(const AssetCounterUI& counter, int count) const;
    // Returns the storage that receives the product, or `nullptr` if the product needs no room.
    virtual const Storage* store() const { return nullptr; }

private:
    // Opens the question. If the player can't pay or has no room, shows what is missing and returns `nullptr`.
    UIProductPurchaseConfirm* OpenQuestion(std::vector<AssetRequirement> fees, int count) const;
    void ShowOil(const SceneObject& button, int count) const;
};

class UIShopCategoryTab : public UIModule {
    CLASS(UIShopCategoryTab, UIModule)
    FIELDS_OF(Super, grid, setCategory)

    Ref<Grid> grid;
    ProductCategory setCategory = ProductCategory::None;
    std::vector<Ref<UIProductInstance>> list;
    bool isClicked = false; // true from a purchase request until its outcome is known

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { Refresh(); }

    void Rebuild();
    void Refresh(); // updates all rows, and allows the next purchase
    void RequestPurchase(Product& product, int count, bool isFree);

private:
    void RefreshRows();
    bool CheckPurchasingProductCategory() const;
};
