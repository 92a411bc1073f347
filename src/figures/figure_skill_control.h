// The button by which the player casts a unit's skill. It stays when the unit falls, for whoever revives it, until the
// stage is left.
#pragma once

#include "figures/figure_sub_class.h"
#include "platform/scene_object.h"

class Ability;

class FigureSkillControl : public FigureSubClass {
public:
    explicit FigureSkillControl(Unit& unit);

    // Makes a skill's button in the console; none where there is no console. The battle's screens do it.
    static inline Behaviour* (*AddSkillButton)(Ability& skill) = [](Ability&) -> Behaviour* { return nullptr; };

    Ref<Behaviour> button;

    void Activate() override;
    void DisposeSkillButton();
};
