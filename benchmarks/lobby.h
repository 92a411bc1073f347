// Starts the game and enters the lobby.
#pragma once

#include "account/account.h"
#include "app/app.h"
#include "app/ui_title_cutscene.h"
#include "engine/frame_loop.h"
#include "engine/scenes.h"
#include "ui/ui.h"
#include "ui/ui_mask.h"

// Checks before the first step, so it takes no step if the condition already holds. It has no time
// limit.
template <class Condition>
inline void StepUntil(Condition condition)
{
    while (!condition()) FrameLoop::Step(1 / 30.0f);
}

inline void EnterTheLobby()
{
    Scenes::Load(Scenes::first);
    StepUntil([] { return UITitleCutscene::current != nullptr; });
    // The agreements are accepted before the title is clicked.
    for (const std::string& tag : APP::i->agreementTagList) Account::ChangeAgreementStatus(tag, true);
    UITitleCutscene::current->OnClick_Title();
    // The lobby's context must exist and the mask must have finished.
    StepUntil([] { return UI::Find("UILobbyContext") && !UIMask::isRunning; });
}
