// The shop's tab of the black market. The player can buy each offer once. Offers change only when the player asks for
// new ones, which is free from time to time and costs a video in between.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "screens/parts/asset_counter_ui.h"
#include "shop/black_market_product.h"
#include "shop/product.h"
#include "ui/ui_division.h"

#include <memory>
#include <vector>

// The row of an offer: a hero, or an amount of an asset.
class UIBlackMarketProduct : public Behaviour {
    CLASS(UIBlackMarketProduct, Behaviour)
    FIELDS_OF(Super, title, productPreview, productAmountLabel, star, pricePreview, soldOutUI)
    HANDLERS(OnPurchase)

    std::shared_ptr<BlackMarketProduct> product;
    Ref<Label> title;
    Ref<Sprite> productPreview;
    Ref<Label> productAmountLabel; // empty for heroes
    Ref<Sprite> star;              // hidden for assets
    AssetCounterUI pricePreview;
    Ref<SceneObject> soldOutUI; // covers the button once the player has bought the offer

    void Initialize(std::shared_ptr<BlackMarketProduct> offer);
    void Refresh();
    void OnPurchase();

private:
    void ShowUnit();
    void ShowAsset();
    void OnRequestPurchaseConfirm();
};

class UIShopBlackMarketTab : public UIModule {
    CLASS(UIShopBlackMarketTab, UIModule)
    FIELDS_OF(Super, grid, row, refreshTimer, freeRefreshUI, refreshUI, totalProductCount)
    HANDLERS(OnClickFreeRefresh, OnClickRefresh)

    std::vector<std::shared_ptr<BlackMarketProduct>> productList; // the offers, shared with the rows
    std::vector<Ref<UIBlackMarketProduct>> UIList;
    Ref<Product> refreshProduct; // while this has free stock, getting new offers costs no video
    Ref<Label> refreshTimer;
    Ref<Grid> grid;
    Ref<SceneObject> row;                      // the template of a row
    Ref<SceneObject> freeRefreshUI, refreshUI; // buttons for new offers: free, and for a video
    int totalProductCount = 8;

    void OnStartSubRoutine() override;
    void OnClickFreeRefresh();
    void OnClickRefresh();

private:
    void Load();
    void Save();
    void RefreshOffers();
    void UpdateFreeRefresh();
};
