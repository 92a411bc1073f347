// Terms of translated texts that are used in code.
#pragma once

#include <string_view>

// Gives names to the keys that code uses to look up translations, so that a misspelled name fails
// to compile. The string itself isn't checked: Translation::Get returns an unknown term as it is,
// and players would see the key. A name can't always be derived from its string, since some order
// their words differently, such as ACCOUNT_BAG_LEVELUPNOTICE for "Account_Bag_Notice_LevelUp".
// Entries in the nested Format structs need arguments, either for the text that is found or for
// the key itself.
struct TranslationKey {
    static constexpr std::string_view ACCOUNT_COUPON_INVALIDCOUPONCODENOTICE = "Account_Coupon_InvalidCouponCodeNotice";
    static constexpr std::string_view ACCOUNT_COUPON_USEDCOUPONCODENOTICE = "Account_Coupon_UsedCouponCodeNotice";
    static constexpr std::string_view ACCOUNT_COUPON_APPLYCOUPONSUCCESSNOTICE =
        "Account_Coupon_ApplyCouponSuccessNotice";
    static constexpr std::string_view ACCOUNT_NICKNAME_INVALIDNICKNAMENOTICE = "Account_Nickname_InvalidNicknameNotice";
    static constexpr std::string_view DEFAULT_ACCOUNT_NICKNAME = "Account_Default_Nickname";
    static constexpr std::string_view DEFAULT_ACCOUNT_PORTRAIT = "Account_Default_Portrait";

    // The bag, the inventory, the roster and the stage ticket maximum have the same five entries:
    // title and description of a confirmation, and notices for level-up, maximum level and excess.
    static constexpr std::string_view ACCOUNT_BAG_LEVELUPCONFIRM_TITLE = "Account_Bag_LevelUpConfirm_Title";
    static constexpr std::string_view ACCOUNT_BAG_LEVELUPCONFIRM_DESCRIPTION = "Account_Bag_LevelUpConfirm_Description";
    static constexpr std::string_view ACCOUNT_BAG_LEVELUPNOTICE = "Account_Bag_Notice_LevelUp";
    static constexpr std::string_view ACCOUNT_BAG_MAXLEVELNOTICE = "Account_Bag_MaxLevelNotice";
    static constexpr std::string_view ACCOUNT_BAG_EXCEEDNOTICE = "Account_Bag_ExceedNotice";

    static constexpr std::string_view ACCOUNT_INVENTORY_LEVELUPCONFIRM_TITLE = "Account_Inventory_LevelUpConfirm_Title";
    static constexpr std::string_view ACCOUNT_INVENTORY_LEVELUPCONFIRM_DESCRIPTION =
        "Account_Inventory_LevelUpConfirm_Description";
    static constexpr std::string_view ACCOUNT_INVENTORY_LEVELUPNOTICE = "Account_Inventory_Notice_LevelUp";
    static constexpr std::string_view ACCOUNT_INVENTORY_MAXLEVELNOTICE = "Account_Inventory_MaxLevelNotice";
    static constexpr std::string_view ACCOUNT_INVENTORY_EXCEEDNOTICE = "Account_Inventory_ExceedNotice";

    static constexpr std::string_view ACCOUNT_ROSTER_LEVELUPCONFIRM_TITLE = "Account_Roster_LevelUpConfirm_Title";
    static constexpr std::string_view ACCOUNT_ROSTER_LEVELUPCONFIRM_DESCRIPTION =
        "Account_Roster_LevelUpConfirm_Description";
    static constexpr std::string_view ACCOUNT_ROSTER_LEVELUPNOTICE = "Account_Roster_Notice_LevelUp";
    static constexpr std::string_view ACCOUNT_ROSTER_MAXLEVELNOTICE = "Account_Roster_MaxLevelNotice";
    static constexpr std::string_view ACCOUNT_ROSTER_EXCEEDNOTICE = "Account_Roster_ExceedNotice";

    static constexpr std::string_view ACCOUNT_STAGE_TICKET_MAX_LEVELUPCONFIRM_TITLE =
        "Account_StageTicketMax_LevelUpConfirm_Title";
    static constexpr std::string_view ACCOUNT_STAGE_TICKET_MAX_LEVELUPCONFIRM_DESCRIPTION =
        "Account_StageTicketMax_LevelUpConfirm_Description";
    static constexpr std::string_view ACCOUNT_STAGE_TICKET_MAX_LEVELUPNOTICE = "Account_StageTicketMax_Notice_LevelUp";
    static constexpr std::string_view ACCOUNT_STAGE_TICKET_MAX_MAXLEVELNOTICE = "Account_StageTicketMax_MaxLevelNotice";
    static constexpr std::string_view ACCOUNT_STAGE_TICKET_MAX_EXCEEDNOTICE = "Account_StageTicketMax_ExceedNotice";

    // --- texts with placeholders
    struct Enum {
        struct Format {
            // Here the placeholder is in the key, so it has to be filled before the lookup: with
            // 3, the term is "Rarity_3". If Translation::Get received this string and 3, it would
            // look up the literal "Rarity_{0}" and insert the 3 only afterwards, without looking
            // up "Rarity_3".
            static constexpr std::string_view RARITY = "Rarity_{0}";
        };
    };
    struct Error {
        struct Format {
            static constexpr std::string_view ASSET_NOT_ENOUGH = "Error_Asset_NotEnough_FORMAT";
        };
    };
    // Inside TranslationKey, the plain name Log means this struct and hides the one that has
    // Log::Warning.
    struct Log {
        struct Format {
            static constexpr std::string_view ASSET_ADDED = "Log_Asset_Added_FORMAT";
            // Ends in _Format, unlike the _FORMAT of its neighbour. The string has to match the
            // key of the text.
            static constexpr std::string_view UNIT_JOINED = "Log_UnitJoined_Format";
        };
    };
    struct Value {
        struct Format {
            static constexpr std::string_view PRODUCT_STOCK_NORMAL = "Product_Stock_FORMAT_NORMAL";
            static constexpr std::string_view PRODUCT_STOCK_MAX = "Product_Stock_FORMAT_MAX";
        };
    };
};
