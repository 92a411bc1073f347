/*
 * Fills the rows of the two level tables and finds them by account level: AccountLevelTable needs
 * an exact match, while ContentLevelTable falls back to its highest row, so the factor for bought
 * gold holds on past the table's end.
 */
#include "account/account_levels.h"

#include "core/strings.h"

#include <algorithm>
#include <cmath>

DEFINE_CLASS(AccountLevelTable)
DEFINE_CLASS(ContentLevelTable)

void AccountLevelReference::SubInitializeData(const InstanceScheme&)
{
    MID = ToText(level);
}

AccountLevelReference* AccountLevelTable::Find(int level)
{
    return i ? i->FindReference([level](const AccountLevelReference& row) { return row.level == level; }) : nullptr;
}

void ContentLevelReference::SubInitializeData(const InstanceScheme& row)
{
    tradingFactor = row["trading_factor"];
    reward = {{row["reward_0_model"], row["reward_0_amount"]},
              {row["reward_1_model"], row["reward_1_amount"]},
              {row["reward_2_model"], row["reward_2_amount"]}};
    std::erase_if(reward, [](const AssetReward& entry) { return !StringValidationExtension::IsValid(entry.model); });
    MID = ToText(idx);
}

ContentLevelReference* ContentLevelTable::FindForAccountLevel(int accountLevel)
{
    // An empty list must be ruled out first: max_element() would return its end, which the last
    // line dereferences.
    if (!i || i->referenceList().empty()) return nullptr;
    const auto isLower = [](const ContentLevelReference* a, const ContentLevelReference* b) { return a->idx < b->idx; };
    ContentLevelReference* row =
        i->FindReference([accountLevel](const ContentLevelReference& row) { return row.idx == accountLevel; });
    return row ? row : *std::ranges::max_element(i->referenceList(), isLower);
}

float ContentLevelTable::TradingFactor(int accountLevel)
{
    const ContentLevelReference* row = FindForAccountLevel(accountLevel);
    return row ? row->tradingFactor : 1;
}

std::int64_t ContentLevelTable::TradedGold(std::int64_t amount, int accountLevel)
{
    // By default, halves round to the even number: at a factor of 1.5, 5 becomes 7.5 and gives 8,
    // but 3 becomes 4.5 and gives 4.
    return std::llrint(TradingFactor(accountLevel) * static_cast<float>(amount));
}
