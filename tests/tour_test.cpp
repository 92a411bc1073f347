// Tests the steps of tours, and the errors that make a tour fail.
#include "engine/tour.h"

#include "engine/application.h"
#include "engine/log.h"
#include "engine/widgets/text_input.h"
#include "files.h"
#include "show.h"

namespace {
// Gives the tours something to cause: a changed text, an error in the log, or the end of the game.
// The buttons in Play reach these handlers by name, as in "Tower:Bell.Ring", so renaming one means
// changing the scene too.
class Bell : public Behaviour {
    // The colour tags are there on purpose: the step "text 当当" must find this text without them.
    CLASS(Bell, Behaviour)
    HANDLERS(Ring, Break, Leave)
    void Ring() { object().Get<Label>()->text = "[ff0000]当[-]当"; }
    void Break() { Log::Error("the bell broke"); }
    void Leave() { Application::Quit(); }
};
DEFINE_CLASS(Bell)

// Plays the steps on a small test screen. Returns the exit code of the game.
int Play(const std::string& steps)
{
    // The folder for pictures has the script's name. Each test needs its own, because tours clear that folder.
    const std::string test = testing::UnitTest::GetInstance()->current_test_info()->name();
    const std::string script = Application::DataFolder() + "/" + test + ".tour";
    WriteFile(script, steps);
    if (!Tour::Begin(script)) return -1;
    // Ring, Hidden and Cover share the same place in the centre. Cover comes last and lies on top,
    // so a tap there reaches its button, and Hidden can't be tapped.
    Show(R"(<Object size="1080 1920">
        <Object name="Tower" size="200 100" at="0 300"><Bell/><Label text="钟"/></Object>
        <Object name="Ring" size="200 100"><BoxCollider/><Button onClick="Tower:Bell.Ring"/></Object>
        <Object name="Break" size="200 100" at="0 -200"><BoxCollider/><Button onClick="Tower:Bell.Break"/></Object>
        <Object name="Leave" size="200 100" at="0 -400"><BoxCollider/><Button onClick="Tower:Bell.Leave"/></Object>
        <Object name="Hidden" size="200 100"><BoxCollider/></Object>
        <Object name="Cover" size="200 100"><BoxCollider/><Label text="敲钟"/><Button onClick="Tower:Bell.Ring"/></Object>
        <Object name="Entry" size="400 80" at="0 600"><BoxCollider/><Label/><TextInput/></Object>
    </Object>)");
    while (!Application::isQuitting()) FrameLoop::Step(Tour::frameSeconds);
    return Application::End();
}

// Plays steps that must fail. Returns the line and the reason from the error message.
std::string Failure(const std::string& steps)
{
    testing::internal::CaptureStderr();
    const int exitCode = Play(steps);
    const std::string errors = testing::internal::GetCapturedStderr();
    EXPECT_NE(exitCode, 0) << steps;
    const std::size_t at = errors.find(".tour:");
    // Skips the six characters of ".tour:" and stops at the end of the line, so that "Name.tour:3:
    // hop: reason" becomes "3: hop: reason". If there is no such place, the whole output is
    // returned, which makes a failed comparison easier to understand.
    return at == std::string::npos ? errors : errors.substr(at + 6, errors.find('\n', at) - at - 6);
}
}

TEST(Tour, PlaysToItsEnd)
{
    // The erase key must remove one whole character, the "!", to leave 烬火 in the entry.
    EXPECT_EQ(Play(R"(
        # Comments and empty lines are ignored.
        wait Bell
        wait 敲钟
        tap 敲钟
        text 当当
        tap Entry
        type 烬火!
        key erase
        text 烬火
        drag Entry 0 100
        seconds 0.5
        size 270 480
        picture end)"),
              0);
    EXPECT_TRUE(std::filesystem::exists(Tour::Folder() + "/end.png"));
}

TEST(Tour, NamesAStepThatItCantRead)
{
    EXPECT_EQ(Failure("wait Bell\n\nhop"), "3: hop: there is no such step");
    EXPECT_EQ(Failure("seconds two"), "1: seconds two: this needs a number");
}

TEST(Tour, NeedsSteps)
{
    EXPECT_EQ(Failure("# only a comment"), "1: there are no steps");
}

TEST(Tour, FailsWhenAStepTakesTooLong)
{
    EXPECT_EQ(Failure("patience 1\ntap Hidden"), "2: tap Hidden: it doesn't react to taps, or something covers it");
}

TEST(Tour, FailsOnAnErrorInTheLog)
{
    EXPECT_EQ(Failure("tap Break\nseconds 1"), "2: the log has an error: the bell broke");
}

TEST(Tour, FailsWhenTheGameEndsFirst)
{
    EXPECT_EQ(Failure("tap Leave\nseconds 1\ntap Ring"), "2: the game ended before the tour");
}

TEST(Tour, RefusesATemporaryFolderThatOthersCanChange)
{
    namespace files = std::filesystem;
    const files::path common = Application::DataFolder() + "/common";
    files::create_directories(common);
    setenv("TMPDIR", common.c_str(), 1);
    const files::path own = Tour::TemporaryFolder();
    EXPECT_TRUE(files::is_directory(own));
    // A second call must accept the folder that the first one has made.
    EXPECT_EQ(Tour::TemporaryFolder(), own);

    files::remove(own);
    // The link leads to a real folder, so a check that follows links would accept it.
    files::create_directory_symlink(Application::DataFolder(), own);
    EXPECT_EQ(Tour::TemporaryFolder(), "") << "a link could lead to other files";
    // Removes the link itself, not the folder it leads to.
    files::remove(own);
    files::create_directory(own);
    // Set explicitly, because the process's umask usually keeps new folders from being writable
    // for everyone.
    files::permissions(own, files::perms::all);
    EXPECT_EQ(Tour::TemporaryFolder(), "") << "other users could put links into it";
}
