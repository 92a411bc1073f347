// A temporary effect that an ability puts on a unit: a changed value, a condition, damage or healing, a push, or one of
// the effects in buff_scripts.h. Buffs run on the battle's clock and end with the battle.
//
//   Buff::Add(target, ability, muzzle, point, "Burn");
#pragma once

#include "abilities/buff_table.h"
#include "core/unit_enums.h"
#include "engine/geometry.h"

#include <concepts>
#include <functional>
#include <memory>
#include <vector>

class Ability;
class SceneObject;
class Unit;

class Buff : public ConsumableInstance<BuffReference, BuffTable> {
public:
    // Adds the buff to the target. If the target already has it, the buff's category decides what happens (BuffMethod).
    // `duration` is in seconds; 0 takes the definition's.
    static void Add(Unit& target, Ability& ability, const SceneObject* muzzle, Vector3 position,
                    const std::string& buffModel, float duration = 0);
    static void Add(Unit& target, Ability& ability, const SceneObject* muzzle, Vector3 position,
                    const std::vector<std::string>& buffs);
    // Adds one buff, or a list of buffs, to each target.
    static void Add(const std::vector<Unit*>& targets, Ability& ability, const SceneObject* muzzle, Vector3 position,
                    const auto& buffs)
    {
        for (Unit* target : targets) Add(*target, ability, muzzle, position, buffs);
    }

    static const std::vector<Ref<Buff>>& list() { return active; } // active buffs, oldest first
    static bool Contains(const Buff& buff);
    static bool Exists(const std::predicate<const Buff&> auto& condition) { return Find(condition); }
    static Buff* Find(const std::predicate<const Buff&> auto& condition)
    {
        for (const Ref<Buff>& buff : active)
            if (buff && condition(*buff)) return buff;
        return nullptr;
    }
    static std::vector<Buff*> FindAll(const std::predicate<const Buff&> auto& condition)
    {
        std::vector<Buff*> found;
        for (const Ref<Buff>& buff : active)
            if (buff && condition(*buff)) found.push_back(buff);
        return found;
    }
    static void ExpireAll(const std::predicate<const Buff&> auto& condition)
    {
        for (const Ref<Buff>& buff : ToRefs(FindAll(condition)))
            if (buff) buff->Expire();
    }
    // Updates all buffs by one frame, or only those that match `condition` at the start of the call.
    static void UpdateAll() { UpdateAll(nullptr); }
    static void UpdateAll(const std::function<bool(const Buff&)>& condition);
    // Cancels all buffs, when the battle is over.
    static void Clear();
    // Returns the oldest buff of at most this level on a unit with this relation to `faction`. `isNuff` selects harmful
    // buffs instead of helpful ones.
    static Buff* FindUnitRetargetable(UnitFactionName faction, UnitRelationName relation, int level,
                                      bool isNuff = false);

    // No skill uses these four yet. StealBuff moves helpful buffs from enemies to the caster's faction. TossNuff moves
    // harmful buffs from the caster's faction to enemies. RemoveBuff and RemoveNuff end such buffs instead.
    static void StealBuff(const Ability& ability, int level, int count);
    static void TossNuff(const Ability& ability, int level, int count);
    static void RemoveBuff(const Ability& ability, int level, int count);
    static void RemoveNuff(const Ability& ability, int level, int count);

    Buff(BuffReference* reference, Ability& ability, const SceneObject* muzzle, Vector3 position, float duration);

    const std::string SID; // not unique: the same for all buffs of one caster, ability and model
    const Ref<Ability> ability;
    const Ref<Unit> caster;
    const Ref<const SceneObject> muzzle;
    Vector3 position;
    Ref<Unit> target; // `nullptr` once the buff has ended
    float duration, durationBoost = 1;
    float delta = 0, tickDelta = 0, forceDelta = 0; // elapsed seconds: in total, since the last tick, of the push

    const std::string& model() const { return reference->model; }
    float remainTime() const { return duration * durationBoost - delta; }
    std::string GetTimerText() const; // remaining seconds, rounded up

    void Initialize(Unit& newTarget);
    void Update();
    void Expire(); // ends the buff with its last damage, particles and OnExpire
    void Cancel(); // ends the buff, but skips the last damage, particles and OnExpire
    void ResetDuration() { delta = 0; }
    void Transfer(Unit& newTarget);
    void OnDispose() override;

protected:
    // --- hooks for the scripts
    virtual void OnInitialize() {}
    virtual void OnUpdate() {}
    virtual void OnTick() {}
    virtual void OnExpire() {}
    virtual void OnCancel() {}

private:
    static std::vector<Ref<Buff>> ToRefs(const std::vector<Buff*>& buffs) { return {buffs.begin(), buffs.end()}; }
    static void Create(BuffReference& reference, Unit& target, Ability& ability, const SceneObject* muzzle,
                       Vector3 position, float duration);
    void AddDamage();
    void AddForce();
    void Leave();
    void ShowOnTarget(FXAttachment FXSequence::*moment) const;

    static inline std::vector<Ref<Buff>> active, ended;
    std::shared_ptr<ValueModifier> buffModifier, buffFlag;
};
