// Korean particles have two forms, after a consonant and after a vowel. Texts write both, one of them
// in brackets, such as 을(를) or (으)로; this leaves the one that fits the syllable before.
#pragma once

#include <string>
#include <string_view>

std::string FitKoreanParticles(std::string_view text);
