// The button by which the player casts a unit's skill. It stays when the unit falls, until the stage is left.
#pragma once

#include "figures/figure_sub_class.h"

class UISkillButton;

class FigureSkillControl : public FigureSubClass {
public:
    explicit FigureSkillControl(Unit& unit);

    Ref<UISkillButton> button;

    void Activate() override;

private:
    void DisposeSkillButton();
};
