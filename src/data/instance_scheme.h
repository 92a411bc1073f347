// The rows of a table, as text. Definitions read their columns from a row. Each cell is converted to the type of the
// variable that it is assigned to: a number, a text, an enumerator or a list of these.
//
//   health = row["health"];
//   chest = {row["chest_count_min"], row["chest_count_max"]};
//   factor = row["factor"].Or(1);        // 1 if the row has no such cell; without Or(), it would be 0
//
// Rows can inherit cells. If a table has the column `parent`, a row takes its missing and empty cells from the row that
// is named there: by its `prototype_id`, or by its `model` if the table has no such column. In other tables, an empty
// cell is not a missing one: it means 0 or an empty text, even with Or().
//
// A cell with an unsuitable text is logged, and then counts as missing. Columns that no definition reads are logged,
// too, unless IgnoreColumns() names them.
//
// To write rows, see xml_extension.h.
#pragma once

#include "core/type_parsing.h"
#include "engine/fields.h"
#include "engine/xml.h"

#include <deque>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class InstanceScheme;

// The types that a cell can be converted to. `char` is excluded: otherwise, assigning a cell to a std::string would be
// ambiguous.
template <class T>
concept CellValue = isArray<T> ||
    (!std::same_as<T, char> && requires(std::string_view text, T& value) { ReadValue(text, value); });

class Cell {
public:
    std::string_view text; // without white space around it

    template <CellValue T>
    operator T() const
    {
        return Or(T());
    }
    template <CellValue T>
    T As() const
    {
        return Or(T());
    }
    // Converts the cell like As(), but returns `refused` if the text is unsuitable. For cells such as prices, in which
    // a mistake must not give the player an advantage.
    template <CellValue T>
    T IfWrong(T refused) const
    {
        return text.empty() ? Or(T()) : Or(refused);
    }
    // Returns `otherwise` if the cell is missing or its text is unsuitable.
    template <CellValue T>
    T Or(T otherwise) const
    {
        if (!owner) return otherwise;
        if (text.empty()) return isOfSample() ? RecordDefault(std::move(otherwise)) : T();
        try {
            return StringAndGenericTypeExchangeExtension::ToType<T>(text);
        } catch (const TypeMismatch& error) {
            LogMismatch(error);
            return otherwise;
        }
    }

private:
    friend class InstanceScheme;
    void LogMismatch(const TypeMismatch& error) const;
    bool isOfSample() const;
    void Record(const std::string& value) const;
    template <class T>
    static constexpr bool hasText = std::constructible_from<FormatArgument, T>;
    template <class T>
    T RecordDefault(T value) const
    {
        if constexpr (hasText<T>)
            Record(ToText(value));
        else if constexpr (requires { requires hasText<typename T::value_type>; })
            Record(StringArrayExchangeExtension::Join(value, Env::ARRAY_CHAR_DELIMITER));
        return value;
    }

    const InstanceScheme* owner = nullptr; // the row with this cell; `nullptr` if the cell is missing
    std::string_view column;
};

class InstanceScheme {
public:
    Cell operator[](std::string_view column) const;
    Cell Own(std::string_view column) const; // ignores cells that the row inherits

    // Reads all fields that a definition lists in FIELDS from the columns with their names.
    template <class Definition>
    void Fill(Definition& definition) const
    {
        ForEachField(definition, [this](const char* name, auto& field) { field = (*this)[name].Or(std::move(field)); });
    }

    // Prevents warnings about columns that no definition reads, because they are only for other tools.
    void IgnoreColumns(std::initializer_list<std::string_view> columns) const;
    // Returns the text of the row's own cell, never an inherited one, for writing the row to a file. Returns `nullopt`
    // if the row omits the column.
    std::optional<std::string_view> Written(std::string_view column) const;

    // Returns the row's name for messages: its model, its prototype_id, or else "row 12".
    std::string Name() const;

private:
    friend class Cell;
    friend class SchemeList;
    struct Table;
    void Find(int column, Cell& cell) const;

    Table* table = nullptr;
    const InstanceScheme* prototype = nullptr; // the parent row
    int number = 0;                            // 1 for the first row
    bool isSample = false;                     // see SchemeList::AddSample()
    mutable std::vector<const char*> cells;    // by index of the column; `nullptr` for missing cells
};

// All rows of a table, in the order of the XML file.
class SchemeList {
public:
    SchemeList();
    // Reads XML in which each child of <Root> is a row. Throws XmlError if the text is malformed. `canInherit` treats
    // the table as if it had the column `parent`, even if no row uses it.
    explicit SchemeList(std::string table, std::string text = {}, bool canInherit = false);
    SchemeList(std::string table, XmlDocument text, const char* listNodeName = "Root", bool canInherit = false);
    SchemeList(SchemeList&&) noexcept;
    SchemeList& operator=(SchemeList&&) noexcept;
    ~SchemeList();

    // Adds a row that isn't from the XML file.
    void Add(std::initializer_list<std::pair<const char*, std::string>> cells);
    // Adds an empty row for `./play --columns`. Whenever a definition reads a column from this row, the row gets a cell
    // with the column's default value.
    const InstanceScheme& AddSample();
    // Logs each column that no definition has read.
    void LogUnreadColumns() const;

    const std::string& name() const; // of the table
    // Returns the columns that the rows have, then those that only definitions have read.
    std::vector<std::string> columns() const;
    std::size_t size() const { return rows.size(); }
    const InstanceScheme& operator[](std::size_t row) const { return rows[row]; }

private:
    InstanceScheme& AddRow();
    void LinkParents(bool canInherit);

    std::unique_ptr<InstanceScheme::Table> table; // shared by the rows
    std::deque<InstanceScheme> rows;              // a deque, because rows point to their parents
};
