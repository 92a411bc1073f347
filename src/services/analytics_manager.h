// Sends analytics events to every provider that the manager's template lists.
//
//   AnalyticsManager::i->LogEvent("LevelTrack_Normal_5", {{"WinTimes", "win"}});
#pragma once

#include "core/singleton.h"

#include <string>
#include <utility>
#include <variant>
#include <vector>

using AnalyticsParameters = std::vector<std::pair<std::string, std::variant<std::string, int, double>>>;

// A provider of analytics.
class AnalyticsController : public Behaviour {
    CLASS(AnalyticsController, Behaviour)

    bool Initialized = false; // while false, the provider gets no events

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

// Writes the events to the game's log.
class LogAnalytics : public AnalyticsController {
    CLASS(LogAnalytics, AnalyticsController)

    void Initialize() override { Initialized = true; }
    void LogEvent(const std::string& name, const AnalyticsParameters& parameters) override;
};
