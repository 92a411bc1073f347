// Something that a button does without an object of its own: an asset that templates name, such as
// onClick="Actions/ChangeLanguage.Execute".
#pragma once

#include "engine/data_asset.h"

class UIAction : public DataAsset {
    CLASS(UIAction, DataAsset)
    HANDLERS(Execute)

    virtual void Execute() = 0;
};
