// An ability in the hands of one unit. It has copies of all that its definition says, so that the unit may change
// them, and counts its cooltime. It goes with its unit; what is still in flight ends then.
#pragma once

#include "abilities/ability_reference.h"
#include "abilities/ability_snapshot.h"
#include "data/instance.h"
#include "units/unit_effect.h"

struct AbilityFxData;
class AbilitySummonReference;
class AbilityTable;
class Unit;

class Ability : public DisposableInstance<AbilitySnapshot, AbilityReference, AbilityTable> {
public:
    using DisposableInstance::DisposableInstance;

    Ref<Unit> caster;
    AbilityType type = AbilityType::None;
    AbilityMotionData motion;
    AbilityTargetData main, splash;
    ContextualValueBooster boost;
    ConditionalValueBooster critical, penetration;
    Regeneration drain;
    AbilityStackData stack;
    std::vector<UnitEffectReference*> passiveList; // what its unit has for it
    AbilityBuffData buff;
    AbilityProjectileData projectile;
    bool isAimed = false;      // it is in the player's hand: nobody else casts it, or takes its price
    float currentCooltime = 0; // seconds since the last cast, or more where hits have shortened it

    // --- as its definition says
    const IconData& icon() const { return reference->icon; }
    float costRequired() const { return static_cast<float>(reference->costRequired); }
    float costConsumed() const { return static_cast<float>(reference->costConsumed); }
    CostConsumeState costConsumeState() const { return reference->costConsumeState; }
    AbilityGizmoName gizmo() const { return reference->gizmo; }
    int repeatCount() const { return reference->repeatCount; }
    bool castingFxOnStart() const { return reference->castingFxOnStart; }
    bool castingFxOnHit() const { return reference->castingFxOnHit; }
    bool castableOnHardTarget() const { return reference->castableOnHardTarget; }
    const AbilityFxData& fx() const;                 // empty, with a line in the log, without a row
    AbilitySummonReference* summonReference() const; // none for who summons nobody
    AbilityDisplayData display() const { return {main, splash, buff, projectile, reference->summonModel}; }
    std::string GetTitle() const { return display().Tokenize(reference->translation.title); }
    std::string GetDescription() const { return display().Tokenize(reference->translation.description); }

    // Whether it can be cast now: energy, cooltime, and a caster who sees and speaks.
    bool isReady() const;
    float requiredCooltime() const;
    void Reset() { currentCooltime = 0; }
    // Makes it what another definition says, with the passive effects of that one. What its unit has changed of it is
    // gone; the cooltime goes on.
    void Reset(AbilityReference& definition);
    void ResetCooltime() { currentCooltime = 0; }
    void ReduceCooltime(float seconds) { currentCooltime += seconds; }
    void UpdateCooltime(); // each frame of the battle

    bool isAttack() const { return type == AbilityType::Attack || type == AbilityType::AttackSpecial; }
    bool isSkill() const { return type == AbilityType::Skill || type == AbilityType::SkillSpecial; }

    void OnCreate() override;
    void OnDispose() override {}
    bool isWritable() const override { return false; }
};

struct AbilityUtility {
    static void UpdateCooltime(const std::vector<Ref<Ability>>& list)
    {
        for (const Ref<Ability>& ability : list)
            if (ability) ability->UpdateCooltime();
    }
};
