// Widgets that show pictures: `Sprite` shows one from an atlas, `Texture` one that has a file of its own.
#pragma once

#include "engine/atlas.h"
#include "engine/enum.h"
#include "engine/widgets/widget.h"

#include <string>
#include <utility>

ENUM(FillFrom, Left, Right, Bottom, Top)
ENUM(Flip, Nothing, Horizontally, Vertically, Both)

class Sprite : public Widget {
    CLASS(Sprite, Widget)
    FIELDS_OF(Super, atlas, sprite, sliced, corner, fill, fillFrom, flip)

    std::string atlas = "Common";
    std::string sprite; // empty: shows nothing
    // Stretches only the middle and keeps the corners in their size, as frames, buttons and bars need it.
    bool sliced = false;
    float corner = 32; // size of a sliced sprite's corners in units, at most half of the sprite
    float fill = 1;    // the share that shows, from 0 to 1; a sliced sprite gets shorter instead of being cut off
    FillFrom fillFrom = FillFrom::Left;
    Flip flip = Flip::Nothing;

    void Show(std::string atlasName, std::string spriteName)
    {
        atlas = std::move(atlasName);
        sprite = std::move(spriteName);
    }
    // Returns the sprite's size as the artist drew it. An object without a size gets this one when it wakes.
    Vector2 NaturalSize() const;

    std::string FieldProblem() const override;
    void OnWake() override;
    void Draw(Canvas& canvas) override;

private:
    Picture* Find() const;
    mutable Ref<Picture> picture;
    mutable std::string foundAtlas, foundSprite;
};

class Texture : public Widget {
    CLASS(Texture, Widget)
    FIELDS_OF(Super, picture, flip, cover, async)

    std::string picture; // a path below resources/, without its ending, such as "Atlases/Figures/Bram"
    Flip flip = Flip::Nothing;
    bool cover = false; // fills the box without distorting the picture, and cuts off what doesn't fit
    // Draws the picture in a background thread and shows nothing until that is done. For large pictures that fade in.
    // Has no effect without a window, so that tests and tours stay repeatable.
    bool async = false;

    // Shows a picture that isn't a resource, for as long as that picture exists.
    void Show(Picture& own);
    // Starts to draw the picture in a background thread, so that no frame has to wait for it when it first shows.
    void PrepareAsync() const;

    std::string FieldProblem() const override;
    void OnWake() override;
    void Draw(Canvas& canvas) override;

private:
    Picture* Find() const;
    Rect VisiblePart(Vector2 natural) const;
    mutable Ref<Picture> found;
    mutable std::string foundPath;
};
