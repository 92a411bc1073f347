// What the recipes of the forge and of the altar share: the player knows a recipe or doesn't yet, and requests on the
// bus change that. `name` is how the bus calls the kind: "ItemRecipe" is unlocked by "ItemRecipeUnlockRequest".
#pragma once

#include "data/tables.h"
#include "data/trigger.h"

template <class Recipe, class Snapshot, class Reference, class Table>
class LearntRecipe : public ReservedInstance<Snapshot, Reference, Table>, public ITriggerEventListener {
public:
    using ReservedInstance<Snapshot, Reference, Table>::ReservedInstance;

    const std::string& model() const { return this->reference->model; }
    const auto& output() const { return this->reference->output; }
    bool isUnlocked() const { return this->snapshot->isUnlocked; }

protected:
    using Asked = Ref<Recipe> TriggerBlackboard::*;

    void ListenToRequests(const std::string& name, Asked unlocking, Asked locking)
    {
        ListenToRequest(name, "Unlock", unlocking, true);
        ListenToRequest(name, "Lock", locking, false);
        if (Trigger::i) Trigger::i->Register(*this);
    }

private:
    void ListenToRequest(const std::string& name, const char* deed, Asked asked, bool value)
    {
        Listen(name + deed + "Request",
               {.validator = {this, [this, asked] { return (Trigger::i->blackboard.*asked).Get() == this; }},
                .confirm = {this, [this, value, done = name + deed + "Done"] {
                                this->snapshot->isUnlocked = value;
                                this->SetDirty();
                                Trigger::i->Report(done);
                            }}});
    }
};
