// Countdowns in real seconds, and counters that are refilled each day, such as free gifts. Time also passes while the
// game is closed or the device sleeps. The template resources/Managers/TimeController.xml sets their lengths and daily
// amounts.
#pragma once

#include "core/ordered_map.h"
#include "engine/game_time.h"
#include "engine/observable.h"
#include "engine/scene_object.h"

#include <string>
#include <vector>

// Don't rename a key: saved preferences contain its name.
ENUM(TimeCtrlKey, None, SummonHeroCD, EpicItemCD, RareItemCD, NickNameCd, EveryDayRateCount, GameSpeedUp, AutoSkill,
     FreeGem, FreeGold)

class TimeController : public Behaviour {
    CLASS(TimeController, Behaviour)
    FIELDS_OF(Super, isRunBackgroundInEditor, intDailyRefreshes, floatDailyRefreshes, countdowns)

    struct Countdown {
        FIELDS(key, allSeconds, isInitDefault)
        TimeCtrlKey key = TimeCtrlKey::None;
        int allSeconds = 0;
        bool isInitDefault = false; // the countdown already runs when the game first starts
    };
    struct DailyRefreshInt {
        FIELDS(key, refreshValue)
        TimeCtrlKey key = TimeCtrlKey::None;
        int refreshValue = 0;
    };
    struct DailyRefreshFloat {
        FIELDS(key, refreshValue)
        TimeCtrlKey key = TimeCtrlKey::None;
        float refreshValue = 0;
    };

    bool isRunBackgroundInEditor = false; // the game continues while its window isn't active
    std::vector<DailyRefreshInt> intDailyRefreshes;
    std::vector<DailyRefreshFloat> floatDailyRefreshes;
    std::vector<Countdown> countdowns;

    static inline TimeController* instance = nullptr;

    // --- countdowns. All functions throw if the template has no entry for the key.

    // Returns the remaining seconds, which are 0 when the countdown has finished.
    static Observable<int>& GetCountdown(TimeCtrlKey key);
    static void StartCountdown(TimeCtrlKey key); // begins again with its full length
    static void AddCountdown(TimeCtrlKey key, int addSeconds);
    static int GetCountdownDefaultValue(TimeCtrlKey key);
    // Formats seconds as "01:05", or as "1:02:05" from one hour on.
    static std::string GetCountdownStr(int cd);

    // --- daily counters. Callers change the returned value directly.
    static Observable<int>& GetIntDailyRefresh(TimeCtrlKey key);
    static Observable<float>& GetFloatDailyRefresh(TimeCtrlKey key);
    static int GetIntDailyRefreshDefaultValue(TimeCtrlKey key);
    static float GetFloatDailyRefreshDefaultValue(TimeCtrlKey key);

    // Replaces defaults of the template by those in a JSON object, such as {"FreeGem": 3, "AutoSkill": 900}, which a
    // server can send. They apply to the next day or the next start of a countdown. Values that aren't numbers are
    // ignored.
    static void SetDefaultLoadData(const std::string& dataJson);

    // Called automatically. Loads when the game starts or resumes. Saves when it pauses or ends, and after each frame
    // in which a countdown was started or prolonged or a daily counter has changed.
    static void LoadTimerData();
    static void SaveTimerData();

    // --- values that other features store in the preferences
    static void SetStoredIntData(const std::string& key, int value);
    static void SetStoredFloatData(const std::string& key, float value);
    static void SetStoredStringData(const std::string& key, const std::string& value);
    static int GetStoredIntData(const std::string& key, int defV);
    static float GetStoredFloatData(const std::string& key, float defV);
    static std::string GetStoredStringData(const std::string& key, const std::string& defV);

    // Returns the time of the first call of this function on this device.
    static DateTime GetRegisterDate();

    void OnWake() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroy() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;

private:
    // Static, so that subscriptions remain when a new TimeController replaces this one.
    static inline OrderedMap<TimeCtrlKey, Observable<int>> timerDailyRefreshIntDic, timerCountdownDic;
    static inline OrderedMap<TimeCtrlKey, Observable<float>> timerDailyRefreshFloatDic;

    void CatchUp(); // accounts for time that passed without frames
    void CheckDay();

    double period = 1, sinceTick = 0; // real seconds between two steps of the countdowns, and since the last step
    int day = 0;                      // the day of the year for which the daily counters are valid
    bool isToBeSaved = false;
};
