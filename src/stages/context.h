// A context is a game mode, such as the lobby or the scenario. It saves the player's progress in this mode, and the
// rewards for entering it until they are paid. It also carries out "StageTranslateRequest" and "ContextEnterRequest".
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"
#include "events/trigger.h"
#include "stages/context_snapshot.h"
#include "units/new_mark_keeper.h"

class AssetReward;
class Context;
class ContextTable;
class Phase;
class Stage;

class ContextReference : public InstanceReference {
public:
    ContextName model = ContextName::None;
    ContextName stageModel = ContextName::None; // the context whose rewards and achievements are used in this one
    ContextName deckModel = ContextName::None;  // the context whose player decks are used in this one
    bool initialState = false;
    int initialStageIdx = 0, minStageIdx = 0;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
};

// The player's progress in one context. Saves every change and reports it on the bus.
class ContextStageControl {
public:
    static constexpr int stagesOfQuality = 200; // stages per difficulty in the scenario

    explicit ContextStageControl(Context& context) : context(context) {}

    int currentStageIdx() const;
    StageQuality currentStageQuality() const;
    int minStageIdx() const;
    int maxStageIdx() const; // the furthest stage won, at maxStageQuality()
    StageQuality maxStageQuality() const;
    bool HasWon(StageQuality quality, int idx) const;
    std::int64_t totalStageIdx() const;

    void SetCurrentStage(StageQuality quality, int idx);
    // Sets the current stage unless the player is further already: replaying an earlier stage doesn't move them back.
    void AdvanceTo(StageQuality quality, int idx);
    // Both do nothing if the value isn't higher than the old one.
    void SetMaxStageIdx(StageQuality quality, int idx);
    void SetTotalStageIdx(std::int64_t value);
    // Stores the furthest scenario stage as the score on this device. If the score rises, also sends it to the ranking.
    // Called at each start, too, because the stored score may be another player's.
    void UpdateRanking() const;

private:
    Context& context;
};

class Context : public ReservedInstance<ContextSnapshot, ContextReference, ContextTable>, public ITriggerEventListener {
public:
    static constexpr const char* LOG_FORMAT_ENTITY_LIST =
        "<color=#FFFFFF>{0}</color> => state: {1}, Stage Index: {2} ({3}/{4}/{5})";

    Context(ContextReference* reference, std::shared_ptr<ContextSnapshot> snapshot);
    void OnCreate() override;
    std::string ToString() const override;

    ContextStageControl stageControl;
    ContextName model() const { return reference->model; }
    ContextName stageModel() const { return reference->stageModel; }
    ContextName deckModel() const { return reference->deckModel; }
    bool isEnable() const { return snapshot->state; }
    void SetEnable(bool value);

    // Returns the index of the player's deck for a phase, or -1 if the phase has none.
    virtual int GetPlayerPhaseDeckIndex(int phaseIndex, UnitCategoryName category) const;

    // The unpaid rewards for entering, as amounts by asset. Paid when the mask closes after the player has entered.
    const OrderedMap<std::string, std::int64_t>& reentryReward() const { return snapshot->reward_reentry; }
    // Adds an unpaid reward. Pass `save` with the last reward of a request: it saves the earlier ones, too.
    void SetReentryReward(const AssetReward& reward, bool save);

    // --- called by the stage
    void OnStageEnter(const Stage& stage);
    virtual void OnPhaseEnter(Phase&) {}
    void OnStageExit();

private:
    void TranslateContext();
    void GetReentryReward();
};

// The lobby, where the heroes of the player's current scenario deck stand.
class Lobby : public Context {
public:
    using Context::Context;
    int GetPlayerPhaseDeckIndex(int, UnitCategoryName) const override { return -1; }
    void OnPhaseEnter(Phase& phase) override;
};

// A context in which each phase uses another of the player's decks.
class Arena : public Context {
public:
    using Context::Context;
    int GetPlayerPhaseDeckIndex(int phaseIndex, UnitCategoryName category) const override
    {
        return category == UnitCategoryName::Combatant ? phaseIndex : -1;
    }
};

struct ContextExtension {
    // Returns `nullptr` if there is no such context.
    static Context* ToContext(ContextName model);
};

class ContextTable : public ReservedDatabase<ContextTable, Context, ContextSnapshot, ContextReference> {
    CLASS(ContextTable, Database)
    void RefreshNewMark() { newMark.Refresh(); }
    bool usePostprocessInstanceList() const override { return true; }
    Coroutine PostprocessInstanceList() override;

protected:
    Context& GetInstanceToAllocate(ContextReference& reference, std::shared_ptr<ContextSnapshot> snapshot) override;

private:
    // Shows a badge in the lobby while the player hasn't looked at a newly unlocked context.
    NewMarkKeeper newMark{NewMarkKey::DungeonOpened, [this] {
                              return InstanceExists([](const Context& each) {
                                  return each.isEnable() && each.isNew() && !each.reference->initialState;
                              });
                          }};
};
