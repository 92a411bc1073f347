/*
 * Shows, hides or switches things in answer to bus events, clicks and toggle changes.
 */
#include "ui/widgets/toggles.h"

#include "common/clock.h"
#include "core/format.h"
#include "engine/game_time.h"
#include "engine/log.h"
#include "engine/preferences.h"

DEFINE_CLASS(UIToggleByEvent)
DEFINE_CLASS(UIToggleThis)
DEFINE_CLASS(UIExToggle)
DEFINE_CLASS(ToggleTimeScale)

void UIToggleByEvent::OnWake()
{
    if (!activateEventName.empty()) Listen(activateEventName, {.confirm = Bind<&UIToggleByEvent::Activate>(this)});
    if (!deactivateEventName.empty())
        Listen(deactivateEventName, {.confirm = Bind<&UIToggleByEvent::Deactivate>(this)});
}

void UIToggleByEvent::OnStart()
{
    object().SetActive(false);
    // Stays registered while the object is hidden, until it's destroyed.
    Trigger::Register(*this);
}

void UIToggleByEvent::Activate()
{
    Log::Info(activateEventName);
    object().SetActive(true);
}

void UIToggleByEvent::Deactivate()
{
    Log::Info(deactivateEventName);
    object().SetActive(false);
}

void UIToggleThis::Disable()
{
    object().SetActive(false);
    onDisable.Execute();
}

void UIToggleThis::OnStart()
{
    onStart.Execute();
    // Set before the object is hidden, so that hiding it here also runs the onDisable handlers.
    isStarted = true;
    if (disableOnStart) object().SetActive(false);
}

void UIToggleThis::OnEnable()
{
    // Until OnStart has run the onStart handlers, enabling the object runs no onEnable handlers.
    if (isStarted) onEnable.Execute();
}

void UIToggleThis::OnDisable()
{
    if (isStarted) onDisable.Execute();
}

void UIExToggle::OnStart()
{
    toggle = object().Get<Toggle>();
    if (initializeOnStart && toggle && toggleableData) toggle->SetValue(toggleableData->Get());
}

void UIExToggle::OnClick()
{
    // The toggle takes the value that the data returns from Toggle(), so the data decides and the
    // toggle follows.
    if (toggle && toggleableData) toggle->SetValue(toggleableData->Toggle());
}

void ToggleTimeScale::OnStartRoutine()
{
    if (toggle) toggle->onChange.Add(Bind<&ToggleTimeScale::OnChange>(this));
}

void ToggleTimeScale::OnEnableRoutine()
{
    if (!toggle) return;
    // A missing preference is saved as 0, so the toggle begins as off.
    if (!Preferences::Has(preferenceKey)) Preferences::SetInt(preferenceKey, 0);
    toggle->SetValue(Preferences::Int(preferenceKey) > 0);
}

void ToggleTimeScale::OnChange()
{
    const bool isOn = toggle->Value();
    Preferences::SetInt(preferenceKey, isOn);
    // With a timescaleOnTrue of 2, turning the toggle on saves 1 and asks for speed 2; turning it
    // off saves 0 and asks for speed 1.
    if (CLOCK::i) CLOCK::i->SetTimeScale(isOn ? timescaleOnTrue : 1);
    if (label) label->text = FormatText(format, GameTime::scale);
}
