#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/text.h"
#include "engine/widget/widgets.h"

// Labels and bars that move, and small marks drawn in code.

struct LabelOptions {
    std::string text;
    engine::TextStyle style;
    std::optional<engine::Vec2> position;
    engine::Size dimensions;  // of the box that it wraps in; without a width it doesn't
};
engine::Ref<engine::Text> VeskDCreateLabel(const LabelOptions& options);  // a plain text
/// A button's price in its usual colour, or dark red with a light rim, which stands out from the amber.
void showPayable(engine::Text& label, bool payable, engine::Colour usual);
/// Puts an empty text in the place of a picture, which hides. Whoever asks fills it.
engine::Text& VeskDChangeDanToText(engine::Sprite& picture);
/// How wide its text is when nothing limits it.
float VeskDGetTextLen(const engine::Text& label);
inline float VeskDGetTextLenEx(const engine::Text& label) { return VeskDGetTextLen(label); }  // as VeskDGetTextLen()

std::vector<std::string> VeskDConvertStringToArray(std::string_view text);  // what a reader takes for letters, marks included
/// The text, or as much of it as fits, followed by "...": up to 10 points wider than asked.
std::string VeskDConvertOmissionText(float width, std::string_view text, const engine::TextStyle& style);

/// Types the text into the label, a character every so many frames. `done` comes once, unless something else is typed there meanwhile.
void VeskDTalkModelShowText(engine::Text& label, std::string_view text, int framesPerCharacter = 1, engine::Fn<> done = {});
struct WaveOptions {
    engine::Colour color{0, 255, 0};
    engine::Vec2 pos{0};
    float zOrder = 1, fontSize = 24, duration = 1, moveH = 80;
};
/// Rises and vanishes.
engine::Ref<engine::Text> VeskDCreateWaveLabel(std::string_view text, engine::Node& parent, const WaveOptions& options = {});
/// Moves a bar to a percentage; the first time it is set there at once. `step` gets each percentage shown.
void VeskDLoadingBarAction(engine::ProgressBar& bar, std::optional<float> percent = {}, engine::Fn<float> step = {}, int frames = 30);

/// A number that counts from one value to another.
class commonScoreLabel : public engine::Behaviour {
public:
    explicit commonScoreLabel(engine::Text& label) : Behaviour(label), label_(label) {}
    void setIsFormatThousands(bool isFormat) { isFormat_ = isFormat; }
    /// Shows the number in place of the label's plain one.
    void setUpdateHandler(engine::Fn<int64_t> handler) { handler_ = std::move(handler); }
    void runScoreAnimation(int64_t from, int64_t to, float seconds);

private:
    void show(int64_t number);
    engine::Text& label_;
    engine::Fn<int64_t> handler_;
    bool isFormat_ = false;
};
commonScoreLabel& VeskDCreateScoreLabel(engine::Text& label, bool isThousandFormat = false);  // makes a text count
/// The same for the percentage of a bar.
class commonScoreBar : public engine::Behaviour {
public:
    explicit commonScoreBar(engine::ProgressBar& bar) : Behaviour(bar), bar_(bar) {}
    void runScoreAnimation(float from, float to, float seconds);

private:
    engine::ProgressBar& bar_;
};
commonScoreBar& VeskDCreateScoreBar(engine::ProgressBar& bar);  // makes a bar run

/// The plate with a VIP level, or the level on one that exists.
engine::Ref<engine::Image> VeskDSetVipImage(int level, engine::Ref<engine::Image> badge = {});
struct GuideOptions {
    float scale = 1;
    std::optional<engine::Vec2> pos;  // default: the middle of the screen
    bool isFlipX = false;
    engine::Size contentSize{300, 300};
    engine::Vec2 npcPos{140, -25};
};
/// The guide, cut off at the edges of `contentSize`.
engine::Ref<engine::Node> VeskDCreateGuideNPC(const GuideOptions& options = {});
/// There she looks over the edge of a dialog, until another opens above it.
void standAdviserBehind(engine::Node& edge);
/// For developers: a button in the corner. Null in other builds, unless forced.
engine::Ref<engine::Button> VeskDTestButton(engine::Node& parent, engine::Fn<> fn, bool forceShow = false);
