// The base of all tables, which are loaded in seven phases. Each phase ends for all tables before the next one begins,
// so that a table can use what the others have loaded in earlier phases. New tables derive from the classes in
// tables.h.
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
    // Return the paths under which other tools keep the files of a table: the sample from GetXmlScheme(), the XML file
    // with the rows, and the asset.
    static std::string ToXmlMapPath(std::string_view typeName, std::string_view basePath);
    static std::string ToXmlDataPath(std::string_view typeName, std::string_view basePath);
    static std::string ToTablePath(std::string_view typeName, std::string_view basePath);

    // Returns the save file for all instances of a type, such as "Default/Unit.txt" for the account "Default".
    static std::string ToSaveID(std::string_view typeName);
    // Returns the name of one record in this file, such as "Default/Unit.txt?tag=Aldra_1f3c".
    static std::string ToSaveID(std::string_view typeName, std::string_view tag);
};

class Database : public DataAsset {
    CLASS(Database, DataAsset)

    // The installed tables, which EnqueueJobs() sorts by allocationOrder().
    static inline std::vector<Database*> tableList;

    // Returns the table with this class name, for Install(). If the class has FIELDS, they are read from a file of that
    // name in resources/Database/. Logs an error and returns `nullptr` if there is no such class.
    static Database* LoadAsset(const std::string& tableName);
    // Installs a copy of each table. Destroys tables of the same class that were installed before.
    static Coroutine Install(std::vector<Ref<Database>> assetList);
    // Adds the phases of all installed tables to the job queue. Job::Run() then loads them.
    static void EnqueueJobs();

    // In each phase, tables with a lower number are loaded first. Tables with the same number are loaded in the order
    // in which they were installed.
    virtual int allocationOrder() const { return 0; }

    static constexpr const char *XML_MAP_ASSET_PATH = "Assets/_/Database/Xml Maps/",
                                *XML_MAP_PATH_ATTRIBUTE_NAME = "path";

    SchemeList schemeList; // the rows, in the order of the XML file

    // Returns a sample of the table's XML file: rows with all columns and their default values. `emberwall --columns`
    // prints one.
    XmlDocument GetXmlScheme();

    // Return in which phases the table takes part. The phases run in this order.
    virtual bool useLoadReferenceList() const { return true; }
    virtual bool usePostprocessReferenceList() const { return false; }
    virtual bool useLoadSnapshotList() const { return false; }
    virtual bool usePolyfillSnapshotList() const { return false; }
    virtual bool usePostprocessSnapshotList() const { return false; }
    virtual bool useAllocateInstanceList() const { return false; }
    virtual bool usePostprocessInstanceList() const { return false; }

    virtual Coroutine LoadReferenceList();        // reads the rows and makes definitions of them
    virtual Coroutine PostprocessReferenceList(); // for subclasses, to link definitions with each other
    virtual Coroutine LoadSnapshotList();         // reads the snapshots from the player's save file
    virtual Coroutine PolyfillSnapshotList();     // creates a snapshot for each definition without one
    virtual Coroutine PostprocessSnapshotList();  // for subclasses
    virtual Coroutine AllocateInstanceList();     // creates an instance for each snapshot with a definition
    virtual Coroutine PostprocessInstanceList();  // for subclasses, to link instances with each other

    // Returns whether a phase has failed. The table then skips the remaining phases: they would treat data that wasn't
    // loaded as missing, and might delete or replace it.
    bool hasFailed() const { return failed; }

    // Returns the name of the table without "Table", such as "Unit". The save file is named after it.
    std::string InstanceName() const;
    std::string SaveID() const { return DatabaseExtension::ToSaveID(InstanceName()); }

    // Reports the event "LateUpdate" and then saves all instances that have changed. CLOCK calls this in each frame,
    // after all other late updates.
    static void SaveChanges();
    // Returns the names of all instances that differ from their saved records. After SaveChanges() the list is
    // empty, unless a snapshot was changed without SetDirty().
    static std::vector<std::string> UnsavedInstances();

    // Takes ownership of a new instance. Only CreateInstance() calls this.
    void Own(std::unique_ptr<Instance> instance);

protected:
    friend class Instance;
    friend class SavedInstance;

    static bool usesPrebuiltReferences();
    static void LogNotFound(std::string_view format, const std::string& SID);
    // Reads the rows from the table's XML file. Tables without a file override this and create their rows.
    virtual SchemeList ReadRows();
    // Returns whether rows can inherit from others, even if the file has no column `parent`.
    virtual bool canInherit() const { return false; }

    // --- implemented by the classes in tables.h
    virtual Database* Installed() const = 0;
    virtual void SetInstalled(Database* table) = 0;
    virtual const InstanceReference& AddReference(const InstanceScheme& row) = 0;
    virtual void ReadSample(const InstanceScheme& row) const = 0; // lets a temporary definition read the row
    virtual void ClearReferences() = 0;
    virtual void TakePrebuiltReferences(const Database& asset) = 0;
    virtual std::size_t ReferenceCount() const = 0;
    virtual bool AddInstance(Instance&) { return false; }
    virtual bool RemoveInstance(Instance&) { return false; }
    virtual void ClearInstances() {}
    virtual void ClearSnapshots() {}
    virtual std::size_t SnapshotCount() const { return 0; }
    virtual const InstanceSnapshot& SnapshotAt(std::size_t) const;
    // Returns `nullptr` if the record is damaged.
    virtual std::shared_ptr<InstanceSnapshot> ReadSnapshot(const std::string&) const { return nullptr; }
    virtual void AddSnapshot(std::shared_ptr<InstanceSnapshot>) {}
    virtual std::string ToSnapshotRecord(const InstanceSnapshot&) const { return {}; }
    // Creates the snapshot of the definition with this index, if it has none.
    virtual void Polyfill(std::size_t) {}
    // Creates the instance of the snapshot with this index. Returns false if the snapshot has no definition.
    virtual bool Allocate(std::size_t) { return true; }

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
