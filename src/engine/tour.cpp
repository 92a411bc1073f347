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
#include <unistd.h>
#include <vector>

namespace {
// Does its step or looks whether it is done. While it isn't, it says what is missing.
using Deed = std::string (*)(const std::string& argument);
struct Step {
    int line;
    std::string text, argument;
    Deed deed;
};

// Tells a game that starts anew where the tour goes on, and at what time.
constexpr const char* restartVariable = "EMBERWALL_TOUR";
constexpr std::int64_t firstMoment = 638'396'928'000'000'000; // 1 January 2024, 8 o'clock

std::string script, folder;
std::vector<Step> steps;
std::size_t current = 0;
int framesOfStep = 0;
float patience = 20;
int width = 540, height = 960; // of the pictures
bool isPlaying = false, hasFailed = false;
Vector2 dragBegan;
int dragFrames = 0;

bool isCalled(const SceneObject& object, const std::string& name)
{
    if (const std::size_t slash = name.rfind('/'); slash != std::string::npos)
        return object.name == name.substr(slash + 1) && object.Parent() &&
               isCalled(*object.Parent(), name.substr(0, slash));
    if (object.name == name) return true;
    for (const auto& behaviour : object.Behaviours())
        if (behaviour->isActive() && behaviour->Class().name == name) return true;
    return false;
}

std::string VisibleText(const DrawItem& shown)
{
    const auto* label = shown.object->Get<Label>();
    if (!label || !label->isActive() || shown.alpha * label->alpha <= 0) return {};
    return label->markup ? WithoutMarkup(label->text) : label->text;
}

bool isThere(const std::string& name)
{
    for (const DrawItem& shown : BuildDrawList())
        if (isCalled(*shown.object, name) || VisibleText(shown) == name) return true;
    return false;
}

std::optional<Vector2> FindTapPoint(const std::string& name)
{
    for (const DrawItem& shown : BuildDrawList()) {
        if (isCalled(*shown.object, name))
            if (const auto point = Input::TapPoint(*shown.object)) return point;
        if (VisibleText(shown) != name) continue;
        const SceneObject* receiver = Input::Receiver(shown.place.origin);
        if (receiver && shown.object->isBelow(*receiver))
            if (const auto point = Input::TapPoint(*receiver)) return point;
    }
    return std::nullopt;
}

std::string WhyNoTap(const std::string& name)
{
    return isThere(name) ? "it takes no touch, or something covers it" : "there is no such thing on the screen";
}

std::string Tap(const std::string& name)
{
    const auto point = FindTapPoint(name);
    if (!point) return WhyNoTap(name);
    Input::Tap(*point);
    return {};
}

std::string TouchPlace(const std::string& name)
{
    for (const DrawItem& shown : BuildDrawList())
        if (isCalled(*shown.object, name) || VisibleText(shown) == name) {
            Input::Tap(shown.place.origin);
            return {};
        }
    return WhyNoTap(name);
}

std::string Hold(const std::string& argument)
{
    constexpr int frames = 10;
    std::istringstream words(argument);
    std::string name;
    Vector2 way;
    if (!(words >> name >> way.x >> way.y)) return "it needs a name and two numbers";
    if (dragFrames == 0) {
        const auto point = FindTapPoint(name);
        if (!point) return WhyNoTap(name);
        dragBegan = *point;
        Input::Press(dragBegan);
    }
    ++dragFrames;
    Input::Drag(dragBegan + way * (static_cast<float>(dragFrames) / frames));
    if (dragFrames < frames) return "the finger is still on its way";
    dragBegan = dragBegan + way;
    dragFrames = 0;
    return {};
}

std::string Release(const std::string&)
{
    Input::Release(dragBegan);
    return {};
}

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
    return isThere(name) ? "" : "there is no such thing on the screen";
}

std::string WaitUntilGone(const std::string& name)
{
    return isThere(name) ? "it is still there" : "";
}

std::string TapUntil(const std::string& argument)
{
    const std::size_t space = argument.find(' ');
    if (space == std::string::npos) return "it needs two names";
    if (isThere(argument.substr(0, space))) return {};
    std::istringstream choices(argument.substr(space + 1));
    for (std::string choice; std::getline(choices, choice, '|') && !Tap(choice).empty();) {
    }
    return WaitFor(argument.substr(0, space));
}

std::string WaitForText(const std::string& text)
{
    std::string seen;
    for (const DrawItem& shown : BuildDrawList()) {
        const std::string shownText = VisibleText(shown);
        if (shownText.find(text) != std::string::npos) return {};
        if (!shownText.empty()) seen += (seen.empty() ? "" : " | ") + shownText;
    }
    return "the screen says: " + seen;
}

std::string LetPass(const std::string& seconds)
{
    // It may be longer than the patience.
    const float wanted = std::strtof(seconds.c_str(), nullptr);
    if (static_cast<float>(framesOfStep) * Tour::frameSeconds >= wanted) return {};
    return "time is still passing";
}

std::string TakePicture(const std::string& name)
{
    return Screen::SavePicture(folder + "/" + name + ".png") ? "" : "it can't be written";
}

std::string SetSize(const std::string& argument)
{
    std::istringstream numbers(argument);
    if (!(numbers >> width >> height) || width <= 0 || height <= 0) return "it needs a width and a height";
    Screen::OpenHeadless(width, height);
    return {};
}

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

struct Verb {
    const char* name;
    Deed deed;
    Argument argument = Argument::Text;
};
constexpr Verb verbs[] = {{"tap", &Tap},
                          {"touch", &TouchPlace},
                          {"drag", &Drag},
                          {"hold", &Hold},
                          {"release", &Release, Argument::Nothing},
                          {"type", &Type},
                          {"key", &PressKey},
                          {"wait", &WaitFor},
                          {"gone", &WaitUntilGone},
                          {"until", &TapUntil},
                          {"text", &WaitForText},
                          {"seconds", &LetPass, Argument::Seconds},
                          {"picture", &TakePicture},
                          {"size", &SetSize},
                          {"restart", &Restart, Argument::Nothing},
                          {"patience", &SetPatience, Argument::Seconds}};

bool isNumber(const std::string& text)
{
    char* end;
    std::strtof(text.c_str(), &end);
    return end != text.c_str() && *end == '\0';
}

void Fail(int line, const std::string& reason)
{
    hasFailed = true;
    Log::Error(script + ":" + std::to_string(line) + ": " + reason);
}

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
        const std::size_t end = std::min(text.find(' '), text.size());
        const std::string argument(TrimWhiteSpace(std::string_view(text).substr(end)));
        const auto* verb = std::find_if(std::begin(verbs), std::end(verbs),
                                        [&](const Verb& known) { return text.compare(0, end, known.name) == 0; });
        if (verb == std::end(verbs))
            Fail(line, text + ": there is no such step");
        else if ((verb->argument == Argument::Nothing) != argument.empty())
            Fail(line, text + (argument.empty() ? ": of what?" : ": it takes nothing"));
        else if (verb->argument == Argument::Seconds && !isNumber(argument))
            Fail(line, text + ": it needs a number");
        else
            steps.push_back({line, text, argument, verb->deed});
    }
    return !hasFailed;
}

// The first error of the frames since the last look. The game's own clean-up may still bring one.
void LookForErrors()
{
    for (const LogLine& line : Log::Lines()) {
        if (line.level != LogLevel::Error || hasFailed) continue;
        const std::string error = line.text;
        Fail(current < steps.size() ? steps[current].line : steps.back().line, "the log has an error: " + error);
        break;
    }
    Log::Clear();
}

// After everybody has heard of the end.
void End()
{
    isPlaying = false;
    LookForErrors();
    if (Application::isRestarting() && !hasFailed) {
        std::ostringstream state;
        state << current << ' ' << WallClock::UtcTicks() << ' ' << patience << ' ' << width << ' ' << height;
        setenv(restartVariable, state.str().c_str(), 1);
        return;
    }
    if (!hasFailed && current < steps.size()) Fail(steps[current].line, "the game ended before the tour");
    std::printf("%s: %s. Pictures: %s\n", script.c_str(), hasFailed ? "failed" : "played to its end", folder.c_str());
    Application::Quit(hasFailed ? EXIT_FAILURE : EXIT_SUCCESS);
}

// Who has waited for a while looks less often: searching the screen costs more than a frame of the game.
bool isPausing(const Step& step)
{
    constexpr int patiently = 50, pause = 10; // frames
    return step.deed != &LetPass && dragFrames == 0 && framesOfStep > patiently && framesOfStep % pause != 0;
}

void Play(const Step& step)
{
    const bool pauses = isPausing(step);
    const std::string missing = pauses ? "" : step.deed(step.argument);
    ++framesOfStep;
    if (pauses) return;
    if (missing.empty()) {
        ++current;
        framesOfStep = 0;
    } else if (step.deed != &LetPass && static_cast<float>(framesOfStep) * Tour::frameSeconds > patience) {
        Screen::SavePicture(folder + "/failure.png");
        Fail(step.line, step.text + ": " + missing);
    }
}

void OnFrameEnd()
{
    LookForErrors();
    if (!hasFailed && !Application::isQuitting()) {
        if (current < steps.size())
            Play(steps[current]);
        else
            Application::Quit();
    }
    if (hasFailed) Application::Quit();
    // Last of all who listen: what they write at the end may bring an error too.
    if (Application::isQuitting()) FrameLoop::onQuit.Add(&End);
}
}

bool Tour::Begin(const std::string& file)
{
    namespace files = std::filesystem;
    script = file;
    if (!ReadScript()) return false;
    // A checkout that is only read keeps no pictures.
    const files::path built = files::read_symlink("/proc/self/exe").parent_path();
    const bool isWritable = access(built.c_str(), W_OK) == 0;
    folder = (isWritable ? built : files::temp_directory_path() / "emberwall") / "tours" / files::path(file).stem();
    std::int64_t ticks = firstMoment;
    if (const char* state = std::getenv(restartVariable))
        std::istringstream(state) >> current >> ticks >> patience >> width >> height;
    else
        files::remove_all(folder);
    Application::SetDataFolder(folder + "/data");
    unsetenv("EMBERWALL_CLOUD"); // the player's own
    setenv("TZ", "UTC0", 1);
    tzset();
    WallClock::Set(ticks);
    Random::Seed(1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"); // Ctrl-C ends it: there is no window to close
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
