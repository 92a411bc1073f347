// Dispatches: missions on which units are sent for a while to bring back a reward. Nothing uses them yet: the table
// ships without rows, and no rule or screen sends units.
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
    int idx = 0; // distinguishes rows with the same `model`
    IconData icon;
    TranslationData translation;
    std::string enable_condition, require_unit, require_time_string, reward;

    FIELDS(model, idx, enable_condition, require_unit, reward)
    void SubInitializeData(const InstanceScheme& row) override;
    // Throws an exception if `require_time_string` isn't a duration.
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
