// Object is the base of scene objects, behaviours, data assets and instances. Each object has one owner. Everything
// else that uses the object holds a Ref to it, which becomes `nullptr` when the object is deleted.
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

    // Returns whether the object was destroyed or disposed. It can still be used until the end of the frame, when it is
    // deleted. Destroying a scene object also destroys its behaviours and its children.
    bool isDying() const { return dying; }

    // Cancels the coroutines and timers that this object has started. It can start new ones afterwards.
    void CancelCoroutines() { ++generation; }
    // Returns how often CancelCoroutines() was called. A coroutine that started at a lower number is cancelled.
    std::uint32_t coroutineGeneration() const { return generation; }

    // Shared by an object and every LifeHandle to it, and deleted with the last of them.
    struct Life {
        Object* object; // `nullptr` once the object is deleted
        std::size_t handles;
    };
    Life* ShareLife() const;

protected:
    bool dying = false;

private:
    std::uint32_t generation = 0;
    friend void DeleteAtFrameEnd(std::unique_ptr<Object> object);
    friend class SceneObject;
    friend Object* CopyOf(const Object& original);
    friend SceneObject& Clone(const SceneObject& original, SceneObject* parent);
    mutable Life* life = nullptr;
    mutable Object* copy = nullptr; // only set while a tree that contains the object is cloned
};

// Takes over an object that is no longer needed, and deletes it at the end of the frame.
void DeleteAtFrameEnd(std::unique_ptr<Object> object);

// Deletes the objects given to DeleteAtFrameEnd(), and returns their number. Called at the end of each frame.
std::size_t FreeDeleted();

// Constructs an object and then calls its OnCreate(), if it has one. A constructor can't call that itself, because
// virtual functions of subclasses don't work there.
template <class T, class... Arguments>
std::unique_ptr<T> Create(Arguments&&... arguments)
{
    auto object = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    if constexpr (requires { object->OnCreate(); }) object->OnCreate();
    return object;
}

// Refers to an object without owning it, and knows whether the object still exists.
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

    bool isEmpty() const { return !life; }                // was created without an object
    bool isGone() const { return life && !life->object; } // the object has been deleted
    const Object* Get() const { return life ? life->object : nullptr; }

private:
    void Hold()
    {
        if (life) ++life->handles;
    }

    Object::Life* life = nullptr;
};

// A weak pointer: it doesn't own its object, and becomes `nullptr` when the object is deleted. A class with a member
// Ref<T> only needs a forward declaration of T.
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
