// The values of a unit that screens show, in the order of display: a short list and a long one. A value's title is the
// text "UnitData_{key}_Key", and its number format is the text "UnitData_{key}_Value_FORMAT".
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
