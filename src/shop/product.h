// What the shop sells. The player buys one piece or ten, and pays with assets or by watching a video; some products are
// also free from time to time. Stocks refill even while the game is closed.
//
//   if (product.CheckPurchasingProductPurchasable()) product.RequestPurchase(1, false);
//
// A purchase is a request on the event bus, "ProductPurchaseRequest". The asset of the price listens to it, too: it
// refuses if the player has too little, and otherwise takes the price (account/asset_fees.h). Then the product delivers
// what it sells, and reports "ProductPurchaseDone". The subclasses in product_kinds.h say what a product delivers.
#pragma once

#include "core/asset_amounts.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "events/trigger.h"
#include "shop/product_snapshot.h"
#include "units/new_mark_keeper.h"

#include <cstdint>

class ProductTable;

ENUM(ProductCategory, None, ShopUnitTab, ShopItemTab, ShopGoldTab, ShopGemTab, ShopTicketTab, AlterUnitFragmentShopTab,
     Event, ShopPremiumTab, BlackMarket, ShopAdGemTab, ShopAdGoldTab, ShopAdTicketTab, ShopFreeUnitTab)
// How the player pays: in assets, or by watching a video.
ENUM(ProductStoreType, None, Ad)
ENUM(ProductOutputType, FixedAsset, LeveledAsset, UnitChest, ItemChest, AssetChest, Unit, Empty, Subscription)

class ProductReference : public InstanceReference {
public:
    // The alternative is charged when the player can't pay the standard price.
    struct PriceReferenceData {
        AssetRequirement standard, alternative;
    };
    struct StockReferenceData {
        int initial = 0, consume = 0, min = 0, max = 0;
        float restockCooldown = 0; // seconds per refill; 0 if it never refills
        int restockAmount = 0;
    };
    struct OutputReferenceData {
        ProductOutputType type = ProductOutputType::FixedAsset;
        std::string model;
        int grade = 0; // stars of a hero
        int standard = 0, firstTime = 0, bonus = 0;
        float duration = 0; // days that a purchase adds to a subscription; seconds for other products
    };

    std::string model;
    ProductCategory category = ProductCategory::None;
    int order = 0;
    std::string prefab; // template of its row in the shop's lists
    IconData icon;
    TranslationData translation;
    bool initialEnability = false;
    int vip_exp = 0; // for one piece; ten give more, in proportion to their price
    ProductStoreType store = ProductStoreType::None;
    PriceReferenceData price_base;         // nothing reads it
    PriceReferenceData price_01, price_10; // of one piece, and of ten pieces together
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
    bool isRemote() const { return reference->store != ProductStoreType::None; } // paid by a video instead of assets
    int purchaseCount() const { return snapshot->count_purchased; }
    bool hasNewMark() const; // the fragments for this hero are complete, and the player hasn't looked at the hero yet

    // Returns the price of one piece or ten. Returns `nullptr` if there is none, and for any other count.
    const AssetRequirement* GetCurrentPrice(int count) const;
    // Returns the amount that a purchase gives now; the first purchase can give more than later ones.
    std::int64_t outputValue() const;
    // Returns the VIP experience that the player gets for paying for one piece or ten.
    int vipExp(int count) const;

    // --- stocks
    bool hasStock() const { return snapshot->stock_current >= reference->stock.consume; }
    // False for products that are never free: their `consume` is 0.
    bool hasFreeStock() const
    {
        return reference->freeStock.consume > 0 && snapshot->free_stock_current >= reference->freeStock.consume;
    }
    void SetStock(std::int64_t value);
    void SetFreeStock(std::int64_t value);
    // Return the milliseconds until the next refill, or 0 if none will come.
    double StockCooltime() const;
    double FreeStockCooltime() const;

    // --- purchase
    bool CheckPurchasingProductPurchasable(bool isFree = false) const { return isEnable() && (isFree || hasStock()); }
    // Requests the purchase of one piece or ten. With `isFree`, no asset is charged. The caller checks the stock and
    // isEnable().
    void RequestPurchase(int count, bool isFree);
    void ReportPurchaseRequest(int count, bool isFree);
    void ReportPurchaseCancel();

    // Returns whether the product can be delivered now. If not, tells the player that there is no room for the asset,
    // or logs that the tables lack what the product sells.
    virtual bool RequireDeliverable(int /*count*/) const { return true; }

    void OnCreate() override;

protected:
    // Gives the player what the product sells.
    virtual void ReceiveProduct(int count) = 0;

private:
    bool CheckPurchasable() const;
    void ConsumeStock();
    void CompletePurchase();
    void UpdatePurchaseCount();
    void SetRemainingDuration();
    void UpdateRemainingDuration();
    void TryRestock();
    void TryFreeRestock();
    std::int64_t TakeRefills(std::string& stamp, float cooldown, const BusEvent<Ref<Product>>& waiting);

    float durationDelta = -1; // seconds since the last ProductDurationUpdate; negative while not counting down
};

class ProductTable : public ReservedDatabase<ProductTable, Product, ProductSnapshot, ProductReference> {
    CLASS(ProductTable, Database)
    bool usePostprocessInstanceList() const override { return true; }
    Coroutine PostprocessInstanceList() override; // sorts the products by `order`

    void RefreshNewMark()
    {
        newMark.Refresh();
        fragmentMark.Refresh();
    }

protected:
    Product& GetInstanceToAllocate(ProductReference& reference, std::shared_ptr<ProductSnapshot> snapshot) override;

private:
    NewMarkKeeper newMark{NewMarkKey::FreeSummonAvailable, [this] {
                              return InstanceExists([](const Product& product) {
                                  return product.category() == ProductCategory::ShopFreeUnitTab &&
                                         product.hasFreeStock();
                              });
                          }};
    NewMarkKeeper fragmentMark{NewMarkKey::FragmentShopUpdated, [this] {
                                   return InstanceExists([](const Product& product) { return product.hasNewMark(); });
                               }};
};
