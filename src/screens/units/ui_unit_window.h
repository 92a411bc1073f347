// The page of one hero: himself, and below him what he can do and what can be done for him. When he was opened from a
// line-up, arrows lead to the others of it.
#pragma once

#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "ui/ui_division.h"

#include <string>

class Deck;
class Unit;

class UIUnitWindow : public UIWindow {
    CLASS(UIUnitWindow, UIWindow)
    FIELDS_OF(Super, nav, unitName, unitForce, unitStar, forceBackgroundFrame, actorFrame)
    HANDLERS(OnClick_NavPrevButton, OnClick_NavNextButton, Cheer)

    std::string unitSID;
    Ref<Unit> unit;
    Ref<Deck> deck; // none when the others don't matter
    Ref<SceneObject> nav;
    Ref<Label> unitName;
    Ref<Sprite> unitForce, unitStar;
    Ref<SceneObject> forceBackgroundFrame, actorFrame;

    void OnStartSubRoutine() override;

    void Initialize(const std::string& SID, Deck* shownDeck);
    void OnClick_NavPrevButton();
    void OnClick_NavNextButton();
    void Cheer(); // when he gets stronger, and when he is tapped

private:
    void RefreshInfo();
    void Step(int direction);
};
