// A segment of a tutorial. It points at a real button and ends once the player has tapped it. The player actually taps
// a copy that covers the button, and the segment then clicks the real one.
//
//   <UITutorialCutsceneSegment uiName="UILobbyContext/Menus" buttonName="Deck" arrowRotation="180"/>
#pragma once

#include "engine/box_collider.h"
#include "ui/cutscenes/ui_cutscene_segment.h"

class Unit;

// Implemented by behaviours on everything that a tutorial can point at.
class IUIPseudoButtonConnector {
public:
    virtual ~IUIPseudoButtonConnector() = default;
    virtual SceneObject& pseudoButtonTarget() = 0; // the object to cover and to click
};

// Lets tutorials point at its object.
class UIPseudoButtonConnector : public Behaviour, public IUIPseudoButtonConnector {
    CLASS(UIPseudoButtonConnector, Behaviour)
    HANDLERS(PseudoOnClick)

    SceneObject& pseudoButtonTarget() override { return object(); }
    void PseudoOnClick() { object().SendClick(); }
};

// Implemented by the entries of the deck window, which a tutorial can also find by the unit that they show.
class IUIDeckIconConnector : public IUIPseudoButtonConnector {
public:
    virtual bool Shows(const Unit& unit) const = 0; // compares the unit's SID
};

// Special values for the fields uiName and buttonName, instead of a path and a name.
ENUM(PseudoButtonContext, Manual, UIDeckWindow_List_UIUnitIcon)
ENUM(PseudoButtonIdentity, Manual, LastCreated)

// How EvaluateClick() clicks the real button.
ENUM(OnClickEmulationMethod, SendMessage, PressRoutine, SendMessageIteration, Manual)

class UITutorialCutscene_PseudoButton;

class UITutorialCutsceneSegment : public UICutsceneSegment {
    CLASS(UITutorialCutsceneSegment, UICutsceneSegment)
    FIELDS_OF(Super, uiName, buttonName, arrowRotation, yieldDuration)
    HANDLERS(OnClick_Button)

    std::string uiName = "UIForgeRediceTab";  // path of the object that contains the button, below the interface
    std::string buttonName = "SalvageButton"; // name of the object with an IUIPseudoButtonConnector
    float arrowRotation = 0;                  // degrees
    float yieldDuration = 0.1f;               // seconds of game time before the segment looks for the button

    Ref<SceneObject> targetButton;
    Ref<UITutorialCutscene_PseudoButton> pseudoButton;
    bool isActivated = false;

    void Play() override;
    void OnClick_Button();
    // Clicks an object. Logs an error if nothing on it handles clicks.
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

// The copy that covers the real button.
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
