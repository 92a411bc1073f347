// Data assets: shared records that are neither scene objects nor files of the player, such as
// settings, tables and actions. They live from their creation to the end of the frame that destroys them.
#pragma once

#include "platform/class_info.h"

#include <string>

class Asset : public Object {
public:
    static constexpr const char* className = "Asset";
    static const ClassInfo& StaticClass();
    virtual const ClassInfo& Class() const { return StaticClass(); }

    std::string name;

    virtual void OnWake() {} // once, when its fields are set
    virtual void OnDestroy() {}
};

// Creates an asset; the run time owns it.
Asset& CreateAsset(const ClassInfo& type);
template <class T>
T& CreateAsset()
{
    return static_cast<T&>(CreateAsset(T::StaticClass()));
}
// A copy of its fields and name.
Asset& Clone(const Asset& original);
template <class T>
requires std::derived_from<T, Asset> T& CloneAsset(const T& original)
{
    return static_cast<T&>(Clone(original));
}
// It is told OnDestroy when the frame ends.
void Destroy(Asset& asset);
