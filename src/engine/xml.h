// XML documents for everybody above the platform: read whole from a text and walked by element, or put together and
// written.
//
//   XmlDocument list;
//   list.Add("Root").Add("Item").Add("model", "Might");
//   list.ToText()                                          <?xml version="1.0"?><Root><Item><model>Might</model>…
#pragma once

#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

namespace pugi {
struct xml_node_struct;
}

// An element of a document, valid as long as the document. Comments and other nodes are passed over.
class XmlNode {
public:
    XmlNode() = default;
    explicit XmlNode(pugi::xml_node_struct* node) : node(node) {}
    explicit operator bool() const { return node != nullptr; }

    const char* Name() const;
    XmlNode FirstChild() const;
    XmlNode Next() const; // the next element beside this one

    // A new element at its end. Throws XmlError for a name or a text that XML can't hold.
    XmlNode Add(const std::string& name, const std::string& text = {}) const;
    void SetAttribute(const std::string& name, const std::string& value) const;
    std::string ToText() const; // each element in a line of its own

private:
    friend class XmlCells;
    pugi::xml_node_struct* node = nullptr;
};

// Walks the elements inside one element together with their texts. Big tables are read with it.
//
//   for (XmlCells cell(row); cell.Next();) Read(cell.name, cell.text);
class XmlCells {
public:
    explicit XmlCells(XmlNode parent) : node(parent.node) {}
    bool Next();

    const char *name = nullptr, *text = nullptr;
    bool isJoined = false; // of several pieces: then the text lasts until the next step, else as long as the document

private:
    pugi::xml_node_struct* node; // the parent at first
    std::string buffer;
};

// The text is no XML, and the message tells the line; or something can't be written as XML.
class XmlError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class XmlDocument {
public:
    XmlDocument(); // empty
    XmlDocument(XmlDocument&&) noexcept;
    XmlDocument& operator=(XmlDocument&&) noexcept;
    ~XmlDocument();

    // Throws XmlError for a text that is malformed or no UTF-8.
    static XmlDocument Parse(std::string text);

    // The document element of this name; none when it is called otherwise.
    XmlNode Root(const char* name) const;
    bool isEmpty() const;

    XmlNode Add(const std::string& name) const; // the document element
    void Declare(const std::string& version, const std::string& encoding) const;
    std::string ToText() const; // in one line, and nothing for an empty one

private:
    struct Content;
    std::unique_ptr<Content> content;
};
