// Tests units: how their stats are calculated, what requests change, and what is saved.
#include "abilities/ability_table.h"
#include "account/asset.h"
#include "common/battle_settings.h"
#include "complaints.h"
#include "events/events.h"
#include "items/item.h"
#include "loaded_tables.h"
#include "stages/deck.h"
#include "started_game.h"
#include "ui/widgets/new_mark.h"
#include "units/level_tables.h"
#include "units/unit_extension.h"
#include "units/unit_faction.h"
#include "units/unit_table.h"
#include "units/value_modifier_extension.h"

#include <gtest/gtest.h>
#include <limits>
#include <set>

using Method = ValueModifier::Method;

namespace {
// Returns a new object at each call. A value recognizes its modifiers by identity, so a test that
// adds the same modifier twice or removes it again must keep the pointer.
std::shared_ptr<ValueModifier> Modifier(Method method, float amount)
{
    return std::make_shared<ValueModifier>(method, amount);
}

// Writes small tables whose numbers can be checked by hand, then loads them. A test may rewrite a
// table and call Load again, which also plays the part of a restart: units that were saved come
// back from storage.
struct Units : testing::Test {
    Units()
    {
        InstallSettings();
        // Power is 100 * 1.1^(level - 1) * 1.5^grade, for example 121 * 1.5 = 181.5 at level 3 and
        // grade 1. Health has no growth, so it stays the same at each level. Nothing has no row in
        // AbilityTable and must simply be skipped.
        WriteTable("UnitTable", R"(
            <Item><model>Orc</model><star>2</star><attribute_category>Combatant</attribute_category>
                <attribute_form>Lifeform</attribute_form><attribute_rarity>Rare</attribute_rarity><vision>8</vision>
                <power_base>100</power_base><power_leveling>0.1</power_leveling><power_upgrading>0.5</power_upgrading>
                <health_base>50</health_base><defence_base>10</defence_base><attack_power_factor>1</attack_power_factor>
                <contextual_resistance_fire>0.7</contextual_resistance_fire><contextual_boost_to_boss>0.3</contextual_boost_to_boss>
                <ability_attack>Strike</ability_attack><ability_aura_live>Glow, Nothing, Glow</ability_aura_live></Item>
            <Item><model>Wall</model><star>1</star><attribute_category>Core</attribute_category>
                <attribute_form>Structure</attribute_form><health_base>500</health_base></Item>)");
        WriteTable("UnitFigureTable", "");
        // Zeal and Gilt have the scope Account and change a value of the faction, while Sight and
        // Warmth change the units themselves. The chance of 1 makes the options of a Ring certain,
        // so that tests can expect exact sums.
        WriteTable("UnitEffectTable", R"(
            <Item><model>Zeal</model><scope>Account</scope><property>EnergyRegenerationBonus</property><amount>2</amount></Item>
            <Item><model>Gilt</model><chance>1</chance><scope>Account</scope><property>GoldFactor</property><amount>2</amount></Item>
            <Item><model>Sight</model><chance>1</chance><property>VisionRange</property><amount>5</amount></Item>
            <Item><model>Warmth</model><property>HealthBase</property><amount>5</amount></Item>)");
        WriteTable("ItemTable", "<Item><model>Ring</model><option_main>Gilt</option_main>"
                                "<option_unique>Sight</option_unique></Item>");
        WriteTable("AbilityTable", R"(
            <Item><model>Strike</model><passive>Zeal, Warmth</passive><main_power_caster_base>2</main_power_caster_base></Item>
            <Item><model>Glow</model><passive>Zeal, Warmth</passive></Item><Item><model>Bare</model></Item>)");
        // New players start with 1000 gold, which is plenty for level-ups at 10 each. Only the
        // test about payment has to set the balance.
        WriteTable("AssetTable", "<Item><model>Gold</model><category>Currency</category><value_seed>1000</"
                                 "value_seed><value_max>1000</value_max></Item>");
        // The grades end at levels 3 and 5 but the level table ends at 6, so a test can tell which
        // of the two limits stopped a unit.
        WriteTable("UnitGradeTable", R"(
            <Item><idx>0</idx><level_capacity>3</level_capacity><star>2</star></Item>
            <Item><idx>1</idx><level_capacity>5</level_capacity><star>2</star></Item>)");
        std::string levels;
        for (int level = 1; level <= 6; ++level)
            levels += "<Item>" +
                      Cells(FormatText("category=Combatant&idx={0}&fee_0_model=Gold&fee_0_amount=10", level)) +
                      "</Item>";
        WriteTable("UnitLevelTable", levels);
        Load();
    }

    void Load()
    {
        LoadTables({"AssetTable", "UnitEffectTable", "AbilityTable", "UnitFigureTable", "UnitGradeTable",
                    "UnitLevelTable", "UnitFactionTable", "ItemTable", "UnitTable"});
    }
    static Unit& Make(UnitFactionName faction = UnitFactionName::Player, int level = 1)
    {
        return *Unit::Create(true, faction, "Orc", 2, level);
    }
    // The faction must exist, as the result of Find is dereferenced unchecked. Tests call this
    // again after Load instead of keeping a reference across it.
    static UnitFaction& FindFaction(UnitFactionName faction) { return *UnitFactionTable::Find(faction); }
};
}

// Follows one number through the layers: leveling gives the base, managed adds lasting modifiers
// to it, buffed adds those of a battle, and finalized is the clamped result.
TEST_F(Units, StatsFlowFromTheDefinitionToTheFinalValues)
{
    Unit& orc = Make(UnitFactionName::Player, 2);
    UnitDataControl& data = orc.data;
    EXPECT_FLOAT_EQ(data.finalized[UnitStat::power], 110);
    // The base of 50 gets 5 from Strike and 5 from each of the two entries of Glow: 50 + 5 + 10 =
    // 65.
    EXPECT_FLOAT_EQ(data.finalized[UnitStat::health], 65)
        << "includes the passives of all abilities; an ability that is listed twice counts twice";
    EXPECT_EQ(data.finalized[UnitStat::vision], 8);
    // The row of Orc names no speed, so this is the default.
    EXPECT_EQ(data.finalized[UnitStat::speed], 1);
    EXPECT_EQ(data.finalized.boost(ContextualFactor::boss), 0.3f);
    EXPECT_EQ(data.finalized.resistance(ContextualFactor::fire), 0.7f);

    const auto half = Modifier(Method::FactorAdd, 0.5f), ten = Modifier(Method::ValueAdd, 10);
    data.managed[UnitStat::power].AddModifier(half);
    // The last argument forbids adding a modifier that is already there, so the second call
    // returns false and the 10 counts once.
    ValueModifierExtension::AddModifier(data.buffed, UnitEffectProperty::PowerBase, ten, false);
    EXPECT_FALSE(ValueModifierExtension::AddModifier(data.buffed, UnitEffectProperty::PowerBase, ten, false));
    // The layers build on each other: 110 * 1.5 = 165 in managed, and the buff then adds its 10 to
    // that result. If both were in one layer, the sum would be (110 + 10) * 1.5 = 180.
    EXPECT_FLOAT_EQ(data.managed[UnitStat::power].value(), 165);
    EXPECT_FLOAT_EQ(data.finalized[UnitStat::power], 175);
    orc.SetLevel(1);
    orc.SetGrade(1);
    // The first 1.5 comes from the grade and the second from the modifier in managed. Both layers
    // keep their modifiers when the level or the grade changes, so the result is 235.
    EXPECT_FLOAT_EQ(data.finalized[UnitStat::power], 100 * 1.5f * 1.5f + 10);
    // Activation drops the buff of 10 but keeps the modifier in managed, hence 225 and not 150.
    orc.onActivate.Raise();
    EXPECT_FLOAT_EQ(data.finalized[UnitStat::power], 225) << "a battle begins without buffs";

    int changes = 0;
    // Counts the reports of managed power. Initialize must stay silent if nothing differs, while a
    // new base value must be reported exactly once.
    data.managed[UnitStat::power].onChangeSimple.Add({&orc, [&] { ++changes; }});
    data.Initialize();
    EXPECT_EQ(changes, 0) << "level and grade are the same";
    data.leveling.power.SetBaseValue(200);
    EXPECT_EQ(changes, 1);
    // The new base runs through the same factors: 200 * 1.5 * 1.5 = 450.
    EXPECT_FLOAT_EQ(data.finalized[UnitStat::power], 450);

    // The factor would raise the speed from 1 to 1000, far beyond the limit of the settings. The
    // limit applies to the finalized value.
    data.buffed[UnitStat::speed].AddModifier(Modifier(Method::FactorMult, 1000));
    EXPECT_EQ(data.finalized[UnitStat::speed], BattleSettings::i->clampData.speed.max);
}

// Guards the mapping from properties to values: each property must lead to a value of the unit or
// of the faction, and no two may share one value of the unit by mistake.
TEST_F(Units, EachPropertyOfEffectsChangesItsOwnValue)
{
    Unit& orc = Make();
    std::set<ModifiableValue*> values;
    for (const auto& [name, property] : EnumList<UnitEffectProperty>()) {
        // None leads nowhere, and BoostHealth shares the value of health on purpose. It would fail
        // the check for duplicates, so it is checked on its own below.
        if (property == UnitEffectProperty::None || property == UnitEffectProperty::BoostHealth) continue;
        ModifiableValue* value = ValueModifierExtension::ToModifiableUnitValue(property, orc.data.managed);
        if (!value)
            EXPECT_TRUE(
                ValueModifierExtension::ToModifiableFactionValue(property, FindFaction(UnitFactionName::Player)))
                << name;
        else
            EXPECT_TRUE(values.insert(value).second) << name << " changes the same value as another property";
    }
    const auto stat = [&](UnitEffectProperty property) {
        return ValueModifierExtension::ToModifiableUnitValue(property, orc.data.managed);
    };
    // Distinct values alone don't prove that the right one is changed, so a few properties are
    // compared with the stat that they must reach.
    EXPECT_EQ(stat(UnitEffectProperty::BoostBoss), &orc.data.managed[UnitStat::boost_to_boss]);
    EXPECT_EQ(stat(UnitEffectProperty::ResistanceWeak), &orc.data.managed[UnitStat::resistance_to_weak]);
    EXPECT_EQ(stat(UnitEffectProperty::BoostHealth), &orc.data.managed[UnitStat::health]);
}

TEST_F(Units, PassivesCountOnceForEachLivingUnit)
{
    // Measures the bonus without the base value, so the expected numbers are just the sum of the
    // Zeal passives, 2 for each living unit.
    const auto bonus = [] {
        const UnitFaction& faction = FindFaction(UnitFactionName::Player);
        return faction.sharedEnergyRestorationBonus.value() - faction.sharedEnergyRestorationBonus.baseValue();
    };
    Unit &first = Make(), &second = Make();
    Make(UnitFactionName::Bot);
    // Each of the two units gives 2 through Strike. Glow has Zeal as well, but as an aura it adds
    // nothing here, and the unit of the Bot faction doesn't count for the player.
    EXPECT_FLOAT_EQ(bonus(), 4) << "only the passives of attack and skill count for the faction";
    // Adding the passives again must not double them, so they have to be recognized as present.
    first.ability.AddAllPassives();
    EXPECT_FLOAT_EQ(bonus(), 4);
    second.Dispose();
    EXPECT_FLOAT_EQ(bonus(), 2) << "the passives of a disposed unit no longer count";

    const float health = first.data.finalized[UnitStat::health];
    // Reset must take back the old passives before it adds the new ones. Bare has none, so the
    // faction loses 2 and the unit loses the 5 health of Warmth, while the health from Glow stays.
    first.ability.attack->Reset(*AbilityTable::Find("Bare"));
    EXPECT_FLOAT_EQ(bonus(), 0) << "after a reset, only the passives of the new ability count";
    EXPECT_FLOAT_EQ(first.data.finalized[UnitStat::health], health - 5);
    first.ability.attack->Reset(*AbilityTable::Find("Strike"));
    EXPECT_FLOAT_EQ(bonus(), 2);
    EXPECT_FLOAT_EQ(first.data.finalized[UnitStat::health], health);
}

// Requests are events that all units could hear, so each check also looks at a second unit that
// must stay as it was.
TEST_F(Units, RequestsChangeOnlyTheUnitThatTheyName)
{
    Unit &orc = Make(), &other = Make();
    Events::UnitLockRequest.Ask(&orc);
    EXPECT_TRUE(orc.isLocked() && !other.isLocked());
    Events::UnitReadRequest.Ask(&orc);
    EXPECT_TRUE(!orc.isNew() && other.isNew());

    Events::UnitUpgradeRequest.Ask(&orc, 1);
    EXPECT_EQ(orc.grade(), 0) << "not before it has reached the highest level of its grade";
    // Five requests but only two succeed: the unit climbs from 1 to 3, the capacity of grade 0,
    // and the others are refused.
    for (int i = 0; i < 5; ++i) Events::UnitLevelUpRequest.Ask(&orc, 1);
    EXPECT_EQ(orc.level(), 3);
    // SetLevel doesn't check the capacity. The upgrade must accept a level beyond the limit too,
    // or such a unit would be stuck in its grade.
    orc.SetLevel(4); // above the limit of the grade, as after a change of the tables
    Events::UnitUpgradeRequest.Ask(&orc, 1);
    EXPECT_EQ(orc.grade(), 1);
    // Grade 1 allows level 5, so the unit at level 4 has room again.
    EXPECT_TRUE(UnitExtension::IsLevelUpPossible(orc));
    EXPECT_EQ(other.level(), 1);
    // Only the form changes. The category is still Combatant, so the unit keeps finding its rows
    // in the level table.
    other.attribute.Set(UnitFormName::Structure); // structures aren't limited by their grade
    // The largest int checks that the requested number of levels is cut to what the table offers,
    // without an overflow when it is added to the current level.
    Events::UnitLevelUpRequest.Ask(&other, std::numeric_limits<int>::max());
    EXPECT_EQ(other.level(), 6) << "the last level in the table";
}

// Tries the level-up with one gold too few and then with the exact fee. A refused request must
// take nothing, and an accepted one takes exactly the fee.
TEST_F(Units, ALevelUpMustBePaid)
{
    Unit& orc = Make();
    Asset& gold = *AssetExtension::ToAssetEntity("Gold");
    const std::int64_t fee = (*UnitExtension::ToUnitLevelRequirements(orc))[0].amount;
    gold.Set(fee - 1);
    Events::UnitLevelUpRequest.Ask(&orc, 1);
    EXPECT_EQ(orc.level(), 1);
    EXPECT_EQ(gold.currentAmount(), fee - 1);
    gold.Set(fee);
    Events::UnitLevelUpRequest.Ask(&orc, 1);
    EXPECT_EQ(orc.level(), 2);
    EXPECT_EQ(gold.currentAmount(), 0);
}

TEST_F(Units, TheRosterSurvivesARestart)
{
    // A copy of the SID, since the unit has to be found by it again after the tables are loaded
    // anew.
    const std::string SID = Make(UnitFactionName::Player, 2).SID();
    FrameLoop::Step(0.02f); // saves the new unit, so that its level must be saved on its own
    UnitExtension::ToUnitEntity(SID)->SetLevel(3);
    UnitExtension::ToUnitEntity(SID)->SetGrade(1);
    // Neither this enemy nor the disposed unit of the next line may turn up in the roster after
    // the restart.
    Unit::Create(false, UnitFactionName::Bot, "Orc", 2, 1);
    Make().Dispose();
    // There is an Orc with two stars but none with five. The failure yields null and a complaint,
    // and must leave nothing in the roster.
    EXPECT_EQ(Unit::Create(true, UnitFactionName::Player, "Orc", 5, 1), nullptr);
    EXPECT_EQ(Complaints(), "Unit Model Not Found: Orc\n");
    FrameLoop::Step(0.02f);

    Load();
    ASSERT_EQ(UnitTable::i->instanceList.size(), 1u);
    Unit& saved = *UnitTable::i->instanceList[0];
    EXPECT_EQ(saved.SID(), SID);
    // Both changes were saved: level 3 gives 100 * 1.1^2 = 121, and grade 1 multiplies it by 1.5.
    EXPECT_FLOAT_EQ(saved.data.finalized[UnitStat::power], 121 * 1.5f);
    saved.Lock();
    FrameLoop::Step(0.02f);

    // Replaces the row with two stars by one with three, as an update of the game might do. The
    // saved unit must adopt the new row and keep its identity and its lock.
    WriteTable("UnitTable", "<Item><model>Orc</model><star>3</star></Item>");
    Load();
    ASSERT_EQ(UnitTable::i->instanceList.size(), 1u) << "the unit stays although its row got another number of stars";
    EXPECT_EQ(UnitTable::i->instanceList[0]->SID(), SID);
    EXPECT_TRUE(UnitTable::i->instanceList[0]->isLocked());
}

TEST_F(Units, GetABattleScoreFromTheirStats)
{
    Unit &orc = Make(), &wall = *Unit::Create(true, UnitFactionName::Bot, "Wall", 1, 1);
    // The power of 100 times the factor 2 of Strike.
    EXPECT_FLOAT_EQ(orc.AttackPowerEvaluated(), 200);
    // The 75 are the health of 65 plus the defence of 10. The wall has no attack, so its score is
    // just its health.
    EXPECT_FLOAT_EQ(UnitExtension::ToBattleScore(orc), 200 + 75 * 1.1f);
    EXPECT_FLOAT_EQ(UnitExtension::ToBattleScore(wall), 500);
    EXPECT_EQ(UnitDisplayData::property_short[0].ToText(orc, "N0"), "200");
    EXPECT_EQ(UnitDisplayData::property_short[1].ToText(orc, "N0"), "0") << "it has no skill";
}

TEST_F(Units, AFactionWearsTheItemsOfItsCurrentDeck)
{
    // Two items of the same model, so the test can tell that the limit applies to one item and not
    // to its model. Each gives 2 to the gold factor and 5 to the vision.
    Item &ring = *Item::Create("Ring"), &crown = *Item::Create("Ring");
    UnitFaction& faction = FindFaction(UnitFactionName::Player);
    Unit &orc = Make(), &enemy = Make(UnitFactionName::Bot);
    Unit& wall = *Unit::Create(true, UnitFactionName::Player, "Wall", 1, 1);
    // Puts all effects into one text: the gold factor of the faction, then the vision of the orc,
    // the wall and the enemy.
    const auto effects = [&] {
        const auto vision = [](const Unit& unit) { return unit.data.finalized[UnitStat::vision]; };
        return FormatText("{0} {1} {2} {3}", faction.goldRewardFactor.value(), vision(orc), vision(wall),
                          vision(enemy));
    };
    const auto equip = [&](Item& item, int slot) {
        Events::FactionEquipItemRequest.Ask(&faction, 0, slot, &item);
        return effects();
    };
    EXPECT_EQ(effects(), "1 8 0 8");
    EXPECT_EQ(equip(ring, 2), "3 13 0 8") << "structures and enemies don't benefit";
    // The request is refused and the ring stays in slot 2. Otherwise it would count twice here, or
    // the crown would replace it in the next step.
    EXPECT_EQ(equip(ring, 3), "3 13 0 8") << "the ring is equipped already";
    EXPECT_EQ(equip(crown, 3), "5 18 0 8");
    EXPECT_EQ(Make().data.finalized[UnitStat::vision], 18) << "new units benefit, too";

    // Writes to the slot directly instead of sending a request, so the slots themselves must keep
    // an item from being twice in one deck.
    const auto put = [&](int deck, int slot) {
        faction.equip.GetDeck(deck)->GetSlot(slot)->SetValue(&ring);
        return effects();
    };
    EXPECT_EQ(put(0, 2), "5 18 0 8") << "the ring is in this slot already";
    // If the ring stayed in slot 2 as well, the text would be "7 23 0 8".
    EXPECT_EQ(put(0, 5), "5 18 0 8") << "the ring leaves its old slot";
    EXPECT_EQ(put(0, 2), "5 18 0 8");

    // Deck 1 is still empty, so switching to it takes all effects away.
    Events::FactionEquipDeckFocusRequest.Ask(&faction, 1);
    EXPECT_EQ(effects(), "1 8 0 8");
    faction.equip.SetCurrentDeckIndex(7);
    EXPECT_EQ(faction.equip.currentDeckIndex(), 1) << "there is no such deck";
    Events::FactionEquipDeckBlurRequest.Ask(&faction, 1);
    EXPECT_EQ(effects(), "5 18 0 8");
    // The same ring may be in two decks at once. It stays in deck 0, or the text would show one
    // ring less.
    EXPECT_EQ(put(1, 2), "5 18 0 8") << "the other deck has no effect";
    faction.equip.SetCurrentDeckIndex(1);
    // Deck 1 holds just the ring, so the crown no longer counts.
    EXPECT_EQ(effects(), "3 13 0 8");
    faction.equip.SetCurrentDeckIndex(0);

    Events::FactionUnequipItemRequest.Ask(&faction, 0, 2, &ring);
    EXPECT_EQ(effects(), "3 13 0 8");

    // The step saves the decks. After loading, the crown alone must be worn again, and the loaded
    // unit must get its effect.
    FrameLoop::Step(0.02f);
    Load();
    EXPECT_EQ(FindFaction(UnitFactionName::Player).goldRewardFactor.value(), 3);
    EXPECT_EQ(UnitTable::i->instanceList[0]->data.finalized[UnitStat::vision], 13);
}

// Starts the game twice with the same save. The roster and its decks must be equal both times, so
// the heroes of the first start are not given again.
TEST(FirstHeroes, AreGivenOnceAndStandInTheirDecks)
{
    // Lists each unit with its decks and slots, such as "Bram:Combatant1 ". The space at the end
    // lets a search for this text fail if the unit stood in further decks.
    const auto startAndListDecks = [] {
        StartGame();
        EnterTheLobby();
        std::string text;
        for (const Unit* unit : UnitTable::i->instanceList) {
            text += unit->model();
            for (const auto& [deck, slotIndex] : unit->deckList)
                text += FormatText(":{0}{1}", deck->category(), slotIndex);
            text += ' ';
        }
        return text;
    };
    const std::string first = startAndListDecks();
    EXPECT_NE(first.find("Bram:Combatant1 "), std::string::npos) << first;
    EXPECT_NE(first.find("Hearth:Core0 "), std::string::npos) << first;
    Account::i->SetTutorialComplete(); // otherwise, the next start would count as the first again
    FrameLoop::Steps(2);
    EXPECT_EQ(startAndListDecks(), first);

    // The mark follows with a delay, so a few frames must pass before it is read.
    const auto isMarked = [] {
        FrameLoop::Steps(2);
        return UINewMark::GetState(UINewMark::Key::UnitUpdated);
    };
    // The given heroes are new themselves and would hide the effect of the units created below.
    for (Unit* unit : UnitTable::i->instanceList) unit->MarkAsRead();
    EXPECT_FALSE(isMarked());
    Unit::Create(true, UnitFactionName::Bot, "Bram", 1, 1);
    EXPECT_FALSE(isMarked());
    Unit::Create(true, UnitFactionName::Player, "Bram", 1, 1);
    EXPECT_TRUE(isMarked());
}
