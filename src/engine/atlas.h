// Pictures from SVG and PNG files, and atlases, which are folders of pictures. An SVG picture is drawn separately for
// each size in which it is shown, so that it is always sharp. These drawings are cached as long as they are used.
#pragma once

#include "engine/geometry.h"
#include "engine/object.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct SDL_Surface;
struct SDL_Texture;

class Picture : public Object {
public:
    explicit Picture(std::string file);
    ~Picture() override;

    // Returns the picture at a path below resources/, without its extension, such as "Atlases/Units/Bram"; or `nullptr`
    // if there is no such file.
    static Picture* Find(const std::string& path);

    // Returns the size that the file specifies, in screen units. A damaged SVG ends the game; a damaged PNG has size
    // zero.
    Vector2 Size() const;

    // Draws the picture in this size, in pixels, unless it is cached. Returns `nullptr` on failure. A PNG keeps its own
    // size. While a thread is drawing a large SVG in a new size, returns an older drawing of similar size, if there is
    // one.
    SDL_Texture* Texture(int width, int height);
    // Draws the picture and returns its pixels, which the caller has to free.
    SDL_Surface* Pixels(int width, int height) const;
    // Starts drawing in another thread, to save time in a later call of Texture(). Returns whether the drawing is
    // ready.
    bool BeginTexture(int width, int height);

private:
    struct Drawings;
    SDL_Surface* TakePixels(int width, int height);

    std::string file;
    mutable Vector2 size{-1, -1}; // negative until the first call of Size()
    std::unique_ptr<Drawings> drawings;
};

class Atlas : public Object {
public:
    // Lists the SVG and PNG files of a folder. Their names without the extension are the names of the sprites. Returns
    // `nullptr` if there is no such folder.
    static std::unique_ptr<Atlas> Load(const std::string& folder);

    bool Has(std::string_view sprite) const { return Find(sprite) != nullptr; }
    Vector2 Size(std::string_view sprite) const; // zero if there is no such sprite
    Picture* Find(std::string_view sprite) const;

private:
    std::map<std::string, std::unique_ptr<Picture>, std::less<>> pictures;
};
