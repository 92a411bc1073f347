// The lobby's guide points at the button of a menu, and says in one sentence why the player should open it:
//   1. because the line-up is empty,
//   2. to follow the advice after a defeat,
//   3. to learn how heroes level up,
//   4. because the menu was just unlocked. The text "Guide_<menu>" says what it is for.
// The next sentence follows once the player has opened that menu or tapped the sentence away.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_object.h"

class Menu;

class UILobbyGuide : public UIObject {
    CLASS(UILobbyGuide, UIObject)
    FIELDS_OF(Super, content, line, pointer)
    HANDLERS(Dismiss)

    Ref<SceneObject> content; // hidden while the guide has nothing to say
    Ref<Label> line;
    Ref<SceneObject> pointer; // centred on the button; turning it moves the finger from above the button to a side

    // Returns whether the player still has to learn how heroes level up: the first night is won, all heroes are at
    // level 1, and one of them could level up now.
    static bool isGrowthDue();
    // Whether GuideFingers lead the player to a hero who can level up: from opening the line-up on the guide's advice
    // until the level-up.
    static inline bool isLeading = false;

    void Dismiss();
    // Shows the current sentence again, even if the player has tapped it away. Returns false if there is none.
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

// A finger in a window. It points at the next button on the way to what the guide has advised, and hides itself while
// it isn't needed.
class GuideFinger : public UIObject {
    CLASS(GuideFinger, UIObject)
    FIELDS_OF(Super, leadsHome, leadsOn, findsHero)

    // Where the button leads. Without either flag, to a hero's next level.
    bool leadsHome = false; // back to the lobby
    bool leadsOn = false;   // into the next night; shows only if the guide has no advice
    bool findsHero = false; // follows the icon of the hero who should level up

    void OnUpdate() override;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
};
