// Asks whether to sign in to the game-services platform or to play as a guest.
#pragma once

#include "ui/ui_division.h"

class UILoginPopup : public UIPopup {
    CLASS(UILoginPopup, UIPopup)
    HANDLERS(OnClick_LoginButton, OnClick_GuestButton)

    void OnClick_LoginButton();
    void OnClick_GuestButton();
};
