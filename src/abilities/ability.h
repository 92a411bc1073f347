// The live ability of one unit. It copies the values that may change for this unit alone, and counts its cooltime. It
// is disposed with its unit; its projectiles still in flight then end without a hit.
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
    std::vector<UnitEffectReference*> passiveList; // passive effects that the ability grants
    AbilityBuffData buff;
    AbilityProjectileData projectile;
    bool isAimed = false;      // the player is aiming it: auto-cast skips it and reserves its cost
    float currentCooltime = 0; // seconds, counting up to requiredCooltime(); hits and kills add to it

    // --- read from the definition
    const IconData& icon() const { return reference->icon; }
    float costRequired() const { return static_cast<float>(reference->costRequired); }
    float costConsumed() const { return static_cast<float>(reference->costConsumed); }
    CostConsumeState costConsumeState() const { return reference->costConsumeState; }
    AbilityGizmoName gizmo() const { return reference->gizmo; }
    int repeatCount() const { return reference->repeatCount; }
    bool castingFxOnStart() const { return reference->castingFxOnStart; }
    bool castingFxOnHit() const { return reference->castingFxOnHit; }
    bool castableOnHardTarget() const { return reference->castableOnHardTarget; }
    const AbilityFxData& fx() const;                 // if its row is missing, logs an error and returns empty data
    AbilitySummonReference* summonReference() const; // `nullptr` if it summons nothing
    AbilityDisplayData display() const { return {main, splash, buff, projectile, reference->summonModel}; }
    std::string GetTitle() const { return display().Tokenize(reference->translation.title); }
    std::string GetDescription() const { return display().Tokenize(reference->translation.description); }

    // Returns whether the caster could cast it now: enough energy, cooltime over, room for its summons, and the caster
    // not blind (for its normal attack) or silenced (for anything else).
    bool isReady() const;
    float requiredCooltime() const;
    void Reset() { currentCooltime = 0; }
    // Replaces the definition, and with it the passive effects that the ability grants. Values changed for this unit
    // are lost; the cooltime continues.
    void Reset(AbilityReference& definition);
    void ResetCooltime() { currentCooltime = 0; }
    void ReduceCooltime(float seconds) { currentCooltime += seconds; }
    void UpdateCooltime(); // called once per frame of the battle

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
