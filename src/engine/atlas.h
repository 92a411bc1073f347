// Pictures from files, and atlases: folders of them. A picture is drawn anew for each size it is
// shown in, so that it is sharp everywhere, and kept while it is in use.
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

    // An SVG or PNG below resources/, named without its ending, such as "Atlases/Units/Bram". Loaded
    // once; none when there is no such file.
    static Picture* Find(const std::string& path);

    // As drawn by the artist, in units. Zero when the file is malformed, which the log says once.
    Vector2 Size() const;

    // Drawn so many pixels large, for the canvas. None when it can't be.
    SDL_Texture* Texture(int width, int height);
    // The same for who works on the pixels and frees them.
    SDL_Surface* Pixels(int width, int height) const;
    // Begins to draw in a thread of its own what Texture will soon be asked for. True once it is done.
    bool BeginTexture(int width, int height);

private:
    struct Drawings;
    SDL_Surface* TakePixels(int width, int height);

    std::string file;
    mutable Vector2 size{-1, -1}; // read when first asked for
    std::unique_ptr<Drawings> drawings;
};

class Atlas : public Object {
public:
    // A folder of SVG and PNG files, each a sprite named as the file. None when there is no folder.
    static std::unique_ptr<Atlas> Load(const std::string& folder);

    bool Has(std::string_view sprite) const { return Find(sprite) != nullptr; }
    Vector2 Size(std::string_view sprite) const; // zero for one that isn't there
    Picture* Find(std::string_view sprite) const;

private:
    std::map<std::string, std::unique_ptr<Picture>, std::less<>> pictures;
};
