// Waiting times in real seconds and things that come anew each day. Both go on while the game is closed or the machine
// sleeps. The lists of the manager's template say how long and how many; code reaches all by key.
#pragma once

#include "core/ordered_map.h"
#include "engine/game_time.h"
#include "engine/observable.h"
#include "engine/scene_object.h"

#include <string>
#include <vector>

// The names are part of the preferences.
ENUM(TimeCtrlKey, None, SummonHeroCD, EpicItemCD, RareItemCD, NickNameCd, EveryDayRateCount, GameSpeedUp, AutoSkill,
     FreeGem, FreeGold)

class TimeController : public Behaviour {
    CLASS(TimeController, Behaviour)
    FIELDS_OF(Super, isRunBackgroundInEditor, intDailyRefreshes, floatDailyRefreshes, countdowns)

    struct Countdown {
        FIELDS(key, allSeconds, isInitDefault)
        TimeCtrlKey key = TimeCtrlKey::None;
        int allSeconds = 0;
        bool isInitDefault = false; // runs from the first start on, else it begins finished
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

    bool isRunBackgroundInEditor = false; // frames go on while the window has no focus
    std::vector<DailyRefreshInt> intDailyRefreshes;
    std::vector<DailyRefreshFloat> floatDailyRefreshes;
    std::vector<Countdown> countdowns;

    static inline TimeController* instance = nullptr;

    // --- countdowns: seconds left, 0 when finished. A key without a record is an error.
    static Observable<int>& GetCountdown(TimeCtrlKey key);
    static void StartCountdown(TimeCtrlKey key); // from its whole length
    static void AddCountdown(TimeCtrlKey key, int addSeconds);
    static int GetCountdownDefaultValue(TimeCtrlKey key);
    // "01:05", from one hour on "1:02:05".
    static std::string GetCountdownStr(int cd);

    // --- daily counters: users change them directly.
    static Observable<int>& GetIntDailyRefresh(TimeCtrlKey key);
    static Observable<float>& GetFloatDailyRefresh(TimeCtrlKey key);
    static int GetIntDailyRefreshDefaultValue(TimeCtrlKey key);
    static float GetFloatDailyRefreshDefaultValue(TimeCtrlKey key);

    // Defaults from a server: a JSON object such as {"FreeGem": 3, "AutoSkill": 900}. They hold from the
    // next day or start of a countdown on. What is no number leaves the list's own value.
    static void SetDefaultLoadData(const std::string& dataJson);

    // Happen by themselves: loading when the game starts and goes on, saving when it pauses and ends, and at the end
    // of each frame in which a countdown has begun or grown or a daily counter has changed.
    static void LoadTimerData();
    static void SaveTimerData();

    // --- small values of other features
    static void SetStoredIntData(const std::string& key, int value);
    static void SetStoredFloatData(const std::string& key, float value);
    static void SetStoredStringData(const std::string& key, const std::string& value);
    static int GetStoredIntData(const std::string& key, int defV);
    static float GetStoredFloatData(const std::string& key, float defV);
    static std::string GetStoredStringData(const std::string& key, const std::string& defV);

    // When this was first asked for on this device.
    static DateTime GetRegisterDate();

    void OnWake() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroy() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;

private:
    // They outlive the manager, and with them who subscribed.
    static inline OrderedMap<TimeCtrlKey, Observable<int>> timerDailyRefreshIntDic, timerCountdownDic;
    static inline OrderedMap<TimeCtrlKey, Observable<float>> timerDailyRefreshFloatDic;

    void CatchUp(); // with what passed without frames
    void CheckDay();

    double period = 1, sinceTick = 0; // real seconds
    int day = 0;                      // of the year, to which the counters belong
    bool isToBeSaved = false;
};
