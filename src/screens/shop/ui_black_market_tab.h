// The black market: some offers, each to be bought once. They change only when the player asks for others, which is
// free from time to time and costs a video in between.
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

class UIBlackMarketProduct : public Behaviour {
    CLASS(UIBlackMarketProduct, Behaviour)
    FIELDS_OF(Super, title, productPreview, productAmountLabel, star, pricePreview, soldOutUI)
    HANDLERS(OnPurchase)

    std::shared_ptr<BlackMarketProduct> product;
    Ref<Label> title;
    Ref<Sprite> productPreview;
    Ref<Label> productAmountLabel; // of an asset
    Ref<Sprite> star;              // of a hero
    AssetCounterUI pricePreview;
    Ref<SceneObject> soldOutUI; // covers the button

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

    std::vector<std::shared_ptr<BlackMarketProduct>> productList; // the same as in the rows
    std::vector<Ref<UIBlackMarketProduct>> UIList;
    Ref<Product> refreshProduct; // its free stock says when other offers are free
    Ref<Label> refreshTimer;
    Ref<Grid> grid;
    Ref<SceneObject> row; // the template of all rows
    Ref<SceneObject> freeRefreshUI, refreshUI;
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
