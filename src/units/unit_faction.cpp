#include "units/unit_faction.h"

DEFINE_CLASS(UnitFactionTable)

UnitFactionSnapshot::UnitFactionSnapshot(const UnitFactionReference& reference) : ModelSnapshot(reference), equip(3) {}

UnitFaction::UnitFaction(UnitFactionReference* reference, std::shared_ptr<UnitFactionSnapshot> snapshot)
    : UnitAttribute(reference, std::move(snapshot)), equip(*this)
{}

void UnitFaction::OnCreate() {}

Routine UnitFactionTable::PostprocessInstanceList()
{
    co_return;
}
