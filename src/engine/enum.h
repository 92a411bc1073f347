// Enumerations with names that the program can read. Tables, templates and the tags of saved records contain these
// names, so don't change them. The records themselves contain the numbers: add new enumerators at the end, because one
// in the middle would change the meaning of all later ones in players' saves.
#pragma once

#include "engine/fields.h"

#include <optional>
#include <span>
#include <string_view>

template <class Enum>
struct EnumEntry {
    std::string_view name;
    Enum value;
};

template <class Enum>
struct EnumEntries;

// Lets ENUM use its arguments twice: to declare the enumeration, and to list its values. In that list, "All = -1" would
// be an assignment to a constant. This class accepts the assignment and ignores it.
template <class Enum>
struct EnumeratorValue {
    Enum value;
    constexpr explicit EnumeratorValue(Enum enumerator) : value(enumerator) {}
    constexpr operator Enum() const { return value; }
    template <class Number>
    constexpr const EnumeratorValue& operator=(Number) const
    {
        return *this;
    }
};

constexpr std::string_view EnumeratorName(std::string_view declaration)
{
    return declaration.substr(0, declaration.find_first_of(" ="));
}

#define ENUM_ENTRY(enumerator) EnumEntry<Type>{EnumeratorName(#enumerator), (EnumeratorValue<Type>)Type::enumerator},

// ENUM(Rarity, All = -1, Normal, Magic) declares an `enum class` with names. It can't be used inside a class, but a
// class can have an alias for it, such as `using Quality = StageQuality;`.
#define ENUM(Name, ...)                                                                                                \
    enum class Name : int { __VA_ARGS__ };                                                                             \
    template <>                                                                                                        \
    struct EnumEntries<Name> {                                                                                         \
        using Type = Name;                                                                                             \
        static constexpr std::string_view name = #Name;                                                                \
        static constexpr EnumEntry<Name> list[] = {FOR_EACH(ENUM_ENTRY, __VA_ARGS__)};                                 \
    };

template <class Enum>
concept NamedEnum = requires
{
    EnumEntries<Enum>::list;
};

// Returns all enumerators and their names, in the order of their declaration.
template <NamedEnum Enum>
constexpr std::span<const EnumEntry<Enum>> EnumList()
{
    return EnumEntries<Enum>::list;
}

// Returns the name of an enumerator, or "" for a number without an enumerator.
template <NamedEnum Enum>
constexpr std::string_view EnumName(Enum value)
{
    for (const auto& entry : EnumEntries<Enum>::list)
        if (entry.value == value) return entry.name;
    return {};
}

// Returns the enumerator with this name, or `nullopt`. Upper and lower case matter.
template <NamedEnum Enum>
constexpr std::optional<Enum> EnumFromName(std::string_view name)
{
    for (const auto& entry : EnumEntries<Enum>::list)
        if (entry.name == name) return entry.value;
    return std::nullopt;
}
