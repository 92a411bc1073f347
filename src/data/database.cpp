/*
 * Loads the installed tables phase by phase and writes changed instances back to the player's save
 * files. Install() replaces each table with a fresh copy and collects the copies in `tableList`.
 * EnqueueJobs() sorts this list and queues the phases as jobs, and Run() stops a table after its
 * first error. Definitions come before snapshots, and snapshots before instances, because each
 * step builds on the one before. Later, SaveChanges() saves the reserved instances through
 * SaveSnapshot(), while `owned` keeps each instance alive until Release().
 */
#include "data/database.h"

#include "core/format.h"
#include "core/job.h"
#include "data/account_identity.h"
#include "data/debug_settings.h"
#include "data/xml_extension.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/save_package.h"
#include "engine/save_record.h"
#include "events/events.h"

#include <algorithm>
#include <span>
#include <unordered_set>

DEFINE_CLASS(Database)

namespace {
// The tag of the record that names the owner of a save file. LoadSnapshotList() treats all other
// tags as snapshots.
const std::string ownerTag = "ID";

std::string JoinPath(std::string_view basePath, std::string_view typeName, std::string_view extension)
{
    return FormatText("{0}{1}{2}", basePath, typeName, extension);
}

// Called when the game pauses or ends. Saves the changes since the last frame, because there may be no next frame.
void SaveLastChanges()
{
    Database::SaveChanges();
    SavePackage::Commit();
}
}

std::string DatabaseExtension::ToSaveID(std::string_view typeName)
{
    return AccountIdentity::ID + "/" + std::string(typeName) + ".txt";
}

std::string DatabaseExtension::ToSaveID(std::string_view typeName, std::string_view tag)
{
    return ToSaveID(typeName) + "?tag=" + std::string(tag);
}

std::string DatabaseExtension::ToXmlMapPath(std::string_view typeName, std::string_view basePath)
{
    return JoinPath(basePath, typeName, ".xml");
}

std::string DatabaseExtension::ToXmlDataPath(std::string_view typeName, std::string_view basePath)
{
    return JoinPath(basePath, typeName, ".xml");
}

std::string DatabaseExtension::ToTablePath(std::string_view typeName, std::string_view basePath)
{
    return JoinPath(basePath, typeName, ".asset");
}

Database* Database::LoadAsset(const std::string& tableName)
{
    const std::string path = "Database/" + tableName;
    if (Resources::Exists(path)) return dynamic_cast<Database*>(Resources::LoadAsset(path));
    const ClassInfo* type = ClassInfo::Find(tableName);
    // The class must be creatable and derive from Database, which makes the static_cast below
    // valid.
    if (!type || !type->make || !type->Is(StaticClass())) {
        Log::Error(FormatText("Table Not Found: {0}", tableName));
        return nullptr;
    }
    auto& table = static_cast<Database&>(CreateAsset(*type));
    // A class without FIELDS needs no file. One with FIELDS would run on its default values, so a
    // missing file is fatal.
    if (!type->Fields(table).empty()) Resources::Fatal(FormatText("{0}/{1}.xml is missing", Resources::Folder(), path));
    return &table;
}

Coroutine Database::Install(std::vector<Ref<Database>> assetList)
{
    static bool isConnected = false;
    // Install() can run again, but the handlers must be added only once, or each pause would save
    // several times.
    if (!std::exchange(isConnected, true)) {
        FrameLoop::onPause.Add(+[](bool) { SaveLastChanges(); });
        FrameLoop::onQuit.Add(&SaveLastChanges);
    }
    // Old tables are still found through Installed(), so clearing the list doesn't keep
    // Initialize() from removing them.
    tableList.clear();
    for (const Ref<Database>& asset : assetList) co_await asset->Initialize();
}

Coroutine Database::Initialize()
{
    // Waits until the old table is destroyed before the copy takes its place.
    if (Database* old = Installed()) co_await old->Uninstall();
    Database& copy = CloneAsset(*this);
    // The copy needs these definitions if EnqueueJobs() skips the phases that read the XML.
    copy.TakePrebuiltReferences(*this);
    SetInstalled(&copy);
    tableList.push_back(&copy);
}

// The table is destroyed during the wait, so don't use `this` after it.
Coroutine Database::Uninstall()
{
    // Matters if `assetList` holds a class twice: the first copy is then in the list already and
    // would leave a dangling pointer.
    std::erase(tableList, this);
    Destroy(*this);
    co_await NextFrame();
}

void Database::EnqueueJobs()
{
    // Must be stable to keep the order of installation among equal numbers: tables with the orders
    // 5, 0, 5 are loaded as second, first, third.
    std::stable_sort(tableList.begin(), tableList.end(),
                     [](const Database* a, const Database* b) { return a->allocationOrder() < b->allocationOrder(); });
    struct Step {
        bool (Database::*isUsed)() const;
        Phase phase;
    };
    // The entries stand in the order of the phases. The two that load definitions must stay in
    // front, because subspan(2) below skips them if the definitions are prebuilt.
    static constexpr Step steps[] = {
        {&Database::useLoadReferenceList, &Database::LoadReferenceList},
        {&Database::usePostprocessReferenceList, &Database::PostprocessReferenceList},
        {&Database::useLoadSnapshotList, &Database::LoadSnapshotList},
        {&Database::usePolyfillSnapshotList, &Database::PolyfillSnapshotList},
        {&Database::usePostprocessSnapshotList, &Database::PostprocessSnapshotList},
        {&Database::useAllocateInstanceList, &Database::AllocateInstanceList},
        {&Database::usePostprocessInstanceList, &Database::PostprocessInstanceList},
    };
    const bool isPrebuilt = usesPrebuiltReferences();
    // Also clears failures of an earlier load. A prebuilt table without definitions counts as
    // failed, like one without rows in LoadReferenceList().
    for (Database* table : tableList) table->failed = isPrebuilt && table->ReferenceCount() == 0;
    // The phases form the outer loop, so one phase is queued for all tables before the next. The
    // use...() methods are asked here, before loading, so their answers can't depend on loaded
    // data.
    for (const Step& step : std::span(steps).subspan(isPrebuilt ? 2 : 0))
        for (Database* table : tableList)
            if ((table->*step.isUsed)()) Job::i->Enqueue(table->Run(step.phase));
}

Coroutine Database::Run(Phase phase)
{
    // Checked when the job starts, because a failure in an earlier phase isn't known yet when the
    // jobs are queued.
    if (failed) co_return;
    try {
        co_await (this->*phase)();
    } catch (const std::exception& error) {
        failed = true;
        Log::Error(FormatText("{0}: {1}", Class().name, error.what()));
    }
}

bool Database::usesPrebuiltReferences()
{
    // Without installed settings, the tables read their XML files.
    return DebugSettings::i && DebugSettings::i->useReferenceData;
}

void Database::LogNotFound(std::string_view format, const std::string& SID)
{
    Log::Error(FormatText(format, SID));
}

Coroutine Database::LoadReferenceList()
{
    ClearReferences();
    schemeList = ReadRows();
    // Holds views of the MIDs in the definitions, so these strings must stay in place until the
    // loop ends.
    std::unordered_set<std::string_view> names;
    for (std::size_t i = 0; i < schemeList.size(); ++i) {
        const InstanceScheme& row = schemeList[i];
        const std::string& name = AddReference(row).MID;
        const bool isPrototype = !row.Written("prototype_id").value_or("").empty(); // prototypes may share a model
        // insert() is evaluated last, so nameless rows and prototypes never enter the set. Of two
        // ordinary rows with the same name, the second is logged.
        if (!name.empty() && !isPrototype && !names.insert(name).second)
            Log::Error(
                FormatText("{0}, {1}: another row has the same name, and only that one is found", Class().name, name));
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
    // Must come after the loop, or columns that later rows read would be reported as unread.
    schemeList.LogUnreadColumns();
    // Without rows, the later phases would find no definition for any saved snapshot, so the table
    // stops here.
    failed = schemeList.size() == 0;
}

Coroutine Database::PostprocessReferenceList()
{
    co_return;
}

Coroutine Database::LoadSnapshotList()
{
    ClearSnapshots();
    const std::string file = SaveID();
    const std::string ownerRecord = ToRecord(AccountIdentity::ID);
    // A new file has nothing to load, but gets its owner now, so that the next start accepts it.
    if (!SavePackage::Exists(file)) {
        SavePackage::Save(file, ownerTag, ownerRecord);
        co_return;
    }
    const std::optional<std::string> owner = SavePackage::Load(file, ownerTag);
    if (owner != ownerRecord) {
        // The file has another owner or none. Accept it in two cases: a file from before the first sign-in now belongs
        // to the signed-in player, and a damaged file may have lost the record of its owner.
        const bool isOwn =
            owner ? owner == ToRecord(std::string("Default")) : SavePackage::wasDamaged(AccountIdentity::ID);
        if (!isOwn) {
            // This also empties the job queue, so no later phase adds new snapshots to the foreign
            // file.
            AccountIdentity::OnSaveFileError();
            co_return;
        }
        // A file of "Default", for example, now names the signed-in player, and the next start
        // skips this block.
        SavePackage::Save(file, ownerTag, ownerRecord);
    }
    for (const std::string& tag : SavePackage::Tags(file)) {
        if (tag == ownerTag) continue;
        LoadSnapshot(file, tag);
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
}

void Database::LoadSnapshot(const std::string& file, const std::string& tag)
{
    const std::string record = SavePackage::Load(file, tag).value_or("");
    const auto snapshot = ReadSnapshot(record);
    // A damaged record doesn't end the phase: the remaining tags are still loaded.
    if (!snapshot) return SavePackage::SetAside(file, tag);
    AddSnapshot(snapshot);
}

// Runs after LoadSnapshotList(), so that only definitions without a saved snapshot get a new one.
Coroutine Database::PolyfillSnapshotList()
{
    for (std::size_t place = 0; place < ReferenceCount(); ++place) {
        Polyfill(place);
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
}

Coroutine Database::PostprocessSnapshotList()
{
    co_return;
}

Coroutine Database::AllocateInstanceList()
{
    // The loop below calls Release() rather than Dispose(), so the saved records remain and
    // OnDispose() isn't called.
    ClearInstances();
    while (!owned.empty()) Release(*owned.back());
    for (std::size_t place = 0; place < SnapshotCount(); ++place) {
        // If one instance can't be created, its record is kept, because a later version of the game may have its row.
        // The other instances are created anyway.
        const std::string record = DatabaseExtension::ToSaveID(InstanceName(), SnapshotAt(place).SID());
        RunSafely(record, [&] {
            if (!Allocate(place)) Log::Info("Saved, but without a row: " + record);
        });
        if (Job::CheckTimeElapsed()) co_await Job::Yield();
    }
}

Coroutine Database::PostprocessInstanceList()
{
    co_return;
}

const InstanceSnapshot& Database::SnapshotAt(std::size_t) const
{
    throw std::logic_error("This kind of table has no snapshots");
}

std::string Database::InstanceName() const
{
    std::string_view name = Class().name;
    // "UnitTable" gives "Unit", and a name without this ending stays as it is. Renaming a table
    // class changes its save file, so existing records would no longer be found.
    if (name.ends_with("Table")) name.remove_suffix(5);
    return std::string(name);
}

SchemeList Database::ReadRows()
{
    const std::string path = "Database/Xml Data/" + std::string(Class().name);
    const std::string file = Resources::FileName(path);
    if (file.empty()) {
        Resources::Fatal("Xml Text Not Found: " + path);
        // The empty list makes LoadReferenceList() mark the table as failed.
        return {};
    }
    // A file that can't be read is treated like an empty one.
    std::string text = Resources::ReadFile(file).value_or("");
    if (text.empty()) Resources::Fatal("Empty Xml Text: " + path);
    try {
        return SchemeList(std::string(Class().name), std::move(text), canInherit());
    } catch (const XmlError& error) {
        Resources::Fatal(FormatText("{0}: {1}", file, error.what()));
        return {};
    }
}

XmlDocument Database::GetXmlScheme()
{
    SchemeList rows = ReadRows(); // the sample also has the columns that only these rows use
    const InstanceScheme& sample = rows.AddSample();
    ReadSample(sample);
    XmlDocument map = XmlExtension::ToXmlMap(sample, XmlExtension::ToFieldList(rows));
    map.Root(XmlOptions::LIST_NODE_NAME)
        .SetAttribute(XML_MAP_PATH_ATTRIBUTE_NAME, DatabaseExtension::ToXmlMapPath(Class().name, XML_MAP_ASSET_PATH));
    return map;
}

void Database::Own(std::unique_ptr<Instance> instance)
{
    // Remains valid after the move below, which moves the pointer and not the object.
    Instance& entering = *instance;
    // EnterTable() must come last: it can run OnCreate(), where the instance may already be saved
    // or disposed, which needs its table and its place in `owned`. The index is the size before
    // the insertion: after 3 instances, the new one gets 3.
    entering.table = this;
    entering.index = owned.size();
    owned.push_back(std::move(instance));
    entering.EnterTable();
}

void Database::SaveChanges()
{
    // Listeners may still change snapshots, and these changes are then saved in the same call.
    Events::LateUpdate.Report();
    SavedInstance::SaveReserved();
}

std::vector<std::string> Database::UnsavedInstances()
{
    std::vector<std::string> names;
    for (const Database* table : tableList) {
        for (const auto& owned : table->owned) {
            const auto* instance = dynamic_cast<const SavedInstance*>(owned.get());
            // Instances that wait for saving or may not be saved now can rightly differ from their
            // records.
            if (!instance || instance->isReserved || !instance->isWritable()) continue;
            // Records of earlier versions lack the newest fields. So compare the values instead of the bytes.
            const auto saved = table->ReadSnapshot(SavePackage::Load(table->SaveID(), instance->SID()).value_or(""));
            // A record that is missing or can't be read counts as a difference, too.
            if (!saved || table->ToSnapshotRecord(*saved) != table->ToSnapshotRecord(instance->SavedState()))
                names.push_back(instance->saveID());
        }
    }
    return names;
}

void Database::SaveSnapshot(const InstanceSnapshot& snapshot)
{
    const std::string file = SaveID();
    const std::string& tag = snapshot.SID(); // must come before ToSnapshotRecord(), which also saves the SID
    // Made before anything is written, so an exception here leaves the file unchanged.
    // SavedInstance::Save() logs it.
    const std::string record = ToSnapshotRecord(snapshot);
    // If the table failed to load, its file may not exist yet. Write the owner first, because the next start would
    // refuse a file without an owner.
    if (!SavePackage::Exists(file)) SavePackage::Save(file, ownerTag, ToRecord(AccountIdentity::ID));
    SavePackage::Save(file, tag, record);
}

void Database::Release(Instance& instance)
{
    // Fills the gap with the last instance, so that the others keep their indexes. With 5
    // instances and index 1, the last one moves from 4 to 1, and the released one goes to the
    // back. If it is the last one itself, nothing moves.
    owned.back()->index = instance.index;
    std::swap(owned[instance.index], owned.back());
    // The caller is still running a method of this instance, so it can't be deleted right away.
    DeleteAtFrameEnd(std::move(owned.back()));
    owned.pop_back();
}
