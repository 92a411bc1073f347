// What the player hears of his progress. The rules play both by their names.
#pragma once

#include "ui/ui_notice.h"

#include <optional>

// What a level of the account brings, in words: the Hearth's health, empty without one, and the energy of battles. It
// is the one that the player has reached, or with `ahead` 1 the next.
struct AccountLevelGain {
    explicit AccountLevelGain(int ahead);
    std::string coreHealth, energyRestoration;
};

// A task is done. As UIDefaultNotice, in a place of its own, so that neither takes the other's.
class UIAchievementNotice : public UIDefaultNotice {
    CLASS(UIAchievementNotice, UIDefaultNotice)
};

// The account has risen, and with it the Hearth and the energy of battles. Its message is empty.
class UIAccountLevelingNotice : public UINoticeOf<UIAccountLevelingNotice> {
    CLASS(UIAccountLevelingNotice, UINotice)
    FIELDS_OF(Super, level, coreHealth, energyRestoration)

    Ref<Label> level, coreHealth, energyRestoration;

    void OnUpdate() override { MoveToPlace(); }

protected:
    void Initialize(const Message&) override;

private:
    void MoveToPlace(); // that of the screen (notice_place.h)

    std::optional<Vector3> ownPosition;
};
