// Reads and writes XML documents. Tables use these classes, so that no code outside of the engine needs the XML
// library.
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

// An element of a document, valid as long as the document exists.
class XmlNode {
public:
    XmlNode() = default;
    explicit XmlNode(pugi::xml_node_struct* node) : node(node) {}
    explicit operator bool() const { return node != nullptr; }

    const char* Name() const;
    XmlNode FirstChild() const;
    XmlNode Next() const; // the next sibling

    // Appends a child element and returns it. Throws an XmlError if XML doesn't allow this name or text.
    XmlNode Add(const std::string& name, const std::string& text = {}) const;
    void SetAttribute(const std::string& name, const std::string& value) const;
    std::string ToText() const; // one line for each element

private:
    friend class XmlCells;
    pugi::xml_node_struct* node = nullptr;
};

// Iterates over the child elements of an element and their texts. Faster than XmlNode, for big tables.
//
//   for (XmlCells cell(row); cell.Next();) Read(cell.name, cell.text);
class XmlCells {
public:
    explicit XmlCells(XmlNode parent) : node(parent.node) {}
    bool Next();

    const char *name = nullptr, *text = nullptr;
    // Whether the text was joined from several pieces. If so, it's only valid until the next call of Next(), otherwise
    // as long as the document exists.
    bool isJoined = false;

private:
    pugi::xml_node_struct* node; // the current element; at first, its parent
    std::string buffer;
};

// Thrown for a text that isn't valid XML (the message names the line), or for content that XML can't represent.
class XmlError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class XmlDocument {
public:
    XmlDocument(); // empty
    XmlDocument(XmlDocument&&) noexcept;
    XmlDocument& operator=(XmlDocument&&) noexcept;
    ~XmlDocument();

    // Throws an XmlError if the text isn't valid XML or not valid UTF-8.
    static XmlDocument Parse(std::string text);

    // Returns the root element, or an empty node if it has another name.
    XmlNode Root(const char* name) const;
    bool isEmpty() const;

    XmlNode Add(const std::string& name) const; // adds the root element
    void Declare(const std::string& version, const std::string& encoding) const;
    std::string ToText() const; // everything on one line; "" for an empty document

private:
    struct Content;
    std::unique_ptr<Content> content;
};
