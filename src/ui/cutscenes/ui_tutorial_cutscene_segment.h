// A step of a tutorial: it points at one real button and goes on once the player has tapped it. What he
// taps is a copy that lies over the button, and its tap is passed on.
//
//   <UITutorialCutsceneSegment uiName="UILobbyContext/Menus" buttonName="Deck" arrowRotation="180"/>
#pragma once

#include "engine/box_collider.h"
#include "ui/cutscenes/ui_cutscene_segment.h"

class Unit;

// What a tutorial can point at.
class IUIPseudoButtonConnector {
public:
    virtual ~IUIPseudoButtonConnector() = default;
    virtual SceneObject& pseudoButtonTarget() = 0; // to be covered and clicked
};

// Put on a button, makes it such.
class UIPseudoButtonConnector : public Behaviour, public IUIPseudoButtonConnector {
    CLASS(UIPseudoButtonConnector, Behaviour)
    HANDLERS(PseudoOnClick)

    SceneObject& pseudoButtonTarget() override { return object(); }
    void PseudoOnClick() { object().SendClick(); }
};

// The rows of the deck window are such, each by the unit that it shows.
class IUIDeckIconConnector : public IUIPseudoButtonConnector {
public:
    virtual bool Shows(const Unit& unit) const = 0; // by its SID
};

// Values for the fields uiName and buttonName that stand for no path and no name.
ENUM(PseudoButtonContext, Manual, UIDeckWindow_List_UIUnitIcon)
ENUM(PseudoButtonIdentity, Manual, LastCreated)

// How the tap is passed on.
ENUM(OnClickEmulationMethod, SendMessage, PressRoutine, SendMessageIteration, Manual)

class UITutorialCutscene_PseudoButton;

class UITutorialCutsceneSegment : public UICutsceneSegment {
    CLASS(UITutorialCutsceneSegment, UICutsceneSegment)
    FIELDS_OF(Super, uiName, buttonName, arrowRotation, yieldDuration)
    HANDLERS(OnClick_Button)

    std::string uiName = "UIForgeRediceTab";  // where the button is: a path below the interface
    std::string buttonName = "SalvageButton"; // the object with its connector
    float arrowRotation = 0;                  // degrees
    float yieldDuration = 0.1f;               // seconds of game time until it looks for the button

    Ref<SceneObject> targetButton;
    Ref<UITutorialCutscene_PseudoButton> pseudoButton;
    bool isActivated = false;

    void Play() override;
    void OnClick_Button();
    // Clicks an object as a finger would; one that takes no click is an error.
    void EvaluateClick(SceneObject& target, OnClickEmulationMethod method = OnClickEmulationMethod::SendMessage);

    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    void Activate();
    SceneObject* FindPseudoButtonConnectorByPath() const;
    SceneObject* FindPseudoButtonConnectorFromDeckIcon(PseudoButtonIdentity identity) const;
    void LogNotFound(const char* format) const;
    static Coroutine FakeButtonPress(Ref<SceneObject> target);

    float yieldDelta = 0;
};

// The copy over the real button.
class UITutorialCutscene_PseudoButton : public Behaviour {
    CLASS(UITutorialCutscene_PseudoButton, Behaviour)
    FIELDS_OF(Super, button, widget, box, arrow)

    Ref<Button> button;
    Ref<Widget> widget;
    Ref<BoxCollider> box;
    Ref<SceneObject> arrow;

    void OnClick() override;
    std::string FieldProblem() const override
    {
        return button && widget && box && arrow ? "" : "it needs button, widget, box and arrow";
    }

private:
    Ref<UITutorialCutsceneSegment> parent;
};
