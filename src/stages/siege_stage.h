// A battle in which the player attacks an enemy nest. Guards defend the nest, and more enemies come out from time to
// time. After a while the nest catches fire. It then sends no more enemies, and loses health until it is destroyed.
#pragma once

#include "stages/battle_stage.h"

class SiegeStage : public BattleStage {
public:
    using BattleStage::BattleStage;
    void OnCreate() override;
    void OnPhaseEnter(Phase& phase) override;
    bool useTurretDeck() const override { return true; }
    bool useCoreDeck() const override { return true; }

protected:
    Coroutine OnStageEnterRoutine() override;
    UnitFactionName contestedSide(UnitFactionName) const override { return UnitFactionName::Bot; }
    // Guards stay at their posts. Enemies of later phases walk to the heroes' posts, because heroes could shoot them
    // from a distance if they waited. The scene can't define this: its posts of phase 0 serve all phases.
    SceneObject* GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                            int slotIndex) const override;
    bool CheckStageWin() const override;
    bool CheckStageLose() const override;
    bool CheckPhaseWin() const override;
    bool isNextWaveDue() const override;

private:
    std::vector<Unit*> AllNests() const;
    std::vector<Unit*> FindNests() const; // nests that aren't destroyed
    bool hasFallen() const;               // whether all nests are destroyed; the last one may still be visible
    void ShowFire(Unit& nest) const;
    Coroutine BurnDown();
    Coroutine FallWithTheNest();

    bool isBurning = false;
};
