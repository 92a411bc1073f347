/*
 * Connects instances with their tables and saves changed ones in batches. SetDirty() notes an
 * instance in the shared list `reserved`, SaveReserved() empties this list, and Save() hands each
 * snapshot to the table.
 */
#include "data/instance.h"

#include "core/env.h"
#include "data/database.h"
#include "engine/log.h"
#include "engine/save_package.h"

namespace {
std::vector<Ref<SavedInstance>> reserved; // instances to save, in the order of their first change
}

void Instance::LeaveTable()
{
    table->RemoveInstance(*this);
    table->Release(*this);
}

std::string SavedInstance::saveID() const
{
    return DatabaseExtension::ToSaveID(table->InstanceName(), SID());
}

void SavedInstance::EnterTable()
{
    table->AddInstance(*this);
    // Must come before OnCreate(): if a listener threw there, the instance wouldn't be saved.
    if (!SavePackage::Exists(table->SaveID(), SID())) SetDirty();
    OnCreate();
}

void SavedInstance::SetNew(bool value)
{
    SavedState().is_new = value;
    OnSetNew(value);
    SetDirty();
}

void SavedInstance::ReserveSaving()
{
    if (!isDying() && !std::exchange(isReserved, true)) reserved.emplace_back(this);
}

void SavedInstance::CancelSaving()
{
    // The entry stays in `reserved`. If the instance is reserved again, it is listed twice, but
    // the first Save() clears the flag and the second entry is skipped.
    isReserved = false;
}

void SavedInstance::SaveReserved()
{
    // The list is emptied first, so instances reserved during the loop wait for the next call.
    for (const auto& instance : std::exchange(reserved, {}))
        if (instance && instance->isReserved) instance->Save();
}

void SavedInstance::Save()
{
    // Comes before the check, so an instance that isn't writable now needs another SetDirty()
    // later.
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
