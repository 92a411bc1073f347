// The kinds of products. Each class delivers something different: an asset, the contents of chests, a hero, a
// subscription, or nothing.
#pragma once

#include "shop/product.h"

#include <vector>

class Asset;
class Chest;

class AssetProduct : public Product {
public:
    using Product::Product;

    // Returns how much of the asset the player gets now for buying this number of pieces.
    std::int64_t GetAmount(int count) const;

protected:
    bool RequireDeliverable(int count) const override;
    virtual float GetAssetAmountFactor(int count) const = 0;
    void ReceiveProduct(int count) override;
};

class FixedAssetProduct : public AssetProduct {
public:
    using AssetProduct::AssetProduct;

protected:
    float GetAssetAmountFactor(int count) const override { return static_cast<float>(count); }
};

// Delivers more of the asset to accounts of a higher level.
class LeveledAssetProduct : public AssetProduct {
public:
    using AssetProduct::AssetProduct;

protected:
    float GetAssetAmountFactor(int count) const override;
};

// Creates chests and delivers their contents immediately. The player never sees the chests.
class ChestProduct : public Product {
public:
    using Product::Product;

protected:
    bool RequireDeliverable(int count) const override;
    void ReceiveProduct(int count) override;
    virtual void TreatChest(const std::vector<Chest*>& chests) = 0;
};

class UnitChestProduct : public ChestProduct {
public:
    using ChestProduct::ChestProduct;

protected:
    void TreatChest(const std::vector<Chest*>& chests) override;
};

class ItemChestProduct : public ChestProduct {
public:
    using ChestProduct::ChestProduct;

protected:
    void TreatChest(const std::vector<Chest*>& chests) override;
};

class AssetChestProduct : public ChestProduct {
public:
    using ChestProduct::ChestProduct;

protected:
    void TreatChest(const std::vector<Chest*>& chests) override;
};

class UnitProduct : public Product {
public:
    using Product::Product;

protected:
    bool RequireDeliverable(int count) const override;
    void ReceiveProduct(int count) override;
};

class SubscriptionProduct : public Product {
public:
    using Product::Product;

protected:
    void ReceiveProduct(int count) override;
};

class EmptyProduct : public Product {
public:
    using Product::Product;

protected:
    void ReceiveProduct(int) override {}
};
