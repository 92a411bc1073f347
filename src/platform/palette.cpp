/*
 * Reads the named colors and text sizes from one XML resource into two maps, once, at the first
 * lookup. Both lookups go through All, which runs Load and keeps its result for the rest of the
 * run, so a later change of the resource is not seen. A missing resource leaves both maps empty,
 * and each lookup then answers nothing.
 */
#include "platform/palette.h"

#include "platform/class_info.h"
#include "platform/log.h"
#include "platform/resources.h"

#include <map>
#include <pugixml.hpp>
#include <string>

namespace {
struct Names {
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, float, std::less<>> textSizes;
};

Names Load()
{
    Names names;
    const std::string path = "Palette";
    if (!Resources::Exists(path)) return names;
    const auto text = Resources::Text(path);
    pugi::xml_document document;
    if (!text || !document.load_string(text->c_str())) Log::Error(Resources::FileName(path) + ": malformed");
    // Serves both kinds of value, as the type of `field` selects the ReadField that is called.
    const auto isRead = [](const std::string& value, auto& field) {
        FieldContext context;
        return ReadField(value, field, context);
    };
    // A bad entry is logged and passed over while the others still count. Of two entries of one
    // kind with the same name the later wins.
    for (const auto& entry : document.document_element().children()) {
        const std::string kind = entry.name(), name = entry.attribute("name").value();
        const std::string value = entry.attribute("value").value();
        Color color;
        float size = 0;
        // A color in digits: no name is looked up while the names are being read.
        if (kind == "Color" && value.find_first_not_of("0123456789abcdefABCDEF") == value.npos && isRead(value, color))
            names.colors[name] = color;
        else if (kind == "Text" && isRead(value, size) && size > 0)
            names.textSizes[name] = size;
        else
            Log::Error(Resources::FileName(path) + ": \"" + name + "\" is malformed");
    }
    return names;
}

const Names& All()
{
    static const Names none;
    static bool isLoading = false;
    // A lookup made while Load runs finds nothing. Without this guard it would enter the
    // initialisation of `names` a second time in the same thread, which C++ leaves undefined.
    if (isLoading) return none;
    isLoading = true;
    static const Names names = Load();
    isLoading = false;
    return names;
}

template <class Value>
std::optional<Value> FindIn(const std::map<std::string, Value, std::less<>>& values, std::string_view name)
{
    const auto found = values.find(name);
    return found == values.end() ? std::nullopt : std::optional(found->second);
}
}

std::optional<Color> Palette::Find(std::string_view name)
{
    return FindIn(All().colors, name);
}

std::optional<float> Palette::FindTextSize(std::string_view name)
{
    return FindIn(All().textSizes, name);
}
