/*
 * Finds the tale for the player's progress, plays it on a tap, and shows the mark until its dialog
 * has been read.
 */
#include "screens/lobby/storyteller.h"

#include "account/account.h"
#include "events/events.h"
#include "ui/cutscenes/dialog.h"

DEFINE_CLASS(Storyteller)

void Storyteller::OnStartSubRoutine()
{
    Listen(Events::DialogFinish, {.confirm = Bind<&Storyteller::Refresh>(this)});
}

Dialog* Storyteller::FindTale() const
{
    if (!Account::i) return nullptr;
    const std::pair reached(Account::i->GetScenarioMaxStageQuality(), Account::i->GetScenarioMaxStageIndex());
    const SceneObject* cutscene = nullptr;
    // Later matches replace earlier ones, so the order of the tales matters. The night counts only
    // between equal qualities.
    for (const Tale& tale : tales)
        if (std::pair(tale.quality, tale.night) <= reached) cutscene = tale.cutscene;
    return cutscene ? DialogTable::FindDialog(cutscene->name) : nullptr;
}

void Storyteller::Refresh()
{
    const Dialog* tale = FindTale();
    mark->SetActive(tale && !tale->isRead());
}

void Storyteller::Tell()
{
    if (const Dialog* tale = FindTale()) tale->Play();
}
