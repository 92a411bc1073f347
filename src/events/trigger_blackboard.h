// The arguments of all events. Code that reports an event first writes them to the event's fields; events.h lists which
// fields an event uses. Fields are never cleared, so only read them while handling an event that uses them.
#pragma once

#include "core/storage_leveling.h"
#include "engine/object.h"

#include <string>
#include <vector>

class Ability;
class Achievement;
class Asset;
class Chest;
class Context;
class Deck;
class Dialog;
class Item;
class ItemRecipe;
class Menu;
class Message;
class Phase;
class Product;
class SceneObject;
class Stage;
class Unit;
class UnitFaction;
class UnitRecipe;

// Declared instead of included, so that a new enumerator doesn't recompile every file that uses the event bus.
enum class AssetSortMethod : int;
enum class ChestSortMethod : int;
enum class ContextName : int;
enum class ItemRecipeSortMethod : int;
enum class ItemSortMethod : int;
enum class StageQuality : int;
enum class UnitCategoryName : int;
enum class UnitForceName : int;
enum class UnitSortMethod : int;

struct TriggerBlackboard {
    // --- abilities and projectiles
    Ref<Ability> castingAbility;
    Ref<Unit> abilityCastingUnit;
    Ref<Ability> hittingAbility;
    Ref<Ability> gettingAbility;
    Ref<Unit> abilityGettingUnit;

    // --- how many things were bought, crafted, salvaged or summoned
    int itemPurchaseCount = 0, itemCraftCount = 0, itemSalvageCount = 0, unitSummonCount = 0, unitCraftCount = 0,
        unitSalvageCount = 0;

    // --- sorting and filtering of lists, and coupons
    AssetSortMethod assetSortMethod{};
    ChestSortMethod chestSortMethod{};
    std::string applyCouponKey;
    ItemSortMethod inventorySortMethod{};
    ItemRecipeSortMethod itemRecipeSortMethod{};
    UnitCategoryName unitSortingCategory{};
    UnitSortMethod unitSortMethod{};
    UnitCategoryName unitFilteringCategory{};
    UnitForceName unitFilteringForce{};

    // --- the account
    std::string queryingAccountNickname;

    // --- achievements
    Ref<Achievement> progressingAchievement;

    // --- assets
    Ref<Asset> currentAmountChangingAsset, maxAmountChangingAsset, totalAmountChangingAsset, totalConsumeChangingAsset,
        currentRestockAsset;

    // --- chests and their contents
    Ref<Chest> creatingChest, lootingChest, openingChest;
    Ref<Asset> chestContainingAsset;
    Ref<Unit> chestContainingUnit;
    Ref<Item> chestContainingItem;
    Ref<Chest> destroyingChest;

    // --- contexts, and the stages to which the player moves
    Ref<Context> enteringContext;
    int enteringContextStageIdx = 0;
    StageQuality enteringContextStageQuality{};
    std::vector<AssetReward> enteringContextReward;
    Ref<Context> exitingContext;
    ContextName translatingContextModel{};
    int translatingStageIndex = 0;
    StageQuality translatingStageQuality{};
    Ref<Context> progressChangingContext, progressUpContext, progressDownContext, totalProgressChangingContext,
        maxProgressChangingContext, enablingContext, disablingContext;

    // --- decks
    Ref<Deck> focusingDeck, blurringDeck, unitIncludingDeck;
    Ref<Unit> deckIncludedUnit;
    int unitIncludingDeckSlotIndex = 0;
    Ref<Deck> unitExcludingDeck;
    Ref<Unit> deckExcludedUnit;
    int unitExcludingDeckSlotIndex = 0;
    Ref<Deck> enablingDeck, disablingDeck;

    // --- dialogs
    Ref<Dialog> exitingDialog;

    // --- item recipes
    Ref<ItemRecipe> lockingItemRecipe, unlockingItemRecipe;

    // --- items
    Ref<Item> lockingItem, unlockingItem, readingItem, unreadingItem, composingItem, consumingItem, enchantingItem,
        redicingItem, salvagingItem, promotingItem, upgradingItem;
    int itemLevelingAmount = 0;
    Ref<Item> levelingItem, starringItem, creatingItem, destroyingItem;

    // --- menus
    Ref<Menu> unlockingMenu;

    // --- messages
    Ref<Message> creatingMessage, destroyingMessage;

    // --- phases
    Ref<Phase> enteringPhase, exitingPhase;

    // --- products
    Ref<Product> durationUpdatingProduct, expiringProduct, stockChangingProduct, restockCooltimeUpdatingProduct,
        freeRestockCooltimeUpdatingProduct, purchasingProduct;
    int purchasingProductCount = 0;
    bool isFreePurchasing = false;

    // --- stages
    Ref<Stage> enteringStage, exitingStage, winningStage, losingStage;

    // --- factions and their equipment decks
    Ref<UnitFaction> deckEnablingFaction;
    int focusingFactionDeckIndex = 0;
    Ref<UnitFaction> deckDisablingFaction;
    int blurringFactionDeckIndex = 0;
    Ref<UnitFaction> itemEquippingFaction;
    int itemEquippingFactionDeckIndex = 0, itemEquippingFactionSlotIndex = 0;
    Ref<Item> equippingFactionItem;
    Ref<UnitFaction> itemUnequippingFaction;
    int itemUnequippingFactionDeckIndex = 0, itemUnequippingFactionSlotIndex = 0;
    Ref<Item> unequippingFactionItem;

    // --- unit recipes
    Ref<UnitRecipe> lockingUnitRecipe, unlockingUnitRecipe;

    // --- units
    Ref<Unit> markingUnit, lockingUnit, unlockingUnit, readingUnit, unreadingUnit, promotingUnit;
    int unitGradingAmount = 0;
    Ref<Unit> upgradingUnit, levelingUnit;
    int unitLevelingAmount = 0;
    Ref<Unit> creatingUnit, destroyingUnit, initializingUnit, activatingUnit, enteringUnit, hittingUnit, damagingUnit,
        fadingUnit, exitingUnit, retiringUnit, dissolvingUnit, deactivatingUnit;

    // --- interface
    StorageLevelingData storageLevelingData;
    std::string exitingMask;
    std::vector<std::string> creatingUnitSIDList;
    std::string npcEnterUnitModel;
    Ref<SceneObject> loadingWindow, openingWindow, closingWindow;

    // --- figures
    Ref<Unit> cinematicStateExitUnit;
};
