// The button by which the player casts a unit's skill. It stays when the unit falls, for whoever revives it, until the
// stage is left.
#pragma once

#include "engine/scene_object.h"
#include "figures/figure_sub_class.h"

class Ability;

class FigureSkillControl : public FigureSubClass {
public:
    explicit FigureSkillControl(Unit& unit);

    // The battle's screens make a skill's button in their console, none where there is no console, and take it away.
    static inline Behaviour* (*AddSkillButton)(Ability& skill) = [](Ability&) -> Behaviour* { return nullptr; };
    static inline void (*RemoveSkillButton)(const Ability& skill) = [](const Ability&) {};

    Ref<Behaviour> button;

    void Activate() override;
    void DisposeSkillButton();
};
