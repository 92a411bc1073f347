// The rewards of a subscription: one for each purchase, and one a day. The player finds them in the postbox.
#pragma once

#include "data/tables.h"

ENUM(SubscriptionRewardType, None, Daily)

class SubscriptionRewardReference : public InstanceReference {
public:
    std::string model; // of the subscription
    SubscriptionRewardType reward_type = SubscriptionRewardType::None;
    // Both rewards are assets. The player gets the instant reward with each purchase, and the repeated one every day.
    std::string instant_reward_model;
    int instant_reward_amount = 0;
    std::string repeat_reward_model;
    int repeat_reward_amount = 0;

    FIELDS(model, reward_type, instant_reward_model, instant_reward_amount, repeat_reward_model, repeat_reward_amount)
};

class SubscriptionRewardTable : public ReferenceDatabase<SubscriptionRewardTable, SubscriptionRewardReference> {
    CLASS(SubscriptionRewardTable, Database)
};

// Returns whether an achievement has unlocked the feature of this subscription for good.
bool isComfortUnlocked(const std::string& subscription);
