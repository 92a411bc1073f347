// The subclasses of Stage for the lobby, for scenes without a battle, and for battles other than a siege.
#pragma once

#include "stages/battle_stage.h"

// The lobby.
class BaseStage : public Stage {
public:
    using Stage::Stage;

    void OnPhaseEnter(Phase& phase) override; // shows the name of the location

protected:
    Coroutine OnStageEnterRoutine() override;
    virtual void OpenScreens();
};

// A scene without heroes and screens. No stage uses it yet.
class CinemaStage : public BaseStage {
public:
    using BaseStage::BaseStage;
    bool useCombatantDeck() const override { return false; }

protected:
    void OpenScreens() override {}
};

// A battle in which the player defends their core until all enemies are defeated.
class DefenceStage : public BattleStage {
public:
    using BattleStage::BattleStage;
    void OnCreate() override;
    bool useTurretDeck() const override { return true; }
    bool useCoreDeck() const override { return true; }

protected:
    UnitFactionName contestedSide(UnitFactionName) const override { return UnitFactionName::Player; }
    bool CheckStageWin() const override;
    bool CheckStageLose() const override;
    bool CheckPhaseWin() const override;
};

// A battle without victory or defeat, in which both factions stay at their posts. Not used yet: stages with
// StageMode::Arena become a BaseStage.
class ArenaStage : public BattleStage {
public:
    using BattleStage::BattleStage;
    int combatantSequencialEnteringPhaseIndex() const override { return 0; }
    void OnPhaseExit(Phase& phase) override;

protected:
    void OpenScreens() override {}
    UnitFactionName contestedSide(UnitFactionName side) const override { return side; }
    bool CheckStageWin() const override { return false; }
    bool CheckStageLose() const override { return false; }
    bool CheckPhaseWin() const override { return false; }
};
