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

// These two require that the player has signed in, and show a message otherwise.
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
