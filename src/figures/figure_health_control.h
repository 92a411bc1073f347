// The health of a unit in battle. A unit without health fades and retires.
#pragma once

#include "figures/figure_sub_class.h"
#include "units/unit_stats.h"

class FigureHealthControl : public FigureSubClass {
public:
    explicit FigureHealthControl(Unit& unit);

    float max = 0;     // buffs change it, and the share that is left stays
    float current = 0; // damage and heals write it before they report "UnitDamage"
    float percent() const { return current / max; }

    void Activate() override;

private:
    void FollowBuffs(UnitStat changed);
    bool IsSelfDamaged() const;
    void CheckVital();
};
