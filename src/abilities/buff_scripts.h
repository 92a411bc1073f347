// The buffs with code of their own: one class for each BuffScript.
#pragma once

#include "abilities/buff.h"

using ModifyStat = Buff;

// A buff that makes its target attack only the caster.
class Taunt : public Buff {
    using Buff::Buff;
    void OnInitialize() override;
    void OnExpire() override;
};

// A buff with a countdown above its target. The battle screens provide ShowTimer, which displays it.
class Sentence : public Buff {
public:
    using Buff::Buff;
    static inline void (*ShowTimer)(const Buff& sentence) = [](const Buff&) {};

private:
    void OnInitialize() override { ShowTimer(*this); }
};

// The base of buffs that move a unit. The unit can't act until the buff ends.
class Carried : public Buff {
protected:
    using Buff::Buff;
    static void Take(Unit* unit);
    static void Release(Unit* unit);
};

// A delayed jump: the caster can't act, and appears at `position` when the buff expires.
class Teleport : public Carried {
    using Carried::Carried;
    void OnInitialize() override;
    void OnExpire() override;
    void OnCancel() override;
};

// A buff that drags its target to the caster.
class Kidnap : public Carried {
    using Carried::Carried;
    void OnInitialize() override;
    void OnUpdate() override;
    void OnExpire() override;
    void OnCancel() override;
    bool isHolding() const;
    float distance = 0; // to the caster at the beginning, in metres
};

// The lifetime of a summoned unit, which retires when the buff expires.
class Summon : public Buff {
    using Buff::Buff;
    void OnExpire() override;
};

// A buff that revives the defeated units in the deck of the caster's faction.
class Revive : public Buff {
    using Buff::Buff;
    void OnInitialize() override;
};

// A buff that removes its target from the battlefield when it expires.
class SuicideExplosion : public Buff {
    using Buff::Buff;
    void OnExpire() override;
};
