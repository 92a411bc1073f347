// Tests buttons, toggles, sliders, text inputs and layouts, and when they call their handlers.
#include "engine/widgets/widget.h"

#include "diary.h"
#include "engine/input.h"
#include "engine/sound.h"
#include "engine/widgets/arrange.h"
#include "engine/widgets/button.h"
#include "engine/widgets/draw_item.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/sprite.h"
#include "engine/widgets/text_input.h"
#include "engine/widgets/toggle.h"
#include "show.h"

#include <SDL_keycode.h>

namespace {
// Its handlers are named in the markup below, such as "TestScreen.OnButton", and write to the
// diary in the order in which they are called.
class TestScreen : public Behaviour {
    CLASS(TestScreen, Behaviour)
    HANDLERS(OnToggle, OnButton, OnNested)

    void OnToggle() { diary += Toggle::current->object().name + (Toggle::current->Value() ? "+ " : "- "); }
    // Writes the current button before and after it clicks another one. The second entry shows
    // whether the nested click has put the current button back.
    void OnButton()
    {
        diary += Button::current->object().name + " ";
        if (nested) nested->object().SendClick();
        diary += Button::current->object().name + " ";
    }
    void OnNested() { diary += "(" + Button::current->object().name + ") "; }
    Ref<Button> nested;
};
DEFINE_CLASS(TestScreen)

}

TEST(Button, KnowsWhichOneWasClickedAlsoAfterANestedClick)
{
    SceneObject& top = Show(R"(<Object><TestScreen/>
        <Object name="A" size="100 100"><Button onClick="TestScreen.OnButton"/></Object>
        <Object name="B"><Button onClick="TestScreen.OnNested"/></Object>
    </Object>)");
    top.Get<TestScreen>()->nested = top.Child("B")->Get<Button>();
    // Only A has a size, so the tap in the middle hits A. B is clicked only by the handler of A.
    Input::Tap({0, 0});
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TakeDiary(), "A (B) A ");
    // Outside of a click there is no current button.
    EXPECT_FALSE(Button::current);
}

TEST(Button, ShrinksWhileItIsPressedAndFadesWhenItIsDisabled)
{
    SceneObject& button = Show(R"(<Object size="100 100"><Sprite sprite="UI_Frame_Popup"/><Button/></Object>)");
    // Builds the list anew at each call, so it shows the state of that moment. It returns a copy,
    // because the list ends with the call, and it presumes that the button is drawn.
    const auto shown = [&] {
        const std::vector<DrawItem> list = BuildDrawList();
        return *std::ranges::find(list, &button, &DrawItem::object);
    };
    Input::Press({0, 0});
    FrameLoop::Step(0.02f);
    // The x of the right axis is the horizontal scale, which is 1 at rest.
    EXPECT_LT(shown().transform.right.x, 1);
    Input::Release({0, 0});
    FrameLoop::Steps(10);
    // The comparison is exact, so the button must come back to its full size and not just near it.
    EXPECT_EQ(shown().transform.right.x, 1);
    EXPECT_EQ(shown().alpha, 1);
    button.Get<Button>()->SetEnabled(false);
    // No frame is stepped after disabling, so the fading shows in the next list already.
    EXPECT_EQ(shown().alpha, 0.5f);
}

TEST(ClickSound, PlaysWhenPressedUnlessItsButtonIsDisabled)
{
    SceneObject& top = Show(R"(<Object size="100 100"><Button/><ClickSound sound="Coin"/></Object>)");
    Input::Tap({0, 0});
    FrameLoop::Step(0.02f);
    EXPECT_EQ(Sound::PlayCount("Coin"), 1);
    top.Get<Button>()->SetEnabled(false);
    Input::Tap({0, 0});
    FrameLoop::Step(0.02f);
    // The count covers both taps, so a count that is still 1 means that the second tap was silent.
    EXPECT_EQ(Sound::PlayCount("Coin"), 1);
}

TEST(Toggle, TurnsTheOthersOfItsGroupOffFirst)
{
    // A and B share the group "Tab", of which A is on. C has no group, so clicks can turn it both
    // on and off.
    SceneObject& top = Show(R"(<Object><TestScreen/>
        <Object name="A"><Toggle group="Tab" value="true" onChange="TestScreen.OnToggle"/></Object>
        <Object name="B"><Toggle group="Tab" onChange="TestScreen.OnToggle"/></Object>
        <Object name="C"><Toggle whenOn="On" whenOff="Off" onChange="TestScreen.OnToggle"/>
            <Object name="On"/><Object name="Off"/></Object>
    </Object>)");
    auto* a = top.Child("A")->Get<Toggle>();
    auto* b = top.Child("B")->Get<Toggle>();
    b->SetValue(true);
    // A reports that it is off before B reports that it is on, so no handler finds two toggles of
    // the group on.
    EXPECT_EQ(TakeDiary(), "A- B+ ");
    b->object().SendClick(); // a click can't turn off a toggle of a group
    EXPECT_EQ(TakeDiary(), "");
    b->SetValue(true); // reported again, though nothing has changed
    EXPECT_EQ(TakeDiary(), "B+ ");
    // A was off and is turned on here, but neither toggle of the group calls its handler.
    a->SetValueQuietly(true);
    EXPECT_EQ(TakeDiary(), "");
    // C starts off, so the first click turns it on and the second off. The objects named by whenOn
    // and whenOff are shown in turn.
    for (const bool isOn : {true, false}) {
        top.Child("C")->SendClick();
        EXPECT_EQ(top.Descendant("On")->isActive(), isOn);
        EXPECT_EQ(top.Descendant("Off")->isActive(), !isOn);
    }
    EXPECT_EQ(TakeDiary(), "C+ C- ");
}

TEST(Slider, KeepsItsValueBetween0And1)
{
    SceneObject& top = Show(R"(<Object size="200 20"><BoxCollider/><Slider value="7" fill="Bar"/>
        <Object name="Bar"><Sprite/></Object></Object>)");
    auto* slider = top.Get<Slider>();
    // The 7 in the markup is limited to 1.
    EXPECT_EQ(slider->Value(), 1);
    int changes = 0;
    slider->onChange.Add({slider, [&] { ++changes; }});
    // The 2 is limited to 1, which is already the value, so there is no change to report.
    slider->SetValue(2);
    EXPECT_EQ(changes, 0);
    slider->SetValue(-1);
    EXPECT_EQ(slider->Value(), 0);
    EXPECT_EQ(changes, 1);
    // The slider is 200 wide around 0, so it begins at -100, and a tap at 50 gives (50 + 100) /
    // 200 = 0.75. The sprite of the object named by fill follows the value.
    Input::Tap({50, 0});
    FrameLoop::Step(0.02f);
    EXPECT_FLOAT_EQ(slider->Value(), 0.75f);
    EXPECT_FLOAT_EQ(top.GetBelow<Sprite>()->fill, 0.75f);
    Input::Press({0, 0});
    // The pointer leaves the slider far to the right. The slider still follows it, but stops at 1.
    Input::Drag({500, 0});
    FrameLoop::Step(0.02f);
    EXPECT_EQ(slider->Value(), 1);
}

TEST(TextInput, ReportsAChangeMadeByItsOwnHandler)
{
    SceneObject& top =
        Show(R"(<Object size="400 60"><TextInput maxLength="6" placeholder="Common_OK"/><Label/></Object>)");
    auto* input = top.Get<TextInput>();
    auto* label = top.Get<Label>();
    EXPECT_EQ(label->text, "知道了") << "the placeholder is translated";
    std::vector<std::string> values;
    input->onChange.Add({input, [&] {
                             const std::string value = TextInput::current->Value();
                             // Stores the value before masking it, so the list shows the nested
                             // calls in their order.
                             values.push_back(value);
                             // Masks only one word. This change calls the handler again, which then masks the next.
                             for (const std::string word : {"坏", "糟"})
                                 if (const auto place = value.find(word); place != value.npos) {
                                     std::string masked = value;
                                     // SetValue calls this handler again before it returns, so the
                                     // handler must stop after it, as its own copy of the value is
                                     // then old. The size counts bytes: a word of three bytes
                                     // gives way to a single "*".
                                     TextInput::current->SetValue(masked.replace(place, word.size(), "*"));
                                     return;
                                 }
                         }});
    Input::Tap({0, 0});
    Input::Type("糟\n坏人");
    FrameLoop::Step(0.02f);
    // The line break is left out of the typed text. The word 坏 is looked for first, so "糟坏人"
    // becomes "糟*人" and then "**人", in which nothing is left to mask, and the calls end.
    EXPECT_EQ(values, (std::vector<std::string>{"糟坏人", "糟*人", "**人"}));
    EXPECT_EQ(input->Value(), "**人");

    // Three of the six characters are taken, so only "abc" fits, and erasing leaves "ab". The
    // limit counts characters, not bytes.
    Input::Type("abcdef");
    Input::PressKey(Input::eraseKey);
    FrameLoop::Step(0.02f);
    EXPECT_EQ(input->Value(), "**人ab");
    Input::Compose("jin");
    FrameLoop::Step(0.02f);
    EXPECT_EQ(input->Value(), "**人ab");
    // Text that is still being composed appears only in the label, not in the value. It may go
    // beyond maxLength: eight characters are shown here.
    EXPECT_EQ(label->text, "**人abjin|");
    Input::Tap({0, 500}); // outside of the input
    FrameLoop::Step(0.02f);
    EXPECT_EQ(TextInput::Focused(), nullptr);
    // Losing the focus drops the unfinished "jin" and hides the caret.
    EXPECT_EQ(label->text, "**人ab");
}

TEST(TextInput, CanBeEditedAtItsCaret)
{
    SceneObject& top = Show(R"(<Object size="400 60"><TextInput maxLength="6"/><Label/></Object>)");
    auto* input = top.Get<TextInput>();
    int submitted = 0;
    input->onSubmit.Add({input, [&] { ++submitted; }});
    input->SetValue("城火b");
    Input::Tap({0, 0});
    // Sends the keys in order within one frame and returns the shown text, in which "|" is the
    // caret.
    const auto press = [&](std::initializer_list<int> keys) {
        for (const int key : keys) Input::PressKey(key);
        FrameLoop::Step(0.02f);
        return top.Get<Label>()->text;
    };
    // Without a selection attribute, the tap puts the caret at the end, so two steps to the left
    // lead from behind "b" to before "火".
    EXPECT_EQ(press({SDLK_LEFT, SDLK_LEFT}), "城|火b");
    Input::Type("烬");
    // The character typed above goes in at the caret, and Delete then removes the "火" behind it.
    EXPECT_EQ(press({SDLK_DELETE}), "城烬|b");
    // At the start, erasing and going left do nothing, so only Delete has an effect and removes
    // "城".
    EXPECT_EQ(press({SDLK_HOME, Input::eraseKey, SDLK_LEFT, SDLK_DELETE}), "|烬b");
    Input::Type("12345");
    // Two characters are there, so four of the five digits fit before them. At the end, Delete and
    // Right do nothing.
    EXPECT_EQ(press({SDLK_END, SDLK_DELETE, SDLK_RIGHT}), "1234烬b|") << "text beyond maxLength is left out";
    EXPECT_EQ(press({SDLK_LEFT, Input::eraseKey}), "1234|b");
    // Enter submits the text and ends the editing, as the missing caret shows.
    EXPECT_EQ(press({Input::enterKey}), "1234b");
    EXPECT_EQ(submitted, 1);
}

TEST(TextInput, SelectsItsTextWhenItGetsTheFocus)
{
    SceneObject& top = Show(R"(<Object size="400 60"><TextInput maxLength="6" selection="Mark"/><Label/>
        <Object name="Mark"/></Object>)");
    auto* input = top.Get<TextInput>();
    // Each case starts with the whole word selected. Typing, composing and erasing replace or
    // remove all of it, while the arrows and a tap keep it and only place the caret. The Shift key
    // comes before its letter, as on a keyboard, and must not end the selection, or "R" would be
    // added to the word.
    const struct {
        const char* action;
        void (*act)();
        const char* text;
    } cases[] = {
        {"a capital letter", [] { Input::PressKey(SDLK_LSHIFT), Input::PressKey(SDLK_r), Input::Type("R"); }, "R|"},
        {"an input method", [] { Input::Compose("jin"); }, "jin|"},
        {"Backspace", [] { Input::PressKey(Input::eraseKey); }, "|"},
        {"Delete", [] { Input::PressKey(SDLK_DELETE); }, "|"},
        {"Left", [] { Input::PressKey(SDLK_LEFT); }, "|Keeper"},
        {"Right", [] { Input::PressKey(SDLK_RIGHT); }, "Keeper|"},
        {"a tap", [] { Input::Tap(Vector2()); }, "Keeper|"},
    };
    for (const auto& [action, act, text] : cases) {
        SCOPED_TRACE(action);
        input->SetValue("Keeper");
        input->Focus();
        EXPECT_TRUE(top.Child("Mark")->isActive());
        // While the text is selected, the mark is shown and the caret is not.
        EXPECT_EQ(top.Get<Label>()->text, "Keeper");
        act();
        FrameLoop::Step(0.02f);
        EXPECT_EQ(top.Get<Label>()->text, text);
        EXPECT_FALSE(top.Child("Mark")->isActive());
        // Takes the focus away, so that the next case gets it anew and selects the text again.
        input->Blur();
    }
}

TEST(Grid, SortsByNameAndLeavesHiddenObjectsOut)
{
    SceneObject& grid = Show(R"(<Object size="300 400"><Grid cell="100 50" columns="2"/>
        <Object name="b"/><Object name="B"/><Object name="10"/><Object name="9"/><Object name="a" active="false"/>
    </Object>)");
    const auto place = [&](const char* name) {
        const Vector3 at = grid.Child(name)->position;
        return Vector2{at.x, at.y};
    };
    // Names are compared by their characters, so "10" comes before "9", and capitals before small
    // letters. The first row is at 200 - 50 / 2 = 175, and the two columns of 100 lie around the
    // middle, at -50 and 50.
    EXPECT_EQ(place("10"), (Vector2{-50, 175}));
    EXPECT_EQ(place("9"), (Vector2{50, 175}));
    EXPECT_EQ(place("B"), (Vector2{-50, 125}));
    EXPECT_EQ(place("b"), (Vector2{50, 125}));
    // Destroyed objects no longer count, not even in the same frame.
    Destroy(*grid.Child("10"));
    SceneObject::Create("0", &grid);
    grid.Get<Grid>()->Reposition();
    // "0" takes the first cell. If the destroyed "10" still counted, it would come between "0" and
    // "9" and push "9" into the second row.
    EXPECT_EQ(place("0"), (Vector2{-50, 175}));
    EXPECT_EQ(place("9"), (Vector2{50, 175}));
}

TEST(Grid, KeepsAListWhereThePlayerHasScrolledIt)
{
    SceneObject& list = Show(R"(<Object size="100 100"><ScrollView/><Grid cell="100 100" columns="1"/>
        <Object name="1" size="100 100"/><Object name="2" size="100 100"/><Object name="3" size="100 100"/></Object>)");
    // Three rows of 100 in a view of 100 leave 200 to scroll, so 150 is within the range. Without
    // scrolling, the first row would be at 0.
    list.Get<ScrollView>()->Scroll({0, 150});
    const float place = list.Child("1")->position.y;
    list.Get<Grid>()->Reposition();
    EXPECT_EQ(place, 150);
    EXPECT_EQ(list.Child("1")->position.y, place);
}

TEST(Label, GrowsDownwardWithItsText)
{
    SceneObject& top =
        Show(R"(<Object size="300 400"><Object at="0 top" size="* 40"><Label grow="true"/></Object></Object>)");
    SceneObject& object = *top.Children().front();
    Label& label = *object.Get<Label>();
    float lastHeight = 0;
    // The texts are a single character, a line too long for the width, and many short lines. Each
    // must make the object higher than the one before.
    for (const char* text :
         {"火", "火火火火火火火火火火火火火火火火火火火火", "火\n火\n火\n火\n火\n火\n火\n火\n火\n火\n火\n火\n火"}) {
        label.text = text;
        FrameLoop::Step(0.02f);
        EXPECT_GT(object.size.y, lastHeight);
        EXPECT_FLOAT_EQ(object.position.y + object.size.y / 2, 200) << "the upper edge stays";
        // The label must grow and not shrink its font to make the text fit.
        EXPECT_FLOAT_EQ(label.ShownFont(), label.font);
        lastHeight = object.size.y;
    }
}

TEST(TableLayout, MakesEachRowAsHighAsItsContents)
{
    SceneObject& table = Show(R"(<Object size="300 400"><TableLayout padding="0 10"/>
        <Object name="1" size="100 60"/>
        <Object name="2"><Object at="0 -20" size="100 100"/></Object>
        <Object name="3" size="100 20"/>
    </Object>)");
    // The table begins at 200, so the first row of 60 has its middle at 170 and ends at 140. With
    // the padding of 10, the next begins at 130.
    EXPECT_EQ(table.Child("1")->position.y, 170);
    EXPECT_EQ(table.Child("2")->position.y, 100); // its contents reach from 130 down to 30
    // The second row ends at 30. After the padding, the last one reaches from 20 down to 0.
    EXPECT_EQ(table.Child("3")->position.y, 10);
}

TEST(TableLayout, MakesEachColumnAsWideAsItsContents)
{
    SceneObject& table = Show(R"(<Object size="300 400"><TableLayout columns="2" padding="20 0"/>
        <Object name="1" size="100 50"/><Object name="2" size="60 50"/><Object name="3" size="40 50"/>
    </Object>)");
    EXPECT_EQ(table.Child("1")->position.x, -40); // the columns are 180 wide together, so they begin at -90
    // The first column is as wide as its widest object, 100. With the padding of 20, the second
    // begins at -90 + 100 + 20 = 30, and half of its 60 leads to 60.
    EXPECT_EQ(table.Child("2")->position.x, 60);
    EXPECT_EQ(table.Child("3")->position.x, -40);
}

TEST(Widget, CanFillARectangleOfTheScreen)
{
    SceneObject& top =
        Show(R"(<Object at="100 100" scale="2"><Object name="Window" size="10 20"><Widget/></Object></Object>)");
    SceneObject& window = *top.Child("Window");
    EXPECT_EQ(window.size, (Vector2{10, 20}));
    // The parent's scale doubles the size to 20 by 40. Around the middle at 100, 100 this begins
    // at 90, 80.
    EXPECT_EQ(window.Get<Widget>()->ScreenRect(), (Rect{90, 80, 20, 40}));
    // These numbers count from the upper left corner of the screen, with y downward, while
    // ScreenRect counts from the middle, with y upward. On a screen 1920 high, the upper edge is
    // at 960 - 100 = 860, and 1820 below it is -960. The place and scale of the parent must not
    // matter.
    window.Get<Widget>()->SetScreenRect(0, 100, 1080, 1820);
    EXPECT_EQ(window.Get<Widget>()->ScreenRect(), (Rect{-540, -960, 1080, 1820}));

    // A copy keeps the changed size.
    EXPECT_EQ(AddChild(top, window).size, window.size);
}
