/*
 * Plays a script of steps in the headless game and ends with success or failure. Tour::Begin()
 * reads the script, sets up repeatable conditions and registers OnFrameEnd(), which checks the log
 * and then tries the current step. A step that returns an empty text makes way for the next one;
 * otherwise it is tried again in later frames until the patience runs out. The progress is in the
 * variables of this file, so there is one tour per process. When the game restarts, End() hands
 * the progress over in an environment variable, and Begin() continues from there.
 */
#include "engine/tour.h"

#include "engine/application.h"
#include "engine/frame_loop.h"
#include "engine/game_time.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/screen.h"
#include "engine/text_markup.h"
#include "engine/utf8.h"
#include "engine/widgets/draw_item.h"
#include "engine/widgets/label.h"

#include <SDL.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <sys/stat.h>
#include <unistd.h>
#include <vector>

namespace {
// Tries to do a step. Returns an empty text if it is done now, or else the reason why not. Then the next frame tries
// again.
using Action = std::string (*)(const std::string& argument);
struct Step {
    int line;
    std::string text, argument;
    Action action;
};

// Passes the tour's state to the process that replaces this one when the game restarts.
constexpr const char* restartVariable = "EMBERWALL_TOUR";
constexpr std::int64_t firstMoment = 638'396'928'000'000'000; // 8:00 on 1 January 2024, in ticks of the WallClock

std::string script, folder;
std::vector<Step> steps;
std::size_t current = 0;
// Counts skipped frames too, because both waiting and patience are measured with it. Try() sets it
// back to 0 after each finished step.
int framesOfStep = 0;
// In seconds of game frames, for a single step.
float patience = 20;
int width = 540, height = 960; // of the pictures, in pixels
bool isPlaying = false, hasFailed = false;
Vector2 finger;     // where the current drag has begun; after a drag, where it has ended
int dragFrames = 0; // 0 if no drag is under way

// Compares a path from its end: for "Battle/Slots/Icon" the object must be called Icon and its
// parent Slots. Only the first part, here Battle, can also be the class of an active behaviour.
// The path needn't begin at the top object.
bool Matches(const SceneObject& object, const std::string& name)
{
    if (const std::size_t slash = name.rfind('/'); slash != std::string::npos)
        return object.name == name.substr(slash + 1) && object.Parent() &&
               Matches(*object.Parent(), name.substr(0, slash));
    if (object.name == name) return true;
    for (const auto& behaviour : object.Behaviours())
        if (behaviour->isActive() && behaviour->Class().name == name) return true;
    return false;
}

// Returns an empty text for an object without an active label and for one that is fully
// transparent.
std::string VisibleText(const DrawItem& shown)
{
    const auto* label = shown.object->Get<Label>();
    if (!label || !label->isActive() || shown.alpha * label->alpha <= 0) return {};
    return label->markup ? WithoutMarkup(label->text) : label->text;
}

bool isOnScreen(const std::string& name)
{
    for (const DrawItem& shown : BuildDrawList())
        if (Matches(*shown.object, name) || VisibleText(shown) == name) return true;
    return false;
}

// A match that can't be tapped doesn't end the search, so among several objects with the same name
// the first one that reacts is used.
std::optional<Vector2> FindTapPoint(const std::string& name)
{
    for (const DrawItem& shown : BuildDrawList()) {
        if (Matches(*shown.object, name))
            if (const auto point = Input::TapPoint(*shown.object)) return point;
        if (VisibleText(shown) != name) continue;
        // A label often doesn't take taps itself, but the button around it does. The receiver
        // counts only if the label is below it; otherwise something else covers the text.
        const SceneObject* receiver = Input::Receiver(shown.transform.origin);
        if (receiver && shown.object->isBelow(*receiver))
            if (const auto point = Input::TapPoint(*receiver)) return point;
    }
    return std::nullopt;
}

std::string ReasonForNoTap(const std::string& name)
{
    return isOnScreen(name) ? "it doesn't react to taps, or something covers it" : "it isn't on the screen";
}

std::string Tap(const std::string& name)
{
    const auto point = FindTapPoint(name);
    if (!point) return ReasonForNoTap(name);
    Input::Tap(*point);
    return {};
}

// Taps the origin of the first match without asking what receives input there.
std::string TapAnyway(const std::string& name)
{
    for (const DrawItem& shown : BuildDrawList())
        if (Matches(*shown.object, name) || VisibleText(shown) == name) {
            Input::Tap(shown.transform.origin);
            return {};
        }
    return ReasonForNoTap(name);
}

// Moves the finger over ten frames and leaves it down. With "Slider 100 0" it advances 10 units
// per frame, and the first nine calls return a message so that the step is repeated. The name
// can't contain spaces.
std::string Hold(const std::string& argument)
{
    constexpr int frames = 10;
    std::istringstream words(argument);
    std::string name;
    Vector2 way;
    if (!(words >> name >> way.x >> way.y)) return "this needs a name and two numbers";
    // Only the first call looks for the object, since it may move along with the finger.
    if (dragFrames == 0) {
        const auto point = FindTapPoint(name);
        if (!point) return ReasonForNoTap(name);
        finger = *point;
        Input::Press(finger);
    }
    ++dragFrames;
    Input::Drag(finger + way * (static_cast<float>(dragFrames) / frames));
    if (dragFrames < frames) return "the finger is still moving";
    finger = finger + way;
    dragFrames = 0;
    return {};
}

std::string Release(const std::string&)
{
    Input::Release(finger);
    return {};
}

// Lifts the finger in the same frame as the last movement. Until then, the message from Hold()
// keeps the step going.
std::string Drag(const std::string& argument)
{
    std::string problem = Hold(argument);
    return problem.empty() ? Release({}) : problem;
}

std::string Type(const std::string& text)
{
    Input::Type(text);
    return {};
}

std::string PressKey(const std::string& name)
{
    if (name != "back" && name != "enter" && name != "erase") return "there is no such key";
    Input::PressKey(name == "back" ? Input::backKey : name == "enter" ? Input::enterKey : Input::eraseKey);
    return {};
}

std::string WaitFor(const std::string& name)
{
    return isOnScreen(name) ? "" : "it isn't on the screen";
}

std::string WaitUntilGone(const std::string& name)
{
    return isOnScreen(name) ? "it is still on the screen" : "";
}

// For "Menu Close|Skip", taps Close or, if that isn't possible, Skip, until Menu is on the screen.
// The first name can't contain spaces, but the choices can.
std::string TapUntil(const std::string& argument)
{
    const std::size_t space = argument.find(' ');
    if (space == std::string::npos) return "this needs two names";
    // Checked before tapping, so that nothing is tapped once the goal is reached.
    if (isOnScreen(argument.substr(0, space))) return {};
    std::istringstream choices(argument.substr(space + 1));
    // The condition does the work: it stops at the first choice that could be tapped, so there is
    // at most one tap per attempt.
    for (std::string choice; std::getline(choices, choice, '|') && !Tap(choice).empty();) {
    }
    return WaitFor(argument.substr(0, space));
}

// Here a part of a label's text is enough, while isOnScreen() needs the whole text. The message
// lists what was visible instead.
std::string WaitForText(const std::string& text)
{
    std::string seen;
    for (const DrawItem& shown : BuildDrawList()) {
        const std::string shownText = VisibleText(shown);
        if (shownText.find(text) != std::string::npos) return {};
        if (!shownText.empty()) seen += (seen.empty() ? "" : " | ") + shownText;
    }
    return "the texts on the screen are: " + seen;
}

// Counts frames instead of real time, so the result doesn't depend on the speed of the machine.
std::string WaitSeconds(const std::string& seconds)
{
    const float wanted = std::strtof(seconds.c_str(), nullptr);
    if (static_cast<float>(framesOfStep) * Tour::frameSeconds >= wanted) return {};
    return "the time isn't over";
}

std::string TakePicture(const std::string& name)
{
    return Screen::SavePicture(folder + "/" + name + ".png") ? "" : "the picture can't be saved";
}

std::string SetSize(const std::string& argument)
{
    std::istringstream numbers(argument);
    if (!(numbers >> width >> height) || width <= 0 || height <= 0) return "this needs a width and a height";
    Screen::OpenHeadless(width, height);
    return {};
}

// Try() moves on to the next step right after this, before End() stores the position. Otherwise
// the new process would restart again.
std::string Restart(const std::string&)
{
    Application::Restart();
    return {};
}

std::string SetPatience(const std::string& seconds)
{
    patience = std::strtof(seconds.c_str(), nullptr);
    return {};
}

enum class Argument { Text, Seconds, Nothing };

struct Command {
    const char* name;
    Action action;
    Argument argument = Argument::Text;
};
// ReadScript() finds a step by its name here and checks its argument by the kind given. Steps
// without a kind need a text.
constexpr Command commands[] = {{"tap", &Tap},
                                {"touch", &TapAnyway},
                                {"drag", &Drag},
                                {"hold", &Hold},
                                {"release", &Release, Argument::Nothing},
                                {"type", &Type},
                                {"key", &PressKey},
                                {"wait", &WaitFor},
                                {"gone", &WaitUntilGone},
                                {"until", &TapUntil},
                                {"text", &WaitForText},
                                {"seconds", &WaitSeconds, Argument::Seconds},
                                {"picture", &TakePicture},
                                {"size", &SetSize},
                                {"restart", &Restart, Argument::Nothing},
                                {"patience", &SetPatience, Argument::Seconds}};

// The whole text must be a number: "1.5" is one, "1.5s" isn't. This lets the steps convert their
// argument without checking it again.
bool isNumber(const std::string& text)
{
    char* end;
    std::strtof(text.c_str(), &end);
    return end != text.c_str() && *end == '\0';
}

// Only records the failure. The tour ends when OnFrameEnd() sees the flag or, while reading the
// script, when Begin() returns.
void Fail(int line, const std::string& reason)
{
    hasFailed = true;
    Log::Error(script + ":" + std::to_string(line) + ": " + reason);
}

// Goes on after a mistake, so that one run reports all wrong lines.
bool ReadScript()
{
    std::ifstream file(script);
    if (!file) {
        Log::Error(script + " can't be read");
        return false;
    }
    std::string text;
    for (int line = 1; std::getline(file, text); ++line) {
        text = TrimWhiteSpace(text);
        if (text.empty() || text.front() == '#') continue;
        // A step without an argument has no space. Limiting the position to the size gives an
        // empty argument, where substr() would throw for npos.
        const std::size_t end = std::min(text.find(' '), text.size());
        const std::string argument(TrimWhiteSpace(std::string_view(text).substr(end)));
        const auto* command = std::find_if(std::begin(commands), std::end(commands),
                                           [&](const Command& known) { return text.compare(0, end, known.name) == 0; });
        if (command == std::end(commands))
            Fail(line, text + ": there is no such step");
        else if ((command->argument == Argument::Nothing) != argument.empty())
            Fail(line, text + (argument.empty() ? ": something is missing after it" : ": nothing may follow it"));
        else if (command->argument == Argument::Seconds && !isNumber(argument))
            Fail(line, text + ": this needs a number");
        else
            steps.push_back({line, text, argument, command->action});
    }
    if (steps.empty() && !hasFailed) Fail(1, "there are no steps");
    return !hasFailed;
}

// Fails the tour if the log has a new error. Reports it for the current step or, if all steps are done, for the last
// one.
void CheckLog()
{
    for (const LogLine& line : Log::Lines()) {
        // Fail() logs an error itself, which must not count as another failure.
        if (line.level != LogLevel::Error || hasFailed) continue;
        // Fail() adds to the log that is being read here, so the text is copied first and the loop
        // ends afterwards.
        const std::string error = line.text;
        Fail(current < steps.size() ? steps[current].line : steps.back().line, "the log has an error: " + error);
        break;
    }
    // Leaves only new lines for the next check.
    Log::Clear();
}

void End()
{
    isPlaying = false;
    // Comes before the decision about restarting, so that an error while saving fails the tour
    // instead of being lost with the old process.
    CheckLog();
    if (Application::isRestarting() && !hasFailed) {
        std::ostringstream state;
        // Begin() reads these values in the same order.
        state << current << ' ' << WallClock::UtcTicks() << ' ' << patience << ' ' << width << ' ' << height;
        setenv(restartVariable, state.str().c_str(), 1);
        return;
    }
    if (!hasFailed && current < steps.size()) Fail(steps[current].line, "the game ended before the tour");
    std::printf("%s %s. Its pictures are in %s\n", script.c_str(), hasFailed ? "failed" : "passed", folder.c_str());
    Application::Quit(hasFailed ? EXIT_FAILURE : EXIT_SUCCESS);
}

// Returns whether to skip the step in this frame. After a second, only every tenth frame tries it, because searching
// the screen takes longer than the game's own frame.
bool isSkipped(const Step& step)
{
    // Waiting for seconds and moving the finger need every frame and are never skipped. For other
    // steps, frames 51 to 59 are skipped and 60 is tried.
    constexpr int firstFrames = 50, interval = 10;
    return step.action != &WaitSeconds && dragFrames == 0 && framesOfStep > firstFrames && framesOfStep % interval != 0;
}

void Try(const Step& step)
{
    const bool isSkippedNow = isSkipped(step);
    const std::string problem = isSkippedNow ? "" : step.action(step.argument);
    ++framesOfStep;
    // A skipped step has an empty problem too, and must not be taken for a finished one.
    if (isSkippedNow) return;
    if (problem.empty()) {
        ++current;
        framesOfStep = 0;
    } else if (step.action != &WaitSeconds && static_cast<float>(framesOfStep) * Tour::frameSeconds > patience) {
        // Shows what was on the screen when the patience ran out.
        Screen::SavePicture(folder + "/failure.png");
        Fail(step.line, step.text + ": " + problem);
    }
}

void OnFrameEnd()
{
    // Comes first, so that after a new error no further step is tried.
    CheckLog();
    if (!hasFailed && !Application::isQuitting()) {
        if (current < steps.size())
            Try(steps[current]);
        else
            Application::Quit();
    }
    if (hasFailed) Application::Quit();
    // Add End() only now, so that it runs after all other listeners: they may still log errors while they save.
    if (Application::isQuitting()) FrameLoop::onQuit.Add(&End);
}
}

bool Tour::Begin(const std::string& file)
{
    namespace files = std::filesystem;
    script = file;
    if (!ReadScript()) return false;
    // The pictures go next to the program if that folder is writable, or else into the user's
    // temporary folder.
    const files::path program = files::read_symlink("/proc/self/exe").parent_path();
    const files::path parent = access(program.c_str(), W_OK) == 0 ? program : files::path(TemporaryFolder());
    if (parent.empty()) {
        Log::Error("There is no safe place for the pictures. Please set TMPDIR to a folder of your own");
        return false;
    }
    folder = parent / "tours" / files::path(file).stem();
    std::int64_t ticks = firstMoment;
    // After a restart the tour continues with the stored values and keeps its folder. A fresh tour
    // deletes the pictures and game data of the previous run.
    if (const char* state = std::getenv(restartVariable))
        std::istringstream(state) >> current >> ticks >> patience >> width >> height;
    else
        files::remove_all(folder);
    // The game's data is inside the tour's folder, so a fresh tour starts without saved progress,
    // but a restarted game finds its own.
    Application::SetDataFolder(folder + "/data");
    unsetenv("EMBERWALL_CLOUD"); // it may name the player's own cloud folder
    setenv("TZ", "UTC0", 1);
    // Makes the C library take over the changed TZ.
    tzset();
    WallClock::Set(ticks);
    Random::Seed(1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // lets Ctrl-C end the process: there is no window to close
    Screen::OpenHeadless(width, height);
    Screen::Draw();
    isPlaying = true;
    FrameLoop::onFrameEnd.Add(&OnFrameEnd);
    return true;
}

bool Tour::isRunning()
{
    return isPlaying;
}

std::string Tour::Folder()
{
    return folder;
}

std::string Tour::TemporaryFolder()
{
    std::error_code problem;
    const std::filesystem::path common = std::filesystem::temp_directory_path(problem);
    if (problem) return {};
    const std::string own = common / ("emberwall-" + std::to_string(getuid()));
    // Fails if the folder exists from an earlier run, so the result isn't used. The check below
    // decides.
    mkdir(own.c_str(), S_IRWXU);
    // Every user can write to the common folder. So this name may already belong to a link of another user, who wants
    // us to overwrite the files behind it.
    struct stat found {};
    // lstat() looks at a link itself instead of the folder behind it, so a link is refused. So is
    // a folder that belongs to someone else or that others can write to.
    const bool isOurs = lstat(own.c_str(), &found) == 0 && S_ISDIR(found.st_mode) && found.st_uid == getuid() &&
                        !(found.st_mode & (S_IWGRP | S_IWOTH));
    return isOurs ? own : std::string();
}
