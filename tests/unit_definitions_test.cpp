// Tests the tables of units and the small tables around them: what rows inherit, and how they are found.
#include "account/account_settings.h"
#include "account/storages.h"
#include "complaints.h"
#include "engine/application.h"
#include "engine/save_package.h"
#include "loaded_tables.h"
#include "stages/stage_bonuses.h"
#include "units/faction_relation.h"
#include "units/force_buff.h"
#include "units/formation.h"
#include "units/level_tables.h"
#include "units/mob_tables.h"
#include "units/relic.h"
#include "units/salvage_refund.h"
#include "units/unit_attribute_data.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"
#include "units/value_modifier_extension.h"

#include <gtest/gtest.h>

namespace {
struct UnitRows {
    // Writes the rows as the whole unit table and loads just that table, so units made this way
    // can be checked without figures or abilities.
    explicit UnitRows(const std::string& items)
    {
        WriteTable("UnitTable", items);
        LoadTables({"UnitTable"});
    }
    // Rows are counted from 0 in the order in which they were written. They belong to the global
    // table, and this struct keeps nothing of its own.
    const UnitReference* Make(int row) const { return UnitTable::i->referenceList()[row]; }
};
}

TEST(UnitDefinitions, EmptyCellsComeFromTheParent)
{
    // The rows form a chain from A to Base to Root. Each parent is written after its child, so
    // parents must be found by prototype_id whatever the order of the rows.
    const UnitRows table(R"(
        <Item><model>A</model><parent>Base</parent><attribute_rarity>Rare</attribute_rarity><attribute_rank>Hero</attribute_rank>
            <power_base>0</power_base><attribute_race>None</attribute_race>
            <contextual_boost_to_stopped>0.7</contextual_boost_to_stopped></Item>
        <Item><prototype_id>Base</prototype_id><model>B</model><parent>Root</parent><star>7</star><power_base>100</power_base>
            <attribute_race>Orc</attribute_race><attribute_faction>Player</attribute_faction>
            <ability_aura_live> Glow , Dread</ability_aura_live></Item>
        <Item><prototype_id>Root</prototype_id><vision>8</vision><health_base>50</health_base>
            <health_leveling>0.1</health_leveling><health_upgrading>0.5</health_upgrading>
            <motion_idle_state>Idle</motion_idle_state><motion_move_type>Linear</motion_move_type>
            <motion_move_speed_factor_movement>2</motion_move_speed_factor_movement>
            <contextual_boost_to_stunned>0.3</contextual_boost_to_stunned><contextual_boost_to_boss>0.5</contextual_boost_to_boss>
            <contextual_resistance_fire>0.2</contextual_resistance_fire><regeneration_hit_bonus>4</regeneration_hit_bonus></Item>)");

    const auto unit = table.Make(0);
    // The two underscores in a row surround a cell that is empty in this row. Values from a parent
    // don't fill the gap, so a change to a parent leaves the identifiers of its children alone.
    EXPECT_EQ(unit->MID, "A__Rare_Hero") << "the identifier is made of the row's own cells";
    EXPECT_EQ(unit->model, "A");
    EXPECT_EQ(table.Make(2)->model, "");
    // The star comes from the direct parent, and vision below comes from the parent's parent, so
    // the search goes up the chain until a cell is filled.
    EXPECT_EQ(unit->star, 7);
    EXPECT_EQ(unit->maxGrade(), 5);
    EXPECT_EQ(unit->vision, 8);
    EXPECT_EQ(unit->power.baseValue(), 0) << "a written 0 wins over the parent's value";
    EXPECT_EQ(unit->attribute.race(), UnitRaceName::None) << "and so does a written None";
    EXPECT_EQ(unit->attribute.faction(), UnitFactionName::Player);
    EXPECT_EQ(unit->attribute.tag()[0], SearchAttribute::Player);
    EXPECT_EQ(table.Make(1)->attribute.tag()[10], SearchAttribute::Orc);
    // Lists are separated by commas, and the spaces around the names are removed.
    EXPECT_EQ(unit->abilityAuraLive, (std::vector<std::string>{"Glow", "Dread"}));

    // This is a copy, so setting the grade and level leaves the row in the table unchanged.
    LevelingFloat health = unit->health;
    health.SetGrade(2);
    health.SetLevel(2);
    // Growth is multiplied, not added. Grades count from 0, so grade 2 applies the factor 1.5
    // twice. Levels count from 1, so level 2 applies 1.1 once. The result is 123.75.
    EXPECT_FLOAT_EQ(health.value(), 50 * 1.5f * 1.5f * 1.1f);
    // The boosts are inherited one by one. A writes just `stopped`, and this must not cut it off
    // from the `stunned` and `boss` values of Root.
    EXPECT_EQ(unit->boost[ContextualFactor::stunned], 0.3f);
    EXPECT_EQ(unit->boost[ContextualFactor::stopped], 0.7f);
    EXPECT_EQ(unit->boost[ContextualFactor::boss], 0.5f);
    EXPECT_EQ(unit->resistance[ContextualFactor::fire], 0.2f);
    EXPECT_EQ(unit->regeneration.hit.bonus(), 4);
    // There is one column for hits, and it fills the bonus for skill hits as well.
    EXPECT_EQ(unit->regeneration.skillHit.bonus(), 4);
    // Just the state name is written in the table. The remaining parts are the defaults for a
    // motion without further cells.
    EXPECT_EQ(unit->motion.idle, (UnitMotion{"Idle", 0, MotionAbilityType::Self, PivotName::ORIGIN}));
    EXPECT_EQ(unit->motion.move.movement, MotionMoveType::Linear);
    EXPECT_EQ(unit->motion.move.movementSpeedFactor, 2);
}

TEST(UnitDefinitions, ColumnsSetTheirFields)
{
    // Each column has its own number or letter, so two columns that are mixed up in the reading
    // code give a wrong result here. Cells turns the short list of names and values into table
    // cells.
    const UnitRows table(
        "<Item>" +
        Cells("speed_movement=1&speed_rotation=2&recovery=3&power_upgrading=4&power_leveling=5&attack_power_factor=6"
              "&skill_power_factor=7&penetration_base=8&penetration_upgrading=9&penetration_leveling=10"
              "&critical_chance=11&critical_factor=12&critical_bonus=13&aggression=14&regeneration_live_factor=15"
              "&regeneration_live_bonus=16&regeneration_hit_factor=17&regeneration_kill_factor=18"
              "&regeneration_kill_bonus=19&defence_base=20&defence_upgrading=21&defence_leveling=22&block_chance=23"
              "&block_factor=24&block_bonus=25&ability_attack=A&ability_attack_special=B&ability_skill=C"
              "&ability_skill_special=D&ability_counter_self_damaged=E&ability_counter_self_retired=F"
              "&ability_hook_ally_damaged=G&ability_hook_ally_retired=H&ability_hook_enemy_damaged=I"
              "&ability_hook_enemy_retired=J&ability_aura_live=K&ability_aura_idle=L&ability_aura_move=M&base_exp=26") +
        "</Item>");
    const auto unit = table.Make(0);
    // A space follows each value, including the last, which explains the space at the end of the
    // expected texts.
    const auto join = [](auto... values) { return ((ToText(values) + " ") + ...); };
    // Puts the three parts of a growing value in the order base, upgrading, leveling, the order in
    // which the numbers rise in the table text.
    const auto growth = [&](const LevelingFloat& value) {
        return join(value.baseValue(), value.upgradingFactor(), value.levelingFactor());
    };
    EXPECT_EQ(join(unit->speed.movement, unit->speed.rotation, unit->recovery), "1 2 3 ");
    // No cell sets power_base, so the base is 0 while both growth factors are read.
    EXPECT_EQ(growth(unit->power), "0 4 5 ");
    EXPECT_EQ(join(unit->attackPowerFactor, unit->skillPowerFactor), "6 7 ");
    EXPECT_EQ(growth(unit->penetration), "8 9 10 ");
    EXPECT_EQ(join(unit->critical.chance(), unit->critical.factor(), unit->critical.bonus()), "11 12 13 ");
    EXPECT_EQ(unit->aggression, 14);
    const Regeneration& paid = unit->regeneration;
    EXPECT_EQ(join(paid.live.factor(), paid.live.bonus(), paid.hit.factor()), "15 16 17 ");
    EXPECT_EQ(join(paid.kill.factor(), paid.kill.bonus()), "18 19 ");
    EXPECT_EQ(growth(unit->defence), "20 21 22 ");
    EXPECT_EQ(join(unit->block.chance(), unit->block.factor(), unit->block.bonus()), "23 24 25 ");
    // The first four abilities are single names, and the others are lists. Joined in the order of
    // the columns they must spell the letters A to M.
    std::string abilities =
        unit->abilityAttack + unit->abilityAttackSpecial + unit->abilitySkill + unit->abilitySkillSpecial;
    // at(0) throws when a list is empty, so a column that wasn't read makes the test fail and
    // doesn't read past the end of the list.
    for (const auto* list :
         {&unit->abilityCounterSelfDamaged, &unit->abilityCounterSelfRetired, &unit->abilityHookAllyDamaged,
          &unit->abilityHookAllyRetired, &unit->abilityHookEnemyDamaged, &unit->abilityHookEnemyRetired,
          &unit->abilityAuraLive, &unit->abilityAuraIdle, &unit->abilityAuraMove})
        abilities += list->at(0);
    EXPECT_EQ(abilities, "ABCDEFGHIJKLM");
    EXPECT_EQ(unit->baseExp, 26);
}

TEST(UnitDefinitions, FindTheirFigureAndAbilities)
{
    WriteTable("UnitFigureTable", R"(
        <Item><model>Giant</model><prefab_scale>2</prefab_scale><key_title>Name</key_title>
            <fx_retire_hit_center>Ash</fx_retire_hit_center><fx_expire_shadow>Dust</fx_expire_shadow></Item>)");
    WriteTable("AbilityTable", R"(
        <Item><model>Hit</model><main_power_caster_base>1.25</main_power_caster_base><main_range_max>5.5</main_range_max></Item>)");
    WriteTable("UnitTable", R"(
        <Item><model>A</model><star>1</star><figure>Giant</figure><figure_scale>1.5</figure_scale>
            <power_base>120</power_base><attack_power_factor>0.5</attack_power_factor><ability_attack>Hit</ability_attack></Item>
        <Item><model>A</model><star>2</star><figure>giant</figure><figure_scale>1.5</figure_scale></Item>)");
    // The unit refers to a figure and an ability by name, so the three tables are written first
    // and then loaded together.
    LoadTables({"UnitTable", "UnitFigureTable", "AbilityTable"});
    // The lines below use these rows through their pointers, so the test has to stop if either is
    // missing.
    ASSERT_TRUE(UnitTable::Find("A", 1) && UnitTable::Find("A", 2));
    // The scale of the figure is multiplied by the unit's own factor: 2 * 1.5 = 3.
    EXPECT_EQ(UnitTable::Find("A", 1)->scale(), 3);
    // Names are compared with regard to case, so "giant" doesn't find "Giant". The unit itself is
    // still loaded, and callers have to expect a null figure.
    EXPECT_EQ(UnitTable::Find("A", 2)->figure(), nullptr);
    EXPECT_EQ(UnitTable::Find("A", 3), nullptr);

    std::string shown;
    // A property holds a function in place of finished text, so the caller chooses the number
    // format. N1 gives one decimal.
    for (const auto& [key, text] : UnitTable::Find("A", 1)->display().property) shown += key + ' ' + text("N1") + ' ';
    // The attack power is 120 * 0.5 * 1.25 = 75: the unit's power, its attack factor and the
    // factor of its ability. The skill power is 0 because the unit has no skill factor. The range
    // comes from the ability.
    EXPECT_EQ(shown, "_Power_Attack 75.0 _Power_Skill 0.0 Health 0.0 Attack_Main_Range 5.5 ");

    const UnitFigureReference& figure = *UnitTable::Find("A", 1)->figure();
    // One filled cell makes the other places of its group empty text, except for the first, which
    // stays "None". The group on the next line has no filled cell and keeps "None" in all five
    // places.
    EXPECT_EQ(figure.fx.retire.hit, FXAttachment("None", "", "Ash", "", ""));
    EXPECT_EQ(figure.fx.retire.abshit, FXAttachment("None", "None", "None", "None", "None"));
    EXPECT_EQ(figure.fx.expire.shadow, "Dust");
    // A missing description is left empty, and a missing colour becomes white.
    EXPECT_EQ(figure.translation, (TranslationData{"Name", "", "ffffff"}));
}

TEST(UnitAttributes, EachValueHasOneSavedInstance)
{
    InstallSettings();
    LoadTables({"UnitRankTable", "UnitRaceTable", "UnitRelationTable", "UnitFactionTable"});
    // The save file has one entry for each real rank after the ID. None and All don't appear,
    // since they have no instance to be saved.
    EXPECT_EQ(SavePackage::Tags("Default/UnitRank.txt"),
              (std::vector<std::string>{"ID", "Minion", "Regular", "Elite", "Champion", "Hero", "Boss"}));
    // Goes through the whole enum, so a race that is added without a row in the table is reported
    // by name. None and All must have no row.
    for (const auto& [name, race] : EnumList<UnitRaceName>())
        EXPECT_EQ(UnitRaceTable::Find(race) != nullptr, race != UnitRaceName::None && race != UnitRaceName::All)
            << name;
    ASSERT_TRUE(UnitFactionTable::Find(UnitFactionName::Bot));
    EXPECT_EQ(UnitFactionTable::Find(UnitFactionName::Bot)->snapshot->equip.size(), 3u);
    EXPECT_EQ(UnitRankTable::Find(UnitRankName::All), nullptr);

    UnitRank& boss = *UnitRankTable::Find(UnitRankName::Boss);
    EXPECT_EQ(boss.reference->translation,
              (TranslationData{"Enum_Rank_Boss_Title", "Enum_Rank_Boss_Description", "E5605AFF"}));
    // This is the largest number that fits into 32 unsigned bits. One more kill must give
    // 4294967296 and not start again at 0, both in memory and in the save.
    boss.snapshot->count_kill = 4294967295;
    boss.AddKillCount();
    // A frame passes before the tables are loaded again, so that the changed count can be saved
    // first.
    FrameLoop::Step(0.02f);
    LoadTables({"UnitRankTable", "UnitRaceTable", "UnitFactionTable"});
    // The rank is looked up anew, because the count has to come from the instance that exists
    // after loading and not from the reference taken before.
    EXPECT_EQ(UnitRankTable::Find(UnitRankName::Boss)->ToString(),
              "<color=#FFFFFF>Boss</color> => killCount: 4294967296");

    UnitModelAttributeData definition;
    definition.Set(UnitFactionName::Player);
    definition.Set(UnitRaceName::Orc);
    // The faction given here replaces the one in the definition, so a unit that is defined for the
    // player can fight for the bot. The race is taken over unchanged.
    UnitAttributeData live(definition, UnitFactionName::Bot);
    EXPECT_EQ(live.tag()[0], SearchAttribute::Bot);
    // The entities are the shared instances of the tables, so they are compared by address. An
    // attribute that isn't set, such as the rank below, gives null.
    EXPECT_EQ(live.entity().faction, UnitFactionTable::Find(UnitFactionName::Bot));
    EXPECT_EQ(live.entity().race, UnitRaceTable::Find(UnitRaceName::Orc));
    EXPECT_EQ(live.entity().rank, nullptr);
    // One call has to update both the entity and the tag that appears in the text.
    live.Set(UnitRankName::Boss);
    EXPECT_EQ(live.entity().rank, UnitRankTable::Find(UnitRankName::Boss));
    EXPECT_EQ(live.ToString(), "Bot, None, Boss, None, None, None, None, None, None, Orc, None");
}

TEST(UnitTables, FindTheirRows)
{
    AccountSettings& settings = CreateAsset<AccountSettings>();
    // This factor is used for the Rare fees further down, so the settings are prepared before the
    // tables are loaded and read.
    settings.unitLevelUpCostFactor.Rare = 1.5f;
    FrameLoop::StartCoroutine(WorldSettings::Install({&settings}));

    WriteTable("UnitLevelTable", R"(
        <Item><category>Combatant</category><idx>12</idx><fee_0_model>Gold</fee_0_model><fee_0_amount>3</fee_0_amount>
            <fee_1_model>Gem</fee_1_model><fee_1_amount>5</fee_1_amount></Item>)");
    // The amount is the largest unsigned 32-bit number, which a signed 32-bit field couldn't hold.
    WriteTable("UnitGradeTable", "<Item><idx>3</idx><level_capacity>40</level_capacity><star>2</"
                                 "star><fee_0_amount>4294967295</fee_0_amount></Item>");
    // The second row has no size. It is there to make 1 the highest index, so that IsMax can tell
    // the two levels apart.
    WriteTable("BagLevelTable", "<Item><idx>0</idx><spec_bag_size>20</spec_bag_size></Item><Item><idx>1</idx></Item>");
    WriteTable("MobRankTable", "<Item><rank>Boss</rank><scale>2</scale></Item><Item><rank>None</rank></Item>");
    WriteTable("MobGroupTable", R"(
        <Item><model>Wood</model><model_regular>Wolf, Bat</model_regular><model_boss>Wolf</model_boss></Item>)");
    WriteTable("FactionRelationTable",
               "<Item><caster>Player</caster><target>Bot</target><relation>Enemy</relation></Item>");
    // The second asset is named "none", which marks an unused place. Its amount of 1 must not
    // produce a reward, so the list found below has a single entry.
    WriteTable("SalvageRefundTable", R"(
        <Item><type>Item</type><quality>Rare</quality><asset_0_model>Gold</asset_0_model><asset_0_amount>9</asset_0_amount>
            <asset_1_model>none</asset_1_model><asset_1_amount>1</asset_1_amount></Item>)");
    WriteTable("ReentryBonusTable", R"(
        <Item><context>Scenario</context><from>1</from><to>10</to><reward_0_model>Gold</reward_0_model>
            <reward_0_amount>7</reward_0_amount></Item>)");
    WriteTable("UnitEffectTable", "<Item><model>Might</model><property>PowerBase</property><method>FactorAdd</method>"
                                  "<amount>0.25</amount></Item>");
    WriteTable("ForceBuffTable",
               "<Item><model>Horde</model><effect>Might</effect></Item><Item><model>Hell</model></Item>");
    // No effect has the name "Nothing". The bonus must then be null, and the last check of this
    // test shows that no complaint is made about it.
    WriteTable("FormationTable",
               "<Item><model>Wall</model><option_all>Might</option_all><option_rear>Nothing</option_rear></Item>");
    WriteTable("RelicTable", "<Item><model>Coal</model><option>Might</option></Item>");
    LoadTables(ShippedTables());

    const UnitLevelReference& level = *UnitLevelTable::Find(UnitCategoryName::Combatant, 12);
    EXPECT_EQ(level.MID, "Combatant_12");
    // With Rarity::All the fees are those of the table, without a factor.
    EXPECT_EQ(level.RequirementOf(Rarity::All), (LevelFees{{{"Gold", 3}, {"Gem", 5}}}));
    // The factor gives 4.5 and 7.5, and halves are rounded to the even neighbour, so the fees
    // become 4 and 8. Rounding up would give 5 and 8.
    EXPECT_EQ(level.RequirementOf(Rarity::Rare), (LevelFees{{{"Gold", 4}, {"Gem", 8}}}));
    EXPECT_EQ(UnitLevelTable::Find(UnitCategoryName::Turret, 12), nullptr);
    // The identifier contains the level capacity too, although the search needs just the index and
    // the star.
    EXPECT_EQ(UnitGradeTable::Find(3, 2)->MID, "3_40_2");
    // A fee without a model keeps its amount, and a fee with no cells is still present as an empty
    // entry.
    EXPECT_EQ(UnitGradeTable::Find(3, 2)->requirement, (LevelFees{{{"", 4294967295}, {"", 0}}}));
    EXPECT_EQ(BagLevelTable::Find(0)->spec.size, 20);
    EXPECT_FALSE(BagLevelTable::IsMax(0));
    EXPECT_TRUE(BagLevelTable::IsMax(1));

    EXPECT_EQ(MobRankTable::Find(UnitRankName::Boss)->scale, 2);
    // There is no row for Elite, but the search still returns one with the neutral scale 1, so the
    // caller needn't check for null here.
    EXPECT_EQ(MobRankTable::Find(UnitRankName::Elite)->scale, 1);
    const MobGroupReference& group = *MobGroupTable::Find("Wood");
    // The lists of the ranks are joined without removing repeated names: Wolf is both a regular
    // mob and a boss, so it appears twice.
    EXPECT_EQ(group.MIDs, (std::vector<std::string>{"Wolf", "Bat", "Wolf"}));
    EXPECT_EQ(group.rankedMIDs(UnitRankName::Boss), (std::vector<std::string>{"Wolf"}));
    // A rank without mobs gives an empty list.
    EXPECT_TRUE(group.rankedMIDs(UnitRankName::Minion).empty());

    EXPECT_EQ(FactionRelationTable::Find(UnitFactionName::Player, UnitFactionName::Bot), UnitRelationName::Enemy);
    // A relation holds in the written direction alone. The reverse pair needs its own row and is
    // None without it.
    EXPECT_EQ(FactionRelationTable::Find(UnitFactionName::Bot, UnitFactionName::Player), UnitRelationName::None);
    EXPECT_EQ(SalvageRefundTable::Find(SalvageRefundType::Item, "Rare")->asset,
              (std::vector<AssetReward>{{"Gold", 9}}));
    // The upper end of the range belongs to it, so 10 is found and 11 is not.
    EXPECT_EQ(ReentryBonusTable::Find(ContextName::Scenario, 10)->reward[0], (AssetReward{"Gold", 7}));
    EXPECT_EQ(ReentryBonusTable::Find(ContextName::Scenario, 11), nullptr);

    UnitEffectReference* might = UnitEffectExtension::ToUnitEffectModel("Might");
    // The text consists of the target, the property and the amount. "*+" stands for FactorAdd, so
    // 0.25 is added to a factor and not to the value.
    EXPECT_EQ(might->ToString(), "Self:PowerBase:*+0.25");
    // The buff refers to the same effect object that the search by name returns, not to a copy. A
    // buff with no effect cell has null.
    EXPECT_EQ(ForceBuffTable::i->referenceList()[0]->effect(), might);
    EXPECT_EQ(ForceBuffTable::i->referenceList()[1]->effect(), nullptr);
    Formation& wall = *FormationTable::i->FindFirstInstance();
    EXPECT_EQ(wall.reference->bonus.all, might);
    EXPECT_EQ(wall.reference->bonus.rear, nullptr);
    wall.SetFront(2);
    wall.SetRear(3);
    wall.SetDirty();
    // The total is the sum of front and rear: 2 + 3.
    EXPECT_EQ(wall.total(), 5);
    // A relic that was never raised starts at level 0.
    EXPECT_EQ(RelicTable::i->FindFirstInstance()->level(), 0);
    EXPECT_EQ(RelicTable::Find("Coal")->model, "Coal");
    EXPECT_EQ(RelicTable::Find("Ash"), nullptr);
    // Checked last, so it covers the loading and the searches above, including those that found
    // nothing.
    EXPECT_EQ(Complaints(), "");
}

TEST(UnitEffects, FormatTheirAmounts)
{
    UnitEffectReference effect;
    // Without a value format there is no text at all, not even a 0.
    EXPECT_EQ(UnitEffectExtension::ToValueText(effect), "");
    effect.valueFormat = "M";
    // The amounts are given as fractions and shown in hundredths, so 0.1 becomes 10. Equal ends
    // give one number, not a range, and an empty list gives 0.
    EXPECT_EQ(UnitEffectExtension::ToValueMinMaxText(effect, {"0.1", "0.1"}), "10");
    EXPECT_EQ(UnitEffectExtension::ToValueMinMaxText(effect, {}), "0");
    effect.rangeTextFormat = "{0} to {1}";
    // The larger amount is given first, but the text starts with the smaller one.
    EXPECT_EQ(UnitEffectExtension::ToValueMinMaxText(effect, {"0.25", "0.1"}), "10 to 25");

    // The pair separates the two methods: an added factor is shown as a percentage, and an added
    // value as a plain number.
    const ValueModifier quarter(ValueModifier::Method::FactorAdd, 0.25f), ten(ValueModifier::Method::ValueAdd, 10);
    EXPECT_EQ(ValueModifierExtension::ToValueText(quarter, UnitEffectProperty::BoostAll), "25%");
    EXPECT_EQ(ValueModifierExtension::ToValueText(ten, UnitEffectProperty::PowerBase), "10");
    EXPECT_EQ(ValueModifierExtension::ToValueText(ten, UnitEffectProperty::SkillCooltimeReductionOnKill), "10");
    // This property has no amount worth showing, so the text stays empty although the modifier
    // holds 10.
    EXPECT_EQ(ValueModifierExtension::ToValueText(ten, UnitEffectProperty::SetStunned), "");

    const auto modifier = effect.modifier();
    // The modifier is made once and then returned again. MakeData replaces it, so code that kept
    // the earlier one has to ask again after that call.
    EXPECT_EQ(effect.modifier(), modifier);
    effect.MakeData();
    EXPECT_NE(effect.modifier(), modifier);
}
