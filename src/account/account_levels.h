// What each level of the account takes, and what the shop pays at it.
#pragma once

#include "core/asset_amounts.h"
#include "data/tables.h"

#include <vector>

class AccountLevelReference : public InstanceReference {
public:
    int level = 0;
    int require_exp = 0; // all experience ever earned, from which on the level is left

    FIELDS(level, require_exp)
    void SubInitializeData(const InstanceScheme& row) override;
};

class AccountLevelTable : public ReferenceDatabase<AccountLevelTable, AccountLevelReference> {
    CLASS(AccountLevelTable, Database)
    static AccountLevelReference* Find(int level); // none when there is no such level
};

class ContentLevelReference : public InstanceReference {
public:
    int idx = 0, exp = 0;
    float tradingFactor = 0; // on the gold that the shop gives
    std::vector<AssetReward> reward;

    FIELDS(idx, exp)
    void SubInitializeData(const InstanceScheme& row) override;
};

class ContentLevelTable : public ReferenceDatabase<ContentLevelTable, ContentLevelReference> {
    CLASS(ContentLevelTable, Database)
    // Of an account level, or the highest when that has no row.
    static ContentLevelReference* FindForAccountLevel(int accountLevel);
};
