// The tables of units' attributes, such as UnitRaceTable. Each value of an attribute, such as Orc, has a row and a
// saved record. The rows are made from the enumerations, not read from a file. The table of factions is in
// unit_faction.h.
#pragma once

#include "core/unit_enums.h"
#include "data/tables.h"
#include "data/translation_data.h"
#include "units/unit_attribute_snapshot.h"

// Lets a caller raise a kill count without knowing the attribute, since each kind of UnitAttribute
// is a separate type.
class IKillCountEntity {
public:
    virtual ~IKillCountEntity() = default;
    virtual void AddKillCount() = 0;
};

// The definition of one value. Only the text fields come from the row; `name` is worked out from
// `model` once the row is read.
template <NamedEnum Enum>
class UnitAttributeReference : public InstanceReference {
public:
    using Name = Enum;
    // The enumerator's name as text, exactly as ReadRows wrote it.
    std::string model;
    Name name{};
    // The rows from ReadRows carry only `model`, so they give no icon.
    std::string icon;

    // `value()` needs a match, so `model` must be the name of an enumerator. ReadRows guarantees
    // that by taking the names from the same enumeration.
    FIELDS(model, icon)
    void SubInitializeData(const InstanceScheme&) override { name = EnumFromName<Name>(model).value(); }
};

// Joins the fixed definition of a value with its saved state: `name` is read from the reference,
// the kill count from the snapshot.
template <class Reference, class Table, class Snapshot = UnitAttributeSnapshot>
class UnitAttribute : public ReservedInstance<Snapshot, Reference, Table>, public IKillCountEntity {
public:
    using Name = typename Reference::Name;
    using Definition = Reference;
    using SavedState = Snapshot;

    UnitAttribute(Reference* reference, std::shared_ptr<Snapshot> snapshot)
        : ReservedInstance<Snapshot, Reference, Table>(reference, std::move(snapshot))
    {}

    // The base class depends on the template's parameters, so its members are only found through
    // `this->`.
    Name name() const { return this->reference->name; }
    // Only for ranks. The definitions of other attributes have no `translation`, so a call wouldn't compile for them.
    const TranslationData& translation() const { return this->reference->translation; }
    std::uint64_t killCount() const { return this->snapshot->count_kill; }
    void AddKillCount() override
    {
        // The count is changed directly in the snapshot, so SetDirty has to follow to mark the
        // record as changed.
        ++this->snapshot->count_kill;
        this->SetDirty();
    }
    std::string ToString() const override
    {
        return FormatText("<color=#FFFFFF>{0}</color> => killCount: {1}", name(), killCount());
    }
};

// `Table` is the derived class itself. That is how the static Find reaches the instance of the
// right table, and how ReadRows gets its class name.
template <class Table, class Entity>
class UnitAttributeTable
    : public ReservedDatabase<Table, Entity, typename Entity::SavedState, typename Entity::Definition> {
public:
    using Name = typename Entity::Name;

    // Returns the record of a value; `nullptr` for `None` and `All`, and before the tables are loaded.
    static Entity* Find(Name name)
    {
        // Compares the names of the records and doesn't use a key. A value that got no row in
        // ReadRows has no record to match.
        return Table::i ? Table::i->FindInstance([&](const Entity& entity) { return entity.name() == name; }) : nullptr;
    }

protected:
    SchemeList ReadRows() override
    {
        SchemeList rows(std::string(Table::StaticClass().name));
        // The enumerator `Orc` becomes a row whose `model` is "Orc", which SubInitializeData turns
        // back into the enumerator. Names that fail the check get no row.
        for (const auto& entry : EnumList<Name>())
            if (StringValidationExtension::IsValid(entry.name)) rows.Add({{"model", std::string(entry.name)}});
        return rows;
    }
};

class UnitRankReference : public UnitAttributeReference<UnitRankName> {
public:
    TranslationData translation; // the rank's title, description and colour

    void SubInitializeData(const InstanceScheme& row) override;
};

// Declares an attribute's entity and its table together. The table is declared ahead because the
// entity names it as a template argument, while the table needs the complete entity for its
// `Name`. The arguments after the first go to UnitAttribute, and without a third the snapshot is
// UnitAttributeSnapshot.
#define UNIT_ATTRIBUTE(Entity, ...)                                                                                    \
    class Entity##Table;                                                                                               \
    class Entity : public UnitAttribute<__VA_ARGS__> {                                                                 \
    public:                                                                                                            \
        using UnitAttribute::UnitAttribute;                                                                            \
    };                                                                                                                 \
    class Entity##Table : public UnitAttributeTable<Entity##Table, Entity> {                                           \
        CLASS(Entity##Table, Database)                                                                                 \
    };

// The last argument has to be the name that the macro forms from the first, so UnitAttackType goes
// with UnitAttackTypeTable.
UNIT_ATTRIBUTE(UnitAttackType, UnitAttributeReference<UnitAttackTypeName>, UnitAttackTypeTable)
UNIT_ATTRIBUTE(UnitCategory, UnitAttributeReference<UnitCategoryName>, UnitCategoryTable)
UNIT_ATTRIBUTE(UnitForce, UnitAttributeReference<UnitForceName>, UnitForceTable)
UNIT_ATTRIBUTE(UnitForm, UnitAttributeReference<UnitFormName>, UnitFormTable)
UNIT_ATTRIBUTE(UnitMoveType, UnitAttributeReference<UnitMoveTypeName>, UnitMoveTypeTable)
UNIT_ATTRIBUTE(UnitRace, UnitAttributeReference<UnitRaceName>, UnitRaceTable)
UNIT_ATTRIBUTE(UnitRank, UnitRankReference, UnitRankTable)
UNIT_ATTRIBUTE(UnitRarity, UnitAttributeReference<Rarity>, UnitRarityTable)
UNIT_ATTRIBUTE(UnitRelation, UnitAttributeReference<UnitRelationName>, UnitRelationTable)
UNIT_ATTRIBUTE(UnitRole, UnitAttributeReference<UnitRoleName>, UnitRoleTable)
UNIT_ATTRIBUTE(UnitSize, UnitAttributeReference<UnitSizeName>, UnitSizeTable)
UNIT_ATTRIBUTE(UnitSpeed, UnitAttributeReference<UnitSpeedName>, UnitSpeedTable)
