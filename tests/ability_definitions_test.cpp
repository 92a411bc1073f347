// Tests the tables of abilities, buffs, particles and summons, and the texts that abilities fill from them.
#include "abilities/ability_fx.h"
#include "abilities/ability_snapshot.h"
#include "abilities/ability_summon.h"
#include "abilities/ability_table.h"
#include "abilities/buff_table.h"
#include "common/translation.h"
#include "complaints.h"
#include "loaded_tables.h"
#include "units/unit_effect.h"
#include "units/unit_table.h"

#include <gtest/gtest.h>

using Texts = std::vector<std::string>;

// The rows stand with children before parents: Strike takes cells from Blow, which takes cells
// from Root. Inheritance must therefore cover several levels and can't depend on a parent having
// been read first.
TEST(AbilityDefinitions, EmptyCellsInheritFromTheParentRow)
{
    // The order of these two rows matters, because the passives of Strike are compared with it
    // below.
    WriteTable("UnitEffectTable", "<Item><model>Might</model></Item><Item><model>Haste</model></Item>");
    WriteTable("AbilityTable", R"(
        <Item><model>Strike</model><parent>Blow</parent><cooltime>0</cooltime><main_target_relation>Ally</main_target_relation>
            <motion_hit_muzzle>WEAPON</motion_hit_muzzle><fx_model>None</fx_model>
            <projectile_passive>Haste, Might, Haste, Nothing</projectile_passive></Item>
        <Item><model>Blow</model><parent>Root</parent><main_power_caster_base>100</main_power_caster_base>
            <drain_hit_factor>0.1</drain_hit_factor><critical_chance>0.2</critical_chance><penetration_bonus>5</penetration_bonus>
            <buff_target>Burn, Slow</buff_target><splash_target_race>Orc</splash_target_race></Item>
        <Item><model>Root</model><cooltime>3</cooltime><splash_power_caster_base>0.5</splash_power_caster_base>
            <contextual_boost_to_stunned>0.3</contextual_boost_to_stunned><fx_model>Smoke</fx_model>
            <main_target_priority>Boss, HealthLow</main_target_priority></Item>
        <Item><model>Bare</model></Item>
        <Item><model>None</model><cooltime>7</cooltime></Item>
        <Item><model>Orphan</model><parent>None</parent></Item>)");
    LoadTables({"UnitEffectTable", "AbilityTable"});

    const AbilityReference& strike = *AbilityTable::Find("Strike");
    EXPECT_EQ(strike.cooltime, 0) << "an explicit 0 must override the parent's value";
    EXPECT_EQ(strike.fx, "None") << "an explicit None must override it, too";
    EXPECT_EQ(strike.main.relation, UnitRelationName::Ally);
    // The 100 comes from Blow. The last value is the stuck factor, which is 1 for a main target
    // when no cell sets it.
    EXPECT_EQ(strike.main.power, (AbilityPowerData{100, 0, 1}));
    EXPECT_EQ(strike.main.priority, (std::vector{SearchAttribute::Boss, SearchAttribute::HealthLow}));
    // Splash power is a share of the main power: 100 from Blow times 0.5 from Root gives 50. The
    // factors come from different ancestors, so the product is only right once both have been
    // inherited. The stuck factor of a splash stays 0, unlike that of the main target.
    EXPECT_EQ(strike.splash.power, (AbilityPowerData{50, 0, 0}));
    EXPECT_EQ(strike.splash.race, UnitRaceName::Orc);
    EXPECT_EQ(strike.motion.hit.muzzle, PivotName::WEAPON);
    EXPECT_EQ(strike.motion.move.muzzle, PivotName::ORIGIN);
    EXPECT_EQ(strike.boost[ContextualFactor::stunned], 0.3f);
    EXPECT_EQ(strike.critical.chance(), 0.2f);
    // Only the bonus has a cell. The chance must stay 0 and not pick up the critical_chance of the
    // same row.
    EXPECT_EQ(strike.penetration.chance(), 0);
    EXPECT_EQ(strike.penetration.bonus(), 5);
    EXPECT_EQ(strike.drain.skillHit.factor(), 0.1f);
    EXPECT_EQ(strike.drain.kill.factor(), 0);
    EXPECT_EQ(strike.buff.target, (Texts{"Burn", "Slow"}));
    // The cell lists Haste, Might, Haste, Nothing, and the result is Might, Haste. The second
    // Haste is dropped, and so is Nothing, which has no row in UnitEffectTable.
    EXPECT_EQ(strike.projectile.passiveList, UnitEffectTable::i->referenceList())
        << "in the order of UnitEffectTable, without duplicates";

    const AbilityReference& bare = *AbilityTable::Find("Bare");
    // These are the defaults of a row that has nothing but a name. Changing one of them in the
    // table changes the abilities that leave the cell out, so the expected values are spelled out
    // here.
    AbilityTargetModel main, splash;
    main.origin = SearchOrigin::Self;
    main.area = SearchArea::Circular;
    main.power.stuckFactor = 1;
    splash.isSplash = true;
    EXPECT_EQ(bare.main, main);
    EXPECT_EQ(bare.splash, splash);
    EXPECT_EQ(bare.stack, (AbilityStackData{0, 1, 0}));
    EXPECT_EQ(bare.motion.hit.muzzle, PivotName::ORIGIN);
    EXPECT_EQ(bare.impact.ToString(), "Relation: None Duration: 0 Radius: 0 Force: 0 Interval: 0");
    // The name None is special only as a parent. The row itself can be found, and its 7 must not
    // reach Orphan.
    EXPECT_EQ(AbilityTable::Find("None")->cooltime, 7);
    EXPECT_EQ(AbilityTable::Find("Orphan")->cooltime, 0)
        << "the parent None means no parent, even if a row has that name";
    // Names are case-sensitive.
    EXPECT_EQ(AbilityTable::Find("bare"), nullptr);

    // The SID joins the ability's name and the ID given here with an underscore, while the MID is
    // the name alone.
    const AbilitySnapshot snapshot(bare, "Aldra-1", AbilityType::Skill);
    EXPECT_EQ(snapshot.SID(), "Bare_Aldra-1");
    EXPECT_EQ(snapshot.MID, "Bare");

    // These cells exist but are empty, which must count as not set. Read as numbers, they would
    // turn the stuck factor and the middle value of the stack from 1 into 0.
    WriteTable("AbilityTable",
               "<Item><model>Empty</model><main_stuck_factor/><main_target_race/><stack_factor/></Item>");
    LoadTables({"UnitEffectTable", "AbilityTable"});
    // The tables have been loaded again, so the ability is looked up anew instead of using a
    // reference from the first load.
    const AbilityReference& empty = *AbilityTable::Find("Empty");
    EXPECT_EQ(empty.main, main) << "defaults must also apply when no row has a parent";
    EXPECT_EQ(empty.stack, (AbilityStackData{0, 1, 0}));
    EXPECT_EQ(Complaints(), "");
}

// The numbers run from 1 to 32 without a repeat, so a column that fills the wrong field shows up
// as a wrong number. A new column should get a number of its own, too.
TEST(AbilityDefinitions, ColumnsSetTheirFields)
{
    WriteTable(
        "AbilityTable",
        "<Item>" +
            Cells("model=Volley&cooltime=1&cost_required=2&cost_consumed=3&cost_consume_state=HIT"
                  "&motion_move_state=Run&motion_move_duration=4&motion_move_ability=Move"
                  "&motion_move_movement=Linear&motion_move_speed=5&motion_move_rotation_speed=6"
                  "&motion_hit_state=Shoot&motion_hit_duration=7&motion_hit_ability=Special"
                  "&motion_hit_muzzle=WEAPON&motion_hit_movement=EaseIn&motion_hit_speed=8"
                  "&motion_hit_rotation_speed=9&motion_idle_state=Rest&motion_idle_duration=10"
                  "&motion_idle_ability=Idle&main_range_min=11&main_range_max=12&main_element=Ice&splash_radius=13"
                  "&splash_degree=14&splash_element=Fire&critical_factor=15&critical_bonus=16&penetration_factor=17"
                  "&regeneration_live_factor=18&regeneration_live_bonus=19&drain_hit_bonus=20&drain_kill_factor=21"
                  "&drain_kill_bonus=22&projectile_model=Arrow&projectile_type=Missile"
                  "&projectile_use_tick_damage=True&projectile_speed=23&projectile_speed_seed=24"
                  "&projectile_deploy_type=Fork&projectile_deploy_count=25&projectile_deploy_degree=26"
                  "&projectile_deploy_radius=27&repeat_count=28&impact_relation=Enemy&impact_duration=29"
                  "&impact_radius=30&impact_force=31&impact_interval=32&casting_fx_on_hit=True") +
            "</Item>");
    LoadTables({"AbilityTable"});

    const AbilityReference& volley = *AbilityTable::Find("Volley");
    // Turns values of different types into one text, with a space after each, so the expected
    // texts end with a space. Numbers, enums and flags can then be compared in one line.
    const auto join = [](auto... values) { return ((ToText(values) + " ") + ...); };
    EXPECT_EQ(join(volley.cooltime, volley.costRequired, volley.costConsumed, volley.costConsumeState), "1 2 3 HIT ");
    using Move = MotionMoveType;
    using Kind = MotionAbilityType;
    // The row has no muzzle cell for this motion, so ORIGIN is the default. Only the hit motion
    // sets one.
    EXPECT_EQ(volley.motion.move, (UnitMotion{"Run", 4, Kind::Move, PivotName::ORIGIN, Move::Linear, 5, 6}));
    EXPECT_EQ(volley.motion.hit, (UnitMotion{"Shoot", 7, Kind::Special, PivotName::WEAPON, Move::EaseIn, 8, 9}));
    // The row gives the idle motion no movement or speeds, so the fields left out here must keep
    // their defaults.
    EXPECT_EQ(volley.motion.idle, (UnitMotion{"Rest", 10, Kind::Idle, PivotName::ORIGIN}));
    EXPECT_EQ(volley.main.range, (AbilityRangeData{11, 12}));
    // A splash has a radius instead of a minimum and a maximum: the radius 13 becomes the maximum,
    // the minimum stays 0, and the degree 14 comes last.
    EXPECT_EQ(volley.splash.range, (AbilityRangeData{0, 13, 14}));
    EXPECT_EQ(join(volley.main.element, volley.splash.element), "Ice Fire ");
    EXPECT_EQ(join(volley.critical.factor(), volley.critical.bonus(), volley.penetration.factor()), "15 16 17 ");
    // The regeneration_live columns and the drain columns fill the same object, as its live, hit
    // and kill parts.
    const Regeneration& drain = volley.drain;
    EXPECT_EQ(join(drain.live.factor(), drain.live.bonus(), drain.hit.bonus()), "18 19 20 ");
    EXPECT_EQ(join(drain.kill.factor(), drain.kill.bonus()), "21 22 ");
    const AbilityProjectileData& arrow = volley.projectile;
    // Of the three flags, only the one for tick damage has a cell. The other two show that a
    // missing flag is read as False.
    EXPECT_EQ(join(arrow.model, arrow.type, arrow.isPenetration, arrow.useTickDamage, arrow.useMaxRange),
              "Arrow Missile False True False ");
    EXPECT_EQ(join(arrow.speed, arrow.seed), "23 24 ");
    EXPECT_EQ(join(arrow.deploy.type, arrow.deploy.count, arrow.deploy.degree, arrow.deploy.radius), "Fork 25 26 27 ");
    EXPECT_EQ(volley.repeatCount, 28);
    EXPECT_EQ(volley.impact.ToString(), "Relation: Enemy Duration: 29 Radius: 30 Force: 31 Interval: 32");
    EXPECT_EQ(join(volley.castingFxOnStart, volley.castingFxOnHit, volley.castableOnHardTarget), "False True False ");
}

// Blast inherits from Hit, and Hit from Spark. Each part of an attachment is inherited on its own,
// so one attachment can combine cells of several rows.
TEST(AbilityDefinitions, ParticlesInheritAndSummonsFindTheirUnit)
{
    WriteTable("AbilityFxTable", R"(
        <Item><model>Blast</model><parent>Hit</parent><fx_position_hit>Crater</fx_position_hit>
            <fx_target_hit_hud>None</fx_target_hit_hud><fx_cache>Ash, Dust</fx_cache></Item>
        <Item><model>Hit</model><parent>Spark</parent><fx_caster_abshit_muzzle>Flash</fx_caster_abshit_muzzle>
            <fx_target_hit_hud>Star</fx_target_hit_hud></Item>
        <Item><model>Spark</model><fx_target_hit_center>Spark</fx_target_hit_center>
            <fx_casting_start_shadow>Ring</fx_casting_start_shadow></Item>)");
    // The three rows share a name and differ in star or rank. A search by name alone, or by name
    // and one of the others, would stop at the first or second row instead of the third.
    WriteTable("UnitTable", R"(
        <Item><model>Imp</model><star>3</star><attribute_rank>Regular</attribute_rank></Item>
        <Item><model>Imp</model><star>4</star><attribute_rank>Elite</attribute_rank></Item>
        <Item><model>Imp</model><star>3</star><attribute_rank>Elite</attribute_rank></Item>)");
    WriteTable("AbilitySummonTable", R"(
        <Item><model>Horde</model><summon_position>Target</summon_position><summon_duration>2.5</summon_duration>
            <unit_model>Imp</unit_model><unit_star>3</unit_star><unit_rank>Elite</unit_rank></Item>
        <Item><model>None</model><unit_model>Imp</unit_model></Item>)");
    LoadTables({"AbilityFxTable", "AbilitySummonTable", "UnitTable"});

    const AbilityFxData& blast = AbilityFxTable::Find("Blast")->data;
    // The arguments begin with the muzzle, the HUD and the center. The last one takes the shadow
    // column of casting and the plain column of a position.
    const FXAttachment none("None", "None", "None", "None", "None");
    // Parts that no row sets don't all read the same: here the first is None, while the next three
    // are empty. The expectations below keep the two apart, so the defaults can't be merged into
    // one value.
    EXPECT_EQ(blast.casting, FXAttachment("None", "", "", "", "Ring"));
    EXPECT_EQ(blast.caster.abshit, FXAttachment("Flash", "", "", "", ""));
    EXPECT_EQ(blast.position.hit, FXAttachment("None", "None", "None", "None", "Crater"));
    EXPECT_EQ(blast.position.abshit, none);
    // Three levels meet here: Spark supplies the center, Hit supplies Star for the HUD, and Blast
    // replaces Star with an explicit None.
    EXPECT_EQ(blast.target.hit, FXAttachment("None", "None", "Spark", "", ""));
    EXPECT_EQ(blast.cache, (Texts{"Ash", "Dust"}));

    const AbilitySummonReference& horde = *AbilitySummonTable::Find("Horde");
    EXPECT_EQ(horde.summonPosition, SummonPosition::Target);
    // Index 2 is the third row, the only Imp with both star 3 and rank Elite.
    EXPECT_EQ(horde.GetSummonUnitReference(), UnitTable::i->referenceList()[2]);
    // Unlike in AbilityTable, a row called None can't be found by name here. It is still loaded,
    // so the next line reaches it as the last row.
    EXPECT_EQ(AbilitySummonTable::Find("None"), nullptr);
    // This row names Imp but gives no star or rank, and no Imp in UnitTable fits that, so there is
    // no unit to summon.
    EXPECT_EQ(AbilitySummonTable::i->FindLastReference()->GetSummonUnitReference(), nullptr);
    EXPECT_EQ(Complaints(), "");
}

// Burn and Still are opposites: Burn has complete damage but incomplete force, and Still has it
// the other way round.
TEST(BuffDefinitions, FillTextsAndFindMethodsAndParticles)
{
    WriteTable("BuffTable", R"(
        <Item><model>Burn</model><key_title>Might</key_title><key_description>{Name}|{Factor}|{Amount}|{Duration}|{Element}|{DealOrHeal}</key_description><amount>-0.015</amount>
            <target>Orc, Boss</target><element>Fire</element><damage_factor>0.125</damage_factor><duration>0.5</duration>
            <damage_context>Tick</damage_context><force_duration>1</force_duration></Item>
        <Item><model>Still</model><key_description>{Duration}{DealOrHeal}</key_description><damage_is_heal>True</damage_is_heal>
            <damage_context>Expire</damage_context><force_duration>1</force_duration><force_distance>2</force_distance></Item>)");
    WriteTable("BuffMethodTable", "<Item><category>Once</category><method>IgnoreBySID</method></Item>");
    WriteTable("BuffFxTable", "<Item><model>Burn</model><fx_hit_hud>B</fx_hit_hud></Item>");
    LoadTables({"BuffTable", "BuffMethodTable", "BuffFxTable"});

    const BuffReference &burn = *BuffTable::Find("Burn"), &still = *BuffTable::Find("Still");
    // The factor 0.125 becomes 12.5, and the amount -0.015 becomes 1.5: both are multiplied by
    // 100, and the amount loses its sign, since the text around it says whether something is lost.
    // The duration 0.5 is written without its leading zero.
    EXPECT_EQ(burn.GetDescription(), "Might|12.5|1.5|.5|#ENUM_ELEMENT_FIRE|Buff_Tooltip_Segment_Deal");
    // Still has no duration, and a duration of 0 gives an empty text, not "0". Only the segment
    // for healing is left.
    EXPECT_EQ(still.GetDescription(), "Buff_Tooltip_Segment_Heal");
    EXPECT_EQ(burn.target, (std::vector{SearchAttribute::Orc, SearchAttribute::Boss}));
    EXPECT_TRUE(burn.damage.isValid());
    // Force needs a distance as well as a duration, and Burn has only the duration.
    EXPECT_FALSE(burn.force.isValid());
    // A damage context alone isn't enough: Still has no damage factor.
    EXPECT_FALSE(still.damage.isValid());
    EXPECT_TRUE(still.force.isValid());

    EXPECT_EQ(BuffMethodTable::Find("Once"), BuffMethod::IgnoreBySID);
    // A category without a row falls back to SoftExtendBySID.
    EXPECT_EQ(BuffMethodTable::Find("Burns"), BuffMethod::SoftExtendBySID);
    EXPECT_EQ(BuffFxTable::Find("Burn")->data.hit, FXAttachment("None", "B", "", "", ""));
    EXPECT_EQ(BuffFxTable::Find("Burn")->data.start, FXAttachment("None", "", "", "", ""));
    EXPECT_EQ(Complaints(), "");
}

TEST(AbilityTexts, FillTokensWithTheAbilitysValues)
{
    WriteTable("BuffTable", R"(
        <Item><model>Burn</model><key_title>Burning</key_title><key_description>{Name} for {Duration}</key_description>
            <damage_factor>0.26</damage_factor><duration>3</duration></Item>
        <Item><model>Slow</model><key_title>Slow</key_title><key_description>{Name}</key_description></Item>)");
    WriteTable("AbilitySummonTable", R"(<Item><model>Call</model><unit_model>Imp</unit_model>
        <summon_duration>2.54</summon_duration></Item>)");
    // Neither this unit nor the summon above gives a star or a rank, so their defaults agree and
    // the unit is found.
    WriteTable("UnitTable", "<Item><model>Imp</model><figure>Imp</figure></Item>");
    WriteTable("UnitFigureTable", "<Item><model>Imp</model><key_title>Little Imp</key_title></Item>");
    // Each pair holds a description and its filled text. Main power is 12.5, shown as 1,250, and
    // splash power is half of it, 6.25, shown as 625. Token names are case-sensitive. The summon
    // count is the projectile's deploy count, 4, and the duration 2.54 is cut to one decimal.
    // Formats differ by token: a buff's own description writes its duration as 3, but the
    // ability's token writes 3.0, and its factor 0.26 appears as 0.3, not as a percentage.
    const std::pair<const char*, const char*> cases[] = {
        {"{Main.Power.Factor}, {Splash.Power.Factor}, {main.power.factor}", "1,250, 625, {main.power.factor}"},
        {"{Main.Element}|{Projectile.Speed}", "#ENUM_ELEMENT_ICE|.5"},
        {"{Summon.Unit.Count} {Summon.Unit.Name} for {Summon.Unit.Duration}", "4 Little Imp for 2.5"},
        {"{Buff.Caster.ALL.Descriptions}|{Buff.Target.ALL.Descriptions}|{Buff.Ally.ALL.Descriptions}",
         "Slow|Burning for 3, Slow|"},
        {"{Buff.Target.Burn.Name} {Buff.Target.Burn.Factor} {Buff.Target.Burn.Duration}", "Burning 0.3 3.0"},
        // Tokens are filled from left to right, up to the first one without a value. Here, that is the second token:
        // the ability doesn't burn its caster.
        {"{Buff.Target.Slow.Name} {Buff.Self.Burn.Name} {Buff.Target.Burn.Name}",
         "Slow {Buff.Self.Burn.Name} {Buff.Target.Burn.Name}"},
        // But filling a token also fills its copies, even those behind a token without a value.
        {"{Buff.Target.Slow.Name} {Buff.Caster.Slow.Name} {Buff.Target.Slow.Name}",
         "Slow {Buff.Caster.Slow.Name} Slow"},
        {"{Buff.Target", "{Buff.Target"},
    };
    std::string items;
    // The description also serves as the row's name, so the loop below can find the ability by it.
    // The target buffs include Nothing, which has no row and must leave no gap or extra comma in
    // the list of descriptions.
    for (const auto& [description, filled] : cases)
        items +=
            FormatText(R"(<Item><model>{0}</model><key_title>A strike</key_title><key_description>{0}</key_description>
            <main_power_caster_base>12.5</main_power_caster_base><splash_power_caster_base>0.5</splash_power_caster_base>
            <main_element>Ice</main_element><projectile_speed>0.5</projectile_speed>
            <projectile_deploy_count>4</projectile_deploy_count><summon_model>Call</summon_model>
            <buff_self>Slow</buff_self><buff_target>Burn, Nothing, Slow</buff_target></Item>)",
                       description);
    WriteTable("AbilityTable", items);
    LoadTables({"BuffTable", "UnitTable", "UnitFigureTable", "AbilitySummonTable", "AbilityTable"});
    for (const auto& [description, filled] : cases) {
        EXPECT_EQ(AbilityTable::Find(description)->GetDescription(), filled);
        EXPECT_EQ(AbilityTable::Find(description)->GetTitle(), "A strike");
    }
}

TEST(AbilityTexts, ShippedTextsHaveNoUnfilledTokensInAnyLanguage)
{
    InstallSettings();
    LoadAllTables();
    for (const std::string& language : Translation::languageList()) {
        Translation::SetLanguage(language);
        for (const AbilityReference* ability : AbilityTable::i->referenceList())
            for (const std::string& text : {ability->GetTitle(), ability->GetDescription()})
                EXPECT_EQ(text.find_first_of("{}#_"), text.npos) << ability->model << ": " << text;

        // The text of a skill states the hero's bonus damage against certain targets. The number must match the table.
        for (const UnitReference* unit : UnitTable::i->referenceList()) {
            // Takes the unit's largest bonus. A unit without one is skipped, and so is a unit
            // whose skill has no row.
            float boost = 0;
            for (const auto& factor : EnumList<ContextualFactor>()) boost = std::max(boost, unit->boost[factor.value]);
            const AbilityReference* skill = boost > 0 ? AbilityTable::Find(unit->abilitySkill) : nullptr;
            if (!skill) continue;
            // The bonus is a fraction: 0.25 must appear in the text as 25%.
            EXPECT_NE(skill->GetDescription().find(FormatText("{0:N0}%", boost * 100)), std::string::npos)
                << unit->model << "'s skill must mention the bonus of " << boost;
        }
        // Changes the loaded row in place, so the description must be built from the current
        // amount and not from a stored text. The minus sign isn't part of what is searched for.
        BuffTable::Find("Chill")->amount = -0.55f;
        EXPECT_NE(BuffTable::Find("Chill")->GetDescription().find("55%"), std::string::npos);
    }
    // Matches percentages that end in 0, such as 20%, if they are written into the text itself.
    EXPECT_EQ(Resources::Text("Texts/Buffs")->find("0%"), std::string::npos)
        << "percentages in Buffs.xml must come from the table";
}
