// The bases of all screens. Each knows what its kind does to the game around it: a window tells the event
// bus, a confirm stops the battle, a cutscene stops the battle's effects.
//
//   class UIBagWindow : public UIWindow {
//       CLASS(UIBagWindow, UIWindow)
//       FIELDS_OF(Super, grid)                     // what its template resources/UI/Windows/UIBagWindow.xml sets
//       HANDLERS(OnClick_Sort)                     // what its buttons call
//       void OnEnableSubRoutine() override;        // shown
//   };
#pragma once

#include "engine/enum.h"
#include "engine/input.h"
#include "ui/ui_object.h"

#include <string>
#include <vector>

ENUM(UIDivisionCategory, UIContext, UIConfirm, UICutscene, UINotice, UIModule, UIWindow, UIWarning, UIPopup)

// A screen that the interface keeps in its list of open objects, UI::goList, from its waking to its end.
class UIDivision : public UIObject {
    CLASS(UIDivision, UIObject)

    virtual UIDivisionCategory category() const = 0;
    void OnWake() override;
    void OnDestroy() override;
};

// Reports "WindowLoad" the first time it shows, and "WindowOpen" and "WindowClose" each time.
class UIWindow : public UIDivision {
    CLASS(UIWindow, UIDivision)

    UIDivisionCategory category() const override { return UIDivisionCategory::UIWindow; }
    void OnStartRoutine() override;
    void OnEnableRoutine() override;
    void OnDisableRoutine() override;

protected:
    // Destroys the tabs that are open. The list loses those that were gone already, and keeps the others.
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

// A question. The battle stands still while any shows.
class UIConfirm : public UIDivision, public Question {
    CLASS(UIConfirm, UIDivision)

    UIDivisionCategory category() const override { return UIDivisionCategory::UIConfirm; }
    void OnEnableRoutine() override;
    void OnDisableRoutine() override;
};

// What always shows in one mode of the game: the bars and buttons of the lobby or the battle.
class UIContext : public UIDivision {
    CLASS(UIContext, UIDivision)
    UIDivisionCategory category() const override { return UIDivisionCategory::UIContext; }
};

// A part of a window with a life of its own, such as a tab.
class UIModule : public UIDivision {
    CLASS(UIModule, UIDivision)
    UIDivisionCategory category() const override { return UIDivisionCategory::UIModule; }
};

class UIWarning : public UIDivision {
    CLASS(UIWarning, UIDivision)
    UIDivisionCategory category() const override { return UIDivisionCategory::UIWarning; }
};

// A colour or a flash over the screen. Not in the list of open objects: each opening makes a new one.
class UIOverlay : public UIObject {
    CLASS(UIOverlay, UIObject)
};

// An icon, panel or row that shows one thing of the game.
class UIInstance : public UIObject {
    CLASS(UIInstance, UIObject)

    // Shows the thing with this identity, mostly the SID of an instance. Call it right after making the
    // copy: the start routine comes later and finds what this has set.
    virtual void Initialize(const std::string& identifier) = 0;
};
