// Tests how the events of a window become touches and typed text.
#include "diary.h"
#include "engine/box_collider.h"
#include "engine/input.h"
#include "engine/screen.h"
#include "engine/widgets/canvas.h"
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
    void OnDrag(Vector2) override {}
    void OnDragEnd() override { diary += object().name + ":end "; }
    void OnDragLost() override { diary += object().name + ":lost "; }
};
DEFINE_CLASS(Draggable)

// Opens a window that no display shows, and sends it events such as touches, as a real display would.
struct WindowEventsTest : testing::Test {
    Uint32 windowId = 1;

    void SetUp() override
    {
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        ASSERT_TRUE(Screen::Open("Test"));
        while (!SDL_GetWindowFromID(windowId)) ++windowId;
        FrameLoop::Steps(3);
    }
    void TearDown() override { Screen::Close(); }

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
        event.tfinger.x = static_cast<float>(Pixel(point).x) / static_cast<float>(width);
        event.tfinger.y = static_cast<float>(Pixel(point).y) / static_cast<float>(height);
        SDL_PushEvent(&event);
    }
    void Tap(int finger, Vector2 point) const
    {
        SendFingerEvent(SDL_FINGERDOWN, finger, point);
        FrameLoop::Steps(2);
        SendFingerEvent(SDL_FINGERUP, finger, point);
        FrameLoop::Steps(2);
    }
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
    EXPECT_EQ(TakeDiary(), "A A ");
    SendFingerEvent(SDL_FINGERMOTION, 1, {300, 200});
    FrameLoop::Steps(2);
    ClickMouse({300, 0});
    ClickMouse({0, 0});
    SendFingerEvent(SDL_FINGERUP, 1, {300, 200});
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "B A B:end ");
}

TEST_F(WindowEventsTest, TouchesEndWithoutAClickWhenTheFocusIsLost)
{
    Show(R"(<Object name="A" size="200 200"><BoxCollider/><Draggable/></Object>)");
    SendFingerEvent(SDL_FINGERDOWN, 1, {0, 0});
    SendFingerEvent(SDL_FINGERMOTION, 1, {0, 60}); // in the frame in which the focus is lost
    FrameLoop::onPause.AddOnce(+[](bool) { SendWindowEvent(SDL_WINDOWEVENT_FOCUS_GAINED); });
    SendWindowEvent(SDL_WINDOWEVENT_FOCUS_LOST);
    FrameLoop::Steps(2);
    EXPECT_EQ(TakeDiary(), "A:lost ");
    EXPECT_FALSE(Input::isHeld());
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
    Tap(1, {0, 0});
    EXPECT_TRUE(SDL_IsTextInputActive());

    EXPECT_TRUE(SDL_GetHintBoolean(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, SDL_FALSE))
        << "without this hint, SDL splits long texts";
    const std::string text = "shou huo ren zai cheng qiang shang deng ni";
    SDL_Event event{.type = SDL_TEXTEDITING_EXT};
    event.editExt.text = SDL_strdup(text.c_str());
    if (SDL_PushEvent(&event) != 1) {
        SDL_free(event.editExt.text);
        GTEST_SKIP() << "SDL3 accepts this event only from an input method";
    }
    FrameLoop::Steps(2);
    EXPECT_EQ(input.label->text, text + "|");
}
