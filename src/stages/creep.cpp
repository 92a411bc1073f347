#include "stages/creep.h"

#include "platform/resources.h"

DEFINE_CLASS(CreepChanceTable)
DEFINE_CLASS(CreepTable)
DEFINE_CLASS(Creep)

void CreepChanceReference::SubInitializeData(const CreepChanceScheme& scheme)
{
    context = scheme.context;
    from = scheme.from;
    to = scheme.to;
    model = scheme.model;
}

CreepChanceReference* CreepChanceTable::Find(ContextName context, int stageIndex)
{
    return i->FindReference([&](const CreepChanceReference& row) {
        return row.context == context && row.from <= stageIndex && stageIndex <= row.to;
    });
}

void CreepReference::SubInitializeData(const CreepScheme& scheme)
{
    model = scheme.model;
    prefab = scheme.prefab;
    health = scheme.health;
    chest = ClampedInt(scheme.chest_count_min, scheme.chest_count_max);
}

void Creep::Initialize(CreepReference& reference, const std::string& prefab)
{
    this->reference = &reference;
    this->prefab = prefab;
    health = reference.health;
}

void Creep::OnClick()
{
    if (health > 0) --health;
}

void Creep::OnDestroy()
{
    Resources::Release(prefab);
}
