// How a renderer looks: values by name, which it reads whenever it draws. What it doesn't know it leaves alone.
#pragma once

#include "engine/geometry.h"

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

class Material {
public:
    // A string names a picture, such as "Atlases/Particles/Ring".
    using Value = std::variant<int, float, Color, Vector2, std::string>;

    Material() = default;
    Material(std::initializer_list<std::pair<std::string, Value>> values) : values(values) {}

    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    // An empty value when it has none of this name and kind.
    template <class T>
    T Get(std::string_view name) const
    {
        const Value* value = Find(name);
        const T* found = value ? std::get_if<T>(value) : nullptr;
        return found ? *found : T{};
    }
    // Adds what it doesn't have yet.
    void Set(std::string_view name, Value value)
    {
        if (Value* known = Find(name))
            *known = std::move(value);
        else
            values.emplace_back(name, std::move(value));
    }

    // None when it has no such value.
    const Value* Find(std::string_view name) const
    {
        for (const auto& entry : values)
            if (entry.first == name) return &entry.second;
        return nullptr;
    }

private:
    Value* Find(std::string_view name) { return const_cast<Value*>(std::as_const(*this).Find(name)); }

    std::vector<std::pair<std::string, Value>> values;
};
