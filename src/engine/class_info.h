// What the run time knows of a class: its name, how to make one, its fields and its handlers.
// Templates create behaviours and assets by name through it, and cloning copies by it.
//
//   class UIDefaultConfirm : public UIConfirm {
//       CLASS(UIDefaultConfirm, UIConfirm)             // in the header; `Super` is UIConfirm from here on
//       FIELDS_OF(Super, title, description)           // what a template may set and a clone copies
//       HANDLERS(OnClick_YES, OnClick_NO)              // what a template may bind to a button
//   };
//   DEFINE_CLASS(UIDefaultConfirm)                     // once, in the source file, or the linker misses StaticClass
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

// Where a template's text stands, for fields that name their neighbours.
struct FieldContext {
    SceneObject* object = nullptr; // the object that carries the field
    SceneObject* root = nullptr;   // the template's top
    bool isArgument = false;       // written on the line that uses a template: `object` is the one placed there
    std::string problem;           // why reading failed, when there is more to say than "malformed"
};

// Each reads a field from a template's text, or answers false and leaves the field alone.
bool ReadField(std::string_view text, bool& field, FieldContext&);
bool ReadField(std::string_view text, int& field, FieldContext&);
bool ReadField(std::string_view text, std::int64_t& field, FieldContext&);
bool ReadField(std::string_view text, float& field, FieldContext&);
bool ReadField(std::string_view text, std::string& field, FieldContext&);
bool ReadField(std::string_view text, Vector2& field, FieldContext&);    // "3 4"
bool ReadField(std::string_view text, Vector3& field, FieldContext&);    // "3 4", "3 4 5", or "3" for all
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

// The object at a path like "Title/Icon": below the field's own object, else below one above it, else
// anywhere in the template, else another template of this resource path. "." is the object itself
// and "/" the template's top.
SceneObject* FindForField(std::string_view path, FieldContext& context);
Behaviour* FindBehaviourForField(std::string_view path, FieldContext& context, bool (*matches)(const Behaviour&));
// A shared resource by path, loaded if need be (resources.h).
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

// The pieces between commas, trimmed.
std::vector<std::string_view> SplitList(std::string_view text);
// The children of the object at a path like "Slots/*", as they stand there; none for any other path.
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

// A plain structure with a list of fields, such as one entry of a list that a designer fills.
template <class T>
concept Record = std::is_class_v<T> && !std::is_base_of_v<Object, T> && requires(const T& record)
{
    record.VisitFields([](const char*, auto) {});
};

// While a tree is cloned, each original knows its copy: references inside the tree follow it.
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
    std::ptrdiff_t offset; // from the start of the Object or record
    // From an attribute's text; none for what no template may set, and for records.
    bool (*read)(std::string_view text, void* field, FieldContext& context) = nullptr;
    void (*clone)(const void* from, void* to) = nullptr;

    // Of a record or a list of records: its fields, and the place of the record at `index` after the
    // list was given `count` entries.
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

// Appends the fields of `example`, which begins at `start`.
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
    std::unique_ptr<Object> (*make)() = nullptr; // none for an abstract class
    bool updates = false, updatesLate = false;   // whether it overrides OnUpdate, OnLateUpdate
    bool leadsFrame = false;                     // updated before all others, and late-updated after them

    // Needs any object of exactly this class.
    const std::vector<FieldInfo>& Fields(const Object& example) const;
    // Between two objects of exactly this class.
    void CopyFields(const Object& from, Object& to) const;
    const HandlerInfo* FindHandler(std::string_view handler) const;
    bool Is(const ClassInfo& other) const
    {
        const ClassInfo* type = this;
        while (type && type != &other) type = type->base;
        return type;
    }

    // The class of this name; none when no class has it.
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

// Whether T has a CLASS line of its own, not only its base's.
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

// The operations without arguments that a template may bind by name. Those of the bases count too.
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
