// Data assets are objects that hold shared data and aren't part of a scene, such as settings, tables and actions. They
// exist until Destroy() is called for them.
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

    virtual void OnWake() {} // called once, after the fields have been set
    virtual void OnDestroy() {}

private:
    friend void Destroy(DataAsset& asset);
};

// Creates an asset, which the engine owns. Calls `setFields` and then OnWake.
DataAsset& CreateAsset(const ClassInfo& type, const std::function<void(DataAsset&)>& setFields = {});
template <class T>
T& CreateAsset()
{
    return static_cast<T&>(CreateAsset(T::StaticClass()));
}
// Create another asset of the same class, with the same name and fields. CloneAsset() returns it with the type of the
// original.
DataAsset& Clone(const DataAsset& original);
template <class T>
requires std::derived_from<T, DataAsset> T& CloneAsset(const T& original)
{
    return static_cast<T&>(Clone(original));
}
// Destroys an asset. It's marked as dying immediately, but OnDestroy and the deletion follow at the end of the frame.
void Destroy(DataAsset& asset);
