// Shows a text in a box. Lines break at the box's width, between words or Chinese characters. If the text doesn't fit,
// its font shrinks to half the size at most, and then the rest is cut off. For colours inside a text see text_markup.h.
#pragma once

#include "engine/widgets/text_layout.h"
#include "engine/widgets/widget.h"

ENUM(LabelEffect, None, Shadow, Outline)
ENUM(VerticalAlignment, Top, Middle, Bottom)

// The height of a font in units. Templates give it as a number or as a name from the palette, such as font="heading".
struct FontSize {
    FontSize(float units) : units(units) {}
    operator float() const { return units; }

    float units;
};
bool ReadField(std::string_view text, FontSize& field, FieldContext& context);

class Label : public Widget {
    CLASS(Label, Widget)
    FIELDS_OF(Super, text, term, markup, font, effect, effectColor, effectDistance, alignment, vertical, maxLineCount,
              shrink, grow)
    Label();

    std::string text;
    // A localisation term. Its translation becomes the text when the label wakes, and again when the term or the
    // language changes. A text set by code later stays.
    std::string term;
    bool markup = true; // turn it off for texts written by players
    FontSize font;      // the palette's "text" by default; bold from 40 units
    LabelEffect effect = LabelEffect::None;
    Color effectColor{0, 0, 0, 1};
    Vector2 effectDistance{2, 2}; // the shadow's offset to the right and down; for outlines, x is the width
    Alignment alignment = Alignment::Center;
    VerticalAlignment vertical = VerticalAlignment::Middle;
    int maxLineCount = 0; // 0: as many as fit
    bool shrink = true;   // if false, a text that doesn't fit is cut off instead
    bool grow = false;    // fits the box's height to the text, and keeps its upper edge in place

    // How many characters show, counted from the first; -1 shows all. The layout doesn't change.
    int visibleCharacters = -1;

    // Translates the term immediately after a change of the language, instead of in the next frame. Returns false if
    // there is no term or code has set the text.
    bool FollowLanguage();

    // --- the current layout
    Vector2 TextSize() const; // the size of the text itself, not of its box; in units
    float ShownFont() const;  // in units; smaller than `font` if the text had to shrink

    std::string FieldProblem() const override;
    void OnWake() override;
    void OnUpdate() override;
    void Draw(Canvas& canvas) override;

private:
    const TextLayout& Layout(float pixelsPerUnit) const;
    const TextLayout& Layout() const; // for the pixels per unit with which it was last drawn
    void Translate();

    std::string translation;                    // the last text that came from `term`
    std::string translatedTerm, translatedInto; // the term and language of the last translation
    mutable std::optional<TextLayout> layout;
};
