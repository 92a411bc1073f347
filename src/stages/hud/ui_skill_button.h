// A skill of one of the player's units, to be dragged onto the field. The button derives its state each frame
// and tells its five parts what changed: the caster's icon, the skill's icon with the sign that it can be cast,
// the cooltime, the sign of a caster that casts by itself, and the part that is dragged.
#pragma once

#include "platform/box_collider.h"
#include "platform/touch.h"
#include "platform/widgets/button.h"
#include "platform/widgets/label.h"
#include "platform/widgets/sprite.h"

#include <array>
#include <string>
#include <vector>

class Ability;
class AbilityGizmo;
class UISkillButton;
class UISkillButtonDragAgent;
class Unit;

class IUISkillButtonDragStateListener {
public:
    virtual ~IUISkillButtonDragStateListener() = default;
    virtual void OnSkillButtonDragConfirm() {}
    virtual void OnSkillButtonDragCancel() {}
};

class IUISkillButtonComponent : public IUISkillButtonDragStateListener {
public:
    virtual void OnCasterActivate() {}
    virtual void OnCasterDeactivate() {}
    virtual void OnCasterGetLive() {}
    virtual void OnCasterGetNotLive() {}
    virtual void OnCasterGetAutoCaster() {}
    virtual void OnCasterGetNotAutoCaster() {}
    virtual void OnAbilityGetCastable() {}
    virtual void OnAbilityGetNotCastable() {}
};

// A part of the button.
class IUISkillButtonComponentChildren : public IUISkillButtonComponent {
public:
    Ref<UISkillButton> skillButton;

    virtual void OnSkillButtonInitialize(UISkillButton& button);
    virtual void ResetAppearance() {}
    virtual void OnSkillButtonLateUpdate() {}
    virtual void OnSkillButtonDispose() {}
};

class UISkillButtonCasterIndicator : public Behaviour, public IUISkillButtonComponentChildren {
    CLASS(UISkillButtonCasterIndicator, Behaviour)
    FIELDS_OF(Super, casterIndicator, casterIcon)

    Ref<SceneObject> casterIndicator;
    Ref<Sprite> casterIcon;

    void ResetAppearance() override;
};

class UISkillButtonAbilityIndicator : public Behaviour, public IUISkillButtonComponentChildren {
    CLASS(UISkillButtonAbilityIndicator, Behaviour)
    FIELDS_OF(Super, abilityIndicator, abilityIcon, costLabel)

    Ref<SceneObject> abilityIndicator; // shown while the skill can be cast
    Ref<Sprite> abilityIcon;
    Ref<Label> costLabel;

    void ResetAppearance() override;
    void OnSkillButtonLateUpdate() override;
    void OnAbilityGetCastable() override { OnSkillButtonLateUpdate(); }
    void OnAbilityGetNotCastable() override { OnSkillButtonLateUpdate(); }
};

// A second icon of the caster that fills as the cooltime runs, with the seconds left.
class UISkillButtonCooldownIndicator : public Behaviour, public IUISkillButtonComponentChildren {
    CLASS(UISkillButtonCooldownIndicator, Behaviour)
    FIELDS_OF(Super, cooltimePercentIndicator, remainingCooltimeIndicator)

    Ref<Sprite> cooltimePercentIndicator;
    Ref<Label> remainingCooltimeIndicator;

    void ResetAppearance() override;
    void OnSkillButtonLateUpdate() override;
};

class UISkillButtonAutoCastIndicator : public Behaviour, public IUISkillButtonComponentChildren {
    CLASS(UISkillButtonAutoCastIndicator, Behaviour)
    FIELDS_OF(Super, autoCastIndicator)

    Ref<SceneObject> autoCastIndicator;

    void ResetAppearance() override;
    void OnCasterGetAutoCaster() override { ResetAppearance(); }
    void OnCasterGetNotAutoCaster() override { ResetAppearance(); }
};

// What the finger drags. A drag makes the skill's aiming indicator and moves it over the ground; letting go
// casts, unless it happens in the cancel area or the aim is no good.
class UISkillButtonDragAgent : public Behaviour, public DragReceiver, public IUISkillButtonComponentChildren {
    CLASS(UISkillButtonDragAgent, Behaviour)

    static inline Ref<UISkillButtonDragAgent> current; // the one whose drag began last

    void OnSkillButtonInitialize(UISkillButton& button) override;
    void ResetAppearance() override;
    void OnSkillButtonLateUpdate() override;
    void OnCasterGetNotLive() override;
    void OnSkillButtonDragConfirm() override;
    void OnSkillButtonDragCancel() override;

    // Ends the drag in progress as if the finger had been lifted.
    void CancelDragging();

    bool WantsDrag(Vector2 movement) const override;
    void OnDragStart() override;
    void OnDrag(Vector2 movement) override;
    void OnDragEnd() override;

private:
    bool isRefused() const;
    bool isAimed() const;
    bool isOverCancelArea() const;
    void AimAtGround();
    void Decide();

    static inline Vector3 boxSize; // of the first button's box; a larger caster has a larger one
    Ref<Button> button;
    Ref<BoxCollider> box;
    Ref<AbilityGizmo> abilityGizmo; // of the drag in progress
};

class UISkillButton : public Behaviour, public IUISkillButtonComponent {
    CLASS(UISkillButton, Behaviour)
    FIELDS_OF(Super, casterIndicator, abilityIndicator, cooldownIndicator, autoCastIndicator, dragAgent)

    static inline std::vector<UISkillButton*> list; // those that are enabled

    Ref<UISkillButtonCasterIndicator> casterIndicator;
    Ref<UISkillButtonAbilityIndicator> abilityIndicator;
    Ref<UISkillButtonCooldownIndicator> cooldownIndicator;
    Ref<UISkillButtonAutoCastIndicator> autoCastIndicator;
    Ref<UISkillButtonDragAgent> dragAgent;

    Ref<Ability> ability; // none once disposed
    std::string casterIconAtlas, casterIconSpriteName, abilityIconAtlas, abilityIconSpriteName;

    // --- derived each frame
    bool casterIsLive = false; // and not held by a target that the skill may not be cast on
    float requiredCooltime = 0, currentCooltime = 0, remainingCooltime = 0; // seconds
    float cooldownPercent = 0;                                              // 0..1
    bool casterIsAutoCaster = false;
    bool abilityIsCastable = false;

    // A new button in the console; none without an ability or a console.
    static UISkillButton* Add(Ability* ability);
    static void Remove(const Ability& ability, bool dispose);
    static void Clear();

    // Whether the unit's figure can begin its skill now.
    static bool isCastable(const Unit& caster);

    void Initialize(Ability& ability);
    void Dispose();
    // Tells the parts of each change, or with `forceUpdate` how everything stands.
    void UpdateProperties(bool forceUpdate);

    void OnCasterActivate() override;
    void OnCasterDeactivate() override;
    void OnCasterGetLive() override;
    void OnCasterGetNotLive() override;
    void OnCasterGetAutoCaster() override;
    void OnCasterGetNotAutoCaster() override;
    void OnAbilityGetCastable() override;
    void OnAbilityGetNotCastable() override;
    void OnSkillButtonDragConfirm() override;
    void OnSkillButtonDragCancel() override;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

private:
    using Part = IUISkillButtonComponentChildren;
    void Tell(void (IUISkillButtonComponent::*event)());
    void TellParts(void (Part::*event)());
    void Set(bool UISkillButton::*flag, bool value, bool force, void (IUISkillButtonComponent::*whenTrue)(),
             void (IUISkillButtonComponent::*whenFalse)());
    std::array<Part*, 5> children() const; // in the order in which they hear of everything
};
