/*
 * Taunts, carries, retires and revives units through the hooks that a buff calls when it starts,
 * on each update and when it ends. A carrying buff takes hold of its unit in OnInitialize, moves
 * it, and lets go in OnCancel. Units can die or vanish while a buff runs, so the hooks test their
 * references again before use. Revival is handed to a coroutine on the stage, which doesn't depend
 * on the buff that started it.
 */
#include "abilities/buff_scripts.h"

#include "abilities/ability.h"
#include "common/clock.h"
#include "figures/attachment_control.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "figures/pathway.h"
#include "stages/battle_area.h"
#include "stages/deck.h"
#include "stages/phase.h"
#include "stages/stage.h"
#include "units/unit.h"
#include "units/unit_extension.h"

#include <optional>

static void SetState(Unit* unit, FigureStateID state)
{
    // Does nothing if the unit, its figure or the figure's AI is gone.
    if (unit && unit->figure && unit->figure->AI) unit->figure->AI->SetFigureStateID(state);
}

// --- taunt

void Taunt::OnInitialize()
{
    target->target->SetTaunted(caster);
}

void Taunt::OnExpire()
{
    // The caster is passed again so that the taunt of this caster is the one that ends.
    if (target) target->target->ExpireTaunt(caster);
}

// --- teleport and kidnap

void Carried::Take(Unit* unit)
{
    SetState(unit, FigureStateID::Cinematic);
}

// Called from OnCancel, which runs however the buff ends, so that no unit stays in the Cinematic state.
void Carried::Release(Unit* unit)
{
    // A defeated unit may already have lost its figure, so only live units get past this test.
    if (unit && unit->isLive()) unit->figure->AI->EndCinematic();
}

void Teleport::OnInitialize()
{
    Take(caster);
    // Corrected once, at the start: OnExpire uses the stored point as it is.
    position = UnitExtension::ClosestPointInBattleGround(position);
}

void Teleport::OnExpire()
{
    // The jump belongs to expiry alone. A cancelled teleport frees the caster where it stands.
    if (caster && caster->figure) caster->figure->object().SetWorldPosition(position);
}

void Teleport::OnCancel()
{
    Release(caster);
}

bool Kidnap::isHolding() const
{
    return target && caster && target->isLive() && caster->isLive();
}

void Kidnap::OnInitialize()
{
    if (!isHolding()) return;
    Take(target);
    // Measured once, so that the pull has a constant speed: 6 metres in 2 seconds is 3 metres per
    // second, or 0.3 metres in a frame of 0.1 seconds.
    distance = (target->position() - caster->position()).Length();
}

void Kidnap::OnUpdate()
{
    // The test of the duration also prevents a division by zero below.
    if (!isHolding() || duration <= 0) return;
    target->figure->object().SetWorldPosition(
        MoveTowards(target->position(), caster->position(), distance / duration * CLOCK::i->deltaTime()));
}

void Kidnap::OnExpire()
{
    // Closes the gap that is left if the caster moved away during the pull.
    if (isHolding()) target->figure->object().SetWorldPosition(caster->position());
}

void Kidnap::OnCancel()
{
    // Doesn't ask isHolding: the target must be freed even if the caster has died.
    Release(target);
}

// --- summon and suicide explosion

static void ShowExpiry(const Unit& unit)
{
    if (unit.figure) FXControl::ApplyFX(*unit.figure->attachmentControl, unit.fx().expire);
}

void Summon::OnExpire()
{
    if (!target || target->isDisposed()) return;
    ShowExpiry(*target);
    target->ReportFade();
    // Tests the target again, because code that runs during the report may clear the reference.
    if (target && target->isLive()) SetState(target, FigureStateID::Retire);
}

void SuicideExplosion::OnExpire()
{
    if (!target) return;
    ShowExpiry(*target);
    // Set before the report, so that code reacting to the fade can already see it.
    target->isConsumed = true;
    target->ReportFade();
    if (target && target->isLive()) target->Deactivate();
}

// --- revival

struct Destination {
    Vector3 position;
    MinionDestinationType type;
};

// Returns where the unit comes back: at its post, or near the caster. `nullopt` if it can't come back in this stage.
static std::optional<Destination> FindDestination(const Unit& unit, const Unit& caster, const Stage& stage)
{
    using enum MinionDestinationType;
    const StageMode mode = stage.mode();
    const UnitFactionName side = caster.attribute.faction();
    const auto post = [&](int phase) -> std::optional<Destination> {
        // A unit without a deck has slot -1.
        const int slot = unit.currentDeck ? unit.currentDeck->slot.IndexOf(unit) : -1;
        const SceneObject* pivot =
            Pathway::i ? Pathway::i->GetUnitPivot(phase, unit.attribute.faction(), unit.attribute.category(), slot)
                       : nullptr;
        if (!pivot) return std::nullopt;
        return Destination{pivot->WorldPosition(), DefaultPivot};
    };
    if (side != UnitFactionName::Player && side != UnitFactionName::Bot) return std::nullopt;
    if (mode == StageMode::Arena) return Destination{caster.position(), SummonPosition};
    if (mode != StageMode::Defence && mode != StageMode::Siege) return std::nullopt;
    // Defenders return to their posts; attackers reappear next to the caster.
    const auto defender = mode == StageMode::Defence ? UnitFactionName::Player : UnitFactionName::Bot;
    // Defence takes its posts from phase 0, Siege from the current phase. In phase 2 of a siege, a
    // Bot caster gets the post of phase 2, while a Player caster goes on to the random point
    // below.
    if (side == defender) return post(mode == StageMode::Defence ? 0 : stage.phaseIndex());
    return Destination{BATTLEAREA::RandomPoint(caster.position(), 1), ParentDestination};
}

// Takes Refs by value, because the coroutine goes on after its caller has returned and any of the
// three may disappear while it waits.
static Coroutine ReviveRoutine(Ref<Unit> unit, Ref<Unit> caster, Ref<Stage> stage)
{
    // Wait until the figure of a unit that was just defeated has disappeared.
    while (unit && unit->figure) {
        // The unit is already back, so a second revival must not start.
        if (unit->isLive()) co_return;
        co_await NextFrame();
    }
    if (!unit || unit->isDisposed() || !caster) co_return;
    const auto destination = FindDestination(*unit, *caster, *stage);
    if (!destination) co_return;
    co_await unit->SummonInitialize(*caster, destination->position, destination->type);
    // The wait above may outlast the battle: a unit is only activated in the stage where its
    // revival began.
    if (unit && !unit->isDisposed() && stage && stage == Stage::current()) unit->Activate();
}

void Revive::OnInitialize()
{
    Stage* stage = Stage::current();
    if (target->phaseIndex < 0 || !caster || !stage) return;
    const bool isPlayer = caster->attribute.faction() == UnitFactionName::Player;
    // The player's deck is looked up under phase 0, the Bot's under the phase of the target.
    const Deck* deck = stage->CombatantDeck(isPlayer ? 0 : target->phaseIndex,
                                            isPlayer ? UnitFactionName::Player : UnitFactionName::Bot);
    if (!deck) return;
    // Each defeated unit gets its own routine, so one whose figure is slow to disappear doesn't
    // hold up the others.
    for (Unit* unit : deck->slot.units())
        if (!unit->isLive()) stage->StartCoroutine(ReviveRoutine(unit, caster, stage));
}
