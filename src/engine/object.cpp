#include "engine/object.h"

#include <vector>

namespace {
std::vector<std::unique_ptr<Object>>& Graveyard()
{
    static std::vector<std::unique_ptr<Object>> graveyard;
    return graveyard;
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
    Graveyard().push_back(std::move(object));
}

std::size_t FreeDeleted()
{
    // A destructor may bury more: those go in the same frame.
    std::size_t freed = 0;
    while (!Graveyard().empty()) {
        auto dead = std::exchange(Graveyard(), {});
        freed += dead.size();
    }
    return freed;
}
