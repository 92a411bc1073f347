// What a subscription gives besides its comfort: something at once, and something every day by mail.
#pragma once

#include "data/tables.h"

ENUM(SubscriptionRewardType, None, Daily)

class SubscriptionRewardReference : public InstanceReference {
public:
    std::string model; // of the subscription
    SubscriptionRewardType reward_type = SubscriptionRewardType::None;
    std::string instant_reward_model; // assets
    int instant_reward_amount = 0;
    std::string repeat_reward_model;
    int repeat_reward_amount = 0;

    FIELDS(model, reward_type, instant_reward_model, instant_reward_amount, repeat_reward_model, repeat_reward_amount)
};

class SubscriptionRewardTable : public ReferenceDatabase<SubscriptionRewardTable, SubscriptionRewardReference> {
    CLASS(SubscriptionRewardTable, Database)
};

// Whether the nights have brought the player for good what a subscription is there for.
bool isComfortUnlocked(const std::string& subscription);
