/*
 * Starts the listed analytics providers and passes each event to those that have set Initialized.
 * Nothing is queued, so a provider that isn't ready yet misses the event for good.
 */
#include "services/analytics_manager.h"

#include "core/format.h"
#include "engine/log.h"

DEFINE_CLASS(AnalyticsController)
DEFINE_CLASS(AnalyticsManager)
DEFINE_CLASS(LogAnalytics)

void AnalyticsManager::OnStartRoutine()
{
    for (const Ref<AnalyticsController>& controller : controllers)
        if (controller) controller->Initialize();
}

void AnalyticsManager::LogEvent(const std::string& name, const AnalyticsParameters& parameters)
{
    for (const Ref<AnalyticsController>& controller : controllers)
        if (controller && controller->Initialized) controller->LogEvent(name, parameters);
}

void LogAnalytics::LogEvent(const std::string& name, const AnalyticsParameters& parameters)
{
    std::string line = "Counted: " + name;
    // The visitor formats whichever type the variant holds: "WinTimes" with "win" adds ", WinTimes
    // = win".
    for (const auto& [key, value] : parameters)
        std::visit([&](const auto& each) { line += FormatText(", {0} = {1}", key, each); }, value);
    Log::Info(line);
}
