// What is known of a texture that was made from pixels: much of it need not be painted, or is painted faster.
#pragma once

#include <SDL.h>

#include <cstdint>

class KnownTexture {
public:
    // Both around its middle.
    SDL_Rect solid{};   // where it lets nothing through
    SDL_Rect plain{};   // where it has one colour
    SDL_Color colour{}; // that one

    static void Learn(SDL_Texture* texture, const SDL_Surface& pixels);
    // None when nobody has said what it was made from.
    static KnownTexture* Find(SDL_Texture* texture);
    // For one that goes.
    static void Forget(SDL_Texture* texture);

    // Tells textures apart. Their addresses don't: a new one may lie where another was.
    static std::uintptr_t NumberOf(SDL_Texture* texture);

    // The renderer tints several times slower than it copies. A solid picture that keeps its tint, such as the land of
    // a late night, is tinted once; the texture itself for any other.
    static SDL_Texture* Tinted(SDL_Texture* texture, SDL_Color tint, int frame);

private:
    SDL_Color tint{255, 255, 255, 255}; // in which it was painted last, and since which frame
    int tintedSince = 0;
    SDL_Texture* tinted = nullptr; // the whole in that tint
};
