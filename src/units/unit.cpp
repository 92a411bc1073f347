/*
 * Covers a unit's creation and disposal, its answers to requests, changes of lock, grade and
 * level, and queries about its looks and buffs. Create() fills a snapshot and makes the instance
 * from it; OnCreate() builds the parts and registers the listeners; OnDispose() takes the unit out
 * of battle, decks and the event bus again. Requests end in the same setters as direct calls.
 * These ignore an unchanged value; otherwise they store it, raise the unit's own events, report to
 * the bus and mark the unit as dirty.
 */
#include "units/unit.h"

#include "abilities/buff.h"
#include "engine/log.h"
#include "events/events.h"
#include "figures/figure.h"
#include "figures/figure_health_control.h"
#include "figures/figure_hooks.h"
#include "figures/figure_skill_control.h"
#include "figures/figure_target_control.h"
#include "stages/deck.h"
#include "units/level_tables.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"
#include "units/unit_recipes.h"
#include "units/unit_table.h"

// Reads this->snapshot, because the parameter of the same name has already been moved into the
// base class. The other parts, which are held by pointers, stay null until OnCreate().
Unit::Unit(UnitReference* reference, std::shared_ptr<UnitSnapshot> snapshot)
    : DisposableInstance(reference, std::move(snapshot)), attribute(reference->attribute, this->snapshot->faction_name),
      ability(*this), data(*this)
{}

// Removes the unit from activeList and summonList, because loading the table again deletes units without calling
// OnDispose().
Unit::~Unit()
{
    std::erase(activeList, this);
    std::erase(summonList, this);
}

Unit* Unit::Create(bool isWritable, UnitFactionName faction, const std::string& model, int star, int level,
                   Unit* originalUnit)
{
    UnitReference* reference = UnitTable::Find(model, star);
    if (!reference) {
        Log::Error(FormatText(UnitReference::LOG_FORMAT_NOT_FOUND, model));
        return nullptr;
    }
    Unit& unit = Create(isWritable, faction, level, *reference);
    if (!originalUnit) return &unit;
    // Loop over a copy: each slot that the new unit takes is removed from the original unit's list.
    const auto places = originalUnit->deckList;
    for (const auto& [deck, slotIndex] : places) DeckExtension::RequestInclude(deck, slotIndex, unit);
    return &unit;
}

Unit& Unit::Create(bool isWritable, UnitFactionName faction, int level, UnitReference& reference)
{
    // Complete the snapshot before CreateInstance(): the constructor already reads the faction
    // from it.
    auto snapshot = std::make_shared<UnitSnapshot>(reference);
    snapshot->faction_name = faction;
    snapshot->is_writable = isWritable;
    snapshot->level = level;
    Unit& unit = CreateInstance<Unit>(&reference, std::move(snapshot));
    Events::UnitCreate.Report(&unit);
    return unit;
}

void Unit::OnCreate()
{
    ability.Create();
    health = std::make_unique<FigureHealthControl>(*this);
    target = std::make_unique<FigureTargetControl>(*this);
    onUpdate = std::make_unique<OnFigureUpdateHook>(*this);
    onLive = std::make_unique<OnFigureLiveHook>(*this);
    onIdle = std::make_unique<OnFigureIdleHook>(*this);
    onMove = std::make_unique<OnFigureMoveHook>(*this);
    onSelfDamaged = std::make_unique<OnFigureSelfDamagedHook>(*this);
    onSelfRetire = std::make_unique<OnFigureSelfRetireHook>(*this);
    onAllyDamaged = std::make_unique<OnFigureAllyDamagedHook>(*this);
    onAllyRetire = std::make_unique<OnFigureAllyRetireHook>(*this);
    onEnemyDamaged = std::make_unique<OnFigureEnemyDamagedHook>(*this);
    onEnemyRetire = std::make_unique<OnFigureRetireHook>(*this);
    skill = std::make_unique<FigureSkillControl>(*this);
    // Only fills unitTriggerRegistryList, so it has to run before that list is registered below.
    ListenToRequests();

    data.Initialize();
    ability.AddAllPassives();
    Trigger::Register(unitTriggerRegistryList);
    if (attribute.faction() == UnitFactionName::Player) Trigger::Register(playerTriggerRegistryList);
    // A unit whose faction has a current deck gets that deck's effects at once, even if it isn't
    // in the deck itself.
    if (const UnitFaction* side = faction())
        if (const auto* deck = side->equip.currentDeck()) deck->ApplyTo(*this);
    RefreshNewMarks();
}

void Unit::OnDispose()
{
    // Reported first, while the unit still has its parts, decks and body for listeners to read.
    Events::UnitDestroy.Report(this);
    Deactivate();
    // Deactivate() doesn't destroy this post if the unit's body was still loading.
    if (minionDestinationPivot) Destroy(*minionDestinationPivot);
    skill->DisposeSkillButton();
    // Loop over a copy, because removing the unit from a slot also changes its deckList.
    const auto places = deckList;
    for (const auto& [deck, slotIndex] : places) deck->slot.Remove(*this);
    std::erase(summonList, this);
    Trigger::Unregister(unitTriggerRegistryList);
    Trigger::Unregister(playerTriggerRegistryList);
    ability.RemoveAllPassives();
    ability.DisposeAll();
    RefreshNewMarks();
}

void Unit::RefreshNewMarks()
{
    // Either table may not exist at this moment; its badge is then left alone.
    if (UnitTable::i) UnitTable::i->RefreshNewMark();
    if (UnitRecipeTable::i) UnitRecipeTable::i->RefreshNewMark();
}

std::string Unit::ToString() const
{
    std::string text = FormatText(LOG_FORMAT_ENTITY_LIST, SID(), figure ? "True" : "False", star(), grade(), level(),
                                  attribute.ToString());
    // The body adds its own line only while the unit is on the battlefield.
    if (figure) text += '\n' + figure->ToString();
    return text;
}

UnitFaction* Unit::faction() const
{
    return UnitFactionTable::Find(attribute.faction());
}

// The looks of units whose definition names no figure.
static const UnitFigureReference noFigure;

// Falls back to the static noFigure, so the accessors below can return references that stay valid
// and callers needn't check for null.
static const UnitFigureReference& LooksOf(const Unit& unit)
{
    const UnitFigureReference* figure = unit.reference->figure();
    return figure ? *figure : noFigure;
}

const UnitFigure::PrefabData& Unit::prefab() const
{
    return LooksOf(*this).prefab;
}
const UnitFigure::IconData& Unit::icon() const
{
    return LooksOf(*this).icon;
}
const TranslationData& Unit::translation() const
{
    return LooksOf(*this).translation;
}
const UnitFigure::FXData& Unit::fx() const
{
    return LooksOf(*this).fx;
}

// --- requests

void Unit::ListenToRequests()
{
    // Every unit listens to the same requests, so the validator limits each handler to requests
    // about this unit. The handlers are only collected here; OnCreate() puts them on the bus.
    const auto answer = [this](const auto& request, TriggerHandlers handlers) {
        handlers.validator = request.IsAbout(this);
        unitTriggerRegistryList.emplace_back(request, std::move(handlers));
    };
    answer(Events::UnitLockRequest, {.confirm = Bind<&Unit::Lock>(this)});
    answer(Events::UnitUnlockRequest, {.confirm = Bind<&Unit::Unlock>(this)});
    answer(Events::UnitReadRequest, {.confirm = Bind<&Unit::MarkAsRead>(this)});
    answer(Events::UnitUnreadRequest, {.confirm = Bind<&Unit::MarkAsNew>(this)});
    // Upgrades and level-ups carry a condition besides the validator, because they depend on the
    // unit's state; the four requests above need none.
    answer(Events::UnitUpgradeRequest,
           {.condition = Bind<&Unit::IsGradeUpPossible>(this), .confirm = Bind<&Unit::AddRequestedGrade>(this)});
    answer(Events::UnitLevelUpRequest,
           {.condition = Bind<&Unit::IsLevelUpPossible>(this), .confirm = Bind<&Unit::AddRequestedLevel>(this)});
}

bool Unit::IsGradeUpPossible() const
{
    return UnitExtension::IsGradeUpPossible(*this);
}
bool Unit::IsLevelUpPossible() const
{
    return UnitExtension::IsLevelUpPossible(*this);
}
void Unit::AddRequestedGrade()
{
    // The amount comes from the shared blackboard, so the sender must set it there before the
    // request is confirmed.
    AddGrade(Trigger::i->blackboard.unitGradingAmount);
}
// Raises the level by the requested amount, but not beyond the limit of the unit's grade.
void Unit::AddRequestedLevel()
{
    // Limit the amount to the number of levels, so that the sum can't overflow.
    const int levels = static_cast<int>(UnitLevelTable::i->referenceList().size());
    // Example: at level 8 with a requested amount of 5 and 50 rows in the table, this gives 13. A
    // level capacity of 10 lowers it to 10, and if the table has no row for level 10 but one for
    // 9, the unit reaches level 9.
    int highest = level() + std::min(Trigger::i->blackboard.unitLevelingAmount, levels);
    const UnitGradeReference* grade = UnitExtension::ToUnitGradeModel(*this);
    // The grade limits only lifeforms; other units are limited by the rows of the level table
    // alone.
    if (grade && attribute.form() == UnitFormName::Lifeform) highest = std::min(highest, grade->level_capacity);
    while (highest > level() && !UnitLevelTable::Find(attribute.category(), highest)) --highest;
    // If no higher level has a row, the loop has come down to the current level, and SetLevel()
    // then raises no events.
    SetLevel(highest);
}

void Unit::SetLock(bool value)
{
    // Locking a locked unit does nothing, so listeners hear of real changes only.
    if (snapshot->is_locked == value) return;
    snapshot->is_locked = value;
    if (value) {
        onLock.Raise();
        Events::UnitLockDone.Report(this);
    } else {
        onUnlock.Raise();
        Events::UnitUnlockDone.Report(this);
    }
    // Raised for locking and unlocking alike, after the specific event, for listeners that just
    // redraw the unit's marks.
    onMark.Raise();
    Events::UnitMark.Report(this);
    SetDirty();
    RefreshNewMarks();
}

void Unit::OnSetNew(bool value)
{
    (value ? Events::UnitUnreadDone : Events::UnitReadDone).Report(this);
    // The same report as for a changed lock, so one listener can follow both kinds of marks.
    Events::UnitMark.Report(this);
    if (UnitTable::i) UnitTable::i->RefreshNewMark();
}

void Unit::SetGrade(int value)
{
    // Adding a grade of 0 ends here, without events and without marking the unit as dirty.
    if (snapshot->grade == value) return;
    snapshot->grade = value;
    onGradeChange.Raise(value);
    Events::UnitUpgradeDone.Report(this);
    // Comes after the grade events, so their listeners run before those of the general promotion
    // events.
    OnPromote(value);
}

void Unit::SetLevel(int value)
{
    // The new level must be stored before the events, because listeners may read level() instead
    // of the value passed to them.
    if (snapshot->level == value) return;
    snapshot->level = value;
    onLevelChange.Raise(value);
    Events::UnitLevelUpDone.Report(this);
    OnPromote(value);
}

void Unit::OnPromote(int value)
{
    // Shared by SetGrade() and SetLevel(): the value is a grade or a level, and the event doesn't
    // tell which. Listeners that need to know should use onGradeChange or onLevelChange.
    onPromote.Raise(value);
    Events::UnitPromoteDone.Report(this);
    SetDirty();
}

// --- buffs

std::vector<Buff*> Unit::buff() const
{
    // The unit keeps no list of its buffs, so each call searches all buffs; store the result
    // instead of calling this repeatedly in a loop.
    return Buff::FindAll([&](const Buff& buff) { return buff.target == this; });
}

Unit* Unit::FindBuffReasignable(UnitFactionName faction, UnitRelationName relation,
                                const std::string& buffModelToExclude)
{
    const auto carriesIt = [&](const Unit& unit) {
        return Buff::Exists(
            [&](const Buff& buff) { return buff.target == &unit && buff.model() == buffModelToExclude; });
    };
    // Searches in the order of activation. The relation is tested first, so the search through all
    // buffs runs only for units that have the wanted relation.
    return TableSearch::First(activeList, [&](const Unit& unit) {
        return UnitExtension::ToFactionRelation(faction, unit.attribute.faction()) == relation && !carriesIt(unit);
    });
}
