#include "account/account_levels.h"

#include "core/strings.h"

#include <algorithm>

DEFINE_CLASS(AccountLevelTable)
DEFINE_CLASS(ContentLevelTable)

void AccountLevelReference::SubInitializeData(const AccountLevelScheme& scheme)
{
    level = scheme.level;
    require_exp = scheme.require_exp;
}

AccountLevelReference* AccountLevelTable::Find(int level)
{
    return i ? i->FindReference([level](const AccountLevelReference& row) { return row.level == level; }) : nullptr;
}

void ContentLevelReference::SubInitializeData(const ContentLevelScheme& scheme)
{
    idx = scheme.idx;
    exp = scheme.exp;
    tradingFactor = scheme.trading_factor;
    reward = {{scheme.reward_0_model, scheme.reward_0_amount},
              {scheme.reward_1_model, scheme.reward_1_amount},
              {scheme.reward_2_model, scheme.reward_2_amount}};
    std::erase_if(reward, [](const AssetReward& entry) { return !StringValidationExtension::IsValid(entry.model); });
}

ContentLevelReference* ContentLevelTable::FindForAccountLevel(int accountLevel)
{
    if (!i || i->referenceList().empty()) return nullptr;
    const auto isLower = [](const ContentLevelReference* a, const ContentLevelReference* b) { return a->idx < b->idx; };
    ContentLevelReference* row =
        i->FindReference([accountLevel](const ContentLevelReference& row) { return row.idx == accountLevel; });
    return row ? row : *std::ranges::max_element(i->referenceList(), isLower);
}
