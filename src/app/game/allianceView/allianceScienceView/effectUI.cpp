/*
 * Builds effects from particle files, a sprite and a text. The two functions that take a view add
 * an effect which removes itself when its sequence ends, while getItemEffect() returns two
 * unattached nodes for the caller to place.
 */
#include "app/game/allianceView/allianceScienceView/effectUI.h"

#include "app/common/nodes/effects.h"
#include "app/common/text/colours.h"
#include "engine/action/action.h"
#include "engine/layout/styles.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
constexpr float above = 100;  // all else in the view
Vec2 middleOf(const Node& view) { return {view.size().w / 2, view.size().h / 2}; }
}  // namespace

std::pair<Ref<Node>, Ref<Node>> effectUI::getItemEffect() {
    constexpr float beyondTheTile = 1.9f, bright = 255, dim = 130, half = 0.9f;
    const auto light = create<Sprite>();
    light->setFrame("glow");
    light->setBlend(Blend::Additive);
    light->setScale(beyondTheTile);
    // One cycle lasts 1.8 seconds, down to opacity 130 and back to 255, and repeats as long as the
    // sprite runs.
    light->run(forever(sequence({fadeTo(half, dim), fadeTo(half, bright)})));
    const auto behind = create<Node>();
    behind->add(light);
    return {behind, VeskDCreateEffectNode({{.plist = "et_alliance_shiningStar_01.plist"}})};
}

void effectUI::addAllianceScienceContributeEffect(Node& view) {
    const auto sparks = VeskDCreateEffectNode({{.plist = "et_fanbei_display_04.plist", .scale = Vec2(3)},
                                               {.plist = "et_fanbei_display_01.plist", .scale = Vec2(3)},
                                               {.plist = "et_fanbei_display_02.plist", .scale = Vec2(2)}});
    sparks->setPosition(middleOf(view));
    sparks->run(sequence({delay(1.5f), removeSelf()}));
    view.add(sparks, above);
}

void effectUI::addAllianceScienceRunDoubleAnimation(Node& view, int times) {
    TextStyle style = textStyle("heading");
    style.size = 64;
    auto number = create<Text>();
    number->setStyle(style);
    number->setText("x" + std::to_string(times));
    number->setPosition(middleOf(view));
    number->setScale(0.2f);
    // The number grows past its full size to 1.3, settles at 1, rests and fades. That takes 0.25 +
    // 0.1 + 0.8 + 0.4 = 1.55 seconds and lifts it by 40 + 60 = 100.
    number->run(sequence({together({scaleTo(0.25f, 1.3f), moveBy(0.25f, {0, 40})}), scaleTo(0.1f, 1), delay(0.8f),
                          together({moveBy(0.4f, {0, 60}), fadeTo(0.4f, 0)}), removeSelf()}));
    // One step higher than the sparks, so they don't cover the number when both run.
    view.add(number, above + 1);
}
