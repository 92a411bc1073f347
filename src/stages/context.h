// A game mode, such as the lobby or the scenario, with the player's progress in it: where he is, how far he came,
// and what he is still owed for beginning anew. It answers "StageTranslateRequest" and "ContextEnterRequest".
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"
#include "data/trigger.h"
#include "stages/context_snapshot.h"
#include "units/lobby_mark.h"

class AssetReward;
class Context;
class ContextTable;
class Phase;
class Stage;

class ContextReference : public InstanceReference {
public:
    ContextName model = ContextName::None;
    ContextName stageModel = ContextName::None; // whose stages it plays
    ContextName deckModel = ContextName::None;  // whose decks it fields
    bool initialState = false;
    int initialStageIdx = 0, minStageIdx = 0;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override;
};

// Where the player is in one mode. Every change is saved and told to the bus.
class ContextStageControl {
public:
    static constexpr int stagesOfQuality = 200; // the nights of a difficulty

    explicit ContextStageControl(Context& context) : context(context) {}

    int currentStageIdx() const;
    StageQuality currentStageQuality() const;
    int minStageIdx() const;
    int maxStageIdx() const; // the furthest, at maxStageQuality
    StageQuality maxStageQuality() const;
    bool HasWon(StageQuality quality, int idx) const;
    std::int64_t totalStageIdx() const;

    void SetCurrentStage(StageQuality quality, int idx);
    // Unless he has come further: who fights an earlier night again doesn't go back.
    void AdvanceTo(StageQuality quality, int idx);
    // Both only upward.
    void SetMaxStageIdx(StageQuality quality, int idx);
    void SetTotalStageIdx(std::int64_t value);
    // The furthest night: when there is a new one, and at each start, for another player may have sent his own since.
    void TellRanking() const;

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

    // The player's deck that fights in a phase: -1 for none.
    virtual int GetPlayerPhaseDeckIndex(int phaseIndex, UnitCategoryName category) const;

    // What is owed for entering, by asset, until the player is there.
    const OrderedMap<std::string, std::int64_t>& reentryReward() const { return snapshot->reward_reentry; }
    // Adds to it. The last one of a request is saved, with those before it.
    void SetReentryReward(const AssetReward& reward, bool save);

    // --- told by the stage
    void OnStageEnter(const Stage& stage);
    virtual void OnPhaseEnter(Phase&) {}
    void OnStageExit();

private:
    void TranslateContext();
    void GetReentryReward();
};

// The chosen heroes stand there.
class Lobby : public Context {
public:
    using Context::Context;
    int GetPlayerPhaseDeckIndex(int, UnitCategoryName) const override { return -1; }
    void OnPhaseEnter(Phase& phase) override;
};

// In each phase another deck fights.
class Arena : public Context {
public:
    using Context::Context;
    int GetPlayerPhaseDeckIndex(int phaseIndex, UnitCategoryName category) const override
    {
        return category == UnitCategoryName::Combatant ? phaseIndex : -1;
    }
};

struct ContextExtension {
    // None when there is no such mode.
    static Context* ToContext(ContextName model);
};

class ContextTable : public ReservedDatabase<ContextTable, Context, ContextSnapshot, ContextReference> {
    CLASS(ContextTable, Database)
    void RefreshNewMark() { newMark.Refresh(); }
    bool usePostprocessInstanceList() const override { return true; }
    Routine PostprocessInstanceList() override;

protected:
    Context& GetInstanceToAllocate(ContextReference& reference, std::shared_ptr<ContextSnapshot> snapshot) override;

private:
    // Whether a mode has opened that the player hasn't looked at.
    LobbyMark newMark{NewMarkKey::DungeonOpened, [this] {
                          return InstanceExists([](const Context& each) {
                              return each.isEnable() && each.isNew() && !each.reference->initialState;
                          });
                      }};
};
