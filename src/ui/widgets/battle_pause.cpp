#include "ui/widgets/battle_pause.h"

#include "common/clock.h"

DEFINE_CLASS(BattlePause)

static void Count(int change)
{
    if (CLOCK::i) CLOCK::i->pausingScreenCount.SetValue(CLOCK::i->pausingScreenCount.value() + change);
}

void BattlePause::OnEnable()
{
    Count(1);
}

void BattlePause::OnDisable()
{
    Count(-1);
}
