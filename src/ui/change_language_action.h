// Goes on to the next language.
#pragma once

#include "ui/ui_action.h"

class ChangeLanguageAction : public UIAction {
    CLASS(ChangeLanguageAction, UIAction)

    void Execute() override;
};
