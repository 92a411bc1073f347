// Tests that preferences are kept over restarts and crashes, and that an unreadable file is replaced.
#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/log.h"
#include "engine/preferences.h"
#include "engine/scene_object.h"
#include "files.h"

#include <cstdlib>
#include <gtest/gtest.h>

namespace {
// The tests change preferences, have them saved by a flush, a frame, a pause or the end of the
// game, and then load them again. Loading discards whatever wasn't saved, so the values read
// afterwards show what the file holds.
std::string Path(const std::string& ending = {})
{
    return Application::DataFolder() + "/preferences.db" + ending;
}

// Changes preferences at the last moment: when the game pauses, and when it quits.
class LastWordWriter : public Behaviour {
    CLASS(LastWordWriter, Behaviour)
    void OnApplicationPause(bool paused) override { Preferences::SetInt("Paused", paused); }
    void OnApplicationQuit() override { Preferences::SetText("LastWord", "再见"); }
};
DEFINE_CLASS(LastWordWriter)
}

TEST(Preferences, FlushSavesEachType)
{
    Preferences::SetInt("Count", -3);
    Preferences::SetFloat("Share", 0.1f);
    Preferences::SetFloat("Whole", 2);
    Preferences::SetText("Name", "烬 \"城\"\n");
    Preferences::SetInt("Gone", 1);
    Preferences::Remove("Gone");
    Preferences::Flush();
    // This change comes after the flush, so loading must bring back -3.
    Preferences::SetInt("Count", 8);
    Preferences::Load();
    EXPECT_EQ(Preferences::Int("Count"), -3);
    EXPECT_EQ(Preferences::Float("Share"), 0.1f);
    EXPECT_EQ(Preferences::Float("Whole"), 2);
    EXPECT_EQ(Preferences::Text("Name"), "烬 \"城\"\n");
    EXPECT_FALSE(Preferences::Has("Gone"));
    // A text read as a number gives the fallback.
    EXPECT_EQ(Preferences::Int("Name", 7), 7);
}

TEST(Preferences, AnUnreadableFileIsKeptAndReplaced)
{
    // This is not a database. Loading must leave the preferences empty, and the old content must
    // survive under another ending.
    WriteFile(Path(), "[1, 2]");
    Preferences::Load();
    EXPECT_EQ(Preferences::Int("Count", 1), 1);
    Preferences::SetInt("Count", 2);
    Preferences::Flush();
    EXPECT_EQ(ReadFile(Path(".damaged")), "[1, 2]");
    Preferences::Load();
    EXPECT_EQ(Preferences::Int("Count"), 2);
}

TEST(Preferences, AreSavedAtTheEndOfEachFrame)
{
    Preferences::SetInt("Count", 1);
    FrameLoop::Step(0.02f);
    // No frame ends after this change, so it is lost and 1 remains.
    Preferences::SetInt("Count", 2);
    Preferences::Load();
    EXPECT_EQ(Preferences::Int("Count"), 1);
}

TEST(Preferences, ChangesDuringAPauseOrTheEndAreSaved)
{
    SceneObject::Create("Writer").Add<LastWordWriter>();
    // No frame runs before the loading, so the pause itself must save, and only after the
    // behaviours were told of it.
    FrameLoop::ReportPause(true);
    Preferences::Load();
    EXPECT_EQ(Preferences::Int("Paused"), 1);
    Application::Quit(4);
    EXPECT_TRUE(Application::isQuitting());
    // End() returns the code given to Quit() and must save what OnApplicationQuit() has written.
    EXPECT_EQ(Application::End(), 4);
    Preferences::Load();
    EXPECT_EQ(Preferences::Text("LastWord"), "再见");
}
