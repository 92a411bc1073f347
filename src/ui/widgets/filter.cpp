/*
 * A tap makes the name of the toggle's object the chosen value, then switches the other toggles
 * off and runs onChange.
 */
#include "ui/widgets/filter.h"

#include "engine/widgets/toggle.h"

DEFINE_CLASS(Filter)

void Filter::OnClick_Choice()
{
    const Toggle* tapped = Toggle::current;
    if (!tapped) return;
    // Tapping the toggle that is on switches it off, which leaves no choice, so Includes() accepts
    // all values.
    chosen = tapped->Value() ? tapped->object().name : "";
    ToggleGroupExtension::SetOffSiblings(*tapped, object().GetAllBelow<Toggle>());
    onChange.Execute();
}

void Filter::Choose(const std::string& value)
{
    chosen = value;
    for (Toggle* toggle : object().GetAllBelow<Toggle>()) toggle->SetValueQuietly(toggle->object().name == value);
}
