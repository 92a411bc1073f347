/*
 * Keeps the tabs below one parent opposed: a change shows or hides this tab's contents, runs its
 * handlers, and then passes the opposite value to the siblings, which don't pass it on.
 */
#include "ui/widgets/tab.h"

#include "engine/box_collider.h"

DEFINE_CLASS(UITab)

void UITab::OnStart()
{
    object().GetOrAdd<BoxCollider>();
    const SceneObject* around = object().Parent();
    if (!around) return;
    for (UITab* tab : around->GetAllBelow<UITab>())
        if (tab != this) siblings.push_back(tab);
}

void UITab::OnValueChange(bool on, bool propagateToSiblings)
{
    value = on;
    if (contentOnTrue) contentOnTrue->SetActive(on);
    if (contentOnFalse) contentOnFalse->SetActive(!on);
    onValueChange.Execute();
    if (!propagateToSiblings) return;
    const auto standing = siblings;
    for (const auto& sibling : standing)
        if (sibling) sibling->OnValueChange(!on, false);
}
