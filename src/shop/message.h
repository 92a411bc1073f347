// A message in the postbox: a notice, or something for the player, which a chest delivers when he opens it.
//
//   Message::CreateContent({ChestContent::Type::Asset, "Currency_002", 30}, "Subscription_Daily");
#pragma once

#include "data/tables.h"
#include "events/trigger.h"
#include "shop/message_snapshot.h"
#include "units/new_mark_keeper.h"

class ChestReference;
class MessageTable;

ENUM(MessageCategory, Notice, Asset, Chest, Unit, Item)

class MessageReference : public InstanceReference {
public:
    std::string model;
    MessageCategory category = MessageCategory::Notice;
    std::string prefab;
    IconData icon;
    TranslationData translation;

    FIELDS(model, category, prefab)
    void SubInitializeData(const InstanceScheme& row) override;
};

class Message : public DisposableInstance<MessageSnapshot, MessageReference, MessageTable> {
public:
    using Category = MessageCategory;
    static constexpr const char* LOG_FORMAT_ENTITY_LIST = "<color=#FFFFFF>{0}</color> => category: {1}, title: {2}";

    using DisposableInstance::DisposableInstance;

    // --- new ones, by the name of their row, or else by that of their kind. None, with a line in the log, when there
    // is no such row.
    static Message* Create(Category category, const std::string& model = {});
    static Message* CreateContent(const ChestContent& content, const std::string& model = {});
    static Message* CreateNotice(const std::string& model = {});
    static Message* CreateChest(const ChestContent& content, const ChestReference& chest,
                                const std::string& model = {});

    Category category() const { return reference->category; }
    const TranslationData& translation() const { return snapshot->translation; }
    const IconData& icon() const { return snapshot->icon; }
    const std::string& chestMID() const { return snapshot->chest_model; }
    const ChestContent& content() const { return snapshot->content; }

    // Hands out what it carries, a chest into the bag, and is gone; a notice stays, marked as read. False, and
    // nothing changes, when an asset has no room for it, which the player is told, or no chest can deliver it.
    bool Read();

    void OnDispose() override;
    std::string ToString() const override;

private:
    void Carry(const ChestContent& content, const std::string& chest, bool useChestIcon);
    void ShowContent();
};

class MessageTable : public DisposableDatabase<MessageTable, Message, MessageSnapshot, MessageReference> {
    CLASS(MessageTable, Database)

    void RefreshNewMark() { newMark.Refresh(); }

private:
    NewMarkKeeper newMark{NewMarkKey::MessageUpdated,
                          [this] { return InstanceExists([](const Message& message) { return message.isNew(); }); }};
};
