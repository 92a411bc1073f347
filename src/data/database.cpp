#include "data/database.h"

#include "account/account_identity.h"
#include "core/format.h"
#include "core/job.h"
#include "data/debug_settings.h"
#include "data/trigger.h"
#include "platform/frame_loop.h"
#include "platform/log.h"
#include "platform/resources.h"
#include "platform/save_package.h"
#include "platform/save_record.h"

#include <algorithm>
#include <span>

DEFINE_CLASS(Database)

namespace {
const std::string ownerTag = "ID";

// What behaviours change when they hear of a pause or the end has no frame left in which to be saved.
void SaveLastChanges()
{
    if (Trigger::i) Trigger::i->Report("LateUpdate");
    SavePackage::Commit();
}
}

std::string DatabaseExtension::ToXmlMapPath(std::string_view typeName, std::string_view basePath)
{
    return FormatText("{0}{1}{2}", basePath, typeName, ".xml");
}

std::string DatabaseExtension::ToXmlDataPath(std::string_view typeName, std::string_view basePath)
{
    return FormatText("{0}{1}{2}", basePath, typeName, ".xml");
}

std::string DatabaseExtension::ToTablePath(std::string_view typeName, std::string_view basePath)
{
    return FormatText("{0}{1}{2}", basePath, typeName, ".asset");
}

std::string DatabaseExtension::ToSaveID(std::string_view typeName)
{
    return AccountIdentity::ID + "/" + std::string(typeName) + ".txt";
}

Database* Database::FindAsset(const std::string& tableName)
{
    const std::string path = "Database/" + tableName;
    if (Resources::Exists(path)) return dynamic_cast<Database*>(Resources::FindAsset(path));
    const ClassInfo* type = ClassInfo::Find(tableName);
    if (type && type->make && type->Is(StaticClass())) return static_cast<Database*>(&CreateAsset(*type));
    Log::Error(FormatText("Table Not Found: {0}", tableName));
    return nullptr;
}

Routine Database::Install(std::vector<Ref<Database>> assetList)
{
    static bool isConnected = false;
    if (!std::exchange(isConnected, true)) {
        FrameLoop::onPause.Add(+[](bool) { SaveLastChanges(); });
        FrameLoop::onQuit.Add(&SaveLastChanges);
    }
    tableList.clear();
    for (const Ref<Database>& asset : assetList) co_await asset->Initialize();
}

Routine Database::Initialize()
{
    if (Database* old = Installed()) co_await old->Uninstall();
    Database& copy = CloneAsset(*this);
    SetInstalled(&copy);
    tableList.push_back(&copy);
}

// It goes at the frame's end, so it is not touched after the wait.
Routine Database::Uninstall()
{
    std::erase(tableList, this);
    Destroy(*this);
    co_await NextFrame();
}

void Database::EnqueueJobs()
{
    std::stable_sort(tableList.begin(), tableList.end(),
                     [](const Database* a, const Database* b) { return a->allocationOrder() < b->allocationOrder(); });
    struct Step {
        bool (Database::*isUsed)() const;
        Phase phase;
        bool needsReferences;
    };
    static constexpr Step steps[] = {
        {&Database::useLoadReferenceList, &Database::LoadReferenceList, false},
        {&Database::usePostprocessReferenceList, &Database::PostprocessReferenceList, true},
        // Also without definitions: a new save file must learn whose it is.
        {&Database::useLoadSnapshotList, &Database::LoadSnapshotList, false},
        {&Database::usePolyfillSnapshotList, &Database::PolyfillSnapshotList, true},
        {&Database::usePostprocessSnapshotList, &Database::PostprocessSnapshotList, true},
        {&Database::useAllocateInstanceList, &Database::AllocateInstanceList, true},
        {&Database::usePostprocessInstanceList, &Database::PostprocessInstanceList, true},
    };
    const int first = UsesPrebuiltReferences() ? 2 : 0;
    for (const Step& step : std::span(steps).subspan(first))
        for (Database* table : tableList)
            if ((table->*step.isUsed)()) Job::i->Enqueue(table->Run(step.phase, step.needsReferences));
}

// A phase that fails ends there; the other tables go on.
Routine Database::Run(Phase phase, bool needsReferences)
{
    if (needsReferences && !hasAllReferences()) co_return;
    try {
        co_await (this->*phase)();
    } catch (const std::exception& error) {
        Log::Error(std::string(Class().name) + ": " + error.what());
    }
}

bool Database::UsesPrebuiltReferences()
{
    return DebugSettings::i && DebugSettings::i->useReferenceData;
}

Routine Database::LoadReferenceList()
{
    isComplete = false;
    ClearReferences();
    const std::size_t count = LoadRows();
    for (std::size_t row = 0; row < count; ++row) {
        AddReference(row);
        if (Job::CheckTimeElapsed()) co_await Job::Rest();
    }
    isComplete = count > 0;
}

Routine Database::PostprocessReferenceList()
{
    co_return;
}

Routine Database::LoadSnapshotList()
{
    ClearSnapshots();
    const std::string file = SaveFile();
    const std::string ownerRecord = ToRecord(AccountIdentity::ID);
    if (!SavePackage::Exists(file)) {
        SavePackage::Save(file, ownerTag, ownerRecord);
        co_return;
    }
    const std::optional<std::string> owner = SavePackage::Load(file, ownerTag);
    if (owner != ownerRecord) {
        // What was played before the first sign-in now belongs to who has signed in.
        if (owner != ToRecord(std::string("Default"))) {
            AccountIdentity::OnSaveFileError();
            co_return;
        }
        SavePackage::Save(file, ownerTag, ownerRecord);
    }
    for (const std::string& tag : SavePackage::Tags(file)) {
        if (tag == ownerTag) continue;
        if (!AddSnapshotRecord(*SavePackage::Load(file, tag))) SavePackage::SetAside(file, tag);
        if (Job::CheckTimeElapsed()) co_await Job::Rest();
    }
}

Routine Database::PolyfillSnapshotList()
{
    for (std::size_t place = 0; place < ReferenceCount(); ++place) {
        Polyfill(place);
        if (Job::CheckTimeElapsed()) co_await Job::Rest();
    }
}

Routine Database::PostprocessSnapshotList()
{
    co_return;
}

Routine Database::AllocateInstanceList()
{
    ClearInstances();
    while (!owned.empty()) Release(*owned.back());
    for (std::size_t place = 0; place < SnapshotCount(); ++place) {
        if (!Allocate(place)) SavePackage::Delete(SaveFile(), SnapshotAt(place).SID());
        if (Job::CheckTimeElapsed()) co_await Job::Rest();
    }
}

Routine Database::PostprocessInstanceList()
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
    if (name.ends_with("Table")) name.remove_suffix(5);
    return std::string(name);
}

std::string Database::XmlText() const
{
    const std::string path = "Database/Xml Data/" + std::string(Class().name);
    if (!Resources::Exists(path)) {
        Log::Error("Xml Text Not Found: " + path);
        return {};
    }
    std::string text = Resources::Text(path).value_or("");
    if (text.empty()) Log::Error("Empty Xml Text: " + path);
    return text;
}

void Database::Own(std::unique_ptr<Instance> instance)
{
    Instance& entering = *instance;
    entering.table = this;
    entering.place = owned.size();
    owned.push_back(std::move(instance));
    entering.Enter();
}

void Database::Release(Instance& instance)
{
    std::unique_ptr<Instance>& place = owned[instance.place];
    owned.back()->place = instance.place;
    std::swap(place, owned.back());
    Bury(std::move(owned.back()));
    owned.pop_back();
}
