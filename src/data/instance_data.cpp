/*
 * Fills a new snapshot from its definition, leaving the SID to SID().
 */
#include "data/instance_data.h"

#include "core/env.h"

InstanceSnapshot::InstanceSnapshot(const InstanceReference& reference)
    : MID(reference.MID), is_new(true), timestamp_created(Get::timestamp()), timestamp_modified(Get::timestamp())
{}
