/*
 * Converts the service's answers into a name and a board, and reads and writes the player's own
 * scores in the preferences. isBehind() joins both sides: it looks for UserName, which
 * TakeUserName() sets, on a board from ReadBoard() and compares the entry with StoredScore(). The
 * name should therefore be taken before boards are compared.
 */
#include "services/rank_player.h"

#include "common/translation.h"
#include "core/type_parsing.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/preferences.h"

#include <algorithm>

// Names that the service has chosen begin with '#'. They are translated here, because the service doesn't know the
// player's language.
std::string RankPlayer::ShownName(const std::string& name)
{
    if (!name.starts_with('#')) return name;
    // Legends and numbered newcomers share the '#', so the existence of a term tells them apart:
    // "#Hald" becomes the term "Rank_Legend_Hald", while "#1234" without such a term is shown as
    // "Rank_Newcomer" with "1234".
    const std::string legend = "Rank_Legend_" + name.substr(1);
    return Translation::Exists(legend) ? Translation::Get(legend) : Translation::Get("Rank_Newcomer", name.substr(1));
}

void RankPlayer::TakeUserName(const RealtimeValues& answer)
{
    const std::string name = CommonExtension::GetStringData(answer, RankDataParamCode::USERNAME);
    // An answer without a name keeps the last known one.
    if (!name.empty()) UserName = name;
}

std::optional<RankPlayer::Board> RankPlayer::ReadBoard(const RealtimeValues& answer)
{
    const auto members = ReadJsonMembers(CommonExtension::GetStringData(answer, RankDataParamCode::RECORD_VALUE));
    if (!members) {
        Log::Warning("The ranking service has answered without a board");
        return std::nullopt;
    }
    Board board;
    for (const auto& [name, score] : *members) {
        Entry entry{name, 0};
        // An entry whose score can't be read is left out and doesn't count towards the limit.
        if (ReadValue(score, entry.score)) board.push_back(std::move(entry));
        if (board.size() == MAX_ITEM_COUNT) break;
    }
    return board;
}

int RankPlayer::LocalStorePower()
{
    return Preferences::Int("StorePower");
}

void RankPlayer::SetLocalStorePower(int score)
{
    Preferences::SetInt("StorePower", score);
}

int RankPlayer::LocalStoreStage()
{
    return Preferences::Int("StoreStage"); // written by the scenario (stages/context.cpp)
}

int RankPlayer::LocalStoreLevel()
{
    return Preferences::Int("StoreLevel", 1);
}

void RankPlayer::SetLocalStoreLevel(int level)
{
    Preferences::SetInt("StoreLevel", level);
}

int RankPlayer::StoredScore(OmbrecastRankType type)
{
    if (type == OmbrecastRankType::Power) return LocalStorePower();
    return type == OmbrecastRankType::LevelPass ? LocalStoreStage() : LocalStoreLevel();
}

bool RankPlayer::isBehind(OmbrecastRankType type, const Board& board)
{
    const auto own = std::ranges::find(board, UserName, &Entry::name);
    // A player who isn't listed counts as having 0. A stored 1200 against a listed 900 is behind;
    // an equal score isn't, nor is a stored 0 without an entry.
    return StoredScore(type) > (own == board.end() ? 0 : own->score);
}
