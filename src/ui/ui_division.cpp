#include "ui/ui_division.h"

#include "common/clock.h"
#include "data/trigger.h"
#include "ui/ui.h"

DEFINE_CLASS(UIDivision)
DEFINE_CLASS(UIWindow)
DEFINE_CLASS(UIPopup)
DEFINE_CLASS(UIConfirm)
DEFINE_CLASS(UIContext)
DEFINE_CLASS(UIModule)
DEFINE_CLASS(UIWarning)
DEFINE_CLASS(UIOverlay)
DEFINE_CLASS(UIInstance)

void UIDivision::OnWake()
{
    if (UI::i) UI::i->Register(object());
}

void UIDivision::OnDestroy()
{
    if (UI::i) UI::i->Unregister(object());
}

static void Report(const char* eventName, Ref<SceneObject> TriggerBlackboard::*field, SceneObject& window)
{
    if (!Trigger::i) return;
    Trigger::i->blackboard.*field = &window;
    Trigger::i->Report(eventName);
}

void UIWindow::OnStartRoutine()
{
    OnStartSubRoutine();
    Report("WindowLoad", &TriggerBlackboard::loadingWindow, object());
}

void UIWindow::OnEnableRoutine()
{
    OnEnableSubRoutine();
    Report("WindowOpen", &TriggerBlackboard::openingWindow, object());
}

void UIWindow::OnDisableRoutine()
{
    OnDisableSubRoutine();
    Report("WindowClose", &TriggerBlackboard::closingWindow, object());
}

static void PauseBattle(int change)
{
    if (CLOCK::i) CLOCK::i->pausingScreenCount.SetValue(CLOCK::i->pausingScreenCount.value() + change);
}

void UIConfirm::OnEnableRoutine()
{
    OnEnableSubRoutine();
    PauseBattle(1);
}

void UIConfirm::OnDisableRoutine()
{
    OnDisableSubRoutine();
    PauseBattle(-1);
}
