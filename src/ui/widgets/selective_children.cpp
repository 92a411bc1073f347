/*
 * Limits the index to the list, then switches each child through the subclass's SetActive().
 */
#include "ui/widgets/selective_children.h"

#include <algorithm>

DEFINE_CLASS(SelectiveChildren)
DEFINE_CLASS(MonoSelectiveChildren)
DEFINE_CLASS(UISelectiveChildren)

void SelectiveChildren::SetIndex(int value)
{
    const int count = static_cast<int>(children.size());
    // With 3 children, 5 becomes 2 and -1 becomes 0. Without children the index becomes -1, and
    // the loop does nothing.
    const int index = _index = std::min(std::max(value, 0), count - 1);
    for (int i = 0; i < count; ++i)
        if (SceneObject* child = children[i]) SetActive(*child, i == index);
}
