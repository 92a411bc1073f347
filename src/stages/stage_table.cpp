#include "stages/stage_table.h"

#include "common/translation.h"
#include "stages/difficulty.h"

DEFINE_CLASS(StageTable)

void StageReference::SubInitializeData(const StageScheme& scheme)
{
    context = scheme.context;
    quality = scheme.quality;
    idx = scheme.idx;
    displayIdx = scheme.display_idx;
    difficulty = scheme.difficulty;
    mode = scheme.mode;
    translation.title = scheme.key_title;
    translation.description = scheme.key_description;
    ticket.model = scheme.ticket_model;
    ticket.amount = scheme.ticket_amount;
    scene.bgm = scheme.scene_bgm;
    scene.pathway = scheme.scene_pathway;
    scene.background = scheme.scene_background;
    scene.appBackground = scheme.app_background;
    scene.core = scheme.scene_core;

    enemy.model = scheme.enemy_model;
    enemy.core = scheme.enemy_core;
    enemy.timer = scheme.enemy_phase_timer;
    enemy.phase.reserve(10);
    // A column that names nobody makes no wave: the next one takes its number.
    const auto addPhase = [&](std::string_view column) {
        StageEnemyData::PhaseData phase;
        while (!column.empty()) {
            const std::string_view text = TrimWhiteSpace(StringManipulationExtension::TakePiece(column, ','));
            QueryData query = QueryDataExtension::ToQueryData(text, "None");
            if (StringValidationExtension::IsValid(query.app)) phase.push_back(std::move(query));
        }
        if (!phase.empty()) enemy.phase.push_back(std::move(phase));
    };
#define ADD_PHASE(column) addPhase(scheme.column);
    FOR_EACH(ADD_PHASE, STAGE_PHASE_COLUMNS)
    // Every stage is entered through its first phase, even where nobody waits.
    if (enemy.phase.empty()) enemy.phase.emplace_back();
}

std::string StageReference::GetDisplayTitle() const
{
    return GetDisplayTitle(displayIdx);
}

std::string StageReference::GetDisplayTitle(int index) const
{
    return InDifficulty(quality, Translation::Get(isSiege() ? siegeTitleFormat : displayTitleFormat, index));
}

std::string StageReference::GetLocationName() const
{
    return Translation::Get(translation.title);
}

StageReference* StageTable::Find(ContextName context, StageQuality quality, int idx)
{
    StageReference* nearest = nullptr;
    for (StageReference* stage : i->referenceList()) {
        if (stage->context != context || stage->quality != quality || stage->idx > idx) continue;
        if (!nearest || stage->idx > nearest->idx) nearest = stage;
    }
    return nearest;
}
