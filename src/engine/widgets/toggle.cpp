/*
 * Keeps an on/off value and shows one of two objects to match it. Taps go through SetValue, which
 * ends in SetValueQuietly and then runs the handlers. Waking only displays the stored value, so no
 * handler runs then.
 */
#include "engine/widgets/toggle.h"

#include "engine/box_collider.h"
#include "engine/widgets/current.h"

DEFINE_CLASS(Toggle)

void Toggle::OnWake()
{
    object().GetOrAdd<BoxCollider>();
    Show();
}

void Toggle::OnClick()
{
    if (group.empty())
        SetValue(!value);
    else if (!value)
        SetValue(true);
}

void Toggle::SetValue(bool on)
{
    if (on && !group.empty() && object().Parent()) {
        // Holds references, since the handlers may add or destroy siblings.
        std::vector<Ref<Toggle>> others;
        for (const auto& sibling : object().Parent()->Children())
            if (auto* other = sibling->Get<Toggle>(); other && other != this && other->group == group && other->value)
                others.push_back(other);
        // These calls pass false, which skips this block, so they don't search the group again.
        for (const auto& other : others)
            if (other) other->SetValue(false);
    }
    SetValueQuietly(on);
    // The value is already stored here, so handlers read the new one.
    const Current<Toggle> scope(current, this);
    onChange.Execute();
}

void Toggle::SetValueQuietly(bool on)
{
    value = on;
    Show();
}

void Toggle::Show()
{
    if (whenOn) whenOn->SetActive(value);
    if (whenOff) whenOff->SetActive(!value);
}

void ToggleGroupExtension::SetOffSiblings(const Toggle& current, const std::vector<Toggle*>& siblings)
{
    for (Toggle* toggle : siblings)
        if (toggle != &current) toggle->SetValueQuietly(false);
}
