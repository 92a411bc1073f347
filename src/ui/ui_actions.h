// Actions for buttons. Each is used by an asset below resources/Actions/.
#pragma once

#include "ui/ui_action.h"

#include <string>

class OpenURLAction : public UIAction {
    CLASS(OpenURLAction, UIAction)
    FIELDS(url)

    std::string url;
    void Execute() override;
};

// Opening the platform's achievements or leaderboard requires that the player has signed in. Otherwise, the two actions
// show a message.
class OpenPlatformAchievementAction : public UIAction {
    CLASS(OpenPlatformAchievementAction, UIAction)
    void Execute() override;
};

class OpenPlatformLeaderboardAction : public UIAction {
    CLASS(OpenPlatformLeaderboardAction, UIAction)
    void Execute() override;
};

// Switches to the next language.
class ChangeLanguageAction : public UIAction {
    CLASS(ChangeLanguageAction, UIAction)
    void Execute() override;
};
