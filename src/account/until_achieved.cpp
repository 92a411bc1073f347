/*
 * Looks up the achievement by its model; without a loaded table or a match, the object stays
 * active.
 */
#include "account/until_achieved.h"

#include "account/achievement.h"

DEFINE_CLASS(UntilAchieved)

bool UntilAchieved::isAchieved(const std::string& model)
{
    return AchievementTable::i && AchievementTable::i->InstanceExists([&](const Achievement& each) {
        return each.model() == model && each.isComplete();
    });
}

void UntilAchieved::OnEnable()
{
    if (isAchieved(achievement)) object().SetActive(false);
}
