// Notices about the player's progress. The rules play them by their class names.
#pragma once

#include "ui/ui_notice.h"

#include <string>

// What a level of the account brings, as texts for the player, such as "Energy per second 1.01 → 1.02". With `ahead` 0,
// this is the level that the player has reached, and with 1 the next one.
struct AccountLevelGain {
    explicit AccountLevelGain(int ahead);
    std::string coreHealth; // empty if the player has no Hearth
    std::string energyRestoration;
};

// Says that a task is done. Looks like a UIDefaultNotice, but has a place of its own, so that both can show at once.
class UIAchievementNotice : public UIDefaultNotice {
    CLASS(UIAchievementNotice, UIDefaultNotice)
};

// Says that the account has reached a new level, and what that brings. Needs no message.
class UIAccountLevelingNotice : public UINoticeOf<UIAccountLevelingNotice> {
    CLASS(UIAccountLevelingNotice, UINotice)
    FIELDS_OF(Super, level, coreHealth, energyRestoration)

    Ref<Label> level, coreHealth, energyRestoration;

    void OnUpdate() override;

protected:
    void Initialize(const Message&) override;
};
