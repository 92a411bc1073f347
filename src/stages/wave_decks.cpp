/*
 * Turns the queries of a stage's definition into the decks of one phase. Fill picks a builder for
 * each faction and category, DrawEnemies draws random units by rank, and ToDeck moves them into
 * slots. In between, units travel as a list whose index is the slot and whose `nullptr` entries
 * are empty slots. Mistakes in the data are logged and skipped, so a bad clause costs only its own
 * units.
 */
#include "stages/wave_decks.h"

#include "account/account.h"
#include "core/collections.h"
#include "core/type_parsing.h"
#include "engine/log.h"
#include "stages/battle_matrices.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "units/mob_tables.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <algorithm>

namespace {

using Units = std::vector<Unit*>;

int ReadCount(const std::string& text)
{
    int count = 0;
    if (!ReadValue(text, count)) Log::Error(FormatText("Mob Count Not Found: {0}", text));
    return count;
}

// Creates the enemies that the queries ask for, such as "Regular=3", until all slots are taken.
Units DrawEnemies(const std::vector<QueryData>& queryList, UnitCategoryName category, const MobGroupReference& mobGroup,
                  const DifficultyMatrixReference& levelTable)
{
    Units enemies;
    // Both the category and the mob group must match. The same queries are used for combatants,
    // turrets and cores, and this filter tells the calls apart.
    const std::vector<UnitReference*> group = UnitTable::i->FindReferences([&](const UnitReference& unit) {
        return unit.attribute.category() == category && ArrayExtension::Contains(mobGroup.MIDs, unit.model);
    });
    // Returning before the clauses are read keeps the log quiet for a category that the mob group
    // doesn't have.
    if (group.empty()) return enemies;
    for (const QueryData& query : queryList) {
        if (query.app != EnumName(UnitFactionName::Bot)) continue;
        for (const QueryClauseData& clause : query.clauseData) {
            UnitRankName rank;
            if (!ReadValue(clause.key, rank)) {
                Log::Error(FormatText("Mob Rank Not Found: {0} x {1}", clause.key, clause.value));
                continue;
            }
            const std::vector<std::string>& models = mobGroup.rankedMIDs(rank);
            std::vector<UnitReference*> candidates;
            // A candidate needs the rank in its own attributes and must also be listed under that
            // rank in the mob group.
            std::ranges::copy_if(group, std::back_inserter(candidates), [&](const UnitReference* unit) {
                return unit->attribute.rank() == rank && ArrayExtension::Contains(models, unit->model);
            });
            if (candidates.empty()) {
                Log::Error(FormatText("Ranked Mob Model List Empty: {0} x {1} ({2})", clause.key, clause.value,
                                      ListExtension::Join(models, ",")));
                continue;
            }
            // Each draw is independent, so the same model can come up repeatedly. The limit is
            // shared by all clauses, and earlier ones go first: with two slots left, "Regular=3"
            // creates two enemies.
            for (int left = ReadCount(clause.value); left > 0 && enemies.size() < Deck::slotsOfWave; --left)
                enemies.push_back(&Unit::Create(false, UnitFactionName::Bot, levelTable.ToEnemyLevel(rank),
                                                *ListExtension::GetRandomElement(candidates)));
        }
    }
    return enemies;
}

std::string ValueOf(const QueryData& query, std::string_view key)
{
    // If a key occurs twice, the first clause counts.
    const auto clause = std::ranges::find(query.clauseData, key, &QueryClauseData::key);
    return clause == query.clauseData.end() ? std::string() : clause->value;
}

Deck* ToDeck(ContextName context, UnitFactionName faction, const Units& places)
{
    // No units means no deck, which lets Fill tell from the core's deck whether the queries
    // supplied a core.
    if (std::ranges::none_of(places, [](const Unit* unit) { return unit; })) return nullptr;
    Deck& deck = Deck::CreateForWave(context, faction);
    for (std::size_t i = 0; i < places.size(); ++i)
        if (places[i]) deck.slot.SetSlotUnit(static_cast<int>(i), places[i]);
    return &deck;
}

// Puts the enemies of a siege into their slots. The guards of phase 0 take the first slots, in front of the nest.
// Enemies of later phases fill the slots from the last one, at the foot of the nest.
Deck* ToSiegeDeck(const Phase& phase, UnitCategoryName category)
{
    const Stage& stage = *phase.stage;
    Units enemies = DrawEnemies(stage.reference->enemy.phase[phase.idx], category, *stage.mobGroup, *stage.levelTable);
    // Padding must come before the reversal. Three enemies A, B and C then end up with A in the
    // last slot, B before it and C before that. Without the padding they would only swap places
    // within the first three slots.
    enemies.resize(Deck::slotsOfWave);
    if (phase.idx > 0) std::ranges::reverse(enemies);
    return ToDeck(stage.context->stageModel(), UnitFactionName::Bot, enemies);
}

// Creates a deck with the nest that the stage's definition names, or returns `nullptr` if it names none.
Deck* ToCoreDeck(const Stage& stage)
{
    const std::string& model = stage.reference->enemy.core;
    if (!StringValidationExtension::IsValid(model)) return nullptr;
    UnitReference* unit = UnitTable::Find(model);
    if (!unit) {
        Log::Error(FormatText("Enemy Core Not Found: {0}", model));
        return nullptr;
    }
    const int level = stage.levelTable->ToEnemyLevel(unit->attribute.rank());
    // A list with a single entry puts the nest into slot 0.
    return ToDeck(stage.context->stageModel(), UnitFactionName::Bot,
                  {&Unit::Create(false, UnitFactionName::Bot, level, *unit)});
}

// Returns whether guests help: only on Normal, in stages beyond the furthest one that the player has won.
bool HasGuests(const Stage& stage)
{
    // The comparison is strict: if the furthest stage is 12, stage 12 has no guests and stage 13
    // has them. Once the player's furthest quality is above Normal, guests no longer appear on
    // Normal either.
    return Account::i && stage.quality() == StageQuality::Normal &&
           Account::i->GetScenarioMaxStageQuality() == StageQuality::Normal &&
           Account::i->GetScenarioMaxStageIndex() < stage.idx;
}
}

Units StageExtension::ToBotUnitList(const std::vector<QueryData>& queryList, UnitCategoryName category,
                                    const MobGroupReference& mobGroup, const DifficultyMatrixReference& levelTable)
{
    Units enemies = DrawEnemies(queryList, category, mobGroup, levelTable);
    // The empty slots are added before the shuffle, so that gaps are spread among the enemies too.
    enemies.resize(Deck::slotsOfWave);
    return category == UnitCategoryName::Core ? enemies
                                              : ListExtension::Shuffle(enemies); // a core only has a post in slot 0
}

Units StageExtension::ToGuestUnitList(const std::vector<QueryData>& queryList,
                                      const DifficultyMatrixReference& levelTable)
{
    Units places(Deck::slotsOfWave);
    for (const QueryData& query : queryList) {
        if (query.app != EnumName(UnitFactionName::Guest)) continue;
        const std::string model = ValueOf(query, "Model");
        const int slot = ReadCount(ValueOf(query, "Slot"));
        UnitReference* unit = UnitTable::Find(model);
        // The range check protects the access to `places` below, as the slot comes straight from
        // the data.
        if (!unit || slot < 0 || slot >= Deck::slotsOfWave) {
            Log::Error(FormatText("Guest Not Found: {0} at {1}", model, slot));
            continue;
        }
        // A later query for the same slot replaces the earlier guest. That guest must be disposed
        // here, because no deck will hold it.
        if (places[slot]) places[slot]->Dispose();
        // Guests get the level of a regular enemy, whatever their own rank is.
        places[slot] =
            &Unit::Create(false, UnitFactionName::Guest, levelTable.ToEnemyLevel(UnitRankName::Regular), *unit);
    }
    return places;
}

Deck* StageExtension::ToNpcDeck(const std::vector<QueryData>& queryList, ContextName contextName,
                                UnitFactionName faction, UnitCategoryName category, const MobGroupReference& mobGroup,
                                const DifficultyMatrixReference& levelTable)
{
    if (faction == UnitFactionName::Bot)
        return ToDeck(contextName, faction, ToBotUnitList(queryList, category, mobGroup, levelTable));
    if (faction == UnitFactionName::Guest) return ToDeck(contextName, faction, ToGuestUnitList(queryList, levelTable));
    return nullptr;
}

void WaveDecks::Fill(Phase& phase)
{
    const Stage& stage = *phase.stage;
    const StageEnemyData::PhaseData& queries = stage.reference->enemy.phase[phase.idx];
    // The mob group and the level table are dereferenced below, so without either of them the
    // phase keeps the decks it has.
    if (queries.empty() || !stage.mobGroup || !stage.levelTable) return;
    using enum UnitCategoryName;
    const auto makeDeck = [&](UnitFactionName faction, UnitCategoryName category) {
        // Only combatants and turrets of a siege have a fixed order of slots. A core takes the
        // common path, which leaves it in slot 0.
        if (faction == UnitFactionName::Bot && category != Core && stage.mode() == StageMode::Siege)
            return ToSiegeDeck(phase, category);
        return StageExtension::ToNpcDeck(queries, stage.context->stageModel(), faction, category, *stage.mobGroup,
                                         *stage.levelTable);
    };
    // Each call reads all queries again with a full set of slots. "Regular=3" can therefore give
    // three combatants and also three turrets, if the mob group has both.
    phase.enemy.combatant = makeDeck(UnitFactionName::Bot, Combatant);
    phase.enemy.turret = makeDeck(UnitFactionName::Bot, Turret);
    phase.enemy.core = makeDeck(UnitFactionName::Bot, Core);
    // A core drawn by the queries takes precedence over the nest named in the definition. Only
    // phase 0 falls back to that nest, so later phases don't add another one.
    if (phase.idx == 0 && !phase.enemy.core) phase.enemy.core = ToCoreDeck(stage);
    if (HasGuests(stage)) phase.guest.combatant = makeDeck(UnitFactionName::Guest, Combatant);
}
