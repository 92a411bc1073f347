// The lobby's guide points at the button of a menu, and says in one sentence why the player should open it:
//   1. because the deck is empty,
//   2. to follow the advice after a defeat,
//   3. to learn how heroes level up,
//   4. because the menu was just unlocked. The text "Guide_<menu>" says what the menu is for.
// The next sentence appears once the player has opened that menu or tapped the sentence away. A tap on the advice opens
// its menu.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_object.h"

class Menu;

class UILobbyGuide : public UIObject {
    CLASS(UILobbyGuide, UIObject)
    FIELDS_OF(Super, content, line, pointer)
    HANDLERS(OnTap)

    Ref<SceneObject> content; // hidden while the guide has nothing to say
    Ref<Label> line;
    // Centred on the menu's button. Its rotation decides on which side of the button the finger is.
    Ref<SceneObject> pointer;

    // Returns whether the guide should explain how heroes level up. That is so if the player has won the first stage,
    // has only heroes at level 1, could level one of them up now, and hasn't seen the explanation yet.
    static bool isGrowthDue();
    // Whether GuideFingers lead the player to a hero who can level up. This begins when the player opens the deck on
    // the guide's advice, and ends with a level-up.
    static inline bool isLeading = false;

    void OnTap();
    void Dismiss();
    // Shows the guide's current sentence. While the deck is empty, that is a warning, which appears even if the player
    // has already tapped it away. Returns false if the guide has nothing to say.
    bool SayAgain();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

private:
    void ShowNext();
    bool Show(const std::string& menu, const std::string& text);
    void OnWindowOpen();

    Ref<Menu> shown; // the menu that the guide points at
    bool isCityNamed = false;
};

// A pointing finger in a window. It marks the button that the player should tap next to follow the guide's advice, and
// is hidden while there is nothing to mark.
class GuideFinger : public UIObject {
    CLASS(GuideFinger, UIObject)
    FIELDS_OF(Super, leadsHome, leadsOn, findsHero)

    // These flags say what the finger points at. Without a flag, it points at a button on the way to a hero's level-up.
    bool leadsHome = false; // the button that leads back to the lobby
    bool leadsOn = false;   // the next stage on the map; the finger shows only if the guide has no advice
    bool findsHero = false; // the icon of the hero who should level up

    void OnUpdate() override;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
};
