// Show() creates objects from a template, which the test writes as XML text, and runs a frame.
#pragma once

#include "engine/frame_loop.h"
#include "engine/template.h"

#include <gtest/gtest.h>

inline SceneObject& Show(const std::string& text)
{
    std::vector<std::string> problems;
    const auto made = ReadTemplate(text, "test", problems);
    for (const auto& problem : problems) ADD_FAILURE() << problem;
    SceneObject& shown = Clone(*made);
    FrameLoop::Step(0.02f);
    return shown;
}
