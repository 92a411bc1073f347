// The interface: the one object under which all screens open. A screen is a template
// resources/UI/<directory>/<name>.xml; opening it makes a copy, closing destroys that copy. A screen that
// is open already stays as it is.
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
    // Of a button that is green while it can do its thing, and grey while it can't.
    static const char* ButtonSprite(bool isReady)
    {
        return isReady ? SPRITE_FORMAT_BUTTON_ON : SPRITE_FORMAT_BUTTON_OFF;
    }
    static constexpr const char* LOG_FORMAT_UI_NOT_READY = "UI Not Ready";
    static constexpr const char* LOG_FORMAT_DIRECTORY_NOT_FOUND = "UI Directory Not Found: {0}";

    // Where the battle puts what floats over its figures.
    Ref<SceneObject> containerDirectory, healthBarContainer, floatingDamageContainer, buffTimerContainer,
        subtitleContainer, signContainer;
    Ref<Camera> cam; // the first one below
    UICutsceneDisplayData displayData;
    // The open screens, in the order in which they woke. A destroyed one stays until the frame ends.
    std::vector<Ref<SceneObject>> goList;

    // Opens a screen from "Windows", "Popups", "Confirms", "Notices", "Contexts", "Cutscenes", "Masks", "Overlays",
    // "Splashes", "Tabs", "Modules" or "Warnings"; none when there is no such template.
    static SceneObject* OpenUI(std::string_view directory, std::string_view name);
    // The screen T, from the template named as its class.
    template <class T>
    static T* Open(std::string_view directory)
    {
        SceneObject* opened = OpenUI(directory, T::className);
        return opened ? opened->template GetBelow<T>() : nullptr;
    }
    static SceneObject* Open(const SceneObject& original);
    // A copy of the icon, panel or row T below `parent`, from the template in "Instances" named as its class; none
    // without it.
    template <class T>
    static T* AddInstance(SceneObject& parent)
    {
        SceneObject* added = AddInstance(parent, T::className);
        return added ? added->template Get<T>() : nullptr;
    }
    // Destroys the open screen of this name; a hidden one stays.
    static void CloseUI(std::string_view name);
    // Destroys it, hidden or not.
    static void DisposeUI(std::string_view name);
    // The open screen of this name, also a hidden one; none once it is destroyed.
    static SceneObject* Find(std::string_view name);

    // Destroys all open screens, within the frame's share. Masks and overlays stay.
    static Coroutine Clear();

    // Lays out a list that was refilled, now and once its contents have grown to their sizes in the next frame, and on
    // demand scrolls it back to its beginning then.
    static void ResetGrid(Grid* grid, bool resetScroll);

    // Whether the name is that of a screen that opens and closes by itself, not of a tab or module.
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
