/*
 * Builds the messages of the postbox from rows of MessageTable and hands over what they carry. The
 * other creating methods go through Create(), fill in any content, and report MessageCreate last,
 * so that listeners get a finished message. Read() checks the room for an asset, gets a chest for
 * the content, opens it unless the chest itself is the present, and then marks and disposes the
 * message. Notices are only marked as read.
 */
#include "shop/message.h"

#include "account/asset.h"
#include "account/asset_fees.h"
#include "core/env.h"
#include "engine/log.h"
#include "engine/random.h"
#include "events/events.h"
#include "items/item_table.h"
#include "shop/chest.h"
#include "units/unit_table.h"

DEFINE_CLASS(MessageTable)

void MessageReference::SubInitializeData(const InstanceScheme& row)
{
    icon = {row["icon_atlas"], row["icon_sprite"]};
    translation = {row["key_title"], row["key_description"]};
}

// Icon and translation are taken from the row into the snapshot, so ShowContent() can replace them
// for one message alone. The new guid becomes part of the SID, which keeps messages of the same
// row apart.
MessageSnapshot::MessageSnapshot(const MessageReference& reference)
    : InstanceSnapshot(reference), model(reference.model), guid(Get::GUID()), icon(reference.icon),
      translation(reference.translation), receiveTime(WallClock::Now())
{}

// --- creation

Message* Message::Create(Category category, const std::string& model)
{
    const std::string name = model.empty() ? ToText(category) : model;
    MessageReference* row = MessageTable::Find(name);
    if (!row) {
        Log::Error(FormatText("There is no message {0}", name));
        return nullptr;
    }
    Message& message = CreateInstance<Message>(row, std::make_shared<MessageSnapshot>(*row));
    UINewMark::SetState(NewMarkKey::MessageUpdated, true);
    return &message;
}

Message* Message::CreateNotice(const std::string& model)
{
    Message* message = Create(Category::Notice, model);
    if (message) Events::MessageCreate.Report(message);
    return message;
}

Message* Message::CreateContent(const ChestContent& content, const std::string& model)
{
    // This category only finds the row when `model` is empty. Afterwards, category() is that of
    // the row, and Read() goes by it.
    const Category category = content.type == ChestContent::Type::Item   ? Category::Item
                              : content.type == ChestContent::Type::Unit ? Category::Unit
                                                                         : Category::Asset;
    Message* message = Create(category, model);
    if (!message) return nullptr;
    const auto& chests = ChestTable::i->referenceList();
    message->Carry(content, chests.empty() ? "" : chests[Random::Range(0, static_cast<int>(chests.size()))]->model,
                   false);
    // This needs the content that Carry() has just stored.
    message->ShowContent();
    Events::MessageCreate.Report(message);
    return message;
}

Message* Message::CreateChest(const ChestContent& content, const ChestReference& chest, const std::string& model)
{
    Message* message = Create(Category::Chest, model);
    if (!message) return nullptr;
    message->Carry(content, chest.MID, true);
    // The icon becomes that of the chest, while title and description remain those of the row,
    // because ShowContent() isn't called here.
    message->snapshot->icon = chest.icon;
    Events::MessageCreate.Report(message);
    return message;
}

void Message::Carry(const ChestContent& content, const std::string& chest, bool useChestIcon)
{
    snapshot->content = content;
    snapshot->chest_model = chest;
    snapshot->useChestIcon = useChestIcon;
}

// Replaces the message's icon and title with those of its content. The description stays as it is.
void Message::ShowContent()
{
    // If the tables no longer have the content, the message keeps the icon and title of its row.
    const auto& [type, model, value] = content();
    IconData& icon = snapshot->icon;
    std::string& title = snapshot->translation.title;
    if (type == ChestContent::Type::Item) {
        if (const ItemReference* item = ItemTable::Find(model)) {
            icon = item->icon;
            title = item->translation.title;
        }
    } else if (type == ChestContent::Type::Unit) {
        const UnitReference* unit = UnitTable::Find(model);
        if (const UnitFigureReference* figure = unit ? unit->figure() : nullptr) {
            icon = {figure->icon.atlas, figure->icon.small};
            title = figure->translation.title;
        }
    } else if (const Asset* asset = AssetExtension::ToAssetEntity(model)) {
        icon = asset->icon();
        title = asset->GetTitle();
    }
}

bool Message::Read()
{
    // The room is checked before a chest is made, so a refused message stays whole and can be read
    // again later. An asset that no longer exists gives a null pointer here, which skips the
    // check.
    const Asset* asset = category() == Category::Asset ? AssetExtension::ToAssetEntity(content().model) : nullptr;
    if (asset && !RequireRoomFor(*asset, content().value)) return false;
    if (category() != Category::Notice) {
        Chest* chest = Chest::Get(chestMID(), content());
        if (const auto& kinds = ChestTable::i->referenceList(); !chest && !kinds.empty())
            chest = Chest::Get(kinds.front()->MID, content()); // a later version has removed this kind of chest
        if (!chest) {
            Log::Error(FormatText("There is no chest {0} for the message {1}", chestMID(), SID()));
            return false;
        }
        if (category() != Category::Chest) chest->Open();
    }
    MarkAsRead();
    if (category() != Category::Notice) Dispose();
    return true;
}

void Message::OnDispose()
{
    Events::MessageDestroy.Report(this);
}

std::string Message::ToString() const
{
    return FormatText(LOG_FORMAT_ENTITY_LIST, SID(), category(), translation().title);
}
