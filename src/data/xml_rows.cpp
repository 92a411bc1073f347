/*
 * Fills row objects from XML cells and writes them back without knowing the row class: a FieldList
 * gives each column's name, byte offset and conversion functions, and a member is reached by
 * adding the offset to the row's address. A RowReader must get the rows of one table in order,
 * because it counts them and remembers the order of their cells. The last functions serve rows
 * with parents: they cut loops and throw errors that name the row.
 */
#include "data/xml_rows.h"

#include "platform/log.h"

#include <algorithm>
#include <cstring>

void FieldList::Add(Column column)
{
    // The index is the column's position, so it is taken before the push. The keys are views of
    // the names, whose text must outlive the list.
    indices.emplace(column.name, static_cast<int>(columns.size()));
    columns.push_back(column);
}

int FieldList::Find(std::string_view name) const
{
    const auto found = indices.find(name);
    return found == indices.end() ? -1 : found->second;
}

FieldList FieldList::Narrowed(const std::vector<std::string>& validNames) const
{
    FieldList narrowed;
    // Keeps RowReader from warning: an unknown cell may now belong to a column that was left out.
    narrowed.isWhole = false;
    for (const Column& column : columns)
        if (std::find(validNames.begin(), validNames.end(), column.name) != validNames.end()) narrowed.Add(column);
    return narrowed;
}

RowReader::RowReader(const XmlOptions& option, const FieldList& fieldList)
    : option(option), fieldList(fieldList), following(fieldList.columns.size() + 1), lastRow(fieldList.columns.size())
{
    // Slot 0 stands for the row's start and slot k + 1 for column k. The first guess is the order
    // of the class.
    for (std::size_t i = 0; i < following.size(); ++i) following[i] = static_cast<int>(i);
}

void RowReader::Read(XmlNode itemNode, void* row)
{
    // Counts from 1, so the zeros in lastRow mean that no row has had the column yet.
    ++rowNumber;
    const int count = static_cast<int>(fieldList.columns.size());
    int previous = 0; // one more than the column before, 0 at the row's start
    for (XmlCells cell(itemNode); cell.Next();) {
        // With columns model, level, rarities and a table that leaves out level, the cell after
        // model is expected at following[1] = 1. The names differ, Find returns 2, and
        // following[1] becomes 2, so the next row matches without a lookup.
        int index = following[previous];
        if (index >= count || std::strcmp(cell.name, fieldList.columns[index].name) != 0) {
            index = fieldList.Find(cell.name);
            if (index < 0) {
                WarnOfStranger(cell.name);
                continue;
            }
            following[previous] = index;
        }
        previous = index + 1;
        // Of two cells with the same name in one row, the first wins.
        if (lastRow[index] == rowNumber) continue;
        lastRow[index] = rowNumber;
        const Column& column = fieldList.columns[index];
        void* const member = static_cast<char*>(row) + column.offset;
        if (column.type->isText)
            static_cast<std::string*>(member)->assign(TrimWhiteSpace(cell.text));
        else
            ReadValue(cell.text, column, member);
    }
}

void RowReader::WarnOfStranger(const char* name)
{
    if (!fieldList.isWhole || !strangers.insert(name).second) return;
    Log::Warning(FormatText("{0}, row {1}: there is no column {2}", option.name, rowNumber, name));
}

void RowReader::ReadValue(std::string_view text, const Column& column, void* member)
{
    text = StringManipulationExtension::TrimHard(text);
    // Clearing gives the type's empty value, not the member's initializer: `int level = 1` becomes
    // 0, whereas a missing cell leaves 1.
    if (text.empty()) return column.type->clear(member);
    try {
        column.type->read(text, member);
    } catch (const TypeMismatch& error) {
        throw TypeMismatch(error, FormatText("{0}, row {1}, column {2}", option.name, rowNumber, column.name));
    }
}

XmlDocument XmlExtension::ToXml(std::string text)
{
    return text.empty() ? XmlDocument() : XmlDocument::Parse(std::move(text));
}

std::vector<std::string> XmlExtension::ChildNames(XmlNode node)
{
    std::vector<std::string> names;
    for (XmlNode child = node.FirstChild(); child; child = child.Next()) names.push_back(child.Name());
    return names;
}

std::vector<XmlNode> XmlExtension::RowNodes(const XmlDocument& xml, const XmlOptions& option)
{
    std::vector<XmlNode> nodes;
    for (XmlNode node = xml.Root(option.listNodeName.c_str()).FirstChild(); node; node = node.Next())
        nodes.push_back(node);
    return nodes;
}

XmlDocument XmlExtension::Write(const void* rows, std::size_t count, std::size_t rowSize, const FieldList& fieldList,
                                const XmlOptions& option)
{
    XmlDocument xml;
    if (count == 0 || fieldList.columns.empty()) return xml;
    xml.AppendDeclaration(option.version, option.encoding);
    const XmlNode list = xml.AppendRoot(option.listNodeName.c_str());
    for (std::size_t i = 0; i < count; ++i)
        ToXmlNode(static_cast<const char*>(rows) + i * rowSize, list, fieldList, option);
    return xml;
}

void XmlExtension::ToXmlNode(const void* item, XmlNode parentNode, const FieldList& fieldList, const XmlOptions& option)
{
    if (fieldList.columns.empty()) return;
    XmlNode node = parentNode.Append(option.itemNodeName.c_str());
    for (const Column& column : fieldList.columns)
        node.Append(column.name).SetText(column.type->write(static_cast<const char*>(item) + column.offset));
}

// How messages name a row: "UnitTable, row 12 (Aldra)".
static std::string Place(const IPrototype& row)
{
    const std::string place = FormatText("{0}, row {1}", row.table ? *row.table : "", row.rowNumber);
    return row.PrototypeID().empty() ? place : FormatText("{0} ({1})", place, row.PrototypeID());
}

void IPrototypeExtensionMethods::FailCell(const IPrototype& row, const char* column, const TypeMismatch& error)
{
    throw TypeMismatch(error, FormatText("{0}, column {1}", Place(row), column));
}

void IPrototypeExtensionMethods::FailDuplicate(const IPrototype& row)
{
    throw std::invalid_argument(Place(row) + ": another row has the same identifier");
}

void IPrototypeExtensionMethods::CutLoop(IPrototype& row)
{
    // The second walker goes twice as fast: it ends at a row without a parent, or meets the first in a loop.
    const IPrototype *slow = &row, *fast = &row;
    do {
        if (!fast->prototype || !fast->prototype->prototype) return;
        slow = slow->prototype;
        fast = fast->prototype->prototype;
    } while (slow != fast);
    // A row that only leads into the loop keeps its parent.
    while (slow != &row) {
        // Example: C has the parent A, and A and B are each other's parents. Starting from C, the
        // walkers meet at B; slow then goes round to B again without passing C, so C keeps its
        // parent.
        slow = slow->prototype;
        if (slow == fast) return;
    }
    Log::Warning(Place(row) + ": its parents form a loop; it counts as having none");
    // This opens the loop for its other rows, too: when their turn comes, their chains end here.
    row.prototype = nullptr;
}
