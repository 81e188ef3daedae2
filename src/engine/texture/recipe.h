#pragma once
#include "engine/object/types.h"

namespace engine {
/// Points plus a share of what it is measured against: "12", "50%", "50%-13".
struct Length {
    float points = 0, share = 0;
    float of(float whole) const { return points + share * whole; }
};

/// A fixed colour, or a tone of the frame's own.
struct Ink {
    enum Role { Fixed, Light, Bright, Mid, Dim, Deep } role = Fixed;
    Vec4 colour{1};
};
struct Run {
    Ink from, to;
};

/// One shape or symbol of a recipe. Edges are distances from those of the recipe's box, as in a style sheet.
struct Part {
    enum Kind { Box, Ellipse, Star, CutCorners, Diamond, Path, Symbol, Use, Model } kind = Box;
    std::optional<Length> left, right, top, bottom, width, height;
    std::vector<Length> radii;  // none: the recipe's, less by how far the part is further in
    Run fill, lineFill;
    float line = 0, lattice = 0, turn = 0, rim = 1, shadow = 1;
    int direction = 0;  // 0 down, 1 right, 2 outward
    bool glow = false, gold = false;
    int repeat = 1;
    Length soft, stepX, stepY;
    Length hop;        // how far a symbol jumps in every other picture of an animation
    std::string text;  // the path, the symbol, or the recipe or model that is used
    std::string tone;
};

struct Recipe {
    Size size{80, 80};  // when the frame states none
    Length radius;
    bool stretchX = false, stretchY = false;
    bool cut = false;    // nothing shows beyond the frame
    float coarse = 0;    // one pixel for so many points is enough
    bool zooms = false;  // its points grow and shrink with the frame's width
    Length end;          // how much stays stiff at either end of what stretches
    std::vector<Part> parts;
};
using Recipes = std::map<std::string, Recipe, std::less<>>;

struct Tones {
    Vec4 light{1}, mid{1}, deep{1};
    bool operator==(const Tones&) const = default;
};
using Palette = std::map<std::string, Tones, std::less<>>;

struct Model;
using Models = std::map<std::string, Model, std::less<>>;
/// Reads the recipes and models of one file; a fault is logged with file and place, and its part left out. A model is a recipe too.
void readRecipes(const std::string& file, const Palette& palette, Recipes& into, Models& models);
std::optional<Vec4> readColour(std::string_view hex);
}  // namespace engine
