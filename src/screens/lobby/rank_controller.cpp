/*
 * Shows one of three boards at a time and shares a picture of it. SwitchRankDataView is the
 * centre: it draws what has already been received for a board and asks for the board only if
 * nothing has. The answer goes into rankResponseDic, and ShowList draws from there again. OnEnable
 * empties that store, so answers last for one opening, while the line objects are kept and reused.
 * Sharing runs beside this as a coroutine and touches only the preview.
 */
#include "screens/lobby/rank_controller.h"

#include "common/platform_services.h"
#include "common/translation.h"
#include "core/format.h"
#include "engine/application.h"
#include "engine/screen.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/tween.h"
#include "services/rank_data_controller.h"
#include "ui/ui_default_confirm.h"

DEFINE_CLASS(ItemView)
DEFINE_CLASS(RankController)

void ItemView::SetData(const ItemData& data)
{
    // The counter advances in the if's first part, so a missing medal still uses up its place. For
    // rank 2, only secondObj is shown; for rank 4, none is.
    int place = 0;
    for (const auto& medal : {firstObj, secondObj, thirdObj})
        if (++place; medal) medal->SetActive(data.Ranking == place);
    if (ownObj) ownObj->SetActive(data.isOwn);
    if (RankingText) RankingText->text = std::to_string(data.Ranking);
    if (NameText) NameText->text = data.Name;
    if (RankNumber) RankNumber->text = data.RankNumber;
}

// --- the board

const char* RankController::GetRankTypeStr(OmbrecastRankType type)
{
    static constexpr const char* titles[] = {"战力", "关卡", "等级"};
    // The type's value is the index, so the titles must keep the order of OmbrecastRankType, and
    // so must the tabs in OnStart.
    return titles[static_cast<int>(type)];
}

void RankController::OnStart()
{
    // Share moves the preview to the side. Without the saved position, the next preview would
    // begin where the last one ended.
    if (screenshotContent) screenshotPlace = screenshotContent->position;
    const Ref<UITab> tabs[] = {powerToggle, LevelPassToggle, levelToggle};
    if (const auto& tab = tabs[static_cast<int>(rankType)]) tab->SetValue(true);
}

void RankController::OnEnable()
{
    rankResponseDic.clear();
    SwitchRankDataView(rankType);
}

void RankController::OnSwitchRankDataViewBtnClick()
{
    const std::pair<OmbrecastRankType, Ref<UITab>> tabs[] = {{OmbrecastRankType::Power, powerToggle},
                                                             {OmbrecastRankType::LevelPass, LevelPassToggle},
                                                             {OmbrecastRankType::Level, levelToggle}};
    // The visible board's own tab is skipped, so tapping it again loads nothing.
    for (const auto& [type, tab] : tabs)
        if (tab && tab->Value() && type != rankType) return SwitchRankDataView(type);
}

void RankController::SwitchRankDataView(OmbrecastRankType type)
{
    rankType = type;
    if (RankTypeText) RankTypeText->term = GetRankTypeStr(type);
    if (list) list->ResetPosition();
    // Drawn before the request, so a board received earlier appears at once. A board that is still
    // awaited appears empty instead of showing the previous board's lines.
    ShowList();
    if (rankResponseDic.contains(type)) return;
    // When the answer arrives, the player may have switched to another board.
    RankDataController::AskForBoard(type, {this, [this, type](const Board& board) {
                                               // Stored under the type that was asked for, while
                                               // ShowList draws rankType. A late answer for another
                                               // board is thus kept without replacing what the
                                               // player sees.
                                               rankResponseDic[type] = board;
                                               ShowList();
                                           }});
}

void RankController::ShowList()
{
    const Board none;
    const auto found = rankResponseDic.find(rankType);
    const Board& board = found == rankResponseDic.end() ? none : found->second;
    SceneObject* content =
        list && !list->object().Children().empty() ? list->object().Children().front().get() : nullptr;
    if (!content || !viewTemplate) return;
    while (lines.size() < board.size()) lines.emplace_back(Clone(*viewTemplate, content).Get<ItemView>());
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (!lines[i]) continue;
        lines[i]->object().SetActive(i < board.size());
        if (i < board.size())
            lines[i]->SetData({static_cast<int>(i) + 1, ShownName(board[i].name), ToText(board[i].score, "N0"),
                               board[i].name == UserName});
    }
    if (auto* table = content->Get<TableLayout>()) table->Reposition();
    if (emptyNotice) emptyNotice->SetActive(board.empty());
    ShowOwnPlace(board);
}

void RankController::ShowOwnPlace(const Board& board)
{
    if (!myRankValueTxt || board.empty()) return;
    const auto own = std::ranges::find(board, UserName, &Entry::name);
    myRankValueTxt->term = own == board.end() ? "未上榜" : "";
    // The place is the index plus 1, as in ShowList, so the first entry has place 1.
    if (own != board.end()) myRankValueTxt->text = std::to_string(own - board.begin() + 1);
}

void RankController::CloseRankPlan()
{
    if (BoardMask) BoardMask->SetActive(false);
    object().SetActive(false);
}

// --- sharing a picture of the board

void RankController::OnShareScreenShotBtnClick()
{
    // Taps are ignored while a picture is being shared, because two runs would move the same
    // preview.
    if (!isSharing && screenshotContent) StartCoroutine(Share());
}

Coroutine RankController::Share()
{
    isSharing = true;
    // The frame must be completely drawn before it is saved. The preview appears only afterwards,
    // so it isn't in the picture.
    co_await FrameEnd();
    const std::string file = Application::DataFolder() + "/ranking.png";
    const bool isTaken = Screen::SavePicture(file);
    if (isTaken) {
        screenShot = std::make_unique<Picture>(file);
        if (showScreenshotImg) showScreenshotImg->Show(*screenShot);
        screenshotContent->position = screenshotPlace;
        // The last run left the preview at full size, so it has to shrink to nothing before it can
        // grow again.
        screenshotContent->scale = {0, 0, 0};
        screenshotContent->SetActive(true);
        co_await Seconds(0.1f);
        TweenScale::Begin(*screenshotContent, 0.3f, {1, 1, 1});
        // Covers the growth of 0.3 seconds and leaves the preview at rest for another 0.2 before
        // it slides away.
        co_await Seconds(0.5f);
        TweenPosition::Begin(*screenshotContent, 0.5f, screenshotPlace + Vector3{200, 0, 0});
        co_await Seconds(0.5f);
        screenshotContent->SetActive(false);
    }
    // Reset before the check below. Otherwise, closing the ranking during the preview would block
    // sharing from then on.
    isSharing = false;
    if (!object().isActive()) co_return; // the player has closed the ranking
    // Opens the picture in another program, from which the player can send it. There may be no such program, so the
    // message says where the picture is.
    if (isTaken) Application::OpenUrl(file);
    PlatformServices::Track("social_share", "type", "rank-share");
    UIDefaultConfirm::Ask(Translation::Get("分享"), Translation::Get(isTaken ? "分享成功" : "分享失败", file), {});
}
