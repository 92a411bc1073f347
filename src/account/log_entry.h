// The player's journal. There are kinds of entries and saved ones, and no feature yet that writes any.
#pragma once

#include "account/log_snapshot.h"
#include "data/tables.h"

class LogTable;

class LogScheme : public ModelScheme {
public:
    std::string prefab, format;

    FIELDS(model, prefab, format)
};

class LogReference : public InstanceReference {
public:
    std::string model;

    void SubInitializeData(const LogScheme& scheme);
};

class LogEntry : public DisposableInstance<LogSnapshot, LogReference, LogTable> {
public:
    using DisposableInstance::DisposableInstance;
    void OnDispose() override {}
};

class LogTable : public DisposableDatabase<LogTable, LogEntry, LogSnapshot, LogScheme, LogReference> {
    CLASS(LogTable, Database)
};
