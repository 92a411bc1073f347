// A unit: a hero of the player, an enemy, a turret or a core. It consists of a definition, a saved state and many
// parts. While it is on the battlefield, it also has a body, its Figure.
//
//   Unit* hero = Unit::Create(true, UnitFactionName::Player, "Aldra", 3, 1);
//   hero->data.finalized[UnitStat::health]          // with level, items, passives and buffs
//   hero->data.buffed[UnitStat::power].AddModifier(modifier);
//   hero->isStunned.isTrue()
//
// Screens change a unit by requests on the event bus, such as "UnitLockRequest" and "UnitLevelUpRequest".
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

// Which post a summoned or revived unit gets: the post of its own deck slot, the post of the unit that summoned or
// revived it, or a new post at the position where it appears.
ENUM(MinionDestinationType, DefaultPivot, ParentDestination, SummonPosition)

class Unit : public DisposableInstance<UnitSnapshot, UnitReference, UnitTable> {
public:
    using SortMethod = UnitSortMethod;
    using FragmentSortMethod = UnitFragmentSortMethod;
    using MinionDestinationType = ::MinionDestinationType;

    static constexpr const char *LOG_FORMAT_ENTITY_LIST = "<color=#FFFFFF>{0} [{1}]</color> => star: {2}, grade: {3}, "
                                                          "level: {4}\n<color=#b58900>{5}</color>\n",
                                *LOG_FORMAT_ENTITY_NOT_FOUND = "Unit Not Found: {0}";

    // The units on the battlefield in the order of their activation, and the units that abilities have summoned. Loop
    // over a copy if units may be added or removed meanwhile.
    static inline std::vector<Unit*> activeList, summonList;

    // Creates a unit. If `model` has no definition with this number of stars, logs an error and returns `nullptr`. If
    // there is an `originalUnit`, the new unit takes its slots in all decks.
    static Unit* Create(bool isWritable, UnitFactionName faction, const std::string& model, int star, int level,
                        Unit* originalUnit = nullptr);
    static Unit& Create(bool isWritable, UnitFactionName faction, int level, UnitReference& reference);

    Unit(UnitReference* reference, std::shared_ptr<UnitSnapshot> snapshot);
    ~Unit() override;
    void OnCreate() override;
    void OnDispose() override;
    std::string ToString() const override;

    // --- properties
    const std::string& model() const { return reference->model; }
    int star() const { return reference->star; }
    int grade() const { return snapshot->grade; }
    int level() const { return snapshot->level; }
    bool isWritable() const override { return snapshot->is_writable; } // false for units that are never saved
    bool isLocked() const { return snapshot->is_locked; }
    bool isTouring() const { return !deckList.isEmpty(); } // the unit is in a deck
    bool IsTouring(const Deck& deck) const { return deckList.Contains(const_cast<Deck*>(&deck)); }
    bool isSoftLocked() const { return isLocked() || isTouring(); } // the player can't salvage it or give it away
    UnitFaction* faction() const;                                   // `nullptr` if it belongs to no faction
    UnitAttributeData attribute;
    const UnitMotionData& motion() const { return reference->motion; }
    const UnitFigure::PrefabData& prefab() const;
    const UnitFigure::IconData& icon() const;
    const TranslationData& translation() const;
    const UnitFigure::FXData& fx() const;

    // --- changes, and the events that they raise
    void SetLock(bool value);
    void Lock() { SetLock(true); }
    void Unlock() { SetLock(false); }
    void SetGrade(int value);
    void AddGrade(int amount) { SetGrade(grade() + amount); }
    void SetLevel(int value);
    void AddLevel(int amount) { SetLevel(level() + amount); }
    void OnSetNew(bool value) override;
    Event<> onMark, onLock, onUnlock;
    Event<int> onPromote, onGradeChange, onLevelChange; // raised with the new grade or level
    Event<> onInitialize, onActivate, onDeactivate;     // raised when it gets a body, enters battle and leaves battle

    // Listeners that are on the event bus as long as the unit exists; playerTriggerRegistryList only for the player's
    // units.
    TriggerRegistryList playerTriggerRegistryList, unitTriggerRegistryList;
    // Listeners that are on the event bus while the unit is on the battlefield.
    TriggerRegistryList figureTriggerRegistryList;

    // --- parts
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
    OrderedMap<Deck*, int> deckList; // the decks with this unit, and its slot in each; decks keep this up to date
    Ref<Deck> currentDeck;           // the deck with which it entered the battle

    // --- in battle
    Ref<Figure> figure;                            // its body; `nullptr` unless it is on the battlefield
    int phaseIndex = 0;                            // the phase in which Initialize() created the body
    int sortWeight = 0;                            // only used while AbilityTargetSearch compares targets
    Ref<SceneObject> startPivot, destinationPivot; // the posts where it appears and to which it walks
    Ref<SceneObject> minionDestinationPivot;       // its own post, with MinionDestinationType::SummonPosition
    bool isConsumed = false;                       // it is out of this battle, for example defeated
    bool isCounted = false;                        // "UnitFade" was reported; kill counters ignore repeats
    std::string masterSID;                         // SID of the unit that summoned this one; empty if none did

    // Find the unit's post and create its body, if it has no body yet. SummonInitialize is for summoned and revived
    // units.
    Coroutine Initialize(Deck& deck);
    Coroutine SummonInitialize(Unit& parent, Vector3 position, MinionDestinationType destinationType);
    void Activate();
    void Deactivate(); // also removes the body
    void UpdatePivot();
    // Sets whether other units can see this one: true when it enters the battlefield, false when it retires or
    // surrenders.
    void SetRecognizable(bool value);
    // Reports "UnitFade". This happens again at each further hit on a defeated unit.
    void ReportFade();
    // Disposes all summoned units. Takes several frames if there are many.
    static Coroutine DisposeAllMinions();
    // Remove all modifiers from the unit's flags, such as `isStunned`. The game never calls these functions, because
    // buffs and items remove their own modifiers.
    void ResetBattleFlags();
    void ResetManagedFlags();      // only hasAutoCastEquip and canSkillCooltimeResetOnKill
    void PlayJoinedNotice() const; // "… has joined"; nothing calls it yet

    Vector3 position() const; // position of the body; without one, far below the battlefield
    // Each of these five implies the one before: a unit that is alive is also active.
    bool isInitialized() const;  // it has a body
    bool isActivated() const;    // the body has a state machine
    bool isActive() const;       // the state machine runs
    bool isLive() const;         // the unit is alive
    bool isRecognizable() const; // other units can see it
    bool isPaused() const;       // the body's clock is paused
    bool isCore() const { return attribute.category() == UnitCategoryName::Core; }
    bool isMinion() const;
    bool isAutoCaster() const; // it casts its skill without the player
    bool isChainCaster() const { return canSkillCooltimeResetOnKill.isTrue(); }
    bool isWeak() const;       // it has at least one harmful condition
    bool isUncastable() const; // a condition keeps it from using its skill
    bool isWeaken() const;     // buffs have reduced its power
    bool isSlowed() const;     // buffs have reduced its speed

    // Returns the buffs on this unit, oldest first.
    std::vector<Buff*> buff() const;
    // Returns the first unit on the battlefield whose relation to `faction` is `relation`, and that doesn't have the
    // buff yet.
    static Unit* FindBuffReasignable(UnitFactionName faction, UnitRelationName relation,
                                     const std::string& buffModelToExclude);

    // --- flags, such as conditions. Each is true as long as at least one modifier sets it
    IntBoolean hasAutoCastEquip, canSkillCooltimeResetOnKill;
    IntBoolean isFocused;   // the player is aiming a skill at it
    FloatBoolean isStucked; // a hit has stopped it for a moment; the base value is the seconds left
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
