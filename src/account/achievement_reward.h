// What an achievement gives or does. Its kinds stand in the source file.
#pragma once

#include "account/achievement.h"

class SceneObject;
class Widget;

class AchievementReward {
public:
    // None, with a line in the log, when the row's text can't be read.
    static std::unique_ptr<AchievementReward> Construct(Achievement& achievement, int index);

    AchievementReward(Achievement& achievement, int index) : achievement(achievement), index(index) {}
    virtual ~AchievementReward() = default;

    bool isComplete() const; // it has been given, or is being given
    void Execute();
    // Fills the widget with a picture of what there is to get; none for what is no thing.
    virtual SceneObject* AddRewardIcon(Widget&) const { return nullptr; }

protected:
    // Whether it is over as soon as it is done. Others wait for an event, on which the achievement goes on.
    virtual bool autoProgress() const { return true; }
    virtual void OnExecute() = 0;

    Achievement& achievement;
    const int index;
};
