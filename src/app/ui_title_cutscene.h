// The title screen. A tap starts the agreement check, which leads into the game.
#pragma once

#include "ui/cutscenes/ui_cutscene.h"

class UITitleCutscene : public UICutscene {
    CLASS(UITitleCutscene, UICutscene)
    HANDLERS(OnClick_Title)

    static inline Ref<UITitleCutscene> current; // `nullptr` while no title shows
    // Whether the screen was tapped. Further taps then do nothing. Reset if the player declines an agreement.
    bool isClicked = false;

    void OnClick_Title();

    void OnEnableSubRoutine() override { current = this; }
    void OnDisableSubRoutine() override
    {
        if (current == this) current = nullptr;
    }
};
