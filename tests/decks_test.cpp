// The player's line-ups: what requests change in them, and what a new start finds.
#include "complaints.h"
#include "engine/save_package.h"
#include "events/events.h"
#include "loaded_tables.h"
#include "stages/deck.h"
#include "units/unit.h"

#include <gtest/gtest.h>

namespace {
struct Decks : testing::Test {
    Decks()
    {
        InstallSettings();
        for (const char* table :
             {"UnitEffectTable", "AbilityTable", "UnitFigureTable", "UnitGradeTable", "UnitLevelTable"})
            WriteTable(table, "");
        WriteTable("UnitTable", "<Item>" + Cells("model=Orc&star=1&attribute_category=Combatant") + "</Item>");
        WriteTable("DeckTable",
                   "<Item>" + Cells("context=Scenario&category=Combatant&idx=0&slot_count=3&initial_state=True") +
                       "</Item><Item>" + Cells("context=Scenario&category=Combatant&idx=1&slot_count=2") + "</Item>");
        Load();
        for (const char* eventName : {"DeckIncludeUnitDone", "DeckExcludeUnitDone", "DeckEnableDone"})
            listeners.emplace_back(eventName,
                                   TriggerHandlers{.confirm = {Trigger::i, [this, eventName] { Write(eventName); }}});
        for (TriggerRegistry& listener : listeners) Trigger::i->Register(listener);
    }

    void Load()
    {
        LoadTables({"UnitEffectTable", "AbilityTable", "UnitFigureTable", "UnitGradeTable", "UnitLevelTable",
                    "UnitFactionTable", "UnitTable", "DeckTable"});
        deck = DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
        ASSERT_TRUE(deck);
    }
    static Unit& Make(int level = 1) { return *Unit::Create(true, UnitFactionName::Player, "Orc", 1, level); }
    void Write(const std::string& eventName)
    {
        const TriggerBlackboard& told = Trigger::i->blackboard;
        if (eventName == "DeckIncludeUnitDone") diary += FormatText("+{0} ", told.unitIncludingDeckSlotIndex);
        if (eventName == "DeckExcludeUnitDone") diary += FormatText("-{0} ", told.unitExcludingDeckSlotIndex);
        if (eventName == "DeckEnableDone") diary += "on ";
    }
    void Include(Unit& unit, int slot) { Events::DeckIncludeUnitRequest.Ask(deck, &unit, slot); }
    void Exclude(Unit& unit, int slot) { Events::DeckExcludeUnitRequest.Ask(deck, &unit, slot); }
    std::string Told() { return std::exchange(diary, ""); }

    Ref<Deck> deck;
    std::list<TriggerRegistry> listeners;
    std::string diary;
};
}

TEST_F(Decks, RequestsPutUnitsIntoSlotsAndTakeThemOut)
{
    Unit &first = Make(), &second = Make(), &raw = Make(0);
    Include(first, 0);
    Include(second, 2);
    Include(raw, 1);
    EXPECT_EQ(Told(), "+0 +2 ") << "a unit of level 0 can't fight";
    Include(first, 2);
    EXPECT_EQ(Told(), "-2 -0 +2 ") << "it displaces the other and leaves its old place";
    EXPECT_EQ(deck->slot.ToString(), FormatText("[0] None, [1] None, [2] {0}", first.SID()));
    EXPECT_TRUE(first.isTouring());
    EXPECT_FALSE(second.isTouring());
    EXPECT_EQ(deck->slot.IndexOf(second), -1);

    Exclude(second, 2);
    Include(second, 7);
    EXPECT_EQ(Told(), "") << "who isn't here can't leave, and there is no such slot";
    Include(second, 0);
    Exclude(first, 0);
    EXPECT_EQ(Told(), "+0 -0 ") << "the slot that is named becomes empty";
    EXPECT_TRUE(deck->slot.Contains(first));
    deck->slot.ActivateUnit(0, &second, true);
    deck->slot.ActivateUnit(2, &second, true);
    EXPECT_EQ(Told(), "+0 -2 -0 +2 ") << "nobody stands in two slots, or two in one";
    deck->slot.ActivateUnit(2, &second, true);
    EXPECT_EQ(Told(), "+2 ") << "the unit hasn't left its slot";
    deck->slot.SetSlotUnit(2, &second);
    EXPECT_EQ(Told(), "-2 +2 ");
    deck->slot.ActivateUnit(3, &second, true);
    deck->slot.ActivateUnit(0, nullptr, true);
    deck->slot.DeactivateUnit(-1, true);
    EXPECT_EQ(Told(), "");
    deck->slot.SetSlotUnit(1, &first);
    deck->slot.DeactivateUnit(2, true);
    first.Dispose();
    EXPECT_TRUE(deck->isEmpty());
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Decks, AreFoundAgainByTheNextStart)
{
    EXPECT_EQ(deck->slot.Count(), 3);
    Unit& unit = Make();
    Include(unit, 1);
    const std::string unitSID = unit.SID(), deckSID = deck->SID();
    Deck& other =
        *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 1);
    EXPECT_FALSE(other.isEnable());
    other.SetEnable(true);
    other.SetEnable(true);
    EXPECT_EQ(Told(), "+1 on ");
    FrameLoop::Steps(2);
    Load();
    EXPECT_EQ(deck->SID(), deckSID);
    ASSERT_TRUE(deck->slot[1]);
    EXPECT_EQ(deck->slot[1]->SID(), unitSID);
    EXPECT_TRUE(deck->slot[1]->isTouring());
    EXPECT_TRUE(DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 1)
                    ->isEnable());
}

TEST_F(Decks, OfOneWaveKeepApartAndAreNeverSaved)
{
    // Made in the same moment, they share the text of their identifier.
    Deck &combatants = Deck::CreateForWave(ContextName::Scenario, UnitFactionName::Bot),
         &turrets = Deck::CreateForWave(ContextName::Scenario, UnitFactionName::Bot);
    deck = &turrets;
    Include(Make(), 14);
    EXPECT_TRUE(combatants.isEmpty());
    EXPECT_FALSE(turrets.isEmpty());
    const std::string name = turrets.SID();
    turrets.Dispose();
    FrameLoop::Steps(2);
    Load();
    EXPECT_FALSE(DeckTable::i->InstanceExists([&](const Deck& each) { return each.SID() == name; }));
}
