// What an ability leaves on a unit for a while: another value, a condition, hurt or healing at each tick, a push,
// or one of the scripts. Buffs are advanced by the battle's clock, and go with the battle.
//
//   Buff::Add(target, ability, muzzle, point, "Burning");
#pragma once

#include "abilities/buff_table.h"
#include "core/unit_enums.h"
#include "platform/geometry.h"

#include <concepts>
#include <functional>
#include <memory>
#include <vector>

class Ability;
class SceneObject;
class Unit;

class Buff : public ConsumableInstance<BuffReference, BuffTable> {
public:
    // Puts the buff on the target, or begins it anew where its category says so. For as long as its row says,
    // unless told otherwise.
    static void Add(Unit& target, Ability& ability, const SceneObject* muzzle, Vector3 position,
                    const std::string& buffModel, float duration = 0);
    static void Add(Unit& target, Ability& ability, const SceneObject* muzzle, Vector3 position,
                    const std::vector<std::string>& buffs);
    // On each of several: one buff, or a list.
    static void Add(const std::vector<Unit*>& targets, Ability& ability, const SceneObject* muzzle, Vector3 position,
                    const auto& buffs)
    {
        for (Unit* target : targets) Add(*target, ability, muzzle, position, buffs);
    }

    static const std::vector<Ref<Buff>>& list() { return active; } // as they began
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
    // One frame of every buff, or of those that meet the condition as it begins.
    static void UpdateAll() { UpdateAll(nullptr); }
    static void UpdateAll(const std::function<bool(const Buff&)>& condition);
    // Ends all without a last effect, when the battle is over.
    static void Clear();
    // The first helpful or harmful one (a nuff) of at most this level on units in this relation to the side.
    static Buff* FindUnitRetargetable(UnitFactionName faction, UnitRelationName relation, int level,
                                      bool isNuff = false);

    // For skills to come. The caster's side takes what helps its enemies and passes on what harms itself, or ends it.
    static void StealBuff(const Ability& ability, int level, int count);
    static void TossNuff(const Ability& ability, int level, int count);
    static void RemoveBuff(const Ability& ability, int level, int count);
    static void RemoveNuff(const Ability& ability, int level, int count);

    Buff(BuffReference* reference, Ability& ability, const SceneObject* muzzle, Vector3 position, float duration);

    const std::string SID; // alike for all of one caster, ability and model
    const Ref<Ability> ability;
    const Ref<Unit> caster;
    const Ref<const SceneObject> muzzle;
    Vector3 position;
    Ref<Unit> target; // none once it has ended
    float duration, durationBoost = 1;
    float delta = 0, tickDelta = 0, forceDelta = 0; // seconds gone

    const std::string& model() const { return reference->model; }
    float remainTime() const { return duration * durationBoost - delta; }
    std::string GetTimerText() const; // begun seconds count whole

    void Initialize(Unit& newTarget);
    void Update();
    void Expire(); // with its last effect
    void Cancel(); // without
    void ResetDuration() { delta = 0; }
    void Transfer(Unit& newTarget);
    void OnDispose() override;

protected:
    // --- what the scripts fill in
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
