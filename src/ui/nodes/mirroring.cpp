/*
 * Turns places, anchors and whole nodes laid out for reading from right to left into their mirror
 * image, and sets signs and marks around mixed text. While the language reads from right to left,
 * places and anchors pass unchanged; otherwise x is counted from the other edge of the parent.
 * Mirroring a node changes the node itself, so it belongs once after its place is set.
 */
#include "ui/nodes/mirroring.h"

#include "base/text/format.h"
#include "engine/widget/widgets.h"

static float parentWidth(const engine::Node& node) { return node.parent() ? node.parent()->size().w : 640; }

float VeskDFPosX(float x, float width) { return VeskDFIsRA() ? x : width - x; }
engine::Vec2 VeskDFPoint(engine::Vec2 point, float width) { return {VeskDFPosX(point.x, width), point.y}; }
float VeskDFPosX(float x, const engine::Node& node) { return VeskDFPosX(x, parentWidth(node)); }
engine::Vec2 VeskDFPoint(engine::Vec2 point, const engine::Node& node) { return VeskDFPoint(point, parentWidth(node)); }
engine::Vec2 VeskDFAP(engine::Vec2 anchor) { return VeskDFIsRA() ? anchor : engine::Vec2(1 - anchor.x, anchor.y); }

void VeskDFTarget(engine::Node& target, std::optional<float> width, bool flip) {
    if (VeskDFIsRA()) return;
    engine::Vec2 position = target.position();
    if (flip) {
        target.setScale({-1, target.scale().y});
        if (dynamic_cast<engine::Image*>(&target)) {  // a picture goes on covering the same place
            // A scale of -1 turns the picture over its anchor. At x 100 with anchor 0 and width 50
            // it would cover 50 to 100, so x becomes 150 first; mirrored in 640 that gives 490
            // with anchor 1, covering 490 to 540.
            if (target.anchor().x == 0) position.x += target.size().w;
            if (target.anchor().x == 1) position.x -= target.size().w;
        }
    }
    target.setPosition(VeskDFPoint(position, width.value_or(parentWidth(target))));
    target.setAnchor(VeskDFAP(target.anchor()));
}

std::string VeskDFValueSuit(std::string_view value, std::string_view sign) {
    const bool leads = VeskDFIsRA() && sign != "%";  // 50% is written so in every text of ours
    return leads ? std::string(sign).append(value) : std::string(value).append(sign);
}
std::string VeskDFValueSuit(double value, std::string_view sign) { return VeskDFValueSuit(numberText(value), sign); }

static constexpr std::string_view arabicLetterMark = "\u061c", leftToRightOverride = "\u202d", overrideEnds = "\u202c";

std::string directionMarks::before(std::string_view text) { return std::string(VeskDFIsRA() ? arabicLetterMark : "").append(text); }
std::string directionMarks::after(std::string_view text) { return std::string(text).append(VeskDFIsRA() ? arabicLetterMark : ""); }
std::string directionMarks::around(std::string_view text) {
    if (!VeskDFIsRA()) return std::string(text);
    // The closing mark comes last, or the override would run on into the text that follows.
    return std::string(leftToRightOverride).append(text).append(arabicLetterMark).append(overrideEnds);
}
