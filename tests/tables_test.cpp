// Tests how tables save their instances and load them at the next start, also after errors.
#include "data/account_identity.h"
#include "data/debug_settings.h"
#include "data/tables.h"
#include "diary.h"
#include "engine/application.h"
#include "engine/log.h"
#include "engine/save_package.h"
#include "loaded_tables.h"

#include <gtest/gtest.h>

namespace {
class Ember;
// Ember names its table as a template argument before the table is defined. Therefore OnCreate,
// which uses the table, is only defined after it.
class EmberTable;

// The definition of an ember, filled from a row of the table. Most tests write only the model, so
// the heat stays 5.
class EmberReference : public InstanceReference {
public:
    std::string model;
    int heat = 5;
    FIELDS(model, heat)
};

// A field of a saved class. While it is broken, saving and reading it throw.
struct Wick {
    // Snapshots that are made during loading copy this switch, because no test can reach them
    // early enough to break them one by one.
    static inline bool areNewBroken = false;
    bool isBroken = areNewBroken;
    template <class Visitor>
    void VisitFields(Visitor&&) const
    {
        // Thrown as soon as something visits the fields, whether to write or to read them. An
        // intact wick has no fields to visit.
        if (isBroken) throw std::runtime_error("the wick is broken");
    }
};

constexpr int soaked = 100; // the hooks of embers with this heat throw

// The saved state of an ember. It is copied from the definition when the ember is new, and from
// then on has a life of its own: a changed heat doesn't affect the definition.
class EmberSnapshot : public InstanceSnapshot {
public:
    std::string model;
    int heat = 0;
    Wick wick;
    // Needed to read a saved record, where the fields are filled in afterwards.
    EmberSnapshot() = default;
    explicit EmberSnapshot(const EmberReference& reference)
        : InstanceSnapshot(reference), model(reference.model), heat(reference.heat)
    {}
    FIELDS(_SID, MID, model, heat, wick, is_new, timestamp_created, timestamp_modified)

protected:
    // The model serves as the tag of the record, so ember "a" is saved as Default/Ember.txt?tag=a.
    // A test that needs another tag sets `_SID`.
    std::string GetSID() const override { return model; }
};

// Its hooks write to the diary, for instance "+a " when created and "-a " when disposed. This lets
// the tests check which hooks ran, how often and in which order.
class Ember : public DisposableInstance<EmberSnapshot, EmberReference, EmberTable> {
public:
    using DisposableInstance::DisposableInstance;
    void OnCreate() override;
    void OnDispose() override
    {
        diary += "-" + SID() + " ";
        SetDirty(); // must not save the deleted instance again
        // Thrown after the entry in the diary, so the entry shows that the hook has run.
        if (snapshot->heat == soaked) throw std::runtime_error("it doesn't go out");
    }
    void OnSetNew(bool value) override { diary += value ? "new " : "read "; }
    // A negative heat marks an ember that must not be saved.
    bool isWritable() const override { return snapshot->heat >= 0; }
};

class EmberTable : public ReservedDatabase<EmberTable, Ember, EmberSnapshot, EmberReference> {
    CLASS(EmberTable, Database)
};
DEFINE_CLASS(EmberTable)

void Ember::OnCreate()
{
    // The instance must already stand at the end of the list when its hook runs.
    EXPECT_EQ(EmberTable::i->instanceList.back(), this);
    // Thrown before the entry in the diary, so a soaked ember never appears there as created.
    if (snapshot->heat == soaked) throw std::runtime_error("it doesn't burn");
    diary += "+" + SID() + " ";
}

class SparkTable;

// An instance that is never saved.
class Spark : public ConsumableInstance<EmberReference, SparkTable> {
public:
    using ConsumableInstance::ConsumableInstance;
    // Calls back into the method that calls this hook. A second Dispose must therefore do nothing,
    // or the two would call each other without end.
    void OnDispose() override { Dispose(); }
};

// Supplies its only row from the code instead of a file. The row is empty, so the reference keeps
// its defaults.
class SparkTable : public ConsumableDatabase<SparkTable, Spark, EmberReference> {
    CLASS(SparkTable, Database)
    SchemeList ReadRows() override { return SchemeList("SparkTable", "<Root><Item/></Root>"); }
};
DEFINE_CLASS(SparkTable)

// Takes part in every phase of loading and writes each to the diary.
template <class D, int order>
class PhaseTable : public ReferenceDatabase<D, EmberReference> {
public:
    // Tables with a lower number go first within each phase.
    int allocationOrder() const override { return order; }
    // This method and the next five opt in to the phases that a table may leave out.
    bool usePostprocessReferenceList() const override { return true; }
    bool useLoadSnapshotList() const override { return true; }
    bool usePolyfillSnapshotList() const override { return true; }
    bool usePostprocessSnapshotList() const override { return true; }
    bool useAllocateInstanceList() const override { return true; }
    bool usePostprocessInstanceList() const override { return true; }
    Coroutine LoadReferenceList() override { return Note("references"); }
    Coroutine PostprocessReferenceList() override { return Note("+references"); }
    Coroutine LoadSnapshotList() override { return Note("snapshots"); }
    Coroutine PolyfillSnapshotList() override { return Note("polyfill"); }
    Coroutine PostprocessSnapshotList() override { return Note("+snapshots"); }
    Coroutine AllocateInstanceList() override { return Note("instances"); }
    Coroutine PostprocessInstanceList() override { return Note("+instances"); }

private:
    // Phases are passed as literals, so the pointer stays valid however late the coroutine runs.
    static Coroutine Note(const char* phase)
    {
        diary += phase + std::to_string(order) + " ";
        co_return;
    }
};
// Declared and installed before EarlyTable, so that only `allocationOrder` can put it second.
class LateTable : public PhaseTable<LateTable, 2> {
    CLASS(LateTable, Database)
};
class EarlyTable : public PhaseTable<EarlyTable, 1> {
    CLASS(EarlyTable, Database)
};
DEFINE_CLASS(LateTable)
DEFINE_CLASS(EarlyTable)

const std::string file = "Default/Ember.txt";

void WriteRows(const std::string& rows)
{
    WriteResource("Database/Xml Data/EmberTable.xml", rows);
}

std::string Rows(std::initializer_list<const char*> models)
{
    std::string text = "<Root>";
    for (const std::string model : models) text += "<Item><model>" + model + "</model></Item>";
    return text + "</Root>";
}

// Loads the table as a new start of the game would. Returns the diary, which lists the created instances.
std::string StartGame()
{
    diary.clear();
    // Closing the folder makes the next access read the saves from the disk, as a new process
    // would.
    SavePackage::CloseFolder("Default");
    // Created once and installed again by later calls, since a test may start the game several
    // times.
    static Database& asset = CreateAsset<EmberTable>();
    InstallTables({&asset});
    return TakeDiary();
}

Ember* Find(const std::string& model)
{
    // Returns null if no ember has this name.
    return EmberTable::i->FindInstance([&](const Ember& ember) { return ember.MID() == model; });
}

using Texts = std::vector<std::string>;
}

TEST(Tables, EachPhaseRunsForAllTablesBeforeTheNext)
{
    AddManagers();
    FrameLoop::StartCoroutine(Database::Install({&CreateAsset<LateTable>(), &CreateAsset<EarlyTable>()}));
    const auto load = [] {
        Database::EnqueueJobs();
        Job::i->Run("");
        FrameLoop::Step(0.02f);
        return TakeDiary();
    };
    const std::string later = "snapshots1 snapshots2 polyfill1 polyfill2 +snapshots1 +snapshots2 instances1 instances2 "
                              "+instances1 +instances2 ";
    // Both tables must finish a phase before either begins the next.
    EXPECT_EQ(load(), "references1 references2 +references1 +references2 " + later);

    // Prebuilt definitions replace the first two phases.
    DebugSettings::i = &CreateAsset<DebugSettings>();
    DebugSettings::i->useReferenceData = true;
    // With this setting the tables installed so far run no phase at all.
    EXPECT_EQ(load(), "");
    EmberReference prebuilt;
    auto& late = CreateAsset<LateTable>();
    auto& early = CreateAsset<EarlyTable>();
    // The tables keep a pointer to this local object, so it must live until they have been loaded.
    late.dataList = early.dataList = {&prebuilt};
    FrameLoop::StartCoroutine(Database::Install({&late, &early}));
    FrameLoop::Steps(4);
    EXPECT_EQ(load(), later);
}

TEST(Tables, SavedInstancesAreLoadedInTheirOrder)
{
    WriteRows(Rows({"a", "b", "c"}));
    EXPECT_EQ(StartGame(), "+a +b +c ");
    // The record "ID" names the owner of the file and is written before the instances.
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"ID", "a", "b", "c"}));
    EXPECT_EQ(Find("b")->reference->heat, 5);
    EXPECT_TRUE(Find("b")->isNew());
    Find("b")->snapshot->heat = 9;
    // Setting the heat directly doesn't cause a save. Marking the ember as read does, and the next
    // frame then writes the whole snapshot, including the 9.
    Find("b")->MarkAsRead();
    EXPECT_EQ(TakeDiary(), "read ");
    FrameLoop::Step(0.02f);

    // A later version of the table lacks the row "a" and begins with a new row.
    WriteRows(Rows({"new", "c", "b"}));
    // Saved instances come first, in the order of their records. Rows without a record follow,
    // though "new" is the first row of the table.
    EXPECT_EQ(StartGame(), "+b +c +new ");
    // Without its row, "a" isn't created, but its record is kept in case the row returns.
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"ID", "a", "b", "c", "new"}));
    EXPECT_EQ(Find("b")->snapshot->heat, 9);
    EXPECT_FALSE(Find("b")->isNew());
    // References follow the rows of the table, unlike the instances.
    EXPECT_EQ(EmberTable::i->FindLastReference()->model, "b");
    EXPECT_EQ(EmberTable::i->FindReferences([](auto& row) { return row.model != "c"; }).size(), 2u);
}

TEST(Tables, ChangesAreSavedAndDisposedInstancesStayDeleted)
{
    WriteRows(Rows({"a", "b"}));
    StartGame();
    const Ref<Ember> a = Find("a");
    const double before = a->snapshot->timestamp_modified;
    const auto record = SavePackage::Load(file, "a");
    FrameLoop::Step(0.02f);
    // A frame without changes leaves the record as it was.
    EXPECT_EQ(SavePackage::Load(file, "a"), record);
    a->SetDirty();
    a->SetDirty();
    FrameLoop::Step(0.02f);
    // The time of the change is set by saving, so it also becomes part of the record.
    EXPECT_GT(a->snapshot->timestamp_modified, before);
    EXPECT_EQ(SavePackage::Load(file, "a"), ToRecord(*a->snapshot));

    // A listener changes the instance again at the end of the frame.
    const auto change = [&] {
        // Without this check the listener would change the ember in each frame and there would
        // always be something left to save.
        if (a->snapshot->heat == 8) return;
        a->snapshot->heat = 8;
        a->SetDirty();
    };
    TriggerRegistry late("LateUpdate", {.confirm = {a.Get(), change}});
    Trigger::Register(late);
    // The second frame leaves time to save a change that came too late for the first.
    FrameLoop::Steps(2);
    EXPECT_EQ(SavePackage::Load(file, "a"), ToRecord(*a->snapshot));
    // The listener refers to the ember, which is disposed below.
    Trigger::Unregister(late);

    // This save is still pending when the ember is disposed and must not bring its record back.
    a->SetDirty();
    a->Dispose();
    a->Dispose();
    a->SetDirty();
    // The second Dispose doesn't run the hook again.
    EXPECT_EQ(diary, "-a ");
    EXPECT_EQ(Find("a"), nullptr);
    // A disposed ember leaves the table at once but can still be read until the frame ends. Only
    // then does the Ref become empty.
    EXPECT_EQ(a->SID(), "a");
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(a);
    EXPECT_FALSE(SavePackage::Exists(file, "a"));
    EXPECT_EQ(EmberTable::i->snapshotList.size(), 1u);

    // An instance that isn't writable is never saved.
    auto snapshot = std::make_shared<EmberSnapshot>(*EmberTable::i->FindFirstReference());
    // The snapshot belongs to "b", the remaining writable ember's row, or to the first row "a";
    // the negative heat alone keeps it from being saved.
    snapshot->heat = -1;
    Ember& foreign = CreateInstance<Ember>(EmberTable::i->FindFirstReference(), snapshot);
    foreign.SetNew();
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(SavePackage::Exists(file, "a"));
    // Creating the instance has already added it to the table, so it can't be added again.
    EXPECT_FALSE(EmberTable::i->AddInstance(foreign));
    // "b" and the new ember: one that isn't writable is still listed, just not saved.
    EXPECT_EQ(EmberTable::i->snapshotList.size(), 2u);
}

TEST(Tables, InstancesWhoseHooksThrowAreStillSavedAndDeleted)
{
    WriteRows(Rows({"a"}));
    StartGame();
    auto snapshot = std::make_shared<EmberSnapshot>(*EmberTable::i->FindFirstReference());
    // A tag of its own keeps this record apart from that of "a", which has the same reference.
    snapshot->_SID = "wet";
    snapshot->heat = soaked;
    EXPECT_THROW(CreateInstance<Ember>(EmberTable::i->FindFirstReference(), snapshot), std::runtime_error);
    FrameLoop::Step(0.02f);
    // The exception reaches the caller, but by then the instance is part of the table and is saved
    // like others.
    EXPECT_TRUE(SavePackage::Exists(file, "wet"));

    // The creation threw and returned nothing, so the instance is fetched from the end of the
    // list.
    const Ref<Ember> wet = EmberTable::i->instanceList.back();
    EXPECT_THROW(wet->Dispose(), std::runtime_error);
    // The record is gone without waiting for a frame, although the hook threw.
    EXPECT_FALSE(SavePackage::Exists(file, "wet"));
    EXPECT_EQ(EmberTable::i->instanceList.size(), 1u);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(wet);
}

TEST(Tables, ConsumablesAreNeverSaved)
{
    InstallTables({&CreateAsset<SparkTable>()});
    const Ref<Spark> spark = &CreateInstance<Spark>(SparkTable::i->FindFirstReference());
    // Unlike an ember, a spark isn't in its table until it is added.
    EXPECT_FALSE(SparkTable::i->InstanceExists(TableSearch::any));
    EXPECT_TRUE(SparkTable::i->AddInstance(*spark));
    EXPECT_EQ(SparkTable::i->FindInstances(TableSearch::any).size(), 1u);
    spark->Dispose();
    EXPECT_EQ(SparkTable::i->FindLastInstance(), nullptr);
    FrameLoop::Step(0.02f);
    EXPECT_FALSE(spark);
    EXPECT_FALSE(SavePackage::Exists("Default/Spark.txt"));
}

// Changes an instance and calls `lastMoment`. The change must then be on the disk, because no frame may follow a pause
// or the end of the game.
static void ExpectOnDiskAfter(const std::function<void()>& lastMoment)
{
    WriteRows(Rows({"a"}));
    StartGame();
    Find("a")->MarkAsRead();
    lastMoment();
    // From here on nothing more is written, and closing the folder drops what is only in memory.
    // The record that is loaded below must have reached the disk during `lastMoment`.
    SavePackage::StopWriting();
    SavePackage::CloseFolder("Default");
    EXPECT_EQ(SavePackage::Load(file, "a"), ToRecord(*Find("a")->snapshot));
}

TEST(Tables, APauseWritesChangesToTheDisk)
{
    ExpectOnDiskAfter([] { FrameLoop::ReportPause(true); });
}

TEST(Tables, TheEndOfTheGameWritesChangesToTheDisk)
{
    ExpectOnDiskAfter(&FrameLoop::ReportQuit);
}

TEST(Tables, AFailedSaveBlocksNoOtherAndIsRepeatedWithTheNextChange)
{
    WriteRows(Rows({"a", "b"}));
    StartGame();
    for (Ember* ember : EmberTable::i->instanceList) {
        ember->snapshot->heat = 7;
        ember->SetDirty();
    }
    // Only the save of "a" throws, which comes before that of "b".
    Find("a")->snapshot->wick.isBroken = true;
    FrameLoop::Steps(3);
    const auto& lines = Log::Lines();
    // Three frames have passed but the error is logged once, so a failed save isn't tried again in
    // each frame.
    EXPECT_EQ(std::count_if(lines.begin(), lines.end(),
                            [](const LogLine& line) {
                                return line.text == "Not saved: Default/Ember.txt?tag=a: the wick is broken";
                            }),
              1);
    EXPECT_EQ(SavePackage::Load(file, "b"), ToRecord(*Find("b")->snapshot));
    Find("a")->snapshot->wick.isBroken = false;
    // Repairing the wick isn't noticed by itself. The next save needs another change.
    Find("a")->SetDirty();
    FrameLoop::Step(0.02f);
    EXPECT_EQ(SavePackage::Load(file, "a"), ToRecord(*Find("a")->snapshot));
}

TEST(Tables, AnUnreadableTableLeavesItsSavesAlone)
{
    WriteRows(Rows({"a", "b"}));
    StartGame();
    const Texts saved = SavePackage::Tags(file);
    // An empty file, a table without rows and XML that breaks off are all treated as a failure,
    // not as a table whose rows were removed.
    for (const std::string text : {"", "<Root></Root>", "<Root><Item>"}) {
        WriteRows(text);
        EXPECT_EQ(StartGame(), "") << text;
        EXPECT_TRUE(EmberTable::i->hasFailed());
        EXPECT_EQ(SavePackage::Tags(file), saved) << text;
    }
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Empty Xml Text: Database/Xml Data/EmberTable"));
    // Now the file is missing altogether, which has its own message.
    std::filesystem::remove_all(Resources::Folder() + "/Database");
    EXPECT_EQ(StartGame(), "");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Xml Text Not Found: Database/Xml Data/EmberTable"));
    WriteRows(Rows({"a", "b"}));
    EXPECT_EQ(StartGame(), "+a +b ");
}

TEST(Tables, TwoRowsWithTheSameNameAreLogged)
{
    WriteRows(Rows({"a", "b", "a"}));
    // The first row with the name is used and the second is skipped.
    EXPECT_EQ(StartGame(), "+a +b ");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "EmberTable, a: another row has the same name"));
}

TEST(Tables, ABadCellLosesNoInstances)
{
    WriteRows(Rows({"a", "b"}));
    StartGame();
    WriteRows("<Root><Item><model>a</model><heat>hot</heat></Item><Item><model>b</model></Item></Root>");
    EXPECT_EQ(StartGame(), "+a +b ");
    // The row keeps its place and the bad cell its default, so "a" isn't taken for a removed row.
    EXPECT_EQ(Find("a")->reference->heat, 5);
    EXPECT_TRUE(Log::Has(LogLevel::Error, "EmberTable, a, column heat: Type mismatch: hot(Int32)"));
}

TEST(Tables, InstancesAreSavedEvenIfTheirTableFailedToLoad)
{
    WriteRows("<Root><Item>");
    StartGame();
    ASSERT_TRUE(EmberTable::i->hasFailed());
    EXPECT_FALSE(SavePackage::Exists(file));
    EmberReference reference;
    // Both names are set by hand, since no table has read this reference from a row.
    reference.MID = reference.model = "a";
    CreateInstance<Ember>(&reference, std::make_shared<EmberSnapshot>(reference));
    FrameLoop::Step(0.02f);
    WriteRows(Rows({"a"}));
    EXPECT_EQ(StartGame(), "+a ");
}

TEST(Tables, AnUnreadableRecordIsReplacedByANewOne)
{
    WriteRows(Rows({"a", "b"}));
    StartGame();
    SavePackage::Save(file, "a", "nonsense");
    // "a" has no readable record and is created like a new row, after the saved "b". The next
    // start keeps this order, because its new record now stands behind that of "b".
    EXPECT_EQ(StartGame(), "+b +a ");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "Saved record cannot be read, a copy is kept: Default/Ember.txt?tag=a"));
    Find("a")->snapshot->heat = 9;
    Find("a")->SetDirty();
    EXPECT_EQ(StartGame(), "+b +a ");
    EXPECT_EQ(Find("a")->snapshot->heat, 9);
}

TEST(Tables, TheReadableRecordsOfADamagedFileAreKept)
{
    WriteRows(Rows({"a", "b"}));
    StartGame();
    SavePackage::CloseFolder("Default");
    const std::string path = Application::DataFolder() + "/Default/saves.db";
    // The end of the file contains the first record, the owner's ID.
    std::filesystem::resize_file(path, std::filesystem::file_size(path) - 28);
    EXPECT_EQ(StartGame(), "+a +b ");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "records are missing"));
    // A missing ID must not be mistaken for the ID of another player, which would end the game.
    EXPECT_FALSE(Application::isQuitting());
    EXPECT_TRUE(std::filesystem::exists(path + ".damaged"));
    EXPECT_EQ(StartGame(), "+a +b ");
    // The ID is written again and now stands behind the records that were rescued.
    EXPECT_EQ(SavePackage::Tags(file), (Texts{"a", "b", "ID"}));
}

TEST(Tables, AnErrorWhileLoadingLeavesSavesAlone)
{
    WriteRows(Rows({"a", "b", "c"}));
    StartGame();
    Find("a")->snapshot->heat = soaked;
    Find("a")->SetDirty();
    // The hook of "a" throws during loading, which doesn't keep the others from being created.
    EXPECT_EQ(StartGame(), "+b +c ");
    const auto record = SavePackage::Load(file, "a");

    // Now reading fails for each record, so the table ends up without instances. None of this may
    // touch the saves.
    Wick::areNewBroken = true;
    EXPECT_EQ(StartGame(), "");
    EXPECT_TRUE(Log::Has(LogLevel::Error, "EmberTable: the wick is broken"));
    Wick::areNewBroken = false;
    EXPECT_EQ(StartGame(), "+b +c ");
    EXPECT_EQ(SavePackage::Load(file, "a"), record);
}

TEST(Tables, AnotherPlayersFileIsNeitherReadNorWritten)
{
    WriteRows(Rows({"a"}));
    StartGame();
    // Makes the file look as if it belonged to someone else.
    SavePackage::Save(file, "ID", ToRecord(std::string("stranger")));
    const auto record = SavePackage::Load(file, "a");
    EXPECT_EQ(StartGame(), "");
    EXPECT_TRUE(Log::Has(LogLevel::Warning, "Save ID Error: Default, "));
    EXPECT_TRUE(Application::isQuitting());
    // No job may be left that would go on loading or saving.
    EXPECT_EQ(Job::i->count(), 0);
    // This must have no effect, as the comparison with the earlier record shows.
    SavePackage::Delete(file, "a");
    SavePackage::CloseFolder("Default");
    EXPECT_EQ(SavePackage::Load(file, "a"), record);
}

TEST(Tables, AGuestsSaveIsKeptAfterSigningIn)
{
    WriteRows(Rows({"a"}));
    StartGame();
    // Signing in moves the guest's folder to the player's ID. Its records still name the guest as
    // the owner at this point.
    SavePackage::MoveFolder("Default", "player");
    AccountIdentity::ID = "player";
    EXPECT_EQ(StartGame(), "+a ");
    // The start accepts the moved file and replaces the guest's ID in it.
    EXPECT_EQ(SavePackage::Load("player/Ember.txt", "ID"), ToRecord(std::string("player")));
}
