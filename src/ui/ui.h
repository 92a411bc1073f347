// The interface: the object below which all screens open. Opening a screen clones its template,
// resources/UI/<directory>/<name>.xml, and closing it destroys the copy. A screen that is open already is only shown,
// or opened again on top if another window or a question covers it.
//
//   UI::OpenUI("Windows", "UIBagWindow");
//   auto* page = UI::Open<UIItemDetailModule>("Modules");
//   UI::CloseUI("UIBagWindow");
#pragma once

#include "engine/camera.h"
#include "engine/input.h"
#include "engine/widgets/arrange.h"
#include "ui/cutscenes/ui_cutscene_display_data.h"
#include "ui/ui_object.h"

#include <string>
#include <string_view>
#include <vector>

class UI : public UISingleton<UI> {
    CLASS(UI, UIObject)
    FIELDS_OF(Super, containerDirectory, healthBarContainer, floatingDamageContainer, buffTimerContainer,
              subtitleContainer, signContainer)

    static constexpr int KEY_CANCEL = Input::backKey;
    static constexpr const char* SPRITE_FORMAT_BUTTON_ON = "UI_Control_Button_Green";
    static constexpr const char* SPRITE_FORMAT_BUTTON_OFF = "UI_Control_Button_Grey";
    // Returns the sprite for a button that is green when it can be used, and grey otherwise.
    static const char* ButtonSprite(bool isReady)
    {
        return isReady ? SPRITE_FORMAT_BUTTON_ON : SPRITE_FORMAT_BUTTON_OFF;
    }
    static constexpr const char* LOG_FORMAT_UI_NOT_READY = "UI Not Ready";
    static constexpr const char* LOG_FORMAT_DIRECTORY_NOT_FOUND = "UI Directory Not Found: {0}";

    // Parents for everything that floats over the figures of a battle.
    Ref<SceneObject> containerDirectory, healthBarContainer, floatingDamageContainer, buffTimerContainer,
        subtitleContainer, signContainer;
    Ref<Camera> cam; // the first camera on or below the object
    UICutsceneDisplayData displayData;
    // The open screens, including hidden ones, in the order in which they woke. A destroyed screen stays in the list
    // until the frame ends.
    std::vector<Ref<SceneObject>> goList;

    // Opens a screen from one of the directories "Windows", "Popups", "Confirms", "Notices", "Contexts", "Cutscenes",
    // "Masks", "Overlays", "Splashes", "Tabs", "Modules" and "Warnings". A missing template ends the game.
    static SceneObject* OpenUI(std::string_view directory, std::string_view name);
    // Opens the screen T, whose template is named after its class.
    template <class T>
    static T* Open(std::string_view directory)
    {
        SceneObject* opened = OpenUI(directory, T::className);
        return opened ? opened->template GetBelow<T>() : nullptr;
    }
    static SceneObject* Open(const SceneObject& original);
    // Adds an icon, panel or row T below `parent`, from the template in "Instances" that is named after its class.
    // Returns `nullptr` if there is no such template.
    template <class T>
    static T* AddInstance(SceneObject& parent)
    {
        SceneObject* added = AddInstance(parent, T::className);
        return added ? added->template Get<T>() : nullptr;
    }
    // Destroys the screen of this name, unless it's hidden.
    static void CloseUI(std::string_view name);
    // Destroys the screen of this name, even if it's hidden.
    static void DisposeUI(std::string_view name);
    // Returns the screen of this name, even if it's hidden, or `nullptr`.
    static SceneObject* Find(std::string_view name);

    // Destroys all open screens and the warning of a strong enemy. May take several frames. Masks and other overlays
    // stay.
    static Coroutine Clear();

    // Arranges a list after its contents have changed: now, and again in the next frame, when the contents have their
    // final sizes. With `resetScroll`, then scrolls back to the beginning.
    static void ResetGrid(Grid* grid, bool resetScroll);

    // Returns whether a name belongs to an independent screen, and not to a tab or module of another one.
    static bool CheckIsToggle(std::string_view name);

    void Register(SceneObject& screen);
    void Unregister(SceneObject& screen);

    void OnWake() override;
    void OnUpdate() override;

private:
    static SceneObject* AddInstance(SceneObject& parent, std::string_view name);
    static Coroutine Reset(Ref<Grid> grid, bool resetScroll);
};

struct TransformExtension {
    static SceneObject* Search(const SceneObject& parent, std::string_view name) { return parent.Descendant(name); }
};
