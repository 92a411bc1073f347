#include "ui/ui_screen_saver.h"

#include "core/format.h"
#include "engine/resources.h"

DEFINE_CLASS(UIScreenSaver)

void UIScreenSaver::SetEnabled(bool value)
{
    if (value == (instance != nullptr)) return;
    if (!value) {
        Destroy(instance->object());
        // The object lives until the frame ends, but the screensaver may be switched on again before.
        instance = nullptr;
        return;
    }
    const SceneObject* original = Resources::Template(FormatText(RESOURCE_PATH_STRUCTURE, "Masks", className));
    if (!original) return;
    SceneObject& copy = Clone(*original);
    copy.name = className;
    instance = copy.Get<UIScreenSaver>();
}

void UIScreenSaver::OnDisableRoutine()
{
    if (instance == this) instance = nullptr;
}
