// The levels of the account: the experience that each level needs, and the factor by which the level multiplies the
// gold that the player can buy.
#pragma once

#include "core/asset_amounts.h"
#include "data/tables.h"

#include <cstdint>
#include <vector>

class AccountLevelReference : public InstanceReference {
public:
    int level = 0;
    int require_exp = 0; // total experience at which the next level begins

    FIELDS(level, require_exp)
    void SubInitializeData(const InstanceScheme& row) override;
};

class AccountLevelTable : public ReferenceDatabase<AccountLevelTable, AccountLevelReference> {
    CLASS(AccountLevelTable, Database)
    static AccountLevelReference* Find(int level); // `nullptr` if there is no such level
};

class ContentLevelReference : public InstanceReference {
public:
    int idx = 0, exp = 0;
    float tradingFactor = 0; // multiplies the gold that the shop and the black market sell
    std::vector<AssetReward> reward;

    FIELDS(idx, exp)
    void SubInitializeData(const InstanceScheme& row) override;
};

class ContentLevelTable : public ReferenceDatabase<ContentLevelTable, ContentLevelReference> {
    CLASS(ContentLevelTable, Database)
    // Returns the row of an account level, or the highest row if the level has none.
    static ContentLevelReference* FindForAccountLevel(int accountLevel);
    // Returns the factor for gold that the player buys. It is 1 if there are no rows.
    static float TradingFactor(int accountLevel);
    // Returns how much gold a player of this level gets for what brings `amount` at the first level.
    static std::int64_t TradedGold(std::int64_t amount, int accountLevel);
};
