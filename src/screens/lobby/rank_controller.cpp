#include "screens/lobby/rank_controller.h"

#include "common/platform_services.h"
#include "core/format.h"
#include "engine/application.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/screen.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/tween.h"
#include "services/rank_data_controller.h"
#include "ui/ui_notice.h"

#include <charconv>

DEFINE_CLASS(ItemView)
DEFINE_CLASS(RankController)

using Code = RankDataOperationCode;

void ItemView::SetData(const ItemData& data)
{
    int place = 0;
    for (const auto& medal : {firstObj, secondObj, thirdObj})
        if (++place; medal) medal->SetActive(data.Ranking == place);
    if (ownObj) ownObj->SetActive(data.isOwn);
    if (RankingText) RankingText->text = std::to_string(data.Ranking);
    if (NameText) NameText->text = data.Name;
    if (RankNumber) RankNumber->text = data.RankNumber;
}

int RankController::StoredScore(OmbrecastRankType type)
{
    if (type == OmbrecastRankType::Power) return LocalStorePower();
    return type == OmbrecastRankType::LevelPass ? LocalStoreStage() : LocalStoreLevel();
}

// --- the board

const char* RankController::GetRankTypeStr(OmbrecastRankType type)
{
    static constexpr const char* titles[] = {"战力", "关卡", "等级"};
    return titles[static_cast<int>(type)];
}

void RankController::OnStart()
{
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
    for (const auto& [type, tab] : tabs)
        if (tab && tab->Value() && type != rankType) return SwitchRankDataView(type);
}

void RankController::SwitchRankDataView(OmbrecastRankType type)
{
    rankType = type;
    if (RankTypeText) RankTypeText->term = GetRankTypeStr(type);
    if (list) list->ResetPosition();
    ShowList();
    if (!rankResponseDic.contains(type)) AskForBoard(type, Code::QUERY_USERNAME + Code::QUERY_RANK_DATA);
}

void RankController::AskForBoard(OmbrecastRankType type, int operation)
{
    using Key = RankDataParamCode;
    RealtimeValues values{{Key::RECORD_ID, std::string(EnumName(type))},
                          {Key::QUERY_IS_DAILY, 0},
                          {Key::QUERY_COUNT, MAX_ITEM_COUNT},
                          {Key::ORDER_BY, 0}};
    if (operation & Code::SET_RANK_DATA) values[Key::RECORD_VALUE] = StoredScore(type);
    RankDataController::SendRankRequest(
        operation, std::move(values),
        {this, [this, type](int answered, const RealtimeValues& answer) { TakeBoard(type, answered, answer); }});
}

// Stores a board that the ranking service has sent. Meanwhile, the player may have switched to another board.
void RankController::TakeBoard(OmbrecastRankType type, int operation, const RealtimeValues& answer)
{
    TakeUserName(answer);
    const auto members = ReadJsonMembers(CommonExtension::GetStringData(answer, RankDataParamCode::RECORD_VALUE));
    if (!members) return Log::Warning("The ranking service has answered without a board");
    std::vector<Entry>& board = rankResponseDic[type];
    board.clear();
    for (const auto& [name, score] : *members) {
        Entry entry{name, 0};
        const auto [end, error] = std::from_chars(score.data(), score.data() + score.size(), entry.score);
        if (error == std::errc() && end == score.data() + score.size()) board.push_back(std::move(entry));
        if (board.size() == MAX_ITEM_COUNT) break;
    }
    ShowList();
    // A score that was sent without a connection, or just before the game closed, never reached the service. If the
    // board has a lower score for the player, this sends the stored score again.
    const auto own = std::ranges::find(board, UserName, &Entry::name);
    if (StoredScore(type) > (own == board.end() ? 0 : own->score) && !(operation & Code::SET_RANK_DATA))
        AskForBoard(type, operation | Code::SET_RANK_DATA);
}

bool RankController::isOwn(const Entry& entry) const
{
    return entry.name == UserName && entry.score == StoredScore(rankType);
}

void RankController::ShowList()
{
    const std::vector<Entry> none;
    const auto found = rankResponseDic.find(rankType);
    const std::vector<Entry>& board = found == rankResponseDic.end() ? none : found->second;
    SceneObject* content =
        list && !list->object().Children().empty() ? list->object().Children().front().get() : nullptr;
    if (!content || !viewTemplate) return;
    while (lines.size() < board.size()) lines.emplace_back(Clone(*viewTemplate, content).Get<ItemView>());
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (!lines[i]) continue;
        lines[i]->object().SetActive(i < board.size());
        if (i < board.size())
            lines[i]->SetData(
                {static_cast<int>(i) + 1, ShownName(board[i].name), ToText(board[i].score, "N0"), isOwn(board[i])});
    }
    if (auto* table = content->Get<TableLayout>()) table->Reposition();
    if (emptyNotice) emptyNotice->SetActive(board.empty());
    ShowOwnPlace(board);
}

void RankController::ShowOwnPlace(const std::vector<Entry>& board)
{
    if (!myRankValueTxt || board.empty()) return;
    const auto own = std::ranges::find_if(board, [this](const Entry& entry) { return isOwn(entry); });
    myRankValueTxt->term = own == board.end() ? "未上榜" : "";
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
    if (!isSharing && screenshotContent) StartCoroutine(Share());
}

Coroutine RankController::Share()
{
    isSharing = true;
    co_await FrameEnd();
    const std::string file = Application::DataFolder() + "/ranking.png";
    const bool isTaken = Screen::SavePicture(file);
    if (isTaken) {
        screenShot = std::make_unique<Picture>(file);
        if (showScreenshotImg) showScreenshotImg->Show(*screenShot);
        screenshotContent->position = screenshotPlace;
        screenshotContent->scale = {0, 0, 0};
        screenshotContent->SetActive(true);
        co_await Seconds(0.1f);
        TweenScale::Begin(*screenshotContent, 0.3f, {1, 1, 1});
        co_await Seconds(0.5f);
        TweenPosition::Begin(*screenshotContent, 0.5f, screenshotPlace + Vector3{200, 0, 0});
        co_await Seconds(0.5f);
        screenshotContent->SetActive(false);
    }
    isSharing = false;
    if (!object().isActive()) co_return; // the player has closed the ranking
    // Opens the picture in another program, from which the player can send it.
    if (isTaken) Application::OpenUrl("file://" + file);
    PlatformServices::Track("social_share", "type", "rank-share");
    UIDefaultNotice::Play({isTaken ? "分享成功" : "分享失败"});
}
