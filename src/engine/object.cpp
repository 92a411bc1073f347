/*
 * Keeps dying objects in a queue until FreeDeleted() empties it. The destructor then clears the
 * pointer in a shared Life, through which handles see that the object is gone.
 */
#include "engine/object.h"

#include <vector>

namespace {
std::vector<std::unique_ptr<Object>>& ObjectsToDelete()
{
    static std::vector<std::unique_ptr<Object>> objects;
    return objects;
}
}

Object::~Object()
{
    if (!life) return;
    life->object = nullptr;
    if (life->handles == 0) delete life;
}

Object::Life* Object::ShareLife() const
{
    if (!life) life = new Life{const_cast<Object*>(this), 0};
    return life;
}

void DeleteAtFrameEnd(std::unique_ptr<Object> object)
{
    if (!object) return;
    object->dying = true;
    ObjectsToDelete().push_back(std::move(object));
}

std::size_t FreeDeleted()
{
    std::size_t freed = 0;
    while (!ObjectsToDelete().empty()) { // a destructor may add more objects
        // The batch is moved out first, so destructors push to a fresh list, not the one being
        // destroyed.
        const auto objects = std::exchange(ObjectsToDelete(), {});
        freed += objects.size();
    }
    return freed;
}
