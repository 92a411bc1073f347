// The rows of a table's text. A definition takes its columns from its row; each cell becomes what it is given to, a
// number, a text, an enumerator or a list of them:
//
//   health = row["health"];
//   chest = {row["chest_count_min"], row["chest_count_max"]};
//   factor = row["factor"].Or(1);                              // where the row leaves it out; else that is 0
//
// In a table with the column `parent` a row inherits what it leaves out from the row that it names there: by its
// `prototype_id`, or by its `model` where the table has no such column. An empty cell says nothing there; in other
// tables it is a 0, or an empty text.
//
// A text that doesn't fit is logged by table, row and column and counts as left out, so that it costs one value and
// not the table. So is a column that no definition takes; what other tools keep in a table is named by `row.Pass`.
//
// xml_extension.h writes rows.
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

// What a cell can become. (A lone letter is none: a std::string could be assigned from it, too.)
template <class T>
concept CellValue = isArray<T> ||
    (!std::same_as<T, char> && requires(std::string_view text, T& value) { ReadValue(text, value); });

class Cell {
public:
    std::string_view text; // without blanks around it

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
    // For what nobody may get by a mistake: a text that doesn't fit becomes `refused`.
    template <CellValue T>
    T IfWrong(T refused) const
    {
        return text.empty() ? Or(T()) : Or(refused);
    }
    template <CellValue T>
    T Or(T otherwise) const
    {
        if (!owner) return otherwise;
        if (text.empty()) return isOfSample() ? Note(std::move(otherwise)) : T();
        try {
            return StringAndGenericTypeExchangeExtension::ToType<T>(text);
        } catch (const TypeMismatch& error) {
            Refuse(error);
            return otherwise;
        }
    }

private:
    friend class InstanceScheme;
    void Refuse(const TypeMismatch& error) const;
    bool isOfSample() const;
    void WriteDown(const std::string& value) const;
    template <class T>
    static constexpr bool hasText = std::constructible_from<FormatArgument, T>;
    template <class T>
    T Note(T value) const
    {
        if constexpr (hasText<T>)
            WriteDown(ToText(value));
        else if constexpr (requires { requires hasText<typename T::value_type>; })
            WriteDown(StringArrayExchangeExtension::Join(value, Env::ARRAY_CHAR_DELIMITER));
        return value;
    }

    const InstanceScheme* owner = nullptr; // the row that has it; none where it is left out
    std::string_view column;
};

class InstanceScheme {
public:
    Cell operator[](std::string_view column) const;
    Cell Own(std::string_view column) const; // without what its parents have

    // The fields that a definition lists, each from the column of its name.
    template <class Definition>
    void Fill(Definition& definition) const
    {
        ForEachField(definition, [this](const char* name, auto& field) { field = (*this)[name].Or(std::move(field)); });
    }

    // Columns that a table may have for other tools: the game has no use for them.
    void IgnoreColumns(std::initializer_list<std::string_view> columns) const;
    // What the row itself says there, for who writes it anew; none where it leaves the column out.
    std::optional<std::string_view> Written(std::string_view column) const;

    // As messages call it: its model, or else "row 12".
    std::string Name() const;

private:
    friend class Cell;
    friend class SchemeList;
    struct Table;
    void Find(int column, Cell& cell) const;

    Table* table = nullptr;
    const InstanceScheme* prototype = nullptr; // its parent
    int number = 0;
    bool isSample = false;
    mutable std::vector<const char*> cells; // by column; none where one is left out. Reading a sample fills it
};

// All rows of one table, in the order of its text.
class SchemeList {
public:
    SchemeList();
    // Each element below <Root> is a row. A malformed text throws XmlError. Where rows can inherit, the table has the
    // column `parent` even when none of them names it.
    explicit SchemeList(std::string table, std::string text = {}, bool canInherit = false);
    SchemeList(std::string table, XmlDocument text, const char* listNodeName = "Root", bool canInherit = false);
    SchemeList(SchemeList&&) noexcept;
    SchemeList& operator=(SchemeList&&) noexcept;
    ~SchemeList();

    // For a table without a text.
    void Add(std::initializer_list<std::pair<const char*, std::string>> cells);
    // A row that says nothing. A definition that reads it leaves its columns there, each with what it has without one.
    const InstanceScheme& AddSample();
    // Logs each column that none of the definitions has asked for.
    void WarnOfStrangers() const;

    const std::string& name() const;          // of the table
    std::vector<std::string> columns() const; // those that its rows name, and then what definitions asked for
    std::size_t size() const { return rows.size(); }
    const InstanceScheme& operator[](std::size_t row) const { return rows[row]; }

private:
    InstanceScheme& AddRow();
    void LinkParents(bool canInherit);

    std::unique_ptr<InstanceScheme::Table> table; // what the rows share
    std::deque<InstanceScheme> rows;              // a row stays where it is, for its children point at it
};
