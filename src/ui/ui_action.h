// The base of actions that don't need an object in the scene. Actions are assets, which templates call by name, such as
// onClick="Actions/ChangeLanguage.Execute".
#pragma once

#include "engine/data_asset.h"

class UIAction : public DataAsset {
    CLASS(UIAction, DataAsset)
    HANDLERS(Execute)

    virtual void Execute() = 0;
};
