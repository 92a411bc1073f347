// Compares reading tables into definitions with only parsing their XML: for a table of 5,000 rows and 150 columns, and
// for all tables of the game.
#include "../tests/loaded_tables.h"
#include "benchmark.h"
#include "data/instance_scheme.h"
#include "engine/application.h"

#include <chrono>
#include <cstdio>
#include <pugixml.hpp>

// Joins the digits 0 to 9 to a name and calls the macro for the ten results: TEN(DECLARE, int,
// whole_column_a) declares whole_column_a0 to whole_column_a9. The 15 uses in COLUMNS give the 150
// columns. A type with a comma in it, such as a map, would be split into two macro arguments.
#define TEN(macro, type, name)                                                                                         \
    macro(type, name##0) macro(type, name##1) macro(type, name##2) macro(type, name##3) macro(type, name##4)           \
        macro(type, name##5) macro(type, name##6) macro(type, name##7) macro(type, name##8) macro(type, name##9)
// The table's 150 columns. It has about as many texts, numbers and flags as UnitTable.
#define COLUMNS(macro)                                                                                                 \
    TEN(macro, std::string, text_column_a)                                                                             \
    TEN(macro, int, whole_column_a)                                                                                    \
    TEN(macro, float, real_column_a)                                                                                   \
    TEN(macro, float, real_column_b)                                                                                   \
    TEN(macro, float, real_column_c)                                                                                   \
    TEN(macro, float, real_column_d)                                                                                   \
    TEN(macro, float, real_column_e)                                                                                   \
    TEN(macro, float, real_column_f)                                                                                   \
    TEN(macro, float, real_column_g)                                                                                   \
    TEN(macro, float, real_column_h)                                                                                   \
    TEN(macro, float, real_column_i)                                                                                   \
    TEN(macro, float, real_column_j)                                                                                   \
    TEN(macro, float, real_column_k) TEN(macro, bool, flag_column_a) TEN(macro, std::vector<std::string>, list_column_a)
#define DECLARE(type, name) type name{};
// Looks the cell up by the member's own name, so the names in the XML must match the members
// exactly.
#define TAKE(type, name) name = row[#name];
// The comma after the name lets the expansion stand in braces as a list.
#define NAME(type, name) #name,

namespace {
struct Definition {
    // Members, constructor and XML text all expand from COLUMNS, so a column added there appears
    // in all three.
    COLUMNS(DECLARE)

    explicit Definition(const InstanceScheme& row) { COLUMNS(TAKE) }
};

// Chooses the value by the start of the column's name. A new kind of column needs its own branch,
// or it gets the list of the last line. Number 12345 gives "Animation_345" as text, 2345 as a
// whole number and 23.45 as a real one.
std::string Cell(std::string_view column, int number)
{
    if (column.starts_with("text")) return FormatText("Animation_{0}", number % 1000);
    if (column.starts_with("whole")) return ToText(number % 5000);
    if (column.starts_with("real")) return ToText(static_cast<float>(number % 10'000) * 0.01f);
    return column.starts_with("flag") ? "True" : "Flame_Strike, Frost_Aura";
}

std::string TableText()
{
    std::string text = "<Root>";
    int number = 0;
    for (int row = 0; row < 5000; ++row) {
        // Every tenth row has no parent, and the nine after it name it as theirs: row 37 gets
        // Unit_30. A parent thus stands before its children in the text.
        text += FormatText("<Item><model>Unit_{0}</model><parent>{1}</parent>", row,
                           row % 10 == 0 ? "" : FormatText("Unit_{0}", row / 10 * 10));
        // The number runs on from row to row. As 150 isn't divisible by four, the gaps move by two
        // columns: row 0 first leaves out its fourth cell, row 1 its second.
        for (const char* column : {COLUMNS(NAME)}) // every fourth cell is empty, so the row inherits it
            text += FormatText("<{0}>{1}</{0}>", column, ++number % 4 == 0 ? "" : Cell(column, number));
        text += "</Item>";
    }
    return text + "</Root>";
}
}

BENCHMARK(TableReading)
{
    // Built once, outside the timed functions, so that both read the same text and neither pays
    // for making it.
    const std::string text = TableText();
    Compare(
        "reading a table of 5,000 x 150 cells", 3.0,
        [&] {
            const SchemeList rows("UnitTable", text);
            std::vector<Definition> definitions;
            definitions.reserve(rows.size());
            for (std::size_t row = 0; row < rows.size(); ++row) definitions.emplace_back(rows[row]);
            Use(definitions.data());
        },
        [&] {
            pugi::xml_document document;
            // This call parses a copy of the buffer, so the text stays intact for the next run.
            document.load_buffer(text.data(), text.size());
            Use(&document);
        });
}

namespace {
// Runs each half of loading a table in one go. The game spreads them over several frames.
struct LoadingSteps : Database {
    // Naming the method through the derived struct gives access to protected members of Database.
    // The pointer still fits a plain Database, so no LoadingSteps object is ever created.
    static void ReadAll(Database& table) { table.schemeList = (table.*&LoadingSteps::ReadRows)(); }
    static void MakeDefinitions(Database& table)
    {
        // Works on the rows that ReadAll stored, so it must run after it; with an empty list it
        // does nothing.
        for (std::size_t row = 0; row < table.schemeList.size(); ++row)
            (table.*&LoadingSteps::AddReference)(table.schemeList[row]);
    }
    // Drops the results of both halves, first the references and then the rows, so that the next
    // run doesn't add to those of the last.
    static void Clear(Database& table)
    {
        (table.*&LoadingSteps::ClearReferences)();
        table.schemeList = {};
    }
};
}

BENCHMARK(AllTables)
{
    InstallSettings();
    const std::vector<std::string> names = ShippedTables();
    LoadTables(names);

    using Clock = std::chrono::steady_clock;
    // Both sums grow with each run of the first function, so only their ratio says something. The
    // braces matter, as a duration is otherwise left uninitialized.
    Clock::duration reading{}, making{};
    Compare(
        "reading all tables of the game", 4.0,
        [&] {
            for (Database* table : Database::tableList) {
                const auto start = Clock::now();
                LoadingSteps::ReadAll(*table);
                // One reading of the clock ends the first half and starts the second, so no time
                // between them is lost.
                const auto read = Clock::now();
                LoadingSteps::MakeDefinitions(*table);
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
    // The unit of the clock cancels out: 30 ms of reading and 10 ms of making print 25 %.
    std::printf("  creating definitions takes %.0f %% of that\n",
                100.0 * static_cast<double>(making.count()) / static_cast<double>((reading + making).count()));
    std::fflush(stdout);
}
