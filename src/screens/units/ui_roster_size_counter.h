// Shows how many heroes the player has, and how many the roster can contain.
#pragma once

#include "events/events.h"
#include "screens/parts/account_counters.h"

class UIRosterSizeCounter : public UIStorageSizeCounter {
    CLASS(UIRosterSizeCounter, UIStorageSizeCounter)

protected:
    const Storage& store() const override { return Storage::roster; }
    std::vector<std::string> changes() const override { return {Events::UnitCreate, Events::UnitDestroy}; }
};
