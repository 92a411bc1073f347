// The arguments of the events on the bus, one field for each kind of subject. A sender writes the
// field and reports; the field keeps its subject until somebody writes it again, and reads as empty
// once the subject is gone.
#pragma once

#include "core/asset_amounts.h"
#include "core/asset_enums.h"
#include "core/item_enums.h"
#include "core/stage_enums.h"
#include "core/storage_leveling.h"
#include "core/unit_enums.h"
#include "platform/object.h"

#include <string>
#include <vector>

// Declarations are enough because the blackboard holds these classes through Ref. Code that uses a
// subject's members has to include the header of its class.
class Ability;
class Achievement;
class Asset;
class Chest;
class Collection;
class Context;
class Coupon;
class Creep;
class Deck;
class Dialog;
class ForceBuff;
class Formation;
class Item;
class ItemCollection;
class ItemRecipe;
class ItemSet;
class Menu;
class Message;
class Phase;
class Product;
class Projectile;
class Relic;
class SceneObject;
class Stage;
class StructureCollection;
class Unit;
class UnitCollection;
class UnitFaction;
class UnitRarity;
class UnitRecipe;
class UnitRelation;

// Each field has room for one subject. A handler that causes another event with the same field
// finds the new subject there afterwards, so it should copy what it still needs first. Events with
// different fields can nest without disturbing each other.
struct TriggerBlackboard {
    // --- abilities and projectiles
    Ref<Ability> revealingAbility, enablingAbility, disablingAbility, learningAbility;
    // Tell() and Ask() write a single Ref and then call the listeners. Where an event has a second
    // subject or a number, the sender must write that to the blackboard before the call, or
    // listeners see the value from an earlier event.
    Ref<Unit> abilityLearningUnit;
    Ref<Ability> removingAbility;
    Ref<Unit> abilityRemovingUnit;
    Ref<Ability> castingAbility;
    Ref<Unit> abilityCastingUnit;
    Ref<Projectile> firingProjectile;
    // As these are separate from the fields for casting and firing, a hit reported while a cast is
    // being handled leaves `castingAbility` as it was.
    Ref<Ability> hittingAbility;
    Ref<Unit> abilityHittingUnit;
    Ref<Projectile> hittingProjectile;
    Ref<Ability> gettingAbility;
    Ref<Unit> abilityGettingUnit;
    Ref<Projectile> gettingProjectile;

    // --- counts of repeated actions
    int itemPurchaseCount = 0, itemCraftCount = 0, itemSalvageCount = 0, unitSummonCount = 0, unitCraftCount = 0,
        unitSalvageCount = 0;

    // --- sort selections and coupon entry
    AssetSortMethod assetSortMethod{};
    // Until something is written, `{}` makes this the enumerator with the value 0, so a reader
    // can't tell "not yet chosen" from that method.
    ChestSortMethod chestSortMethod{};
    std::string applyCouponKey;
    ItemSortMethod inventorySortMethod{};
    ItemRecipeSortMethod itemRecipeSortMethod{};
    UnitCategoryName unitSortingCategory{};
    UnitSortMethod unitSortMethod{};

    // --- account queries
    std::string queryingAccountNickname, queryingAccountPortrait;

    // --- achievements
    Ref<Achievement> progressingAchievement, completingAchievement;

    // --- assets
    Ref<Asset> currentAmountChangingAsset, maxAmountChangingAsset, totalAmountChangingAsset, totalConsumeChangingAsset,
        currentRestockAsset;

    // --- chests and what they contain
    Ref<Chest> creatingChest, purchasingChest, lootingChest, openingChest;
    // Writing one of these three leaves the other two alone. After an asset and then a unit, both
    // fields are filled, so a filled field doesn't show by itself which kind came last.
    Ref<Asset> chestContainingAsset;
    Ref<Unit> chestContainingUnit;
    Ref<Item> chestContainingItem;
    Ref<Chest> destroyingChest;

    // --- collections
    Ref<ItemCollection> enablingItemCollection, disablingItemCollection, countChangingItemCollection,
        countExceedingItemCollection;
    Ref<StructureCollection> enablingStructureCollection, disablingStructureCollection,
        countChangingStructureCollection, countExceedingStructureCollection;
    Ref<UnitCollection> enablingUnitCollection, disablingUnitCollection, countChangingUnitCollection,
        countExceedingUnitCollection;
    // Independent of the typed fields above: writing `enablingItemCollection`, for example,
    // doesn't fill `enablingCollection`.
    Ref<Collection> enablingCollection, disablingCollection, countChangingCollection, countExceedingCollection;

    // --- contexts and stage translation
    Ref<Context> enteringContext;
    int enteringContextStageIdx = 0;
    StageQuality enteringContextStageQuality{};
    // Held by value, so the list outlasts the context it came with. An event without rewards has
    // to write an empty list, or the previous rewards still stand here.
    std::vector<AssetReward> enteringContextReward;
    Ref<Context> exitingContext;
    // A name instead of a Ref, so no live Context is needed to fill it.
    ContextName translatingContextModel{};
    int translatingStageIndex = 0;
    StageQuality translatingStageQuality{};
    Ref<Context> progressChangingContext, progressUpContext, progressDownContext, totalProgressChangingContext,
        maxProgressChangingContext, enablingContext, disablingContext;

    // --- coupons
    Ref<Coupon> enablingCoupon, disablingCoupon, consumingCoupon;

    // --- creeps
    Ref<Creep> creatingCreep, destroyingCreep, enablingCreep, disablingCreep, enteringCreep, exitingCreep,
        damagingCreep, retiringCreep;

    // --- decks
    Ref<Deck> focusingDeck, blurringDeck, unitIncludingDeck;
    Ref<Unit> deckIncludedUnit;
    // Including and excluding have a deck, a unit and a slot each. When a unit moves from slot 2
    // of one deck to slot 0 of another, both ends can be read at the same time.
    int unitIncludingDeckSlotIndex = 0;
    Ref<Deck> unitExcludingDeck;
    Ref<Unit> deckExcludedUnit;
    int unitExcludingDeckSlotIndex = 0;
    Ref<Deck> enablingDeck, disablingDeck;

    // --- dialogs
    Ref<Dialog> exitingDialog;

    // --- force buffs
    Ref<ForceBuff> enablingForceBuff, disablingForceBuff, activatingForceBuff, deactivatingForceBuff;

    // --- formations
    Ref<Formation> enablingFormation, disablingFormation, promotingFormation, levelingFormation;

    // --- item recipes
    Ref<ItemRecipe> lockingItemRecipe, unlockingItemRecipe;

    // --- items
    Ref<Item> enablingItem, disablingItem, lockingItem, unlockingItem, readingItem, unreadingItem, composingItem,
        consumingItem, enchantingItem, redicingItem, salvagingItem, promotingItem, upgradingItem;
    // A plain number isn't tied to its item. If one event writes 3 here and the next writes just
    // `levelingItem`, listeners read 3 for the new item as well.
    int itemLevelingAmount = 0;
    Ref<Item> levelingItem, starringItem;

    // --- item sets
    Ref<ItemSet> enablingItemSet, disablingItemSet, countChangingItemSet, countExceedingItemSet;

    // --- items in work slots and item life
    Ref<Item> workingItem;
    int workingItemSlotIndex = 0;
    Ref<Item> creatingItem, destroyingItem;

    // --- menus
    Ref<Menu> enablingMenu, disablingMenu, clickingMenu, enteringMenu, exitingMenu, unlockingMenu;

    // --- messages
    Ref<Message> creatingMessage, destroyingMessage;

    // --- phases
    Ref<Phase> enteringPhase, exitingPhase;

    // --- products
    Ref<Product> durationUpdatingProduct, expiringProduct, stockChangingProduct, restockCooltimeUpdatingProduct,
        freeRestockCooltimeUpdatingProduct, enablingProduct, disablingProduct, purchasingProduct;
    int purchasingProductCount = 0;
    std::string purchasingProductFeedback;
    // Stays true once set, so a sender that relies on it must also write false for a purchase that
    // isn't free.
    bool isFreePurchasing = false;

    // --- relics
    Ref<Relic> enablingRelic, disablingRelic, promotingRelic, upgradingRelic, levelingRelic;

    // --- stages
    Ref<Stage> enteringStage, exitingStage, locatingStage, winningStage, losingStage;

    // --- factions and their equipment decks
    Ref<UnitFaction> deckEnablingFaction;
    int focusingFactionDeckIndex = 0;
    Ref<UnitFaction> deckDisablingFaction;
    int blurringFactionDeckIndex = 0;
    Ref<UnitFaction> itemEquippingFaction;
    // The deck and the slot are both needed to find the place, and both start at 0, which can't be
    // told from a written 0.
    int itemEquippingFactionDeckIndex = 0, itemEquippingFactionSlotIndex = 0;
    Ref<Item> equippingFactionItem;
    Ref<UnitFaction> itemUnequippingFaction;
    int itemUnequippingFactionDeckIndex = 0, itemUnequippingFactionSlotIndex = 0;
    // Apart from `equippingFactionItem`, so that when one item replaces another in a slot, the old
    // and the new one can both stand here.
    Ref<Item> unequippingFactionItem;
    Ref<UnitFaction> countingUnitFaction;

    // --- unit attribute counters and unit recipes
    Ref<UnitRarity> countingUnitRarity;
    Ref<UnitRecipe> lockingUnitRecipe, unlockingUnitRecipe;
    Ref<UnitRelation> countingUnitRelation;

    // --- units
    Ref<Unit> markingUnit, lockingUnit, unlockingUnit, readingUnit, unreadingUnit, promotingUnit;
    int unitGradingAmount = 0;
    Ref<Unit> upgradingUnit, levelingUnit;
    int unitLevelingAmount = 0;
    // This, `unitSortingCategory` and `workingUnitCategory` have the same type but are separate
    // values; changing the filter changes neither of the others.
    UnitCategoryName unitFilteringCategory{};
    UnitForceName unitFilteringForce{};
    UnitCategoryName workingUnitCategory{};
    int workingUnitSlotIndex = 0;
    Ref<Unit> creatingUnit, destroyingUnit, enablingUnit, disablingUnit, summoningUnit, summonedUnit, unsummoningUnit,
        unsummonedUnit, staringUnit, composingUnit, initializingUnit, activatingUnit, enteringUnit, attackingUnit,
        killingUnit, hittingUnit, damagingUnit, fadingUnit, exitingUnit, retiringUnit, dissolvingUnit, deactivatingUnit;

    // --- interface
    StorageLevelingData storageLevelingData;
    std::string exitingMask;
    // SIDs are text and, unlike a Ref, don't become empty when their unit is gone. A reader must
    // expect a SID that no longer leads to a unit.
    std::vector<std::string> creatingUnitSIDList;
    std::string npcEnterUnitModel;
    Ref<SceneObject> loadingWindow, openingWindow, closingWindow;

    // --- figures
    Ref<Unit> cinematicStateExitUnit;
};
