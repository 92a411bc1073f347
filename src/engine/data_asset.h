// Data assets: shared records that are neither scene objects nor files of the player, such as
// settings, tables and actions. They live from their creation to the end of the frame that destroys them.
#pragma once

#include "engine/class_info.h"

#include <functional>
#include <string>

class DataAsset : public Object {
public:
    static constexpr const char* className = "DataAsset";
    static const ClassInfo& StaticClass();
    virtual const ClassInfo& Class() const { return StaticClass(); }

    std::string name;

    virtual void OnWake() {} // once, when its fields are set
    virtual void OnDestroy() {}

private:
    friend void Destroy(DataAsset& asset);
};

// Creates an asset; the run time owns it. `setFields` is called before it wakes.
DataAsset& CreateAsset(const ClassInfo& type, const std::function<void(DataAsset&)>& setFields = {});
template <class T>
T& CreateAsset()
{
    return static_cast<T&>(CreateAsset(T::StaticClass()));
}
// A copy of its fields and name.
DataAsset& Clone(const DataAsset& original);
template <class T>
requires std::derived_from<T, DataAsset> T& CloneAsset(const T& original)
{
    return static_cast<T&>(Clone(original));
}
// It is told OnDestroy when the frame ends.
void Destroy(DataAsset& asset);
