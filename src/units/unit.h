// A live unit: a hero of the player, an enemy, a turret or a core. It joins its definition and its saved
// state, and has a body while it is on the battlefield.
//
//   Unit* hero = Unit::Create(true, UnitFactionName::Player, "Aldra", 3, 1);
//   hero->data.finalized[UnitStat::health]          // with level, items, passives and buffs
//   hero->data.buffed[UnitStat::power].AddModifier(modifier);
//   hero->isStunned.isTrue()
//
// Screens change a unit by requests on the bus: "UnitLockRequest", "UnitLevelUpRequest" and so on.
#pragma once

#include "core/modifiable_value.h"
#include "core/ordered_map.h"
#include "data/instance.h"
#include "engine/coroutine.h"
#include "engine/geometry.h"
#include "events/trigger.h"
#include "units/unit_ability_data.h"
#include "units/unit_attribute_data.h"
#include "units/unit_data_control.h"
#include "units/unit_display_data.h"
#include "units/unit_reference.h"
#include "units/unit_snapshot.h"

class Buff;
class Deck;
class Figure;
class FigureHealthControl;
class FigureSkillControl;
class FigureTargetControl;
class OnFigureAllyDamagedHook;
class OnFigureAllyRetireHook;
class OnFigureEnemyDamagedHook;
class OnFigureIdleHook;
class OnFigureLiveHook;
class OnFigureMoveHook;
class OnFigureRetireHook;
class OnFigureSelfDamagedHook;
class OnFigureSelfRetireHook;
class OnFigureUpdateHook;
class SceneObject;
class UnitTable;

// Where a summoned unit walks to: by its own deck slot, with its parent, or nowhere.
ENUM(MinionDestinationType, DefaultPivot, ParentDestination, SummonPosition)

class Unit : public DisposableInstance<UnitSnapshot, UnitReference, UnitTable> {
public:
    using SortMethod = UnitSortMethod;
    using FragmentSortMethod = UnitFragmentSortMethod;
    using MinionDestinationType = ::MinionDestinationType;

    static constexpr const char *LOG_FORMAT_ENTITY_LIST = "<color=#FFFFFF>{0} [{1}]</color> => star: {2}, grade: {3}, "
                                                          "level: {4}\n<color=#b58900>{5}</color>\n",
                                *LOG_FORMAT_ENTITY_NOT_FOUND = "Unit Not Found: {0}";

    // Those on the battlefield, as they were activated, and those that abilities have summoned. Walk a copy
    // where units may come or go.
    static inline std::vector<Unit*> activeList, summonList;

    // None, with a line in the log, when there is no such definition. The new unit takes the places of the
    // original one in its decks.
    static Unit* Create(bool isWritable, UnitFactionName faction, const std::string& model, int star, int level,
                        Unit* originalUnit = nullptr);
    static Unit& Create(bool isWritable, UnitFactionName faction, int level, UnitReference& reference);

    Unit(UnitReference* reference, std::shared_ptr<UnitSnapshot> snapshot);
    ~Unit() override;
    void OnCreate() override;
    void OnDispose() override;
    std::string ToString() const override;

    // --- what it is
    const std::string& model() const { return reference->model; }
    int star() const { return reference->star; }
    int grade() const { return snapshot->grade; }
    int level() const { return snapshot->level; }
    bool isWritable() const override { return snapshot->is_writable; } // only then it is saved
    bool isLocked() const { return snapshot->is_locked; }
    bool isTouring() const { return !deckList.isEmpty(); } // it sits in a deck
    bool IsTouring(const Deck& deck) const { return deckList.Contains(const_cast<Deck*>(&deck)); }
    bool isSoftLocked() const { return isLocked() || isTouring(); } // nothing may consume it
    UnitFaction* faction() const;                                   // none for a unit without a side
    UnitAttributeData attribute;
    const UnitMotionData& motion() const { return reference->motion; }
    const UnitFigure::PrefabData& prefab() const;
    const UnitFigure::IconData& icon() const;
    const TranslationData& translation() const;
    const UnitFigure::FXData& fx() const;

    // --- requests and what follows them
    void SetLock(bool value);
    void Lock() { SetLock(true); }
    void Unlock() { SetLock(false); }
    void SetGrade(int value);
    void AddGrade(int amount) { SetGrade(grade() + amount); }
    void SetLevel(int value);
    void AddLevel(int amount) { SetLevel(level() + amount); }
    void OnSetNew(bool value) override;
    // Writes itself into the field and reports.
    Event<> onMark, onLock, onUnlock;
    Event<int> onPromote, onGradeChange, onLevelChange; // with the new grade or level
    Event<> onInitialize, onActivate, onDeactivate;     // when it gets its body, fights and leaves

    // On the bus from creation to disposal; the first only for units of the player's side.
    TriggerRegistryList playerTriggerRegistryList, unitTriggerRegistryList;
    // On the bus while it is active on the battlefield.
    TriggerRegistryList figureTriggerRegistryList;

    // --- its parts
    UnitAbilityData ability;
    UnitDataControl data;
    std::unique_ptr<FigureHealthControl> health;
    std::unique_ptr<FigureTargetControl> target;
    std::unique_ptr<OnFigureUpdateHook> onUpdate;
    std::unique_ptr<OnFigureLiveHook> onLive;
    std::unique_ptr<OnFigureIdleHook> onIdle;
    std::unique_ptr<OnFigureMoveHook> onMove;
    std::unique_ptr<OnFigureSelfDamagedHook> onSelfDamaged;
    std::unique_ptr<OnFigureSelfRetireHook> onSelfRetire;
    std::unique_ptr<OnFigureAllyDamagedHook> onAllyDamaged;
    std::unique_ptr<OnFigureAllyRetireHook> onAllyRetire;
    std::unique_ptr<OnFigureEnemyDamagedHook> onEnemyDamaged;
    std::unique_ptr<OnFigureRetireHook> onEnemyRetire;
    std::unique_ptr<FigureSkillControl> skill;
    float AttackPowerEvaluated() const { return data.finalized.AttackPowerEvaluated(); }
    float SkillPowerEvaluated() const { return data.finalized.SkillPowerEvaluated(); }

    // --- decks
    OrderedMap<Deck*, int> deckList; // where it sits, with its slot there; the deck's slots keep it
    Ref<Deck> currentDeck;           // from which it went into battle

    // --- in battle
    Ref<Figure> figure; // its body
    int phaseIndex = 0; // of the stage, when it came
    int sortWeight = 0; // scratch of the search for targets
    Ref<SceneObject> startPivot, destinationPivot;
    Ref<SceneObject> minionDestinationPivot; // made for a unit summoned to a place
    bool isConsumed = false;                 // it has faded or blown itself up
    bool isCounted = false;                  // its fall was told; whoever counts the fallen passes over it
    std::string masterSID;                   // who summoned it

    // Places it and gives it a body; the second for summoned and revived units.
    Coroutine Initialize(Deck& deck);
    Coroutine SummonInitialize(Unit& parent, Vector3 position, MinionDestinationType destinationType);
    void Activate();
    void Deactivate(); // takes the body away
    void UpdatePivot();
    // Whether others can see it: it has entered the battleground.
    void SetRecognizable(bool value);
    // Reports "UnitFade", which comes again with each hit on a fallen unit.
    void ReportFade();
    // Runs through all frames that it takes.
    static Coroutine DisposeAllMinions();
    void ResetBattleFlags();
    void ResetManagedFlags();
    void PlayJoinedNotice() const;

    Vector3 position() const; // of the body; far below the field without one
    bool isInitialized() const;
    bool isActivated() const;
    bool isActive() const;
    bool isLive() const;
    bool isRecognizable() const;
    bool isPaused() const;
    bool isCore() const { return attribute.category() == UnitCategoryName::Core; }
    bool isMinion() const;
    bool isAutoCaster() const;
    bool isChainCaster() const { return canSkillCooltimeResetOnKill.isTrue(); }
    bool isWeak() const;       // any condition holds it
    bool isUncastable() const; // it can't use its skill
    bool isWeaken() const;     // buffs have taken power from it
    bool isSlowed() const;

    // The buffs on it, as they came.
    std::vector<Buff*> buff() const;
    // The first active unit in this relation to the side that has no such buff.
    static Unit* FindBuffReasignable(UnitFactionName faction, UnitRelationName relation,
                                     const std::string& buffModelToExclude);

    // --- conditions, true while a modifier holds them
    IntBoolean hasAutoCastEquip, canSkillCooltimeResetOnKill;
    IntBoolean isFocused;   // the player aims at it
    FloatBoolean isStucked; // its base is how many seconds a hit still holds it
    IntBoolean isEntangled, isStunned, isStopped, isStonized, isBleeding, isBurning, isChilling, isFrozen, isShocked,
        isPoisoned, isSentenced, isBlind, isSilent;
    StringBoolean isAttracted;
    IntBoolean isPanicked, isConfused, isBerserked, isPossessed, isInvisible, isInvulnerable, IsTaunted, IsKidnapped,
        IsTeleport, IsSummon, IsRevive;

private:
    bool _isRecognizable = false;

    void ListenToRequests();
    bool IsGradeUpPossible() const;
    bool IsLevelUpPossible() const;
    void AddRequestedGrade();
    void AddRequestedLevel();
    void MarkAsNew() { SetNew(); }
    void OnPromote(int value);
    void RefreshNewMarks();
};
