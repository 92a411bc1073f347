// Reading tables into typed definitions, beside the bare parse of their texts: a table of 5,000 rows ×
// 150 columns, and all that ship with the game.
#include "../tests/loaded_tables.h"
#include "data/xml_rows.h"
#include "measure.h"
#include "platform/application.h"

#include <chrono>
#include <cstdio>
#include <pugixml.hpp>

#define TEN(macro, type, name)                                                                                         \
    macro(type, name##0), macro(type, name##1), macro(type, name##2), macro(type, name##3), macro(type, name##4),      \
        macro(type, name##5), macro(type, name##6), macro(type, name##7), macro(type, name##8), macro(type, name##9)
// In the proportions of the unit table.
#define COLUMNS(macro)                                                                                                 \
    TEN(macro, std::string, text_column_a), TEN(macro, int, whole_column_a), TEN(macro, float, real_column_a),         \
        TEN(macro, float, real_column_b), TEN(macro, float, real_column_c), TEN(macro, float, real_column_d),          \
        TEN(macro, float, real_column_e), TEN(macro, float, real_column_f), TEN(macro, float, real_column_g),          \
        TEN(macro, float, real_column_h), TEN(macro, float, real_column_i), TEN(macro, float, real_column_j),          \
        TEN(macro, float, real_column_k), TEN(macro, bool, flag_column_a),                                             \
        TEN(macro, std::vector<std::string>, list_column_a)
#define FIELD(type, name) (type, name)

namespace {
struct Scheme : IPrototype {
    PROTOTYPE_FIELDS((model, parent), COLUMNS(FIELD))
    std::string_view PrototypeID() const override { return model; }
};

#define DECLARE(item) DECLARE_OF item
#define DECLARE_OF(type, name) type name;
#define TAKE(item) TAKE_OF item
#define TAKE_OF(type, name) name = scheme.__##name();

struct Definition {
    FOR_EACH(DECLARE, COLUMNS(FIELD))

    explicit Definition(const Scheme& scheme) { FOR_EACH(TAKE, COLUMNS(FIELD)) }
};

std::string TableText()
{
    std::vector<Scheme> rows(5000);
    int number = 0;
    for (std::size_t i = 0; i < rows.size(); ++i) {
        Scheme& row = rows[i];
        ForEachField(row, [&](std::string_view name, std::string& cell) {
            ++number;
            if (number % 4 == 0) return; // left to the parent
            if (name.starts_with("text"))
                cell = FormatText("Animation_{0}", number % 1000);
            else if (name.starts_with("whole"))
                cell = ToText(number % 5000);
            else if (name.starts_with("real"))
                cell = ToText(static_cast<float>(number % 10'000) * 0.01f);
            else if (name.starts_with("flag"))
                cell = "True";
            else
                cell = "Flame_Strike, Frost_Aura";
        });
        row.model = FormatText("Unit_{0}", i);
        row.parent = i % 10 == 0 ? "" : FormatText("Unit_{0}", i / 10 * 10);
    }
    return XmlExtension::ToXmlText(rows);
}

}

MEASURE(TableReading)
{
    const std::string text = TableText();
    Compare(
        "a table of 5,000 x 150 into definitions", 3.0,
        [&] {
            std::vector<Scheme> rows = XmlExtension::ToDataList<Scheme>(XmlExtension::ToXml(text), "UnitTable");
            IPrototypeExtensionMethods::ToPrototypes(rows);
            std::vector<Definition> definitions;
            definitions.reserve(rows.size());
            for (const Scheme& row : rows) definitions.emplace_back(row);
            Use(definitions.data());
        },
        [&] {
            pugi::xml_document document;
            document.load_buffer(text.data(), text.size());
            Use(&document);
        });
}

namespace {
// The two halves of loading a table, which its phase runs frame by frame.
struct LoadingSteps : Database {
    static std::size_t ReadRows(Database& table) { return (table.*&LoadingSteps::LoadRows)(); }
    static void MakeDefinitions(Database& table, std::size_t rows)
    {
        for (std::size_t row = 0; row < rows; ++row) (table.*&LoadingSteps::AddReference)(row);
    }
    static void Clear(Database& table) { (table.*&LoadingSteps::ClearReferences)(); }
};
}

MEASURE(AllTables)
{
    InstallSettings();
    const std::vector<std::string> names = ShippedTables();
    LoadTables(names);

    using Clock = std::chrono::steady_clock;
    Clock::duration reading{}, making{};
    Compare(
        "all tables that ship", 3.0,
        [&] {
            for (Database* table : Database::tableList) {
                const auto start = Clock::now();
                const std::size_t rows = LoadingSteps::ReadRows(*table);
                const auto read = Clock::now();
                LoadingSteps::MakeDefinitions(*table, rows);
                reading += read - start;
                making += Clock::now() - read;
            }
        },
        [&] {
            for (const std::string& name : names) {
                pugi::xml_document document;
                document.load_file(Resources::FileName("Database/Xml Data/" + name).c_str());
                Use(&document);
            }
        },
        [] {
            for (Database* table : Database::tableList) LoadingSteps::Clear(*table);
        });
    std::printf("  of that, making definitions of the rows: %.0f %%\n",
                100.0 * static_cast<double>(making.count()) / static_cast<double>((reading + making).count()));
    std::fflush(stdout);
}
