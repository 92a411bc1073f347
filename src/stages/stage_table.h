// The definitions of all stages: the lobby, and every battle of every context.
#pragma once

#include "core/asset_amounts.h"
#include "core/query_data.h"
#include "core/stage_enums.h"
#include "core/unit_enums.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "engine/geometry.h"

class Deck;
class DifficultyMatrixReference;
class MobGroupReference;
class Stage;
class StageReference;
class Unit;

struct StageExtension {
    // Return an identifier such as "Scenario_12_Normal": the MID of a definition, or the SID of a live stage.
    static std::string ToStageMID(ContextName context, int idx, StageQuality quality)
    {
        return FormatText("{0}_{1}_{2}", context, idx, quality);
    }
    static std::string ToStageSID(ContextName context, int idx, StageQuality quality)
    {
        return ToStageMID(context, idx, quality);
    }
    // Returns the definition from which a stage is made. Several stages may share one; see StageTable::Find.
    static StageReference* ToStageModel(ContextName context, StageQuality quality, int idx);
    // Creates a stage with all its phases. The definition's mode decides its class, such as DefenceStage.
    static Stage& ToStageEntity(StageReference& reference, int idx);

    // Creates the deck of enemies or guests that a phase's queries ask for. Returns `nullptr` if they ask for none.
    static Deck* ToNpcDeck(const std::vector<QueryData>& queryList, ContextName contextName, UnitFactionName faction,
                           UnitCategoryName category, const MobGroupReference& mobGroup,
                           const DifficultyMatrixReference& levelTable);
    // Create the units that the queries ask for. Return one entry per slot, `nullptr` for empty slots.
    // "Bot?Regular=3&Elite=1" draws enemies by rank and puts them into random slots; "Guest?Model=Ignar&Slot=7" puts
    // one guest into slot 7.
    static std::vector<Unit*> ToBotUnitList(const std::vector<QueryData>& queryList, UnitCategoryName category,
                                            const MobGroupReference& mobGroup,
                                            const DifficultyMatrixReference& levelTable);
    static std::vector<Unit*> ToGuestUnitList(const std::vector<QueryData>& queryList,
                                              const DifficultyMatrixReference& levelTable);

    // Creates the figures of a deck's units, `interval` seconds apart, and reports "UnitInitialize" for each.
    static Coroutine Initialize(Ref<Deck> deck, float interval);
    static Coroutine Initialize(Ref<Unit> unit, Ref<Deck> deck);
    // Removes a deck's units from the battlefield, and disposes the units that are never saved.
    static Coroutine Deinitialize(Ref<Deck> deck);

    // Converts a point of the battlefield to a position in the interface.
    static Vector3 ToUIPoint(Vector3 pathwayPoint);
    // Projects a position onto the ground.
    static Vector3 ToZXPlane(Vector3 position) { return {position.x, 0, position.z}; }
};

struct StageSceneData {
    std::string bgm;        // name of the playlist
    std::string pathway;    // the scene with the battlefield's posts and camera
    std::string background; // the scene behind the battlefield
    std::string appBackground;
};

struct StageEnemyData {
    // The queries for the units of one phase.
    using PhaseData = std::vector<QueryData>;

    std::string model; // the mob group that enemies are drawn from
    std::string core;  // the nest to destroy in a siege; empty in other stages
    float timer = 0;   // seconds between phases; with 0, a phase lasts until its enemies are defeated
    std::vector<PhaseData> phase;
};

class StageReference : public InstanceReference {
public:
    static constexpr const char *displayTitleFormat = "Context_Scenario_StageIndexSign_FORMAT",
                                *siegeTitleFormat = "Context_Siege_StageIndexSign_FORMAT";

    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    int idx = 0;
    int displayIdx = 0; // the number that players see
    int difficulty = 0; // refers to a row of DifficultyMatrixTable
    StageMode mode = StageMode::Arena;
    TranslationData translation;
    AssetRequirement ticket; // the price of entering
    StageSceneData scene;
    StageEnemyData enemy;

    FIELDS(context, quality, idx, difficulty, mode)
    void SubInitializeData(const InstanceScheme& row) override;

    bool isSiege() const { return mode == StageMode::Siege; }
    bool HasEnemy(UnitRankName rank) const;
    std::string GetDisplayTitle() const;   // such as "Nightmare · Night 3"
    std::string GetNameInSentence() const; // such as "night 3" or "Nightmare night 3"; only for the scenario's stages
    std::string GetLocationName() const;
};

class StageTable : public ReferenceDatabase<StageTable, StageReference> {
    CLASS(StageTable, Database)
    // Returns the definition with this index or else the last one before it, as a context may have more stages than
    // rows. Returns `nullptr` if there is neither.
    static StageReference* Find(ContextName context, StageQuality quality, int idx);
};
