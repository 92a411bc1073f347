// A message in the postbox: a notice, or a present for the player. A chest delivers the present when the player reads
// the message.
//
//   Message::CreateContent({ChestContent::Type::Asset, "Currency_002", 30}, "Subscription_WatchPay");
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

    // --- creation. Without `model`, the message takes the row that is named after its category. If there is no such
    // row, logs an error and returns `nullptr`.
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

    // Delivers the content and disposes the message. A message with a chest puts it into the bag unopened. A notice
    // stays, marked as read. Returns false and changes nothing if the player has no room for an asset, which a notice
    // then says, or if ChestTable is empty.
    // If the hero, item or asset no longer exists, the message is disposed without delivering anything. Otherwise it
    // would stay unread for ever.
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
