#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

namespace engine {
/// Premultiplied pixels, rows from the top down.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
};
struct SymbolLook {
    float rim = 1, shadow = 1;  // 0 leaves them out
    float light = 1;
    bool grey = false;
};
/// A symbol of the colour-emoji font with stronger colours, a dark rim and a soft shadow. Its longer side has `pixels`;
/// `margin` is what rim and shadow take around it on every side.
Bitmap drawSymbol(std::string_view symbol, float pixels, const SymbolLook& look, int& margin);
/// Gives back what is kept to draw the next ones faster.
void forgetSymbols();
}  // namespace engine
