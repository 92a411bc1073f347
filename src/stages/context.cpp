/*
 * Keeps the saved progress of game modes and carries out requests to enter them. Setters of
 * progress write to the context's snapshot, mark it as changed and report the change. A request to
 * enter passes its values through the shared trigger blackboard: the stage is set, the rewards are
 * stored as unpaid, and the stage is translated to. Payment waits for the mask's exit while a
 * stage of this context is current. Once the table's instances exist, map entries that the saved
 * progress has earned are opened, too.
 */
#include "stages/context.h"

#include "account/account.h"
#include "account/asset.h"
#include "common/platform_services.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "events/events.h"
#include "stages/deck.h"
#include "stages/phase.h"
#include "stages/stage.h"
#include "ui/menu.h"
#include "ui/ui_notice.h"

#include <algorithm>
#include <utility>

DEFINE_CLASS(ContextTable)

void ContextReference::SubInitializeData(const InstanceScheme& row)
{
    stageModel = row["model_stage"];
    deckModel = row["model_deck"];
    initialState = row["initial_state"];
    initialStageIdx = row["initial_stage_idx"];
    minStageIdx = row["min_stage_idx"];
    MID = std::string(EnumName(model));
}

// A new save starts with the values of the table. The total begins at the minimum stage, and as
// SetTotalStageIdx() accepts just higher values, it can't fall below that later.
ContextSnapshot::ContextSnapshot(const ContextReference& reference)
    : ModelSnapshot(reference), state(reference.initialState), stage_idx_current(reference.initialStageIdx),
      stage_idx_min(reference.minStageIdx), stage_idx_total(reference.minStageIdx)
{}

// --- progress

int ContextStageControl::currentStageIdx() const
{
    return context.snapshot->stage_idx_current;
}
StageQuality ContextStageControl::currentStageQuality() const
{
    return context.snapshot->stage_quality_current;
}
int ContextStageControl::minStageIdx() const
{
    return context.snapshot->stage_idx_min;
}
int ContextStageControl::maxStageIdx() const
{
    return context.snapshot->stage_idx_max;
}
StageQuality ContextStageControl::maxStageQuality() const
{
    return context.snapshot->stage_quality_max;
}

bool ContextStageControl::HasWon(StageQuality quality, int idx) const
{
    // Pairs compare the quality first and the index second. If the furthest win is stage 5 of
    // quality 1, stage 150 of quality 0 counts as won, but stage 6 of quality 1 doesn't.
    return std::pair(quality, idx) <= std::pair(maxStageQuality(), maxStageIdx());
}

// When the difficulty changes, the events mean the opposite of their names: a lower difficulty reports
// "ContextProgressUp", a higher one "ContextProgressDown".
void ContextStageControl::SetCurrentStage(StageQuality quality, int idx)
{
    ContextSnapshot& saved = *context.snapshot;
    idx = std::max(idx, saved.stage_idx_min);
    const StageQuality oldQuality = saved.stage_quality_current;
    const int oldIdx = saved.stage_idx_current;
    saved.stage_quality_current = quality;
    saved.stage_idx_current = idx;

    TriggerBlackboard& blackboard = Trigger::i->blackboard;
    // Cleared first, so that listeners can't take a context left over from an earlier change for
    // the current one. This matters because a call may report neither a rise nor a fall.
    blackboard.progressChangingContext = blackboard.progressUpContext = blackboard.progressDownContext = nullptr;
    if (oldQuality > quality || (oldQuality == quality && idx > oldIdx))
        Events::ContextProgressUp.Report(&context);
    else if (oldQuality < quality || idx < oldIdx)
        Events::ContextProgressDown.Report(&context);
    // Setting the same stage again reports no rise or fall, but still gets here: it saves and
    // reports "ContextProgressChange".
    context.SetDirty();
    Events::ContextProgressChange.Report(&context);
}

void ContextStageControl::AdvanceTo(StageQuality quality, int idx)
{
    if (std::pair(quality, idx) > std::pair(currentStageQuality(), currentStageIdx())) SetCurrentStage(quality, idx);
}

void ContextStageControl::SetMaxStageIdx(StageQuality quality, int idx)
{
    ContextSnapshot& saved = *context.snapshot;
    // Winning an old stage again ends here, so it neither saves nor touches the ranking.
    if (HasWon(quality, idx)) return;
    saved.stage_quality_max = quality;
    saved.stage_idx_max = idx;
    context.SetDirty();
    Events::ContextMaxProgressChange.Report(&context);
    UpdateRanking();
}

void ContextStageControl::UpdateRanking() const
{
    if (context.model() != ContextName::Scenario) return; // only the scenario has a ranking
    // The difficulty outweighs the stage: stage 5 of quality 1 scores 205, more than the 200 of
    // stage 200 of quality 0. An index above stagesOfQuality would overlap with the next quality.
    const int score = maxStageIdx() + static_cast<int>(maxStageQuality()) * stagesOfQuality;
    // Has to come before the new score is stored, because it compares with the old one. The new
    // score is stored even if it is lower.
    if (score > Preferences::Int("StoreStage")) PlatformServices::SendRankRecord("LevelPass", score);
    Preferences::SetInt("StoreStage", score); // the ranking screen reads the player's own score here
}

std::int64_t ContextStageControl::totalStageIdx() const
{
    return context.snapshot->stage_idx_total;
}

void ContextStageControl::SetTotalStageIdx(std::int64_t value)
{
    if (value <= totalStageIdx()) return;
    context.snapshot->stage_idx_total = value;
    context.SetDirty();
    Events::ContextTotalProgressChange.Report(&context);
}

// --- the context

Context::Context(ContextReference* reference, std::shared_ptr<ContextSnapshot> snapshot)
    : ReservedInstance(reference, std::move(snapshot)), stageControl(*this)
{}

void Context::OnCreate()
{
    stageControl.UpdateRanking();
    // Contexts share this event, so the validator picks the one that the request names, and the
    // condition holds it back while it is disabled.
    Listen(Events::StageTranslateRequest,
           {.validator = {this, [this] { return Trigger::i->blackboard.translatingContextModel == model(); }},
            .condition = {this, [this] { return isEnable(); }},
            .confirm = {this, [] {
                            const TriggerBlackboard& asked = Trigger::i->blackboard;
                            Stage::Translate(asked.translatingContextModel, asked.translatingStageQuality,
                                             asked.translatingStageIndex);
                        }}});
    Listen(Events::ContextEnterRequest,
           {.validator = Events::ContextEnterRequest.IsAbout(this), .confirm = Bind<&Context::TranslateContext>(this)});
    // The mask can also close over a stage of another context; rewards must wait until the player
    // has arrived in this one.
    Listen(Events::MaskExit,
           {.validator = {this, [this] { return Stage::current() && Stage::current()->context.Get() == this; }},
            .confirm = Bind<&Context::GetReentryReward>(this)});
    Trigger::Register(*this);
}

std::string Context::ToString() const
{
    return FormatText(LOG_FORMAT_ENTITY_LIST, SID(), snapshot->state, snapshot->stage_idx_current,
                      snapshot->stage_idx_min, snapshot->stage_idx_max, snapshot->stage_idx_total);
}

void Context::SetEnable(bool value)
{
    // Changed before the event, so that listeners that call isEnable() already get the new value.
    snapshot->state = value;
    // The mark feeds the badge of ContextTable, which looks for enabled contexts that are still
    // new.
    if (value) SetNew();
    (value ? Events::ContextEnable : Events::ContextDisable).Report(this);
    SetDirty();
}

int Context::GetPlayerPhaseDeckIndex(int phaseIndex, UnitCategoryName category) const
{
    // The player's decks enter in the first phase. Later phases get -1, as does any call without
    // an account.
    if (phaseIndex != 0 || !Account::i) return -1;
    switch (category) {
    case UnitCategoryName::Core: return Account::i->scenarioCoreDeckIndex();
    case UnitCategoryName::Turret: return Account::i->scenarioTurretDeckIndex();
    case UnitCategoryName::Combatant: return Account::i->scenarioCombatantDeckIndex();
    default: return -1;
    }
}

void Context::OnStageEnter(const Stage& stage)
{
    // In the scenario, entering an earlier stage leaves the current one as it is. Elsewhere the
    // current stage follows the entered one, even backwards; a negative index becomes 0 and is
    // then raised to the context's minimum.
    if (model() == ContextName::Scenario)
        stageControl.AdvanceTo(stage.quality(), stage.idx);
    else
        stageControl.SetCurrentStage(stage.quality(), std::max(stage.idx, 0));
    Events::ContextEnterDone.Report(this);
}

void Context::OnStageExit()
{
    Events::ContextExit.Report(this);
}

void Context::TranslateContext()
{
    TriggerBlackboard& blackboard = Trigger::i->blackboard;
    // Must be a copy: SetReentryReward() clears the blackboard's list at the last reward, while
    // the loop below is still running.
    const std::vector<AssetReward> rewards = blackboard.enteringContextReward;
    stageControl.SetCurrentStage(blackboard.enteringContextStageQuality, blackboard.enteringContextStageIdx);
    // Comparing addresses instead of values finds the last element even if the list contains two
    // equal rewards.
    for (const AssetReward& reward : rewards) SetReentryReward(reward, &reward == &rewards.back());
    // Reads the stage back instead of using the blackboard, because SetCurrentStage() may have
    // raised the index to the minimum.
    Stage::Translate(model(), stageControl.currentStageQuality(), stageControl.currentStageIdx());
}

void Context::SetReentryReward(const AssetReward& reward, bool save)
{
    // Amounts of the same asset add up until they are paid: 50 and then 30 leave 80 to pay.
    snapshot->reward_reentry[reward.model] += reward.amount;
    if (!save) return;
    Trigger::i->blackboard.enteringContextReward.clear();
    SetDirty();
}

// Pays the rewards for entering. Opens the notice first, because the notice reads the unpaid rewards.
void Context::GetReentryReward()
{
    if (reentryReward().isEmpty()) return;
    UINotice::Play("UIReentryRewardNotice", {SID()});
    // Empties the saved rewards before paying, so that a listener that gets back here during Add()
    // finds nothing left to pay twice.
    for (const auto& [asset, amount] : std::exchange(snapshot->reward_reentry, {})) {
        Asset* owned = AssetExtension::ToAssetEntity(asset);
        if (!owned) continue;
        owned->Add(amount);
        Log::Warning(FormatText("Entering {0} => {1} +{2}", model(), asset, amount));
    }
    SetDirty();
}

void Lobby::OnPhaseEnter(Phase& phase)
{
    // Takes the combatants of the scenario although this is the lobby, whose own deck index is -1.
    // Without an account it asks for deck 0.
    Deck* deck = DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant,
                                       Account::i ? Account::i->scenarioCombatantDeckIndex() : 0);
    if (deck) phase.stage->StartCoroutine(StageExtension::Initialize(deck, 0));
}

// --- ContextExtension and ContextTable

Context* ContextExtension::ToContext(ContextName model)
{
    if (!ContextTable::i) return nullptr;
    return ContextTable::i->FindInstance([&](const Context& context) { return context.model() == model; });
}

// Unlocks the map as far as the player has won, in case a damaged save has lost some of it.
Coroutine ContextTable::PostprocessInstanceList()
{
    if (!MenuTable::i) co_return;
    for (const Ref<SpotData>& spot : MenuTable::i->spotDataList) {
        const Context* context = ContextExtension::ToContext(spot->context);
        // An entry opens if any stage that leads to it has been won.
        if (!context || !context->stageControl.HasWon(spot->quality, spot->idx)) continue;
        for (const Ref<MenuData>& next : spot->nextUnlockData)
            if (Menu* menu = next ? next->control() : nullptr; menu && !menu->isUnlocked()) {
                // Marking the entry as read keeps a restored unlock from being presented as new.
                // Entries that are unlocked already are skipped, so their mark stays as it was.
                menu->SetUnlock(true);
                menu->MarkAsRead();
            }
    }
}

Context& ContextTable::GetInstanceToAllocate(ContextReference& reference, std::shared_ptr<ContextSnapshot> snapshot)
{
    // The lobby and the arena have classes of their own because they choose decks differently;
    // other modes share Context. A row without a model throws here instead of becoming a context.
    switch (reference.model) {
    case ContextName::None: throw std::runtime_error(FormatText("Context Name Not Found: {0}", reference.model));
    case ContextName::Lobby: return CreateInstance<Lobby>(&reference, std::move(snapshot));
    case ContextName::Arena: return CreateInstance<Arena>(&reference, std::move(snapshot));
    default: return CreateInstance<Context>(&reference, std::move(snapshot));
    }
}
