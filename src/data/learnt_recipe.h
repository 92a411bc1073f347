// What the recipes of the forge and of the altar share: the player knows a recipe or doesn't yet, and requests on the
// bus change that.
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

protected:
    using Event = BusEvent<Ref<Recipe>>;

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

// Whoever has looked through the recipes knows which of them he can use by now.
template <class Table>
void MarkRecipesAsRead(Table* recipes)
{
    if (!recipes) return;
    for (auto* recipe : recipes->FindInstances([](const auto& each) { return each.hasNewMark(); }))
        recipe->MarkAsRead();
    recipes->RefreshNewMark();
}
