/*
 * Creates collections from table rows, with a class chosen by category, and reads and changes the
 * counts of their members.
 */
#include "account/collection.h"

DEFINE_CLASS(CollectionTable)

CollectionSnapshot::CollectionSnapshot(const CollectionReference& reference) : ModelSnapshot(reference)
{
    for (const std::string& model : reference.content) content.push_back({model, 0});
}

int Collection::count(const std::string& model) const
{
    // A member that has no count yet returns 0, which -1 keeps apart from a non-member. If a model
    // is listed twice, the first entry counts, here and in SetCount.
    for (const CollectionItemSnapshot& entry : snapshot->content)
        if (entry.model == model) return entry.count;
    return -1;
}

// A model that isn't a member is ignored, not added.
void Collection::SetCount(const std::string& model, int value)
{
    for (CollectionItemSnapshot& entry : snapshot->content)
        if (entry.model == model) {
            entry.count = value;
            return;
        }
}

// Skips rows whose category is a number that CollectionCategory doesn't have.
CollectionReference* CollectionTable::GetReferenceToAllocate(const CollectionSnapshot& snapshot) const
{
    CollectionReference* row = ReservedDatabase::GetReferenceToAllocate(snapshot);
    return row && !EnumName(row->category).empty() ? row : nullptr;
}

Collection& CollectionTable::GetInstanceToAllocate(CollectionReference& row,
                                                   std::shared_ptr<CollectionSnapshot> snapshot)
{
    switch (row.category) {
    case CollectionCategory::Structure: return CreateInstance<StructureCollection>(&row, std::move(snapshot));
    case CollectionCategory::Item: return CreateInstance<ItemCollection>(&row, std::move(snapshot));
    // Unit ends up here. GetReferenceToAllocate rejects numbers without a name.
    default: return CreateInstance<UnitCollection>(&row, std::move(snapshot));
    }
}
