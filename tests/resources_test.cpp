// Tests how resources are loaded and released, and that all files in resources/ are free of mistakes.
#include "complaints.h"
#include "engine/atlas.h"
#include "engine/data_asset.h"
#include "engine/frame_loop.h"
#include "engine/localisation.h"
#include "engine/log.h"
#include "engine/palette.h"
#include "engine/resources.h"
#include "engine/scene_object.h"
#include "files.h"

#include <gtest/gtest.h>
#include <set>

namespace {
// Returns whether a file describes a template or an asset. All other kinds of files have their own tests.
bool isTemplateOrAsset(const std::string& path)
{
    // Palette has no slash, so that the prefix excludes the file Palette as well as the folder
    // Palettes/.
    for (const char* folder : {"Atlases/", "Database/", "Music/", "Palette", "Sounds/", "Texts/"})
        if (path.starts_with(folder)) return false;
    return Resources::FileName(path).ends_with(".xml");
}

// Returns the file and line of a term, in the form that the log uses.
std::string PlaceOf(const std::string& term)
{
    for (const std::string& path : Resources::List("Texts")) {
        const std::string text = *Resources::Text(path);
        // The quotes belong to the search, so that a term A isn't found inside AB. The first file
        // that contains the term wins.
        if (const std::size_t at = text.find("\"" + term + "\""); at != std::string::npos)
            return Resources::Place(Resources::FileName(path), text, static_cast<std::ptrdiff_t>(at));
    }
    return "";
}

// Returns whether an XML text describes an asset. Templates begin with <Object>, <Use> or <Scene> instead.
bool isAsset(const std::string& text)
{
    for (std::size_t at = text.find('<'); at != std::string::npos; at = text.find('<', at + 1)) {
        // Jumps to the end of a comment, so that tags inside it don't count. An XML declaration is
        // passed over too, and the first real element decides: Palette gives true, Object gives
        // false.
        if (text.compare(at, 4, "<!--") == 0)
            at = text.find("-->", at);
        else if (text[at + 1] != '?')
            return text.compare(at, 7, "<Object") != 0 && text.compare(at, 4, "<Use") != 0 &&
                   text.compare(at, 6, "<Scene") != 0;
    }
    return false;
}
}

TEST(Resources, AreSharedAndOnlyReleasedWhenUnused)
{
    WriteResource("Palettes/Dusk.xml", R"(<Palette steps="1"/>)");
    WriteResource("UI/B.xml", "<Object/>");
    WriteResource("UI/A.xml", "<Object/>");
    WriteResource("Words.txt", "ember");
    EXPECT_EQ(Resources::List("UI"), (std::vector<std::string>{"UI/A", "UI/B"}));
    EXPECT_EQ(Resources::Text("Words"), "ember");
    // Like a file that has just grown, this one is longer than its size says.
    EXPECT_TRUE(Resources::ReadFile("/proc/self/status")->starts_with("Name:"));

    // The callback must not run inside TemplateLater itself, only during a later frame, and it
    // must get the same shared object that Template returns.
    const SceneObject* loaded = nullptr;
    Resources::TemplateLater("UI/A", [&](const SceneObject* object) { loaded = object; });
    EXPECT_FALSE(loaded);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(loaded, Resources::Template("UI/A"));

    Ref<DataAsset> asset = Resources::LoadAsset("Palettes/Dusk");
    // These references keep the objects in use, so ReleaseUnused spares them. Release takes a path
    // and drops UI/B all the same, after which b tests false.
    const Ref<const SceneObject> a = Resources::Template("UI/A"), b = Resources::Template("UI/B");
    Resources::ReleaseUnused();
    Resources::Release("UI/B");
    FrameLoop::Step(0.02f);
    EXPECT_TRUE(asset && a);
    EXPECT_FALSE(b);
}

// The log must name the file in each case.
TEST(Resources, AMissingEmptyOrTruncatedFileEndsTheGame)
{
    // Static, because the handler stays in Resources::whenRefused after this test and must not
    // refer to a dead local variable.
    static std::string fatal;
    Resources::whenRefused = [](const std::string& problem) { fatal += problem + "\n"; };
    const auto isFatal = [](const std::string& file) {
        EXPECT_TRUE(Log::Has(LogLevel::Error, file)) << file;
        // Takes the collected problems and empties the record, so that each check sees only what
        // was reported since the previous one.
        return std::exchange(fatal, "").find(file) != std::string::npos;
    };
    WriteResource("Texts/Menus.xml", R"(<Texts><Text term="A)");
    EXPECT_FALSE(Localisation::FindTerm("A"));
    EXPECT_TRUE(isFatal("Texts/Menus.xml:1: "));
    WriteResource("Palette.xml", "");
    EXPECT_FALSE(Palette::Find("ember"));
    EXPECT_TRUE(isFatal("Palette.xml:1: "));
    WriteResource("Atlases/Common/Arrow.svg", R"(<svg width="8" height="8"><path d=")");
    Resources::LoadAtlas("Common")->Find("Arrow")->Size();
    EXPECT_TRUE(isFatal("Arrow.svg:1: "));
    // No such file exists yet, so the message has neither extension nor line number. The empty
    // file below is reported with both.
    EXPECT_FALSE(Resources::LoadAsset("Settings/HudSettings"));
    EXPECT_TRUE(isFatal("Settings/HudSettings: "));
    WriteResource("Settings/HudSettings.xml", "");
    EXPECT_FALSE(Resources::LoadAsset("Settings/HudSettings"));
    EXPECT_TRUE(isFatal("Settings/HudSettings.xml:1: "));
    // Arrow was written into the atlas above, so only Lost is unknown. The template is still
    // returned, but the problem is refused like the others.
    WriteResource("UI/Lamp.xml", R"(<Object><Sprite sprite="Arrow"/><Sprite sprite="Lost"/></Object>)");
    EXPECT_TRUE(Resources::Template("UI/Lamp"));
    EXPECT_TRUE(isFatal("UI/Lamp.xml:1: no sprite 'Lost'"));
}

TEST(ShippedResources, LoadWithoutWarningsAndErrors)
{
    for (const std::string& path : Resources::List("")) {
        if (!isTemplateOrAsset(path)) continue;
        // The path doesn't tell the two kinds apart, so the text decides which loader gets the
        // file. Results are ignored, because mistakes show up in Complaints().
        if (isAsset(*Resources::Text(path)))
            Resources::LoadAsset(path);
        else
            Resources::Template(path);
    }
    EXPECT_EQ(Complaints(), "");
}

TEST(ShippedResources, HaveAllTextsInEachLanguage)
{
    for (const std::string& name : Localisation::TermNames())
        for (std::size_t i = 0; i < Localisation::Languages().size(); ++i)
            EXPECT_FALSE(Localisation::FindTerm(name)->translations[i].empty())
                << PlaceOf(name) << name << " has no text in " << Localisation::Languages()[i];
    EXPECT_EQ(Complaints(), "");
}

TEST(ShippedResources, UseOnlySvgElementsThatTheGameCanDraw)
{
    const std::set<std::string_view> known = {"svg",           "g",    "defs",     "path",    "rect", "circle",
                                              "ellipse",       "line", "polyline", "polygon", "stop", "linearGradient",
                                              "radialGradient"};
    for (const auto& entry : std::filesystem::recursive_directory_iterator(Resources::Folder() + "/Atlases")) {
        const std::string file = entry.path();
        if (!file.ends_with(".svg")) continue;
        const std::string text = *Resources::ReadFile(file);
        EXPECT_EQ(text.find("stroke-dasharray"), std::string::npos) << file << ": large dashes get stray lines";
        for (std::size_t at = text.find('<'); at != std::string::npos; at = text.find('<', at + 1)) {
            // The name runs from behind the bracket to the next delimiter. For a path element at 0
            // with a space at 5, the length is 5 - 0 - 1 = 4.
            const std::string_view name(text.data() + at + 1, text.find_first_of(" \n/>", at + 1) - at - 1);
            // A closing tag has a slash right behind the bracket and gives an empty name; comments
            // and declarations begin with a character that isn't a letter.
            if (name.empty() || !std::isalpha(name.front())) continue;
            EXPECT_TRUE(known.count(name))
                << Resources::Place(file, text, static_cast<std::ptrdiff_t>(at)) << "<" << name << ">";
        }
    }
}
