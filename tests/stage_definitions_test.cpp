// Tests how the tables of stages are read, with small tables written for the tests and with those of the game.
#include "complaints.h"
#include "loaded_tables.h"
#include "stages/battle_matrices.h"
#include "stages/creep.h"
#include "stages/stage_bonuses.h"
#include "stages/stage_table.h"
#include "units/level_tables.h"
#include "units/mob_tables.h"
#include "units/unit_table.h"

#include <gtest/gtest.h>
#include <set>

TEST(StageDefinitions, EachColumnThatNamesEnemiesIsAPhase)
{
    // Columns 0 and 1 hold text but name no enemies, so they make no phase. Column 3 is the only
    // one that does, and its closing None is dropped.
    WriteTable("StageTable", R"(
        <Item><context>Scenario</context><quality>Hell</quality><idx>7</idx><mode>Defence</mode><ticket_amount>-1</ticket_amount>
            <scene_bgm>Battle</scene_bgm><scene_pathway>Path</scene_pathway><scene_background>Field</scene_background>
            <enemy_phase_timer>60</enemy_phase_timer>
            <enemy_phase_0>None, all, Regular=3</enemy_phase_0><enemy_phase_1>NULL</enemy_phase_1>
            <enemy_phase_3>Bot?Regular=3&amp;Elite=1, Guest?Model=Ignar&amp;Slot=7, None</enemy_phase_3></Item>
        <Item><context>Lobby</context><mode>Camp</mode><display_idx>5</display_idx><enemy_phase_2>None</enemy_phase_2></Item>
        <Item><context>Scenario</context><quality>Hell</quality><idx>3</idx></Item>)");
    LoadTables({"StageTable"});

    const StageReference& stage = *StageTable::Find(ContextName::Scenario, StageQuality::Hell, 7);
    EXPECT_EQ(stage.MID, "Scenario_7_Hell");
    EXPECT_EQ(stage.ticket.amount, -1);
    EXPECT_EQ(stage.scene.bgm + stage.scene.pathway + stage.scene.background, "BattlePathField");
    EXPECT_EQ(stage.enemy.timer, 60);
    using Phases = std::vector<StageEnemyData::PhaseData>;
    // The part before the question mark says whom a query is for, and each key=value pair after it
    // becomes a clause. Values stay text, even if they are numbers.
    const StageEnemyData::PhaseData wave = {{"Bot", {{"Regular", "3"}, {"Elite", "1"}}},
                                            {"Guest", {{"Model", "Ignar"}, {"Slot", "7"}}}};
    EXPECT_EQ(stage.enemy.phase, Phases{wave});
    // The row gives neither quality nor idx, so it is found under Normal and 0. Its display_idx
    // plays no part in the search.
    const StageReference& camp = *StageTable::Find(ContextName::Lobby, StageQuality::Normal, 0);
    EXPECT_EQ(camp.enemy.phase, Phases(1)) << "a stage without enemies has one empty phase";

    // A stage without a row of its own uses the last row before it.
    EXPECT_EQ(StageTable::Find(ContextName::Lobby, StageQuality::Normal, 12), &camp);
    // The row for 3 stands after the one for 7 in the table, so the search goes by idx and not by
    // the order of the rows.
    EXPECT_EQ(StageTable::Find(ContextName::Scenario, StageQuality::Hell, 6)->idx, 3);
    // There is no row at or before 2, and the next line shows that the rows of another quality
    // aren't used instead.
    EXPECT_EQ(StageTable::Find(ContextName::Scenario, StageQuality::Hell, 2), nullptr);
    EXPECT_EQ(StageTable::Find(ContextName::Scenario, StageQuality::Normal, 7), nullptr);
    EXPECT_EQ(Complaints(), "");
}

TEST(StageDefinitions, FindsTheBonusesAndCreepsOfAStage)
{
    WriteTable("ClearBonusChestTable", R"(
        <Item><context>Scenario</context><quality>Hell</quality><stage_from>1</stage_from><stage_to>10</stage_to>
            <reward_0_model>Gold</reward_0_model><reward_0_amount_from>2</reward_0_amount_from>
            <reward_0_amount_to>5</reward_0_amount_to><reward_0_probability>2</reward_0_probability>
            <reward_1_model>Gem</reward_1_model><reward_2_model>Gold</reward_2_model>
            <reward_2_amount_from>2</reward_2_amount_from><reward_2_amount_to>5</reward_2_amount_to>
            <reward_2_probability>1</reward_2_probability></Item>
        <Item><context>Scenario</context><quality>Hell</quality><stage_from>11</stage_from><stage_to>20</stage_to></Item>)");
    WriteTable("ClearBonusTable", R"(
        <Item><context>Arena</context><from>1</from><to>3</to><reward_1_model>Gem</reward_1_model>
            <reward_1_amount>-4</reward_1_amount></Item>)");
    WriteTable("CreepChanceTable",
               "<Item><context>Scenario</context><from>2</from><to>4</to><model>Rat, Owl</model></Item>");
    WriteTable("CreepTable", "<Item><model>Rat</model><prefab>Creeps/Rat</prefab><health>3</health></Item>");
    LoadTables({"ClearBonusChestTable", "ClearBonusTable", "CreepChanceTable", "CreepTable"});

    // Both ends of the range belong to it: 10 is still in the first row, and 11 below is in the
    // second.
    const auto& chest = *ClearBonusChestTable::Find(ContextName::Scenario, StageQuality::Hell, 10);
    EXPECT_EQ(chest.MID, "Scenario_Hell_1-10");
    EXPECT_EQ(chest.table.size(), 3) << "equal rewards stay separate, and the one without a weight is never drawn";
    std::set<const AssetRangeReward*> drawn;
    // The weights are 2 and 1, so the rarer reward is missed by all 200 draws with a chance of
    // (2/3)^200, which is practically none.
    for (int i = 0; i < 200; ++i) drawn.insert(chest.table.Throw());
    // Rewards 0 and 2 have equal contents. Comparing addresses shows that each of them was drawn
    // and that the gem, which has no weight, was not.
    EXPECT_EQ(drawn, (std::set{&chest.reward[0], &chest.reward[2]}));
    EXPECT_EQ(*chest.table.Throw(), (AssetRangeReward{"Gold", 2, 5}));
    // A row without rewards is found, but there is nothing to draw from it, so the result is null.
    EXPECT_EQ(ClearBonusChestTable::Find(ContextName::Scenario, StageQuality::Hell, 11)->table.Throw(), nullptr);
    EXPECT_EQ(ClearBonusChestTable::Find(ContextName::Scenario, StageQuality::Normal, 1), nullptr);
    // The index comes from the column's name. The gem is in place 1 although the row has no reward
    // 0.
    EXPECT_EQ(ClearBonusTable::i->FindFirstReference()->reward[1], (AssetReward{"Gem", -4}));

    EXPECT_EQ(CreepChanceTable::Find(ContextName::Scenario, 4)->model, (std::vector<std::string>{"Rat", "Owl"}));
    EXPECT_EQ(CreepChanceTable::Find(ContextName::Scenario, 5), nullptr);
    Creep& rat = SceneObject::Create("Rat").Add<Creep>();
    rat.Initialize(*CreepTable::Find("Rat"), "Creeps/Rat");
    // The rat has 3 health, so the last two of the five taps must not bring it below 0.
    for (int tap = 0; tap < 5; ++tap) rat.OnClick();
    EXPECT_EQ(rat.health, 0);
    EXPECT_EQ(Complaints(), "");
}

TEST(BattleMatrices, GiveTheLevelsOfEnemiesAndTheFactorsOfDamage)
{
    WriteTable("DifficultyMatrixTable", R"(
        <Item><difficulty>4</difficulty><enemy_rank_regular_level>3</enemy_rank_regular_level>
            <enemy_rank_boss_level>10</enemy_rank_boss_level></Item>)");
    WriteTable("DamageMatrixTable", R"(
        <Item><caster>Fire</caster><target>Ice</target><deal>0.5</deal></Item>
        <Item><caster>Ranger</caster><target>Ice</target><deal>0.25</deal><heal>-1</heal></Item>
        <Item><caster>Fire</caster><target>Ice</target><deal>9</deal></Item>
        <Item><caster>900</caster><target>Ice</target><deal>9</deal></Item>)");
    LoadTables({"DifficultyMatrixTable", "DamageMatrixTable"});

    EXPECT_EQ(DifficultyMatrixTable::Find(4)->ToEnemyLevel(UnitRankName::Boss), 10);
    // The table has no level for heroes, so they get that of regular enemies.
    EXPECT_EQ(DifficultyMatrixTable::Find(4)->ToEnemyLevel(UnitRankName::Hero), 3);
    EXPECT_EQ(DifficultyMatrixTable::Find(5), nullptr);

    std::array caster = {SearchAttribute::Fire, SearchAttribute::Ranger};
    const std::array target = {SearchAttribute::Ice, SearchAttribute::All};
    // The factors of all matching pairs are added: 0.5 for Fire and 0.25 for Ranger. The second
    // row for Fire and Ice, with its 9, doesn't count, nor does the row for 900.
    EXPECT_EQ(DamageMatrixTable::Factor(caster, target, false), 0.75f);
    // Only the Ranger's row has a value for healing. The Fire row adds nothing to it.
    EXPECT_EQ(DamageMatrixTable::Factor(caster, target, true), -1);
    // The same array is changed in place, so a result that was remembered by its address would
    // show up here. Dark has no row, which leaves the Ranger's 0.25.
    caster[0] = SearchAttribute::Dark;
    EXPECT_EQ(DamageMatrixTable::Factor(caster, target, false), 0.25f)
        << "the factor follows the caster's current attributes";
    // The direction matters: there is no row in which Ice is the caster.
    EXPECT_EQ(DamageMatrixTable::Factor(target, caster, false), 0);
    EXPECT_EQ(Complaints(), "DamageMatrixTable, Fire_Ice: another row has the same name, and only that one is found\n");
}

// Counts the enemies of a rank in all phases. Fails if the stage's mob group has no unit of that rank.
static int CountOfRank(const StageReference& stage, UnitRankName rank)
{
    // Sums the numbers in the clauses, so Regular=3 in one phase and Regular=2 in another make 5.
    // Queries for anyone but Bot are passed over.
    int count = 0;
    for (const StageEnemyData::PhaseData& phase : stage.enemy.phase)
        for (const QueryData& query : phase)
            for (const QueryClauseData& clause : query.clauseData)
                if (query.app == "Bot" && clause.key == EnumName(rank))
                    count += StringAndGenericTypeExchangeExtension::ToType<int>(clause.value);

    // The group is dereferenced without a check, so callers must make sure beforehand that the
    // stage's mob group exists.
    const std::vector<std::string>& models = MobGroupTable::Find(stage.enemy.model)->rankedMIDs(rank);
    const auto isOfGroup = [&](const UnitReference& unit) {
        return unit.attribute.rank() == rank && unit.attribute.category() == UnitCategoryName::Combatant &&
               std::find(models.begin(), models.end(), unit.model) != models.end();
    };
    // A rank that the stage doesn't use needs no unit, so a count of 0 passes.
    EXPECT_TRUE(count == 0 || UnitTable::i->ReferenceExists(isOfGroup)) << EnumName(rank);
    return count;
}

TEST(StageDefinitions, EachNightHasEnemiesALevelAndABonus)
{
    InstallSettings();
    LoadAllTables();
    EXPECT_EQ(Complaints(), "");

    constexpr int stages = 200, stagesInChapter = 20;
    // Declared outside both loops, so the first night of a difficulty is compared with the last
    // night of the one before it. This relies on EnumList() giving the difficulties from easy to
    // hard.
    int lastLevel = 0;
    std::set<std::string> groups;
    for (const auto& [name, quality] : EnumList<StageQuality>()) {
        for (int idx = 1; idx <= stages; ++idx) {
            SCOPED_TRACE(StageExtension::ToStageMID(ContextName::Scenario, idx, quality));
            const StageReference* stage = StageTable::Find(ContextName::Scenario, quality, idx);
            // Find() falls back to an earlier row, so a result alone proves little. Comparing idx
            // shows that the night has a row of its own.
            ASSERT_TRUE(stage && stage->idx == idx);
            const DifficultyMatrixReference* difficulty = DifficultyMatrixTable::Find(stage->difficulty);
            const ClearBonusChestReference* bonus = ClearBonusChestTable::Find(ContextName::Scenario, quality, idx);
            ASSERT_TRUE(difficulty && bonus && MobGroupTable::Find(stage->enemy.model));
            // Without rewards that can be drawn, Throw() returns null.
            EXPECT_TRUE(bonus->table.Throw());
            const int level = difficulty->ToEnemyLevel(UnitRankName::Regular);
            EXPECT_GE(level, lastLevel) << "enemies never become weaker, nor do they from one difficulty to the next";
            lastLevel = level;
            groups.insert(stage->enemy.model);

            EXPECT_GT(CountOfRank(*stage, UnitRankName::Regular), 0);
            // The results are ignored: these two calls are made for the check inside, that the
            // group has units of any rank the stage asks for.
            CountOfRank(*stage, UnitRankName::Elite);
            CountOfRank(*stage, UnitRankName::Champion);
            // The comparison yields 1 or 0, so nights 20, 40 and so on need exactly one boss and
            // all others none.
            EXPECT_EQ(CountOfRank(*stage, UnitRankName::Boss), idx % stagesInChapter == 0)
                << "only the last night of a chapter has a boss";
        }
    }
    // 200 nights in chapters of 20 make ten chapters.
    EXPECT_GE(groups.size(), 10u) << "each chapter has its own enemies";
}
