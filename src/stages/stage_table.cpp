/*
 * Turns table rows into stage definitions and looks them up by context, quality and index. Loading
 * compacts the waves, so an index into `enemy.phase` is the number of a phase and not that of a
 * column. Titles are translated at each call and not kept.
 */
#include "stages/stage_table.h"

#include "common/translation.h"
#include "core/unit_enums.h"
#include "stages/difficulty.h"

#include <algorithm>

DEFINE_CLASS(StageTable)

void StageReference::SubInitializeData(const InstanceScheme& row)
{
    displayIdx = row["display_idx"];
    translation = {row["key_title"], row["key_description"]};
    ticket = {row["ticket_model"], row["ticket_amount"]};
    scene = {row["scene_bgm"], row["scene_pathway"], row["scene_background"], row["app_background"]};
    row.IgnoreColumns({"scene_core"});
    enemy.model = row["enemy_model"];
    enemy.core = row["enemy_core"];
    enemy.timer = row["enemy_phase_timer"];
    static constexpr const char* waves[] = {"enemy_phase_0", "enemy_phase_1", "enemy_phase_2", "enemy_phase_3",
                                            "enemy_phase_4", "enemy_phase_5", "enemy_phase_6", "enemy_phase_7",
                                            "enemy_phase_8", "enemy_phase_9"};
    enemy.phase.reserve(std::size(waves));
    for (const char* wave : waves) {
        StageEnemyData::PhaseData phase = row[wave];
        // Queries without a valid app are dropped first, so a column that holds only such queries
        // counts as empty too. With enemies in columns 0, 2 and 5, the phases get the indexes 0, 1
        // and 2.
        std::erase_if(phase, [](const QueryData& who) { return StringValidationExtension::IsNotValid(who.app); });
        // An empty column doesn't count as a phase: the next column takes its index.
        if (!phase.empty()) enemy.phase.push_back(std::move(phase));
    }
    // Every stage needs a first phase to start with, even if it has no enemies.
    if (enemy.phase.empty()) enemy.phase.emplace_back();
    // Context, index and quality must be filled by now, because the identifier is built from them.
    MID = StageExtension::ToStageMID(context, idx, quality);
}

bool StageReference::HasEnemy(UnitRankName rank) const
{
    // Only the key is compared, so "Elite=0" would count as having an elite enemy.
    const auto hasRank = [&](const QueryClauseData& clause) { return clause.key == EnumName(rank); };
    return std::ranges::any_of(enemy.phase, [&](const StageEnemyData::PhaseData& wave) {
        return std::ranges::any_of(
            wave, [&](const QueryData& query) { return std::ranges::any_of(query.clauseData, hasRank); });
    });
}

std::string StageReference::GetDisplayTitle() const
{
    return InDifficulty(quality, Translation::Get(isSiege() ? siegeTitleFormat : displayTitleFormat, displayIdx));
}

std::string StageReference::GetNameInSentence() const
{
    // The quality is part of the key, as in "Stage_Nightmare_InSentence_FORMAT", so each quality
    // needs its own text.
    return Translation::Get(FormatText("Stage_{0}_InSentence_FORMAT", quality), displayIdx);
}

std::string StageReference::GetLocationName() const
{
    return Translation::Get(translation.title);
}

StageReference* StageTable::Find(ContextName context, StageQuality quality, int idx)
{
    StageReference* nearest = nullptr;
    for (StageReference* stage : i->referenceList()) {
        // The rows may be in any order. With rows 1, 5 and 10, index 7 finds row 5, and index 0
        // finds none.
        if (stage->context != context || stage->quality != quality || stage->idx > idx) continue;
        if (!nearest || stage->idx > nearest->idx) nearest = stage;
    }
    return nearest;
}
