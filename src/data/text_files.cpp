/*
 * Reads and writes whole text or XML files for the OnPath() functions, which go through one helper
 * for reading and one for writing, so both kinds log alike. A failure reaches the caller as an
 * empty text or as false, with the details in the log. XML is converted outside the helpers, after
 * reading and before writing.
 */
#include "data/text_files.h"

#include "platform/log.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace {
// `kind` is how the log calls the file: "Text" or "Xml".
std::string ReadFile(const std::string& path, std::string identifier, const std::string& kind)
{
    if (identifier.empty()) identifier = ReadXml::FileName(path);
    std::ifstream file(path, std::ios::binary);
    if (!file) {
        Log::Error(identifier + " : " + kind + " file not found.");
        return {};
    }
    const std::string lowerKind = kind == "Text" ? "text" : "xml";
    Log::Info(identifier + " : Reading " + lowerKind + " file...");
    std::string text{std::istreambuf_iterator<char>(file), {}};
    // A missing and an empty file give the caller the same empty text; the log tells them apart.
    if (text.empty()) Log::Error(identifier + ": " + (kind == "Text" ? lowerKind : kind) + " file empty.");
    return text;
}

bool WriteFile(const std::string& text, const std::string& path, std::string identifier, const std::string& kind)
{
    if (identifier.empty()) identifier = ReadXml::FileName(path);
    const std::string lowerKind = kind == "Text" ? "text" : "xml";
    std::error_code error;
    if (std::filesystem::exists(path, error)) Log::Warning(identifier + " : Deleting old " + lowerKind + " file");
    Log::Info(identifier + " : Writing new " + lowerKind + " file");
    // The old file goes only when the new one is whole.
    const std::string unfinished = path + ".new";
    // Opening truncates, so what an interrupted write left under this name, such as `a.xml.new`
    // for `a.xml`, is overwritten. The folder must exist, since a stream doesn't create it.
    std::ofstream file(unfinished, std::ios::binary);
    file << text;
    file.close();
    // close() flushes the last bytes and marks the stream as failed if that goes wrong, so the
    // test has to come after it. A full disk thus leaves the old file in place.
    if (file) std::filesystem::rename(unfinished, path, error);
    if (!file || error) {
        Log::Error(identifier + ": " + kind + " file not written.");
        std::filesystem::remove(unfinished, error);
        return false;
    }
    Log::Info(identifier + ": " + kind + " file created.");
    return true;
}

void LogDone(const std::string& path, const std::string& identifier)
{
    Log::Info((identifier.empty() ? ReadXml::FileName(path) : identifier) + ": Done.");
}
}

std::string ReadXml::FileName(const std::string& path)
{
    return std::filesystem::path(path).filename().string();
}

std::string ReadText::OnPath(const std::string& path, const std::string& identifier)
{
    std::string text = ReadFile(path, identifier, "Text");
    if (!text.empty()) LogDone(path, identifier);
    return text;
}

XmlDocument ReadXml::OnPath(const std::string& path, const std::string& identifier)
{
    const std::string text = ReadFile(path, identifier, "Xml");
    // An empty text is converted too, so the caller gets what ToXml() makes of it, without the
    // closing log line.
    XmlDocument xml = XmlExtension::ToXml(text);
    if (!text.empty()) LogDone(path, identifier);
    return xml;
}

bool WriteText::OnPath(const std::string& text, const std::string& path, const std::string& identifier)
{
    return WriteFile(text, path, identifier, "Text");
}

bool WriteXml::OnPath(const std::string& xmlText, const std::string& path, const std::string& identifier)
{
    return WriteFile(xmlText, path, identifier, "Xml");
}

bool WriteXml::OnPath(const XmlDocument& xml, const std::string& path, const std::string& identifier)
{
    return OnPath(XmlExtension::ToXmlText(xml), path, identifier);
}
