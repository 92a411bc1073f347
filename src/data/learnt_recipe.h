// The base of the recipes for the forge and the altar. Events lock and unlock them.
#pragma once

#include "data/tables.h"
#include "events/bus_event.h"

template <class Recipe, class Snapshot, class Reference, class Table>
class LearntRecipe : public ReservedInstance<Snapshot, Reference, Table>, public ITriggerEventListener {
public:
    using ReservedInstance<Snapshot, Reference, Table>::ReservedInstance;

    const std::string& model() const { return this->reference->model; }
    const auto& output() const { return this->reference->output; }
    bool isUnlocked() const { return this->snapshot->isUnlocked; }
    void OnSetNew(bool) override { Table::i->RefreshNewMark(); }

protected:
    using Event = BusEvent<Ref<Recipe>>;

    // On `request`, sets isUnlocked() to `value` and reports `done`.
    void ListenToRequest(const Event& request, const Event& done, bool value)
    {
        Listen(request, {.validator = request.IsAbout(static_cast<Recipe*>(this)),
                         .confirm = {this, [this, value, done] {
                                         this->snapshot->isUnlocked = value;
                                         this->SetDirty();
                                         done.Report(static_cast<Recipe*>(this));
                                     }}});
    }
};
