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

// Returns the saved time stamp in local ticks, or 0 if it's missing or can't be read.
static std::int64_t ReadStamp(const std::string& key)
{
    const std::optional<DateTime> date = ParseDate(Account::i->stringData.Get(key));
    return date ? WallClock::ToTicks(*date) : 0;
}

static std::string ExpiryKey(const std::string& model)
{
    return FormatText(Account::KEY_STRING_SUBSCRIPTION_TIMESTAMP_EXPIRE_STRUCTURE, model);
}

TimeSpan Account::GetSubscriptionExpireRemainTime(const std::string& model) const
{
    return {std::max<std::int64_t>(WallClock::ToUtc(ReadStamp(ExpiryKey(model))) - WallClock::UtcTicks(), 0)};
}

static constexpr std::int64_t day = 86400 * WallClock::ticksPerSecond;

static std::string MailsKey(const std::string& model)
{
    return FormatText(Account::KEY_INT_SUBSCRIPTION_MAILS_STRUCTURE, model);
}

// Returns how many daily mails the player can still get: one for each day of the subscription, and one for the day of
// the purchase.
static int MailsLeft(const std::string& model)
{
    const std::int64_t days = Account::i->GetSubscriptionExpireRemainTime(model).ticks / day;
    return Account::i->intData.Get(MailsKey(model), static_cast<int>(days) + 1); // older saves have no count
}

void Account::AddSubscriptionDuration(const std::string& model, TimeSpan time)
{
    const TimeSpan left = GetSubscriptionExpireRemainTime(model);
    const int mailsLeft = left.ticks > 0 ? MailsLeft(model) : 1;
    const std::int64_t end = WallClock::UtcTicks() + left.ticks + time.ticks;
    intData.Set(MailsKey(model), mailsLeft + static_cast<int>(time.ticks / day));
    stringData.Set(ExpiryKey(model), FormatValue(WallClock::FromTicks(WallClock::ToLocal(end))));
    const SubscriptionRewardReference* row =
        SubscriptionRewardTable::i ? SubscriptionRewardTable::Find(model) : nullptr;
    if (row && !StringValidationExtension::IsNullOrEmptyOrNone(row->instant_reward_model))
        Message::CreateContent({ChestContentType::Asset, row->instant_reward_model, row->instant_reward_amount},
                               FormatText("Subscription_{0}_Instant", model));
    CheckDailyReward();
    UIDefaultNotice::Play({Translation::Get("Product_Subscription_Success_FORMAT",
                                            Translation::Get(FormatText("Product_ShopPremium_{0}_Title", model)))});
}

static std::string LastMailKey(const std::string& model)
{
    return FormatText(Account::KEY_STRING_TIMESTAMP_LAST_SUBSCRIPTION_REWARD_STRUCTURE, model);
}

// Returns whether the player gets a mail from this subscription now: at most one a day, and none for missed days. If
// the clock was ahead, the date of the last mail may be in the future. The next mail then comes after that date, so
// that changing the clock brings no extra mails. But a date more than `longestWait` days ahead is ignored.
static bool IsMailDue(const SubscriptionRewardReference& row)
{
    constexpr int longestWait = 7;
    const std::int64_t wait = ReadStamp(LastMailKey(row.model)) / day - WallClock::LocalTicks() / day;
    return row.reward_type != SubscriptionRewardType::None && (wait < 0 || wait > longestWait) &&
           Account::i->GetSubscriptionExpireRemainTime(row.model).ticks > 0 && MailsLeft(row.model) > 0;
}

void Account::CheckDailyReward()
{
    if (!SubscriptionRewardTable::i) return;
    for (const SubscriptionRewardReference* row : SubscriptionRewardTable::i->referenceList()) {
        if (!IsMailDue(*row) ||
            !Message::CreateContent({ChestContentType::Asset, row->repeat_reward_model, row->repeat_reward_amount},
                                    FormatText("Subscription_{0}", row->model)))
            continue;
        intData.Set(MailsKey(row->model), MailsLeft(row->model) - 1);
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
