/*
 * Loads the rows for creeps and runs a creep's life: ToCreepPrefab() finds a template,
 * Initialize() ties an instance to its row, OnClick() counts taps down and OnDestroy() releases
 * the template.
 */
#include "stages/creep.h"

#include "engine/resources.h"

#include <stdexcept>

DEFINE_CLASS(CreepChanceTable)
DEFINE_CLASS(CreepTable)
DEFINE_CLASS(Creep)

void CreepChanceReference::SubInitializeData(const InstanceScheme& row)
{
    row.IgnoreColumns({"chance"});
    MID = FormatText("{0}_{1}-{2}", context, from, to);
}

// Both ends count: a row from 1 to 10 covers stages 1 and 10, so the next begins at 11.
CreepChanceReference* CreepChanceTable::Find(ContextName context, int stageIndex)
{
    return i->FindReference([&](const CreepChanceReference& row) {
        return row.context == context && row.from <= stageIndex && stageIndex <= row.to;
    });
}

void CreepReference::SubInitializeData(const InstanceScheme& row)
{
    chest = ClampedInt(row["chest_count_min"], row["chest_count_max"]);
}

const SceneObject& CreepTable::ToCreepPrefab(const std::string& model)
{
    const CreepReference* creep = Find(model);
    const std::string path = FormatText("Creeps/{0}", creep ? creep->prefab : "");
    const SceneObject* prefab = Resources::Template(path);
    if (!prefab) throw std::runtime_error("Creep Prefab Not Found: " + path);
    return *prefab;
}

// Copies the health, so that taps don't change the row itself.
void Creep::Initialize(CreepReference& reference, const std::string& prefab)
{
    this->reference = &reference;
    this->prefab = prefab;
    animator = object().Get<Animator>();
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
