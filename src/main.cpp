// Starts the game in a window, or a tour without one, and runs the main loop. Can also serve the ranking, or print the
// columns of a table.
#include "data/database.h"
#include "data/world_settings.h"
#include "data/xml_extension.h"
#include "engine/application.h"
#include "engine/font.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "engine/screen.h"
#include "engine/tour.h"
#include "services/ranking_service.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string_view>
#include <thread>
#include <utility>

namespace {
constexpr int wrongUse = 2, noDisplay = 3; // exit codes; ./play reacts to noDisplay

// Waits until the next frame is due. Returns the seconds since the last one, but at most 0.1: after a long interruption
// the game should continue where it was.
float NextFrameSeconds()
{
    using Clock = std::chrono::steady_clock;
    static Clock::time_point last = Clock::now();
    if (Application::frameRate > 0)
        std::this_thread::sleep_until(last + std::chrono::duration<double>(1.0 / Application::frameRate));
    const Clock::time_point now = Clock::now();
    const float seconds = std::chrono::duration<float>(now - std::exchange(last, now)).count();
    return std::min(seconds, 0.1f);
}

// Shows the problem and ends the process immediately, as the game may not work without the resource. No progress is
// lost, since each frame saves it. The message isn't in resources/Texts because these files may be the damaged ones.
// If the game is updated while it is open, its new files may not fit the running program either.
void EndWithoutResource(const std::string& problem)
{
    Screen::ShowAndWait("请重新启动游戏：它刚刚更新过，或者有文件损坏了。如果还不行，请重新安装。你的进度不会丢失。\n"
                        "Please start the game again: it was updated, or a file is damaged. If that doesn't help, "
                        "install it again. Your progress stays.\n\n" +
                        problem);
    std::fflush(nullptr);
    std::_Exit(EXIT_FAILURE);
}

int ShowColumns(const std::string& tableName)
{
    Database* table = Database::LoadAsset(tableName);
    if (!table) return wrongUse;
    const std::string text = "Database/Xml Data/" + tableName;
    if (!Resources::Exists(text) && !Resources::Exists("Database/" + tableName)) {
        std::fprintf(stderr, "The table %s has no columns, because the file %s.xml doesn't exist\n", tableName.c_str(),
                     text.c_str());
        return wrongUse;
    }
    // Some rows compute their values from these settings.
    FrameLoop::StartCoroutine(
        WorldSettings::Install({dynamic_cast<WorldSettings*>(Resources::LoadAsset("Settings/AccountSettings"))}));
    std::fputs(table->GetXmlScheme().Root(XmlOptions::LIST_NODE_NAME).FirstChild().ToText().c_str(), stdout);
    return EXIT_SUCCESS;
}
}

int main(int count, char** arguments)
{
    Log::showsNotes = false;
    Resources::whenRefused = &EndWithoutResource;
    if (count == 3 && std::string_view(arguments[1]) == "--tour") {
        if (!Tour::Begin(arguments[2])) return wrongUse;
    } else if (count == 2 && std::string_view(arguments[1]) == "--ranking") {
        return RankingService::Run();
    } else if (count == 3 && std::string_view(arguments[1]) == "--columns") {
        return ShowColumns(arguments[2]);
    } else if (count > 1) {
        std::fputs("usage: emberwall [--tour FILE | --ranking | --columns TABLE]\n", stderr);
        return wrongUse;
    } else if (!Screen::Open("Emberwall 烬城")) {
        std::puts("The game can't open a window, because there is no display.");
        return noDisplay;
    } else {
        std::printf("Your progress is saved in %s\n", Application::DataFolder().c_str());
    }

    Scenes::Load(Font::isThere() ? Scenes::first : "NoFont");
    while (!Application::isQuitting()) FrameLoop::Step(Tour::isRunning() ? Tour::frameSeconds : NextFrameSeconds());
    return Application::End();
}
