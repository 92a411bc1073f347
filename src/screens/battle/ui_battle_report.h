// What opens over the field when a battle has ended, victory or defeat. Each leads home, to the same stage again or to
// another one, and pays that stage's ticket. Its buttons are named as what they do: "TownPortal", "RepeatStage",
// "NextStage", "Retry", "Fallback".
#pragma once

#include "engine/animator.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "ui/ui_division.h"

#include <string>
#include <vector>

class Stage;
class StageReference;

class UIBattleReport : public UIDivision {
    CLASS(UIBattleReport, UIDivision)
    FIELDS_OF(Super, animator, framePivot, titleLabel, buttons, activateButtonOnEnter, music, noTicketInfo, lostChests,
              lostChestsLabel)
    HANDLERS(OnClick, OnClick_MoreTicketsButton, OnEnterEnd, OpenChest, OnExitEnd)

    Ref<Animator> animator; // plays "Enter" and "Exit"
    Ref<Widget> framePivot;
    Ref<Label> titleLabel;
    std::vector<Ref<Button>> buttons;
    bool activateButtonOnEnter = false;
    std::string music;             // the playlist behind it
    Ref<SceneObject> noTicketInfo; // shows while a way on can't be paid: when more tickets come, and from where
    Ref<SceneObject> lostChests;   // shows when chests found no room in the bag
    Ref<Label> lostChestsLabel;
    Ref<Stage> stage;

    // Opens the notice T for a stage that has ended.
    template <class T>
    static void Open(Stage& stage, const std::string& title)
    {
        Open(T::className, stage, title);
    }
    virtual void Initialize(Stage& ended, const std::string& title);

    // --- what the template's animations and buttons call
    void OnClick() override;
    void OnClick_MoreTicketsButton();
    void OnEnterEnd();
    virtual void OpenChest() {}
    void OnExitEnd();

    UIDivisionCategory category() const override { return UIDivisionCategory::UINotice; }
    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
    void OnDisableSubRoutine() override;

protected:
    virtual void OnClickRoutine(const std::string& actionName) = 0;
    virtual void OnEndPlay() = 0;
    // Shows what the ways on cost now; false when one of them can't be paid.
    virtual bool ShowFees() = 0;

    // The windows and questions that lie over the battle.
    static std::vector<SceneObject*> OpenScreens();
    void SetButtonActive(bool active);
    // Takes away the way of this name, which leads nowhere now; the two others close the gap.
    void RemoveWay(const std::string& name);
    // What stands beside a thing that has come or gone moves up.
    static void LayOutExtras(SceneObject& changed);
    // Pays the stage's ticket and goes there, by a number that may lie beyond the row's. False when the ticket can't be
    // paid or the game is on its way elsewhere.
    bool PayAndEnter(const StageReference& target, int stageIndex);
    // Home, where the map of the scenario opens.
    void ReturnToLobby(int lobbyIndex);

    // All stays as it is until the mask covers it.
    void Leave();

    bool isLeaving = false; // one way is taken; further taps count for nothing

private:
    static void Open(const char* notice, Stage& stage, const std::string& title);
    void ShowTickets();
    void ShowLostChests();
};
