// Tests the actions that templates can give to buttons.
#include "ui/ui_actions.h"

#include "common/platform_services.h"
#include "data/account_identity.h"
#include "started_game.h"
#include "ui/ui_notice.h"

// Executes the two platform actions without and with a user ID, while replaced PlatformServices
// functions note here which screen was asked for.
static std::string asked;

TEST(UIActions, ThePlatformsScreensOpenOnlyForSignedInPlayers)
{
    StartGame();
    // The comma notes the request and then returns true.
    PlatformServices::ShowAchievements = [] { return asked = "achievements", true; };
    PlatformServices::ShowLeaderboard = [] { return asked = "leaderboard", true; };
    const std::pair<UIAction*, const char*> cases[] = {{&CreateAsset<OpenPlatformAchievementAction>(), "achievements"},
                                                       {&CreateAsset<OpenPlatformLeaderboardAction>(), "leaderboard"}};
    for (const auto& [action, request] : cases) {
        // The round before left "u1" and its request behind, so both are cleared first.
        AccountIdentity::localUserID.clear();
        asked.clear();
        action->Execute();
        EXPECT_EQ(asked, "");
        // Without a user the action shows a notice instead of passing the request on.
        EXPECT_TRUE(UIDefaultNotice::isPlaying());
        AccountIdentity::localUserID = "u1";
        action->Execute();
        EXPECT_EQ(asked, request);
    }
}
