/*
 * Ties screens to the interface and the clock. Windows and confirms raise and lower the same
 * pausingScreenCount, so when two of them overlap, hiding one still leaves the count above zero.
 */
#include "ui/ui_division.h"

#include "common/clock.h"
#include "events/events.h"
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
    // Without an interface there is no list to enter.
    if (UI::i) UI::i->Register(object());
}

void UIDivision::OnDestroy()
{
    if (UI::i) UI::i->Unregister(object());
}

void UIWindow::OnStartRoutine()
{
    OnStartSubRoutine();
    // Reported after the sub-routine, so that listeners find the window already set up.
    Events::WindowLoad.Report(&object());
}

void UIWindow::OnEnableRoutine()
{
    OnEnableSubRoutine();
    CLOCK::Count(&CLOCK::pausingScreenCount, 1);
    Events::WindowOpen.Report(&object());
}

void UIWindow::OnDisableRoutine()
{
    OnDisableSubRoutine();
    CLOCK::Count(&CLOCK::pausingScreenCount, -1);
    Events::WindowClose.Report(&object());
}

void UIConfirm::OnEnableRoutine()
{
    OnEnableSubRoutine();
    CLOCK::Count(&CLOCK::pausingScreenCount, 1);
}

void UIConfirm::OnDisableRoutine()
{
    OnDisableSubRoutine();
    CLOCK::Count(&CLOCK::pausingScreenCount, -1);
}
