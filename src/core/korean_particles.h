// Korean particles have one form after consonants and another after vowels. Translated texts contain both, one of them
// in brackets, such as 을(를) or (으)로. FitKoreanParticles replaces each pair by the form that fits the preceding
// syllable.
#pragma once

#include <string>
#include <string_view>

std::string FitKoreanParticles(std::string_view text);
