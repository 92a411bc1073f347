// The ranking in the lobby. It has three boards: battle power, stages won, and account level. The names and scores come
// from the ranking service (rank_data_controller.h).
#pragma once

#include "engine/atlas.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/sprite.h"
#include "services/rank_player.h"
#include "ui/widgets/tab.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

// A line of a board.
class ItemView : public Behaviour {
    CLASS(ItemView, Behaviour)
    FIELDS_OF(Super, firstObj, secondObj, thirdObj, ownObj, RankingText, NameText, RankNumber)

    struct ItemData {
        int Ranking = 0; // the player's rank; the best is 1
        std::string Name;
        std::string RankNumber; // the score
        bool isOwn = false;
    };

    Ref<SceneObject> firstObj, secondObj, thirdObj; // medals, each shown only for its rank
    Ref<SceneObject> ownObj;                        // marks the player's own line
    Ref<Label> RankingText, NameText, RankNumber;

    void SetData(const ItemData& data);
};

class RankController : public Behaviour, public RankPlayer {
    CLASS(RankController, Behaviour)
    FIELDS_OF(Super, rankType, viewTemplate, list, powerToggle, LevelPassToggle, levelToggle, RankTypeText,
              myRankValueTxt, emptyNotice, screenshotContent, showScreenshotImg)
    HANDLERS(OnSwitchRankDataViewBtnClick, OnShareScreenShotBtnClick, CloseRankPlan)

    OmbrecastRankType rankType = OmbrecastRankType::Power; // the visible board
    Ref<SceneObject> viewTemplate;                         // the template of a line
    Ref<ScrollView> list;                                  // its first child holds the lines
    Ref<UITab> powerToggle, LevelPassToggle, levelToggle;
    Ref<Label> RankTypeText, myRankValueTxt;
    Ref<SceneObject> emptyNotice;       // shown while the board has no lines
    Ref<SceneObject> screenshotContent; // a preview of the picture that the player shares
    Ref<Texture> showScreenshotImg;
    Ref<SceneObject> BoardMask; // darkens the lobby until the ranking closes

    static const char* GetRankTypeStr(OmbrecastRankType type);

    void SwitchRankDataView(OmbrecastRankType type);
    void OnSwitchRankDataViewBtnClick();
    void OnShareScreenShotBtnClick();
    void CloseRankPlan();

    void OnStart() override;
    void OnEnable() override;

private:
    void ShowList();
    void ShowOwnPlace(const Board& board);
    Coroutine Share();

    std::map<OmbrecastRankType, Board> rankResponseDic; // the boards received since the ranking was opened
    std::vector<Ref<ItemView>> lines;
    std::unique_ptr<Picture> screenShot;
    Vector3 screenshotPlace;
    bool isSharing = false;
};
