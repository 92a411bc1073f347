// The buffs that do more than change values.
#pragma once

#include "abilities/buff.h"

using ModifyStat = Buff;

// Its target attacks the caster and nobody else.
class Taunt : public Buff {
    using Buff::Buff;
    void OnInitialize() override;
    void OnExpire() override;
};

// Its seconds are counted over its target: the battle's screens show them.
class Sentence : public Buff {
public:
    using Buff::Buff;
    static inline void (*ShowTimer)(const Buff& sentence) = [](const Buff&) {};

private:
    void OnInitialize() override { ShowTimer(*this); }
};

// A unit that a buff moves by itself, from its beginning to its end.
class Carried : public Buff {
protected:
    using Buff::Buff;
    static void Take(Unit* unit);
    static void Release(Unit* unit);
};

// The caster vanishes, and stands at the point when it ends.
class Teleport : public Carried {
    using Carried::Carried;
    void OnInitialize() override;
    void OnExpire() override;
    void OnCancel() override;
};

// Its target is dragged to the caster.
class Kidnap : public Carried {
    using Carried::Carried;
    void OnInitialize() override;
    void OnUpdate() override;
    void OnExpire() override;
    void OnCancel() override;
    bool isHolding() const;
    float distance = 0; // at the beginning
};

// The time that a summoned unit stays.
class Summon : public Buff {
    using Buff::Buff;
    void OnExpire() override;
};

// Brings back the fallen of its caster's side.
class Revive : public Buff {
    using Buff::Buff;
    void OnInitialize() override;
};

class SuicideExplosion : public Buff {
    using Buff::Buff;
    void OnExpire() override;
};
