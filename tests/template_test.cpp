// Tests how templates and assets are read: what they create, and that each mistake is logged with its place.
#include "diary.h"
#include "engine/data_asset.h"
#include "engine/frame_loop.h"
#include "engine/handler_list.h"
#include "engine/log.h"
#include "engine/scene_object.h"
#include "engine/template.h"
#include "files.h"

#include <gtest/gtest.h>

// Writes small XML resources, has Resources::Template build objects from them, and compares the
// objects, their clones and the log with what is expected. Palette, Lamp and Shelf are the classes
// that the XML names: FIELDS lists the members that it can fill, and HANDLERS the methods that a
// HandlerList can call. These handlers append to the shared diary, which a test takes after
// running them, while Errors() and Place() make the log comparable. A test has to write its files
// before it asks for the template that uses them.
ENUM(LampColor, Red, Green)

namespace {
class Palette : public DataAsset {
    CLASS(Palette, DataAsset)
    FIELDS(accent, steps, screen, next)
    HANDLERS(Mix)
    Ref<SceneObject> screen;
    Ref<Palette> next;
    Color accent;
    std::vector<int> steps;
    // Not among the FIELDS, so XML can't set it. OnWake() stores the number of steps here, which
    // shows whether the asset was already filled when it woke.
    int stepsWhenItWoke = 0;
    void Mix() { diary += "mix "; }
    void OnWake() override { stepsWhenItWoke = static_cast<int>(steps.size()); }
};
DEFINE_CLASS(Palette)

class Lamp : public Behaviour {
    CLASS(Lamp, Behaviour)
    FIELDS_OF(Super, title, color, watts, target, partner, palette, row, onLight)
    HANDLERS(Light)
    std::string title;
    LampColor color = LampColor::Red;
    int watts = 1;
    Ref<SceneObject> target;
    Ref<Lamp> partner;
    Ref<Palette> palette;
    // Refers to a template as a whole ("UI/Row"), not to an object of the same file, and is const
    // like the pointer that Resources::Template returns.
    Ref<const SceneObject> row;
    HandlerList onLight;
    // The name tells whose Lamp ran, so a handler still bound to the template instead of its clone
    // would show in the diary.
    void Light() { diary += object().name + " "; }
};
DEFINE_CLASS(Lamp)

struct Jar {
    // Has FIELDS but no CLASS: a record that exists only as a value inside its owner and is
    // written as a nested element, as Lid is inside Jar.
    FIELDS(label, fireflies, owner, lids)
    struct Lid {
        FIELDS(color)
        LampColor color = LampColor::Red;
    };
    std::string label;
    int fireflies = 0;
    Ref<SceneObject> owner;
    std::vector<Lid> lids;
};

class Shelf : public Behaviour {
    CLASS(Shelf, Behaviour)
    FIELDS_OF(Super, best, jars)
    Jar best;
    std::vector<Jar> jars;
};
DEFINE_CLASS(Shelf)

std::vector<std::string> Errors()
{
    // The level of a line isn't looked at, so comparing with an empty list demands that
    // Log::Lines() holds nothing at all.
    std::vector<std::string> texts;
    for (const LogLine& line : Log::Lines()) texts.push_back(line.text);
    return texts;
}

// Returns how a log line about this resource begins.
std::string Place(const std::string& path)
{
    // Place("UI/Shelf.xml") + "8: ..." gives "<folder>/UI/Shelf.xml:8: ...", as the line number
    // follows the colon directly.
    return Resources::Folder() + "/" + path + ":";
}
}

TEST(Template, FieldsCanReferToOtherObjectsAlsoInClones)
{
    WriteResource("Palette.xml", "<Palette/>");
    WriteResource("Palettes/Dusk.xml", R"(<Palette accent="ff0000" steps="1, 2, 3"/>)");
    WriteResource("UI/Row.xml", R"(<Object name="Row" size="10 20"/>)");
    WriteResource("UI/Street.xml", R"(
<Object at="1 2" scale="2">
  <Lamp target="Deep" partner="First" palette="Palettes/Dusk" row="UI/Row" onLight="Lamp.Light, First:Lamp.Light, Palettes/Dusk.Mix"/>
  <Object name="First" angle="90" active="false"><Lamp title="一" color="Green" watts="60" target="/" enabled="false"/></Object>
  <Object><Object name="Deep"/></Object>
</Object>)");
    const SceneObject* street = Resources::Template("UI/Street");
    ASSERT_TRUE(street);
    EXPECT_EQ(Errors(), std::vector<std::string>());
    EXPECT_FALSE(street->isActive());

    SceneObject& copy = Clone(*street);
    // The root has no name attribute, so it is called after the last part of its path,
    // "UI/Street".
    EXPECT_EQ(copy.name, "Street");
    // at="1 2" leaves out z, which becomes 0, while the single number in scale="2" counts for all
    // three axes.
    EXPECT_EQ(copy.position, (Vector3{1, 2, 0}));
    EXPECT_EQ(copy.scale, (Vector3{2, 2, 2}));
    const Lamp& lamp = *copy.Get<Lamp>();
    const Lamp& first = *copy.Child("First")->Get<Lamp>();
    // "Deep" is found by its name alone, although it lies inside an unnamed object. Two steps up
    // must lead to the copy: cloning has to redirect references within the template to the clone's
    // own objects.
    EXPECT_EQ(lamp.target->Parent()->Parent(), &copy);
    // The attribute names an object, but the field is a Ref<Lamp>, so it receives the Lamp of that
    // object.
    EXPECT_EQ(lamp.partner.Get(), &first);
    EXPECT_EQ(lamp.row->size, (Vector2{10, 20}));
    EXPECT_EQ(lamp.palette->steps, (std::vector<int>{1, 2, 3}));
    EXPECT_EQ(lamp.palette->stepsWhenItWoke, 3);
    EXPECT_EQ(first.title, "一");
    EXPECT_EQ(first.color, LampColor::Green);
    // "/" stands for the root of the file, here again the clone's.
    EXPECT_EQ(first.target.Get(), &copy);
    EXPECT_FALSE(first.isEnabled());
    // Cloned under the name "Street", the copy is renamed so that the diary can tell it from the
    // template. "Lamp.Light" without an object runs on the copy itself, "First:Lamp.Light" on its
    // child, even though that child is inactive and its Lamp disabled.
    copy.name = "copy";
    lamp.onLight.Execute();
    EXPECT_EQ(TakeDiary(), "copy First mix ") << "the copy runs its own handlers, in their order";
}

TEST(Template, UseFillsParametersAndAddsItsContents)
{
    // {size=3 4} has a default, {title} has none. A parameter can also be just a part of the
    // value, as in "The {title}".
    WriteResource("Parts/Lamp.xml",
                  R"(<Object size="{size=3 4}"><Lamp title="The {title}" watts="{watts=40}" target="{target}"
        onLight="{onLight}"/><Object name="Glass"/></Object>)");
    // Passes its own parameters on to the inner template. It gives no onLight, and the empty error
    // list below shows that a handler list may be left without a value.
    WriteResource("Parts/Pair.xml",
                  R"(<Object><Use template="Parts/Lamp" name="Left" title="{title}" target="{target}"/></Object>)");
    WriteResource("UI/Street.xml", R"(
<Object>
  <Object name="Glass"/>
  <Use template="Parts/Lamp" name="One" size="7 8" title="first" target="Glass" onLight="Lamp.Light"><Object name="Moth"/></Use>
  <Use template="Parts/Pair" name="Two" title="second" target="Glass" at="5 5"/>
</Object>)");
    const SceneObject* street = Resources::Template("UI/Street");
    ASSERT_TRUE(street);
    EXPECT_EQ(Errors(), std::vector<std::string>());
    const SceneObject& one = *street->Child("One");
    EXPECT_EQ(one.size, (Vector2{7, 8}));
    // What stands inside <Use> becomes a child of the created object, in addition to the children
    // from the template.
    EXPECT_TRUE(one.Child("Moth"));
    EXPECT_EQ(one.Get<Lamp>()->title, "The first");
    EXPECT_EQ(one.Get<Lamp>()->watts, 40);
    // The part has a child "Glass" of its own, which would be found if the path were looked up
    // from the part.
    EXPECT_EQ(one.Get<Lamp>()->target.Get(), street->Child("Glass"))
        << "a path starts at the file in which it is written";
    const Lamp& left = *street->Child("Two/Left")->Get<Lamp>();
    // The title passes through two files: "second" fills {title} in Pair, which fills "The
    // {title}" in Lamp. The target takes the same way and still starts at Street.
    EXPECT_EQ(left.title, "The second");
    EXPECT_EQ(left.target.Get(), street->Child("Glass"));
}

TEST(Template, PositionsAndSizesCanDependOnTheParentsSize)
{
    WriteResource("Parts/Sign.xml", R"(<Object size="{size=100 40}"><Object name="Text" size="*-20 *"/></Object>)");
    WriteResource("UI/Board.xml", R"(
<Object size="800 600">
  <Object name="Close" size="80 60" at="right-10 top-20"/>
  <Object name="Foot" size="* 50" at="0 bottom"/>
  <Use template="Parts/Sign" name="Sign" size="*-200 100" at="left+5 3 7"/>
  <Object name="Wrong" size="*x 1" at="top 0"/>
</Object>)");
    const SceneObject& board = *Resources::Template("UI/Board");
    // Positions are measured between centres. Half the board is 400 by 300 and half of Close 40 by
    // 30, so x is 400 - 40 - 10 = 350 and y is 300 - 30 - 20 = 250.
    EXPECT_EQ(board.Child("Close")->position, (Vector3{350, 250, 0}));
    EXPECT_EQ(board.Child("Foot")->size, (Vector2{800, 50}));
    // "*" takes the parent's full width. The lower edge is at -300, and half the height of 50 is
    // added: -275.
    EXPECT_EQ(board.Child("Foot")->position, (Vector3{0, -275, 0}));
    // The width is 800 - 200 = 600, so x is -400 + 300 + 5 = -95. The third number is z.
    EXPECT_EQ(board.Child("Sign")->position, (Vector3{-95, 3, 7}));
    // 600 - 20 = 580. With the default size of the template it would be 80 by 40.
    EXPECT_EQ(board.Child("Sign/Text")->size, (Vector2{580, 100})) << "the parts follow the size that <Use> gives";
    // Both attributes of "Wrong" fail: "*x" is no size, and "top" stands where a horizontal
    // position belongs.
    EXPECT_EQ(Errors().size(), 2u);
}

TEST(Template, RecordsAreElementsInsideTheirOwner)
{
    WriteResource("UI/Shelf.xml", R"(
<Object>
  <Shelf>
    <best label="first"/>
    <jars label="a" fireflies="3"><lids color="Green"/><lids/></jars>
    <!-- the keeper's own -->
    <jars label="b" owner="Keeper"/>
    <jar/><best/>
  </Shelf>
  <Object name="Keeper"/>
</Object>)");
    const SceneObject* original = Resources::Template("UI/Shelf");
    ASSERT_TRUE(original);
    const std::string file = Place("UI/Shelf.xml");
    EXPECT_EQ(Errors(),
              (std::vector<std::string>{file + "8: Shelf has no record 'jar'", file + "8: Shelf has no list 'best'"}));

    SceneObject& copy = Clone(*original);
    const Shelf& shelf = *copy.Get<Shelf>();
    EXPECT_EQ(shelf.best.label, "first");
    ASSERT_EQ(shelf.jars.size(), 2u);
    EXPECT_EQ(shelf.jars[0].fireflies, 3);
    ASSERT_EQ(shelf.jars[0].lids.size(), 2u);
    EXPECT_EQ(shelf.jars[0].lids[0].color, LampColor::Green);
    // References inside a record in a list follow the clone too, and may name an object that comes
    // later in the file.
    EXPECT_EQ(shelf.jars[1].owner.Get(), copy.Child("Keeper"));
}

TEST(Template, FilesMayReferToEachOther)
{
    // Two circles: Dusk leads to Street and back, and to Dawn and back. Loading has to hand out a
    // resource that is still being read, or it would never end.
    WriteResource("Palettes/Dusk.xml", R"(<Palette screen="UI/Street" next="Palettes/Dawn"/>)");
    WriteResource("Palettes/Dawn.xml", R"(<Palette next="Palettes/Dusk"/>)");
    WriteResource("UI/Street.xml", R"(<Object><Lamp palette="Palettes/Dusk"/></Object>)");
    const SceneObject* street = Resources::Template("UI/Street");
    EXPECT_EQ(Errors(), std::vector<std::string>());
    const Palette& dusk = *street->Get<Lamp>()->palette;
    EXPECT_EQ(dusk.screen.Get(), street);
    EXPECT_EQ(dusk.next->next.Get(), &dusk);
    // Cloning copies objects but not assets: the clone shares the palette with the template.
    EXPECT_EQ(Clone(*street).Get<Lamp>()->palette.Get(), &dusk);
}

TEST(Template, EachMistakeIsLoggedWithItsFileAndLine)
{
    WriteResource("Palette.xml", "<Palette/>");
    WriteResource("Parts/Lamp.xml", "<Object>\n<Lamp watts=\"{watts}\"/></Object>");
    WriteResource("Parts/Sign.xml", R"(<Object><Sprite sprite="{icon}"/><ClickSound sound=""/></Object>)");
    WriteResource("Atlases/Common/Arrow.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>)");
    WriteResource("Parts/Ring.xml", R"(<Object><Use template="Parts/Ring"/></Object>)");
    WriteResource("UI/Street.xml", R"(<Object colour="red">
  <Lantern/>
  <Lamp
      watts="bright"
      volts="3" target="Nowhere"/>
  <Lamp onLight="Lamp.Dark, Lamp.Light" color="Blue"/>
  <Lamp onLight="Lantern.Light"/>
  <Lamp palette="Palettes/Dawn"/>
  <Use template="Parts/Lamp" watts="many" volts="1"/>
  <Use template="Parts/Nothing"/>
  <Use template="Parts/Ring"/>
  <Object at="1"/> stray
  <Use template="Parts/Sign" icon="Arrow"/>
  <Use template="Parts/Sign" icon="Arow"/>
  <Label term="Street_Name"/>
  <ClickSound sound="Clack"/>
  <Texture picture="Atlases/Common/Street"/>
</Object>)");
    EXPECT_TRUE(Resources::Template("UI/Street")) << "the correct parts are still created";
    const std::string street = Place("UI/Street.xml");
    const std::vector<std::string> expected = {
        street + "1: an object has no 'colour'; a behaviour's fields stand in its own element",
        street + "2: there is no behaviour 'Lantern'",
        street + "5: Lamp has no field 'volts'",
        street + "9: 'Parts/Lamp' has no parameter 'volts'",
        street + "10: there is no template 'Parts/Nothing', or it is no XML",
        Place("Parts/Ring.xml") + "1: 'Parts/Ring' uses itself",
        street + "12: at=\"1\": malformed, or unknown",
        street + "12: text outside of an attribute",
        street + "4: watts=\"bright\": malformed, or unknown",
        street + "5: target=\"Nowhere\": there is no object or template 'Nowhere'",
        street + "6: onLight=\"Lamp.Dark, Lamp.Light\": the HANDLERS of the class Lamp don't name 'Dark'",
        street + "6: color=\"Blue\": it is none of Red, Green",
        street + "7: onLight=\"Lantern.Light\": there is no class 'Lantern'",
        street + "8: palette=\"Palettes/Dawn\": there is no resource 'Palettes/Dawn'",
        street + "9: watts=\"many\": malformed, or unknown",
        street + "14: no sprite 'Arow' in the atlas Common",
        street + "15: there is no text 'Street_Name'",
        street + "16: there is no sound 'Clack'",
        street + "17: there is no picture 'Atlases/Common/Street'",
    };
    EXPECT_EQ(Errors(), expected);

    // Without this, the searches below could find lines from the first half of the test.
    Log::Clear();
    WriteResource("UI/Torn.xml", "<Object>\n<Object>\n</Objec></Object>");
    WriteResource("UI/Empty.xml", "");
    WriteResource("UI/Tree.xml", "\n<Tree/>");
    for (const char* path : {"UI/Torn", "UI/Empty", "UI/Tree", "UI/Missing"})
        EXPECT_EQ(Resources::Template(path), nullptr) << path;
    EXPECT_EQ(Resources::LoadAsset("UI/Tree"), nullptr);
    for (const char* part : {"Torn.xml:3: ", "Empty.xml:1: ", "Tree.xml:2: ", "UI/Missing: there is no such resource"})
        EXPECT_TRUE(Log::Has(LogLevel::Error, part)) << part;
}
