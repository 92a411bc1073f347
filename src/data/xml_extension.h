// Reads and writes tables as XML, for tools. The game itself only reads tables, with SchemeList.
//
//   SchemeList buffs = ReadXml::OnPath<SchemeList>("resources/Database/Xml Data/BuffTable.xml");
//   buffs.Add({{"model", "Might"}, {"amount", "0.3"}});
//   WriteXml::OnPath(buffs, "BuffTable.xml");
//
// Cells are written with the text that was read, without white space around it. Missing cells remain missing, because
// an empty cell has another meaning.
#pragma once

#include "data/instance_scheme.h"

#include <concepts>
#include <optional>
#include <string>
#include <vector>

// The names of a document's elements, and what its XML declaration says.
struct XmlOptions {
    static constexpr const char *VERSION = "1.0", *ENCODING = "UTF-8", *LIST_NODE_NAME = "Root",
                                *ITEM_NODE_NAME = "Item";

    std::string name = {}; // the table's name for messages
    std::string version = VERSION;
    std::string encoding = ENCODING; // only what the document declares: it is always written as UTF-8
    std::string listNodeName = LIST_NODE_NAME, itemNodeName = ITEM_NODE_NAME;
};

struct XmlExtension {
    using FieldList = std::vector<std::string>; // names of columns, in the order of writing

    // --- reading
    static XmlDocument ToXml(std::string text); // throws XmlError if the text isn't valid XML
    static SchemeList ToDataList(XmlDocument xml, const XmlOptions& option = {});

    // --- columns
    static FieldList ToFieldList(const SchemeList& list) { return list.columns(); }
    // Returns only the columns in `validNames`, or all if that is empty.
    static FieldList ToValidFieldList(const SchemeList& list, const FieldList& validNames);

    // --- writing

    // Writes the columns in `fieldList`, by default all. Without rows or columns, the result is empty. Throws XmlError
    // for characters that XML doesn't allow.
    static XmlDocument ToXml(const SchemeList& list, const std::optional<FieldList>& fieldList = {},
                             const XmlOptions& option = {});
    static void ToXmlNode(const InstanceScheme& item, XmlNode parentNode, const FieldList& fieldList,
                          const XmlOptions& option = {});
    static std::string ToXmlText(const XmlDocument& xml) { return xml.ToText(); }
    static std::string ToXmlText(const SchemeList& list, const std::optional<FieldList>& fieldList = {},
                                 const XmlOptions& option = {})
    {
        return ToXmlText(ToXml(list, fieldList, option));
    }
    // Creates a sample for other programs that import tables. It contains the row twice, so that they recognize a list.
    static XmlDocument ToXmlMap(const InstanceScheme& source, const FieldList& fieldList,
                                const XmlOptions& option = {});
    static XmlDocument ToXmlMap(const SchemeList& sourceList)
    {
        return ToXmlMap(sourceList[0], ToFieldList(sourceList));
    }
};

// --- whole files

// These functions log each step. `identifier` is what the log calls the file, by default its name.

struct ReadText {
    static std::string OnPath(const std::string& path,
                              const std::string& identifier = {}); // returns an empty text if the file is missing
};

struct ReadXml {
    static XmlDocument OnPath(const std::string& path, const std::string& identifier = {});
    template <std::same_as<SchemeList> Rows>
    static Rows OnPath(const std::string& path, const std::string& identifier = {})
    {
        return RowsOnPath(path, identifier);
    }

private:
    static SchemeList RowsOnPath(const std::string& path, const std::string& identifier);
};

// WriteText and WriteXml replace an old file only once the new one is complete. If writing fails, they log an error and
// return false.
struct WriteText {
    static bool OnPath(const std::string& text, const std::string& path, const std::string& identifier = {});
};

struct WriteXml {
    static bool OnPath(const std::string& xmlText, const std::string& path, const std::string& identifier = {});
    static bool OnPath(const XmlDocument& xml, const std::string& path, const std::string& identifier = {});
    // Does nothing if there are no rows.
    static bool OnPath(const SchemeList& list, const std::string& path, const std::string& identifier = {});
};
