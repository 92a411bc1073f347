#include "data/instance.h"

#include "core/env.h"
#include "data/database.h"
#include "data/trigger.h"
#include "platform/log.h"
#include "platform/save_package.h"

void Instance::Leave()
{
    table->RemoveInstance(*this);
    table->Release(*this);
}

SavedInstance::SavedInstance() = default;

SavedInstance::~SavedInstance() = default;

std::string SavedInstance::saveID() const
{
    return DatabaseExtension::ToSaveID(table->InstanceName(), SID());
}

void SavedInstance::Enter()
{
    table->AddInstance(*this);
    OnCreate();
    if (isWritable() && !SavePackage::Exists(table->SaveID(), SID())) SetDirty();
}

void SavedInstance::SetNew(bool value)
{
    SavedState().is_new = value;
    OnSetNew(value);
    SetDirty();
}

void SavedInstance::ReserveSaving()
{
    if (isDying() || !isWritable() || !Trigger::i) return;
    if (!saveTrigger)
        saveTrigger = std::make_unique<TriggerRegistry>("LateUpdate",
                                                        TriggerHandlers{.confirm = Bind<&SavedInstance::Save>(this)});
    Trigger::i->Register(*saveTrigger);
}

void SavedInstance::CancelSaving()
{
    if (saveTrigger && Trigger::i) Trigger::i->Unregister(*saveTrigger);
}

void SavedInstance::Save()
{
    // First of all: a save that fails must not fail again every frame and hold up all behind it.
    CancelSaving();
    if (isDying() || !isWritable()) return;
    InstanceSnapshot& snapshot = SavedState();
    try {
        snapshot.timestamp_modified = Get::timestamp();
        table->SaveSnapshot(snapshot);
    } catch (const std::exception& error) {
        Log::Error("Not saved: " + saveID() + ": " + error.what());
    }
}

void SavedInstance::DeleteRecord()
{
    SavePackage::Delete(table->SaveID(), SID());
}
