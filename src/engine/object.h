// The root of everything that somebody owns and others only know: scene objects, behaviours, data
// assets, instances. Its one owner holds it; everybody else holds a Ref, which reads as empty once
// the object is gone.
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <utility>

class SceneObject;

class Object {
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    // True from the call that destroyed or disposed the object, and of a scene object all that is below and on
    // it. It stays whole until the frame ends.
    bool isDying() const { return dying; }

    // Ends the routines and timers that were begun for it. Those that it begins from now on go on.
    void CancelCoroutines() { ++spell; }
    // How often that was. What began in an earlier spell is over.
    std::uint32_t coroutineGeneration() const { return spell; }

    // What all handles of one object share. It outlives the object while any handle is left.
    struct Life {
        Object* object;
        std::size_t handles;
    };
    Life* ShareLife() const;

protected:
    bool dying = false;

private:
    std::uint32_t spell = 0;
    friend void DeleteAtFrameEnd(std::unique_ptr<Object> object);
    friend class SceneObject;
    friend Object* CopyOf(const Object& original);
    friend SceneObject& Clone(const SceneObject& original, SceneObject* parent);
    mutable Life* life = nullptr;
    mutable Object* copy = nullptr; // set while the tree around it is cloned
};

// Keeps a disposed object whole until the frame ends, then frees it.
void DeleteAtFrameEnd(std::unique_ptr<Object> object);

// Frees what was buried; the frame loop calls it last. Returns how many objects went.
std::size_t FreeDeleted();

// Constructs an object and then runs its virtual `OnCreate`, which no constructor may do.
template <class T, class... Arguments>
std::unique_ptr<T> Create(Arguments&&... arguments)
{
    auto object = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    if constexpr (requires { object->OnCreate(); }) object->OnCreate();
    return object;
}

// Knows whether an object is still there.
class LifeHandle {
public:
    LifeHandle() = default;
    explicit LifeHandle(const Object* object) : life(object ? object->ShareLife() : nullptr) { Hold(); }
    LifeHandle(const LifeHandle& other) : life(other.life) { Hold(); }
    LifeHandle(LifeHandle&& other) noexcept : life(std::exchange(other.life, nullptr)) {}
    LifeHandle& operator=(LifeHandle other) noexcept
    {
        std::swap(life, other.life);
        return *this;
    }
    ~LifeHandle()
    {
        if (life && --life->handles == 0 && !life->object) delete life;
    }

    bool isEmpty() const { return !life; }                // never had an object
    bool isGone() const { return life && !life->object; } // its object is no more
    const Object* Get() const { return life ? life->object : nullptr; }

private:
    void Hold()
    {
        if (life) ++life->handles;
    }

    Object::Life* life = nullptr;
};

// A handle that owns nothing and reads as empty once its object is gone. T may be incomplete where
// a Ref is only held.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires std::convertible_to<U*, T*> Ref(U* object) : pointer(object), life(object) {}
    template <class U>
    requires(!std::same_as<U, T> && std::convertible_to<U*, T*>) Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return life.Get() ? pointer : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    operator T*() const { return Get(); }

private:
    T* pointer = nullptr;
    LifeHandle life;
};
