// The part of a page that levels up what it shows, such as a hero: the fees with a button or, at the highest level, a
// sign. The page lists these fields in its own FIELDS_OF:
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
    Ref<SceneObject> levelUp_Exceed;  // replaces them at the highest level
    Ref<Button> levelUp_Button;

    // Shows the fees for the next level, or the sign if `fees` is `nullptr`. The button is green if `isPayable`, else
    // grey.
    void ShowLevelUp(const LevelFees* fees, bool isPayable) const { ShowLevelUp(fees, isPayable, levelUp_Button); }
    void ShowLevelUp(const LevelFees* fees, bool isPayable, const Ref<Button>& button) const;
};
