// The scene is a tree of objects. An object has a name, a place and a size; everything it does comes from the
// behaviours that are attached to it.
#pragma once

#include "engine/class_info.h"
#include "engine/coroutine.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The base of all behaviours. Its hooks are called in this order:
//   OnWake          once, during the call that makes the object active for the first time; even if the behaviour itself
//                   is disabled
//   OnEnable        whenever the behaviour becomes active; the first time after OnWake
//   OnStart         once, before the first update; never during the call that created the behaviour
//   OnUpdate, OnLateUpdate   in every frame while the behaviour is active
//   OnDisable       whenever it stops being active
//   OnDestroy       at the end of the frame in which it was destroyed, unless it never woke
class Behaviour : public Object {
public:
    using Self = Behaviour;
    static constexpr const char* className = "Behaviour";
    static constexpr bool leadsFrame = false;
    static const ClassInfo& StaticClass();
    virtual const ClassInfo& Class() const { return StaticClass(); }
    FIELDS(enabled)

    SceneObject& object() const { return *owner; }
    // Returns whether the behaviour is enabled, its object is active, and neither was destroyed.
    bool isActive() const;
    bool isEnabled() const { return enabled; } // whatever the state of its object
    void SetEnabled(bool value);

    // --- work that takes several frames. It continues while the behaviour is inactive. It is cancelled when the
    // behaviour is destroyed or returns to a SpawnPool, and by CancelCoroutines().
    void StartCoroutine(Coroutine coroutine); // immediately runs the coroutine up to its first wait
    void CallLater(float seconds, std::function<void()> operation); // calls `operation` after this much game time

    virtual void OnWake() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnApplicationPause(bool) {}
    virtual void OnApplicationQuit() {}
    virtual void OnClick() {}
    virtual void OnPress(bool) {} // true: a finger was put on the object; false: it was lifted or has moved away

    // Checks the fields that a template has set, for example whether a sprite exists. Returns what is wrong, which the
    // template reader reports with file and line; or an empty text.
    virtual std::string FieldProblem() const { return {}; }

protected:
    bool enabled = true;

private:
    friend class SceneObject;
    friend class FrameLoop;
    friend void Destroy(Behaviour& behaviour);
    template <class>
    friend struct ClassBuilder;

    SceneObject* owner = nullptr;
    const ClassInfo* type = nullptr;
    bool awake = false, running = false, started = false;
    int updateSlot = -1, lateUpdateSlot = -1; // indices in the frame loop's lists, or -1
};

class SceneObject final : public Object {
public:
    // Creates an object below `parent`, or at the top of the scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    // Returns the object above all others. It has no behaviours.
    static SceneObject& Root();
    ~SceneObject() override;

    std::string name;  // templates and code find objects by it, and a Grid sorts its children by it
    std::string layer; // a new object gets its parent's layer

    // --- the tree. A destroyed object is no longer in any list and isn't found by any search.
    SceneObject* Parent() const { return parent; }
    // Moves the object below `parent`, or to the top of the scene. Its place within the parent stays the same or, with
    // `keepWorldPlace`, its place in the world. If the new parent is already destroyed, so is the object.
    void SetParent(SceneObject* parent, bool keepWorldPlace = false);
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
    bool isBelow(const SceneObject& ancestor) const; // true for the ancestor itself, too
    // Returns the child with this name or, for a path like "a/b/c", an object further down. Also finds inactive
    // objects.
    SceneObject* Child(std::string_view path) const;
    // Searches for the path from this object and then from everything below it, depth first.
    SceneObject* Descendant(std::string_view path) const;
    // Returns the first active object with this name, depth first.
    static SceneObject* Find(std::string_view name);

    // --- activity
    void SetActive(bool active);
    bool isActiveSelf() const { return activeSelf; } // what SetActive() was given
    bool isActive() const { return activeInTree; }   // whether the object and all its ancestors are active

    // --- behaviours, in the order in which they were added
    template <HasClass T>
    T& Add()
    {
        return static_cast<T&>(Add(T::StaticClass()));
    }
    Behaviour& Add(const ClassInfo& type);
    const std::vector<std::unique_ptr<Behaviour>>& Behaviours() const { return behaviours; }

    // Returns the first behaviour of type T on this object, or `nullptr`. T may also be an interface. Skips destroyed
    // behaviours unless the whole object is destroyed, so that its behaviours can still find each other.
    template <class T>
    T* Get() const
    {
        for (const auto& behaviour : behaviours)
            if (!behaviour->isDying() || dying)
                if (auto* found = As<T>(*behaviour)) return found;
        return nullptr;
    }
    template <HasClass T>
    T& GetOrAdd()
    {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    // Returns the first behaviour of type T on this object or below it, depth first. Skips inactive objects with all
    // their children.
    template <class T>
    T* GetBelow() const
    {
        if (!activeSelf) return nullptr;
        if (auto* found = Get<T>()) return found;
        for (const auto& child : children)
            if (auto* found = child->template GetBelow<T>()) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllBelow(bool inactiveToo = false) const
    {
        std::vector<T*> list;
        Collect(list, inactiveToo);
        return list;
    }
    // Returns the first behaviour of type T on this object or, if there is none, on the nearest object above it that
    // has one.
    template <class T>
    T* GetAbove() const
    {
        for (const SceneObject* object = this; object; object = object->parent)
            if (auto* found = object->Get<T>()) return found;
        return nullptr;
    }

    // --- messages, which call the OnClick or OnPress of each active behaviour on this object
    bool SendClick(); // returns whether there was any active behaviour
    void SendPress(bool pressed);

    // --- place, relative to the parent. The units are metres in the world and screen units in the interface, where the
    // parent's origin is its middle and y points up.
    Vector3 position{};
    Quaternion rotation{};
    Vector3 scale{1, 1, 1};
    Vector2 size{}; // of an interface object; `position` is in the middle of this box

    Vector3 WorldPosition() const;
    void SetWorldPosition(Vector3 position);
    Quaternion WorldRotation() const;
    void SetWorldRotation(Quaternion rotation);
    Vector3 WorldScale() const;
    Vector3 ToWorld(Vector3 local) const;
    Vector3 ToLocal(Vector3 world) const;
    Vector3 Forward() const { return WorldRotation() * Vector3{0, 0, 1}; }
    void SetForward(Vector3 direction) { SetWorldRotation(Quaternion::Looking(direction)); }

    bool isPermanent = false; // survives Scenes::Load() and Scenes::Unload()

private:
    friend class Behaviour;
    friend class FrameLoop;
    friend class TemplateReader;
    friend SceneObject& Clone(const SceneObject& original, SceneObject* parent);
    friend void Destroy(SceneObject& object);
    friend void Destroy(Behaviour& behaviour);

    SceneObject() = default;
    std::unique_ptr<SceneObject> TakeFromParent();
    void RefreshActivity();
    void SpreadActivity(bool active, std::vector<SceneObject*>& tree);
    void Wake();
    void MarkDestroyed();
    static std::unique_ptr<SceneObject> CopyTree(const SceneObject& original, std::vector<const Object*>& originals);

    template <class T>
    static T* As(Behaviour& behaviour)
    {
        if constexpr (HasClass<T>)
            return behaviour.type->Is(T::StaticClass()) ? static_cast<T*>(&behaviour) : nullptr;
        else
            return dynamic_cast<T*>(&behaviour);
    }

    template <class T>
    void Collect(std::vector<T*>& list, bool inactiveToo) const
    {
        if (!activeSelf && !inactiveToo) return;
        for (const auto& behaviour : behaviours)
            if (!behaviour->isDying())
                if (auto* found = As<T>(*behaviour)) list.push_back(found);
        for (const auto& child : children) child->Collect(list, inactiveToo);
    }

    SceneObject* parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> children;
    std::vector<std::unique_ptr<Behaviour>> behaviours;
    bool activeSelf = true, activeInTree = false;
};

// Copies an object with its behaviours and everything below it, and places the copy below `parent` or at the top of the
// scene. References between the copied objects point to the copies. Unless the copy is inactive, OnWake and OnEnable
// run before this returns.
SceneObject& Clone(const SceneObject& original, SceneObject* parent = nullptr);

// Destroy an object, with everything below it, or a single behaviour. It immediately stops being active, being updated
// and being found. OnDisable and OnDestroy run at the end of the frame; then it is deleted, and every Ref to it becomes
// empty. A second call does nothing.
void Destroy(SceneObject& object);
void Destroy(Behaviour& behaviour);
void DestroyChildren(SceneObject& parent);
void DestroyLater(SceneObject& object, float seconds); // after this much game time
