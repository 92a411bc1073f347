// Compares drawing an unchanged screen with copying the same pictures without widgets.
#include "benchmark.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"
#include "pictures.h"

BENCHMARK(ScreenDrawn)
{
    constexpr int rows = 20, columns = 15;
    Screen::OpenHeadless(540, 960);
    SceneObject& list = SceneObject::Create("List");
    for (int i = 0; i < rows * columns; ++i) {
        SceneObject& entry = SceneObject::Create("Entry", &list);
        // The whole-number division picks the row. Entry 16 is in column 1 of row 1, at x = 70 -
        // 490 = -420 and y = 90 - 850 = -760.
        entry.position = {static_cast<float>(i % columns) * 70 - 490, static_cast<float>(i / columns) * 90 - 850, 0};
        entry.size = {64, 64};
        entry.Add<Sprite>().sprite = "Icon_Menu_Forge";
        SceneObject& title = SceneObject::Create("Title", &entry);
        title.Add<Label>().text = "余烬42";
    }
    FrameLoop::Step(0.02f);
    Screen::Draw();

    PlainTextures textures;
    SDL_Texture* icon = textures.Make(32, 32);
    SDL_Texture* character = textures.Make(16, 19);
    SDL_SetTextureColorMod(character, 246, 235, 216);
    for (int i = 0; i < rows * columns; ++i) {
        // Steps and sizes are half of those above, 35 for 70, 45 for 90 and 32 for 64, so entry 16
        // lands at (35, 45).
        const int x = i % columns * 35, y = i / columns * 45;
        textures.Add(icon, {x, y, 32, 32});
        // The label has four characters, so an entry costs five copies here, and the 300 entries
        // cost 1,500.
        for (int k = 0; k < 4; ++k) textures.Add(character, {x + k * 12, y, 16, 19});
    }
    Compare("drawing an unchanged list of 300 entries", 2.0, &Screen::Draw, [&] { textures.DrawFrames(1); });
}
