// Compares creating saved units with only reading their records, and adding a modifier to units with plain arithmetic.
#include "../tests/loaded_tables.h"
#include "benchmark.h"
#include "engine/save_record.h"
#include "units/unit_table.h"

namespace {
// Returns exactly 100 records, however many units have a star. At least one must, because the
// filling below starts from the first record.
std::vector<std::string> MakeRecords()
{
    InstallSettings();
    LoadAllTables();
    std::vector<std::string> records;
    for (const UnitReference* unit : UnitTable::i->FindReferences([](const auto& unit) { return unit.star > 0; }))
        records.push_back(ToRecord(UnitSnapshot(*unit)));
    // Repeats the records in order, and later its own copies: with 30 units, record 30 equals
    // record 0 and record 60 equals record 30. With 100 or more, the loop is skipped and the
    // resize cuts the rest.
    for (std::size_t i = 0; records.size() < 100; ++i) records.push_back(records[i]);
    records.resize(100);
    return records;
}

void MakeUnits(const std::vector<std::string>& records)
{
    for (const std::string& record : records) {
        auto snapshot = std::make_shared<UnitSnapshot>();
        FromRecord(record, *snapshot);
        snapshot->is_writable = false;
        CreateInstance<Unit>(UnitTable::Find(snapshot->model, snapshot->star), std::move(snapshot));
    }
}

// Ends only because Dispose takes the unit off instanceList; a Dispose that left it there would
// loop forever.
void DisposeUnits()
{
    while (!UnitTable::i->instanceList.empty()) UnitTable::i->instanceList.back()->Dispose();
    FreeDeleted();
}
}

BENCHMARK(UnitsFromRecords)
{
    const auto records = MakeRecords();
    DisposeUnits();
    Compare(
        "creating 100 units from their records", 60, [&] { MakeUnits(records); },
        [&] {
            for (const std::string& record : records) {
                UnitSnapshot snapshot;
                FromRecord(record, snapshot);
                Use(&snapshot);
            }
        },
        DisposeUnits);
}

BENCHMARK(SharedModifier)
{
    MakeUnits(MakeRecords());
    const auto modifier = std::make_shared<ValueModifier>(ValueModifier::Method::FactorAdd, 0.25f);
    const auto& units = UnitTable::i->instanceList;
    // Three values per unit, so 300 for 100 units, each starting at 100.
    std::vector<float> values(3 * units.size(), 100);
    float factor = 1.25f;
    Compare(
        "adding a modifier to 100 units", 16,
        [&] {
            for (Unit* unit : units) unit->data.managed[UnitStat::power].AddModifier(modifier);
            // Takes off the same shared modifier, so the next run starts without it. The plain
            // side likewise goes from 100 to 125 and back.
            for (Unit* unit : units) unit->data.managed[UnitStat::power].RemoveModifier(modifier);
        },
        [&] {
            for (float& value : values) value = value * factor;
            Use(values.data());
            for (float& value : values) value = value / factor;
            Use(values.data());
        });
}
