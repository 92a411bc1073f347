// Named values, such as a colour, that change what a renderer draws. The renderer reads them whenever it draws, and
// ignores names that it doesn't know.
#pragma once

#include "engine/geometry.h"

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

class Material {
public:
    // A string is the path of a picture, such as "Atlases/Particles/Fx_Area".
    using Value = std::variant<int, float, Color, Vector2, std::string>;

    Material() = default;
    Material(std::initializer_list<std::pair<std::string, Value>> values) : values(values) {}

    bool Has(std::string_view name) const { return Find(name) != nullptr; }
    // Returns an empty value if there is none of this name and type.
    template <class T>
    T Get(std::string_view name) const
    {
        const Value* value = Find(name);
        const T* found = value ? std::get_if<T>(value) : nullptr;
        return found ? *found : T{};
    }
    // Replaces the value of this name, or adds it.
    void Set(std::string_view name, Value value)
    {
        if (Value* known = Find(name))
            *known = std::move(value);
        else
            values.emplace_back(name, std::move(value));
    }

    // Returns `nullptr` if there is no value of this name.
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
