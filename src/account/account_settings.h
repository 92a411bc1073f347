// Settings for the costs and the experience of units.
#pragma once

#include "data/world_settings.h"

class AccountSettings : public WorldSettingsOf<AccountSettings> {
    CLASS(AccountSettings, WorldSettings)
    FIELDS(unitLevelUpCostFactor, unitExpFactor)

    struct RarityData {
        FIELDS(Normal, Magic, Rare, Epic, Legendary)
        float Normal = 0, Magic = 0, Rare = 0, Epic = 0, Legendary = 0;
    };
    struct RankData {
        FIELDS(Regular, Minion, Elite, Champion, Boss)
        float Regular = 0, Minion = 0, Elite = 0, Champion = 0, Boss = 0;
    };

    RarityData unitLevelUpCostFactor; // factors for the fees in UnitLevelTable
    RankData unitExpFactor;           // factors for the experience that a defeated enemy gives
};
