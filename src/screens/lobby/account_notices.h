// Notices about the player's progress. The code in src/account/ plays them by their class names.
#pragma once

#include "ui/ui_notice.h"

#include <string>

// Describes what an account level improves, in texts such as "Energy per second 1.01 → 1.02". If `ahead` is 0, the
// texts are about the player's current level; if it is 1, about the next level.
struct AccountLevelGain {
    explicit AccountLevelGain(int ahead);
    std::string coreHealth; // empty if the player has no core
    std::string energyRestoration;
};

// Says that an achievement is complete. Looks like a UIDefaultNotice, but appears elsewhere on the screen, so that both
// notices can show at the same time.
class UIAchievementNotice : public UIDefaultNotice {
    CLASS(UIAchievementNotice, UIDefaultNotice)
};

// Says that the account has reached a new level, and what this level improves. Play it with an empty message.
class UIAccountLevelingNotice : public UINoticeOf<UIAccountLevelingNotice> {
    CLASS(UIAccountLevelingNotice, UINotice)
    FIELDS_OF(Super, level, coreHealth, energyRestoration)

    Ref<Label> level, coreHealth, energyRestoration;

    void OnUpdate() override;

protected:
    void Initialize(const Message&) override;
};
