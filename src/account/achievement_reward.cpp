/*
 * Turns one row of text into an achievement reward and carries it out. The constructor has Read
 * choose the kind and store up to two functions, Unlock and OnExecute, which Execute runs later.
 * Parameters are parsed once, on reading, while assets, menus, spots and dialogs are looked up
 * when a stored function runs. The dialog and the nickname popup clear autoProgress, so their
 * events move the achievement on instead of Execute, provided that isUnderway() holds.
 */
#include "account/achievement.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/rank_colors.h"
#include "common/translation.h"
#include "core/query_parameter.h"
#include "engine/log.h"
#include "events/events.h"
#include "figures/figure.h"
#include "items/item.h"
#include "items/recipes.h"
#include "stages/context.h"
#include "stages/stage.h"
#include "ui/cutscenes/dialog.h"
#include "ui/menu.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"
#include "units/unit.h"
#include "units/unit_recipes.h"

AchievementReward::AchievementReward(Achievement& achievement, int index, const QueryData& text)
    : achievement(achievement), index(index)
{
    // An exception from Read ends here: the log gets the row's kind, the achievement's MID and the
    // reason. The reward still exists, with just the functions that were stored before the
    // failure.
    try {
        Read(text);
    } catch (const std::exception& error) {
        Log::Error(FormatText(Achievement::LOG_FORMAT_INVALID_ACTION_NAME,
                              text.app + " (" + achievement.MID() + ": " + error.what() + ")"));
    }
}

bool AchievementReward::hasStarted() const
{
    // operator[] checks no bounds, so `index` must be lower than the number of saved flags.
    return achievement.snapshot->reward_state[index];
}

bool AchievementReward::isUnderway() const
{
    // Both parts count: an event that comes before this reward has started, or while the
    // achievement stands at another reward, must not move it on.
    return hasStarted() && achievement.rewardIndex() == index;
}

void AchievementReward::Execute()
{
    // Unlock comes first because OnExecute can build on it: UnlockSpotData opens the spot and then
    // makes it the current stage. A kind may leave either one unset.
    if (Unlock) Unlock();
    if (OnExecute) OnExecute();
    // Kinds that wait for an event stop here. Their listeners call RewardProgress() later, and a
    // report now would skip the wait.
    if (!autoProgress) return;
    Events::RewardProgress.Report(&achievement);
}

namespace {
template <class Data>
Data* FindData(const std::vector<Ref<Data>>& list, const std::string& name)
{
    // Passes over empty entries and takes the first match. Callers have to test the result, since
    // an unknown name gives nullptr.
    for (const Ref<Data>& data : list)
        if (data && data->name == name) return data.Get();
    Log::Error(FormatText("Menu Not Found: {0}", name));
    return nullptr;
}

// Unlocks a spot of the map, and the mode that it belongs to.
void UnlockSpot(const std::string& name)
{
    SpotData* spot = FindData(MenuTable::i->spotDataList, name);
    if (!spot) return;
    spot->Unlock();
    Context* mode = ContextExtension::ToContext(spot->context);
    if (mode && !mode->isEnable()) mode->SetEnable(true);
}

void GoToSpot(const std::string& name)
{
    const SpotData* spot = FindData(MenuTable::i->spotDataList, name);
    if (Context* mode = spot ? ContextExtension::ToContext(spot->context) : nullptr)
        mode->stageControl.SetCurrentStage(spot->quality, spot->idx);
}

std::string NameOf(Rarity rarity)
{
    return Translation::Get(RarityExtensions::ToTranslationKey(rarity));
}

void UnlockItemRecipes(Rarity rarity)
{
    for (ItemRecipe* recipe : ItemRecipeTable::i->instanceList) {
        const ItemReference* made = recipe->itemReference();
        // Unless all rarities are wanted, a recipe without a known item is skipped too, as there
        // is no rarity to compare. Recipes that are already unlocked get no second request.
        if (recipe->isUnlocked() || (rarity != Rarity::All && !(made && made->rarity == rarity))) continue;
        Events::ItemRecipeUnlockRequest.Ask(recipe);
    }
}

// Unlocks the recipe of this model, or all recipes if `model` is empty.
void UnlockUnitRecipes(const std::string& model)
{
    for (UnitRecipe* recipe : UnitRecipeTable::i->instanceList) {
        if (recipe->isUnlocked() || (!model.empty() && recipe->model() != model)) continue;
        Events::UnitRecipeUnlockRequest.Ask(recipe);
    }
}

// Plays a notice about a new feature, with the icon of its button.
void ShowFeatureUnlocked(const char* title, const char* icon)
{
    UIDefaultNotice::Play(true,
                          {Translation::Get("Battle_ModeOpened_FORMAT", Translation::Get(title)), "Common", icon});
}

void SetFadingUnitState(FigureStateID state)
{
    const Unit* unit = Events::UnitFade.Value();
    if (unit && unit->figure && unit->figure->AI) unit->figure->AI->SetFigureStateID(state);
}
}

void AchievementReward::Read(const QueryData& text)
{
    using Type = AchievementRewardType;
    const auto ask = [](const BusEvent<>& event) { return [event] { event.Ask(); }; };

    switch (StringAndGenericTypeExchangeExtension::ToType<Type>(text.app)) {
    // Thrown for the constructor to log, so that a row without a kind doesn't pass unnoticed as an
    // empty reward.
    case Type::None: throw std::invalid_argument("It does nothing");
    case Type::PlatformAchievement: break;
    case Type::OpenDialog: {
        // Kept as a function, so that the dialog is looked up afresh both when it is played and
        // when a dialog finishes.
        const auto find = [model = Parameter<std::string>(text, "model")] { return DialogTable::FindDialog(model); };
        autoProgress = false;
        OnExecute = [find] {
            if (const Dialog* dialog = find()) dialog->Play();
        };
        // Compares addresses: the end of another dialog doesn't count, nor does that of the same
        // dialog outside this reward's turn.
        const auto isAwaited = [this, find](const Dialog& dialog) { return isUnderway() && &dialog == find(); };
        // The lambdas hold `this`, so the reward must stay at its address for as long as the
        // achievement listens.
        achievement.ListenFor(Events::DialogFinish, isAwaited, [this](Dialog&) { achievement.RewardProgress(); });
        break;
    }
    case Type::AddAsset:
        content = {ChestContentType::Asset, Parameter<std::string>(text, "model"), Parameter<int>(text, "amount")};
        // The lambda keeps its own copy of the content. Add() limits the amount to the asset's
        // range, so the player may get less than `given.value`.
        OnExecute = [given = *content] {
            if (Asset* asset = AssetExtension::ToAssetEntity(given.model)) asset->Add(given.value);
        };
        break;
    case Type::CreateUnit:
        // For a unit, the content's value holds the stars, not an amount.
        content = {ChestContentType::Unit, Parameter<std::string>(text, "model"), Parameter<int>(text, "star")};
        OnExecute = [given = *content] {
            const Unit* unit =
                Unit::Create(true, UnitFactionName::Player, given.model, static_cast<int>(given.value), 1);
            if (unit && UI::i) UINotice::PlayQueued("UICreateUnitNotice", {unit->SID()});
        };
        break;
    case Type::LoadStage:
        OnExecute = [context = Parameter<ContextName>(text, "context"),
                     quality = Parameter<StageQuality>(text, "quality"), idx = Parameter<int>(text, "index")] {
            if (MenuTable::i->FindSpot(context, quality, idx)) Stage::Translate(context, quality, idx);
        };
        break;
    case Type::SetFadingUnitState:
        OnExecute = [state = Parameter<FigureStateID>(text, "figureStateID")] { SetFadingUnitState(state); };
        break;
    case Type::CreateNickname:
        autoProgress = false;
        OnExecute = [] { UI::OpenUI("Popups", "UICreateNicknamePopup"); };
        // Waits for the changed nickname, not for the popup to close.
        achievement.Listen(Events::ChangeNicknameDone, {.validator = {&achievement, [this] { return isUnderway(); }},
                                                        .confirm = Bind<&Achievement::RewardProgress>(&achievement)});
        break;
    case Type::UnlockMenuData:
        Unlock = [model = Parameter<std::string>(text, "model")] {
            if (MenuData* data = FindData(MenuTable::i->menuDataList, model)) data->Unlock();
        };
        break;
    case Type::UnlockSpotData:
        Unlock = [model = Parameter<std::string>(text, "model")] { UnlockSpot(model); };
        OnExecute = [model = Parameter<std::string>(text, "model")] { GoToSpot(model); };
        break;
    case Type::SetTutorialComplete: OnExecute = [] { Account::i->SetTutorialComplete(); }; break;
    case Type::UnlockAutoSkillCast:
        Unlock = ask(Events::UnlockAutoSkillCastRequest);
        OnExecute = [] { ShowFeatureUnlocked("Battle_AutoTitle", "Icon_Menu_Skill"); };
        break;
    case Type::UnlockBattleSpeed:
        Unlock = ask(Events::UnlockBattleSpeedRequest);
        OnExecute = [] { ShowFeatureUnlocked("Battle_SpeedTitle", "Icon_Menu_Timer"); };
        break;
    case Type::CreateItem:
        content = {ChestContentType::Item, Parameter<std::string>(text, "model"), 0};
        OnExecute = [model = content->model] {
            // The item is created even without a UI; just the notice needs one.
            const Item* item = Item::Create(model);
            if (item && UI::i) UINotice::PlayQueued("UICreateItemNotice", {item->SID()});
        };
        break;
    case Type::UnlockItemRecipe:
        Unlock = [rarity = Parameter<Rarity>(text, "rarity")] { UnlockItemRecipes(rarity); };
        OnExecute = [rarity = Parameter<Rarity>(text, "rarity")] {
            // The notice and the mark come even if all matching recipes were unlocked before.
            UIDefaultNotice::Play({Translation::Get("Achievement_Notice_ITEM_RECIPE_UNLOCKED_FORMAT", NameOf(rarity))});
            UINewMark::SetState(NewMarkKey::ItemRecipeUpdated, true);
        };
        break;
    case Type::UnlockUnitRecipe:
        Unlock = [model = Parameter<std::string>(text, "model")] { UnlockUnitRecipes(model); };
        break;
    case Type::UnlockAllRecipe:
        Unlock = [] {
            UnlockUnitRecipes("");
            UnlockItemRecipes(Rarity::All);
        };
        OnExecute = [] {
            UIDefaultNotice::Play(
                true, {Translation::Get("Achievement_Notice_ALL_RECIPE_UNLOCKED_FORMAT", NameOf(Rarity::Legendary))});
            UINewMark::SetState(NewMarkKey::UnitRecipeUpdated, true);
            UINewMark::SetState(NewMarkKey::ItemRecipeUpdated, true);
        };
        break;
    }
}
