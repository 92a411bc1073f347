// Somebody points at what comes next in the city, and says why in one sentence: that nobody stands in the line-up, what
// would have helped in a lost night, how a hero grows, and each door that has just opened, once there is something
// behind it. One thing at a time, until its window has been opened or the sentence was tapped away. A new door's
// sentence has the term "Guide_" and the menu's name.
#pragma once

#include "engine/widgets/label.h"
#include "ui/ui_object.h"

class Menu;

class UILobbyGuide : public UIObject {
    CLASS(UILobbyGuide, UIObject)
    FIELDS_OF(Super, content, line, pointer)
    HANDLERS(Dismiss)

    Ref<SceneObject> content; // shown while there is something to say
    Ref<Label> line;
    Ref<SceneObject> pointer; // lies over a menu's button; its picture stands above, or elsewhere when it is turned

    // The first night is held, and no hero has grown yet.
    static bool isGrowthDue();
    // The player follows the fingers to a hero's next level.
    static inline bool isLeading = false;

    void Dismiss();
    // Who asks for what can't be yet hears again what comes first. False when there is nothing to say.
    bool SayAgain();

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;

private:
    void ShowNext();
    bool Show(const std::string& menu, const std::string& text);
    void HearOfWindow();

    Ref<Menu> shown; // whose button it points at
    bool isCityNamed = false;
};

// A finger on the way to what the guide has named.
class GuideFinger : public UIObject {
    CLASS(GuideFinger, UIObject)
    FIELDS_OF(Super, leadsHome, leadsOn, findsHero)

    bool leadsHome = false; // stands on the way into the city, not on that to a hero's next level
    bool leadsOn = false;   // stands on the way into the next night, while the guide names no other
    bool findsHero = false; // stands below his icon

    void OnUpdate() override;

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override;
};
