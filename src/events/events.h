// All events of the bus, each with the blackboard fields that hold its arguments. To find out who reports an event or
// listens to it, search for its name. Some events have no listener yet.
#pragma once

#include "events/bus_event.h"

namespace Events {
using Board = TriggerBlackboard;

// --- frames, days and the application
inline constexpr BusEvent Update{"Update"};
// An event without fields: Report() and Ask() take no argument and hand only the name to Trigger.
// Value(), IsAbout() and ListenFor() don't compile for it, since there is no first field to read.
inline constexpr BusEvent LateUpdate{"LateUpdate"};
// DATE reports this once for each change it notices, not once for each day. If it has stored day
// 100 and its next update sees day 103, listeners get a single report. Starting the game reports
// nothing, because OnStart() stores the current day first.
inline constexpr BusEvent DateChange{"DateChange"};
// Report() returns quietly when there is no Trigger, so it may be called while the program starts
// or shuts down. Ask() has no such check and needs a Trigger that exists.
inline constexpr BusEvent ApplicationQuit{"ApplicationQuit"};
// Trigger gets the string, not this constant. Whoever listens by plain text depends on its exact
// spelling, so change the string and such listeners together.
inline constexpr BusEvent OnLanguageChanged{"OnLanguageChanged"};

// --- the account
inline constexpr BusEvent AccountLogin{"AccountLogin"};
inline constexpr BusEvent AccountLogout{"AccountLogout"};
inline constexpr BusEvent AccountLevelUp{"AccountLevelUp"};
inline constexpr BusEvent VipLevelUp{"VipLevelUp"};
// The type of the blackboard field becomes the parameter type of Report() and Ask(). Changing the
// type of queryingAccountNickname therefore changes what callers must pass here.
inline constexpr BusEvent CheckValidNickname{"CheckValidNickname", &Board::queryingAccountNickname};
inline constexpr BusEvent AccountChangeNickname{"AccountChangeNickname"};
inline constexpr BusEvent ChangeNicknameDone{"ChangeNicknameDone"};
// The key is written before the listeners run, and neither Ask() nor Report() clears it
// afterwards. Outside of the event, the field just holds whatever was written last.
inline constexpr BusEvent ApplyCoupon{"ApplyCoupon", &Board::applyCouponKey};
inline constexpr BusEvent ApplyCouponSuccess{"ApplyCouponSuccess"};
inline constexpr BusEvent UnlockAutoSkillCastRequest{"UnlockAutoSkillCastRequest"};
inline constexpr BusEvent UnlockAutoSkillCastDone{"UnlockAutoSkillCastDone"};
inline constexpr BusEvent UnlockBattleSpeedRequest{"UnlockBattleSpeedRequest"};
inline constexpr BusEvent UnlockBattleSpeedDone{"UnlockBattleSpeedDone"};
inline constexpr BusEvent SetAutoRepeatStage{"SetAutoRepeatStage"};

// --- the account's storages
inline constexpr BusEvent AccountBagLevelUpRequest{"AccountBagLevelUpRequest", &Board::storageLevelingData};
// Carries no data, unlike its request. A listener that needs the new size has to get it from
// elsewhere, as storageLevelingData may already belong to another storage's request.
inline constexpr BusEvent AccountBagLevelUpDone{"AccountBagLevelUpDone"};
inline constexpr BusEvent AccountBonusBagSizeChange{"AccountBonusBagSizeChange"};
// All four requests to level up a storage write the same field, storageLevelingData. If a listener
// of one asks for another, Value() returns the data of the inner request from then on, so read it
// first.
inline constexpr BusEvent AccountInventoryLevelUpRequest{"AccountInventoryLevelUpRequest", &Board::storageLevelingData};
inline constexpr BusEvent AccountInventoryLevelUpDone{"AccountInventoryLevelUpDone"};
inline constexpr BusEvent AccountBonusInventorySizeChange{"AccountBonusInventorySizeChange"};
inline constexpr BusEvent AccountRosterLevelUpRequest{"AccountRosterLevelUpRequest", &Board::storageLevelingData};
inline constexpr BusEvent AccountRosterLevelUpDone{"AccountRosterLevelUpDone"};
inline constexpr BusEvent AccountBonusRosterSizeChange{"AccountBonusRosterSizeChange"};
inline constexpr BusEvent AccountStageTicketMaxLevelUpRequest{"AccountStageTicketMaxLevelUpRequest",
                                                              &Board::storageLevelingData};
inline constexpr BusEvent AccountStageTicketMaxLevelUpDone{"AccountStageTicketMaxLevelUpDone"};

// --- sorting and filtering of lists
inline constexpr BusEvent ChangeChestSortMethodRequest{"ChangeChestSortMethodRequest", &Board::chestSortMethod};
inline constexpr BusEvent ChangeChestSortMethodDone{"ChangeChestSortMethodDone"};
// The requests to change a sort method each have a field of their own. Asking for one while
// another is being handled leaves the other's argument intact.
inline constexpr BusEvent ChangeInventoryAssetSortMethodRequest{"ChangeInventoryAssetSortMethodRequest",
                                                                &Board::assetSortMethod};
inline constexpr BusEvent ChangeInventoryAssetSortMethodDone{"ChangeInventoryAssetSortMethodDone"};
inline constexpr BusEvent ChangeInventorySortMethodRequest{"ChangeInventorySortMethodRequest",
                                                           &Board::inventorySortMethod};
inline constexpr BusEvent ChangeInventorySortMethodDone{"ChangeInventorySortMethodDone"};
inline constexpr BusEvent ChangeItemRecipeSortMethodRequest{"ChangeItemRecipeSortMethodRequest",
                                                            &Board::itemRecipeSortMethod};
inline constexpr BusEvent ChangeItemRecipeSortMethodDone{"ChangeItemRecipeSortMethodDone"};
inline constexpr BusEvent ChangeUnitSortMethodRequest{"ChangeUnitSortMethodRequest", &Board::unitSortMethod};
inline constexpr BusEvent ChangeUnitSortMethodDone{"ChangeUnitSortMethodDone"};
// Ask() takes the category first and then the force, in the order of these fields. Value() returns
// just the category; the force has to be read from the blackboard's unitFilteringForce.
inline constexpr BusEvent UnitFilterRequest{"UnitFilterRequest", &Board::unitFilteringCategory,
                                            &Board::unitFilteringForce};

// --- how many things the player has bought, crafted, salvaged or summoned
inline constexpr BusEvent ItemPurchaseCountUpdateRequest{"ItemPurchaseCountUpdateRequest", &Board::itemPurchaseCount};
inline constexpr BusEvent ItemPurchaseCountUpdateDone{"ItemPurchaseCountUpdateDone"};
// Each of these counters has its own blackboard field, which only its request writes. The matching
// "Done" event has no argument and leaves the field as it is.
inline constexpr BusEvent ItemCraftCountUpdateRequest{"ItemCraftCountUpdateRequest", &Board::itemCraftCount};
inline constexpr BusEvent ItemCraftCountUpdateDone{"ItemCraftCountUpdateDone"};
inline constexpr BusEvent ItemSalvageCountUpdateRequest{"ItemSalvageCountUpdateRequest", &Board::itemSalvageCount};
inline constexpr BusEvent ItemSalvageCountUpdateDone{"ItemSalvageCountUpdateDone"};
inline constexpr BusEvent UnitSummonCountUpdateRequest{"UnitSummonCountUpdateRequest", &Board::unitSummonCount};
inline constexpr BusEvent UnitSummonCountUpdateDone{"UnitSummonCountUpdateDone"};
inline constexpr BusEvent UnitCraftCountUpdateRequest{"UnitCraftCountUpdateRequest", &Board::unitCraftCount};
inline constexpr BusEvent UnitCraftCountUpdateDone{"UnitCraftCountUpdateDone"};
inline constexpr BusEvent UnitSalvageCountUpdateRequest{"UnitSalvageCountUpdateRequest", &Board::unitSalvageCount};
inline constexpr BusEvent UnitSalvageCountUpdateDone{"UnitSalvageCountUpdateDone"};

// --- achievements
inline constexpr BusEvent GetReward{"GetReward", &Board::progressingAchievement};
// Shares its field with GetReward. If a listener of GetReward reports progress of a different
// achievement, the listeners of GetReward that run after it read that other achievement.
inline constexpr BusEvent RewardProgress{"RewardProgress", &Board::progressingAchievement};

// --- assets
inline constexpr BusEvent AssetCurrentAmountChange{"AssetCurrentAmountChange", &Board::currentAmountChangingAsset};
// Each kind of change to an asset has a separate field. A listener of AssetCurrentAmountChange can
// thus report a new maximum, even for another asset, without changing what the remaining listeners
// of the first event see.
inline constexpr BusEvent AssetMaxAmountChange{"AssetMaxAmountChange", &Board::maxAmountChangingAsset};
inline constexpr BusEvent AssetTotalAmountChange{"AssetTotalAmountChange", &Board::totalAmountChangingAsset};
inline constexpr BusEvent AssetTotalConsumeChange{"AssetTotalConsumeChange", &Board::totalConsumeChangingAsset};
inline constexpr BusEvent AssetRestockTimerChange{"AssetRestockTimerChange", &Board::currentRestockAsset};

// --- chests
inline constexpr BusEvent ChestCreate{"ChestCreate", &Board::creatingChest};
inline constexpr BusEvent ChestLoot{"ChestLoot", &Board::lootingChest};
inline constexpr BusEvent ChestOpen{"ChestOpen", &Board::openingChest};
// The chest stays in destroyingChest after the report, since nothing here resets the field. Use it
// only while the event is being handled.
inline constexpr BusEvent ChestDestroy{"ChestDestroy", &Board::destroyingChest};

// --- items
inline constexpr BusEvent ItemCreateDone{"ItemCreateDone", &Board::creatingItem};
inline constexpr BusEvent ItemDestroyDone{"ItemDestroyDone", &Board::destroyingItem};
inline constexpr BusEvent ItemLockRequest{"ItemLockRequest", &Board::lockingItem};
// Writes the same field as the request, so listeners of either event find the item in the same
// place. Reporting needs the item again, which also restores the field if another request has
// replaced it in the meantime.
inline constexpr BusEvent ItemLockDone{"ItemLockDone", &Board::lockingItem};
inline constexpr BusEvent ItemUnlockRequest{"ItemUnlockRequest", &Board::unlockingItem};
inline constexpr BusEvent ItemUnlockDone{"ItemUnlockDone", &Board::unlockingItem};
inline constexpr BusEvent ItemReadRequest{"ItemReadRequest", &Board::readingItem};
inline constexpr BusEvent ItemReadDone{"ItemReadDone", &Board::readingItem};
inline constexpr BusEvent ItemUnreadRequest{"ItemUnreadRequest", &Board::unreadingItem};
inline constexpr BusEvent ItemUnreadDone{"ItemUnreadDone", &Board::unreadingItem};
// The amount is the second argument and isn't reachable through Value(), which returns the item.
// Handlers passed to ListenFor() get the item too; they must read itemLevelingAmount from the
// blackboard.
inline constexpr BusEvent ItemLevelUpRequest{"ItemLevelUpRequest", &Board::levelingItem, &Board::itemLevelingAmount};
// Writes the item but not the amount. itemLevelingAmount still holds the value of the latest
// request, which may have been about another item.
inline constexpr BusEvent ItemLevelUpDone{"ItemLevelUpDone", &Board::levelingItem};
inline constexpr BusEvent ItemUpgradeDone{"ItemUpgradeDone", &Board::upgradingItem};
inline constexpr BusEvent ItemStarUpDone{"ItemStarUpDone", &Board::starringItem};
inline constexpr BusEvent ItemPromote{"ItemPromote", &Board::promotingItem};
// The order of the two fields matters. Find() takes the first one whose object the handler
// accepts, so if both fit, ListenFor() and IsAbout() see composingItem and ignore consumingItem.
// To react to the consumed item, read its field directly.
inline constexpr BusEvent ItemCraftDone{"ItemCraftDone", &Board::composingItem, &Board::consumingItem};
inline constexpr BusEvent ItemEnchant{"ItemEnchant", &Board::enchantingItem};
inline constexpr BusEvent ItemRediceRequest{"ItemRediceRequest", &Board::redicingItem};
inline constexpr BusEvent ItemRediceDone{"ItemRediceDone", &Board::redicingItem};
inline constexpr BusEvent ItemSalvageRequest{"ItemSalvageRequest", &Board::salvagingItem};
// If the field is empty, ListenFor() calls neither filter nor handler, because Find() returns
// nullptr. A listener that uses Value() has to check this itself.
inline constexpr BusEvent ItemSalvageDone{"ItemSalvageDone", &Board::salvagingItem};

// --- recipes
inline constexpr BusEvent ItemRecipeLockRequest{"ItemRecipeLockRequest", &Board::lockingItemRecipe};
inline constexpr BusEvent ItemRecipeLockDone{"ItemRecipeLockDone", &Board::lockingItemRecipe};
inline constexpr BusEvent ItemRecipeUnlockRequest{"ItemRecipeUnlockRequest", &Board::unlockingItemRecipe};
inline constexpr BusEvent ItemRecipeUnlockDone{"ItemRecipeUnlockDone", &Board::unlockingItemRecipe};
// Recipes of units and of items use different fields, so a listener must pick the event of the
// right kind; it can't tell them apart by looking at one common field.
inline constexpr BusEvent UnitRecipeLockRequest{"UnitRecipeLockRequest", &Board::lockingUnitRecipe};
inline constexpr BusEvent UnitRecipeLockDone{"UnitRecipeLockDone", &Board::lockingUnitRecipe};
inline constexpr BusEvent UnitRecipeUnlockRequest{"UnitRecipeUnlockRequest", &Board::unlockingUnitRecipe};
inline constexpr BusEvent UnitRecipeUnlockDone{"UnitRecipeUnlockDone", &Board::unlockingUnitRecipe};

// --- products and messages
inline constexpr BusEvent ProductPurchaseRequest{"ProductPurchaseRequest", &Board::purchasingProduct,
                                                 &Board::purchasingProductCount, &Board::isFreePurchasing};
// Leaves isFreePurchasing alone. After a request with (product, 3, true) and this report with
// (product, 3), the flag is still true, but only if no other request came in between.
inline constexpr BusEvent ProductPurchaseDone{"ProductPurchaseDone", &Board::purchasingProduct,
                                              &Board::purchasingProductCount};
inline constexpr BusEvent ProductPurchaseCencel{"ProductPurchaseCencel", &Board::purchasingProduct};
// One of four events that write purchasingProduct. Starting another purchase from a listener
// replaces the product for the listeners that follow.
inline constexpr BusEvent OnPurchaseAdClosed{"OnPurchaseAdClosed", &Board::purchasingProduct};
inline constexpr BusEvent ProductStockChange{"ProductStockChange", &Board::stockChangingProduct};
inline constexpr BusEvent ProductRestockCooltimeUpdate{"ProductRestockCooltimeUpdate",
                                                       &Board::restockCooltimeUpdatingProduct};
inline constexpr BusEvent ProductFreeRestockCooltimeUpdate{"ProductFreeRestockCooltimeUpdate",
                                                           &Board::freeRestockCooltimeUpdatingProduct};
inline constexpr BusEvent ProductDurationUpdate{"ProductDurationUpdate", &Board::durationUpdatingProduct};
inline constexpr BusEvent ProductExpire{"ProductExpire", &Board::expiringProduct};
// Doesn't touch purchasingProduct, so that field says nothing reliable about the product of this
// event.
inline constexpr BusEvent BlackMarketProductPurchase{"BlackMarketProductPurchase"};
inline constexpr BusEvent BlackMarketChange{"BlackMarketChange"};
inline constexpr BusEvent MessageCreate{"MessageCreate", &Board::creatingMessage};
inline constexpr BusEvent MessageDestroy{"MessageDestroy", &Board::destroyingMessage};

// --- units
inline constexpr BusEvent UnitCreate{"UnitCreate", &Board::creatingUnit};
inline constexpr BusEvent UnitDestroy{"UnitDestroy", &Board::destroyingUnit};
// Has its own field and leaves creatingUnit unchanged. A listener of UnitCreate isn't called for
// this event, since Trigger tells events apart by name.
inline constexpr BusEvent UnitListCreate{"UnitListCreate", &Board::creatingUnitSIDList};
// IsAbout(this) compares addresses: a unit accepts the request only if lockingUnit points to that
// very object, not to another one with equal contents.
inline constexpr BusEvent UnitLockRequest{"UnitLockRequest", &Board::lockingUnit};
inline constexpr BusEvent UnitLockDone{"UnitLockDone", &Board::lockingUnit};
inline constexpr BusEvent UnitUnlockRequest{"UnitUnlockRequest", &Board::unlockingUnit};
inline constexpr BusEvent UnitUnlockDone{"UnitUnlockDone", &Board::unlockingUnit};
inline constexpr BusEvent UnitReadRequest{"UnitReadRequest", &Board::readingUnit};
inline constexpr BusEvent UnitReadDone{"UnitReadDone", &Board::readingUnit};
inline constexpr BusEvent UnitUnreadRequest{"UnitUnreadRequest", &Board::unreadingUnit};
inline constexpr BusEvent UnitUnreadDone{"UnitUnreadDone", &Board::unreadingUnit};
inline constexpr BusEvent UnitMark{"UnitMark", &Board::markingUnit};
// Uses unitGradingAmount, while UnitLevelUpRequest uses unitLevelingAmount. One request can be
// asked from within the other without mixing up units or amounts.
inline constexpr BusEvent UnitUpgradeRequest{"UnitUpgradeRequest", &Board::upgradingUnit, &Board::unitGradingAmount};
inline constexpr BusEvent UnitUpgradeDone{"UnitUpgradeDone", &Board::upgradingUnit};
// Ask(&hero, 1) first stores the hero in levelingUnit, then 1 in unitLevelingAmount, and only then
// calls the listeners. Validators can therefore already check both values.
inline constexpr BusEvent UnitLevelUpRequest{"UnitLevelUpRequest", &Board::levelingUnit, &Board::unitLevelingAmount};
inline constexpr BusEvent UnitLevelUpDone{"UnitLevelUpDone", &Board::levelingUnit};
inline constexpr BusEvent UnitPromoteDone{"UnitPromoteDone", &Board::promotingUnit};

// --- units in battle
inline constexpr BusEvent UnitInitialize{"UnitInitialize", &Board::initializingUnit};
inline constexpr BusEvent UnitActivate{"UnitActivate", &Board::activatingUnit};
inline constexpr BusEvent UnitEnter{"UnitEnter", &Board::enteringUnit};
// If a listener for unit A reports damage to unit B, the inner report overwrites damagingUnit.
// When it returns, Value() gives B, so keep a reference to A beforehand.
inline constexpr BusEvent UnitDamage{"UnitDamage", &Board::damagingUnit};
inline constexpr BusEvent UnitFade{"UnitFade", &Board::fadingUnit};
// The steps of a unit in battle, from UnitInitialize to UnitDeactivate, each write a separate
// field. Reporting the next step from a listener of the previous one is possible without losing
// the unit.
inline constexpr BusEvent UnitRetire{"UnitRetire", &Board::retiringUnit};
inline constexpr BusEvent UnitDissolve{"UnitDissolve", &Board::dissolvingUnit};
inline constexpr BusEvent UnitExit{"UnitExit", &Board::exitingUnit};
inline constexpr BusEvent UnitDeactivate{"UnitDeactivate", &Board::deactivatingUnit};
inline constexpr BusEvent OnCinematicStateExit{"OnCinematicStateExit", &Board::cinematicStateExitUnit};
inline constexpr BusEvent NpcEnter{"NpcEnter", &Board::npcEnterUnitModel};
// Handlers choose their argument by type. One that can't take the ability gets abilityCastingUnit
// instead, as Find() moves on to the next field. Value() still returns the ability.
inline constexpr BusEvent AbilityCast{"AbilityCast", &Board::castingAbility, &Board::abilityCastingUnit};
inline constexpr BusEvent AbilityHit{"AbilityHit", &Board::hittingAbility, &Board::hittingUnit};
inline constexpr BusEvent AbilityGet{"AbilityGet", &Board::gettingAbility, &Board::abilityGettingUnit};

// --- equipment of factions
inline constexpr BusEvent FactionEquipItemRequest{"FactionEquipItemRequest", &Board::itemEquippingFaction,
                                                  &Board::itemEquippingFactionDeckIndex,
                                                  &Board::itemEquippingFactionSlotIndex, &Board::equippingFactionItem};
// Takes the faction, deck index, slot index and item in this order, like the request. If both
// indexes have the same type, the compiler won't notice when they are swapped.
inline constexpr BusEvent FactionEquipItemDone{"FactionEquipItemDone", &Board::itemEquippingFaction,
                                               &Board::itemEquippingFactionDeckIndex,
                                               &Board::itemEquippingFactionSlotIndex, &Board::equippingFactionItem};
// None of these four fields is shared with equipping. A listener can take off the old item during
// FactionEquipItemRequest, and the faction, indexes and item of that request stay as they were.
inline constexpr BusEvent FactionUnequipItemRequest{
    "FactionUnequipItemRequest", &Board::itemUnequippingFaction, &Board::itemUnequippingFactionDeckIndex,
    &Board::itemUnequippingFactionSlotIndex, &Board::unequippingFactionItem};
inline constexpr BusEvent FactionUnequipItemDone{
    "FactionUnequipItemDone", &Board::itemUnequippingFaction, &Board::itemUnequippingFactionDeckIndex,
    &Board::itemUnequippingFactionSlotIndex, &Board::unequippingFactionItem};
inline constexpr BusEvent FactionEquipDeckFocusRequest{"FactionEquipDeckFocusRequest", &Board::deckEnablingFaction,
                                                       &Board::focusingFactionDeckIndex};
inline constexpr BusEvent FactionEquipDeckFocusDone{"FactionEquipDeckFocusDone", &Board::deckEnablingFaction,
                                                    &Board::focusingFactionDeckIndex};
// Blurring has its own faction and index. With deck 1 gaining focus, a listener can blur deck 0
// and focusingFactionDeckIndex remains 1.
inline constexpr BusEvent FactionEquipDeckBlurRequest{"FactionEquipDeckBlurRequest", &Board::deckDisablingFaction,
                                                      &Board::blurringFactionDeckIndex};
inline constexpr BusEvent FactionEquipDeckBlurDone{"FactionEquipDeckBlurDone", &Board::deckDisablingFaction,
                                                   &Board::blurringFactionDeckIndex};

// --- decks
inline constexpr BusEvent DeckEnableRequest{"DeckEnableRequest", &Board::enablingDeck};
inline constexpr BusEvent DeckEnableDone{"DeckEnableDone", &Board::enablingDeck};
inline constexpr BusEvent DeckDisableRequest{"DeckDisableRequest", &Board::disablingDeck};
inline constexpr BusEvent DeckDisableDone{"DeckDisableDone", &Board::disablingDeck};
inline constexpr BusEvent DeckFocusRequest{"DeckFocusRequest", &Board::focusingDeck};
inline constexpr BusEvent DeckFocusDone{"DeckFocusDone", &Board::focusingDeck};
// This list has no request for blurring a deck, unlike for the decks of factions. Code that wants
// to object has to listen to another event, such as DeckFocusRequest.
inline constexpr BusEvent DeckBlurDone{"DeckBlurDone", &Board::blurringDeck};
// The deck comes first, so Value() returns the deck. IsAbout() with a unit compares
// deckIncludedUnit, provided that a deck can't be passed where a unit is expected.
inline constexpr BusEvent DeckIncludeUnitRequest{"DeckIncludeUnitRequest", &Board::unitIncludingDeck,
                                                 &Board::deckIncludedUnit, &Board::unitIncludingDeckSlotIndex};
inline constexpr BusEvent DeckIncludeUnitDone{"DeckIncludeUnitDone", &Board::unitIncludingDeck,
                                              &Board::deckIncludedUnit, &Board::unitIncludingDeckSlotIndex};
inline constexpr BusEvent DeckExcludeUnitRequest{"DeckExcludeUnitRequest", &Board::unitExcludingDeck,
                                                 &Board::deckExcludedUnit, &Board::unitExcludingDeckSlotIndex};
inline constexpr BusEvent DeckExcludeUnitDone{"DeckExcludeUnitDone", &Board::unitExcludingDeck,
                                              &Board::deckExcludedUnit, &Board::unitExcludingDeckSlotIndex};

// --- contexts and stages
inline constexpr BusEvent ContextEnterRequest{"ContextEnterRequest", &Board::enteringContext,
                                              &Board::enteringContextStageIdx, &Board::enteringContextStageQuality,
                                              &Board::enteringContextReward};
// Writes only the context. The stage index, quality and reward of the latest ContextEnterRequest
// remain in the blackboard, but a request asked in between would have replaced them.
inline constexpr BusEvent ContextEnterDone{"ContextEnterDone", &Board::enteringContext};
inline constexpr BusEvent ContextExit{"ContextExit", &Board::exitingContext};
inline constexpr BusEvent ContextEnable{"ContextEnable", &Board::enablingContext};
inline constexpr BusEvent ContextDisable{"ContextDisable", &Board::disablingContext};
inline constexpr BusEvent ContextProgressChange{"ContextProgressChange", &Board::progressChangingContext};
inline constexpr BusEvent ContextProgressUp{"ContextProgressUp", &Board::progressUpContext};
inline constexpr BusEvent ContextProgressDown{"ContextProgressDown", &Board::progressDownContext};
inline constexpr BusEvent ContextMaxProgressChange{"ContextMaxProgressChange", &Board::maxProgressChangingContext};
inline constexpr BusEvent ContextTotalProgressChange{"ContextTotalProgressChange",
                                                     &Board::totalProgressChangingContext};
// Names its target by a model and keeps index and quality apart from those of ContextEnterRequest,
// so neither request disturbs the arguments of the other.
inline constexpr BusEvent StageTranslateRequest{"StageTranslateRequest", &Board::translatingContextModel,
                                                &Board::translatingStageIndex, &Board::translatingStageQuality};
inline constexpr BusEvent StageEnter{"StageEnter", &Board::enteringStage};
inline constexpr BusEvent StageExit{"StageExit", &Board::exitingStage};
inline constexpr BusEvent StageWin{"StageWin", &Board::winningStage};
inline constexpr BusEvent StageLose{"StageLose", &Board::losingStage};
// Reuses the field of StageWin, and its report must pass the stage again. Listeners read
// winningStage in both cases, but only the event's name tells them which moment it is.
inline constexpr BusEvent VictoryNoticeExit{"VictoryNoticeExit", &Board::winningStage};
inline constexpr BusEvent DefeatNoticeExit{"DefeatNoticeExit", &Board::losingStage};
// The word "Request" in a name has no effect. Listeners can veto the event only if the caller uses
// Ask(); with Report(), their exceptions don't reach the caller either.
inline constexpr BusEvent RepeatStageRequest{"RepeatStageRequest"};
inline constexpr BusEvent PhaseEnter{"PhaseEnter", &Board::enteringPhase};
inline constexpr BusEvent PhaseExit{"PhaseExit", &Board::exitingPhase};
// Shares enteringPhase with PhaseEnter but is an event of its own: reporting it doesn't call the
// listeners of PhaseEnter. If both should hear of the last phase, both must be reported.
inline constexpr BusEvent LastPhaseEnter{"LastPhaseEnter", &Board::enteringPhase};
inline constexpr BusEvent LastPhaseExit{"LastPhaseExit", &Board::exitingPhase};
inline constexpr BusEvent OnToggleAutoSkillCast{"OnToggleAutoSkillCast"};
inline constexpr BusEvent OnToggleBoostBattleSpeed{"OnToggleBoostBattleSpeed"};
inline constexpr BusEvent RequestStartCamShake{"RequestStartCamShake"};
inline constexpr BusEvent RequestStopCamShake{"RequestStopCamShake"};
inline constexpr BusEvent RequestStartFlash{"RequestStartFlash"};

// --- screens
inline constexpr BusEvent WindowLoad{"WindowLoad", &Board::loadingWindow};
inline constexpr BusEvent WindowOpen{"WindowOpen", &Board::openingWindow};
// Loading, opening and closing have separate fields, so a listener can close one window while
// another is opening and openingWindow stays the same.
inline constexpr BusEvent WindowClose{"WindowClose", &Board::closingWindow};
inline constexpr BusEvent MaskExit{"MaskExit", &Board::exitingMask};
inline constexpr BusEvent DialogFinish{"DialogFinish", &Board::exitingDialog};
inline constexpr BusEvent MenuUnlock{"MenuUnlock", &Board::unlockingMenu};
// Doesn't say which spot is meant. Adding a field here would change the signature of Report() and
// Ask(), so each caller would have to pass the new value.
inline constexpr BusEvent MapSpotFocus{"MapSpotFocus"};
}
