// Tests decks: how requests change their slots, and what is left after a restart.
#include "complaints.h"
#include "engine/save_package.h"
#include "events/events.h"
#include "loaded_tables.h"
#include "stages/deck.h"
#include "units/unit.h"

#include <gtest/gtest.h>

namespace {
// Builds a tiny world of one unit model and two decks, sends requests to the decks and compares
// the events that come back with a short text. Listeners turn the events into that text: "+2" for
// a unit entering slot 2, "-2" for one leaving it, "on" for a deck that was enabled. Load stands
// for a restart, because it reads the tables again and fetches the deck anew.
struct Decks : testing::Test {
    Decks()
    {
        InstallSettings();
        for (const char* table :
             {"UnitEffectTable", "AbilityTable", "UnitFigureTable", "UnitGradeTable", "UnitLevelTable"})
            WriteTable(table, "");
        WriteTable("UnitTable", "<Item>" + Cells("model=Orc&star=1&attribute_category=Combatant") + "</Item>");
        // The first deck has three slots and starts enabled. The second has two and no
        // initial_state, so it starts disabled, which the test of the restart relies on.
        WriteTable("DeckTable",
                   "<Item>" + Cells("context=Scenario&category=Combatant&idx=0&slot_count=3&initial_state=True") +
                       "</Item><Item>" + Cells("context=Scenario&category=Combatant&idx=1&slot_count=2") + "</Item>");
        Load();
        for (const char* eventName : {"DeckIncludeUnitDone", "DeckExcludeUnitDone", "DeckEnableDone"})
            listeners.emplace_back(eventName,
                                   TriggerHandlers{.confirm = {Trigger::i, [this, eventName] { Record(eventName); }}});
        // Registered only after Load, so that the diary starts without events from loading. A
        // std::list doesn't move its elements, so the registered references stay valid while the
        // fixture lives.
        for (TriggerRegistry& listener : listeners) Trigger::Register(listener);
    }

    // Called again in the middle of a test, this replaces the loaded objects. References to units
    // and decks from before must not be used afterwards; a test copies their SIDs first and
    // compares those. Run some frames before it, so that changes are saved.
    void Load()
    {
        LoadTables({"UnitEffectTable", "AbilityTable", "UnitFigureTable", "UnitGradeTable", "UnitLevelTable",
                    "UnitFactionTable", "UnitTable", "DeckTable"});
        deck = DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 0);
        ASSERT_TRUE(deck);
    }
    static Unit& CreateUnit(int level = 1) { return *Unit::Create(true, UnitFactionName::Player, "Orc", 1, level); }
    void Record(const std::string& eventName)
    {
        const TriggerBlackboard& blackboard = Trigger::i->blackboard;
        if (eventName == "DeckIncludeUnitDone") diary += FormatText("+{0} ", blackboard.unitIncludingDeckSlotIndex);
        if (eventName == "DeckExcludeUnitDone") diary += FormatText("-{0} ", blackboard.unitExcludingDeckSlotIndex);
        if (eventName == "DeckEnableDone") diary += "on ";
    }
    void Include(Unit& unit, int slot) { Events::DeckIncludeUnitRequest.Ask(deck, &unit, slot); }
    void Exclude(Unit& unit, int slot) { Events::DeckExcludeUnitRequest.Ask(deck, &unit, slot); }
    // Empties the diary as well, so each check sees only the events since the previous one.
    std::string TakeRecord() { return std::exchange(diary, ""); }

    Ref<Deck> deck;
    std::list<TriggerRegistry> listeners;
    std::string diary;
};
}

TEST_F(Decks, RequestsPutUnitsIntoSlotsAndTakeThemOut)
{
    Unit &first = CreateUnit(), &second = CreateUnit(), &untrained = CreateUnit(0);
    Include(first, 0);
    Include(second, 2);
    Include(untrained, 1);
    EXPECT_EQ(TakeRecord(), "+0 +2 ") << "a unit of level 0 can't be in a deck";
    // Slot 2 holds the second unit and slot 0 the first. So the second is reported as leaving,
    // then the first leaves its old slot, and only then enters the new one.
    Include(first, 2);
    EXPECT_EQ(TakeRecord(), "-2 -0 +2 ") << "the unit must replace the other one and leave its old slot";
    EXPECT_EQ(deck->slot.ToString(), FormatText("[0] None, [1] None, [2] {0}", first.SID()));
    EXPECT_TRUE(first.isTouring());
    EXPECT_FALSE(second.isTouring());
    EXPECT_EQ(deck->slot.IndexOf(second), -1);

    Exclude(second, 2);
    Include(second, 7);
    EXPECT_EQ(TakeRecord(), "") << "the unit isn't in the deck, and there is no slot 7";
    Include(second, 0);
    // The first unit is in slot 2, not in slot 0. The slot number wins over the unit: the second
    // unit has to leave slot 0, and the first stays where it is.
    Exclude(first, 0);
    EXPECT_EQ(TakeRecord(), "+0 -0 ") << "the given slot must become empty, whichever unit is in it";
    EXPECT_TRUE(deck->slot.Contains(first));
    deck->slot.ActivateUnit(0, &second, true);
    deck->slot.ActivateUnit(2, &second, true);
    EXPECT_EQ(TakeRecord(), "+0 -2 -0 +2 ") << "a unit can't have two slots, nor a slot two units";
    deck->slot.ActivateUnit(2, &second, true);
    EXPECT_EQ(TakeRecord(), "+2 ") << "a unit that stays in its slot must not be reported as leaving";
    // Unlike ActivateUnit just above, SetSlotUnit reports a unit as leaving and entering even if
    // it already has this slot.
    deck->slot.SetSlotUnit(2, &second);
    EXPECT_EQ(TakeRecord(), "-2 +2 ");
    // Slot 3 is the first one past the end and -1 lies before the start. Neither these nor a
    // missing unit may cause an event.
    deck->slot.ActivateUnit(3, &second, true);
    deck->slot.ActivateUnit(0, nullptr, true);
    deck->slot.DeactivateUnit(-1, true);
    EXPECT_EQ(TakeRecord(), "");
    deck->slot.SetSlotUnit(1, &first);
    deck->slot.DeactivateUnit(2, true);
    // After the second unit has left, only slot 1 is taken. Disposing of its unit must empty it
    // without any request.
    first.Dispose();
    EXPECT_TRUE(deck->isEmpty());
    EXPECT_EQ(Complaints(), "");
}

TEST_F(Decks, KeepTheirUnitsAndStateAfterARestart)
{
    // Counts the slots, not the units: the deck is still empty here.
    EXPECT_EQ(deck->slot.Count(), 3);
    Unit& unit = CreateUnit();
    Include(unit, 1);
    const std::string unitSID = unit.SID(), deckSID = deck->SID();
    Deck& other =
        *DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 1);
    EXPECT_FALSE(other.isEnable());
    other.SetEnable(true);
    // Enabling a deck that is already enabled must not be reported again, hence the single "on"
    // below.
    other.SetEnable(true);
    EXPECT_EQ(TakeRecord(), "+1 on ");
    FrameLoop::Steps(2);
    Load();
    EXPECT_EQ(deck->SID(), deckSID);
    ASSERT_TRUE(deck->slot[1]);
    EXPECT_EQ(deck->slot[1]->SID(), unitSID);
    EXPECT_TRUE(deck->slot[1]->isTouring());
    EXPECT_TRUE(DeckExtension::ToDeck(ContextName::Scenario, UnitFactionName::Player, UnitCategoryName::Combatant, 1)
                    ->isEnable());
    // An emptied slot has to be saved just like a filled one, or the unit would be back after
    // loading.
    deck->slot.Remove(*deck->slot[1]);
    FrameLoop::Steps(2);
    Load();
    EXPECT_FALSE(deck->slot[1]);
}

TEST_F(Decks, OfAWaveAreSeparateAndNeverSaved)
{
    // Both decks have the same SID, because they are created at the same time.
    Deck &combatants = Deck::CreateForWave(ContextName::Scenario, UnitFactionName::Bot),
         &turrets = Deck::CreateForWave(ContextName::Scenario, UnitFactionName::Bot);
    // Include sends its request to whatever deck points to. A listener that chose its deck by SID
    // alone would put the unit into the other one, too.
    deck = &turrets;
    Include(CreateUnit(), 14);
    EXPECT_TRUE(combatants.isEmpty());
    EXPECT_FALSE(turrets.isEmpty());
    const std::string name = turrets.SID();
    turrets.Dispose();
    FrameLoop::Steps(2);
    Load();
    // The deck of the combatants was never disposed of and has the same SID, so this also proves
    // that a living deck of a wave isn't saved.
    EXPECT_FALSE(DeckTable::i->InstanceExists([&](const Deck& each) { return each.SID() == name; }));
}
