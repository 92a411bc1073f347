/*
 * Keeps a faction's shared energy up to date and applies its current equipment deck after loading.
 * OnCreate() connects the energy methods to events: each update adds energy, entering a stage
 * resets it, and a new account level changes the base value of the restoration bonus.
 */
#include "units/unit_faction.h"

#include "account/account.h"
#include "common/battle_settings.h"
#include "common/clock.h"
#include "core/numeric.h"
#include "events/events.h"
#include "units/unit_extension.h"

DEFINE_CLASS(UnitFactionTable)

UnitFactionSnapshot::UnitFactionSnapshot(const UnitFactionReference& reference) : ModelSnapshot(reference), equip(3) {}

UnitFaction::UnitFaction(UnitFactionReference* reference, std::shared_ptr<UnitFactionSnapshot> snapshot)
    : UnitAttribute(reference, std::move(snapshot)), equip(*this), sharedEnergy(BattleSettings::i->energyStartDefault),
      sharedEnergyMax(BattleSettings::i->energyMaxDefault)
{}

void UnitFaction::OnCreate()
{
    Listen(Events::Update, {.confirm = Bind<&UnitFaction::UpdateSharedEnergy>(this)});
    Listen(Events::StageEnter, {.confirm = Bind<&UnitFaction::OnStageEnter>(this)});
    Listen(Events::AccountLevelUp, {.confirm = Bind<&UnitFaction::UpdateSharedEnergyBaseValue>(this)});
    // The bonus needs a base value before the first level-up is reported.
    UpdateSharedEnergyBaseValue();
    equip.Create();
    Trigger::Register(*this);
}

void UnitFaction::UpdateSharedEnergy()
{
    const float max = sharedEnergyMax.value();
    // If the maximum was lowered, the energy above it isn't taken away.
    if (sharedEnergyRestorationBonus.value() == 0 || sharedEnergy >= max || !CLOCK::i) return;
    // With a bonus of 2, a factor of 1.5 and 0.02 seconds since the last frame, this is 0.06.
    const float restored = sharedEnergyRestorationCalculatedValue() * CLOCK::i->deltaTime();
    sharedEnergy = NumericExtension::Clamp(sharedEnergy + restored, 0.0f, max);
}

void UnitFaction::OnStageEnter()
{
    // Factions other than the player's begin a stage at 0 and depend on restoration.
    sharedEnergy = name() == UnitFactionName::Player ? BattleSettings::i->energyStartDefault : 0;
}

void UnitFaction::UpdateSharedEnergyBaseValue()
{
    // Without an account, the rate is that of level 1.
    const int level = Account::i ? Account::i->accountLevel() : 1;
    sharedEnergyRestorationBonus.ForceSetBaseValue(UnitExtension::ToSharedEnergyRestorationBaseValue(level));
}

Coroutine UnitFactionTable::PostprocessInstanceList()
{
    for (UnitFaction* faction : instanceList) {
        if (const auto* deck = faction->equip.currentDeck()) deck->ApplyTo(*faction);
        // Spreads the work over several frames, one faction in each.
        co_await NextFrame();
    }
}
