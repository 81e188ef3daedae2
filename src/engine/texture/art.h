#pragma once
#include "engine/texture/recipe.h"
#include "engine/texture/texture.h"

namespace engine {
/// How one frame is drawn: a recipe of res/art/ with a colour and a symbol of its own.
struct Drawing {
    const Recipe* recipe = nullptr;
    Tones tones;
    std::string symbol;
    Size size;
    std::string name;
    int number = 0;        // at the end of the name: one picture of an animation
    float light = 1;       // less while it is pressed
    bool grey = false;     // switched off
    bool named = false;    // by a rule, not only by its words
    bool isBlank = false;  // nothing says what it shows
    float coarse = 0;      // one pixel for so many points is enough: light has no sharp edges
};
/// Names come with "#", folders and endings: what is left of them.
std::string_view stemOf(std::string_view name);
/// Always finds one: what no rule names is made from the words of its name, the same at every asking.
const Drawing& findDrawing(std::string_view stem);
/// The size at which it is painted to be shown at `shown`: along what stretches only as much as needed.
Size paintedSize(const Drawing& drawing, Size shown, float density);
/// Whether it would be painted without delay. What takes long is painted on another thread from now on.
bool readyToPaint(const Drawing& drawing, Size painted, float density);
/// Models that were made ready, but never shown.
void dropPreparedModels(uint64_t unaskedSince);
/// As it looks at its own size; it stays where it is, and painted for as long as it is asked for now and then.
Picture findPicture(const Drawing& drawing, float density);
/// `place` gives room for a picture of so many pixels.
Picture paintDrawing(const Drawing& drawing, Size painted, float density, const std::function<struct Cell(int width, int height)>& place);

const Recipe* findRecipe(std::string_view name);
const Model* findModel(std::string_view name);
const Tones* findTones(std::string_view name);
std::vector<std::string> namedFrames();
}  // namespace engine
