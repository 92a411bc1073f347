// The translation keys for the name and the description of something, and the colour of its name.
#pragma once

#include "engine/fields.h"

#include <string>

struct TranslationData {
    std::string title;
    std::string description;
    std::string color = "ffffff";

    FIELDS(title, description, color)
    bool operator==(const TranslationData&) const = default;
};
