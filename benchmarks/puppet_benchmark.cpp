// Measures the animators of figures, and compares drawing figures with drawing textures of the same size.
#include "benchmark.h"
#include "engine/animator.h"
#include "engine/puppet.h"
#include "engine/resources.h"
#include "engine/widgets/puppet_view.h"
#include "pictures.h"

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
    DrawFrames(150); // until every pose is in the cache

    PlainTextures textures;
    for (Puppet* puppet : puppets) {
        SDL_Rect place{static_cast<int>(puppet->object().position.x / 2) + 240, 0, 0, 0};
        place.y = 440 - static_cast<int>(puppet->object().position.y / 2);
        SDL_QueryTexture(puppet->Draw(0.5f * 170 / 256).texture, nullptr, nullptr, &place.w, &place.h);
        textures.Add(textures.Make(place.w, place.h), place);
    }
    // Measures a whole second, because not every figure changes its pose in each frame.
    Compare(
        "drawing 60 figures for a second", 2, [] { DrawFrames(50); }, [&] { textures.DrawFrames(50); });
}
