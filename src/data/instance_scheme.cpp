#include "data/instance_scheme.h"

#include "core/format.h"
#include "engine/log.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

// The data that all rows of a table share. Columns have an index, which begins with 1.
struct InstanceScheme::Table {
    struct Column {
        std::string_view name;
        int following = 0;    // the column that was last looked up right after this one; Find() tries it first
        bool isTaken = false; // a definition has read or ignored it
    };

    std::string name;
    XmlDocument text;                                 // most cells point into it
    std::deque<std::string> otherTexts;               // the texts of all other cells
    std::vector<Column> columns{{}};                  // columns[0] is a dummy; its `following` is a row's first column
    std::unordered_map<std::string_view, int> places; // the index of each column, by name
    int last = 0;                                     // the column that was looked up last
    bool hasParents = false;

    // Returns the index of a column, or 0 if there is none. Rows and definitions name their columns in nearly the same
    // order each time. So this first tries the columns that followed `last` in earlier look-ups, which is much faster
    // than searching the map.
    int Find(std::string_view column)
    {
        int guess = columns[last].following;
        for (int tries = 0; tries < 4; ++tries, guess = columns[guess].following)
            if (columns[guess].name == column && guess > 0) return last = guess;
        if (columns[last].name == column) return last;
        const auto found = places.find(column);
        if (found == places.end()) return 0;
        columns[last].following = found->second;
        return last = found->second;
    }
    int FindOrAdd(std::string_view column)
    {
        if (const int place = Find(column)) return place;
        const int place = static_cast<int>(columns.size());
        columns[last].following = place;
        columns.push_back({Keep(std::string(column))});
        places.emplace(columns.back().name, place);
        return last = place;
    }
    // Looks up a column for a definition. If no row has it, adds it anyway, so that the next look-up is fast.
    int Take(std::string_view column)
    {
        const int place = FindOrAdd(column);
        columns[place].isTaken = true;
        return place;
    }
    const char* Keep(std::string text) { return otherTexts.emplace_back(std::move(text)).c_str(); }
};

// --- a cell

void Cell::LogMismatch(const TypeMismatch& error) const
{
    Log::Error(FormatText("{0}, {1}, column {2}: {3}", owner->table->name, owner->Name(), column, error.what()));
}

bool Cell::isOfSample() const
{
    return owner->isSample;
}

void Cell::Record(const std::string& value) const
{
    owner->cells[owner->table->Find(column)] = owner->table->Keep(value);
}

// --- a row

void InstanceScheme::Find(int column, Cell& cell) const
{
    if (column >= std::ssize(cells) || !cells[column]) {
        if (!isSample || column == 0) return;
        cells.resize(table->columns.size());
        cells[column] = "";
    }
    cell.text = TrimWhiteSpace(cells[column]);
    // In tables with parents, an empty cell counts as missing.
    if (cell.text.empty() && table->hasParents && !isSample) return;
    cell.owner = this;
    cell.column = table->columns[column].name;
}

Cell InstanceScheme::operator[](std::string_view column) const
{
    const int place = table->Take(column);
    Cell cell;
    for (const InstanceScheme* row = this; row && !cell.owner; row = row->prototype) row->Find(place, cell);
    return cell;
}

Cell InstanceScheme::Own(std::string_view column) const
{
    Cell cell;
    Find(table->Take(column), cell);
    return cell;
}

void InstanceScheme::IgnoreColumns(std::initializer_list<std::string_view> columns) const
{
    for (const std::string_view column : columns) table->Take(column);
}

std::optional<std::string_view> InstanceScheme::Written(std::string_view column) const
{
    const int place = table->Find(column);
    if (place == 0 || place >= std::ssize(cells) || !cells[place]) return std::nullopt;
    return TrimWhiteSpace(cells[place]);
}

std::string InstanceScheme::Name() const
{
    for (const char* column : {"model", "prototype_id"}) {
        Cell cell;
        Find(table->Find(column), cell);
        if (!cell.text.empty()) return std::string(cell.text);
    }
    return FormatText("row {0}", number);
}

// --- all rows

SchemeList::SchemeList() : table(std::make_unique<InstanceScheme::Table>()) {}
SchemeList::SchemeList(SchemeList&&) noexcept = default;
SchemeList& SchemeList::operator=(SchemeList&&) noexcept = default;
SchemeList::~SchemeList() = default;

SchemeList::SchemeList(std::string name, std::string text, bool canInherit)
    : SchemeList(std::move(name), text.empty() ? XmlDocument() : XmlDocument::Parse(std::move(text)), "Root",
                 canInherit)
{}

SchemeList::SchemeList(std::string name, XmlDocument text, const char* listNodeName, bool canInherit) : SchemeList()
{
    table->name = std::move(name);
    table->text = std::move(text);
    for (XmlNode node = table->text.Root(listNodeName).FirstChild(); node; node = node.Next()) {
        InstanceScheme& row = AddRow();
        for (XmlCells cell(node); cell.Next();) {
            const std::size_t place = table->FindOrAdd(cell.name);
            if (row.cells.size() <= place) row.cells.resize(place + 1);
            if (row.cells[place]) continue; // the row names this column twice: keep the first
            row.cells[place] = cell.isJoined ? table->Keep(cell.text) : cell.text;
        }
    }
    LinkParents(canInherit);
}

InstanceScheme& SchemeList::AddRow()
{
    InstanceScheme& row = rows.emplace_back();
    row.table = table.get();
    row.number = static_cast<int>(rows.size());
    row.cells.resize(table->columns.size());
    table->last = 0;
    return row;
}

void SchemeList::Add(std::initializer_list<std::pair<const char*, std::string>> cells)
{
    InstanceScheme& row = AddRow();
    for (const auto& [column, text] : cells) {
        const std::size_t place = table->FindOrAdd(column);
        row.cells.resize(std::max(row.cells.size(), place + 1));
        row.cells[place] = table->Keep(text);
    }
}

const InstanceScheme& SchemeList::AddSample()
{
    InstanceScheme& row = AddRow();
    row.isSample = true;
    return row;
}

const std::string& SchemeList::name() const
{
    return table->name;
}

std::vector<std::string> SchemeList::columns() const
{
    std::vector<std::string> names;
    for (std::size_t place = 1; place < table->columns.size(); ++place) names.emplace_back(table->columns[place].name);
    return names;
}

void SchemeList::LinkParents(bool canInherit)
{
    table->hasParents = canInherit || table->Find("parent");
    if (!table->hasParents) return;

    const auto log = [&](const InstanceScheme& row, const char* fault) {
        Log::Error(FormatText("{0}, {1}: {2}", table->name, row.Name(), fault));
    };
    const bool isPrototype = table->Find("prototype_id");
    const char* const identifier = isPrototype ? "prototype_id" : "model";
    std::unordered_map<std::string_view, const InstanceScheme*> prototypes;
    for (const InstanceScheme& row : rows) {
        const std::string_view name = row.Own(identifier).text;
        const bool isDouble = StringValidationExtension::IsValid(name) && !prototypes.emplace(name, &row).second;
        // Duplicate models are logged in Database::LoadReferenceList().
        if (isDouble && isPrototype) log(row, "another row has the same name, and its children go to that one");
    }
    for (InstanceScheme& row : rows)
        if (const auto parent = prototypes.find(row.Own("parent").text); parent != prototypes.end())
            row.prototype = parent->second;
    for (InstanceScheme& row : rows) {
        std::size_t steps = 0; // ends the search if the parents form a loop without this row
        for (const InstanceScheme* above = row.prototype; above && steps < rows.size(); above = above->prototype)
            if (++steps; above == &row) {
                log(row, "its parents form a loop, and it counts as having none");
                row.prototype = nullptr;
                break;
            }
    }
}

void SchemeList::LogUnreadColumns() const
{
    for (std::size_t place = 1; place < table->columns.size(); ++place) {
        if (table->columns[place].isTaken) continue;
        const auto hasIt = [&](const InstanceScheme& row) { return row.cells.size() > place && row.cells[place]; };
        const auto row = std::find_if(rows.begin(), rows.end(), hasIt);
        Log::Warning(
            FormatText("{0}, {1}: there is no column {2}", table->name, row->Name(), table->columns[place].name));
    }
}
