#include "stages/wave_decks.h"

#include "account/account.h"
#include "core/collections.h"
#include "core/type_parsing.h"
#include "platform/log.h"
#include "stages/battle_matrices.h"
#include "stages/context.h"
#include "stages/deck.h"
#include "stages/stage.h"
#include "units/mob_tables.h"
#include "units/unit.h"
#include "units/unit_table.h"

#include <algorithm>

namespace {

// A unit for each slot, or none.
using Places = std::array<Unit*, Deck::slotsOfWave>;

int ReadCount(const std::string& text)
{
    int count = 0;
    if (!ReadValue(text, count)) Log::Error(FormatText("Mob Count Not Found: {0}", text));
    return count;
}

// For each clause of the queries, such as "Regular=3", so many of that rank, as far as there are slots.
std::vector<Unit*> DrawFoes(const Stage& stage, const StageEnemyData::PhaseData& queries, UnitCategoryName category)
{
    std::vector<Unit*> foes;
    const std::vector<UnitReference*> group = UnitTable::i->FindReferences([&](const UnitReference& unit) {
        return unit.attribute.category() == category && ArrayExtension::Contains(stage.mobGroup->MIDs, unit.model);
    });
    if (group.empty()) return foes;
    for (const QueryData& query : queries) {
        if (query.app != EnumName(UnitFactionName::Bot)) continue;
        for (const QueryClauseData& clause : query.clauseData) {
            UnitRankName rank;
            if (!ReadValue(clause.key, rank)) {
                Log::Error(FormatText("Mob Rank Not Found: {0} x {1}", clause.key, clause.value));
                continue;
            }
            const std::vector<std::string>& models = stage.mobGroup->rankedMIDs(rank);
            std::vector<UnitReference*> candidates;
            std::ranges::copy_if(group, std::back_inserter(candidates), [&](const UnitReference* unit) {
                return unit->attribute.rank() == rank && ArrayExtension::Contains(models, unit->model);
            });
            if (candidates.empty()) {
                Log::Error(FormatText("Ranked Mob Model List Empty: {0} x {1} ({2})", clause.key, clause.value,
                                      ListExtension::Join(models, ",")));
                continue;
            }
            for (int left = ReadCount(clause.value); left > 0 && foes.size() < Deck::slotsOfWave; --left)
                foes.push_back(&Unit::Create(false, UnitFactionName::Bot, stage.levelTable->ToEnemyLevel(rank),
                                             *ListExtension::GetRandomElement(candidates)));
        }
    }
    return foes;
}

// They stand anywhere, but a core has its own place, the first. In a siege the first wave guards it in the foremost
// places, and the others come out behind it.
Places Arrange(const std::vector<Unit*>& foes, UnitCategoryName category, const Phase& phase)
{
    Places places{};
    std::ranges::copy(foes, places.begin());
    if (category == UnitCategoryName::Core) return places;
    if (phase.stage->mode() != StageMode::Siege) return ListExtension::Shuffle(places);
    if (phase.idx > 0) std::ranges::reverse(places);
    return places;
}

std::string ValueOf(const QueryData& query, std::string_view key)
{
    const auto clause = std::ranges::find(query.clauseData, key, &QueryClauseData::key);
    return clause == query.clauseData.end() ? std::string() : clause->value;
}

// Each query names one guest and his place: "Guest?Model=Ignar&Slot=7".
Places InviteGuests(const Stage& stage, const StageEnemyData::PhaseData& queries)
{
    Places places{};
    for (const QueryData& query : queries) {
        if (query.app != EnumName(UnitFactionName::Guest)) continue;
        const std::string model = ValueOf(query, "Model");
        const int slot = ReadCount(ValueOf(query, "Slot"));
        UnitReference* unit = UnitTable::Find(model);
        if (!unit || slot < 0 || slot >= Deck::slotsOfWave) {
            Log::Error(FormatText("Guest Not Found: {0} at {1}", model, slot));
            continue;
        }
        if (places[slot]) places[slot]->Dispose();
        places[slot] =
            &Unit::Create(false, UnitFactionName::Guest, stage.levelTable->ToEnemyLevel(UnitRankName::Regular), *unit);
    }
    return places;
}

// The night's own fire, which the stage names: it stands from the beginning, and only once.
Places FindCore(const Stage& stage)
{
    Places places{};
    const std::string& model = stage.reference->enemy.core;
    if (!StringValidationExtension::IsValid(model)) return places;
    if (UnitReference* unit = UnitTable::Find(model))
        places[0] =
            &Unit::Create(false, UnitFactionName::Bot, stage.levelTable->ToEnemyLevel(unit->attribute.rank()), *unit);
    else
        Log::Error(FormatText("Enemy Core Not Found: {0}", model));
    return places;
}

Deck* ToNpcDeck(const Stage& stage, UnitFactionName faction, const Places& places)
{
    if (std::ranges::none_of(places, [](const Unit* unit) { return unit; })) return nullptr;
    Deck& deck = Deck::CreateForWave(stage.context->stageModel(), faction);
    for (int i = 0; i < Deck::slotsOfWave; ++i)
        if (places[i]) deck.slot.SetSlotUnit(i, places[i]);
    return &deck;
}

// They help those who haven't held this place before.
bool HasGuests(const Stage& stage)
{
    return Account::i && stage.quality() == StageQuality::Normal &&
           Account::i->GetScenarioMaxStageQuality() == StageQuality::Normal &&
           Account::i->GetScenarioMaxStageIndex() < stage.idx;
}
}

void WaveDecks::Fill(Phase& phase)
{
    const Stage& stage = *phase.stage;
    const StageEnemyData::PhaseData& queries = stage.reference->enemy.phase[phase.idx];
    if (queries.empty() || !stage.mobGroup || !stage.levelTable) return;
    const auto makeFoes = [&](UnitCategoryName category) {
        return ToNpcDeck(stage, UnitFactionName::Bot, Arrange(DrawFoes(stage, queries, category), category, phase));
    };
    phase.enemy.combatant = makeFoes(UnitCategoryName::Combatant);
    phase.enemy.turret = makeFoes(UnitCategoryName::Turret);
    phase.enemy.core = makeFoes(UnitCategoryName::Core);
    if (phase.idx == 0 && !phase.enemy.core) phase.enemy.core = ToNpcDeck(stage, UnitFactionName::Bot, FindCore(stage));
    if (HasGuests(stage))
        phase.guest.combatant = ToNpcDeck(stage, UnitFactionName::Guest, InviteGuests(stage, queries));
}
