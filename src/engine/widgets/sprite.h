// Pictures on the screen: sprites from an atlas, and whole pictures of their own.
#pragma once

#include "engine/atlas.h"
#include "engine/enum.h"
#include "engine/widgets/widget.h"

ENUM(FillFrom, Left, Right, Bottom, Top)
ENUM(Flip, Nothing, Horizontally, Vertically, Both)

class Sprite : public Widget {
    CLASS(Sprite, Widget)
    FIELDS_OF(Super, atlas, sprite, sliced, corner, fill, fillFrom, flip)

    std::string atlas = "Common";
    std::string sprite; // empty: shows nothing
    // Keeps the corners as drawn and stretches the middle: for frames, buttons and bars.
    bool sliced = false;
    float corner = 32; // of a sliced sprite, in units; at most half of the sprite
    float fill = 1;    // the part shown, 0..1; a sliced sprite gets shorter instead
    FillFrom fillFrom = FillFrom::Left;
    Flip flip = Flip::Nothing;

    // The sprite's own size, as drawn by the artist. An object without a size gets it on waking.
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

    std::string picture; // a path below resources/, without ending: "Atlases/Figures/Bram"
    Flip flip = Flip::Nothing;
    bool cover = false; // keeps its proportions and fills the box, cutting what stands over
    // In a window it shows once a thread has drawn it, rather than that a frame waits: for what fades in at full size.
    bool async = false;

    // One that is no resource, for as long as it lives.
    void Show(Picture& own);

    std::string FieldProblem() const override;
    void OnWake() override;
    void Draw(Canvas& canvas) override;

private:
    Picture* Find() const;
    mutable Ref<Picture> found;
    mutable std::string foundPath;
};
