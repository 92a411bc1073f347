/*
 * Opens the screen by its template, but closes it by the template's name.
 */
#include "ui/ui_data.h"

#include "engine/log.h"
#include "ui/ui.h"

DEFINE_CLASS(UIData)

void UIData::Open()
{
    if (prefab) UI::Open(*prefab);
}

void UIData::Close()
{
    if (!UI::i)
        Log::Error(UI::LOG_FORMAT_UI_NOT_READY);
    else if (prefab)
        UI::CloseUI(prefab->name);
}
