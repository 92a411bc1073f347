// Toggles that know of each other without the toolkit's groups.
#pragma once

#include "platform/widgets/toggle.h"

#include <vector>

struct ToggleGroupExtension {
    // Turns all but `current` off, without telling anyone.
    static void SetOffSiblings(const Toggle* current, const std::vector<Toggle*>& siblings)
    {
        for (Toggle* toggle : siblings)
            if (toggle != current) toggle->SetValueQuietly(false);
    }
};
