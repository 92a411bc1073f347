/*
 * Writes a counter's label when the counter is enabled and after each event that it names. Refresh
 * sets the text first, then calls RefreshRoutine, where storage counters switch their button and
 * notice.
 */
#include "screens/parts/account_counters.h"

#include "account/account.h"

DEFINE_CLASS(UIValueCounter)
DEFINE_CLASS(UIStorageLevelCounter)
DEFINE_CLASS(UIStorageSizeCounter)

void UIValueCounter::OnStartSubRoutine()
{
    if (!label) label = object().Get<Label>();
    for (const std::string& eventName : refreshEventName()) Listen(eventName, {.confirm = refreshing.scheduler()});
}

void UIValueCounter::OnEnableSubRoutine()
{
    Refresh();
}

void UIValueCounter::Refresh()
{
    if (!Account::i) return;
    if (label) label->text = labelText();
    RefreshRoutine();
}

void UIStorageLevelCounter::RefreshRoutine()
{
    if (levelUpButton) levelUpButton->SetActive(canLevelUp());
    if (exceedNotice) exceedNotice->SetActive(isExceeded());
}

void UIStorageLevelCounter::OnClick_StorageLevelUpButton()
{
    // Asks again, because the button's visibility dates from the last refresh.
    if (canLevelUp()) RequestLevelUp();
}

std::vector<std::string> UIStorageSizeCounter::refreshEventName() const
{
    std::vector<std::string> names = changes();
    names.push_back(store().levelUpDone);
    // The event for a changed bonus is optional, so it is added only for a storage that has one.
    if (store().bonusChange) names.push_back(*store().bonusChange);
    return names;
}
