// The base of all tables: installing them, and the seven phases in which they load. Each phase runs
// for every table before the next one begins, so a table may rely on what the others have loaded.
// New tables derive from the classes in tables.h.
#pragma once

#include "data/instance.h"
#include "data/instance_scheme.h"
#include "engine/coroutine.h"
#include "engine/data_asset.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct DatabaseExtension {
    // The files of a table, as tools call them: its map, its text and its asset.
    static std::string ToXmlMapPath(std::string_view typeName, std::string_view basePath);
    static std::string ToXmlDataPath(std::string_view typeName, std::string_view basePath);
    static std::string ToTablePath(std::string_view typeName, std::string_view basePath);

    // The save file of a type's instances, for the account of now: "Default/Unit.txt".
    static std::string ToSaveID(std::string_view typeName);
    // One record in it: "Default/Unit.txt?tag=Aldra_1f3c".
    static std::string ToSaveID(std::string_view typeName, std::string_view tag);
};

class Database : public DataAsset {
    CLASS(Database, DataAsset)

    // The installed tables; once loading begins, in the order in which they load.
    static inline std::vector<Database*> tableList;

    // The asset of a table, to be installed: that below resources/Database/ where the table has fields of
    // its own, else a plain one of its class. None, with a line in the log, when there is no such table.
    static Database* LoadAsset(const std::string& tableName);
    // Makes a working copy of each table; one that stood before goes.
    static Coroutine Install(std::vector<Ref<Database>> assetList);
    // Queues the phases of all installed tables; Job::Run then loads.
    static void EnqueueJobs();

    // Tables of lower order go first in each phase; equal ones as they were installed.
    virtual int allocationOrder() const { return 0; }

    static constexpr const char *XML_MAP_ASSET_PATH = "Assets/_/Database/Xml Maps/",
                                *XML_MAP_PATH_ATTRIBUTE_NAME = "path";

    SchemeList schemeList; // the rows, in the order of the text

    // What a row of the table looks like: all its columns, each with what counts where a row leaves it out.
    // emberwall --columns shows it.
    XmlDocument GetXmlScheme();

    // Which phases the table takes part in, in their order.
    virtual bool useLoadReferenceList() const { return true; }
    virtual bool usePostprocessReferenceList() const { return false; }
    virtual bool useLoadSnapshotList() const { return false; }
    virtual bool usePolyfillSnapshotList() const { return false; }
    virtual bool usePostprocessSnapshotList() const { return false; }
    virtual bool useAllocateInstanceList() const { return false; }
    virtual bool usePostprocessInstanceList() const { return false; }

    virtual Coroutine LoadReferenceList();        // rows become definitions
    virtual Coroutine PostprocessReferenceList(); // the table's own: links definitions
    virtual Coroutine LoadSnapshotList();         // what the player's save file holds
    virtual Coroutine PolyfillSnapshotList();     // a fresh snapshot for each definition that has none
    virtual Coroutine PostprocessSnapshotList();  // the table's own
    virtual Coroutine AllocateInstanceList();     // an instance for each snapshot that has a definition
    virtual Coroutine PostprocessInstanceList();  // the table's own: links instances

    // True once a phase has failed, such as the first for a text that can't be read. The table then loads
    // no further: later phases would take what was not read for missing, and delete or replace it.
    bool hasFailed() const { return failed; }

    // "Unit" for UnitTable: instances and save files are called so.
    std::string InstanceName() const;
    std::string SaveID() const { return DatabaseExtension::ToSaveID(InstanceName()); }

    // Tells the bus "LateUpdate" and then saves all instances that have changed, in one go. CLOCK calls it last of
    // all late updates.
    static void SaveChanges();

    // Takes over a new instance and lets it enter; CreateInstance calls it.
    void Own(std::unique_ptr<Instance> instance);

protected:
    friend class Instance;
    friend class SavedInstance;

    static bool usesPrebuiltReferences();
    static void LogNotFound(std::string_view format, const std::string& SID);
    // The rows of the table's resource, none without one. A table without a text makes them here.
    virtual SchemeList ReadRows();
    // Whether a row of it may name another as its parent.
    virtual bool canInherit() const { return false; }

    // --- what the typed tables supply
    virtual Database* Installed() const = 0;
    virtual void SetInstalled(Database* table) = 0;
    virtual const InstanceReference& AddReference(const InstanceScheme& row) = 0;
    virtual void ReadSample(const InstanceScheme& row) const = 0; // by a definition that nobody keeps
    virtual void ClearReferences() = 0;
    virtual std::size_t ReferenceCount() const = 0;
    virtual bool AddInstance(Instance&) { return false; }
    virtual bool RemoveInstance(Instance&) { return false; }
    virtual void ClearInstances() {}
    virtual void ClearSnapshots() {}
    virtual std::size_t SnapshotCount() const { return 0; }
    virtual const InstanceSnapshot& SnapshotAt(std::size_t) const;
    virtual std::shared_ptr<InstanceSnapshot> ReadSnapshot(const std::string&) const
    {
        return nullptr;
    } // none: unreadable
    virtual void AddSnapshot(std::shared_ptr<InstanceSnapshot>) {}
    virtual std::string ToSnapshotRecord(const InstanceSnapshot&) const { return {}; }
    virtual void Polyfill(std::size_t) {}               // for the definition at this place
    virtual bool Allocate(std::size_t) { return true; } // for the snapshot at this place; false: no definition

private:
    using Phase = Coroutine (Database::*)();
    Coroutine Run(Phase phase);
    Coroutine Initialize();
    Coroutine Uninstall();
    void Release(Instance& instance);
    void LoadSnapshot(const std::string& file, const std::string& tag);
    void SaveSnapshot(const InstanceSnapshot& snapshot);

    std::vector<std::unique_ptr<Instance>> owned;
    bool failed = false;
};
