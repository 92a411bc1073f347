// An asset that refers to a screen's template, so that templates and other assets can open and close the screen.
#pragma once

#include "engine/data_asset.h"
#include "engine/scene_object.h"

class UIData : public DataAsset {
    CLASS(UIData, DataAsset)
    FIELDS(prefab)
    HANDLERS(Open, Close)

    Ref<SceneObject> prefab;

    void Open();
    void Close();
};
