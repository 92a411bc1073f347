#include "platform/palette.h"

#include "platform/class_info.h"
#include "platform/log.h"
#include "platform/resources.h"

#include <map>
#include <pugixml.hpp>
#include <string>

using Colors = std::map<std::string, Color, std::less<>>;

static Colors Load()
{
    Colors colors;
    const std::string path = "Palette";
    if (!Resources::Exists(path)) return colors;
    const auto text = Resources::Text(path);
    pugi::xml_document document;
    if (!text || !document.load_string(text->c_str())) Log::Error(Resources::FileName(path) + ": malformed");
    for (const auto& entry : document.document_element().children("Color")) {
        const std::string name = entry.attribute("name").value(), value = entry.attribute("value").value();
        FieldContext context;
        Color color;
        // A color in digits: no name is looked up while the names are being read.
        if (name.empty() || value.find_first_not_of("0123456789abcdefABCDEF") != value.npos ||
            !ReadField(value, color, context))
            Log::Error(Resources::FileName(path) + ": \"" + name + "\" is malformed");
        else
            colors[name] = color;
    }
    return colors;
}

std::optional<Color> Palette::Find(std::string_view name)
{
    static bool isLoading = false;
    if (isLoading || name.empty()) return std::nullopt;
    isLoading = true;
    static const Colors colors = Load();
    isLoading = false;
    const auto found = colors.find(name);
    return found == colors.end() ? std::nullopt : std::optional(found->second);
}
