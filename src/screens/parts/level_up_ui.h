// The fees and the button with which the player levels up a hero, an item or a structure. At the highest level, a text
// replaces them. The page that shows them inherits from LevelUpUI, and lists its fields in FIELDS_OF:
//
//   class UIUnitDetailModule : public UIUnitSheet, public LevelUpUI {
//       FIELDS_OF(Super, …, feeUI, levelUp_FeeInfo, levelUp_Exceed, levelUp_Button)
#pragma once

#include "engine/widgets/button.h"
#include "screens/parts/asset_counter_ui.h"

#include <vector>

struct LevelUpUI {
    std::vector<AssetCounterUI> feeUI;
    Ref<SceneObject> levelUp_FeeInfo; // contains the fees
    Ref<SceneObject> levelUp_Exceed;  // the text for the highest level
    Ref<Button> levelUp_Button;

    // Shows the fees for the next level, or the text if `fees` is `nullptr`. `isPayable` makes the button green instead
    // of grey.
    void ShowLevelUp(const LevelFees* fees, bool isPayable) const { ShowLevelUp(fees, isPayable, levelUp_Button); }
    void ShowLevelUp(const LevelFees* fees, bool isPayable, const Ref<Button>& button) const;
};
