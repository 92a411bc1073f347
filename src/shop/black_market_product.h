// The deals of the black market. The market draws some deals of its own level, which rises with the account's level,
// and offers them until the player refreshes the list.
#pragma once

#include "core/asset_amounts.h"
#include "data/tables.h"

#include <vector>

ENUM(BlackMarketProductType, None, Asset, Unit)

// One deal, in the form in which it is saved.
struct BlackMarketProduct {
    using Type = BlackMarketProductType;

    Type output_type = Type::None;
    std::string output_model;
    int output_amount = 0; // amount of the asset, or stars of the hero
    std::string price_model;
    std::int64_t price_amount = 0;
    bool IsPurchased = false;

    FIELDS(output_type, output_model, output_amount, price_model, price_amount, IsPurchased)

    AssetRequirement price() const { return {price_model, price_amount}; }
    // Buys the deal and returns whether that worked. If the player lacks money or room, shows a notice. Each deal can
    // be bought only once.
    bool Purchase();
};

class BlackMarketProductReference : public InstanceReference {
public:
    std::string model;
    int productLevel = 0;    // the market's level at which the row is offered
    BlackMarketProduct deal; // if it sells gold, the amount is that for the account's first level
    int chance = 0;

    // Returns the deal for an account of this level: the amount of gold rises with it, as in the shop.
    BlackMarketProduct DealFor(int accountLevel) const;

    FIELDS(model, chance)
    void SubInitializeData(const InstanceScheme& row) override;
};

class BlackMarketProductTable : public ReferenceDatabase<BlackMarketProductTable, BlackMarketProductReference> {
    CLASS(BlackMarketProductTable, Database)

    // Draws `count` different rows of a level by their chances. If the level has fewer than `count` rows, takes all its
    // rows as often as they fit, and draws only the rest. Returns an empty list for a level without rows.
    static std::vector<BlackMarketProductReference*> GetBlackMarketProductList(int productLevel, int count);
};

// The deals that the market offers the player now, saved with the account.
struct BlackMarket {
    // Returns the saved offers, with the amounts of gold for the account's present level. Draws new ones if the save
    // doesn't hold exactly `count`.
    static std::vector<BlackMarketProduct> Offers(int count);
    static std::vector<BlackMarketProduct> Draw(int count);
    static void Save(const std::vector<BlackMarketProduct>& offers);
};
