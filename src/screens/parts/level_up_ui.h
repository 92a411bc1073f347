// The part of a page that raises what it shows by a level: the fee with its button, or the sign that there is no next
// one. Its fields stand in the page's own list:
//
//   class UIUnitDetailModule : public UIUnitSheet, public LevelUpUI {
//       FIELDS_OF(Super, …, feeUI, levelUp_FeeInfo, levelUp_Exceed, levelUp_Button)
#pragma once

#include "engine/widgets/button.h"
#include "screens/parts/asset_counter_ui.h"

#include <vector>

struct LevelUpUI {
    std::vector<AssetCounterUI> feeUI;
    Ref<SceneObject> levelUp_FeeInfo, levelUp_Exceed; // one of the two shows
    Ref<Button> levelUp_Button;

    // Without fees there is no next level. The button is green while they can be paid.
    void ShowLevelUp(const LevelFees* fees, bool isPayable) const { ShowLevelUp(fees, isPayable, levelUp_Button); }
    void ShowLevelUp(const LevelFees* fees, bool isPayable, const Ref<Button>& button) const;
};
