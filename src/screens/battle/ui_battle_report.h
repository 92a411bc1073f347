// The base of the notices that open after a victory or defeat. Their buttons lead to the lobby, to the same stage again
// or to another stage, and pay that stage's ticket. A button's object has the name of its action: "TownPortal",
// "RepeatStage", "NextStage", "Retry" or "Fallback".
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
    std::string music;             // the playlist to play while the notice is open
    Ref<SceneObject> noTicketInfo; // says when the next ticket comes; shown while one of the stages can't be paid for
    Ref<SceneObject> lostChests;   // shown if chests were lost because the bag was full
    Ref<Label> lostChestsLabel;
    Ref<Stage> stage;

    // Closes all windows, popups and questions, and opens the notice T for a stage that has ended.
    template <class T>
    static void Open(Stage& stage, const std::string& title)
    {
        Open(T::className, stage, title);
    }
    virtual void Initialize(Stage& ended, const std::string& title);

    // --- called by the template's animations and buttons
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
    // Shows the fees of the stages that the notice offers. Returns whether the player can pay each of them.
    virtual bool ShowFees() = 0;

    // Returns the open windows, popups and questions.
    static std::vector<SceneObject*> OpenScreens();
    void SetButtonActive(bool active);
    // Removes a button whose action is impossible, and moves the other two together.
    void RemoveButton(const std::string& name);
    // Rearranges the row of an object that was shown or hidden.
    static void LayOutExtras(SceneObject& changed);
    // Pays for a stage and changes to it. `stageIndex` is the stage's number, since one row can serve several stages.
    // Returns false if the player can't pay, or if the game is already changing the stage.
    bool PayAndEnter(const StageReference& target, int stageIndex);
    // Changes to the lobby, where the map or, after a siege, the window of the nests opens, unless the guide has news.
    void ReturnToLobby(int lobbyIndex);

    // Begins to close the notice, which stays visible until a UIMask covers it.
    void Leave();

    bool isLeaving = false; // while true, taps are ignored

private:
    static void Open(const char* notice, Stage& stage, const std::string& title);
    void ShowTickets();
    void ShowLostChests();
};
