// Adds the button with which the player casts a unit's skill, and removes it when the stage ends. A defeated unit keeps
// its button, because the unit may be revived.
#pragma once

#include "engine/scene_object.h"
#include "figures/figure_sub_class.h"

class Ability;

class FigureSkillControl : public FigureSubClass {
public:
    explicit FigureSkillControl(Unit& unit);

    // Add or remove a skill's button on the screen. The app installs these functions. AddSkillButton returns `nullptr`
    // if the battle's screen isn't open.
    static inline Behaviour* (*AddSkillButton)(Ability& skill) = [](Ability&) -> Behaviour* { return nullptr; };
    static inline void (*RemoveSkillButton)(const Ability& skill) = [](const Ability&) {};

    Ref<Behaviour> button;

    void Activate() override;
    void DisposeSkillButton();
};
