/*
 * Wraps pugixml so that callers handle light XmlNode handles, while an XmlDocument owns the tree
 * and the text beneath it. Parse checks the bytes before pugixml sees them and reports each
 * refusal as an XmlError with a line number. Nodes point into their document, so they must not be
 * used after it is gone. Reading steps from element to element, and writing appends nodes that
 * ToText then turns into UTF-8.
 */
#include "platform/xml.h"

#include "platform/utf8.h"

#include <pugixml.hpp>

#include <algorithm>

namespace {
// Skips text, comments and other nodes that aren't elements. After the last sibling the result is
// an empty node, which ends a caller's loop.
XmlNode ElementFrom(pugi::xml_node node)
{
    while (node && node.type() != pugi::node_element) node = node.next_sibling();
    return XmlNode(node.internal_object());
}

bool IsText(pugi::xml_node node)
{
    return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata;
}
}

const char* XmlNode::Name() const
{
    return pugi::xml_node(node).name();
}

XmlNode XmlNode::Child(const char* name) const
{
    return XmlNode(pugi::xml_node(node).child(name).internal_object());
}

XmlNode XmlNode::FirstChild() const
{
    return ElementFrom(pugi::xml_node(node).first_child());
}

XmlNode XmlNode::Next() const
{
    return ElementFrom(pugi::xml_node(node).next_sibling());
}

// With a single piece of text as its content, the view points straight into the document and
// `buffer` stays untouched. Otherwise the text of all descendants is joined in `buffer`:
// "a<b>c</b>d" gives "acd". The view is valid only as long as the storage that it points to stays
// unchanged.
std::string_view XmlNode::InnerText(std::string& buffer) const
{
    const pugi::xml_node self(node);
    const pugi::xml_node first = self.first_child();
    if (!first) return {};
    if (IsText(first) && !first.next_sibling()) return first.value();

    struct Collector : pugi::xml_tree_walker {
        std::string& text;
        explicit Collector(std::string& text) : text(text) {}
        bool for_each(pugi::xml_node& inner) override
        {
            if (IsText(inner)) text += inner.value();
            return true;
        }
    };
    buffer.clear();
    Collector collector(buffer);
    pugi::xml_node(node).traverse(collector);
    return buffer;
}

std::string XmlNode::Attribute(const char* name) const
{
    return pugi::xml_node(node).attribute(name).value();
}

XmlNode XmlNode::Append(const char* name)
{
    return XmlNode(pugi::xml_node(node).append_child(name).internal_object());
}

void XmlNode::SetText(const std::string& text)
{
    pugi::xml_node(node).text().set(text.c_str());
}

void XmlNode::SetAttribute(const char* name, const std::string& value)
{
    pugi::xml_node self(node);
    auto attribute = self.attribute(name);
    // An existing attribute is overwritten, so that a name never appears twice.
    if (!attribute) attribute = self.append_attribute(name);
    attribute.set_value(value.c_str());
}

// Lives on the heap so that moving an XmlDocument leaves `text` where it is; a short string that
// moved would take its characters along and break the tree's pointers. `text` comes first so that
// it is destroyed after the tree.
struct XmlDocument::Content {
    std::string text; // the document's strings lie in here
    pugi::xml_document document;
};

XmlDocument::XmlDocument() : content(std::make_unique<Content>()) {}
XmlDocument::XmlDocument(XmlDocument&&) noexcept = default;
XmlDocument& XmlDocument::operator=(XmlDocument&&) noexcept = default;
XmlDocument::~XmlDocument() = default;

XmlDocument XmlDocument::Parse(std::string_view text)
{
    const auto refuse = [text](const char* reason, std::size_t position) {
        const auto end = text.begin() + static_cast<std::ptrdiff_t>(std::min(position, text.size()));
        throw XmlError("Line " + std::to_string(1 + std::count(text.begin(), end, '\n')) + ": " + reason);
    };
    if (const auto position = FindBrokenByte(text); position != text.npos) refuse("No UTF-8 text", position);
    // pugixml hands out strings that end at a null character, so one inside the text would cut
    // them short.
    if (const auto position = text.find('\0'); position != text.npos) refuse("A null character", position);

    XmlDocument result;
    std::string& copy = result.content->text;
    // Parsing in place changes the buffer, so it works on a copy. The original stays intact for
    // counting lines in `refuse`.
    copy = text;
    const auto parsed = result.content->document.load_buffer_inplace(copy.data(), copy.size(), pugi::parse_default,
                                                                     pugi::encoding_utf8);
    if (!parsed) refuse(parsed.description(), static_cast<std::size_t>(parsed.offset));
    return result;
}

XmlNode XmlDocument::Root(const char* name) const
{
    return XmlNode(content->document.child(name).internal_object());
}

XmlNode XmlDocument::AppendRoot(const char* name)
{
    return XmlNode(content->document.append_child(name).internal_object());
}

// Must be called before AppendRoot, since it appends at the end and XML wants the declaration
// first.
void XmlDocument::AppendDeclaration(const std::string& version, const std::string& encoding)
{
    auto declaration = content->document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = version.c_str();
    declaration.append_attribute("encoding") = encoding.c_str();
}

std::string XmlDocument::ToText() const
{
    struct Writer : pugi::xml_writer {
        std::string text;
        void write(const void* data, std::size_t size) override { text.append(static_cast<const char*>(data), size); }
    } writer;
    // The flag only keeps pugixml from adding a declaration of its own; one from AppendDeclaration
    // is still written. The raw format adds no indentation or line breaks.
    content->document.save(writer, "", pugi::format_raw | pugi::format_no_declaration, pugi::encoding_utf8);
    return writer.text;
}
