// The button of a hero's skill, which the player drags onto the battlefield. Each frame, the button updates the state
// of the skill, and then its five parts show that state: the caster's icon, the skill's icon, the cooldown, the mark of
// a unit that casts automatically, and the part that is dragged.
#pragma once

#include "engine/box_collider.h"
#include "engine/input.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"

#include <array>
#include <string>
#include <vector>

class Ability;
class AbilityGizmo;
class UISkillButton;
class UISkillButtonDragAgent;
class Unit;

// Why a skill can't be cast. If there are several reasons, the first in this list counts. The translation term
// "Battle_Skill_<name>" explains the reason to the player.
ENUM(SkillObstacle, None, Fallen, Taunted, Silenced, Held, Cooling, Unpaid, Busy)

class UISkillButtonPart : public Behaviour {
    CLASS(UISkillButtonPart, Behaviour)

    Ref<UISkillButton> skillButton;

    virtual void OnSkillButtonInitialize() {} // called once, when skillButton->ability is set
    virtual void OnSkillButtonUpdate() {}     // called after OnSkillButtonInitialize(), and then each frame
};

class UISkillButtonCasterIndicator : public UISkillButtonPart {
    CLASS(UISkillButtonCasterIndicator, UISkillButtonPart)
    FIELDS_OF(Super, casterIndicator, casterIcon, obstacleSign)

    Ref<SceneObject> casterIndicator;
    Ref<Sprite> casterIcon;
    Ref<Sprite> obstacleSign; // shown while the caster is defeated, taunted, silenced or unable to act

    void OnSkillButtonInitialize() override;
    void OnSkillButtonUpdate() override;
};

class UISkillButtonAbilityIndicator : public UISkillButtonPart {
    CLASS(UISkillButtonAbilityIndicator, UISkillButtonPart)
    FIELDS_OF(Super, abilityIndicator, abilityIcon, costLabel, unpaidSign)

    Ref<SceneObject> abilityIndicator; // shown while the skill can be cast
    Ref<Sprite> abilityIcon;
    Ref<Label> costLabel;
    Ref<SceneObject> unpaidSign; // shown while only the energy for the skill is missing

    void OnSkillButtonInitialize() override;
    void OnSkillButtonUpdate() override;
};

// Shows the cooldown: a second icon of the caster that fills up, and the seconds left.
class UISkillButtonCooldownIndicator : public UISkillButtonPart {
    CLASS(UISkillButtonCooldownIndicator, UISkillButtonPart)
    FIELDS_OF(Super, cooltimePercentIndicator, remainingCooltimeIndicator)

    Ref<Sprite> cooltimePercentIndicator;
    Ref<Label> remainingCooltimeIndicator;

    void OnSkillButtonInitialize() override;
    void OnSkillButtonUpdate() override;
};

class UISkillButtonAutoCastIndicator : public UISkillButtonPart {
    CLASS(UISkillButtonAutoCastIndicator, UISkillButtonPart)
    FIELDS_OF(Super, autoCastIndicator)

    Ref<SceneObject> autoCastIndicator;

    void OnSkillButtonUpdate() override;
};

// The part that the player drags. Dragging creates the skill's aiming indicator and moves it over the battlefield.
// Releasing casts the skill, unless the finger is in the cancel area or the aim is invalid.
class UISkillButtonDragAgent : public UISkillButtonPart, public DragReceiver {
    CLASS(UISkillButtonDragAgent, UISkillButtonPart)

    void OnSkillButtonInitialize() override;
    void OnSkillButtonUpdate() override;

    void OnClick() override; // explains how to cast the skill
    bool WantsDrag(Vector2 movement) const override;
    void OnDragStart() override;
    void OnDrag(Vector2 movement) override;
    void OnDragEnd() override;
    void OnDragLost() override { CancelDragging(); }
    void OnDisable() override { RemoveGizmo(); }

    // Ends the drag without casting. Ignores the finger until the next drag.
    void CancelDragging();

private:
    bool isRefused() const;
    bool isOverCancelArea() const;
    void Aim();
    void RemoveGizmo();

    static inline Vector3 boxSize; // the template's touch area; each button multiplies it by its caster's figureScale
    Ref<Button> button;
    Ref<BoxCollider> box;
    Ref<AbilityGizmo> abilityGizmo; // `nullptr` while the player doesn't drag
};

class UISkillButton : public Behaviour, public DragReceiver {
    CLASS(UISkillButton, Behaviour)
    FIELDS_OF(Super, casterIndicator, abilityIndicator, cooldownIndicator, autoCastIndicator, dragAgent, explanation)
    HANDLERS(Explain)

    static inline std::vector<UISkillButton*> list; // all enabled buttons, oldest first

    Ref<UISkillButtonCasterIndicator> casterIndicator;
    Ref<UISkillButtonAbilityIndicator> abilityIndicator;
    Ref<UISkillButtonCooldownIndicator> cooldownIndicator;
    Ref<UISkillButtonAutoCastIndicator> autoCastIndicator;
    Ref<UISkillButtonDragAgent> dragAgent;
    Ref<SceneObject> explanation; // covers the button while the skill can't be dragged; a tap on it calls Explain()

    Ref<Ability> ability; // `nullptr` after Dispose()

    // --- updated each frame
    bool casterIsLive = false;   // also false while the caster must attack a target that the skill can't be cast on
    float remainingCooltime = 0; // seconds
    float cooldownPercent = 0;   // 0 right after a cast, 1 when the cooldown is over
    bool casterIsAutoCaster = false;
    bool abilityIsCastable = false;
    SkillObstacle obstacle = SkillObstacle::None;

    // Adds a button for the ability to UISkillConsole. Returns `nullptr` if there is no console, if `ability` is
    // `nullptr`, or if it already has a button.
    static UISkillButton* Add(Ability* ability);
    static UISkillButton* Find(const Ability& ability);
    static void Remove(const Ability& ability);
    static void Clear(); // removes all buttons

    // Returns whether the unit can cast its skill now.
    static bool isCastable(const Unit& caster);

    void Initialize(Ability& ability);
    void Dispose();
    // Tells the player why the skill can't be cast now or, if it can, how to cast it.
    void Explain();
    // Only receives drags that dragAgent refuses, because the skill can't be cast now.
    void OnDragStart() override { Explain(); }
    void OnDrag(Vector2) override {}

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    void UpdateProperties();
    SkillObstacle FindObstacle() const;
    std::array<UISkillButtonPart*, 5> parts() const;
};
