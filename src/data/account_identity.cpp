/*
 * Shuts the game down on a foreign save file: writing stops first, then the job queue is emptied,
 * and End() comes last.
 */
#include "data/account_identity.h"

#include "core/job.h"
#include "engine/application.h"
#include "engine/log.h"
#include "engine/save_package.h"

void (*AccountIdentity::End)() = [] { Application::Quit(); };

void AccountIdentity::OnSaveFileError()
{
    Log::Warning("Save ID Error: " + ID + ", " + localUserID);
    SavePackage::StopWriting();
    while (Job::i && Job::i->count() > 0)
        static_cast<void>(Job::i->Dequeue()); // drops the queued jobs, which would load more
    End();
}
