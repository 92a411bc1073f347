/*
 * Shows a text that is set by code or translated from `term`. OnWake() and OnUpdate() pass through
 * Translate(), which acts only when the term or the language has changed. Measuring and drawing
 * share one stored layout, which Layout() replaces when its request differs. With `grow`, each
 * update fits the object's height to that layout.
 */
#include "engine/widgets/label.h"

#include "engine/localisation.h"
#include "engine/palette.h"
#include "engine/widgets/canvas.h"

#include <algorithm>

DEFINE_CLASS(Label)

bool ReadField(std::string_view text, FontSize& field, FieldContext& context)
{
    const auto named = Palette::FindTextSize(text);
    if (named) field = *named;
    return named || ReadField(text, field.units, context);
}

Label::Label() : font(Palette::FindTextSize("text").value_or(32))
{
    color = Palette::Find("cream").value_or(color);
}

std::string Label::FieldProblem() const
{
    return term.empty() || Localisation::FindTerm(term) ? "" : "there is no text '" + term + "'";
}

void Label::OnWake()
{
    Translate();
}

void Label::OnUpdate()
{
    Translate();
    if (!grow) return;
    const float added = TextSize().y - object().size.y;
    object().size.y += added;
    // The position is the middle of the box and y points up, so this holds the upper edge still.
    // From height 40 at y 100 to height 60, y becomes 90 and the edge stays at 120.
    object().position.y -= added / 2;
}

void Label::Translate()
{
    if (translatedTerm == term && translatedInto == Localisation::Language()) return;
    // After a change of term, the new text replaces even one set by code. On the first run
    // `translatedInto` is empty, so a text set beforehand can stay.
    const bool isOther = !translatedInto.empty() && translatedTerm != term;
    translatedTerm = term;
    translatedInto = Localisation::Language();
    if (term.empty()) return;
    // A text that is no translation of this term was set by code, and stays.
    const auto* known = Localisation::FindTerm(term);
    const bool isOurs = isOther || text.empty() || text == term || text == translation ||
                        (known && std::ranges::find(known->translations, text) != known->translations.end());
    if (isOurs) text = translation = Localisation::Display(term);
}

bool Label::FollowLanguage()
{
    if (term.empty() || text != translation) return false;
    Translate();
    return true;
}

const TextLayout& Label::Layout(float pixelsPerUnit) const
{
    TextLayout::Request request;
    request.text = text;
    request.markup = markup;
    request.font = font;
    // With `grow`, the height must stay out of the request: OnUpdate() changes it, and each change
    // would force a new layout.
    request.box = {object().size.x, grow ? 0 : object().size.y};
    request.maxLineCount = maxLineCount;
    request.shrink = shrink;
    request.alignment = alignment;
    request.pixelsPerUnit = pixelsPerUnit;
    if (!layout || !(layout->request == request)) layout = LayOut(request);
    return *layout;
}

const TextLayout& Label::Layout() const
{
    // Reuses the sharpness of the last layout, so that measuring doesn't discard what Draw() laid
    // out.
    return Layout(layout ? layout->request.pixelsPerUnit : Canvas::pixelsPerUnit);
}

Vector2 Label::TextSize() const
{
    return Layout().Size();
}

float Label::ShownFont() const
{
    const TextLayout& shown = Layout();
    return static_cast<float>(shown.fontPixels) / shown.request.pixelsPerUnit;
}

void Label::Draw(Canvas& canvas)
{
    if (text.empty()) return;
    const TextLayout& shown = Layout(canvas.Sharpness());
    const Vector2 size = shown.Size(), box = object().size;
    // Offsets from the middle of the box to the text's upper left corner, for each alignment. Without a box, the text
    // is aligned to the object's position.
    const float left[] = {box.x > 0 ? -box.x / 2 : 0, -size.x / 2, box.x > 0 ? box.x / 2 - size.x : -size.x};
    // For a text 30 high in a box 40 high, the upper edge lies at 20, 15 or 10; the last puts the
    // lower edge at -20.
    const float top[] = {box.y > 0 ? box.y / 2 : 0, size.y / 2, box.y > 0 ? size.y - box.y / 2 : size.y};
    // With `grow`, align the text to the top, because the box may still have the height of the last text.
    const int row = grow ? 0 : static_cast<int>(vertical);
    const Vector2 corner{left[static_cast<int>(alignment)], top[row]};
    if (effect == LabelEffect::Shadow)
        canvas.Text(shown, corner + Vector2{effectDistance.x, -effectDistance.y}, effectColor, 0, visibleCharacters,
                    false);
    // Only `effectDistance.x` shapes the outline; y counts just for the shadow.
    if (effect == LabelEffect::Outline)
        canvas.Text(shown, corner, effectColor, effectDistance.x, visibleCharacters, false);
    canvas.Text(shown, corner, color, 0, visibleCharacters);
}
