// The panel that describes a stage before the player starts it: the enemies, the possible rewards, and the price. It is
// part of the map's window and of the nests' window.
#pragma once

#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "screens/battle/stage_widgets.h"

#include <vector>

class StageReference;
class UnitReference;

class UIMapWindow_StageInfo_EnemyInfo : public Behaviour {
    CLASS(UIMapWindow_StageInfo_EnemyInfo, Behaviour)
    FIELDS_OF(Super, sprite, modelLabel)

    Ref<Sprite> sprite;
    Ref<Label> modelLabel;

    void Initialize(const UnitReference& enemy);
};

class UIMapWindow_StageInfo : public Behaviour {
    CLASS(UIMapWindow_StageInfo, Behaviour)
    FIELDS_OF(Super, stageTitle, stageLocation, feeUI, rewardViewList, enemyInfoList, crowdInfoList, levelLabel,
              stageDescription, playLabel, ticketInfo, noTicketInfo, rewardFactorLabel)
    HANDLERS(OnClick_PlayStageButton, OnClick_MoreTicketsButton, OnClick_CloseStageInfoButton)

    Ref<Label> stageTitle, stageLocation, stageDescription;
    UIStageEntryFee feeUI;
    std::vector<Ref<SceneObject>> rewardViewList;
    Ref<Label> rewardFactorLabel; // empty unless the first victory pays more
    // The second list has smaller pictures. It replaces the first if the stage has too many enemies for that one.
    std::vector<Ref<UIMapWindow_StageInfo_EnemyInfo>> enemyInfoList, crowdInfoList;
    Ref<Label> levelLabel; // the difficulty of the stage

    Ref<Label> playLabel;
    Ref<SceneObject> ticketInfo;   // how many tickets the player has
    Ref<SceneObject> noTicketInfo; // replaces `ticketInfo` if the player has too few: the time until the next ticket

    void Refresh(const StageReference& shown);
    void ShowTickets();
    void OnClick_PlayStageButton();
    void OnClick_MoreTicketsButton(); // shows where to get more tickets
    void OnClick_CloseStageInfoButton();

    // Returns all enemies that can appear in the stage, the most important first.
    static std::vector<const UnitReference*> FindEnemies(const StageReference& stage);
    static const UnitReference* FindBoss(const StageReference& stage); // `nullptr` if the stage has none
    // Shows the possible rewards of the stage, one in each frame, and hides the other frames.
    static void ShowRewards(const StageReference& stage, const std::vector<Ref<SceneObject>>& frames);

private:
    const StageReference* stage = nullptr;
};
