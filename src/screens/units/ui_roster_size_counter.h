// How many fighters the player owns, and how many the roster holds.
#pragma once

#include "core/unit_enums.h"
#include "data/events.h"
#include "screens/parts/account_counters.h"
#include "ui/widgets/loop_value_button.h"

class UIRosterSizeCounter : public UIStoreSizeCounter {
    CLASS(UIRosterSizeCounter, UIStoreSizeCounter)

protected:
    const Storage& store() const override { return Storage::roster; }
    std::vector<std::string> changes() const override { return {Events::UnitCreate, Events::UnitDestroy}; }
};

class UIRosterSortButton : public UILoopValueButton<UnitSortMethod> {
    CLASS(UIRosterSortButton, UILoopValueButton<UnitSortMethod>)

    std::vector<UnitSortMethod> GetValueArray() override { return EnumValues<UnitSortMethod>(); }
    UnitSortMethod GetDefaultValue() override { return UnitSortMethod::Default; }
};
