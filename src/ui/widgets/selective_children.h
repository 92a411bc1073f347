// Shows one of several objects at a time, such as the pages of a window. No screen uses it yet.
#pragma once

#include "engine/scene_object.h"

#include <vector>

class SelectiveChildren : public Behaviour {
    CLASS(SelectiveChildren, Behaviour)
    FIELDS_OF(Super, children, initialIndex)

    std::vector<Ref<SceneObject>> children;
    int initialIndex = 0;

    int index() const { return _index; }
    // Shows only the object with this index. Beyond the list's ends, shows the first or the last object.
    void SetIndex(int value);

    void OnStart() override { SetIndex(initialIndex); }

protected:
    virtual void SetActive(SceneObject& child, bool active) = 0;

private:
    int _index = 0;
};

class MonoSelectiveChildren : public SelectiveChildren {
    CLASS(MonoSelectiveChildren, SelectiveChildren)

protected:
    void SetActive(SceneObject& child, bool active) override { child.SetActive(active); }
};

// A SelectiveChildren for objects of the interface.
class UISelectiveChildren : public MonoSelectiveChildren {
    CLASS(UISelectiveChildren, MonoSelectiveChildren)
};
