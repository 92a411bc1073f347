// The definitions of all places that the player can be in: the lobby, and every battle of every game mode.
#pragma once

#include "core/asset_amounts.h"
#include "core/query_data.h"
#include "core/stage_enums.h"
#include "core/unit_enums.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "platform/geometry.h"

class Deck;
class DifficultyMatrixReference;
class MobGroupReference;
class Stage;
class StageReference;
class Unit;

struct StageExtension {
    // "Scenario_12_Normal", of a definition and of a live stage alike.
    static std::string ToStageMID(ContextName context, int idx, StageQuality quality)
    {
        return FormatText("{0}_{1}_{2}", context, idx, quality);
    }
    static std::string ToStageSID(ContextName context, int idx, StageQuality quality)
    {
        return ToStageMID(context, idx, quality);
    }
    // The definition of a stage, which may be that of an earlier one; none without any.
    static StageReference* ToStageModel(ContextName context, StageQuality quality, int idx);
    // The stage itself, of the kind that its mode asks for, with all its waves.
    static Stage& ToStageEntity(StageReference& reference, int idx);

    // Who comes in one wave, as its queries say: foes of the group, or guests. None when nobody comes.
    static Deck* ToNpcDeck(const std::vector<QueryData>& queryList, ContextName contextName, UnitFactionName faction,
                           UnitCategoryName category, const MobGroupReference& mobGroup,
                           const DifficultyMatrixReference& levelTable);
    // The same as new units, one for each slot or none: "Bot?Regular=3&Elite=1" draws foes by rank, who stand anywhere,
    // and "Guest?Model=Ignar&Slot=7" names one guest and his place.
    static std::vector<Unit*> ToBotUnitList(const std::vector<QueryData>& queryList, UnitCategoryName category,
                                            const MobGroupReference& mobGroup,
                                            const DifficultyMatrixReference& levelTable);
    static std::vector<Unit*> ToGuestUnitList(const std::vector<QueryData>& queryList,
                                              const DifficultyMatrixReference& levelTable);

    // Gives each unit of a deck its body, with so many seconds in between, and reports "UnitInitialize" for it.
    static Routine Initialize(Ref<Deck> deck, float interval);
    static Routine Initialize(Ref<Unit> unit, Ref<Deck> deck);
    // Takes them from the field; those that are never saved are gone for good.
    static Routine Deinitialize(Ref<Deck> deck);

    // The place in the interface over a point of the battlefield.
    static Vector3 ToUIPoint(Vector3 pathwayPoint);
    // On the ground below.
    static Vector3 ToZXPlane(Vector3 position) { return {position.x, 0, position.z}; }
};

struct StageSceneData {
    std::string bgm;        // the playlist
    std::string pathway;    // the scene with the ways and places of the battlefield
    std::string background; // the scene behind it
    std::string appBackground;
};

struct StageEnemyData {
    // Who comes in one wave.
    using PhaseData = std::vector<QueryData>;

    std::string model; // of the mob group that the foes are drawn from
    std::string core;  // the unit that a siege has to break; none in other stages
    float timer = 0;   // seconds from one wave to the next
    std::vector<PhaseData> phase;
};

class StageReference : public InstanceReference {
public:
    static constexpr const char *displayTitleFormat = "Context_Scenario_StageIndexSign_FORMAT",
                                *siegeTitleFormat = "Context_Siege_StageIndexSign_FORMAT";

    ContextName context = ContextName::None;
    StageQuality quality = StageQuality::Normal;
    int idx = 0;
    int displayIdx = 0; // what players see
    int difficulty = 0; // the row of the difficulty matrix
    StageMode mode = StageMode::Arena;
    TranslationData translation;
    AssetRequirement ticket; // to enter
    StageSceneData scene;
    StageEnemyData enemy;

    FIELDS(context, quality, idx, difficulty, mode)
    void SubInitializeData(const InstanceScheme& row) override;

    bool isSiege() const { return mode == StageMode::Siege; }
    bool hasBoss() const;
    std::string GetDisplayTitle() const; // with the number that players see
    std::string GetDisplayTitle(int index) const;
    std::string GetLocationName() const;
};

class StageTable : public ReferenceDatabase<StageTable, StageReference> {
    CLASS(StageTable, Database)
    // The stage of this index, or else the last one before it: a mode may go on beyond its rows. None when
    // there is none.
    static StageReference* Find(ContextName context, StageQuality quality, int idx);
};
