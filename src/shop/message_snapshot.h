// The saved state of one message in the postbox.
#pragma once

#include "account/chest_content.h"
#include "core/format.h"
#include "data/icon_data.h"
#include "data/instance_data.h"
#include "data/translation_data.h"
#include "engine/game_time.h"

class MessageReference;

class MessageSnapshot : public InstanceSnapshot {
public:
    std::string model;
    std::string guid;
    IconData icon;
    bool useChestIcon = false; // shows the icon of the chest with the amount of its content beside it
    TranslationData translation;
    std::string chest_model; // kind of chest that delivers the content
    ChestContent content;
    DateTime receiveTime; // local time

    MessageSnapshot() = default;
    explicit MessageSnapshot(const MessageReference& reference);

    FIELDS(model, guid, icon, useChestIcon, translation, chest_model, content, receiveTime, MID, _SID, is_new,
           timestamp_created, timestamp_modified)

protected:
    std::string GetSID() const override { return FormatText("{0}_{1}", model, guid); }
};
