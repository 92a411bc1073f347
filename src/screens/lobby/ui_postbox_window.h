// The mail: what the city sends, gifts, and chests. To read a message is to take what it brings.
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
    Ref<SceneObject> contentFrame; // the picture of what it brings lies in it
    Ref<Sprite> contentIcon;       // in its place the chest, or the letter
    Ref<Label> contentAmount;
    Ref<Label> title, description, receiveTime;
    Ref<SceneObject> readButton; // until it is read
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

    static constexpr int quota = 20; // is shown; nothing is refused beyond it

    Ref<Grid> messageDetailGrid;
    Ref<Label> postAmount;
    Ref<SceneObject> emptyNotice;
    Ref<Button> ClearMessagesButton, GetAllMessagesButton; // shown while they have something to do

    void OnStartSubRoutine() override;
    void OnEnableSubRoutine() override { RefreshList(); }
    void RefreshList();
    void OnClick_ReadMessage(const std::string& SID);
    void OnClick_ReadAllMessages();
    void OnClick_ClearMessages(); // those that are read

private:
    FrameEndTask refreshing{Bind<&UIPostboxWindow::RefreshList>(this)};
};
