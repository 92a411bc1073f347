#include "screens/units/ui_roster_size_counter.h"

#include "account/account.h"

DEFINE_CLASS(UIRosterSizeCounter)
DEFINE_CLASS(UIRosterSortButton)

std::vector<std::string> UIRosterSizeCounter::refreshEventName() const
{
    return {"UnitCreate", "UnitDestroy", "AccountRosterLevelUpDone", "AccountBonusRosterSizeChange"};
}

std::string UIRosterSizeCounter::labelText() const
{
    return Account::i->rosterSizeCounterLabel();
}

bool UIRosterSizeCounter::canLevelUp() const
{
    return !Storage::roster.isMax();
}

bool UIRosterSizeCounter::isExceeded() const
{
    return Account::i->rosterSize() >= Account::i->rosterSizeLimit();
}

void UIRosterSizeCounter::RequestLevelUp()
{
    Account::i->RequestRosterLevelUp();
}
