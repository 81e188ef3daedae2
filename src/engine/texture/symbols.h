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
    bool gold = false;  // worked in gold, as on banners and shields
};
void loadSymbols();  // on the loop's own thread
/// A symbol of the colour-emoji font with stronger colours, a dark rim and a soft shadow, in the middle of what they take around it. Its
/// longer side has `pixels`. Any thread may ask after loadSymbols().
Bitmap drawSymbol(std::string_view symbol, float pixels, const SymbolLook& look);
/// The same rim and shadow around any picture, in whose middle it stays.
Bitmap inked(const Bitmap& inner, float pixels, const SymbolLook& look);
}  // namespace engine
