// The scene: a tree of objects that carry behaviours. An object has a place, a size and a name;
// everything it does comes from its behaviours, which wake, start, update and end with it.
#pragma once

#include "engine/class_info.h"
#include "engine/coroutine.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// The base of all behaviours. The hooks come in this order:
//   OnWake          once, when the object is first active: inside the call that created or activated it
//   OnEnable        each time the behaviour becomes active, the first time right after OnWake
//   OnStart         once, before the first update and always after the creating code has returned
//   OnUpdate, OnLateUpdate   every frame while active
//   OnDisable       each time it stops being active
//   OnDestroy       at the end of the frame that destroyed it; only if it woke
class Behaviour : public Object {
public:
    using Self = Behaviour;
    static constexpr const char* className = "Behaviour";
    static constexpr bool leadsFrame = false;
    static const ClassInfo& StaticClass();
    virtual const ClassInfo& Class() const { return StaticClass(); }
    FIELDS(enabled)

    SceneObject& object() const { return *owner; }
    // Enabled by itself, on an object that is active in the tree. Nothing destroyed is active.
    bool isActive() const;
    bool isEnabled() const { return enabled; }
    void SetEnabled(bool value);

    // Runs the first step at once. The routine goes on while this behaviour lives, active or not. CancelCoroutines and
    // the return to a pool end it, and the calls below.
    void StartCoroutine(Coroutine routine);
    // Calls after so many seconds of game time, unless this behaviour is gone by then.
    void CallLater(float seconds, std::function<void()> operation);

    virtual void OnWake() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnApplicationPause(bool) {}
    virtual void OnApplicationQuit() {}
    // The object was tapped; was pressed or let go.
    virtual void OnClick() {}
    virtual void OnPress(bool) {}

    // What is wrong with the fields that a template gave, such as a sprite that its atlas doesn't have;
    // empty when nothing is. Reading the template reports it with file and line.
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
    int updateSlot = -1, lateUpdateSlot = -1; // places in the frame loop's lists
};

class SceneObject final : public Object {
public:
    // Below `parent`, or at the top of the scene.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    // The invisible object above all others.
    static SceneObject& Root();
    ~SceneObject() override;

    std::string name;  // exact and data: windows, menus and list orders go by it
    std::string layer; // a new child has its parent's

    // --- the tree. A destroyed object is in no list and no search any more.
    SceneObject* Parent() const { return parent; }
    // Keeps the local place, or with `keepWorldPlace` the place on the screen.
    void SetParent(SceneObject* parent, bool keepWorldPlace = false);
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children; }
    bool isBelow(const SceneObject& ancestor) const; // or the same
    // A child, or with "a/b/c" one further down; inactive ones count.
    SceneObject* Child(std::string_view path) const;
    // The same from any depth; a child before what is deeper.
    SceneObject* Descendant(std::string_view path) const;
    // Any active object of this name.
    static SceneObject* Find(std::string_view name);

    // --- activity
    void SetActive(bool active);
    bool isActiveSelf() const { return activeSelf; }
    bool isActive() const { return activeInTree; } // itself and all above it

    // --- behaviours, in the order they were added
    template <HasClass T>
    T& Add()
    {
        return static_cast<T&>(Add(T::StaticClass()));
    }
    Behaviour& Add(const ClassInfo& type);
    const std::vector<std::unique_ptr<Behaviour>>& Behaviours() const { return behaviours; }

    // The first of this type on the object itself. T may be an interface. On a destroyed object its behaviours
    // still find each other.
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
    // The first on an active object, from here down in hierarchy order.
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
    // The nearest on the object or above it.
    template <class T>
    T* GetAbove() const
    {
        for (const SceneObject* object = this; object; object = object->parent)
            if (auto* found = object->Get<T>()) return found;
        return nullptr;
    }

    // --- messages to every enabled behaviour of this object, in order
    bool SendClick(); // false when it has none
    void SendPress(bool pressed);

    // --- place. Interface objects measure in screen units from their parent's middle, y upward.
    Vector3 position{};    // within the parent
    Quaternion rotation{}; // within the parent
    Vector3 scale{1, 1, 1};
    Vector2 size{}; // of an interface object's box, its middle at `position`

    Vector3 WorldPosition() const;
    void SetWorldPosition(Vector3 position);
    Quaternion WorldRotation() const;
    void SetWorldRotation(Quaternion rotation);
    Vector3 WorldScale() const;
    Vector3 ToWorld(Vector3 local) const;
    Vector3 ToLocal(Vector3 world) const;
    Vector3 Forward() const { return WorldRotation() * Vector3{0, 0, 1}; }
    void SetForward(Vector3 direction) { SetWorldRotation(Quaternion::Looking(direction)); }

    // Survives the loading of another scene in place of this one.
    bool isPermanent = false;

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

// A deep copy under `parent`, or at the top of the scene, with the original's name. References
// inside the tree point into the copy. An active copy wakes and is enabled inside this call.
SceneObject& Clone(const SceneObject& original, SceneObject* parent = nullptr);

// From this call on the object or behaviour, with all that is below and on it, is dying: no list or search
// finds it, it isn't active and doesn't update. It is told OnDisable and OnDestroy when the frame ends, and only
// then its handles read as empty. Again: no effect.
void Destroy(SceneObject& object);
void Destroy(Behaviour& behaviour);
void DestroyChildren(SceneObject& parent); // what is below it, but not itself
// The same after so many seconds of game time.
void DestroyLater(SceneObject& object, float seconds);
