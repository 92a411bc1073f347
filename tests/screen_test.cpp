// Draws to a picture and checks its pixels.
#include "engine/screen.h"
#include "engine/widgets/sprite.h"

#include "complaints.h"
#include "engine/atlas.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/coarse_picture.h"
#include "engine/widgets/frame_renderer.h"
#include "engine/widgets/kept_drawings.h"
#include "engine/widgets/label.h"
#include "engine/widgets/tween.h"
#include "engine/world/world_sprite.h"
#include "files.h"
#include "show.h"
#include "ui/widgets/down_scale_canvas.h"

#include <SDL_image.h>

namespace {
// A screenshot. At() returns the colour at a position of the screen, as "rrggbb".
class DrawnPicture {
public:
    // Draws the screen, saves it and reads the file back. The picture doesn't follow later
    // changes, so a test makes a new one after each change.
    DrawnPicture()
    {
        const std::string file = Application::DataFolder() + "/screen.png";
        EXPECT_TRUE(Screen::SavePicture(file));
        SDL_Surface* loaded = IMG_Load(file.c_str());
        // One fixed format, whatever the file has, lets At() read each pixel as a Uint32.
        pixels = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_ARGB8888, 0);
        SDL_FreeSurface(loaded);
    }
    // The converted surface belongs to this object. The loaded one is already freed in the
    // constructor.
    ~DrawnPicture() { SDL_FreeSurface(pixels); }
    std::string At(float x, float y) const
    {
        // Positions are in units of a UI of 1080 by 1920, with the origin in the middle and y
        // upwards. On a screen of 270 by 480, (-100, 0) is column 440 * 270 / 1080 = 110 and row
        // 240. There is no range check, so x must be in [-540, 540) and y in (-960, 960].
        const int column = static_cast<int>((x + 540) * static_cast<float>(pixels->w) / 1080);
        const int row = static_cast<int>((960 - y) * static_cast<float>(pixels->h) / 1920);
        // The pitch counts bytes, so the row is added before the cast to pixels.
        const auto* line = reinterpret_cast<const Uint32*>(static_cast<char*>(pixels->pixels) + row * pixels->pitch);
        char text[8];
        // The mask drops the alpha, which leaves six digits.
        std::snprintf(text, sizeof text, "%06x", line[column] & 0xffffff);
        return text;
    }

private:
    SDL_Surface* pixels;
};
}

TEST(Screen, DrawsByHierarchyDepthAlphaAndClip)
{
    Screen::OpenHeadless(270, 480);
    // Red reaches from x = -200 to 200 and Green from 0 to 400, so both cover x = 100. The white
    // box reaches from -500 to -100, but its panel only from -400 to -200. So x = -180 is inside
    // the box and clipped by the panel.
    SceneObject& top = Show(R"(<Object>
        <Object name="Red" size="400 400"><ColorBox color="ff0000"/></Object>
        <Object name="Green" at="200 0" size="400 400"><ColorBox color="00ff00"/></Object>
        <Object name="Window" at="-300 600" size="200 200"><Panel clip="true" alpha="0.5"/>
            <Object size="400 100"><ColorBox color="ffffff"/></Object></Object>
    </Object>)");
    // On black, white at half alpha gives half of ff in each channel.
    Screen::ground = {0, 0, 0, 1};
    {
        const DrawnPicture picture;
        EXPECT_EQ(picture.At(-100, 0), "ff0000");
        EXPECT_EQ(picture.At(100, 0), "00ff00");
        const std::string half = picture.At(-300, 600); // may be rounded up or down
        EXPECT_TRUE(half == "7f7f7f" || half == "808080") << half;
        EXPECT_EQ(picture.At(-180, 600), "000000"); // outside of the panel
    }
    // Until now Green won at x = 100 as the later sibling. A higher depth counts more than that
    // order.
    top.Child("Red")->Get<Widget>()->depth = 1;
    // No frame runs before the next picture, so a destroyed object must vanish from the screen at
    // once.
    Destroy(*top.Child("Window"));
    const DrawnPicture picture;
    EXPECT_EQ(picture.At(100, 0), "ff0000");
    EXPECT_EQ(picture.At(-300, 600), "000000");
}

TEST(Screen, SlicedFramesKeepTheirCornersWhenRotated)
{
    Screen::OpenHeadless(1080, 1920);
    SceneObject& frame = Show(R"(<Object size="600 300"><Sprite sprite="UI_Frame_Popup" sliced="true"/></Object>)");
    const std::string ground = "0e1024";
    // Half a turn puts each corner and edge where the opposite one was, so the same checks hold
    // for both angles.
    for (const float angle : {0, 180}) {
        frame.rotation = Quaternion::FromAngles({0, 0, angle});
        const DrawnPicture picture;
        const std::string inside = picture.At(0, 0);
        EXPECT_EQ(inside, "2a2f4f");
        EXPECT_EQ(picture.At(-280, 100), inside);
        // The frame ends at x = ±300 and y = ±150. Three units further in, its border must show,
        // which has neither the colour of the inside nor that of the ground.
        for (const Vector2 edge : {Vector2{0, 147}, Vector2{0, -147}, Vector2{-297, 0}, Vector2{297, 0}}) {
            EXPECT_NE(picture.At(edge.x, edge.y), inside) << edge.x << " " << edge.y;
            EXPECT_NE(picture.At(edge.x, edge.y), ground) << edge.x << " " << edge.y;
        }
        EXPECT_EQ(picture.At(-299, 149), ground) << "outside of the round corner";
        EXPECT_EQ(picture.At(-305, 0), ground);
    }
    EXPECT_EQ(Complaints(), "");
}

TEST(Screen, BarsAreFilledFromTheirBeginning)
{
    Screen::OpenHeadless(540, 960);
    // Sliced and plain sprites must both obey the fill.
    for (const std::string kind : {R"(sliced="true")", R"(sliced="false")"}) {
        Sprite& bar = *Show("<Object size='800 200'><Sprite sprite='UI_Frame_Popup' fill='0.5' " + kind + "/></Object>")
                           .Get<Sprite>();
        const std::string ground = "0e1024";
        // The bar reaches from -400 to 400. Half filled from the left, it ends at 0, so it covers
        // -200 but not 200. From the right, it is the other way round.
        EXPECT_NE(DrawnPicture().At(-200, 0), ground) << kind;
        EXPECT_EQ(DrawnPicture().At(200, 0), ground) << kind;
        bar.fillFrom = FillFrom::Right;
        EXPECT_EQ(DrawnPicture().At(-200, 0), ground) << kind;
        EXPECT_NE(DrawnPicture().At(200, 0), ground) << kind;
        // Otherwise the first bar would still be drawn when the second one is checked.
        Destroy(bar.object());
    }
}

// The picture of a round bar consists of its two ends. In some windows, the bar is a pixel higher than both together.
TEST(Screen, RoundBarsHaveNoGapBetweenTheirEnds)
{
    // The bar is 32 * 990 / 1920 = 16.5 pixels high here, so the number of rows it covers depends
    // on its place.
    Screen::OpenHeadless(556, 990);
    SceneObject& bar =
        Show(R"(<Object size="800 32"><Sprite sprite="UI_Control_Slider_Fill" sliced="true"/></Object>)");
    // A pixel is about 1.94 units high, so these steps try different positions within one pixel.
    for (const float place : {0.0f, 0.5f, 1.0f, 1.5f}) {
        bar.position.y = place;
        const DrawnPicture picture;
        // These heights cross the middle of the bar, where its two ends meet.
        for (int y = -6; y <= 6; ++y) EXPECT_NE(picture.At(0, static_cast<float>(y)), "0e1024") << place << " " << y;
    }
}

TEST(Screen, UnitsDontStickOutOfTheRoundCornersOfTheirPictures)
{
    Screen::OpenHeadless(1080, 1920);
    Sprite& unit = *Show(R"(<Object size="128 128"><Sprite atlas="Units"/></Object>)").Get<Sprite>();
    for (const std::string name : {"Bram", "Stormheart"}) {
        unit.sprite = name;
        const DrawnPicture picture;
        // The corner is at (-64, -64). Two units further in, the picture must still be cut off,
        // but six units further in it must show.
        EXPECT_EQ(picture.At(-62, -62), "0e1024") << name;
        EXPECT_NE(picture.At(-58, -58), "0e1024") << name;
    }
}

TEST(Screen, TextsAreCenteredAndKeepTheirColours)
{
    Screen::OpenHeadless(540, 960);
    Label& label = *Show(R"(<Object size="1000 1000"><Label font="200"/></Object>)").Get<Label>();
    // The red square is the second of three, so it is only at x = 0 if the line is centered and
    // the tags take no room.
    label.text = "■[ff0000]■[-]■\n[0000ff]■[-]";
    const float line = label.TextSize().y / 4; // from the middle to that of each line
    EXPECT_EQ(DrawnPicture().At(0, line), "ff0000");
    EXPECT_EQ(DrawnPicture().At(0, -line), "0000ff");
    // Tags don't count, so these are the first square and the red one. The red one stays in the
    // middle, because the hidden third square keeps its room.
    label.visibleCharacters = 2;
    EXPECT_EQ(DrawnPicture().At(0, line), "ff0000");
    EXPECT_EQ(DrawnPicture().At(0, -line), "0e1024") << "not written yet";
    label.text = "[ff0000]■[-]";
    label.alignment = Alignment::Left;
    // The object begins at x = -500 and the font is 200, so a text on the left covers -400. A
    // centered square wouldn't reach it.
    EXPECT_EQ(DrawnPicture().At(-400, 0), "ff0000");
}

TEST(Screen, APictureThatCoversItsObjectIsCutOffAndNotStretched)
{
    Screen::OpenHeadless(540, 960);
    SceneObject& object = Show(R"(<Object size="1000 1000">
        <Texture picture="Atlases/Common/Icon_Menu_Forge" cover="true"/></Object>)");
    const DrawnPicture whole;
    // Now the object ends at y = ±200. The points at y = 150 are visible in both pictures and must
    // not change, as they would if the picture were squeezed.
    object.size.y = 400;
    const DrawnPicture middle;
    for (int x = -450; x <= 450; x += 90)
        EXPECT_EQ(middle.At(static_cast<float>(x), 150), whole.At(static_cast<float>(x), 150)) << x;
}

TEST(Screen, SpritesOnTheBattlefieldHaveTheirSizeDirectionAndTransparency)
{
    Screen::OpenHeadless(270, 480);
    SceneObject& eye = SceneObject::Create("Eye");
    eye.position = {0, 10, -10};
    // From (0, 10, -10), this direction meets the ground at the origin, so the places tested below
    // lie around the middle of the view.
    eye.SetForward({0, -1, 1});
    Camera& camera = eye.Add<Camera>();
    Show(R"(<Object size="1080 1920"><WorldView/></Object>)").Get<WorldView>()->camera = &camera;
    auto& sprite = SceneObject::Create("Sprite").Add<WorldSprite>();
    sprite.atlas = "Gizmos";
    sprite.sprite = "Aim_Area"; // a circle
    // Tells whether only the ground colour shows at a place in the world. Each call draws a new
    // picture, so it sees the latest changes to the sprite.
    const auto isFree = [&](Vector3 place) {
        const Vector3 seen = camera.ToInterface(place);
        return DrawnPicture().At(seen.x, seen.y) == "0e1024";
    };
    sprite.isLying = true;
    sprite.size = {4, 4};
    // A quarter of the circle remains, the one between the x and z axes. The radius is 2, so (1,
    // 0, 1) is inside, while (2, 0, 2) is 2.83 away and outside in any case.
    sprite.degree = 90;
    EXPECT_FALSE(isFree({1, 0, 1}));
    for (const Vector3 place : {Vector3{-1, 0, 1}, Vector3{1, 0, -1}, Vector3{-1, 0, -1}, Vector3{2, 0, 2}})
        EXPECT_TRUE(isFree(place)) << place.x << " " << place.z;
    sprite.degree = 360;
    // The scale doubles the radius to 4. The place tested next is 3.39 from the middle, so it is
    // only covered if the scale counts.
    sprite.object().scale = {2, 2, 2};
    EXPECT_FALSE(isFree({-2.4f, 0, -2.4f}));
    sprite.sprite = "Aim_Arrow";
    EXPECT_TRUE(isFree({-2.4f, 0, -2.4f})) << "beside the shaft of the arrow";
    EXPECT_FALSE(isFree({0, 0, 2}));
    // At 0, the sprite has dissolved completely. The value 1 below brings it back.
    sprite.material.Set("_DissolveStep", 0.0f);
    EXPECT_TRUE(isFree({0, 0, 2}));

    sprite.sprite = "Aim_Area";
    sprite.material.Set("_DissolveStep", 1.0f);
    sprite.object().scale = {1, 1, 1};
    sprite.isLying = false;
    sprite.isCentered = sprite.isAimed = true;
    // Centered, it reaches 2 units forwards and backwards but only half a unit to each side. So
    // 1.5 units ahead is covered, and 1.5 units to the side is free.
    sprite.size = {4, 1}; // like an arrow
    for (const Vector3 ahead : {Vector3{1, 0, 0}, Vector3{0, 0, 1}}) {
        sprite.object().SetForward(ahead);
        EXPECT_FALSE(isFree(ahead * 1.5f));
        // Swapping x and z turns each of the two directions into the other, which is at a right
        // angle to it.
        EXPECT_TRUE(isFree(Vector3{ahead.z, 0, ahead.x} * 1.5f));
    }
}

TEST(Screen, IconsAndPicturesFollowTheirNameAndColour)
{
    Screen::OpenHeadless(270, 480);
    // Shows the same picture in three ways: as a plain sprite, as a sliced one and as a texture.
    SceneObject& top = Show(R"(<Object>
        <Object at="0 500"><Sprite sprite="UI_Frame_Popup"/></Object>
        <Object size="400 400"><Sprite sprite="UI_Frame_Popup" sliced="true"/></Object>
        <Object at="0 -500" size="400 400"><Texture picture="Atlases/Common/UI_Frame_Popup"/></Object></Object>)");
    const auto expectAll = [](const std::string& color) {
        const DrawnPicture picture;
        for (const float y : {500, 0, -500}) EXPECT_EQ(picture.At(0, y), color) << y;
    };
    expectAll("2a2f4f");
    // Colours are multiplied, so red keeps only the first channel: 2a2f4f becomes 2a0000.
    for (Sprite* sprite : top.GetAllBelow<Sprite>()) sprite->color = {1, 0, 0, 1};
    top.GetBelow<Texture>()->color = {1, 0, 0, 1};
    expectAll("2a0000");
    // The pictures have already been drawn, so a new name must replace what is shown, while the
    // red colour stays.
    for (Sprite* sprite : top.GetAllBelow<Sprite>()) sprite->sprite = "UI_Frame_Inset";
    top.GetBelow<Texture>()->picture = "Atlases/Common/UI_Frame_Inset";
    expectAll("1b0000");
}

TEST(Screen, SpritesTurnAnticlockwise)
{
    Screen::OpenHeadless(270, 480);
    Show(R"(<Object size="1000 1000" angle="90"><Sprite atlas="Gizmos" sprite="Aim_Arrow"/></Object>)");
    const DrawnPicture picture; // the arrow now points to the left
    // The two points mirror each other, so a sprite that isn't turned to one side can't pass both
    // checks.
    EXPECT_NE(picture.At(-109, -265), "0e1024");
    EXPECT_EQ(picture.At(109, -265), "0e1024");
}

TEST(Screen, ASpotlightDarkensEverythingAroundIt)
{
    Screen::OpenHeadless(270, 480);
    Show(R"(<Object size="200 200"><Spotlight color="ff0000"/></Object>)");
    const DrawnPicture picture;
    EXPECT_EQ(picture.At(0, 0), "0e1024");
    // These points lie far outside of the object, which ends at ±100. The darkness must reach
    // beyond it.
    for (const Vector2 beside : {Vector2{-300, 0}, Vector2{300, 0}, Vector2{0, -300}, Vector2{0, 300}})
        EXPECT_EQ(picture.At(beside.x, beside.y), "ff0000") << beside.x << " " << beside.y;
}

TEST(Screen, TheTextsOfAllWidgetsFit)
{
    Screen::OpenHeadless(810, 1440);
    SceneObject& top = Show(ReadFile("tests/widgets.xml"));
    FrameLoop::Steps(30);
    EXPECT_TRUE(Screen::SavePicture("pictures/widgets.png"));
    EXPECT_EQ(Complaints(), "");
    for (const auto* label : top.GetAllBelow<Label>()) {
        EXPECT_LE(label->TextSize().x, label->object().size.x) << label->text;
        // In height, a text may exceed its object by half of its font size, but in width not at
        // all.
        EXPECT_LE(label->TextSize().y, label->object().size.y + label->font / 2) << label->text;
    }
}

TEST(Screen, RepaintingOnlyWhatChangedGivesTheSamePicture)
{
    Screen::OpenHeadless(540, 960);
    SceneObject& top = Show(R"(<Object size="1080 1920">
        <Object size="* *"><Texture picture="Atlases/Common/Lobby_Background" cover="true" color="ff9c86"/></Object>
        <Object at="0 0" size="1000 1800"><Sprite sprite="UI_Frame_Popup" sliced="true"/></Object>
        <Use template="Fire" at="0 -136"/><Use template="Lamp" at="-278 -11" seconds="0.7"/>
        <Object name="Turning" at="200 300" size="128 128"><Sprite sprite="Icon_Menu_Forge"/></Object>
        <Object name="Beside" at="260 340" size="111 111" angle="12"><Sprite sprite="Icon_Menu_Shop"/></Object>
        <Object name="Going" at="-300 500" size="300 200"><Sprite sprite="UI_Frame_Popup" sliced="true"/>
            <Object size="200 60"><Label text="0"/></Object></Object>
        <Object at="-200 -300" size="301 501"><ColorBox color="3a70c055"/></Object>
        <Object name="Dot" at="100 -700" size="30 30"><ColorBox color="ember"/></Object></Object>)");
    const std::string parts = Application::DataFolder() + "/parts.png",
                      whole = Application::DataFolder() + "/whole.png";
    // Each round draws only the changes, saves the picture, then paints everything anew and
    // compares both files. Objects overlap, turn, move, change their text and vanish, so old
    // pixels that are left behind show up as a difference.
    for (int frame = 0; frame < 24; ++frame) {
        // A new size in the middle of the run makes all earlier drawings useless.
        if (frame == 12) Screen::OpenHeadless(360, 640);
        // The dot is 30 wide, so it leaves its old place completely. Both places must be
        // repainted.
        top.Child("Dot")->position.x += 31;
        // The division drops the remainder, so the angle is 0, 0, 0, 7, 7, 7, 14 and so on. In the
        // frames between, this object doesn't change.
        top.Child("Turning")->rotation = Quaternion::FromAngles({0, 0, static_cast<float>(frame / 3 * 7)});
        // Destroyed in frame 18, so Child() finds nothing afterwards.
        if (SceneObject* going = top.Child("Going")) {
            going->GetBelow<Label>()->text = std::to_string(frame);
            going->position.x += frame % 4 == 0 ? 9 : 0;
            if (frame == 18) Destroy(*going);
        }
        FrameLoop::Step(0.02f);
        Screen::Draw();
        // The first frames and the one with the new size may paint more. In the others, less than
        // a third of the screen must be enough.
        if (frame > 2 && frame != 12) {
            EXPECT_LT(FrameRenderer::PixelsPainted(), Screen::Width() * Screen::Height() / 3);
        }
        ASSERT_TRUE(Screen::SavePicture(parts));
        // Must come after the first file is saved, because it makes the next drawing paint the
        // whole screen.
        FrameRenderer::Forget();
        ASSERT_TRUE(Screen::SavePicture(whole));
        // Compared within ASSERT_TRUE, because ASSERT_EQ would print the bytes of both pictures on
        // failure.
        ASSERT_TRUE(ReadFile(parts) == ReadFile(whole)) << frame;
    }
}

TEST(Screen, DrawingsPreparedInAThreadLookTheSame)
{
    Screen::OpenHeadless(540, 960);
    Show(R"(<Object><Object at="-200 0" size="300 300"><Sprite sprite="Icon_Menu_Forge"/></Object>
                    <Object at="200 0" size="300 300"><Sprite sprite="Icon_Menu_Shop"/></Object></Object>)");
    const std::string direct = Application::DataFolder() + "/direct.png",
                      prepared = Application::DataFolder() + "/prepared.png";
    ASSERT_TRUE(Screen::SavePicture(direct));
    Screen::OpenHeadless(540, 960);
    const Atlas& icons = *Resources::LoadAtlas("Common");
    Canvas::PrepareAsync(*icons.Find("Icon_Menu_Forge"), {300, 300});
    // A drawing that was prepared too small must not be enlarged, or the two files would differ.
    Canvas::PrepareAsync(*icons.Find("Icon_Menu_Shop"), {100, 100}); // smaller than it is shown
    ASSERT_TRUE(Screen::SavePicture(prepared));
    EXPECT_TRUE(ReadFile(direct) == ReadFile(prepared));
}

TEST(Screen, AnAsyncTextureShowsOnceAThreadHasDrawnIt)
{
    // The dummy driver of SDL gives a window without a display.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_TRUE(Screen::Open("Async"));
    Show(R"(<Object size="* *"><Texture picture="Atlases/Common/Splash_0" cover="true" async="true"/></Object>)");
    const std::string ground = "0e1024";
    // Looks at most 500 times with 10 ms between, so at least five seconds pass before the test
    // fails.
    int looks = 0;
    while (DrawnPicture().At(0, 0) == ground && ++looks < 500) SDL_Delay(10);
    EXPECT_LT(looks, 500);
}

// This test has only ever failed where SDL2 runs on top of SDL3.
TEST(Screen, AlwaysFillsTheWindowWhenItsSizeChanges)
{
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_TRUE(Screen::Open("Size"));
    for (const int height : {900, 600}) {
        SDL_SetWindowSize(SDL_RenderGetWindow(Canvas::renderer), 900, height);
        // A single step must be enough to notice the new size.
        FrameLoop::Step(0.02f);
        EXPECT_EQ(Screen::Height(), height);
        FrameLoop::Step(0.02f);
    }
}

TEST(Screen, ALargePictureKeepsItsOldSizeUntilAThreadHasDrawnTheNewOne)
{
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_TRUE(Screen::Open("Resized"));
    Picture& city = *Picture::Find("Atlases/Common/Lobby_Background");
    // The first drawing has nothing older to show, so its size is the one asked for.
    SDL_Texture* old = city.Texture(540, 960);
    // 1067 is 600 * 16 / 9, rounded. The call must return at once with the old texture instead of
    // waiting for the new one.
    EXPECT_EQ(city.Texture(600, 1067), old);
    // Each call asks again, until the new drawing takes the place of the old one. From then on,
    // the old pointer is only compared, never used.
    int looks = 0;
    while (city.Texture(600, 1067) == old && ++looks < 500) SDL_Delay(10);
    int width = 0;
    SDL_QueryTexture(city.Texture(600, 1067), nullptr, nullptr, &width, nullptr);
    EXPECT_EQ(width, 600);
}

TEST(Screen, DrawingsAreDroppedTwentySecondsAfterTheyWereLastShown)
{
    Screen::OpenHeadless(270, 480);
    KeptDrawings<std::string, int> drawings;
    for (const char* name : {"shown", "unused"}) drawings.Add(name, 1);
    for (int second = 1; second <= 25; ++second) {
        FrameLoop::Step(1);
        // Find counts as showing a drawing, so this one starts its twenty seconds anew each time.
        EXPECT_TRUE(drawings.Find("shown"));
        // Old drawings are dropped while the screen is drawn.
        Screen::Draw();
        // Looks into the entries instead of calling Find, which would keep the drawing alive. It
        // is still there after 19 seconds and gone after 20.
        EXPECT_EQ(drawings.Entries().contains("unused"), second < 20) << second;
    }
    // Closing the screen drops even drawings that were just used.
    Screen::Close();
    EXPECT_FALSE(drawings.Find("shown"));
}

TEST(Screen, WhatAnOpaqueObjectCoversIsNotPainted)
{
    Screen::OpenHeadless(540, 960);
    SceneObject& top = Show(R"(<Object size="1080 1920">
        <Object name="Hidden" at="0 0" size="300 300"><ColorBox color="ember"/></Object>
        <Object name="Window" size="900 900"><Sprite sprite="UI_Frame_Popup" sliced="true"/></Object></Object>)");
    const auto paintedAfterMoving = [&] {
        // Brings the screen up to date first, so the number of pixels returned below comes from
        // the move alone.
        Screen::Draw();
        top.Child("Hidden")->position.x += 10;
        Screen::Draw();
        return FrameRenderer::PixelsPainted();
    };
    // Hidden stays within the opaque window, which is 900 wide, so its move changes nothing that
    // can be seen.
    EXPECT_EQ(paintedAfterMoving(), 0);
    // Now the object behind shines through, so its move must be painted.
    top.Child("Window")->Get<Sprite>()->alpha = 0.9f;
    EXPECT_GT(paintedAfterMoving(), 0);
}

TEST(Screen, WhatLiesInTheCornerBetweenTwoOpaqueObjectsIsPainted)
{
    Screen::OpenHeadless(540, 960);
    // Red covers x from 160 to 240 and y from 70 to 230. Green ends at x = 150 and blue at y = 50,
    // so neither hides it. But one rectangle around both would, so covered areas must not be
    // joined like that.
    Show(R"(<Object><Object at="200 150" size="80 160"><ColorBox color="ff0000"/></Object>
                    <Object at="-50 50" size="400 400"><ColorBox color="00ff00"/></Object>
                    <Object at="100 -100" size="300 300"><ColorBox color="0000ff"/></Object></Object>)");
    EXPECT_EQ(DrawnPicture().At(200, 150), "ff0000");
}

TEST(Screen, AMissingSpriteIsLoggedOnceWithItsObject)
{
    Screen::OpenHeadless(270, 480);
    Show(R"(<Object name="Icon" size="100 100"><Sprite/></Object>)").Get<Sprite>()->sprite = "Nothing";
    // The sprite is missing in both drawings, but only the first one may log it.
    Screen::Draw();
    Screen::Draw();
    // Stops the test if there is no line, because the next check reads the first one.
    ASSERT_EQ(Log::Lines().size(), 1u);
    EXPECT_EQ(Log::Lines()[0].text, "Icon: no sprite Nothing in the atlas Common");
}

// The screen only uses a lower resolution if there is a graphics card. So this test draws the objects itself.
TEST(Screen, APanelOfLowerResolutionHasLargerPixels)
{
    Screen::OpenHeadless(108, 192); // the UI is 1080 wide, so a pixel covers ten of its units
    SceneObject& top = Show(R"(<Object>
        <Object size="1080 1920"><DownScaleCanvas/><ColorBox color="00ff00"/>
            <Object at="5 5" size="10 10"><ColorBox color="ff0000"/></Object></Object>
        <Object at="-495 5" size="10 10"><ColorBox color="0000ff"/></Object></Object>)");
    // At a quarter of the resolution, a pixel of the panel covers four by four pixels of the
    // screen.
    top.Children()[0]->Get<DownScaleCanvas>()->CreateRenderTexture({0.25f, 15});
    CoarsePicture coarse;
    Canvas canvas;
    for (const DrawItem& shown : BuildDrawList())
        if (auto* widget = shown.object->Get<Widget>()) {
            // Each item is drawn at its own resolution, so the blue box outside of the panel stays
            // sharp.
            coarse.Use(shown.resolution);
            canvas.Begin(shown, 1, 1);
            widget->Draw(canvas);
        }
    // Back to full resolution before the pixels are read.
    coarse.Use(1);
    // Reads the pixel from the renderer itself, because a screenshot would draw everything again
    // without the lower resolution.
    const auto at = [](int x, int y) {
        const SDL_Rect place{(x + 540) / 10, (960 - y) / 10, 1, 1};
        Uint32 pixel = 0;
        SDL_RenderReadPixels(Canvas::renderer, &place, SDL_PIXELFORMAT_ARGB8888, &pixel, sizeof pixel);
        return pixel & 0xffffff;
    };
    EXPECT_EQ(at(305, 505), 0x00ff00u);
    EXPECT_EQ(at(-495, 5), 0x0000ffu); // outside of the panel, nothing changes
    // This pixel is in column 5 and the blue box in column 4. At a quarter of the resolution, they
    // would share one large pixel.
    EXPECT_EQ(at(-485, 5), 0x00ff00u);
    // The red dot is in column 54 and this neighbour in column 55. Both belong to the large pixel
    // of columns 52 to 55.
    EXPECT_NE(at(15, 5), 0x00ff00u); // the red dot now covers its neighbour, too
}

// Each case runs in a new process, because a process chooses the height of its screen only once.
TEST(ScreenHeight, IsChosenForTheFirstDisplay)
{
    // This style starts the test program anew for each case. A mere fork would inherit the height
    // that earlier tests have already chosen.
    testing::FLAGS_gtest_death_test_style = "threadsafe";
    const auto printSizes = [](const std::vector<std::pair<int, int>>& displays) {
        for (const auto& [width, height] : displays) {
            Screen::OpenHeadless(width, height);
            // Goes to stderr, because EXPECT_EXIT compares that output with the expected text.
            std::fprintf(stderr, "%.0f units in %dx%d. ", Screen::size.y, Screen::Width(), Screen::Height());
        }
        std::exit(0);
    };
    // The first display gives 1080 * 1200 / 540 = 2400 units. The second one keeps them, so its
    // picture gets narrower: 960 * 1080 / 2400 = 432 pixels.
    EXPECT_EXIT(printSizes({{540, 1200}, {540, 960}}), testing::ExitedWithCode(0),
                "2400 units in 540x1200. 2400 units in 432x960. ");
    // A wide display would give only about 607 units, but the height stays at 1920. So the width
    // is 720 * 1080 / 1920 = 405 pixels.
    EXPECT_EXIT(printSizes({{1280, 720}}), testing::ExitedWithCode(0), "1920 units in 405x720. ");
}
