#include "ui/guide/quietPlace.h"

#include "engine/scene/overlaps.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"
#include "ui/nodes/geometry.h"
#include "ui/panels/panelManager.h"

using engine::Node;
using engine::Rect;

const Node& lookedAt() {
    const basePanel* top = VeskDCurrentTopPanelFromManager();
    return top ? top->node() : engine::scene();
}

void InSight::collect(const Node& node, float clarity) {
    if (!node.visible() || engine::overlaps(node)) return;
    if (by_ == Speech) clarity *= node.opacity() / 255;  // a hand comes while much is still fading in
    const float ofWords = 20 * clarity, ofButton = by_ == Hand ? ofWords : 3 * clarity, ofPicture = clarity;
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    const bool isButton = dynamic_cast<const engine::Button*>(&node), isPicture = dynamic_cast<const engine::Image*>(&node);
    const Rect whole{0, 0, node.size().w, node.size().h};
    if (text && !text->text().empty()) parts_.push_back({boxOnScreen(node, text->letters()), ofWords});
    else if ((isButton || isPicture) && whole.w < widest) parts_.push_back({boxOnScreen(node, whole), isButton ? ofButton : ofPicture});
    for (const auto& child : node.children()) collect(*child, clarity);
}

float InSight::hiddenBy(const Rect& area) const {
    float hidden = 0;
    for (const Part& part : parts_) hidden += part.worth * areaOf(commonPart(part.area, area));
    return hidden;
}

float quietHeight(const Rect& target, float figureX) {
    constexpr float card = 116, figure = 210, figureWidth = 120, step = 10, never = 1e9f;
    const InSight inSight(InSight::Speech);
    float best = 0, least = never;
    for (float y = 0; y + figure <= engine::screenSize().h; y += step) {
        float hidden = 0;
        for (const Rect& part : {Rect{0, y, engine::screenSize().w, card}, Rect{figureX, y, figureWidth, figure}})
            hidden += areaOf(commonPart(part, target)) > 0 ? never : inSight.hiddenBy(part);
        if (hidden < least) least = hidden, best = y;
    }
    return best;
}
