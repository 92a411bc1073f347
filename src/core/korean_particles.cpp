/*
 * Copies the text character by character until a marker such as 을(를) starts at the current
 * position. The marker is then replaced by one of its two forms, depending on the final consonant
 * of the last character copied. Markers() builds the list of spellings at its first call and keeps
 * it.
 */
#include "core/korean_particles.h"

#include "engine/utf8.h"

#include <algorithm>
#include <vector>

namespace {
struct Particle {
    std::string_view afterConsonant, afterVowel;
};
constexpr Particle particles[] = {{"은", "는"}, {"이", "가"}, {"을", "를"}, {"과", "와"}, {"아", "야"}};
// These lose their first syllable after a vowel.
constexpr Particle prolonged[] = {{"으로", "로"}, {"이여", "여"}, {"이라", "라"}, {"이랑", "랑"}, {"이나", "나"}};

struct Marker {
    std::string text;
    Particle particle;
};

const std::vector<Marker>& Markers()
{
    static const std::vector<Marker> markers = [] {
        std::vector<Marker> list;
        for (const Particle& particle : particles) {
            const std::string a(particle.afterConsonant), b(particle.afterVowel);
            // Accepts four spellings of each pair: 은(는), 는(은), (은)는 and (는)은.
            for (const auto& text : {a + "(" + b + ")", b + "(" + a + ")", "(" + a + ")" + b, "(" + b + ")" + a})
                list.push_back({text, particle});
        }
        for (const Particle& particle : prolonged) {
            const std::string_view first = FirstCharacters(particle.afterConsonant, 1);
            list.push_back({"(" + std::string(first) + ")" + std::string(particle.afterVowel), particle});
        }
        return list;
    }();
    return markers;
}

// Returns the index of a syllable's final consonant, or 0 if it ends with a vowel or isn't a Korean syllable.
int FinalConsonant(char32_t character)
{
    constexpr char32_t first = 0xAC00, last = 0xD7A3;
    // Syllables come in blocks of 28, which differ only in the final consonant. For 한, 0xD55C −
    // 0xAC00 is 10588, and 10588 % 28 is 4, the index of ㄴ.
    return character < first || character > last ? 0 : static_cast<int>((character - first) % 28);
}
}

std::string FitKoreanParticles(std::string_view text)
{
    constexpr int rieul = 8; // the consonant ㄹ, which counts as a vowel before 로
    std::string fitted;
    char32_t before = 0;
    for (std::size_t position = 0; position < text.size();) {
        const auto& markers = Markers();
        const auto marker = std::find_if(markers.begin(), markers.end(), [&](const Marker& entry) {
            return text.substr(position).starts_with(entry.text);
        });
        if (marker == markers.end()) {
            before = NextCharacter(text, position);
            AppendCharacter(fitted, before);
            continue;
        }
        const int final = FinalConsonant(before);
        const Particle& particle = marker->particle;
        // 서울 ends with ㄹ, so that (으)로 gives 서울로, but 을(를) gives 서울을. At the start of the text,
        // `before` is 0, which gives the form after a vowel.
        const bool isVowel = final == 0 || (final == rieul && particle.afterVowel == "로");
        fitted += isVowel ? particle.afterVowel : particle.afterConsonant;
        position += marker->text.size();
    }
    return fitted;
}
