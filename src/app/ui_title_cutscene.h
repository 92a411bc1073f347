// The title. A tap begins the way into the game.
#pragma once

#include "ui/cutscenes/ui_cutscene.h"

class UITitleCutscene : public UICutscene {
    CLASS(UITitleCutscene, UICutscene)
    HANDLERS(OnClick_Title)

    static inline Ref<UITitleCutscene> current; // while it shows
    bool isClicked = false;                     // until an agreement is declined, a second tap does nothing

    void OnClick_Title();

    void OnEnableSubRoutine() override { current = this; }
    void OnDisableSubRoutine() override
    {
        if (current == this) current = nullptr;
    }
};
