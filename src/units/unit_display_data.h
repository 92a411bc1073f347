// The values that the screens show of a live unit, in the order of their lists. The title of a row is the
// term "UnitData_{key}_Key", its number format the term "UnitData_{key}_Value_FORMAT".
#pragma once

#include <string>
#include <string_view>
#include <vector>

class Unit;

struct UnitDisplayProperty {
    std::string_view key;
    float (*value)(const Unit& unit);

    std::string ToText(const Unit& unit, std::string_view format) const;
};

struct UnitDisplayData {
    static const std::vector<UnitDisplayProperty> property_short, property_long;
};
