// The player's journal. Nothing uses it yet: the table ships without rows, and no rule or screen writes or shows
// entries.
#pragma once

#include "account/log_snapshot.h"
#include "data/tables.h"

class LogTable;

class LogReference : public InstanceReference {
public:
    std::string model;

    FIELDS(model)
    void SubInitializeData(const InstanceScheme& row) override { row.IgnoreColumns({"prefab", "format"}); }
};

class LogEntry : public DisposableInstance<LogSnapshot, LogReference, LogTable> {
public:
    using DisposableInstance::DisposableInstance;
    void OnDispose() override {}
};

class LogTable : public DisposableDatabase<LogTable, LogEntry, LogSnapshot, LogReference> {
    CLASS(LogTable, Database)
};
