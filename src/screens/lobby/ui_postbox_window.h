// The window of the postbox, with a row for each message. Reading a message gives the player what it contains.
#pragma once

#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "events/frame_end_task.h"
#include "shop/message.h"
#include "ui/ui_division.h"

class UIMessageDetail : public UIInstance {
    CLASS(UIMessageDetail, UIInstance)
    FIELDS_OF(Super, contentFrame, contentIcon, contentAmount, title, description, receiveTime, readButton, readLabel)
    HANDLERS(OnClick_Read)

    std::string SID;
    Ref<SceneObject> contentFrame; // holds the icon of an asset, a hero or an item
    Ref<Sprite> contentIcon;       // the icon of a chest or a notice
    Ref<Label> contentAmount;      // shown only for chests
    Ref<Label> title, description, receiveTime;
    Ref<SceneObject> readButton; // hidden once the message is read
    Ref<Label> readLabel;

    void Initialize(const std::string& identifier) override;
    void OnClick_Read();

private:
    void ShowContent(const Message& message);
};

class UIPostboxWindow : public UIWindow {
    CLASS(UIPostboxWindow, UIWindow)
    FIELDS_OF(Super, messageDetailGrid, postAmount, emptyNotice, ClearMessagesButton, GetAllMessagesButton)
    HANDLERS(OnClick_ClearMessages, OnClick_ReadAllMessages)

    static constexpr int quota = 20; // shown as the limit, but the postbox accepts more messages

    Ref<Grid> messageDetailGrid;
    Ref<Label> postAmount;
    Ref<SceneObject> emptyNotice;
    Ref<Button> ClearMessagesButton, GetAllMessagesButton; // hidden if there is nothing to clear, or to read

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { RefreshList(); }
    void RefreshList();
    void OnClick_ReadMessage(const std::string& SID);
    void OnClick_ReadAllMessages();
    void OnClick_ClearMessages(); // removes all messages that the player has read

private:
    FrameEndTask refreshing{Bind<&UIPostboxWindow::RefreshList>(this)};
};
