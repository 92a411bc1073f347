// Missions on which units are sent away. There are rows and saved records, and no feature yet that sends anybody.
#pragma once

#include "account/dispatch_snapshot.h"
#include "core/dates.h"
#include "data/icon_data.h"
#include "data/tables.h"
#include "data/translation_data.h"

class DispatchTable;

class DispatchReference : public InstanceReference {
public:
    std::string model;
    int idx = 0; // among the rows of one mission
    IconData icon;
    TranslationData translation;
    std::string enable_condition, require_unit, require_time_string, reward;

    FIELDS(model, idx, enable_condition, require_unit, reward)
    void SubInitializeData(const InstanceScheme& row) override;
    // Throws when the text is no duration.
    TimeSpan require_time() const;
};

class Dispatch : public DisposableInstance<DispatchSnapshot, DispatchReference, DispatchTable> {
public:
    using DisposableInstance::DisposableInstance;
    void OnDispose() override {}
};

class DispatchTable : public DisposableDatabase<DispatchTable, Dispatch, DispatchSnapshot, DispatchReference> {
    CLASS(DispatchTable, Database)
};
