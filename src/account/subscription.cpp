/*
 * Keeps a subscription as one saved expiry stamp per model, and sends its rewards as messages. A
 * purchase moves the stamp, sends the instant reward and then runs the daily check, so the first
 * daily mail can come at once. The daily check saves the date of the last mail for each model. The
 * two feature checks at the end accept either a permanent unlock or time left.
 */
#include "account/subscription.h"

#include "account/account.h"
#include "account/chest_content.h"
#include "common/translation.h"
#include "core/dates.h"
#include "core/strings.h"
#include "shop/message.h"
#include "ui/ui_notice.h"

#include <algorithm>

DEFINE_CLASS(SubscriptionRewardTable)

static std::string ExpiryKey(const std::string& model)
{
    return FormatText(Account::KEY_STRING_SUBSCRIPTION_TIMESTAMP_EXPIRE_STRUCTURE, model);
}

TimeSpan Account::GetSubscriptionExpireRemainTime(const std::string& model) const
{
    // A stamp that can't be parsed counts as 0, so no time is left.
    const std::int64_t end = ParseStamp(stringData.Get(ExpiryKey(model))).value_or(0);
    // Never negative, which AddSubscriptionDuration() relies on: 10 days after the end, buying 30
    // days gives 30 days from now, not 20.
    return {std::max<std::int64_t>(end - WallClock::UtcTicks(), 0)};
}

void Account::AddSubscriptionDuration(const std::string& model, TimeSpan time)
{
    // Adds to the time left: with 5 days remaining, a purchase of 30 ends in 35 days.
    const std::int64_t end = WallClock::UtcTicks() + GetSubscriptionExpireRemainTime(model).ticks + time.ticks;
    stringData.Set(ExpiryKey(model), ToStamp(end));
    const SubscriptionRewardReference* row =
        SubscriptionRewardTable::i ? SubscriptionRewardTable::Find(model) : nullptr;
    if (row && !StringValidationExtension::IsNullOrEmptyOrNone(row->instant_reward_model))
        Message::CreateContent({ChestContentType::Asset, row->instant_reward_model, row->instant_reward_amount},
                               FormatText("Subscription_{0}_Instant", model));
    // Must follow the new stamp, because IsMailDue() requires time left.
    CheckDailyReward();
    UIDefaultNotice::Play({Translation::Get("Product_Subscription_Success_FORMAT",
                                            Translation::Get(FormatText("Product_ShopPremium_{0}_Title", model)))});
}

static std::string LastMailKey(const std::string& model)
{
    return FormatText(Account::KEY_STRING_TIMESTAMP_LAST_SUBSCRIPTION_REWARD_STRUCTURE, model);
}

// Returns whether the player gets a mail from this subscription now: at most one a day, and none for missed days. If
// the last mail has a date in the future, the clock was wrong, and the next mail comes immediately.
static bool IsMailDue(const SubscriptionRewardReference& row)
{
    constexpr std::int64_t day = 86400 * WallClock::ticksPerSecond;
    const DateTime last = ParseDate(Account::i->stringData.Get(LastMailKey(row.model))).value_or(DateTime());
    // Compares calendar days, not elapsed time: after a mail at 23:50, the next is due at 00:10.
    return row.reward_type != SubscriptionRewardType::None &&
           WallClock::ToTicks(last) / day != WallClock::LocalTicks() / day &&
           Account::i->GetSubscriptionExpireRemainTime(row.model).ticks > 0;
}

void Account::CheckDailyReward()
{
    if (!SubscriptionRewardTable::i) return;
    for (const SubscriptionRewardReference* row : SubscriptionRewardTable::i->referenceList()) {
        if (!IsMailDue(*row) ||
            !Message::CreateContent({ChestContentType::Asset, row->repeat_reward_model, row->repeat_reward_amount},
                                    FormatText("Subscription_{0}", row->model)))
            continue;
        // Only reached once the message was created, so a failed one is tried again at the next
        // check.
        stringData.Set(LastMailKey(row->model), FormatValue(WallClock::Now()));
    }
}

Coroutine Account::GetDailyReward()
{
    i->CheckDailyReward();
    co_return;
}

static constexpr const char *autoSkillCast = "AutoSkillCast", *battleSpeed = "BattleSpeed";

bool isComfortUnlocked(const std::string& subscription)
{
    const auto& unlocked = Account::i->boolData;
    // False for any model but these two.
    return (subscription == autoSkillCast && unlocked.Get(Account::KEY_BOOL_UNLOCK_AUTOSKILLCAST)) ||
           (subscription == battleSpeed && unlocked.Get(Account::KEY_BOOL_UNLOCK_BATTLESPEED));
}

bool Account::autoSkillCastSubscriptionSubscribed() const
{
    return isComfortUnlocked(autoSkillCast) || GetSubscriptionExpireRemainTime(autoSkillCast).ticks > 0;
}

bool Account::battleSpeedSubscriptionSubscribed() const
{
    return isComfortUnlocked(battleSpeed) || GetSubscriptionExpireRemainTime(battleSpeed).ticks > 0;
}
