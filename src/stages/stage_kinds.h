// The kinds of stages: the lobby, scenes without a battle, and battles (battle_stage.h), which are decided in their own
// ways. The siege has a file of its own.
#pragma once

#include "stages/battle_stage.h"

class BaseStage : public Stage {
public:
    using Stage::Stage;

    void OnPhaseEnter(Phase& phase) override; // shows where one is

protected:
    Routine OnStageEnterRoutine() override;
    virtual void OpenScreens();
};

class CinemaStage : public BaseStage {
public:
    using BaseStage::BaseStage;
    bool useCombatantDeck() const override { return false; }

protected:
    void OpenScreens() override {}
};

// The player holds his core against all waves.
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

// Two sides at their own posts, and no end of its own. No stage uses it yet: those of its mode are without a battle.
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
