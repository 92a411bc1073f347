/*
 * Answers lookups of colours and text sizes from two maps, which Load() fills once from an XML
 * resource at the first lookup of either kind. Entries that can't be read are reported with their
 * place in the text. Without the resource both maps stay empty, and lookups give `nullopt`.
 */
#include "engine/palette.h"

#include "engine/class_info.h"
#include "engine/resources.h"
#include "engine/text_markup.h"

#include <map>
#include <pugixml.hpp>
#include <string>

namespace {
struct Names {
    // `std::less<>` lets FindIn() search with a `string_view` without building a string.
    std::map<std::string, Color, std::less<>> colors;
    std::map<std::string, float, std::less<>> textSizes;
};

Names Load()
{
    Names names;
    const std::string path = "Palette";
    const auto found = Resources::Text(path);
    if (!found) return names;
    const std::string& text = *found;
    const auto report = [&](std::ptrdiff_t offset, const std::string& problem) {
        Resources::Fatal(Resources::Place(Resources::FileName(path), text, offset) + problem);
    };
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (!result) report(result.offset, result.description());
    for (const auto& entry : document.document_element().children()) {
        const std::string kind = entry.name(), name = entry.attribute("name").value();
        const std::string_view value = entry.attribute("value").value();
        const auto color = ParseColor(value);
        float size = 0;
        FieldContext context;
        // The element's name decides how its value is read. A text size of 0 is malformed, as is a
        // missing value. If a name occurs twice, the last value wins, but a colour and a text size
        // can share one.
        if (kind == "Color" && color)
            names.colors[name] = *color;
        else if (kind == "Text" && ReadField(value, size, context) && size > 0)
            names.textSizes[name] = size;
        else
            report(entry.offset_debug(), "\"" + name + "\" is malformed");
    }
    return names;
}

const Names& All()
{
    static const Names names = Load();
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
