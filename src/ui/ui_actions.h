// Actions of small buttons, each an asset below resources/Actions/.
#pragma once

#include "ui/ui_action.h"

#include <string>

class OpenURLAction : public UIAction {
    CLASS(OpenURLAction, UIAction)
    FIELDS(url)

    std::string url;
    void Execute() override;
};

// These two need a player who has signed in, and say so otherwise.
class OpenPlatformAchievementAction : public UIAction {
    CLASS(OpenPlatformAchievementAction, UIAction)
    void Execute() override;
};

class OpenPlatformLeaderboardAction : public UIAction {
    CLASS(OpenPlatformLeaderboardAction, UIAction)
    void Execute() override;
};

// Goes on to the next language.
class ChangeLanguageAction : public UIAction {
    CLASS(ChangeLanguageAction, UIAction)
    void Execute() override;
};
