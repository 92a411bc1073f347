/*
 * Converts tables between XML text, documents and row lists, and logs each step of reading or
 * writing a file. Reading goes from Read, which returns the file's text, through ToXml, which
 * parses it, to ToDataList, which takes over the document. Writing goes the other way: a list
 * becomes a document, then text, and the WriteXml overloads hand it on until Write stores it. A
 * file that is missing or can't be written is logged, not thrown, so callers see an empty text or
 * false.
 */
#include "data/xml_extension.h"

#include "core/format.h"
#include "engine/disk.h"
#include "engine/log.h"
#include "engine/resources.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>

// --- rows and documents

XmlDocument XmlExtension::ToXml(std::string text)
{
    // A missing file arrives here as an empty text, so it yields an empty document instead of
    // going to the parser.
    return text.empty() ? XmlDocument() : XmlDocument::Parse(std::move(text));
}

SchemeList XmlExtension::ToDataList(XmlDocument xml, const XmlOptions& option)
{
    return SchemeList(option.name, std::move(xml), option.listNodeName.c_str());
}

XmlExtension::FieldList XmlExtension::ToValidFieldList(const SchemeList& list, const FieldList& validNames)
{
    // The result keeps the table's column order, whatever the order of `validNames`.
    FieldList fields = ToFieldList(list);
    if (!validNames.empty())
        std::erase_if(fields, [&](const std::string& field) { return !std::ranges::count(validNames, field); });
    return fields;
}

XmlDocument XmlExtension::ToXml(const SchemeList& list, const std::optional<FieldList>& fieldList,
                                const XmlOptions& option)
{
    // An empty list given here means no columns, unlike in ToValidFieldList, where it means all.
    const FieldList fields = fieldList ? *fieldList : ToFieldList(list);
    XmlDocument xml;
    // Returns before the declaration is added, so that the document stays empty, which WriteXml
    // checks before it touches a file.
    if (list.size() == 0 || fields.empty()) return xml;
    xml.Declare(option.version, option.encoding);
    const XmlNode root = xml.Add(option.listNodeName);
    for (std::size_t row = 0; row < list.size(); ++row) ToXmlNode(list[row], root, fields, option);
    return xml;
}

void XmlExtension::ToXmlNode(const InstanceScheme& item, XmlNode parentNode, const FieldList& fieldList,
                             const XmlOptions& option)
{
    if (fieldList.empty()) return;
    const XmlNode node = parentNode.Add(option.itemNodeName);
    // A column that the row lacks gets no element, while one with an empty text gets an empty
    // element.
    for (const std::string& field : fieldList)
        if (const auto text = item.Written(field)) node.Add(field, std::string(*text));
}

XmlDocument XmlExtension::ToXmlMap(const InstanceScheme& source, const FieldList& fieldList, const XmlOptions& option)
{
    XmlDocument xml;
    xml.Declare(option.version, option.encoding);
    const XmlNode root = xml.Add(option.listNodeName);
    for (int copy = 0; copy < 2; ++copy) {
        const XmlNode item = root.Add(option.itemNodeName);
        // Unlike ToXmlNode, this adds an element even for a missing cell, so the sample shows
        // every requested column.
        for (const std::string& field : fieldList) item.Add(field, std::string(source.Written(field).value_or("")));
    }
    return xml;
}

// --- files

namespace {
struct ReadMessages {
    const char *missing, *reading, *empty;
};
struct WriteMessages {
    const char *deleting, *writing, *created;
};
constexpr ReadMessages readingText{"{0} : Text file not found.", "{0} : Reading text file...", "{0}: text file empty."};
constexpr ReadMessages readingXml{"{0} : Xml file not found.", "{0} : Reading xml file...", "{0}: Xml file empty."};
constexpr WriteMessages writingText{"{0} : Deleting old text file", "{0} : Writing new text file",
                                    "{0}: Text file created."};
constexpr WriteMessages writingXml{"{0} : Deleting old xml file", "{0} : Writing new xml file",
                                   "{0}: Xml file created."};

std::string NameOf(const std::string& path, const std::string& identifier)
{
    // Without an identifier, "resources/Database/Xml Data/BuffTable.xml" is logged as
    // "BuffTable.xml".
    return identifier.empty() ? std::filesystem::path(path).filename().string() : identifier;
}

std::string Read(const std::string& path, const std::string& identifier, const ReadMessages& messages)
{
    const std::string name = NameOf(path, identifier);
    const std::optional<std::string> text = Resources::ReadFile(path);
    // A missing file and an empty one both return an empty text; only the log tells them apart.
    if (!text) {
        Log::Error(FormatText(messages.missing, name));
        return {};
    }
    Log::Info(FormatText(messages.reading, name));
    if (text->empty())
        Log::Error(FormatText(messages.empty, name));
    else
        Log::Info(FormatText("{0}: Done.", name));
    return *text;
}

bool Write(const std::string& text, const std::string& path, const std::string& identifier,
           const WriteMessages& messages)
{
    const std::string name = NameOf(path, identifier);
    if (std::filesystem::exists(path)) Log::Warning(FormatText(messages.deleting, name));
    Log::Info(FormatText(messages.writing, name));
    // The error text is built before Log::Error runs, so logging can't overwrite errno first.
    if (!Disk::WriteDurably(path, text)) {
        Log::Error(FormatText("{0}: Not written: {1}", name, std::strerror(errno)));
        return false;
    }
    Log::Info(FormatText(messages.created, name));
    return true;
}
}

std::string ReadText::OnPath(const std::string& path, const std::string& identifier)
{
    return Read(path, identifier, readingText);
}

XmlDocument ReadXml::OnPath(const std::string& path, const std::string& identifier)
{
    return XmlExtension::ToXml(Read(path, identifier, readingXml));
}

SchemeList ReadXml::RowsOnPath(const std::string& path, const std::string& identifier)
{
    // Messages about rows name the table by its file name without the extension: "BuffTable.xml"
    // gives "BuffTable".
    return XmlExtension::ToDataList(OnPath(path, identifier), {std::filesystem::path(path).stem().string()});
}

bool WriteText::OnPath(const std::string& text, const std::string& path, const std::string& identifier)
{
    return Write(text, path, identifier, writingText);
}

bool WriteXml::OnPath(const std::string& xmlText, const std::string& path, const std::string& identifier)
{
    return Write(xmlText, path, identifier, writingXml);
}

bool WriteXml::OnPath(const XmlDocument& xml, const std::string& path, const std::string& identifier)
{
    return OnPath(XmlExtension::ToXmlText(xml), path, identifier);
}

bool WriteXml::OnPath(const SchemeList& list, const std::string& path, const std::string& identifier)
{
    const XmlDocument xml = XmlExtension::ToXml(list);
    // Returns true without writing, also for rows without columns, so an old file keeps its
    // content.
    return xml.isEmpty() || OnPath(xml, path, identifier);
}
