/*
 * Works out what an account level improves and shows it in a notice. AccountLevelGain builds the
 * texts by comparing the level reached with the one before it, and the notice for a new level puts
 * them into its labels.
 */
#include "screens/lobby/account_notices.h"

#include "account/account.h"
#include "common/translation.h"
#include "units/unit.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"

DEFINE_CLASS(UIAchievementNotice)
DEFINE_CLASS(UIAccountLevelingNotice)

// Returns how much energy the player regains per second at an account level. Like the number in the account's window,
// this includes the bonuses from equipment.
static float EnergyRestorationAt(int accountLevel)
{
    const float base = UnitExtension::ToSharedEnergyRestorationBaseValue(accountLevel);
    const UnitFaction* side = Account::i->faction();
    if (!side) return base;
    const ModifiableFloat& bonus = side->sharedEnergyRestorationBonus;
    // Swaps the base value inside the bonus for that of the asked level and keeps the rest. With a
    // value of 1.5 on a base of 1.0, a new base of 1.2 and a factor of 1.1, the result is (1.5 -
    // 1.0 + 1.2) * 1.1 = 1.87.
    return (bonus.value() - bonus.baseValue() + base) * side->sharedEnergyRestorationFactor.value();
}

AccountLevelGain::AccountLevelGain(int ahead)
{
    // At account level 7, an `ahead` of 0 compares levels 6 and 7, and 1 compares 7 and 8.
    const int reached = Account::i->accountLevel() + ahead;
    energyRestoration =
        Translation::Get("Account_Notice_LevelUp_Text_EnergyRestoration_FORMAT",
                         ToText(EnergyRestorationAt(reached - 1), "F2"), ToText(EnergyRestorationAt(reached), "F2"));
    const Unit* core = Account::i->core();
    if (!core) return;
    // Both are copies, so setting their levels leaves the core itself unchanged.
    LevelingFloat before = core->data.leveling.health, after = before;
    before.SetLevel(core->level() + ahead - 1);
    after.SetLevel(core->level() + ahead);
    coreHealth = Translation::Get("Account_Notice_LevelUp_Text_CoreHealth_FORMAT", ToText(before.value(), "N0"),
                                  ToText(after.value(), "N0"));
}

void UIAccountLevelingNotice::Initialize(const Message&)
{
    const AccountLevelGain gain(0);
    level->text = Translation::Get("Account_Notice_LevelUp_Title_FORMAT", Account::i->accountLevel());
    energyRestoration->text = gain.energyRestoration;
    coreHealth->text = gain.coreHealth;
    coreHealth->object().SetActive(!gain.coreHealth.empty());
    // Aligns the notice at once instead of waiting for the next update.
    OnUpdate();
}

void UIAccountLevelingNotice::OnUpdate()
{
    AlignWithPlace(*level->object().Parent());
}
