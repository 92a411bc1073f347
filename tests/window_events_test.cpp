// Tests how the events of a window become touches and typed text, and when they pause the game.
#include "diary.h"
#include "engine/application.h"
#include "engine/box_collider.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/text_input.h"
#include "show.h"

#include <SDL.h>

#include <cmath>

namespace {
// Writes its name to the diary: alone after a click, with ":end" after a drag, and with ":lost" after a drag that was
// interrupted.
class Draggable : public Behaviour, public DragReceiver {
    CLASS(Draggable, Behaviour)

    void OnClick() override { diary += object().name + " "; }
    // The moves themselves leave no trace. The tests only look at how a drag ends.
    void OnDrag(Vector2) override {}
    void OnDragEnd() override { diary += object().name + ":end "; }
    void OnDragLost() override { diary += object().name + ":lost "; }
};
DEFINE_CLASS(Draggable)

// Writes to the diary whenever it is drawn.
class Painting : public Widget {
    CLASS(Painting, Widget)
    void Draw(Canvas&) override { diary += "draw "; }
};
DEFINE_CLASS(Painting)

// Opens a window that no display shows, and sends it events such as touches, as a real display would.
struct WindowEventsTest : testing::Test {
    // SDL counts its window ids upward, so the window of a later test has a higher one. SetUp
    // searches from 1 for the window that is open.
    Uint32 windowId = 1;

    void SetUp() override
    {
        // SDL chooses its video driver when it starts, so this must come before the window is
        // opened.
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        // A failure leaves SetUp here. Otherwise the search for the window below would find none
        // and go on and on.
        ASSERT_TRUE(Screen::Open("Test"));
        while (!SDL_GetWindowFromID(windowId)) ++windowId;
        FrameLoop::Steps(3);
    }
    void TearDown() override { Screen::Close(); }

    // Turns a point of the game into a pixel of the window. The y axis points up in the game and
    // down in the window, hence the minus. With the middle at (450, 300) and 0.5 pixels per unit,
    // (400, 100) becomes (650, 250).
    SDL_Point Pixel(Vector2 point) const
    {
        return {static_cast<int>(std::lround(Canvas::middle.x + point.x * Canvas::pixelsPerUnit)),
                static_cast<int>(std::lround(Canvas::middle.y - point.y * Canvas::pixelsPerUnit))};
    }
    void SendFingerEvent(SDL_EventType type, int finger, Vector2 point) const
    {
        int width = 1, height = 1;
        SDL_GetWindowSize(SDL_GetWindowFromID(windowId), &width, &height);
        SDL_Event event{.type = static_cast<Uint32>(type)};
        event.tfinger.fingerId = finger;
        // SDL gives the place of a finger as a fraction of the window, from 0 to 1, and not in
        // pixels as for the mouse.
        event.tfinger.x = static_cast<float>(Pixel(point).x) / static_cast<float>(width);
        event.tfinger.y = static_cast<float>(Pixel(point).y) / static_cast<float>(height);
        SDL_PushEvent(&event);
    }
    // The frames in between let the press be handled before the release arrives.
    void Tap(int finger, Vector2 point) const
    {
        SendFingerEvent(SDL_FINGERDOWN, finger, point);
        FrameLoop::Steps(2);
        SendFingerEvent(SDL_FINGERUP, finger, point);
        FrameLoop::Steps(2);
    }
    // Both events are sent before a frame runs, so a press and a release within one frame must
    // still count as a click.
    void ClickMouse(Vector2 point) const
    {
        for (const SDL_EventType type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            SDL_Event event{.type = static_cast<Uint32>(type)};
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = Pixel(point).x;
            event.button.y = Pixel(point).y;
            SDL_PushEvent(&event);
        }
        FrameLoop::Steps(2);
    }
    // Sends only the press, and runs a single frame, so that a test can ask right afterwards what
    // was pressed in it.
    static void PressKey(SDL_Keycode key, int modifiers = KMOD_NONE, bool isRepeated = false)
    {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym.sym = key;
        event.key.keysym.mod = static_cast<Uint16>(modifiers);
        event.key.repeat = isRepeated;
        SDL_PushEvent(&event);
        FrameLoop::Step(0.02f);
    }
    // Only queues the event. Callers can so put several events into one frame, or send one from
    // within a pause.
    static void SendWindowEvent(SDL_WindowEventID id)
    {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = static_cast<Uint8>(id);
        SDL_PushEvent(&event);
    }
};
}

TEST_F(WindowEventsTest, FingersAndTheMouseAreSeparateTouches)
{
    Show(R"(<Object>
        <Object name="A" size="200 200"><BoxCollider/><Draggable/></Object>
        <Object name="B" at="300 0" size="200 200"><BoxCollider/><Draggable/></Object>
    </Object>)");
    SendFingerEvent(SDL_FINGERDOWN, 1, {300, 0});
    Tap(2, {0, 0});
    Tap(2, {0, 0});
    // Finger 1 holds B all the while, so B writes nothing yet, and the taps of finger 2 on A count
    // by themselves.
    EXPECT_EQ(TakeDiary(), "A A ");
    SendFingerEvent(SDL_FINGERMOTION, 1, {300, 200});
    FrameLoop::Steps(2);
    ClickMouse({300, 0});
    ClickMouse({0, 0});
    SendFingerEvent(SDL_FINGERUP, 1, {300, 200});
    FrameLoop::Steps(2);
    // The mouse clicks both objects while finger 1 still drags B. The drag ends only when that
    // finger is lifted, so its entry comes last.
    EXPECT_EQ(TakeDiary(), "B A B:end ");
}

TEST_F(WindowEventsTest, TouchesEndWithoutAClickWhenTheFocusIsLost)
{
    Show(R"(<Object name="A" size="200 200"><BoxCollider/><Draggable/></Object>)");
    SendFingerEvent(SDL_FINGERDOWN, 1, {0, 0});
    SendFingerEvent(SDL_FINGERMOTION, 1, {0, 60}); // in the frame in which the focus is lost
    // The focus comes back during the pause, so that the game goes on. This handler is needed for
    // one pause only.
    FrameLoop::onPause.AddOnce(+[](bool) { SendWindowEvent(SDL_WINDOWEVENT_FOCUS_GAINED); });
    SendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "A:lost ");
    EXPECT_FALSE(Input::isHeld());
    // The finger is still on the glass, but its touch has ended with the focus. Its late events
    // must write nothing, while the following tap with the same finger is a new touch.
    SendFingerEvent(SDL_FINGERMOTION, 1, {0, 90});
    SendFingerEvent(SDL_FINGERUP, 1, {0, 0});
    Tap(1, {0, 0});
    EXPECT_EQ(TakeDiary(), "A ") << "must only count the touch that began afterwards";
}

TEST_F(WindowEventsTest, TappingATextInputOpensTheKeyboardAndLongTextsCanBeComposed)
{
    const auto& input =
        *Show(R"(<Object size="600 100"><TextInput/><Object size="* *"><Label/></Object></Object>)").Get<TextInput>();
    Tap(1, {0, 0});
    EXPECT_TRUE(SDL_IsTextInputActive());
    SDL_StopTextInput(); // as a phone's back key does
    // The input still has the focus, so this tap doesn't change it, but it must open the keyboard
    // again all the same.
    Tap(1, {0, 0});
    EXPECT_TRUE(SDL_IsTextInputActive());

    EXPECT_TRUE(SDL_GetHintBoolean(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, SDL_FALSE))
        << "without this hint, SDL splits long texts";
    // These 42 letters and spaces don't fit into the 32 bytes of SDL's plain editing event, so the
    // longer kind is needed.
    const std::string text = "shou huo ren zai cheng qiang shang deng ni";
    SDL_Event event{.type = SDL_TEXTEDITING_EXT};
    event.editExt.text = SDL_strdup(text.c_str());
    // Whoever receives the event frees its text with SDL_free, hence the copy made by SDL_strdup.
    // If SDL refuses the event, nobody receives it, and the copy is freed here.
    if (SDL_PushEvent(&event) != 1) {
        SDL_free(event.editExt.text);
        GTEST_SKIP() << "SDL3 accepts this event only from an input method";
    }
    FrameLoop::Steps(2);
    EXPECT_EQ(input.label->text, text + "|");
}

TEST_F(WindowEventsTest, TheScreenIsInTheMiddleOfAWideWindowAndFollowsTheMouse)
{
    Show(R"(<Object name="A" at="400 0" size="200 200"><BoxCollider/><Draggable/></Object>)");
    SDL_SetWindowSize(SDL_GetWindowFromID(windowId), 900, 600);
    FrameLoop::Steps(2);
    // The middle is at half of the 900 pixels. Pixel uses it as well, so the click below goes to
    // where the object is shown now.
    EXPECT_EQ(Canvas::middle.x, 450);
    ClickMouse({400, 0});
    EXPECT_EQ(TakeDiary(), "A ");
}

TEST_F(WindowEventsTest, TheMouseAndItsWheelScrollLists)
{
    const SceneObject& rows = *Show(R"(<Object size="1200 2000"><ScrollView/>
        <Object name="Rows" size="1200 9000"><BoxCollider/></Object></Object>)")
                                   .Child("Rows");
    const float top = rows.position.y;
    // The wheel event sent here carries no place, so the pointer is put over the list first.
    SDL_WarpMouseInWindow(SDL_GetWindowFromID(windowId), Pixel({0, 0}).x, Pixel({0, 0}).y);
    SDL_Event wheel{.type = SDL_MOUSEWHEEL};
    wheel.wheel.preciseY = -1; // towards the player
    SDL_PushEvent(&wheel);
    FrameLoop::Step(0.02f);
    const float turned = rows.position.y;
    // Positions grow upward, so rows that move up bring those further down into view.
    EXPECT_GT(turned, top) << "the wheel must show what is further down";

    SDL_Event press{.type = SDL_MOUSEBUTTONDOWN}, drag{.type = SDL_MOUSEMOTION};
    press.button.button = SDL_BUTTON_LEFT;
    press.button.x = drag.motion.x = Pixel({0, 0}).x;
    press.button.y = Pixel({0, 0}).y;
    drag.motion.y = Pixel({0, 300}).y;
    // Tells that the left button is still held during the motion, which makes it a drag.
    drag.motion.state = SDL_BUTTON_LMASK;
    SDL_PushEvent(&press);
    SDL_PushEvent(&drag);
    FrameLoop::Step(0.02f);
    // The rows follow the pointer by the same 300 units. The tolerance allows for the rounding to
    // whole pixels.
    EXPECT_NEAR(rows.position.y, turned + 300, 3);
}

TEST_F(WindowEventsTest, TheKeyboardWritesPastesAndErases)
{
    const auto& input =
        *Show(R"(<Object size="600 100"><TextInput/><Object size="* *"><Label/></Object></Object>)").Get<TextInput>();
    Tap(1, {0, 0});
    Input::Compose("jin");
    SDL_Event text{.type = SDL_TEXTINPUT};
    SDL_strlcpy(text.text.text, "烬", sizeof text.text.text);
    if (SDL_PushEvent(&text) != 1) GTEST_SKIP() << "SDL3 accepts this event only from an input method";
    FrameLoop::Step(0.02f);
    EXPECT_EQ(input.label->text, "烬|") << "the finished character replaces what was composed";
    SDL_SetClipboardText("城墙");
    PressKey(SDLK_v, KMOD_LCTRL);
    PressKey(SDLK_BACKSPACE);
    // Pasting gives "烬城墙", and Backspace then removes a whole character, not one of its bytes.
    EXPECT_EQ(input.Value(), "烬城");
}

TEST_F(WindowEventsTest, HoldingTheEscKeyGoesBackOnlyOnce)
{
    PressKey(SDLK_ESCAPE);
    EXPECT_TRUE(Input::isKeyPressed(Input::backKey));
    // A held key sends further presses without a release in between. They are marked as repeated
    // and must not count as new ones.
    PressKey(SDLK_ESCAPE, KMOD_NONE, true);
    EXPECT_FALSE(Input::isKeyPressed(Input::backKey));
}

TEST_F(WindowEventsTest, TheGamePausesWhileItsWindowHasNoFocus)
{
    const SceneObject& painting = Show(R"(<Object size="100 100"><Painting/></Object>)");
    // What happens during the next pause. The handler below refers to this variable, so assigning
    // another function changes the later pauses.
    std::function<void()> whilePaused = [] { SendWindowEvent(SDL_WINDOWEVENT_EXPOSED); };
    Application::KeepScreenAwake(true);
    FrameLoop::onPause.Add({&painting, [&](bool isPaused) {
                                diary += isPaused ? "pause " : "continue ";
                                EXPECT_EQ(SDL_IsScreenSaverEnabled(), isPaused) << "the computer may sleep meanwhile";
                                if (!isPaused) return;
                                // Runs before the focus comes back, so that its event is handled
                                // while the game is still paused.
                                whilePaused();
                                SendWindowEvent(SDL_WINDOWEVENT_FOCUS_GAINED);
                            }});
    // Empties the diary, takes the focus away and returns what was written until the game went on.
    const auto loseFocus = [] {
        TakeDiary();
        SendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
        FrameLoop::Steps(2); // after a pause, SDL may deliver events a frame later
        return TakeDiary();
    };
    TakeDiary();
    SendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    SendWindowEvent(SDL_WINDOWEVENT_FOCUS_GAINED);
    FrameLoop::Step(0.02f);
    // The loss and the return arrive in the same frame, so there is no pause, and the frame is
    // drawn once as usual.
    EXPECT_EQ(TakeDiary(), "draw ") << "the focus is back already";
    EXPECT_EQ(loseFocus(), "pause draw draw continue draw draw ");

    whilePaused = [] { SDL_SetWindowSize(SDL_RenderGetWindow(Canvas::renderer), 900, 600); };
    EXPECT_EQ(loseFocus(), "pause draw draw continue draw draw ");
    // The window changed its size during the pause, and the game must know the new height
    // afterwards.
    EXPECT_EQ(Screen::Height(), 600);

    whilePaused = [] {
        SDL_Event close{.type = SDL_QUIT};
        SDL_PushEvent(&close);
    };
    // The diary is of no interest here, only whether the request to close got through. This case
    // comes last because the game is quitting afterwards.
    loseFocus();
    EXPECT_TRUE(Application::isQuitting()) << "the window can also be closed while it has no focus";
}
