#include "services/rank_player.h"

#include "common/translation.h"
#include "engine/preferences.h"

// Names that the service has chosen begin with '#'. They are translated here, because the service doesn't know the
// player's language.
std::string RankPlayer::ShownName(const std::string& name)
{
    if (!name.starts_with('#')) return name;
    const std::string legend = "Rank_Legend_" + name.substr(1);
    return Translation::Exists(legend) ? Translation::Get(legend) : Translation::Get("Rank_Newcomer", name.substr(1));
}

void RankPlayer::TakeUserName(const RealtimeValues& answer)
{
    const std::string name = CommonExtension::GetStringData(answer, RankDataParamCode::USERNAME);
    if (!name.empty()) UserName = name;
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
