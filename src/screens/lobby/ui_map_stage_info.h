// What waits in a night: its enemies, what its chest may hold, and its ticket. The way into battle begins here.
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
    FIELDS_OF(Super, sprite, modelLabel, levelLabel)

    Ref<Sprite> sprite;
    Ref<Label> modelLabel, levelLabel;

    void Initialize(const UnitReference& enemy, const StageReference& stage);
};

class UIMapWindow_StageInfo : public Behaviour {
    CLASS(UIMapWindow_StageInfo, Behaviour)
    FIELDS_OF(Super, stageTitle, stageLocation, feeUI, rewardViewList, enemyInfoList, stageDescription, playLabel,
              ticketInfo, noTicketInfo, rewardFactorLabel)
    HANDLERS(OnClick_PlayStageButton, OnClick_MoreTicketsButton, OnClick_CloseStageInfoButton)

    Ref<Label> stageTitle, stageLocation, stageDescription;
    UIStageEntryFee feeUI;
    std::vector<Ref<SceneObject>> rewardViewList;
    Ref<Label> rewardFactorLabel; // only where the first victory pays more
    std::vector<Ref<UIMapWindow_StageInfo_EnemyInfo>> enemyInfoList;

    Ref<Label> playLabel;
    Ref<SceneObject> ticketInfo, noTicketInfo; // one of the two shows: what is held, or when more comes

    void Refresh(const StageReference& shown);
    void ShowTickets();
    void OnClick_PlayStageButton();
    void OnClick_MoreTicketsButton(); // tells where they can be got
    void OnClick_CloseStageInfoButton();

    // The enemies that the stage's waves draw from, the most important first.
    static std::vector<const UnitReference*> FindEnemies(const StageReference& stage);
    static const UnitReference* FindBoss(const StageReference& stage);

private:
    const StageReference* stage = nullptr;
};
