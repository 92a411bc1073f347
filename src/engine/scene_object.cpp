/*
 * Manages the tree of scene objects and the life of their behaviours. A parent owns its children,
 * and each object stores in activeInTree whether it and everything above it is active. When that
 * changes, the new state is spread downwards first, and then the behaviours get OnWake once and
 * OnEnable or OnDisable as needed. These hooks may change the tree at any time, so loops that call
 * them go by index or over a list made beforehand. Destroyed objects leave the tree at once but
 * are handed to the frame loop instead of being deleted on the spot.
 */
#include "engine/scene_object.h"

#include "engine/frame_loop.h"
#include "engine/log.h"

#include <algorithm>

namespace {
void CallSafely(Behaviour& behaviour, void (Behaviour::*hook)())
{
    RunSafely(behaviour.Class().name, [&] { (behaviour.*hook)(); });
}
}

DEFINE_CLASS(Behaviour)

bool Behaviour::isActive() const
{
    return enabled && !dying && owner && owner->activeInTree;
}

void Behaviour::SetEnabled(bool value)
{
    enabled = value;
    // `running` is the state that the hooks were last told. If it already matches, no hook runs,
    // so calling this again with the same value does no harm. Before OnWake, the value is only
    // stored; RefreshActivity() or Add() applies it later.
    if (!awake || dying || running == isActive()) return;
    // Set before the hook runs: if OnEnable calls SetEnabled(true), that call returns at once
    // instead of running OnEnable again.
    running = isActive();
    if (running) {
        // Schedule before the hook. If OnEnable disables the behaviour, the nested call
        // unschedules it, and nothing afterwards puts it back.
        FrameLoop::Schedule(*this);
        CallSafely(*this, &Behaviour::OnEnable);
    } else {
        FrameLoop::Unschedule(*this);
        CallSafely(*this, &Behaviour::OnDisable);
    }
}

void Behaviour::StartCoroutine(Coroutine coroutine)
{
    FrameLoop::StartCoroutine(std::move(coroutine), this);
}

void Behaviour::CallLater(float seconds, std::function<void()> operation)
{
    FrameLoop::CallLater(seconds, this, std::move(operation));
}

SceneObject& SceneObject::Root()
{
    static const std::unique_ptr<SceneObject> root = [] {
        std::unique_ptr<SceneObject> object(new SceneObject);
        // Set by hand, because RefreshActivity() treats an object without a parent as inactive.
        object->activeInTree = true;
        return object;
    }();
    return *root;
}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string name, SceneObject* parent)
{
    std::unique_ptr<SceneObject> created(new SceneObject);
    SceneObject& object = *created;
    object.name = std::move(name);
    object.parent = parent ? parent : &Root();
    object.layer = object.parent->layer;
    // The flag can simply be copied, since a new object has no behaviours yet whose hooks would
    // have to run.
    object.activeInTree = object.parent->activeInTree;
    object.parent->children.push_back(std::move(created));
    // The new object will go away with its parent, so it must count as destroyed from the start.
    if (object.parent->dying) object.MarkDestroyed();
    return object;
}

// Hands the ownership to the caller, who must store the result or the object is deleted. Returns
// null if the object has no parent, is already destroyed, or isn't in its parent's list. `parent`
// keeps its old value.
std::unique_ptr<SceneObject> SceneObject::TakeFromParent()
{
    if (!parent || dying) return nullptr;
    auto& siblings = parent->children;
    const auto place =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; });
    if (place == siblings.end()) return nullptr;
    auto self = std::move(*place);
    siblings.erase(place);
    return self;
}

void SceneObject::SetParent(SceneObject* newParent, bool keepWorldPlace)
{
    if (!newParent) newParent = &Root();
    // isBelow() is also true for the object itself. Without this check, an object could be put
    // below itself, and the loops that go up through the parents would not end.
    if (newParent == parent || newParent->isBelow(*this)) return;
    if (newParent->dying) return Destroy(*this);
    // Read these before the move, because they are calculated through the old parent.
    const Vector3 place = WorldPosition();
    const Quaternion turn = WorldRotation();
    const Vector3 size = WorldScale();
    auto self = TakeFromParent();
    if (!self) return; // the root, a template, or already destroyed
    parent = newParent;
    parent->children.push_back(std::move(self));
    if (keepWorldPlace) {
        SetWorldPosition(place);
        SetWorldRotation(turn);
        const Vector3 above = parent->WorldScale();
        // A world size of 6 below a parent of scale 2 gives a scale of 3. Below a parent of scale
        // 0 no scale could restore the size, so the size itself is used, which avoids a division
        // by zero.
        const auto ratio = [](float part, float whole) { return whole == 0 ? part : part / whole; };
        scale = {ratio(size.x, above.x), ratio(size.y, above.y), ratio(size.z, above.z)};
    }
    RefreshActivity();
}

bool SceneObject::isBelow(const SceneObject& ancestor) const
{
    for (const SceneObject* object = this; object; object = object->parent)
        if (object == &ancestor) return true;
    return false;
}

SceneObject* SceneObject::Child(std::string_view path) const
{
    const auto slash = path.find('/');
    const auto first = path.substr(0, slash);
    for (const auto& child : children) {
        // Siblings may share a name. For "Panel/Button", if the first "Panel" has no "Button", the
        // next "Panel" is tried.
        if (child->name != first) continue;
        if (slash == std::string_view::npos) return child.get();
        if (auto* found = child->Child(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

SceneObject* SceneObject::Descendant(std::string_view path) const
{
    if (auto* found = Child(path)) return found;
    // Goes depth first, so a match deep below the first child comes before one directly below the
    // second.
    for (const auto& child : children)
        if (auto* found = child->Descendant(path)) return found;
    return nullptr;
}

SceneObject* SceneObject::Find(std::string_view name)
{
    // A lambda can't call itself by name, so it gets itself as `self`. Unlike Child() and
    // Descendant(), this search leaves out deactivated objects and everything below them.
    const auto search = [name](const SceneObject& above, const auto& self) -> SceneObject* {
        for (const auto& child : above.children) {
            if (!child->activeSelf) continue;
            if (child->name == name) return child.get();
            if (auto* found = self(*child, self)) return found;
        }
        return nullptr;
    };
    return search(Root(), search);
}

void SceneObject::SetActive(bool active)
{
    if (activeSelf == active) return;
    activeSelf = active;
    RefreshActivity();
}

void SceneObject::RefreshActivity()
{
    const bool active = activeSelf && !dying && parent && parent->activeInTree;
    // If the object was active and still is, there is nothing to do. If it was inactive and still is, its OnDisable
    // hooks may still have to run: another hook may have moved it while its ancestor was being deactivated.
    if (active && activeInTree) return;
    // List the objects first, because their hooks may add, move and destroy any of them.
    std::vector<SceneObject*> tree;
    SpreadActivity(active, tree);
    // All objects wake before any is enabled, so OnEnable can use what other objects of the tree
    // have prepared in OnWake.
    if (active)
        for (SceneObject* object : tree) object->Wake();
    for (SceneObject* object : tree)
        for (std::size_t i = 0; i < object->behaviours.size(); ++i) {
            Behaviour& behaviour = *object->behaviours[i];
            // Passing the current value changes no setting. It only makes the behaviour compare
            // `running` with its new activity and call the hook that is due.
            behaviour.SetEnabled(behaviour.enabled);
        }
}

// Sets `activeInTree` of this object and of everything below it, and adds these objects to `tree`. Leaves out children
// that SetActive() has deactivated, with everything below them.
void SceneObject::SpreadActivity(bool active, std::vector<SceneObject*>& tree)
{
    activeInTree = active;
    tree.push_back(this);
    for (const auto& child : children)
        if (child->activeSelf) child->SpreadActivity(active, tree);
}

void SceneObject::Wake()
{
    // If a hook deactivates the object, the remaining behaviours wake at its next activation. The
    // size is read anew each time because OnWake may add behaviours.
    for (std::size_t i = 0; i < behaviours.size() && activeInTree; ++i) {
        Behaviour& behaviour = *behaviours[i];
        if (behaviour.awake || behaviour.dying) continue;
        // Set before the hook, so that OnWake doesn't run twice if it causes another activation.
        behaviour.awake = true;
        CallSafely(behaviour, &Behaviour::OnWake);
    }
}

// Only sets flags and runs no hooks. Everything below is marked too, so a later Destroy() of a
// child does nothing.
void SceneObject::MarkDestroyed()
{
    dying = true;
    activeInTree = false;
    for (const auto& behaviour : behaviours) behaviour->dying = true;
    for (const auto& child : children) child->MarkDestroyed();
}

Behaviour& SceneObject::Add(const ClassInfo& type)
{
    std::unique_ptr<Object> made = type.make();
    behaviours.emplace_back(static_cast<Behaviour*>(made.release()));
    // This refers to the behaviour itself, not to its place in the vector. So it stays valid if
    // OnWake adds more behaviours and the vector moves its pointers.
    Behaviour& behaviour = *behaviours.back();
    behaviour.owner = this;
    behaviour.type = &type;
    behaviour.dying = dying;
    // In an inactive object, the behaviour stays asleep until RefreshActivity() wakes it.
    if (activeInTree) {
        behaviour.awake = true;
        CallSafely(behaviour, &Behaviour::OnWake);
        behaviour.SetEnabled(behaviour.enabled);
    }
    return behaviour;
}

bool SceneObject::SendClick()
{
    bool received = false;
    for (std::size_t i = 0; i < behaviours.size(); ++i)
        if (behaviours[i]->isActive()) {
            received = true;
            CallSafely(*behaviours[i], &Behaviour::OnClick);
        }
    return received;
}

void SceneObject::SendPress(bool pressed)
{
    for (std::size_t i = 0; i < behaviours.size(); ++i)
        if (behaviours[i]->isActive()) RunSafely(behaviours[i]->Class().name, [&] { behaviours[i]->OnPress(pressed); });
}

// Rotates a vector. Skips the calculation for most objects, since they aren't rotated and battles compute very many
// positions.
static Vector3 Turned(const Quaternion& rotation, Vector3 vector)
{
    return rotation == Quaternion{} ? vector : rotation * vector;
}

Vector3 SceneObject::ToWorld(Vector3 local) const
{
    // Each level scales, then rotates, then moves. With scale 2, no rotation and position 10, the
    // local x of 1 becomes 1 * 2 + 10 = 12.
    for (const SceneObject* object = this; object; object = object->parent)
        local = Turned(object->rotation, Scaled(local, object->scale)) + object->position;
    return local;
}

Vector3 SceneObject::ToLocal(Vector3 world) const
{
    // Undoes the steps of ToWorld() in reverse order, so the outermost ancestor comes first. In
    // the same example, x = 12 becomes (12 - 10) / 2 = 1.
    if (parent) world = parent->ToLocal(world);
    const Vector3 turned = Turned(rotation.Inverse(), world - position);
    const auto divided = [](float value, float factor) { return factor == 0 ? 0 : value / factor; };
    return {divided(turned.x, scale.x), divided(turned.y, scale.y), divided(turned.z, scale.z)};
}

Vector3 SceneObject::WorldPosition() const
{
    // The position is already in the parent's coordinates, so the object's own rotation and scale
    // must not be applied to it.
    return parent ? parent->ToWorld(position) : position;
}
void SceneObject::SetWorldPosition(Vector3 place)
{
    position = parent ? parent->ToLocal(place) : place;
}
Quaternion SceneObject::WorldRotation() const
{
    return parent ? parent->WorldRotation() * rotation : rotation;
}
void SceneObject::SetWorldRotation(Quaternion turn)
{
    // The inverse cancels the parent's part: WorldRotation() then multiplies parent * inverse *
    // turn, which is `turn` again.
    rotation = parent ? parent->WorldRotation().Inverse() * turn : turn;
}
Vector3 SceneObject::WorldScale() const
{
    return parent ? Scaled(parent->WorldScale(), scale) : scale;
}

// Builds the objects and behaviours but leaves the fields of the behaviours to Clone(). Each
// original points to its copy through `copy` and is added to `originals`. The new tree has no
// parent and isn't active yet, so no hooks run here.
std::unique_ptr<SceneObject> SceneObject::CopyTree(const SceneObject& original, std::vector<const Object*>& originals)
{
    std::unique_ptr<SceneObject> copy(new SceneObject);
    copy->name = original.name;
    copy->layer = original.layer;
    copy->position = original.position;
    copy->rotation = original.rotation;
    copy->scale = original.scale;
    copy->size = original.size;
    copy->isPermanent = original.isPermanent;
    copy->activeSelf = original.activeSelf;
    static_cast<const Object&>(original).copy = copy.get();
    originals.push_back(&original);
    copy->behaviours.reserve(original.behaviours.size());
    for (const auto& behaviour : original.behaviours) {
        if (behaviour->isDying()) continue;
        std::unique_ptr<Object> made = behaviour->Class().make();
        copy->behaviours.emplace_back(static_cast<Behaviour*>(made.release()));
        copy->behaviours.back()->owner = copy.get();
        copy->behaviours.back()->type = behaviour->type;
        static_cast<const Object&>(*behaviour).copy = copy->behaviours.back().get();
        originals.push_back(behaviour.get());
    }
    copy->children.reserve(original.children.size());
    for (const auto& child : original.children) {
        copy->children.push_back(CopyTree(*child, originals));
        copy->children.back()->parent = copy.get();
    }
    return copy;
}

SceneObject& Clone(const SceneObject& original, SceneObject* parent)
{
    std::vector<const Object*> originals;
    auto copied = SceneObject::CopyTree(original, originals);
    SceneObject& copy = *copied;
    // Copy the fields last: references need the `copy` pointers of all originals.
    for (const Object* from : originals) {
        // Scene objects are skipped, because CopyTree() has already copied their values.
        if (const auto* behaviour = dynamic_cast<const Behaviour*>(from))
            behaviour->Class().CopyFields(*from, *from->copy);
    }
    // Without this, a later Clone() could take these pointers for copies of its own.
    for (const Object* from : originals) from->copy = nullptr;
    copy.parent = parent ? parent : &SceneObject::Root();
    copy.parent->children.push_back(std::move(copied));
    if (copy.parent->dying) copy.MarkDestroyed();
    // Comes last, because it runs OnWake and OnEnable, which need the copied fields and the place
    // in the tree.
    copy.RefreshActivity();
    return copy;
}

void Destroy(SceneObject& object)
{
    if (object.dying) return;
    // Take the object out before marking it, because TakeFromParent() refuses destroyed objects.
    // The root and templates have no parent, so nothing happens to them.
    if (auto self = object.TakeFromParent()) {
        object.MarkDestroyed();
        FrameLoop::DestroyAtFrameEnd(std::move(self));
    }
}

void Destroy(Behaviour& behaviour)
{
    if (behaviour.dying) return;
    behaviour.dying = true;
    FrameLoop::DestroyAtFrameEnd(behaviour);
}

void DestroyChildren(SceneObject& parent)
{
    // Destroy() removes each child from the parent's list, so the loop needs a list of its own.
    std::vector<SceneObject*> children;
    for (const auto& child : parent.Children()) children.push_back(child.get());
    for (SceneObject* child : children) Destroy(*child);
}

void DestroyLater(SceneObject& object, float seconds)
{
    // The object is also passed as the owner of the call, because the lambda holds a bare
    // reference, which must not be used after the object is gone.
    FrameLoop::CallLater(seconds, &object, [&object] { Destroy(object); });
}
