/*
 * Looks up the text once on waking and again on OnLanguageChanged, both through Translate().
 */
#include "common/translation_label.h"

#include "common/translation.h"
#include "events/events.h"

DEFINE_CLASS(Translation_Label)

void Translation_Label::Translate()
{
    if (label) label->text = Translation::Get(translationKey);
}

void Translation_Label::OnWake()
{
    Listen(Events::OnLanguageChanged, {.confirm = Bind<&Translation_Label::Translate>(this)});
    // Must precede Translate(), which does nothing while the label is null.
    label = object().Get<Label>();
    Translate();
}

void Translation_Label::OnEnable()
{
    Trigger::Register(*this);
}

void Translation_Label::OnDisable()
{
    Trigger::Unregister(*this);
}
