// The keys of the account's values. Never change their texts: players' saves contain them.
#pragma once

struct AccountKeys {
    // --- saved, in boolData. Until TUTORIAL_COMPLETED is set, the game may delete the save when it starts: see
    // Account::Install().
    static constexpr const char* KEY_BOOL_TUTORIAL_COMPLETED = "TUTORIAL_COMPLETED";
    static constexpr const char* KEY_BOOL_INITIAL_UNIT_RESERVED = "INITIAL_UNIT_RESERVED"; // first units handed out
    static constexpr const char* KEY_BOOL_UNLOCK_AUTOSKILLCAST = "UNLOCK_AUTOSKILLCAST";
    static constexpr const char* KEY_BOOL_UNLOCK_BATTLESPEED = "UNLOCK_BATTLESPEED";
    static constexpr const char* KEY_BOOL_AUTO_SKILL_CAST = "AUTO_SKILL_CAST"; // the player has switched it on
    static constexpr const char* KEY_BOOL_USE_BOOST_BATTLE_SPEED = "USE_BOOST_BATTLE_SPEED";

    // --- saved, in intData
    static constexpr const char* KEY_INT_ITEM_PURCHASE_COUNT = "ITEM_PURCHASE_COUNT";
    static constexpr const char* KEY_INT_ITEM_CRAFT_COUNT = "ITEM_CRAFT_COUNT";
    static constexpr const char* KEY_INT_ITEM_SALVAGE_COUNT = "ITEM_SALVAGE_COUNT";
    static constexpr const char* KEY_INT_UNIT_SUMMON_COUNT = "UNIT_SUMMON_COUNT";
    static constexpr const char* KEY_INT_UNIT_CRAFT_COUNT = "UNIT_CRAFT_COUNT";
    static constexpr const char* KEY_INT_UNIT_SALVAGE_COUNT = "UNIT_SALVAGE_COUNT";
    static constexpr const char* KEY_INT_SORT_METHOD_ASSET = "SORT_METHOD_ASSET";
    static constexpr const char* KEY_INT_SORT_METHOD_BAG = "SORT_METHOD_BAG";
    static constexpr const char* KEY_INT_SORT_METHOD_ROSTER = "SORT_METHOD_ROSTER";
    static constexpr const char* KEY_INT_SORT_METHOD_FORTRESS = "SORT_METHOD_FORTRESS";
    static constexpr const char* KEY_INT_INVENTORY_EQUIP_SORT_METHOD = "INVENTORY_EQUIP_SORT_METHOD";
    static constexpr const char* KEY_INT_ITEM_RECIPE_SORT_METHOD = "ITEM_RECIPE_SORT_METHOD";
    static constexpr const char* KEY_INT_DECK_INDEX_SCENARIO_COMBATANT = "DECK_INDEX_SCENARIO_COMBATANT";
    static constexpr const char* KEY_INT_DECK_INDEX_SCENARIO_TURRET = "DECK_INDEX_SCENARIO_TURRET";
    static constexpr const char* KEY_INT_DECK_INDEX_SCENARIO_CORE = "DECK_INDEX_SCENARIO_CORE";
    static constexpr const char* KEY_INT_LEVEL_ACCOUNT = "LEVEL_ACCOUNT";
    static constexpr const char* KEY_INT_LEVEL_BAG = "LEVEL_BAG";
    static constexpr const char* KEY_INT_LEVEL_INVENTORY = "LEVEL_INVENTORY";
    static constexpr const char* KEY_INT_LEVEL_ROSTER = "LEVEL_ROSTER";
    static constexpr const char* KEY_INT_LEVEL_STAGE_TICKET_MAX = "LEVEL_STAGE_TICKET_MAX";
    static constexpr const char* KEY_INT_LEVEL_BLACKMARKET = "LEVEL_BLACKMARKET";
    static constexpr const char* KEY_INT_LEVEL_CONTENT = "LEVEL_CONTENT";
    static constexpr const char* KEY_INT_VIP_EXP = "VIP_EXP";
    static constexpr const char* KEY_INT_VIP_LEVEL = "VIP_LEVEL";
    // These two decide on what the lobby's guide says: see advice.h.
    static constexpr const char* KEY_INT_BATTLE_END = "BATTLE_END"; // how the latest battle ended
    static constexpr const char* KEY_INT_VICTORIES_SINCE_REMINDER = "VICTORIES_SINCE_REMINDER";

    // --- saved, in longData
    static constexpr const char* KEY_LONG_EXP_ACCOUNT = "EXP_ACCOUNT";
    static constexpr const char* KEY_LONG_EXP_CONTENT = "EXP_CONTENT";

    // --- saved, in stringData: the nickname, and two dates for each subscription; {0} stands for its model
    static constexpr const char* KEY_STRING_NICKNAME = "NICKNAME";
    // The ID of the data folder in which the nickname was chosen. Empty once the ranking has accepted or refused it.
    static constexpr const char* KEY_STRING_NICKNAME_UNANSWERED = "NICKNAME_UNANSWERED";
    static constexpr const char* KEY_STRING_SUBSCRIPTION_TIMESTAMP_EXPIRE_STRUCTURE =
        "SUBSCRIPTION_TIMESTAMP_EXPIRE_{0}";
    static constexpr const char* KEY_STRING_TIMESTAMP_LAST_SUBSCRIPTION_REWARD_STRUCTURE =
        "TIMESTAMP_LAST_SUBSCRIPTION_REWARD_{0}";

    // --- in intBlackboard: extra room from VIP levels
    static constexpr const char* KEY_INT_BONUS_BAG_SIZE = "BONUS_BAG_SIZE";
    static constexpr const char* KEY_INT_BONUS_INVENTORY_SIZE = "BONUS_INVENTORY_SIZE";
    static constexpr const char* KEY_INT_BONUS_ROSTER_SIZE = "BONUS_ROSTER_SIZE";
};
