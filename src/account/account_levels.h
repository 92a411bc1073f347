// What each level of the account takes, and what the shop pays at it.
#pragma once

#include "core/asset_amounts.h"
#include "data/tables.h"

#include <vector>

class AccountLevelScheme : public InstanceScheme {
public:
    int level = 0, require_exp = 0;

    FIELDS(level, require_exp)

protected:
    std::string GetMID() const override { return ToText(level); }
};

class AccountLevelReference : public InstanceReference {
public:
    int level = 0;
    int require_exp = 0; // all experience ever earned, from which on the level is left

    void SubInitializeData(const AccountLevelScheme& scheme);
};

class AccountLevelTable : public ReferenceDatabase<AccountLevelTable, AccountLevelScheme, AccountLevelReference> {
    CLASS(AccountLevelTable, Database)
    static AccountLevelReference* Find(int level); // none when there is no such level
};

class ContentLevelScheme : public InstanceScheme {
public:
    int idx = 0, exp = 0;
    float trading_factor = 0;
    std::string reward_0_model;
    std::int64_t reward_0_amount = 0;
    std::string reward_1_model;
    std::int64_t reward_1_amount = 0;
    std::string reward_2_model;
    std::int64_t reward_2_amount = 0;

    FIELDS(idx, exp, trading_factor, reward_0_model, reward_0_amount, reward_1_model, reward_1_amount, reward_2_model,
           reward_2_amount)

protected:
    std::string GetMID() const override { return ToText(idx); }
};

class ContentLevelReference : public InstanceReference {
public:
    int idx = 0, exp = 0;
    float tradingFactor = 0; // on the gold that the shop gives
    std::vector<AssetReward> reward;

    void SubInitializeData(const ContentLevelScheme& scheme);
};

class ContentLevelTable : public ReferenceDatabase<ContentLevelTable, ContentLevelScheme, ContentLevelReference> {
    CLASS(ContentLevelTable, Database)
    // Of an account level, or the highest when that has no row.
    static ContentLevelReference* FindForAccountLevel(int accountLevel);
};
