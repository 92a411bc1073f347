#include "engine/widgets/text_layout.h"

#include "engine/font.h"
#include "engine/utf8.h"

#include <algorithm>
#include <cmath>
#include <string_view>

namespace {
struct Line {
    std::size_t begin, end; // `end` is exclusive, and leaves out blanks at the end of the line
    int width;
};

struct Breaking {
    std::vector<Line> lines;
    bool cutWord = false; // a word was longer than a line and had to be cut
};

constexpr char32_t noBreakSpace = 0xa0;

bool isBlank(char32_t character)
{
    return character == ' ' || character == 0x3000 || character == noBreakSpace;
}

bool isDigit(char32_t character)
{
    return character >= '0' && character <= '9';
}

// Returns whether a character is Chinese, Japanese, Korean or full-width. A line may break between any two of those.
bool isWide(char32_t character)
{
    return (character >= 0x2e80 && character <= 0x9fff) || (character >= 0xac00 && character <= 0xd7af) ||
           (character >= 0xf900 && character <= 0xfaff) || (character >= 0xff00 && character <= 0xffef) ||
           (character >= 0x20000 && character <= 0x3ffff);
}

// Returns the form of a quotation mark or an ellipsis that suits its neighbour: wide next to Chinese, as in “烬城”, and
// narrow next to Latin letters. A straight apostrophe in a word becomes ’. The spaces in "第 8 关" become no-break
// spaces, so that a number stays with its unit.
char32_t FormOf(char32_t mark, char32_t before, char32_t after)
{
    if (mark == ' ' && (before == U'第' || (isDigit(before) && isWide(after)))) return noBreakSpace;
    static constexpr std::u32string_view opening = U"“‘", closing = U"”’…";
    const bool isOpening = opening.find(mark) != opening.npos;
    if (mark == '\'' && (before | 0x20) >= 'a' && (before | 0x20) <= 'z') return Narrow(U'’');
    if (!isOpening && closing.find(mark) == closing.npos) return mark;
    const char32_t neighbour = isOpening || isBlank(before) ? after : before;
    const bool isChinese =
        isWide(neighbour) || opening.find(neighbour) != opening.npos || closing.find(neighbour) != closing.npos;
    return isChinese ? mark : Narrow(mark);
}

bool mayBreakBetween(char32_t before, char32_t after)
{
    // `closing` can't begin a line, and `opening` can't end one.
    static constexpr std::u32string_view closing = U"，。！？；：、）」』】》〉”’…—％,.!?;:)]}%";
    static constexpr std::u32string_view opening = U"（「『【《〈“‘([{";
    if (isBlank(after) || before == noBreakSpace) return false;
    if (isBlank(before)) return true;
    if (closing.find(after) != closing.npos || opening.find(before) != opening.npos) return false;
    // The slashes of a long path may end a line, but not that of "2/3".
    return ((before == '-' || before == '/') && !isDigit(after)) || isWide(before) || isWide(after);
}

using Text = std::vector<MarkedCharacter>;

Breaking BreakParagraph(const Text& text, std::size_t begin, std::size_t end, Font& font, int width)
{
    Breaking result;
    std::size_t breakAt = begin;
    int pen = 0;
    const auto close = [&](std::size_t at) {
        while (at > begin && isBlank(text[at - 1].character)) --at;
        int lineWidth = 0;
        for (std::size_t i = begin; i < at; ++i) lineWidth += font.Advance(text[i].character);
        result.lines.push_back({begin, at, lineWidth});
    };
    for (std::size_t i = begin; i < end; ++i) {
        const char32_t character = text[i].character;
        if (i > begin && mayBreakBetween(text[i - 1].character, character)) breakAt = i;
        const int advance = font.Advance(character);
        if (width > 0 && pen + advance > width && i > begin && !isBlank(character)) {
            if (breakAt == begin) {
                breakAt = i;
                result.cutWord = true;
            }
            close(breakAt);
            begin = breakAt;
            pen = 0;
            for (std::size_t k = begin; k < i; ++k) pen += font.Advance(text[k].character);
        }
        pen += advance;
    }
    close(end);
    return result;
}

// Lines of Chinese may end after any character, even within a word. So if a paragraph has two lines, moves the break to
// the punctuation mark that makes them most alike. Keeps the break if one line would be three times as long as the
// other.
void BreakAfterClause(Breaking& paragraph, const Text& text, Font& font, int width)
{
    static constexpr std::u32string_view marks = U"，。！？；：";
    if (paragraph.lines.size() != 2) return;
    const std::size_t begin = paragraph.lines[0].begin, end = paragraph.lines[1].end;
    int all = 0, first = 0;
    for (std::size_t i = begin; i < end; ++i) all += font.Advance(text[i].character);
    int longest = std::min(width, all * 3 / 4);
    for (std::size_t i = begin; i + 1 < end; ++i) {
        first += font.Advance(text[i].character);
        const int longer = std::max(first, all - first);
        if (marks.find(text[i].character) == marks.npos || longer > longest ||
            !mayBreakBetween(text[i].character, text[i + 1].character))
            continue;
        longest = longer;
        paragraph.lines = {{begin, i + 1, first}, {i + 1, end, all - first}};
    }
}

// Breaks a text into lines, and avoids paragraphs that end in a single short word: if possible without another line,
// the last line is at least `lastPart` times as wide as the longest one.
Breaking BreakLines(const Text& text, Font& font, int width, float lastPart = 0)
{
    const auto isUneven = [lastPart](const std::vector<Line>& lines) {
        int longest = 0;
        for (const Line& line : lines) longest = std::max(longest, line.width);
        return static_cast<float>(lines.back().width) < lastPart * static_cast<float>(longest);
    };
    Breaking result;
    for (std::size_t begin = 0, end; begin <= text.size(); begin = end + 1) {
        for (end = begin; end < text.size() && text[end].character != '\n';) ++end;
        Breaking paragraph = BreakParagraph(text, begin, end, font, width);
        const int step = std::max(1, font.LineHeight() / 4);
        for (int less = width - step; less > 0 && isUneven(paragraph.lines); less -= step) {
            Breaking narrower = BreakParagraph(text, begin, end, font, less);
            if (narrower.cutWord || narrower.lines.size() > paragraph.lines.size()) break;
            paragraph = std::move(narrower);
        }
        if (lastPart > 0) BreakAfterClause(paragraph, text, font, width);
        result.lines.insert(result.lines.end(), paragraph.lines.begin(), paragraph.lines.end());
        result.cutWord |= paragraph.cutWord;
    }
    return result;
}

// Returns the characters of the text with their colours, and with quotation marks in the form that suits their
// neighbours.
Text ReadText(const TextLayout::Request& request)
{
    Text text;
    if (request.markup) {
        text = ParseMarkup(request.text);
    } else {
        for (std::size_t position = 0; position < request.text.size();)
            text.push_back({NextCharacter(request.text, position), std::nullopt});
    }
    for (std::size_t i = 0; i < text.size(); ++i)
        text[i].character = FormOf(text[i].character, i > 0 ? text[i - 1].character : U' ',
                                   i + 1 < text.size() ? text[i + 1].character : U' ');
    return text;
}

// The space for a text, in pixels; 0 means no limit.
struct Room {
    int width, height, maxLineCount;

    // Returns how many lines fit. The last line only needs the height of the font, not that of a line.
    std::size_t MostLines(int fontPixels) const
    {
        int most = maxLineCount > 0 ? maxLineCount : 1000;
        if (height > 0)
            most = std::min(most, 1 + std::max(0, height - fontPixels) / Font::OfSize(fontPixels).LineHeight());
        return static_cast<std::size_t>(most);
    }
};

struct Fitting {
    int fontPixels;
    std::vector<Line> lines; // too many if not even the smallest font fits
};

// Returns the largest font from `wished` down in which the text fits, or else `smallest`.
Fitting Fit(const Text& text, const Room& room, int wished, int smallest)
{
    for (int pixels = wished;; --pixels) {
        Breaking breaking = BreakLines(text, Font::OfSize(pixels), room.width);
        // Empty lines at the end may be left out.
        while (breaking.lines.size() > room.MostLines(pixels) &&
               breaking.lines.back().begin == breaking.lines.back().end)
            breaking.lines.pop_back();
        const bool fits = breaking.lines.size() <= room.MostLines(pixels) && !breaking.cutWord &&
                          (room.height == 0 || pixels <= room.height);
        if (fits || pixels <= smallest) return {pixels, std::move(breaking.lines)};
    }
}

// Shortens a line until an ellipsis fits behind it. Returns the ellipsis in the form that suits the line.
char32_t MakeRoomForDots(Line& line, const Text& text, Font& font, int width)
{
    const char32_t dots = FormOf(U'…', line.end > line.begin ? text[line.begin].character : U' ', U' ');
    const int added = font.Advance(dots);
    while (line.end > line.begin && width > 0 && line.width + added > width)
        line.width -= font.Advance(text[--line.end].character);
    line.width += added;
    return dots;
}
}

TextLayout LayOut(const TextLayout::Request& request)
{
    const Text text = ReadText(request);
    const float scale = request.pixelsPerUnit;
    const Room room{static_cast<int>(request.box.x * scale), static_cast<int>(request.box.y * scale),
                    request.maxLineCount};
    const int wished = std::max(1, static_cast<int>(std::lround(request.font * scale)));
    auto [pixels, lines] = Fit(text, room, wished, request.shrink ? std::max(1, wished / 2) : wished);
    Font& font = Font::OfSize(pixels);
    char32_t dots = 0; // the ellipsis after the last line if the text is cut off
    if (lines.size() > room.MostLines(pixels)) {
        lines.resize(room.MostLines(pixels));
        dots = MakeRoomForDots(lines.back(), text, font, room.width);
    } else {
        const std::size_t lineCount = lines.size(); // excludes the empty lines that Fit() left out
        lines = BreakLines(text, font, room.width, request.alignment == Alignment::Center ? 0.75f : 0.25f).lines;
        lines.resize(lineCount);
    }

    TextLayout layout;
    layout.request = request;
    layout.fontPixels = pixels;
    layout.lineCount = static_cast<int>(lines.size());
    layout.height = layout.lineCount * font.LineHeight();
    for (const Line& line : lines) layout.width = std::max(layout.width, line.width);
    int y = 0;
    for (const Line& line : lines) {
        int x = (layout.width - line.width) * static_cast<int>(request.alignment) / 2;
        for (std::size_t i = line.begin; i < line.end; ++i) {
            if (!isBlank(text[i].character))
                layout.characters.push_back({text[i].character, text[i].color, static_cast<int>(i), x, y});
            x += font.Advance(text[i].character);
        }
        if (dots && &line == &lines.back())
            layout.characters.push_back({dots, std::nullopt, static_cast<int>(line.end), x, y});
        y += font.LineHeight();
    }
    return layout;
}
