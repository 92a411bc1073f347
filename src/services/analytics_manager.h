// What the makers count, told to every provider that the manager's template lists.
//
//   AnalyticsManager::i->LogEvent("LevelTrack_Normal_5", {{"WinTimes", "win"}});
#pragma once

#include "core/singleton.h"

#include <string>
#include <utility>
#include <variant>
#include <vector>

using AnalyticsParameters = std::vector<std::pair<std::string, std::variant<std::string, int, double>>>;

// One provider.
class AnalyticsController : public Behaviour {
    CLASS(AnalyticsController, Behaviour)

    bool Initialized = false; // until then it is told nothing

    virtual void Initialize() = 0;
    virtual void LogEvent(const std::string& name, const AnalyticsParameters& parameters) = 0;
};

class AnalyticsManager : public MonoSingleton<AnalyticsManager> {
    CLASS(AnalyticsManager, Behaviour)
    FIELDS_OF(Super, controllers)

    std::vector<Ref<AnalyticsController>> controllers;

    void LogEvent(const std::string& name, const AnalyticsParameters& parameters = {});

    void OnAwakeRoutine() override {}
    void OnStartRoutine() override;
    void OnDestroyRoutine() override {}
};

// Our own provider: the log of the game.
class LogAnalytics : public AnalyticsController {
    CLASS(LogAnalytics, AnalyticsController)

    void Initialize() override { Initialized = true; }
    void LogEvent(const std::string& name, const AnalyticsParameters& parameters) override;
};
