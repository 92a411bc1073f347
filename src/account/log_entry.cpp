/*
 * Gives each new journal entry a GUID, which ends its SID.
 */
#include "account/log_entry.h"

#include "core/env.h"

DEFINE_CLASS(LogTable)

LogSnapshot::LogSnapshot(const LogReference& reference)
    : InstanceSnapshot(reference), model(reference.model), guid(Get::GUID())
{}
