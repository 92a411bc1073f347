// Measures the animators of figures, and compares drawing figures with drawing textures of the same size.
#include "benchmark.h"
#include "engine/animator.h"
#include "engine/frame_loop.h"
#include "engine/puppet.h"
#include "engine/resources.h"
#include "engine/screen.h"
#include "engine/widgets/puppet_view.h"

#include <SDL.h>

namespace {
std::vector<Puppet*> MakePuppets(int count)
{
    const char* names[] = {"Bram",  "Wren",      "Pip",        "Mosa",   "Skarr",
                           "Ghoul", "Nightwolf", "BoneArcher", "Raider", "Hexer"};
    std::vector<Puppet*> puppets;
    SceneObject& field = SceneObject::Create("Field");
    for (int i = 0; i < count; ++i) {
        SceneObject& body = Clone(*Resources::Template(std::string("World/Puppets/") + names[i % 10]), &field);
        body.position = {static_cast<float>(i % 8) * 130 - 455, static_cast<float>(i / 8) * 200 - 750, 0};
        body.size = {170, 170};
        body.Get<Animator>()->Play(i % 3 ? "Run" : "Idle");
        puppets.push_back(body.Get<Puppet>());
    }
    return puppets;
}
}

BENCHMARK(PuppetsMoved)
{
    MakePuppets(240);
    CompareWithFrame("animating 240 figures for a second", 25, [] { FrameLoop::Steps(50, 0.02f); });
}

BENCHMARK(PuppetsDrawn)
{
    Screen::OpenHeadless(540, 960);
    const auto puppets = MakePuppets(60);
    for (Puppet* puppet : puppets) puppet->object().Add<PuppetView>();
    for (int frame = 0; frame < 150; ++frame) { // until every pose is in the cache
        FrameLoop::Step(0.02f);
        Screen::Draw();
    }

    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 540, 960, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    std::vector<std::pair<SDL_Texture*, SDL_Rect>> textures;
    for (Puppet* puppet : puppets) {
        SDL_Rect place{static_cast<int>(puppet->object().position.x / 2) + 240, 0, 0, 0};
        place.y = 440 - static_cast<int>(puppet->object().position.y / 2);
        SDL_QueryTexture(puppet->Draw(0.5f * 170 / 256).texture, nullptr, nullptr, &place.w, &place.h);
        SDL_Texture* texture =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, place.w, place.h);
        const std::vector<Uint32> pixels(static_cast<std::size_t>(place.w * place.h), 0x80ffffff);
        SDL_UpdateTexture(texture, nullptr, pixels.data(), place.w * 4);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        textures.emplace_back(texture, place);
    }
    // Measures a whole second, because not every figure changes its pose in each frame.
    Compare(
        "drawing 60 figures for a second", 2,
        [] {
            for (int frame = 0; frame < 50; ++frame) {
                FrameLoop::Step(0.02f);
                Screen::Draw();
            }
        },
        [&] {
            for (int frame = 0; frame < 50; ++frame) {
                SDL_RenderClear(renderer);
                for (const auto& [texture, place] : textures) SDL_RenderCopy(renderer, texture, nullptr, &place);
                SDL_RenderFlush(renderer);
            }
        });
}
