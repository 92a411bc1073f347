#include "data/account_identity.h"

#include "core/job.h"
#include "platform/application.h"
#include "platform/log.h"
#include "platform/save_package.h"

void (*AccountIdentity::End)() = [] { Application::Quit(); };

void AccountIdentity::OnSaveFileError()
{
    Log::Warning("Save ID Error: " + ID + ", " + localUserID);
    SavePackage::StopWriting();
    while (Job::i && Job::i->count() > 0) Job::i->Dequeue();
    End();
}
