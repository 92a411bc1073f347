// Starts the real game and enters its lobby, for tests that need more than single parts.
#pragma once

#include "account/account.h"
#include "app/app.h"
#include "app/ui_title_cutscene.h"
#include "engine/frame_loop.h"
#include "engine/input.h"
#include "engine/scenes.h"
#include "ui/ui.h"
#include "ui/ui_mask.h"

#include <gtest/gtest.h>
#include <source_location>

// Runs frames until `condition` is true. After a minute of game time, the test fails at the caller's line.
template <class Condition>
bool StepUntil(Condition condition, std::source_location caller = std::source_location::current())
{
    for (int frame = 0; frame < 3000; ++frame) {
        if (condition()) return true;
        FrameLoop::Step(0.02f);
    }
    ADD_FAILURE_AT(caller.file_name(), static_cast<int>(caller.line())) << "the expected state was never reached";
    return false;
}

// Destroys all objects and starts the game again, up to its title. Unlike in a new process, static variables keep their
// values.
inline void StartGame()
{
    std::vector<Ref<SceneObject>> all;
    for (const auto& object : SceneObject::Root().Children()) all.emplace_back(object.get());
    for (const auto& object : all) Destroy(*object);
    FrameLoop::Step(0.02f);
    Scenes::Load(Scenes::first);
    StepUntil([] { return UITitleCutscene::current != nullptr; });
}

inline void EnterTheLobby()
{
    for (const std::string& tag : APP::i->agreementTagList) Account::ChangeAgreementStatus(tag, true);
    UITitleCutscene::current->OnClick_Title();
    StepUntil([] { return UI::Find("UILobbyContext") && !UIMask::isRunning; });
}

// Taps the first object below `parent` with this name or path, such as "Slots/0", and waits for what the tap opens.
inline void Tap(const SceneObject& parent, const std::string& path)
{
    const SceneObject* target = parent.Descendant(path);
    ASSERT_TRUE(target) << path;
    Input::Tap({target->WorldPosition().x, target->WorldPosition().y});
    FrameLoop::Steps(20);
}
