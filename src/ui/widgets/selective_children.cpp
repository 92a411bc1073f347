#include "ui/widgets/selective_children.h"

#include <algorithm>

DEFINE_CLASS(SelectiveChildren)
DEFINE_CLASS(MonoSelectiveChildren)
DEFINE_CLASS(UISelectiveChildren)

void SelectiveChildren::SetIndex(int value)
{
    Select(std::min(std::max(value, 0), static_cast<int>(children.size()) - 1));
}

void SelectiveChildren::Select(int index)
{
    _index = index;
    for (int i = 0; i < static_cast<int>(children.size()); ++i)
        if (SceneObject* child = children[i]) SetActive(*child, i == index);
}
