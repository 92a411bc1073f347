// Text in a box. It wraps at the box's width, between words or Chinese characters, and is drawn
// smaller when it would not fit, so it never runs over. Colours may change inside it: text_markup.h.
#pragma once

#include "engine/widgets/text_layout.h"
#include "engine/widgets/widget.h"

ENUM(LabelEffect, None, Shadow, Outline)
ENUM(VerticalAlignment, Top, Middle, Bottom)

// The height of a text in units. Templates say it by name, as in font="heading" (palette.h), or by number.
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
    // A localisation term whose translation becomes the text when the label wakes and when the term or the
    // language changes; a text that code sets later stays.
    std::string term;
    bool markup = true; // off for what players wrote
    FontSize font;      // "text" unless told otherwise; from 40 on it is bold
    LabelEffect effect = LabelEffect::None;
    Color effectColor{0, 0, 0, 1};
    Vector2 effectDistance{2, 2}; // the shadow falls to the right and down; the outline is this wide
    Alignment alignment = Alignment::Center;
    VerticalAlignment vertical = VerticalAlignment::Middle;
    int maxLineCount = 0; // 0: as many as fit
    bool shrink = true;   // else a text that doesn't fit ends in "…"
    bool grow = false;    // the box takes the height of the text instead, from its upper edge downward

    // Only the first so many characters show, without moving any; -1 shows all.
    int visibleCharacters = -1;

    // Says its term in a language that has just changed, not only in the next frame; false when code has set the text.
    bool FollowLanguage();

    // --- as it is laid out now
    Vector2 TextSize() const; // of the text itself, in units
    float ShownFont() const;  // its height, smaller than `font` when the text would not fit

    std::string FieldProblem() const override;
    void OnWake() override;
    void OnUpdate() override;
    void Draw(Canvas& canvas) override;

private:
    const TextLayout& Layout(float pixelsPerUnit) const;
    const TextLayout& Layout() const; // as drawn last
    void Translate();

    std::string translation;                    // what the term gave last
    std::string translatedTerm, translatedInto; // which term that was, and the language
    mutable std::optional<TextLayout> layout;
};
