// What the shop sells: one piece or ten, for assets, for a watched advertisement, or free from time to time. Stocks
// refill while the game is closed, too.
//
//   if (product.CheckPurchasingProductPurchasable()) product.RequestPurchase(1, false);
//
// A purchase goes over the bus: on "ProductPurchaseRequest" the asset that pays may veto it; then the product hands out
// what it sells and reports "ProductPurchaseDone". product_kinds.h has what can be sold.
#pragma once

#include "core/asset_amounts.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "events/trigger.h"
#include "shop/product_snapshot.h"
#include "units/new_mark_keeper.h"

class ProductTable;

ENUM(ProductCategory, None, ShopUnitTab, ShopItemTab, ShopGoldTab, ShopGemTab, ShopTicketTab, AlterUnitFragmentShopTab,
     Event, ShopPremiumTab, BlackMarket, ShopAdGemTab, ShopAdGoldTab, ShopAdTicketTab, ShopFreeUnitTab)
// Paid in assets, or by watching an advertisement.
ENUM(ProductStoreType, None, Ad)
ENUM(ProductOutputType, FixedAsset, LeveledAsset, UnitChest, ItemChest, AssetChest, Unit, Empty, Subscription)

class ProductReference : public InstanceReference {
public:
    // The alternative pays when the player hasn't enough of the standard one.
    struct PriceReferenceData {
        AssetRequirement standard, alternative;
    };
    struct StockReferenceData {
        int initial = 0, consume = 0, min = 0, max = 0;
        float restockCooldown = 0; // seconds; 0 for never
        int restockAmount = 0;
    };
    struct OutputReferenceData {
        ProductOutputType type = ProductOutputType::FixedAsset;
        std::string model;
        int grade = 0; // a hero's stars
        int standard = 0, firstTime = 0, bonus = 0;
        float duration = 0; // seconds that each purchase begins; days of a subscription
    };

    std::string model;
    ProductCategory category = ProductCategory::None;
    int order = 0;
    std::string prefab; // its row in the shop's lists
    IconData icon;
    TranslationData translation;
    bool initialEnability = false;
    int vip_exp = 0; // for one; ten bring as much more as they cost
    ProductStoreType store = ProductStoreType::None;
    PriceReferenceData price_base, price_01, price_10; // the price of ten is not ten times that of one
    StockReferenceData stock, freeStock;
    OutputReferenceData output;

    FIELDS(model, category, order, prefab, vip_exp)
    void SubInitializeData(const InstanceScheme& row) override;
};

class Product : public ReservedInstance<ProductSnapshot, ProductReference, ProductTable>, public ITriggerEventListener {
public:
    using Category = ProductCategory;
    using ReservedInstance::ReservedInstance;

    Category category() const { return reference->category; }
    int order() const { return reference->order; }
    const IconData& icon() const { return reference->icon; }
    const TranslationData& translation() const { return reference->translation; }
    bool isEnable() const { return snapshot->is_enable; }
    bool isSubscribed() const { return snapshot->duration_remaining > 0; }
    bool isRemote() const { return reference->store != ProductStoreType::None; } // no asset pays
    int purchaseCount() const { return snapshot->count_purchased; }

    // For one or for ten; none when there is no price, and for any other number.
    const AssetRequirement* GetCurrentPrice(int count) const;
    // How much a purchase gives now.
    int outputValue() const;
    // The VIP experience that comes with so many, when they are paid for.
    int vipExp(int count) const;

    // --- stocks. Cool times are milliseconds until the next refill.
    bool hasStock() const { return snapshot->stock_current >= reference->stock.consume; }
    // Never where the row gives nothing away.
    bool hasFreeStock() const
    {
        return reference->freeStock.consume > 0 && snapshot->free_stock_current >= reference->freeStock.consume;
    }
    void SetStock(int value);
    void SetFreeStock(int value);
    double StockCooltime() const;
    double FreeStockCooltime() const;

    // --- buying
    bool CheckPurchasingProductPurchasable(bool isFree = false) const { return isEnable() && (isFree || hasStock()); }
    // One or ten; a free purchase charges no asset. Neither stock nor enablement are tested.
    void RequestPurchase(int count, bool isFree);
    void ReportPurchaseRequest(int count, bool isFree);
    void ReportPurchaseCancel();

    // What it sells exists, and the player can hold so much more of it; otherwise he is told, and can't buy it.
    virtual bool RequireDeliverable(int /*count*/) const { return true; }

    void OnCreate() override;

protected:
    // Gives the player what he has bought.
    virtual void ReceiveProduct(int count) = 0;

private:
    bool CheckPurchasingProduct() const;
    bool CheckPurchasable() const;
    void ConsumeStock();
    void CompletePurchase();
    void UpdatePurchaseCount();
    void SetRemainingDuration();
    void UpdateRemainingDuration();
    void TryRestock();
    void TryFreeRestock();

    float durationDelta = -1; // seconds since its remaining time was last told; below 0 while it stands still
};

class ProductTable : public ReservedDatabase<ProductTable, Product, ProductSnapshot, ProductReference> {
    CLASS(ProductTable, Database)
    bool usePostprocessInstanceList() const override { return true; }
    Coroutine PostprocessInstanceList() override; // sorts them

    void RefreshNewMark() { newMark.Refresh(); }

protected:
    Product& GetInstanceToAllocate(ProductReference& reference, std::shared_ptr<ProductSnapshot> snapshot) override;

private:
    NewMarkKeeper newMark{NewMarkKey::FreeSummonAvailable, [this] {
                              return InstanceExists([](const Product& product) {
                                  return product.category() == ProductCategory::ShopFreeUnitTab &&
                                         product.hasFreeStock();
                              });
                          }};
};
