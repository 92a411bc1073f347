// Reflection: describes classes at run time, with their name, fields, handlers, and how to create an object. Templates
// use this to create behaviours and data assets by the names of their classes, and Clone() uses it to copy the fields.
//
//   class UIDefaultConfirm : public UIConfirm {
//       CLASS(UIDefaultConfirm, UIConfirm)      // the class and its base, which gets the alias `Super`
//       FIELDS_OF(Super, title, description)    // fields that a template can set and that Clone() copies
//       HANDLERS(OnClick_YES, OnClick_NO)       // functions that a template can connect to a button
//   };
//   DEFINE_CLASS(UIDefaultConfirm)              // in the .cpp file; without it, the linker doesn't find StaticClass(),
//                                               // or templates don't find the class
#pragma once

#include "engine/enum.h"
#include "engine/geometry.h"
#include "engine/object.h"

#include <concepts>
#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class Behaviour;
class SceneObject;

// The place in a template where the text of a field was found. Fields that refer to other objects depend on it.
struct FieldContext {
    SceneObject* object = nullptr; // the object with the field; with `isArgument`, the one that <Use> inserts
    SceneObject* root = nullptr;   // the top object of the template
    bool isArgument = false;       // the text comes from an attribute of <Use> (see template.h)
    std::string problem;           // set by ReadField if it can say more than that the text is malformed
};

// Set a field to the value that a text in a template represents. Return false and leave the field unchanged if the text
// is malformed.
bool ReadField(std::string_view text, bool& field, FieldContext&);
bool ReadField(std::string_view text, int& field, FieldContext&);
bool ReadField(std::string_view text, std::int64_t& field, FieldContext&);
bool ReadField(std::string_view text, float& field, FieldContext&);
bool ReadField(std::string_view text, std::string& field, FieldContext&);
bool ReadField(std::string_view text, Vector2& field, FieldContext&);    // "3 4"
bool ReadField(std::string_view text, Vector3& field, FieldContext&);    // "3 4", "3 4 5", or "3" for x, y and z
bool ReadField(std::string_view text, Quaternion& field, FieldContext&); // "x y z w"
bool ReadField(std::string_view text, Color& field, FieldContext&);      // "ember" (palette.h), "ff9e43", "ff9e43cc"

template <NamedEnum Enum>
bool ReadField(std::string_view text, Enum& field, FieldContext& context)
{
    if (const auto value = EnumFromName<Enum>(text)) {
        field = *value;
        return true;
    }
    for (const auto& entry : EnumList<Enum>())
        context.problem += (context.problem.empty() ? "it is none of " : ", ") + std::string(entry.name);
    return false;
}

// Return the object at a path such as "Title/Icon", or its behaviour. The search begins below the field's own object,
// and continues below each of its parents, in the whole template and among the paths of other templates. "." is the
// object itself and "/" the top object of the template. If nothing is found, return `nullptr` and set context.problem.
SceneObject* FindForField(std::string_view path, FieldContext& context);
Behaviour* FindBehaviourForField(std::string_view path, FieldContext& context, bool (*matches)(const Behaviour&));
// Returns the data asset with this resource path, and loads it if necessary.
Object* FindAssetForField(std::string_view path, FieldContext& context);

template <class T>
bool ReadField(std::string_view text, Ref<T>& field, FieldContext& context)
{
    if constexpr (std::is_same_v<std::remove_const_t<T>, SceneObject>) {
        field = FindForField(text, context);
    } else if constexpr (std::is_base_of_v<Behaviour, T>) {
        field = dynamic_cast<T*>(FindBehaviourForField(
            text, context, [](const Behaviour& behaviour) { return dynamic_cast<const T*>(&behaviour) != nullptr; }));
    } else {
        field = dynamic_cast<T*>(FindAssetForField(text, context));
    }
    return field.Get() != nullptr;
}

// Returns the parts of a text between its commas, without white space around them.
std::vector<std::string_view> SplitList(std::string_view text);
// Returns all children of the object "Slots" for the path "Slots/*". Returns an empty list for a path that doesn't end
// with "/*".
std::vector<SceneObject*> FindChildrenForField(std::string_view path, FieldContext& context);

template <class T>
bool ReadField(std::string_view text, std::vector<T>& field, FieldContext& context)
{
    std::vector<T> list;
    for (const auto piece : SplitList(text)) {
        for (SceneObject* child : FindChildrenForField(piece, context)) {
            FieldContext place{child, context.root, false, {}};
            if (!ReadField(".", list.emplace_back(), place)) return false;
        }
        if (!context.problem.empty()) return false;
        if (piece.ends_with("/*")) continue;
        T element{};
        if (!ReadField(piece, element, context)) return false;
        list.push_back(std::move(element));
    }
    field = std::move(list);
    return true;
}

// A structure with FIELDS that isn't an Object, such as an entry of a list in a template.
template <class T>
concept Record = std::is_class_v<T> && !std::is_base_of_v<Object, T> && requires(const T& record)
{
    record.VisitFields([](const char*, auto) {});
};

// Returns the copy of an object while a tree that contains it is being cloned, otherwise `nullptr`. With this, a Ref to
// an object in the tree becomes a Ref to its copy.
Object* CopyOf(const Object& original);

template <class T>
void CloneField(const T& from, T& to)
{
    to = from;
    if constexpr (Record<T>) from.VisitFields([&](const char*, auto member) { CloneField(from.*member, to.*member); });
}

template <class T>
void CloneField(const Ref<T>& from, Ref<T>& to)
{
    T* target = from.Get();
    if constexpr (std::is_base_of_v<Object, T>)
        if (target)
            if (Object* copy = CopyOf(*target)) target = static_cast<T*>(copy);
    to = target;
}

template <class T>
void CloneField(const std::vector<T>& from, std::vector<T>& to)
{
    if constexpr (std::is_class_v<T>) {
        to.resize(from.size());
        for (std::size_t i = 0; i < from.size(); ++i) CloneField(from[i], to[i]);
    } else {
        to = from;
    }
}

struct FieldInfo {
    std::string_view name;
    std::ptrdiff_t offset; // in bytes from the start of the Object or record
    // Sets the field from the text of an attribute. `nullptr` for records and for types that templates can't set.
    bool (*read)(std::string_view text, void* field, FieldContext& context) = nullptr;
    void (*clone)(const void* from, void* to) = nullptr;

    // Only for a record or a list of records. `recordFields` returns the fields of the record. `recordAt` returns the
    // address of the record at `index`, after it has resized the list to `count` records.
    const std::vector<FieldInfo>& (*recordFields)() = nullptr;
    void* (*recordAt)(void* field, std::size_t index, std::size_t count) = nullptr;
    bool isList = false;
};

template <class T>
const std::vector<FieldInfo>& RecordFields();

template <class Field>
FieldInfo MakeFieldInfo(const char* name, std::ptrdiff_t offset)
{
    FieldInfo info{name, offset};
    info.clone = [](const void* from, void* to) {
        CloneField(*static_cast<const Field*>(from), *static_cast<Field*>(to));
    };
    if constexpr (Record<Field>) {
        info.recordFields = &RecordFields<Field>;
        info.recordAt = [](void* field, std::size_t, std::size_t) { return field; };
    } else if constexpr (requires { requires Record<typename Field::value_type>; }) {
        info.isList = true;
        info.recordFields = &RecordFields<typename Field::value_type>;
        info.recordAt = [](void* field, std::size_t index, std::size_t count) -> void* {
            auto& list = *static_cast<Field*>(field);
            list.resize(count);
            return &list[index];
        };
    } else if constexpr (requires(Field & value, FieldContext & context) {
                             ReadField(std::string_view(), value, context);
                         }) {
        info.read = [](std::string_view text, void* value, FieldContext& context) {
            return ReadField(text, *static_cast<Field*>(value), context);
        };
    }
    return info;
}

// Appends the fields of class T to `fields`. `example` is any object of that class; offsets are counted from `start`.
template <class T>
void ListFieldsOf(const T& example, const void* start, std::vector<FieldInfo>& fields)
{
    example.VisitFields([&](const char* name, auto member) {
        using Field = std::remove_cvref_t<decltype(example.*member)>;
        fields.push_back(MakeFieldInfo<Field>(name, reinterpret_cast<const char*>(&(example.*member)) -
                                                        static_cast<const char*>(start)));
    });
}

template <class T>
const std::vector<FieldInfo>& RecordFields()
{
    static const std::vector<FieldInfo> fields = [] {
        std::vector<FieldInfo> list;
        const T example{};
        ListFieldsOf(example, &example, list);
        return list;
    }();
    return fields;
}

struct HandlerInfo {
    std::string_view name;
    void (*call)(Object& object);
};

class ClassInfo {
public:
    std::string_view name;
    const ClassInfo* base = nullptr;
    std::unique_ptr<Object> (*make)() = nullptr; // `nullptr` if the class has no default constructor or is abstract
    bool updates = false, updatesLate = false;   // whether it overrides OnUpdate, OnLateUpdate
    bool leadsFrame = false;                     // gets OnUpdate before all other classes, and OnLateUpdate after them

    // Returns the fields. `example` can be any object of this class, but not of a subclass.
    const std::vector<FieldInfo>& Fields(const Object& example) const;
    // Copies all fields. Both objects must be of this class, not of a subclass.
    void CopyFields(const Object& from, Object& to) const;
    const HandlerInfo* FindHandler(std::string_view handler) const;
    bool Is(const ClassInfo& other) const
    {
        const ClassInfo* type = this;
        while (type && type != &other) type = type->base;
        return type;
    }

    // Returns the class with this name, or `nullptr`.
    static const ClassInfo* Find(std::string_view name);

    void (*listFields)(const Object& example, std::vector<FieldInfo>& fields);
    void (*listHandlers)(std::vector<HandlerInfo>& handlers);

private:
    mutable std::vector<FieldInfo> fields;
    mutable std::vector<HandlerInfo> handlers;
    mutable bool fieldsListed = false, handlersListed = false;
};

struct ClassRegistration {
    ClassRegistration(std::string_view name, const ClassInfo& (*info)());
};

#define CLASS(Name, Base)                                                                                              \
public:                                                                                                                \
    using Self = Name;                                                                                                 \
    using Super = Base;                                                                                                \
    static constexpr const char* className = #Name;                                                                    \
    static const ClassInfo& StaticClass();                                                                             \
    const ClassInfo& Class() const override                                                                            \
    {                                                                                                                  \
        return StaticClass();                                                                                          \
    }                                                                                                                  \
    template <class>                                                                                                   \
    friend struct ClassBuilder;

// Whether T itself has a CLASS line, and not only its base class.
template <class T>
concept HasClass = std::same_as<typename T::Self, T>;

#define DEFINE_CLASS(Name)                                                                                             \
    const ClassInfo& Name::StaticClass()                                                                               \
    {                                                                                                                  \
        static const ClassInfo info = ClassBuilder<Name>::Build();                                                     \
        return info;                                                                                                   \
    }                                                                                                                  \
    static const ClassRegistration classRegistration_##Name(#Name, &Name::StaticClass);

#define VISIT_HANDLER(handler) visit(#handler, [](Object& object) { static_cast<Self&>(object).handler(); });

// Lists the functions that a template can name in a HandlerList. They have no parameters. Subclasses inherit the
// handlers.
#define HANDLERS(...)                                                                                                  \
    template <class Visitor>                                                                                           \
    static void VisitHandlers(Visitor&& visit)                                                                         \
    {                                                                                                                  \
        FOR_EACH(VISIT_HANDLER, __VA_ARGS__)                                                                           \
    }

template <class T>
struct ClassBuilder {
    static ClassInfo Build()
    {
        ClassInfo info;
        info.name = T::className;
        if constexpr (requires { T::Super::StaticClass(); }) info.base = &T::Super::StaticClass();
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
            info.make = []() -> std::unique_ptr<Object> { return std::make_unique<T>(); };
        if constexpr (std::is_base_of_v<Behaviour, T>) {
            info.updates = !std::is_same_v<decltype(&T::OnUpdate), void (Behaviour::*)()>;
            info.updatesLate = !std::is_same_v<decltype(&T::OnLateUpdate), void (Behaviour::*)()>;
            info.leadsFrame = T::leadsFrame;
        }
        info.listFields = &ListFields;
        info.listHandlers = &ListHandlers;
        return info;
    }

private:
    static void ListFields(const Object& example, std::vector<FieldInfo>& fields)
    {
        if constexpr (requires(const T& object) { object.VisitFields([](const char*, auto) {}); }) {
            ListFieldsOf(static_cast<const T&>(example), &example, fields);
        }
    }

    static void ListHandlers(std::vector<HandlerInfo>& handlers)
    {
        if constexpr (requires { T::VisitHandlers([](const char*, void (*)(Object&)) {}); })
            T::VisitHandlers([&](const char* name, void (*call)(Object&)) { handlers.push_back({name, call}); });
    }
};
