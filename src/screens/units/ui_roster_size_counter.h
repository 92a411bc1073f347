// How many fighters the player owns, and how many the roster holds.
#pragma once

#include "core/unit_enums.h"
#include "screens/parts/account_counters.h"
#include "ui/widgets/loop_value_button.h"

class UIRosterSizeCounter : public UIStorageLevelCounter {
    CLASS(UIRosterSizeCounter, UIStorageLevelCounter)

    std::vector<std::string> refreshEventName() const override;
    std::string labelText() const override;
    bool canLevelUp() const override;
    bool isExceeded() const override;
    void RequestLevelUp() override;
};

class UIRosterSortButton : public UILoopValueButton<UnitSortMethod> {
    CLASS(UIRosterSortButton, UILoopValueButton<UnitSortMethod>)

    std::vector<UnitSortMethod> GetValueArray() override { return EnumValues<UnitSortMethod>(); }
    UnitSortMethod GetDefaultValue() override { return UnitSortMethod::Default; }
};
