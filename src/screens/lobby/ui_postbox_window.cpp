/*
 * Rebuilds the list of messages from MessageTable and reads or clears messages on request. A row
 * keeps only the SID of its message and hands it to the window above it when its button is
 * pressed. The window reads the message, sums up the assets received for one notice, and schedules
 * the shared refreshing task. Created and destroyed messages schedule the same task, so the rows
 * are replaced rather than updated in place.
 */
#include "screens/lobby/ui_postbox_window.h"

#include "account/asset.h"
#include "common/translation.h"
#include "core/dates.h"
#include "events/events.h"
#include "screens/parts/content_icon.h"
#include "ui/ui.h"
#include "ui/ui_notice.h"

DEFINE_CLASS(UIPostboxWindow)
DEFINE_CLASS(UIMessageDetail)

void UIPostboxWindow::OnStartSubRoutine()
{
    Listen(Events::MessageCreate, {.confirm = refreshing.scheduler()});
    Listen(Events::MessageDestroy, {.confirm = refreshing.scheduler()});
}

void UIPostboxWindow::RefreshList()
{
    const std::vector<Message*>& messages = MessageTable::i->instanceList;
    const int count = static_cast<int>(messages.size());
    SceneObject& list = messageDetailGrid->object();
    DestroyChildren(list);
    for (int place = 0; place < count; ++place)
        if (auto* row = UI::AddInstance<UIMessageDetail>(list)) {
            // Four digits keep the order of the names equal to the order of the messages: "0002"
            // comes before "0010", while a plain "10" would come before "2".
            row->object().name = ToText(place, "D4"); // the grid sorts by name
            row->Initialize(messages[place]->SID());
        }
    UI::ResetGrid(messageDetailGrid, false);
    postAmount->text =
        Translation::Get(FormatText("PostboxWindow_QuotaCounter_{0}", count < quota ? "NORMAL" : "MAX"), count, quota);
    // With 5 messages of which 2 are new, both buttons are shown. An empty postbox hides both,
    // because neither 0 > 0 nor 0 < 0 holds.
    const auto unread = std::ranges::count_if(messages, [](const Message* message) { return message->isNew(); });
    GetAllMessagesButton->object().SetActive(unread > 0);
    ClearMessagesButton->object().SetActive(unread < count);
    if (emptyNotice) emptyNotice->SetActive(count == 0);
    MessageTable::i->RefreshNewMark();
}

// Reads the messages, and shows the total of each asset that they contained.
static void Read(const std::vector<Message*>& messages)
{
    OrderedMap<std::string, std::int64_t> assets;
    for (Message* message : messages) {
        const ChestContent content = message->content();
        const bool isAsset =
            message->category() == Message::Category::Asset && AssetExtension::ToAssetEntity(content.model);
        // Read() has to stand first in the condition: behind isAsset it would be skipped for
        // heroes, items and notices, and these would stay unread. An amount counts only if Read()
        // succeeds, so two messages with 100 and 50 of one asset give a single entry of 150.
        if (message->Read() && isAsset) assets[content.model] += content.value;
    }
    UINotice::Message lines;
    // The notice takes a flat list in which each model is followed by its amount.
    for (const auto& [model, amount] : assets) {
        lines.push_back(model);
        lines.push_back(ToText(amount));
    }
    if (!lines.empty()) UINotice::Play("UIAddAssetNotice", lines);
}

void UIPostboxWindow::OnClick_ReadMessage(const std::string& SID)
{
    Read(MessageTable::i->FindInstances([&](const Message& each) { return each.SID() == SID; }));
    refreshing.Schedule();
}

void UIPostboxWindow::OnClick_ReadAllMessages()
{
    // Works on a copy of the list, so the loop stays valid even if reading a message changes the
    // table.
    Read(std::vector(MessageTable::i->instanceList));
    refreshing.Schedule();
}

void UIPostboxWindow::OnClick_ClearMessages()
{
    for (Message* message : MessageTable::i->FindInstances([](const Message& each) { return !each.isNew(); }))
        message->Dispose();
    refreshing.Schedule();
}

// --- the row of a message

void UIMessageDetail::Initialize(const std::string& identifier)
{
    SID = identifier;
    const Message* message = MessageTable::i->FindBySID(SID);
    if (!message) return;
    ShowContent(*message);
    const bool isNotice = message->category() == Message::Category::Notice;
    const bool isAmount =
        !isNotice &&
        !message->snapshot->useChestIcon && // a chest's value is the amount inside it, not the number of chests
        message->content().type == ChestContent::Type::Asset;
    // A message stores its title in the language in which it was written, so this translates the asset's name again.
    const Asset* asset = isAmount ? AssetExtension::ToAssetEntity(message->content().model) : nullptr;
    // Without an asset, which includes a model that isn't found, the stored title is used.
    const std::string name = asset ? asset->GetTitle() : Translation::Get(message->translation().title);
    title->text =
        isAmount ? Translation::Get("Common_Several_FORMAT", name, ToText(message->content().value, "N0")) : name;
    description->text = Translation::Get(message->translation().description);
    receiveTime->text = FormatValue(message->snapshot->receiveTime, "yy-MM-dd");
    readButton->SetActive(message->isNew());
    readLabel->text = Translation::Get(isNotice ? "Common_OK" : "PostboxWindow_Take");
}

void UIMessageDetail::ShowContent(const Message& message)
{
    // There are three cases: a notice shows only contentIcon, a chest shows contentIcon with its
    // amount, and other messages get an icon inside contentFrame.
    const bool hasContent = message.category() != Message::Category::Notice && !message.snapshot->useChestIcon;
    contentIcon->object().SetActive(!hasContent);
    contentAmount->object().SetActive(message.snapshot->useChestIcon);
    if (hasContent) AddContentIcon(*contentFrame, message.content());
    contentIcon->Show(message.icon().atlasName, message.icon().spriteName);
    contentAmount->text = ToText(message.content().value);
}

void UIMessageDetail::OnClick_Read()
{
    if (auto* window = object().GetAbove<UIPostboxWindow>()) window->OnClick_ReadMessage(SID);
}
