// The base classes of all screens. Each one has the effects of its kind on the rest of the game: a window reports
// events, a confirm pauses the battle, a cutscene stops the battle's effects.
#pragma once

#include "engine/enum.h"
#include "engine/input.h"
#include "ui/ui_object.h"

#include <string>
#include <vector>

ENUM(UIDivisionCategory, UIContext, UIConfirm, UICutscene, UINotice, UIModule, UIWindow, UIWarning, UIPopup)

// The base of the screens that UI::goList contains. A screen is in the list from its OnWake to its OnDestroy.
class UIDivision : public UIObject {
    CLASS(UIDivision, UIObject)

    virtual UIDivisionCategory category() const = 0;
    void OnWake() override;
    void OnDestroy() override;
};

// A large screen that a menu opens, such as the shop. Pauses the battle while it shows. Reports "WindowLoad" when it
// first shows, and "WindowOpen" and "WindowClose" every time.
class UIWindow : public UIDivision {
    CLASS(UIWindow, UIDivision)

    UIDivisionCategory category() const override { return UIDivisionCategory::UIWindow; }
    void OnStartRoutine() override;
    void OnEnableRoutine() override;
    void OnDisableRoutine() override;

protected:
    // Destroys the tabs in the list. Their empty references stay in the list until the next call.
    template <class Tab>
    static void CloseTabs(std::vector<Ref<Tab>>& tabs)
    {
        std::erase_if(tabs, [](const Ref<Tab>& tab) { return !tab; });
        for (const Ref<Tab>& tab : tabs) CloseTab(*tab);
    }

private:
    static void CloseTab(SceneObject& tab) { Destroy(tab); }
    static void CloseTab(Behaviour& tab) { Destroy(tab.object()); }
};

class UIPopup : public UIDivision {
    CLASS(UIPopup, UIDivision)
    UIDivisionCategory category() const override { return UIDivisionCategory::UIPopup; }
};

// A question for the player. Pauses the battle while it shows.
class UIConfirm : public UIDivision, public Question {
    CLASS(UIConfirm, UIDivision)

    UIDivisionCategory category() const override { return UIDivisionCategory::UIConfirm; }
    void OnEnableRoutine() override;
    void OnDisableRoutine() override;
};

// The permanent bars and buttons of the lobby or of a battle.
class UIContext : public UIDivision {
    CLASS(UIContext, UIDivision)
    UIDivisionCategory category() const override { return UIDivisionCategory::UIContext; }
};

// An independent part of a window, such as a tab.
class UIModule : public UIDivision {
    CLASS(UIModule, UIDivision)
    UIDivisionCategory category() const override { return UIDivisionCategory::UIModule; }
};

class UIWarning : public UIDivision {
    CLASS(UIWarning, UIDivision)
    UIDivisionCategory category() const override { return UIDivisionCategory::UIWarning; }
};

// An effect over the whole screen, such as a flash. UI::goList doesn't contain overlays, so each opening creates
// another one.
class UIOverlay : public UIObject {
    CLASS(UIOverlay, UIObject)
};

// An icon, panel or row that shows one thing of the game, such as an item.
class UIInstance : public UIObject {
    CLASS(UIInstance, UIObject)

    // Shows the thing with this identifier, usually the SID of an instance. Call it immediately after creating the
    // object, before its start routine runs.
    virtual void Initialize(const std::string& identifier) = 0;
};
