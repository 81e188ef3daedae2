#include "screens/alliance/science/effectUI.h"

#include "base/text/format.h"
#include "engine/action/action.h"
#include "engine/layout/styles.h"
#include "engine/scene/overlaps.h"
#include "engine/text/text.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/effects.h"

namespace {
constexpr float above = 100;  // all else in the view
engine::Vec2 middleOf(const engine::Node& view) { return {view.size().w / 2, view.size().h / 2}; }
}  // namespace

std::pair<engine::Ref<engine::Node>, engine::Ref<engine::Node>> effectUI::getItemEffect() {
    constexpr float beyondTheTile = 1.9f, bright = 255, dim = 130, half = 0.9f;
    const auto light = engine::create<engine::Sprite>();
    light->setFrame("glow");
    light->setBlend(engine::Blend::Additive);
    light->setScale(beyondTheTile);
    light->run(engine::forever(engine::sequence({engine::fadeTo(half, dim), engine::fadeTo(half, bright)})));
    const auto behind = engine::create<engine::Node>();
    behind->add(light);
    return {behind, VeskDCreateEffectNode({{.plist = "et_alliance_shiningStar_01.plist"}})};
}

void effectUI::addAllianceScienceContributeEffect(engine::Node& view) {
    const auto sparks = VeskDCreateEffectNode({{.plist = "et_fanbei_display_04.plist", .scale = engine::Vec2(3)},
                                               {.plist = "et_fanbei_display_01.plist", .scale = engine::Vec2(3)},
                                               {.plist = "et_fanbei_display_02.plist", .scale = engine::Vec2(2)}});
    sparks->setPosition(middleOf(view));
    sparks->run(engine::sequence({engine::delay(1.5f), engine::removeSelf()}));
    view.add(sparks, above);
}

void effectUI::addAllianceScienceRunDoubleAnimation(engine::Node& view, int times) {
    engine::TextStyle style = engine::textStyle("heading");
    style.size = 64;
    auto number = engine::create<engine::Text>();
    number->setStyle(style);
    number->setText(timesText(times));
    number->setPosition(middleOf(view));
    number->setScale(0.2f);
    engine::setOverlaps(*number);
    number->run(engine::sequence({engine::together({engine::scaleTo(0.25f, 1.3f), engine::moveBy(0.25f, {0, 40})}),
                                  engine::scaleTo(0.1f, 1), engine::delay(0.8f),
                                  engine::together({engine::moveBy(0.4f, {0, 60}), engine::fadeTo(0.4f, 0)}), engine::removeSelf()}));
    view.add(number, above + 1);
}
