// Lets templates run handlers at one moment of an object's life, such as OnStart, and play a sound or a playlist.
#pragma once

#include "core/execute_on_mono_event.h"
#include "engine/handler_list.h"
#include "ui/ui_action.h"

#include <string>

class PlayActionOnMonoEvent : public ExecuteOnMonoEvent {
    CLASS(PlayActionOnMonoEvent, ExecuteOnMonoEvent)
    FIELDS_OF(Super, isOneShot, onExecute)

    bool isOneShot = false; // runs only once
    HandlerList onExecute;

    void Execute() override;

private:
    bool isExecuted = false;
};

class PlayAudioAction : public UIAction {
    CLASS(PlayAudioAction, UIAction)
    FIELDS(clipName, isOneshot)

    std::string clipName;
    bool isOneshot = false; // `clipName` is a sound; otherwise it's a playlist

    void Execute() override;
};
