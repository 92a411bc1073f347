// Whole text files, for tools that write and check tables. `identifier` names the file in the log;
// without one its own name does.
#pragma once

#include "data/xml_rows.h"

#include <string>

struct ReadText {
    // The content; empty when the file is missing or empty, which is logged.
    static std::string OnPath(const std::string& path, const std::string& identifier = {});
};

struct ReadXml {
    static XmlDocument OnPath(const std::string& path, const std::string& identifier = {});
    template <class Row>
    static std::vector<Row> OnPath(const std::string& path, const std::string& identifier = {})
    {
        return XmlExtension::ToDataList<Row>(OnPath(path, identifier), FileName(path));
    }
    static std::string FileName(const std::string& path);
};

struct WriteText {
    // Whether the file stands; a failure is logged.
    static bool OnPath(const std::string& text, const std::string& path, const std::string& identifier = {});
};

struct WriteXml {
    static bool OnPath(const std::string& xmlText, const std::string& path, const std::string& identifier = {});
    static bool OnPath(const XmlDocument& xml, const std::string& path, const std::string& identifier = {});
    // An empty list writes nothing.
    template <class Row>
    static bool OnPath(const std::vector<Row>& list, const std::string& path, const std::string& identifier = {})
    {
        return !list.empty() && OnPath(XmlExtension::ToXml(list), path, identifier);
    }
};
