#include "screens/lobby/account_notices.h"

#include "account/account.h"
#include "common/translation.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_table.h"

DEFINE_CLASS(UIAchievementNotice)
DEFINE_CLASS(UIAccountLevelingNotice)

void UIAccountLevelingNotice::Initialize(const Message&)
{
    const int reached = Account::i->accountLevel();
    level->text = Translation::Get("Account_Notice_LevelUp_Title_FORMAT", reached);
    energyRestoration->text =
        Translation::Get("Account_Notice_LevelUp_Text_EnergyRestoration_FORMAT",
                         ToText(UnitExtension::ToSharedEnergyRestorationBaseValue(reached - 1), "F2"),
                         ToText(UnitExtension::ToSharedEnergyRestorationBaseValue(reached), "F2"));
    const Unit* core =
        UnitTable::i ? UnitTable::i->FindInstance([](const Unit& unit) { return unit.isCore(); }) : nullptr;
    coreHealth->object().SetActive(core);
    if (!core) return;
    LevelingFloat before = core->data.leveling.health;
    before.SetLevel(core->level() - 1);
    coreHealth->text = Translation::Get("Account_Notice_LevelUp_Text_CoreHealth_FORMAT", ToText(before.value(), "N0"),
                                        ToText(core->data.leveling.health.value(), "N0"));
}
