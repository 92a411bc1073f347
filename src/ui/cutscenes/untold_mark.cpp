/*
 * Hides its object once the story's dialog has been read, which it checks when enabled and when a
 * dialog finishes.
 */
#include "ui/cutscenes/untold_mark.h"

#include "data/events.h"
#include "ui/cutscenes/dialog.h"

DEFINE_CLASS(UntoldMark)

void UntoldMark::Refresh()
{
    const SceneObject* cutscene = story ? story->prefab.Get() : nullptr;
    const Dialog* dialog =
        cutscene && DialogTable::i
            ? DialogTable::i->FindInstance([&](const Dialog& each) { return each.prefabName() == cutscene->name; })
            : nullptr;
    // Without a story, a loaded table or a matching dialog, the mark stays as it is.
    if (dialog && dialog->isRead()) object().SetActive(false);
}

void UntoldMark::OnWake()
{
    Listen(Events::DialogFinish, {.confirm = Bind<&UntoldMark::Refresh>(this)});
}

void UntoldMark::OnEnable()
{
    if (Trigger::i) Trigger::i->Register(*this);
    Refresh();
}

void UntoldMark::OnDisable()
{
    if (Trigger::i) Trigger::i->Unregister(*this);
}
