// A skill of one of the player's units, to be dragged onto the field. Each frame the button works out how the skill
// stands, and then its five parts show it: the caster's icon, the skill's icon with the sign that it can be cast, the
// cooltime, the sign of a caster that casts by itself, and the part that is dragged.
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

// Why a skill can't begin, the reason that weighs most. Players read it as "Battle_Skill_…".
ENUM(SkillObstacle, None, Fallen, Taunted, Silenced, Held, Cooling, Unpaid, Busy)

class UISkillButtonPart : public Behaviour {
    CLASS(UISkillButtonPart, Behaviour)

    Ref<UISkillButton> skillButton;

    virtual void OnSkillButtonInitialize() {} // the skill is known
    virtual void OnSkillButtonUpdate() {}     // once then, and in every frame
};

class UISkillButtonCasterIndicator : public UISkillButtonPart {
    CLASS(UISkillButtonCasterIndicator, UISkillButtonPart)
    FIELDS_OF(Super, casterIndicator, casterIcon, obstacleSign)

    Ref<SceneObject> casterIndicator;
    Ref<Sprite> casterIcon;
    Ref<Sprite> obstacleSign; // of whoever has fallen or isn't free to cast

    void OnSkillButtonInitialize() override;
    void OnSkillButtonUpdate() override;
};

class UISkillButtonAbilityIndicator : public UISkillButtonPart {
    CLASS(UISkillButtonAbilityIndicator, UISkillButtonPart)
    FIELDS_OF(Super, abilityIndicator, abilityIcon, costLabel, unpaidSign)

    Ref<SceneObject> abilityIndicator; // shown while the skill can be cast
    Ref<Sprite> abilityIcon;
    Ref<Label> costLabel;
    Ref<SceneObject> unpaidSign; // shown while the energy doesn't reach

    void OnSkillButtonInitialize() override;
    void OnSkillButtonUpdate() override;
};

// A second icon of the caster that fills as the cooltime runs, with the seconds left.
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

// What a finger drags. A drag makes the skill's aiming indicator and moves it over the ground; letting go
// casts, unless it happens in the cancel area or the aim is no good.
class UISkillButtonDragAgent : public UISkillButtonPart, public DragReceiver {
    CLASS(UISkillButtonDragAgent, UISkillButtonPart)

    void OnSkillButtonInitialize() override;
    void OnSkillButtonUpdate() override;

    void OnClick() override; // a tap casts nothing, but says what does
    bool WantsDrag(Vector2 movement) const override;
    void OnDragStart() override;
    void OnDrag(Vector2 movement) override;
    void OnDragEnd() override;
    void OnDragLost() override { CancelDragging(); }
    void OnDisable() override { RemoveGizmo(); }

    // Leaves all as it was; what the finger does from here on means nothing any more.
    void CancelDragging();

private:
    bool isRefused() const;
    bool isOverCancelArea() const;
    void Aim();
    void RemoveGizmo();

    static inline Vector3 boxSize; // of the first button's box; a larger caster has a larger one
    Ref<Button> button;
    Ref<BoxCollider> box;
    Ref<AbilityGizmo> abilityGizmo; // of the drag in progress
};

class UISkillButton : public Behaviour, public DragReceiver {
    CLASS(UISkillButton, Behaviour)
    FIELDS_OF(Super, casterIndicator, abilityIndicator, cooldownIndicator, autoCastIndicator, dragAgent, explanation)
    HANDLERS(Explain)

    static inline std::vector<UISkillButton*> list; // those that are enabled

    Ref<UISkillButtonCasterIndicator> casterIndicator;
    Ref<UISkillButtonAbilityIndicator> abilityIndicator;
    Ref<UISkillButtonCooldownIndicator> cooldownIndicator;
    Ref<UISkillButtonAutoCastIndicator> autoCastIndicator;
    Ref<UISkillButtonDragAgent> dragAgent;
    Ref<SceneObject> explanation; // takes the taps while there is nothing to drag

    Ref<Ability> ability; // none once disposed

    // --- worked out each frame
    bool casterIsLive = false;   // and not held by a target that the skill may not be cast on
    float remainingCooltime = 0; // seconds
    float cooldownPercent = 0;   // 0..1
    bool casterIsAutoCaster = false;
    bool abilityIsCastable = false;
    SkillObstacle obstacle = SkillObstacle::None;

    // A new button in the console; none without an ability or a console, or when the ability has one already.
    static UISkillButton* Add(Ability* ability);
    static UISkillButton* Find(const Ability& ability);
    static void Remove(const Ability& ability);
    static void Clear(); // all of them

    // Whether the unit can begin its skill now, and isn't held by a target that the skill may not be cast on.
    static bool isCastable(const Unit& caster);

    void Initialize(Ability& ability);
    void Dispose();
    // Tells the player why the skill doesn't go now, or how it does.
    void Explain();
    // There is nothing to drag: it would else be the drag agent's.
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
