/*
 * Computes an MD5 hash. GetMd5 pads a copy of the text to whole blocks of 64 bytes and feeds them
 * in order to Stir, which updates four 32-bit words of state. The state after the last block is
 * the hash, and nothing is kept between calls.
 */
#include "services/pavo_sdk.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <utility>

// Mixes a block of 64 bytes into the state, as RFC 1321 defines it.
static void Stir(std::array<std::uint32_t, 4>& state, const char* block)
{
    static constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    auto [a, b, c, d] = state;
    for (int step = 0; step < 64; ++step) {
        const int round = step / 16;
        const std::uint32_t mixed[] = {(b & c) | (~b & d), (b & d) | (c & ~d), b ^ c ^ d, c ^ (b | ~d)};
        const int places[] = {step, 5 * step + 1, 3 * step + 5, 7 * step};
        std::uint32_t word = 0;
        // Reads the word with its lowest byte first, whatever the byte order of the computer. The
        // cast keeps bytes from 0x80 on from being extended with their sign.
        for (int byte = 3; byte >= 0; --byte)
            word = word << 8 | static_cast<unsigned char>(block[places[round] % 16 * 4 + byte]);
        const auto sine = static_cast<std::uint32_t>(std::floor(std::abs(std::sin(step + 1.0)) * 0x1p32));
        const std::uint32_t turned = b + std::rotl(a + mixed[round] + word + sine, turns[round][step % 4]);
        a = std::exchange(d, std::exchange(c, std::exchange(b, turned)));
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

std::string PavoSDK::GetMd5(std::string_view source)
{
    // Pads the text to whole blocks: a 1 bit, zeros, and the length in bits.
    std::string text(source);
    text += '\x80';
    // Leaves 8 bytes of the last block for the length. A text of 55 bytes has 56 with the mark and
    // fits one block; one of 56 bytes is resized to 120 and takes two.
    text.resize((text.size() + 8 + 63) / 64 * 64 - 8);
    for (int byte = 0; byte < 8; ++byte) text += static_cast<char>(std::uint64_t{source.size()} * 8 >> byte * 8);
    std::array<std::uint32_t, 4> state{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    for (std::size_t at = 0; at < text.size(); at += 64) Stir(state, text.data() + at);
    std::string digits;
    // Writes the lowest byte of each word first, but the high digit of each byte before the low
    // one: 0x67452301 becomes "01234567".
    for (const std::uint32_t word : state)
        for (const int bits : {4, 0, 12, 8, 20, 16, 28, 24}) digits += "0123456789abcdef"[word >> bits & 0xf];
    return digits;
}
