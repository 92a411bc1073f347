/*
 * Enabling adds 1 to a shared count and disabling takes it back, so several pauses can overlap.
 */
#include "ui/widgets/battle_pause.h"

#include "common/clock.h"

DEFINE_CLASS(BattlePause)

void BattlePause::OnEnable()
{
    CLOCK::Count(&CLOCK::pausingScreenCount, 1);
}

void BattlePause::OnDisable()
{
    CLOCK::Count(&CLOCK::pausingScreenCount, -1);
}
