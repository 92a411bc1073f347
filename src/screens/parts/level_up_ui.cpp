/*
 * Switches between the fees with their button and the text for the highest level, depending on
 * whether `fees` is null; empty references are skipped.
 */
#include "screens/parts/level_up_ui.h"

#include "ui/ui.h"

void LevelUpUI::ShowLevelUp(const LevelFees* fees, bool isPayable, const Ref<Button>& button) const
{
    if (levelUp_FeeInfo) levelUp_FeeInfo->SetActive(fees);
    if (levelUp_Exceed) levelUp_Exceed->SetActive(!fees);
    if (button) {
        button->object().SetActive(fees);
        button->SetNormalSprite(UI::ButtonSprite(isPayable));
    }
    if (fees) AssetCounterUI::ShowFees(feeUI, *fees);
}
