// A battle in which the player attacks an enemy nest. Guards defend the nest, and more enemies come out from time to
// time. After a while the nest catches fire: it sends no more enemies then, and loses health until it falls.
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
    // Guards stay at their posts, but enemies of later phases walk to the heroes' posts: if they waited, they could be
    // shot from a distance. The scene can't say so, because its posts of phase 0 serve all phases.
    SceneObject* GetUnitDestinationPosition(int phaseIndex, UnitFactionName faction, UnitCategoryName category,
                                            int slotIndex) const override;
    bool CheckStageWin() const override;
    bool CheckStageLose() const override;
    bool CheckPhaseWin() const override;
    bool isNextWaveDue() const override;

private:
    std::vector<Unit*> AllNests() const;
    std::vector<Unit*> FindNests() const; // nests that haven't fallen
    bool hasFallen() const;               // whether all nests have fallen; the last may still be visible
    void ShowFire(Unit& nest) const;
    Coroutine BurnDown();
    Coroutine FallWithTheNest();

    bool isBurning = false;
};
