// What an achievement waits for. Its kinds stand in the source file.
#pragma once

#include "account/achievement.h"

class AchievementCondition {
public:
    // None, with a line in the log, when the row's text can't be read.
    static std::unique_ptr<AchievementCondition> Construct(const Achievement& achievement);

    explicit AchievementCondition(const Achievement& achievement) : achievement(achievement) {}
    virtual ~AchievementCondition() = default;

    virtual const char* eventName() const = 0; // on which it looks
    virtual float GetProgressValue() const;    // 0 to 1
    virtual std::string GetProgressText() const;
    virtual bool CheckValidity() const = 0;

protected:
    const Achievement& achievement;
};
