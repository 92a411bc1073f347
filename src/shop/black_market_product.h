// The deals of the black market. The market draws a list by its level and keeps it until it is drawn anew.
#pragma once

#include "core/asset_amounts.h"
#include "data/tables.h"

#include <vector>

ENUM(BlackMarketProductType, None, Asset, Unit)

// One deal, as it is saved.
struct BlackMarketProduct {
    using Type = BlackMarketProductType;

    Type output_type = Type::None;
    std::string output_model;
    int output_amount = 0; // of an asset; a hero's stars
    std::string price_model;
    std::int64_t price_amount = 0;
    bool IsPurchased = false;

    FIELDS(output_type, output_model, output_amount, price_model, price_amount, IsPurchased)

    AssetRequirement price() const { return {price_model, price_amount}; }
    // Whether it was bought, which is possible once. A notice says what is missing.
    bool Purchase();
};

class BlackMarketProductReference : public InstanceReference {
public:
    std::string model;
    int productLevel = 0; // of the market at which it is offered
    BlackMarketProduct deal;
    int chance = 0;

    FIELDS(model, chance)
    void SubInitializeData(const InstanceScheme& row) override;
};

class BlackMarketProductTable : public ReferenceDatabase<BlackMarketProductTable, BlackMarketProductReference> {
    CLASS(BlackMarketProductTable, Database)

    // So many offers, drawn by their chances. When there are fewer rows than that, all of them come first, as often as
    // they fit. Empty when there is no row of the level.
    static std::vector<BlackMarketProductReference*> GetBlackMarketProductList(int productLevel, int count);
};

// What the market offers the player now. It stands in his account's save until it is drawn anew.
struct BlackMarket {
    // So many; drawn when there are none yet, or another number.
    static std::vector<BlackMarketProduct> Offers(int count);
    static std::vector<BlackMarketProduct> Draw(int count);
    static void Save(const std::vector<BlackMarketProduct>& offers);
    static void Forget(); // others are drawn when they are next asked for
};
