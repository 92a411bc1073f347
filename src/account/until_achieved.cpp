#include "account/until_achieved.h"

#include "account/achievement.h"

DEFINE_CLASS(UntilAchieved)

void UntilAchieved::OnEnable()
{
    if (AchievementTable::i && AchievementTable::i->InstanceExists([this](const Achievement& each) {
            return each.model() == achievement && each.isComplete();
        }))
        object().SetActive(false);
}
