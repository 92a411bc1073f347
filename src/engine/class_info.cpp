/*
 * Keeps the table of classes, turns template text into field values, and finds the objects that a
 * text refers to. Each ClassRegistration enters a name and a function, which Find() calls to get
 * the ClassInfo. A ClassInfo lists its fields and handlers on first use and keeps the lists.
 * CopyFields() then goes through the fields by their offsets, while FindHandler() also searches
 * the base classes.
 */
#include "engine/class_info.h"

#include "engine/palette.h"
#include "engine/resources.h"
#include "engine/scene_object.h"
#include "engine/text_markup.h"
#include "engine/utf8.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <unordered_map>

namespace {
using ClassTable = std::unordered_map<std::string_view, const ClassInfo& (*)()>;

// The table is created on the first call, because registrations in other source files run before
// main() in no fixed order between files.
ClassTable& Classes()
{
    static ClassTable classes;
    return classes;
}

template <class Number>
bool ReadNumber(std::string_view text, Number& number)
{
    text = TrimWhiteSpace(text);
    Number value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text has to be a number, so "12px" fails, and so does an integer that is too large
    // for its type. Only `value` has changed by then, not `number`.
    if (error != std::errc() || end != text.data() + text.size()) return false;
    number = value;
    return true;
}

// Reads up to `count` numbers with spaces between them. Returns how many there are, or -1 if there are too many or one
// is malformed.
int ReadNumbers(std::string_view text, float* numbers, int count)
{
    int found = 0;
    for (text = TrimWhiteSpace(text); !text.empty(); text = TrimWhiteSpace(text)) {
        const auto end = std::min(text.find_first_of(" \t\r\n"), text.size());
        if (found == count || !ReadNumber(text.substr(0, end), numbers[found])) return -1;
        ++found;
        text.remove_prefix(end);
    }
    return found;
}
}

bool ReadField(std::string_view text, bool& field, FieldContext&)
{
    if (text != "true" && text != "false") return false;
    field = text == "true";
    return true;
}

bool ReadField(std::string_view text, int& field, FieldContext&)
{
    return ReadNumber(text, field);
}
bool ReadField(std::string_view text, std::int64_t& field, FieldContext&)
{
    return ReadNumber(text, field);
}
bool ReadField(std::string_view text, float& field, FieldContext&)
{
    return ReadNumber(text, field);
}

bool ReadField(std::string_view text, std::string& field, FieldContext&)
{
    field = text;
    return true;
}

bool ReadField(std::string_view text, Vector2& field, FieldContext&)
{
    float numbers[2];
    if (ReadNumbers(text, numbers, 2) != 2) return false;
    field = {numbers[0], numbers[1]};
    return true;
}

bool ReadField(std::string_view text, Vector3& field, FieldContext&)
{
    // The zeros matter for two numbers: "3 4" becomes (3, 4, 0), while "3" becomes (3, 3, 3).
    float numbers[3] = {};
    const int count = ReadNumbers(text, numbers, 3);
    if (count <= 0) return false;
    field = count == 1 ? Vector3{numbers[0], numbers[0], numbers[0]} : Vector3{numbers[0], numbers[1], numbers[2]};
    return true;
}

bool ReadField(std::string_view text, Quaternion& field, FieldContext&)
{
    float numbers[4] = {};
    if (ReadNumbers(text, numbers, 4) != 4) return false;
    field = {numbers[0], numbers[1], numbers[2], numbers[3]};
    return true;
}

bool ReadField(std::string_view text, Color& field, FieldContext&)
{
    // Palette names come first, so a name that could also be read as hexadecimal digits means the
    // palette's colour.
    const auto named = Palette::Find(text);
    const auto color = named ? named : ParseColor(text);
    if (color) field = *color;
    return color.has_value();
}

std::vector<std::string_view> SplitList(std::string_view text)
{
    std::vector<std::string_view> pieces;
    if (TrimWhiteSpace(text).empty()) return pieces;
    for (;;) {
        const auto comma = text.find(',');
        // Empty pieces are kept: "a,,b" gives three and "a," gives two. Only a text that is
        // entirely blank gives an empty list. The pieces point into `text`, which has to outlive
        // them.
        pieces.push_back(TrimWhiteSpace(text.substr(0, comma)));
        if (comma == std::string_view::npos) return pieces;
        text.remove_prefix(comma + 1);
    }
}

SceneObject* FindForField(std::string_view path, FieldContext& context)
{
    if (path == ".") return context.object;
    if (path == "/") return context.root;
    // An argument of <Use> starts at the parent of the inserted object, so the children of that
    // object aren't searched first. The loop then goes upwards, and the nearest match wins over
    // those further up or elsewhere in the template.
    SceneObject* from = context.isArgument && context.object ? context.object->Parent() : context.object;
    for (; from; from = from->Parent())
        if (auto* found = from->Child(path)) return found;
    if (context.root)
        if (auto* found = context.root->Descendant(path)) return found;
    if (path.find('/') != std::string_view::npos && Resources::Exists(std::string(path)))
        // Fields for templates are often of the type Ref<SceneObject>, without const, but nothing changes a template.
        if (auto* other = const_cast<SceneObject*>(Resources::Template(std::string(path)))) return other;
    context.problem = "there is no object or template '" + std::string(path) + "'";
    return nullptr;
}

std::vector<SceneObject*> FindChildrenForField(std::string_view path, FieldContext& context)
{
    if (!path.ends_with("/*")) return {};
    const SceneObject* parent = FindForField(path.substr(0, path.size() - 2), context);
    std::vector<SceneObject*> children;
    if (parent)
        for (const auto& child : parent->Children()) children.push_back(child.get());
    return children;
}

Behaviour* FindBehaviourForField(std::string_view path, FieldContext& context, bool (*matches)(const Behaviour&))
{
    SceneObject* object = FindForField(path, context);
    if (!object) return nullptr;
    for (const auto& behaviour : object->Behaviours())
        if (matches(*behaviour)) return behaviour.get();
    context.problem = "the object there has no behaviour of the field's class";
    return nullptr;
}

Object* CopyOf(const Object& original)
{
    return original.copy;
}

const std::vector<FieldInfo>& ClassInfo::Fields(const Object& example) const
{
    // The offsets are the same for all objects of exactly this class, so the list from the first
    // example serves every later call.
    if (!fieldsListed) {
        fieldsListed = true;
        listFields(example, fields);
    }
    return fields;
}

void ClassInfo::CopyFields(const Object& from, Object& to) const
{
    for (const FieldInfo& field : Fields(from))
        field.clone(reinterpret_cast<const char*>(&from) + field.offset, reinterpret_cast<char*>(&to) + field.offset);
}

const HandlerInfo* ClassInfo::FindHandler(std::string_view handler) const
{
    if (!handlersListed) {
        handlersListed = true;
        listHandlers(handlers);
    }
    for (const auto& known : handlers)
        if (known.name == handler) return &known;
    // The class's own handlers are searched before those of its base, so a handler in a subclass
    // hides one of the same name further up.
    return base ? base->FindHandler(handler) : nullptr;
}

const ClassInfo* ClassInfo::Find(std::string_view name)
{
    const auto found = Classes().find(name);
    return found == Classes().end() ? nullptr : &found->second();
}

ClassRegistration::ClassRegistration(std::string_view name, const ClassInfo& (*info)())
{
    // The table keeps only a view of the name, so its text has to last as long as the program;
    // DEFINE_CLASS passes a literal. A second class of the same name would be unreachable for
    // templates, so the program stops.
    if (!Classes().emplace(name, info).second) {
        std::fprintf(stderr, "two classes are named %s\n", std::string(name).c_str());
        std::abort();
    }
}
