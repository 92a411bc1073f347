// The part of Unit that deals with battles: how a unit gets its body, enters the battlefield and leaves it.
#include "abilities/ability.h"
#include "common/translation.h"
#include "core/collections.h"
#include "core/job.h"
#include "data/resource_cache.h"
#include "events/events.h"
#include "figures/figure.h"
#include "figures/figure_target_control.h"
#include "figures/pathway.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "ui/ui_notice.h"
#include "units/conditions.h"
#include "units/unit.h"
#include "units/unit_attributes.h"

#include <algorithm>
#include <stdexcept>

namespace {
// Loads the body's template and clones it for the unit. Creates no body if the unit is disposed while the template
// loads, or if another call has already created one.
Coroutine GiveBody(Ref<Unit> unit, Vector3 position, Quaternion rotation)
{
    if (unit->figure) co_return;
    auto request = ResourceCache::RequestWorld<SceneObject>({"Units", unit->prefab().model});
    while (request.MoveNext())
        if (!request.Current()) co_await NextFrame();
    // Repeats the checks after the wait, because the unit may have been disposed of or given a
    // body by another call meanwhile. Without them, a second body would replace the first in
    // `figure`. A template that failed to load also ends here.
    if (!unit || unit->isDisposed() || unit->figure || !request.Current()) co_return;

    SceneObject& body = Clone(*request.Current());
    body.SetWorldPosition(position);
    body.SetWorldRotation(rotation);
    unit->figure = body.Get<Figure>();
    unit->isConsumed = unit->isCounted = false;
    // `figure` is already set and initialized when onInitialize is raised, so its listeners can
    // use the body.
    unit->figure->Initialize(*unit);
    unit->onInitialize.Raise();
    const UnitAbilityData& abilities = unit->ability;
    for (const Ref<Ability>& ability :
         {abilities.attack, abilities.skill, abilities.attackSpecial, abilities.skillSpecial})
        if (ability) ability->ResetCooltime();
}
}

Coroutine Unit::Initialize(Deck& deck)
{
    // Returns early because UpdatePivot() throws without a pathway.
    if (!Pathway::i) co_return;
    // The unit may be gone once the body has loaded, so the code after the wait checks this Ref
    // before it touches a member.
    const Ref<Unit> unit = this;
    currentDeck = &deck;
    UpdatePivot();
    // UpdatePivot() leaves startPivot unchanged if no stage is running, so it can still be null
    // here.
    if (figure || !startPivot) co_return;
    co_await GiveBody(this, startPivot->WorldPosition(), startPivot->WorldRotation());
    if (unit && Stage::current()) phaseIndex = Stage::current()->phaseIndex();
}

Coroutine Unit::SummonInitialize(Unit& parent, Vector3 position, MinionDestinationType destinationType)
{
    if (!Pathway::i) co_return;
    switch (destinationType) {
    case MinionDestinationType::SummonPosition:
        // This pivot belongs to the minion alone, so the old one is destroyed before a new one
        // takes its place. Start and destination are then the same object, at the place of the
        // summoning.
        if (minionDestinationPivot) Destroy(*minionDestinationPivot);
        minionDestinationPivot = &SceneObject::Create("Minion Destination Pivot");
        minionDestinationPivot->SetWorldPosition(position);
        startPivot = destinationPivot = minionDestinationPivot;
        break;
    case MinionDestinationType::ParentDestination:
        // These pivots are shared with the parent. They aren't stored in minionDestinationPivot,
        // so Deactivate() doesn't destroy them.
        startPivot = parent.startPivot;
        destinationPivot = parent.destinationPivot;
        break;
    case MinionDestinationType::DefaultPivot: UpdatePivot(); break;
    }
    Quaternion rotation;
    if (parent.figure) rotation = parent.figure->object().WorldRotation();
    // The body appears at `position` whatever the destination type, which only decides the pivots.
    // It's turned like the parent's body, if there is one.
    co_await GiveBody(this, position, rotation);
}

void Unit::Activate()
{
    // While the figure counts as activated, another call neither registers the triggers again nor
    // repeats the reports.
    if (!figure || isActivated()) return;
    Trigger::Register(figureTriggerRegistryList);
    ListExtension::AddItem(activeList, this);
    onActivate.Raise();
    Events::UnitActivate.Report(this);
}

void Unit::Deactivate()
{
    // Asks only for a body, so a unit that was initialized but never activated is taken down too.
    if (!figure) return;
    Trigger::Unregister(figureTriggerRegistryList);
    std::erase(activeList, this);
    // Listeners of onDeactivate still find the body. UnitDeactivate is reported after `figure` has
    // been cleared, when position() returns the default position.
    onDeactivate.Raise();
    figure->Dispose();
    figure = nullptr;
    // Set directly instead of through SetRecognizable(), so no UnitExit is reported here.
    _isRecognizable = false;
    // No buff sets isFocused and isStucked, so the end of the unit's buffs doesn't reset them.
    isFocused.SetBaseValue(false);
    isStucked.SetBaseValue(0);
    if (minionDestinationPivot) Destroy(*minionDestinationPivot);
    Events::UnitDeactivate.Report(this);
}

void Unit::UpdatePivot()
{
    const Stage* stage = Stage::current();
    if (!Pathway::i)
        throw std::runtime_error(FormatText("Pathway Not Ready: {0}", stage ? stage->reference->scene.pathway : ""));
    if (!currentDeck || !stage) return; // summoned units aren't in a deck and have no post of their own
    const int slotIndex = currentDeck->slot.IndexOf(*this);
    // Both pivots depend on the phase and the slot, so they must be updated again when either
    // changes.
    startPivot = Pathway::i->GetUnitPivot(stage->phaseIndex(), attribute.faction(), attribute.category(), slotIndex);
    destinationPivot =
        stage->GetUnitDestinationPosition(stage->phaseIndex(), attribute.faction(), attribute.category(), slotIndex);
}

void Unit::SetRecognizable(bool value)
{
    // Only a change is reported: setting true twice reports UnitEnter once.
    if (_isRecognizable == value) return;
    _isRecognizable = value;
    (value ? Events::UnitEnter : Events::UnitExit).Report(this);
}

void Unit::ReportFade()
{
    Events::UnitFade.Report(this);
    // GiveBody() sets this back to false when the unit gets a new body.
    isCounted = true;
}

Coroutine Unit::DisposeAllMinions()
{
    // Loops over a copy, because summonList may change while minions are disposed of or while the
    // loop waits. The Refs show which minions are already gone.
    for (const Ref<Unit>& minion : std::vector<Ref<Unit>>(summonList.begin(), summonList.end())) {
        if (minion) minion->Dispose();
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
    summonList.clear();
}

// --- state in battle

Vector3 Unit::position() const
{
    return figure ? figure->position() : FigureTargetControl::DEFAULT_POSITION;
}

bool Unit::isInitialized() const
{
    // The next checks build on each other: activated requires initialized, active requires
    // activated, live requires active, and recognizable requires live. A unit without a body
    // therefore fails all of them, and no check reaches through a null figure.
    return figure && figure->unit == this;
}
bool Unit::isActivated() const
{
    return isInitialized() && figure->isActivated();
}
bool Unit::isActive() const
{
    return isActivated() && figure->AI->state;
}
bool Unit::isLive() const
{
    return isActive() && figure->AI->state->isLiveState();
}
bool Unit::isRecognizable() const
{
    return _isRecognizable && isLive();
}
bool Unit::isPaused() const
{
    return figure && figure->clock->paused;
}

bool Unit::isMinion() const
{
    return StringValidationExtension::IsValid(masterSID);
}
bool Unit::isAutoCaster() const
{
    // Other factions' units and all minions cast by themselves. The player's remaining units need
    // the effect of an item for it.
    return attribute.faction() != UnitFactionName::Player || isMinion() || hasAutoCastEquip.isTrue();
}

bool Unit::isWeak() const
{
    return std::ranges::any_of(Condition::list, [this](const Condition& condition) {
        return condition.kind != Condition::Kind::Other && condition.Holds(*this);
    });
}
bool Unit::isUncastable() const
{
    return std::ranges::any_of(Condition::list, [this](const Condition& condition) {
        return condition.kind == Condition::Kind::HoldsSkill && condition.Holds(*this);
    });
}
bool Unit::isWeaken() const
{
    // Compares the finalized power with the managed one: 90 against 100 counts as weakened, 100
    // against 100 doesn't. isSlowed() does the same with speed.
    return data.finalized[UnitStat::power] < data.managed[UnitStat::power].value();
}
bool Unit::isSlowed() const
{
    return data.finalized[UnitStat::speed] < data.managed[UnitStat::speed].value();
}

void Unit::ResetBattleFlags()
{
    if (figure && figure->clock) figure->clock->paused = false;
    isFocused.ClearAllModifiers();
    isStucked.ClearAllModifiers();
    // Goes through the whole list, so a condition added to Condition::list is reset here without
    // further code.
    for (const Condition& condition : Condition::list) condition.Flag(*this).ClearAllModifiers();
}

void Unit::ResetManagedFlags()
{
    hasAutoCastEquip.ClearAllModifiers();
    canSkillCooltimeResetOnKill.ClearAllModifiers();
}

void Unit::PlayJoinedNotice() const
{
    const UnitRank* rank = attribute.entity().rank;
    // A unit without a rank gets no notice, since the colour of its name comes from the rank.
    if (!rank) return;
    const std::string title = Translation::Get(translation().title);
    const std::string message = Translation::Get("Log_UnitJoined_Format", title);
    const StringHighlight name(title, rank->translation().color);
    UIDefaultNotice::Play(
        {StringHighlightExtension::ToHighlightedString(message, {name}), icon().atlas, icon().portrait});
}
