// The health of a unit in battle. Listens to "UnitDamage" and lets the unit retire when no health is left.
#pragma once

#include "figures/figure_sub_class.h"
#include "units/unit_stats.h"

class FigureHealthControl : public FigureSubClass {
public:
    explicit FigureHealthControl(Unit& unit);

    float max = 0;     // when a buff changes it, `current` changes in proportion
    float current = 0; // after lowering it, report "UnitDamage"
    float percent() const { return current / max; }

    void Activate() override;

private:
    void FollowBuffs(UnitStat changed);
    bool IsSelfDamaged() const;
    void CheckVital();
};
