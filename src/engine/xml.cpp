#include "engine/xml.h"

#include "engine/utf8.h"

#include <pugixml.hpp>

#include <algorithm>
#include <bit>
#include <charconv>
#include <cstdint>
#include <sstream>
#include <vector>

namespace {
// A pugi::xml_node contains nothing but this pointer. Converting it with bit_cast saves two calls into the library.
pugi::xml_node Wrap(pugi::xml_node_struct* node)
{
    return std::bit_cast<pugi::xml_node>(node);
}
pugi::xml_node_struct* Unwrap(pugi::xml_node node)
{
    return std::bit_cast<pugi::xml_node_struct*>(node);
}

// Returns the node itself if it's an element, otherwise the next element after it. The only other nodes are texts,
// which have no name.
pugi::xml_node_struct* ElementFrom(pugi::xml_node node)
{
    while (Unwrap(node) && node.name()[0] == 0) node = node.next_sibling();
    return Unwrap(node);
}

// Returns the whole text of an element whose text has several pieces, for instance around a comment. The parser stores
// the first piece in the element itself and the others in child nodes.
const char* JoinTexts(pugi::xml_node element, std::string& buffer)
{
    struct Collector : pugi::xml_tree_walker {
        std::string& text;
        explicit Collector(std::string& text) : text(text) {}
        bool for_each(pugi::xml_node& inner) override
        {
            text += inner.value();
            return true;
        }
    };
    buffer = element.value();
    Collector collector(buffer);
    element.traverse(collector);
    return buffer.c_str();
}

// Returns whether the "&" at the beginning of the text belongs to a reference such as "&lt;", "&#60;" or "&#x3C;".
bool IsReference(std::string_view text)
{
    text = text.substr(1, 11);
    if (text.starts_with("amp;") || text.starts_with("lt;") || text.starts_with("gt;") || text.starts_with("quot;") ||
        text.starts_with("apos;"))
        return true;
    const bool isHexadecimal = text.starts_with("#x");
    if (!text.starts_with('#')) return false;
    std::uint32_t character = 0;
    const char* const end = text.data() + text.size();
    const auto read = std::from_chars(text.data() + (isHexadecimal ? 2 : 1), end, character, isHexadecimal ? 16 : 10);
    const bool isSurrogate = character >= 0xD800 && character < 0xE000;
    return read.ec == std::errc() && read.ptr != end && *read.ptr == ';' && character > 0 && character <= 0x10FFFF &&
           !isSurrogate;
}

// Returns the position of the first "&" that doesn't begin a valid reference, or npos. The parser doesn't report these:
// it keeps them as they are or cuts the text off.
std::size_t FindBrokenReference(std::string_view text)
{
    std::size_t plainEnd = 0;
    for (std::size_t i = text.find('&'); i != text.npos; i = text.find('&', i + 1)) {
        if (i < plainEnd || IsReference(text.substr(i))) continue;
        // In comments and CDATA sections, "&" is an ordinary character.
        for (std::size_t open; (open = text.find("<!", plainEnd)) < i;) {
            const std::string_view section = text.substr(open, 3);
            plainEnd = text.find(section == "<![" ? "]]>" : section == "<!-" ? "-->" : ">", open);
            if (plainEnd == text.npos) return text.npos;
        }
        if (i > plainEnd) return i;
    }
    return text.npos;
}

// --- writing

bool CanHold(std::string_view text)
{
    for (std::size_t i = 0; i < text.size();) {
        const char32_t character = NextCharacter(text, i);
        const bool isControl = character < ' ' && character != '\t' && character != '\n' && character != '\r';
        if (isControl || character == 0xFFFE || character == 0xFFFF) return false;
    }
    return FindBrokenByte(text) == text.npos;
}

bool isName(std::string_view text)
{
    const auto isLetter = [](char letter) {
        return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') || letter == '_' ||
               static_cast<unsigned char>(letter) >= 0x80;
    };
    return !text.empty() && isLetter(text[0]) && CanHold(text) && std::ranges::all_of(text, [&](char letter) {
        return isLetter(letter) || (letter >= '0' && letter <= '9') || letter == '-' || letter == '.';
    });
}

pugi::xml_node AddElement(pugi::xml_node parent, const std::string& name, const std::string& text)
{
    if (!isName(name)) throw XmlError("No name for an element: " + name);
    if (!CanHold(text)) throw XmlError("XML can't hold the text of " + name + ": " + text);
    pugi::xml_node element = parent.append_child(name.c_str());
    if (!text.empty()) element.text().set(text.c_str());
    return element;
}

// Writes carriage returns as "&#13;", because XML parsers turn plain ones into line feeds.
std::string KeepReturns(const std::string& written)
{
    std::string text;
    for (const char letter : written) letter == '\r' ? text += "&#13;" : text += letter;
    return text;
}
}

const char* XmlNode::Name() const
{
    return Wrap(node).name();
}

XmlNode XmlNode::FirstChild() const
{
    return XmlNode(ElementFrom(Wrap(node).first_child()));
}

XmlNode XmlNode::Next() const
{
    return XmlNode(ElementFrom(Wrap(node).next_sibling()));
}

XmlNode XmlNode::Add(const std::string& name, const std::string& text) const
{
    return XmlNode(Unwrap(AddElement(Wrap(node), name, text)));
}

void XmlNode::SetAttribute(const std::string& name, const std::string& value) const
{
    if (!isName(name) || !CanHold(value)) throw XmlError("XML can't hold the attribute " + name + ": " + value);
    pugi::xml_attribute attribute = Wrap(node).attribute(name.c_str());
    (attribute ? attribute : Wrap(node).append_attribute(name.c_str())).set_value(value.c_str());
}

std::string XmlNode::ToText() const
{
    std::ostringstream text;
    Wrap(node).print(text, "  ", pugi::format_default | pugi::format_no_empty_element_tags);
    return KeepReturns(text.str());
}

bool XmlCells::Next()
{
    pugi::xml_node cell = Wrap(node);
    cell = name ? cell.next_sibling() : cell.first_child();
    while (Unwrap(cell) && (name = cell.name())[0] == 0) cell = cell.next_sibling();
    node = Unwrap(cell);
    if (!node) return false;
    isJoined = Unwrap(cell.first_child());
    text = isJoined ? JoinTexts(cell, buffer) : cell.value();
    return true;
}

struct XmlDocument::Content {
    std::string text; // the strings of `document` point into this text
    pugi::xml_document document;
};

XmlDocument::XmlDocument() : content(std::make_unique<Content>()) {}
XmlDocument::XmlDocument(XmlDocument&&) noexcept = default;
XmlDocument& XmlDocument::operator=(XmlDocument&&) noexcept = default;
XmlDocument::~XmlDocument() = default;

XmlDocument XmlDocument::Parse(std::string text)
{
    // The line ends must be found before parsing, since the parser changes the text in place.
    std::vector<std::size_t> lineEnds;
    for (std::size_t end = text.find('\n'); end != text.npos; end = text.find('\n', end + 1)) lineEnds.push_back(end);
    const auto refuse = [&lineEnds](const char* reason, std::size_t position) {
        const auto linesBefore = std::lower_bound(lineEnds.begin(), lineEnds.end(), position) - lineEnds.begin();
        throw XmlError("Line " + std::to_string(1 + linesBefore) + ": " + reason);
    };
    if (const auto position = FindBrokenByte(text); position != text.npos) refuse("No UTF-8 text", position);
    if (const auto position = FindBrokenReference(text); position != text.npos)
        refuse("An & that names no character", position);

    XmlDocument result;
    std::string& own = result.content->text = std::move(text);
    const auto parsed = result.content->document.load_buffer_inplace(
        own.data(), own.size(), pugi::parse_default | pugi::parse_embed_pcdata, pugi::encoding_utf8);
    if (!parsed) refuse(parsed.description(), static_cast<std::size_t>(parsed.offset));
    const pugi::xml_node root = result.content->document.document_element();
    if (const pugi::xml_node second = Wrap(ElementFrom(root.next_sibling())))
        refuse("A second document element", static_cast<std::size_t>(second.offset_debug()));
    return result;
}

XmlNode XmlDocument::Root(const char* name) const
{
    return XmlNode(Unwrap(content->document.child(name)));
}

bool XmlDocument::isEmpty() const
{
    return !content->document.document_element();
}

XmlNode XmlDocument::Add(const std::string& name) const
{
    return XmlNode(Unwrap(AddElement(content->document, name, {})));
}

void XmlDocument::Declare(const std::string& version, const std::string& encoding) const
{
    pugi::xml_node declaration = content->document.prepend_child(pugi::node_declaration);
    declaration.append_attribute("version").set_value(version.c_str());
    declaration.append_attribute("encoding").set_value(encoding.c_str());
}

std::string XmlDocument::ToText() const
{
    if (isEmpty()) return {};
    std::ostringstream text;
    content->document.save(text, "", pugi::format_raw);
    return KeepReturns(text.str());
}
