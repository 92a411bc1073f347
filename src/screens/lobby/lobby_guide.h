// The lobby's guide points at the button of a menu, and says in one sentence why the player should open it:
//   1. because the deck is empty,
//   2. because it helps after the latest battle (advice.h),
//   3. because the menu was just unlocked. The text "Guide_<menu>" says what the menu is for.
// The next sentence appears once the player has done what the guide says, or has tapped the sentence away. A tap on
// advice also opens its menu.
#pragma once

#include "engine/widgets/label.h"
#include "stages/advice.h"
#include "ui/menu_button.h"
#include "ui/ui_object.h"

class UILobbyGuide : public UIObject {
    CLASS(UILobbyGuide, UIObject)
    FIELDS_OF(Super, content, line, pointer)
    HANDLERS(OnTap)

    Ref<SceneObject> content; // hidden while the guide has nothing to say
    Ref<Label> line;
    // Centred on the menu's button. Its rotation decides on which side of the button the finger is.
    Ref<SceneObject> pointer;

    static bool HasNews(); // returns whether the guide has something to say in the lobby
    void OnTap();
    // Shows the guide's current sentence. While the deck is empty, that is a warning, which appears even if the player
    // has already tapped it away. Returns false if the guide has nothing to say.
    bool SayAgain();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

private:
    void ShowNext();
    bool Show(const Advice& next);

    Ref<MenuButton> shown; // the button that the guide points at
    bool isCityNamed = false;
    bool isAdvice = false;   // the guide shows advice, and doesn't explain a new menu
    bool isFollowed = false; // the player has tapped on advice; it is dismissed once they close the window
};

// A pointing finger in a window. It marks the button that the player should tap next to follow the advice.
class GuideFinger : public UIObject {
    CLASS(GuideFinger, UIObject)
    FIELDS_OF(Super, picture, kind, leadsHome, leadsOn, findsHero)

    Ref<SceneObject> picture; // hidden while there is nothing to mark
    // The advice that needs this button. It has no effect with leadsHome or leadsOn.
    AdviceKind kind = AdviceKind::Level;
    bool leadsHome = false; // the way back to the lobby; the finger shows if the lobby's guide has advice
    bool leadsOn = false;   // the next stage on the map; the finger shows if nothing else should come first
    bool findsHero = false; // moves the finger to the icon of the hero whom the advice is about

    // Returns whether the finger can be seen.
    bool isPointing() const { return picture->isActive(); }

    void OnUpdate() override;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
};
