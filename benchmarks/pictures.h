// Draws frames of the game and, for comparison, plain textures.
#pragma once

#include "engine/frame_loop.h"
#include "engine/screen.h"

#include <SDL.h>
#include <utility>
#include <vector>

inline void DrawFrames(int count)
{
    for (int frame = 0; frame < count; ++frame) {
        FrameLoop::Step(0.02f);
        Screen::Draw();
    }
}

// The minimal version of drawing: copies textures to a surface that is as large as a small window.
class PlainTextures {
public:
    // Creates a half transparent texture. It only appears where Add() places it.
    SDL_Texture* Make(int width, int height)
    {
        SDL_Texture* texture =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
        const std::vector<Uint32> pixels(static_cast<std::size_t>(width * height), 0x80ffffff);
        SDL_UpdateTexture(texture, nullptr, pixels.data(), width * 4);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        return texture;
    }
    void Add(SDL_Texture* texture, const SDL_Rect& place) { copies.emplace_back(texture, place); }
    void DrawFrames(int count) const
    {
        for (int frame = 0; frame < count; ++frame) {
            SDL_RenderClear(renderer);
            for (const auto& [texture, place] : copies) SDL_RenderCopy(renderer, texture, nullptr, &place);
            SDL_RenderFlush(renderer);
        }
    }

private:
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 540, 960, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    std::vector<std::pair<SDL_Texture*, SDL_Rect>> copies;
};
