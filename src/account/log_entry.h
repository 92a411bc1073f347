// The player's journal. There are kinds of entries and saved ones, and no feature yet that writes any.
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
