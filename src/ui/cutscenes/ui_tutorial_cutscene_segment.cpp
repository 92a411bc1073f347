/*
 * Covers a real button with a copy, waits for a tap on the copy and then clicks the real button
 * from code. After a short delay Activate() creates the copy, finds the target by its path or
 * among the deck's entries, and gives the copy its size; from then on OnLateUpdate() keeps the two
 * aligned. A tap goes from the copy to OnClick_Button(), which completes the segment, and the base
 * class then waits and ends it.
 */
#include "ui/cutscenes/ui_tutorial_cutscene_segment.h"

#include "core/type_parsing.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/sounds.h"
#include "engine/widgets/toggle.h"
#include "events/trigger.h"
#include "ui/ui.h"

DEFINE_CLASS(UIPseudoButtonConnector)
DEFINE_CLASS(UITutorialCutsceneSegment)
DEFINE_CLASS(UITutorialCutscene_PseudoButton)

void UITutorialCutsceneSegment::Play()
{
    // Switches off the cutscene's own button too, as a tap anywhere would otherwise skip the
    // segment without clicking the target.
    SetSpeaking(false);
    // When the segment plays again, the copy exists already, and the last tap has disabled its
    // button.
    if (pseudoButton) pseudoButton->button->SetEnabled(true);
    UICutsceneSegment::Play();
}

void UITutorialCutsceneSegment::OnUpdate()
{
    UICutsceneSegment::OnUpdate();
    if (isActivated) return;
    // With a yieldDuration of 0.1 and frames of 0.04 seconds, three frames add up to 0.12 and the
    // fourth activates.
    if (yieldDelta < yieldDuration)
        yieldDelta += GameTime::delta;
    else
        Activate();
}

// Follows the button, whose window may still be moving.
void UITutorialCutsceneSegment::OnLateUpdate()
{
    if (pseudoButton && targetButton) pseudoButton->widget->MoveOver(*targetButton);
}

void UITutorialCutsceneSegment::Activate()
{
    // Set first, so that an exception from Box() isn't repeated in every frame. It isn't reset, so
    // a replay keeps the same copy and target.
    isActivated = true;
    pseudoButton = AddChild(object(), *Box().tutorialPseudoButton).Get<UITutorialCutscene_PseudoButton>();
    PseudoButtonContext context = PseudoButtonContext::Manual;
    PseudoButtonIdentity identity = PseudoButtonIdentity::Manual;
    ReadValue(uiName, context);
    ReadValue(buttonName, identity);
    // For the deck, uiName is no path: the entries are searched below the whole interface.
    targetButton = context == PseudoButtonContext::UIDeckWindow_List_UIUnitIcon
                       ? FindPseudoButtonConnectorFromDeckIcon(identity)
                       : FindPseudoButtonConnectorByPath();
    // Without a target the copy keeps the size of its template, and a tap on it only logs an
    // error.
    if (targetButton) {
        const Vector2 size = targetButton->size;
        pseudoButton->widget->SetSize(size);
        pseudoButton->box->size = {size.x, size.y, 0};
    }
    pseudoButton->arrow->rotation = Quaternion::FromAngles({0, 0, arrowRotation});
}

void UITutorialCutsceneSegment::LogNotFound(const char* format) const
{
    Log::Error(FormatText(format, uiName, buttonName));
}

SceneObject* UITutorialCutsceneSegment::FindPseudoButtonConnectorByPath() const
{
    const SceneObject* place = UI::i->object().Child(uiName);
    // A missing place, or one without colliders, isn't logged here. OnClick_Button() reports it at
    // the tap.
    if (!place) return nullptr;
    const auto colliders = place->GetAllBelow<BoxCollider>();
    if (colliders.empty()) return nullptr;
    SceneObject* found = nullptr;
    // Only connectors on the same object as a collider count. If several targets have the name,
    // the last one wins.
    for (const BoxCollider* collider : colliders) {
        auto* connector = collider->object().Get<IUIPseudoButtonConnector>();
        if (connector && connector->pseudoButtonTarget().name == buttonName) found = &connector->pseudoButtonTarget();
    }
    if (!found) LogNotFound("PseudoButton Not Found: {0}, {1}");
    return found;
}

SceneObject* UITutorialCutsceneSegment::FindPseudoButtonConnectorFromDeckIcon(PseudoButtonIdentity identity) const
{
    const Unit* created = Trigger::i->blackboard.creatingUnit;
    // The first match wins. For LastCreated, no entry matches while no unit is being created.
    for (IUIDeckIconConnector* row : UI::i->object().GetAllBelow<IUIDeckIconConnector>())
        if (identity == PseudoButtonIdentity::LastCreated ? created && row->Shows(*created)
                                                          : row->pseudoButtonTarget().name == buttonName)
            return &row->pseudoButtonTarget();
    LogNotFound("PseudoButton Not Found: {0}, {1}");
    return nullptr;
}

void UITutorialCutsceneSegment::OnClick_Button()
{
    if (!isActivated) return;
    if (!targetButton) {
        LogNotFound("Target Button Not Found: {0}, {1}");
        // The segment isn't completed, so it keeps playing.
        return;
    }
    pseudoButton->button->SetEnabled(false); // ignore a second tap
    EvaluateClick(*targetButton);
    Complete();
}

static void RequireReceiver(const SceneObject& target, bool hasReceiver)
{
    if (!hasReceiver) Log::Error(FormatText("{0} takes no click", target.name));
}

void UITutorialCutsceneSegment::EvaluateClick(SceneObject& target, OnClickEmulationMethod method)
{
    // Resets the shared input state, so that the target's handlers don't find a control that was
    // used before.
    Input::current = -1;
    Button::current = nullptr;
    Toggle::current = nullptr;
    Slider::current = nullptr;
    switch (method) {
    case OnClickEmulationMethod::SendMessage: RequireReceiver(target, target.SendClick()); break;
    case OnClickEmulationMethod::PressRoutine: StartCoroutine(FakeButtonPress(&target)); break;
    case OnClickEmulationMethod::SendMessageIteration:
        // The size is read again in each pass, because a click handler may change the list.
        for (std::size_t i = 0; i < target.Behaviours().size(); ++i) {
            Behaviour& behaviour = *target.Behaviours()[i];
            if (behaviour.isEnabled()) behaviour.OnClick();
            Log::Info(FormatText("[{0}] {1} Clicked", target.name, behaviour.Class().name));
        }
        break;
    case OnClickEmulationMethod::Manual:
        if (const auto* toggle = target.Get<Toggle>()) toggle->onChange.Execute();
        if (const auto* button = target.Get<Button>()) button->onClick.Execute();
        if (auto* sound = target.Get<ClickSound>()) sound->Play();
        break;
    }
}

// Takes its own Ref, because the coroutine runs on after its caller has returned.
Coroutine UITutorialCutsceneSegment::FakeButtonPress(Ref<SceneObject> target)
{
    target->SendPress(true);
    // Real time, so the press also ends while game time stands still. Frames of 0.06 seconds make
    // it last four frames.
    for (float seconds = 0; seconds < 0.2f; seconds += GameTime::realDelta) co_await FrameEnd();
    // The target may have been destroyed during the wait.
    if (!target) co_return;
    target->SendPress(false);
    RequireReceiver(*target, target->SendClick());
}

void UITutorialCutscene_PseudoButton::OnClick()
{
    if (!parent) parent = object().GetAbove<UITutorialCutsceneSegment>();
    if (parent && parent->isActivated) parent->OnClick_Button();
}
