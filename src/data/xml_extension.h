// Tables as texts, for tools that write them or say what columns they have. The game itself only reads tables, and
// does that by SchemeList.
//
//   SchemeList buffs = ReadXml::OnPath<SchemeList>("resources/Database/Xml Data/BuffTable.xml");
//   buffs.Add({{"model", "Might"}, {"amount", "0.3"}});
//   WriteXml::OnPath(buffs, "BuffTable.xml");
//
// A cell is written as it was read, and one that was left out is left out again: an empty one would say something else.
#pragma once

#include "data/instance_scheme.h"

#include <concepts>
#include <optional>
#include <string>
#include <vector>

// How a document is called and declared.
struct XmlOptions {
    static constexpr const char *VERSION = "1.0", *ENCODING = "UTF-8", *LIST_NODE_NAME = "Root",
                                *ITEM_NODE_NAME = "Item";

    std::string name = {}; // of the table, in messages
    std::string version = VERSION;
    std::string encoding = ENCODING; // as it is declared; what is written is always UTF-8
    std::string listNodeName = LIST_NODE_NAME, itemNodeName = ITEM_NODE_NAME;
};

struct XmlExtension {
    using FieldList = std::vector<std::string>; // columns, in the order in which they are written

    // --- reading. A text that is no XML throws XmlError.
    static XmlDocument ToXml(std::string text);
    static SchemeList ToDataList(XmlDocument xml, const XmlOptions& option = {});

    // --- columns: all that the rows have, or of these the valid ones. Without any name all are valid.
    static FieldList ToFieldList(const SchemeList& list) { return list.columns(); }
    static FieldList ToValidFieldList(const SchemeList& list, const FieldList& validNames);

    // --- writing: all columns, or those of a list. Without any, and without rows, the document is empty, and so is its
    // text. What XML can't hold throws XmlError.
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
    // Shows other programs what a row looks like: this one, or the first of a list, twice.
    static XmlDocument ToXmlMap(const InstanceScheme& source, const FieldList& fieldList,
                                const XmlOptions& option = {});
    static XmlDocument ToXmlMap(const SchemeList& sourceList)
    {
        return ToXmlMap(sourceList[0], ToFieldList(sourceList));
    }
};

// --- whole files. The log tells each step, and calls the file by its identifier or, without one, by its name.

struct ReadText {
    static std::string OnPath(const std::string& path, const std::string& identifier = {}); // nothing without a file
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

// Until the new text is written whole, the old file stays. False, with an error in the log, when it can't be written.
struct WriteText {
    static bool OnPath(const std::string& text, const std::string& path, const std::string& identifier = {});
};

struct WriteXml {
    static bool OnPath(const std::string& xmlText, const std::string& path, const std::string& identifier = {});
    static bool OnPath(const XmlDocument& xml, const std::string& path, const std::string& identifier = {});
    // Without rows it leaves the file alone.
    static bool OnPath(const SchemeList& list, const std::string& path, const std::string& identifier = {});
};
