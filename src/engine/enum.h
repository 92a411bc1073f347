// Enumerations that know their names. Names are data: tables, templates and preferences use them. Saves hold the
// numbers: a new enumerator goes to the end, or all behind it becomes something else for each player.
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

// Swallows the "= 5" behind an enumerator, so that one list serves the declaration and the names.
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

// ENUM(Rarity, All = -1, Normal, Magic): an `enum class` and its names. Only outside of classes;
// a class that wants it as its own writes `using Quality = StageQuality;`.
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

// Every enumerator with its name, in the order of its declaration.
template <NamedEnum Enum>
constexpr std::span<const EnumEntry<Enum>> EnumList()
{
    return EnumEntries<Enum>::list;
}

// The enumerator's name; empty for a number that has none.
template <NamedEnum Enum>
constexpr std::string_view EnumName(Enum value)
{
    for (const auto& entry : EnumEntries<Enum>::list)
        if (entry.value == value) return entry.name;
    return {};
}

// The enumerator of exactly this name.
template <NamedEnum Enum>
constexpr std::optional<Enum> EnumFromName(std::string_view name)
{
    for (const auto& entry : EnumEntries<Enum>::list)
        if (entry.name == name) return entry.value;
    return std::nullopt;
}
