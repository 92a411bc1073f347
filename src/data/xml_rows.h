// Tables of game data: XML texts whose rows become objects, and back. A row class lists its columns
// once; reader, writer and inheritance work from that list.
//
// A plain row. A cell's text is converted to the member's type; a missing cell leaves the default,
// an empty one clears it:
//
//   class ItemLevelScheme : public InstanceScheme {
//   public:
//       std::string model;
//       int level = 1;
//       std::vector<Rarity> rarities;
//       FIELDS(model, level, rarities)
//   };
//
//   const XmlDocument xml = XmlExtension::ToXml(text);
//   std::vector<ItemLevelScheme> rows = XmlExtension::ToDataList<ItemLevelScheme>(xml, {"ItemLevelTable"});
//
// A row that may name a parent in its column `parent`. First come the texts that are the row's own,
// then (type, column) or (type, column, default) for each column that an empty cell inherits. Such a
// column is a text member `power_base` with a typed accessor `__power_base()`:
//
//   class UnitScheme : public InstanceScheme, public IPrototype {
//   public:
//       PROTOTYPE_FIELDS((model, prototype_id, parent),
//                        (float, power_base), (float, factor, 1), (UnitRank, attribute_rank),
//                        (std::vector<std::string>, auras))
//       std::string_view PrototypeID() const override { return prototype_id; }
//   };
//
//   const auto prototypes = IPrototypeExtensionMethods::ToPrototypes(rows);   // links rows with their parents
//
// The table:  <Root><Item><model>Aldra</model><power_base>12.5</power_base></Item> … </Root>
// Whatever doesn't fit throws an error that names table, row, column and text. A cell that names no
// column is passed over, with one warning.
#pragma once

#include "core/ordered_map.h"
#include "core/type_parsing.h"
#include "platform/fields.h"
#include "platform/xml.h"

#include <cstddef>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// The node names and declaration of one document.
struct XmlOptions {
    static constexpr const char *VERSION = "1.0", *ENCODING = "UTF-8", *LIST_NODE_NAME = "Root",
                                *ITEM_NODE_NAME = "Item";

    XmlOptions() = default;
    XmlOptions(std::string name) : name(std::move(name)) {}
    XmlOptions(const char* name) : name(name) {}

    std::string name; // the table's, for messages
    std::string version = VERSION, encoding = ENCODING, listNodeName = LIST_NODE_NAME, itemNodeName = ITEM_NODE_NAME;
};

// What the reader and the writer must know of a member's type.
struct CellType {
    void (*read)(std::string_view text, void* member); // throws TypeMismatch
    void (*clear)(void* member);
    std::string (*write)(const void* member);
    bool isText; // a plain std::string: nearly all columns are, so the reader fills them itself
};

template <class T>
std::string CellText(const T& value)
{
    return ToText(value);
}
template <class T>
std::string CellText(const std::vector<T>& value)
{
    return StringArrayExchangeExtension::Join(value, Env::ARRAY_CHAR_DELIMITER);
}

template <class T>
inline constexpr CellType cellType = {
    [](std::string_view text, void* member) {
        *static_cast<T*>(member) = StringAndGenericTypeExchangeExtension::ToType<T>(text);
    },
    [](void* member) { *static_cast<T*>(member) = T(); },
    [](const void* member) { return CellText(*static_cast<const T*>(member)); },
    std::is_same_v<T, std::string>,
};

struct Column {
    const char* name;
    std::ptrdiff_t offset; // of the member in the row
    const CellType* type;
};

// The columns of a row class that a table is read or written with.
class FieldList {
public:
    void Add(Column column);
    int Find(std::string_view name) const; // -1 when there is none
    FieldList Narrowed(const std::vector<std::string>& validNames) const;

    std::vector<Column> columns;
    bool isWhole = true; // no column of the class is left out

private:
    std::unordered_map<std::string_view, int> indices;
};

// A row that other rows of its table may name as their parent, and that may name one.
class IPrototype {
public:
    virtual ~IPrototype() = default;
    virtual std::string_view PrototypeID() const = 0;

    const IPrototype* prototype = nullptr;    // the parent row, of the same class
    std::shared_ptr<const std::string> table; // where the row stands, for messages
    int rowNumber = 0;
};

// Reads rows of one class, one after the other; it learns the order in which the table writes its cells.
class RowReader {
public:
    RowReader(const XmlOptions& option, const FieldList& fieldList);
    void Read(XmlNode itemNode, void* row);

private:
    void ReadValue(std::string_view text, const Column& column, void* member);
    void WarnOfStranger(const char* name);

    const XmlOptions& option;
    const FieldList& fieldList;
    std::vector<int> following; // by column: the one whose cell came next in the row before
    std::vector<int> lastRow;   // by column: the last row that had it
    std::set<std::string> strangers;
    int rowNumber = 0;
};

struct XmlExtension {
    // An empty text gives an empty document; a malformed one throws XmlError.
    static XmlDocument ToXml(std::string text);

    // All columns of the row class.
    template <class Row>
    static const FieldList& ToFieldList()
    {
        static const FieldList list = [] {
            const Row sample{};
            FieldList list;
            ForEachField(sample, [&](const char* name, const auto& member) {
                list.Add({name, reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(&sample),
                          &cellType<std::remove_cvref_t<decltype(member)>>});
            });
            return list;
        }();
        return list;
    }
    // Those that the sample node has children for; all when it has none.
    template <class Row>
    static FieldList ToFieldList(XmlNode sampleNode)
    {
        return ToValidFieldList<Row>(ChildNames(sampleNode));
    }
    // Those that are named; all when none is.
    template <class Row>
    static FieldList ToValidFieldList(const std::vector<std::string>& validNames)
    {
        return validNames.empty() ? ToFieldList<Row>() : ToFieldList<Row>().Narrowed(validNames);
    }

    // Every child element of the list element is a row, whatever its name.
    template <class Row>
    static std::vector<Row> ToDataList(const XmlDocument& xml, const XmlOptions& option = {},
                                       const FieldList& fieldList = ToFieldList<Row>())
    {
        std::vector<Row> rows;
        const std::vector<XmlNode> nodes = fieldList.columns.empty() ? std::vector<XmlNode>() : RowNodes(xml, option);
        rows.reserve(nodes.size());
        const auto table = std::make_shared<const std::string>(option.name);
        RowReader reader(option, fieldList);
        for (const XmlNode node : nodes) {
            Row& row = rows.emplace_back();
            if constexpr (std::is_base_of_v<IPrototype, Row>) {
                row.table = table;
                row.rowNumber = static_cast<int>(rows.size());
            }
            reader.Read(node, &row);
        }
        return rows;
    }
    template <class Row>
    static Row ToDataItem(XmlNode itemNode, const XmlOptions& option = {},
                          const FieldList& fieldList = ToFieldList<Row>())
    {
        Row row{};
        RowReader(option, fieldList).Read(itemNode, &row);
        return row;
    }

    // Rows as a document; an empty list gives an empty one.
    template <class Row>
    static XmlDocument ToXml(const std::vector<Row>& list, const FieldList& fieldList = ToFieldList<Row>(),
                             const XmlOptions& option = {})
    {
        return Write(list.empty() ? nullptr : list.data(), list.size(), sizeof(Row), fieldList, option);
    }
    static void ToXmlNode(const void* item, XmlNode parentNode, const FieldList& fieldList, const XmlOptions& option);
    static std::string ToXmlText(const XmlDocument& xml) { return xml.ToText(); }
    template <class Row>
    static std::string ToXmlText(const std::vector<Row>& list, const FieldList& fieldList = ToFieldList<Row>(),
                                 const XmlOptions& option = {})
    {
        return ToXml(list, fieldList, option).ToText();
    }
    // A sample of the table's layout: the row, twice.
    template <class Row>
    static XmlDocument ToXmlMap(const Row& source, const FieldList& fieldList = ToFieldList<Row>(),
                                const XmlOptions& option = {})
    {
        return ToXml(std::vector<Row>{source, source}, fieldList, option);
    }

private:
    static std::vector<std::string> ChildNames(XmlNode node);
    static std::vector<XmlNode> RowNodes(const XmlDocument& xml, const XmlOptions& option);
    static XmlDocument Write(const void* rows, std::size_t count, std::size_t rowSize, const FieldList& fieldList,
                             const XmlOptions& option);
};

struct IPrototypeExtensionMethods {
    // The rows by their PrototypeID, as far as that is a valid text, and each linked with the parent
    // that its column `parent` names. The rows must stay where they are from now on. An identifier
    // that occurs twice is an error; a chain of parents that loops is cut, with a warning.
    template <class Row>
    static OrderedMap<std::string, Row*> ToPrototypes(std::vector<Row>& rows)
    {
        OrderedMap<std::string, Row*> prototypes;
        for (Row& row : rows) {
            if (!StringValidationExtension::IsValid(row.PrototypeID())) continue;
            if (prototypes.Contains(row.PrototypeID())) FailDuplicate(row);
            prototypes.Add(std::string(row.PrototypeID()), &row);
        }
        for (Row& row : rows) {
            Row* const* parent = row.parent.empty() ? nullptr : prototypes.Find(row.parent);
            row.prototype = parent ? *parent : nullptr;
        }
        for (Row& row : rows) CutLoop(row);
        return prototypes;
    }

    // The value of a text column of `row`: its own text, else that of the nearest parent that has one,
    // else the default. `text` is the row's own member.
    template <class Value>
    static Value GetValue(const IPrototype& row, const std::string& text, const char* column, Value defaultValue)
    {
        // All rows of a table are of one class, so a column lies at the same distance from each.
        const auto distance = reinterpret_cast<const char*>(&text) - reinterpret_cast<const char*>(&row);
        const IPrototype* owner = &row;
        const std::string* found = &text;
        while (found->empty()) {
            owner = owner->prototype;
            if (!owner) return defaultValue;
            found = reinterpret_cast<const std::string*>(reinterpret_cast<const char*>(owner) + distance);
        }
        try {
            return StringAndGenericTypeExchangeExtension::ToType<Value>(*found);
        } catch (const TypeMismatch& error) {
            FailCell(*owner, column, error);
        }
    }

private:
    [[noreturn]] static void FailCell(const IPrototype& row, const char* column, const TypeMismatch& error);
    [[noreturn]] static void FailDuplicate(const IPrototype& row);
    static void CutLoop(IPrototype& row);
};

#define UNWRAPPED(...) __VA_ARGS__
#define PROTOTYPE_FIELD(item) PROTOTYPE_FIELD_OF item
#define PROTOTYPE_FIELD_OF(Type, column, ...)                                                                          \
    std::string column;                                                                                                \
    Type __##column() const                                                                                            \
    {                                                                                                                  \
        return IPrototypeExtensionMethods::GetValue<Type>(*this, column, #column, Type(__VA_ARGS__));                  \
    }
#define VISIT_PROTOTYPE_FIELD(item) VISIT_PROTOTYPE_FIELD_OF item
#define VISIT_PROTOTYPE_FIELD_OF(Type, column, ...) VISIT_FIELD(column)

// The columns of a row with a parent; see the top of this file.
#define PROTOTYPE_FIELDS(ownTexts, ...)                                                                                \
    std::string UNWRAPPED ownTexts;                                                                                    \
    FOR_EACH(PROTOTYPE_FIELD, __VA_ARGS__)                                                                             \
    template <class Visitor>                                                                                           \
    void VisitFields(Visitor&& visit) const                                                                            \
    {                                                                                                                  \
        using Self = std::remove_cvref_t<decltype(*this)>;                                                             \
        FOR_EACH(VISIT_FIELD, UNWRAPPED ownTexts)                                                                      \
        FOR_EACH(VISIT_PROTOTYPE_FIELD, __VA_ARGS__)                                                                   \
    }
