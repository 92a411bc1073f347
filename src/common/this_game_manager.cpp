/*
 * Keeps small values in the engine's preferences. The static accessors read and write them
 * directly, whereas Playtimes lives in memory and is stored when the game pauses or quits. After a
 * pause, the stored number replaces the one in memory.
 */
#include "common/this_game_manager.h"

#include "core/dates.h"
#include "engine/application.h"
#include "engine/log.h"
#include "engine/preferences.h"

DEFINE_CLASS(ThisGameManager)

int ThisGameManager::currAlterNum()
{
    return Preferences::Int("current_alter_number", 4);
}

void ThisGameManager::SetCurrAlterNum(int value)
{
    Preferences::SetInt("current_alter_number", value);
}

std::string ThisGameManager::ExitTime()
{
    return Preferences::Text("exit_time");
}

void ThisGameManager::SetExitTime(const std::string& value)
{
    Preferences::SetText("exit_time", value);
}

bool ThisGameManager::IsFirstDater()
{
    return Preferences::Text(PREF_FIRST_DATE) == FormatValue(WallClock::Now(), "yy-MM-dd");
}

void ThisGameManager::OnStart()
{
    Log::Info("数据路径：" + Application::DataFolder());
}

// Doesn't need to write the preferences to disk: the engine does that after all behaviours have been notified.
void ThisGameManager::OnApplicationPause(bool paused)
{
    // Saves as if quitting, because a mobile system may end a paused app without further notice.
    if (paused)
        OnApplicationQuit();
    else
        Playtimes = Preferences::Int("Playtimes");
}

void ThisGameManager::OnApplicationQuit()
{
    Preferences::SetInt("Playtimes", Playtimes);
    SetExitTime(FormatValue(WallClock::Now()));
}
