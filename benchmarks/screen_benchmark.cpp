// Compares drawing an unchanged screen with copying the same pictures without widgets.
#include "benchmark.h"
#include "engine/frame_loop.h"
#include "engine/screen.h"
#include "engine/widgets/label.h"
#include "engine/widgets/sprite.h"

#include <SDL.h>

BENCHMARK(ScreenDrawn)
{
    constexpr int rows = 20, columns = 15;
    Screen::OpenHeadless(540, 960);
    SceneObject& list = SceneObject::Create("List");
    for (int i = 0; i < rows * columns; ++i) {
        SceneObject& entry = SceneObject::Create("Entry", &list);
        entry.position = {static_cast<float>(i % columns) * 70 - 490, static_cast<float>(i / columns) * 90 - 850, 0};
        entry.size = {64, 64};
        entry.Add<Sprite>().sprite = "Icon_Menu_Forge";
        SceneObject& title = SceneObject::Create("Title", &entry);
        title.Add<Label>().text = "余烬42";
    }
    FrameLoop::Step(0.02f);
    Screen::Draw();

    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 540, 960, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    const auto make = [&](int width, int height) {
        SDL_Texture* texture =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
        const std::vector<Uint32> pixels(static_cast<std::size_t>(width * height), 0x80ffffff);
        SDL_UpdateTexture(texture, nullptr, pixels.data(), width * 4);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        return texture;
    };
    SDL_Texture* icon = make(32, 32);
    SDL_Texture* character = make(16, 19);
    SDL_SetTextureColorMod(character, 246, 235, 216);
    Compare("drawing an unchanged list of 300 entries", 2.0, &Screen::Draw, [&] {
        SDL_RenderClear(renderer);
        for (int i = 0; i < rows * columns; ++i) {
            SDL_Rect place{i % columns * 35, i / columns * 45, 32, 32};
            SDL_RenderCopy(renderer, icon, nullptr, &place);
            place.w = 16, place.h = 19;
            for (int k = 0; k < 4; ++k, place.x += 12) SDL_RenderCopy(renderer, character, nullptr, &place);
        }
        SDL_RenderFlush(renderer);
    });
}
