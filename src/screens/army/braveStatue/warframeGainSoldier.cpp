/*
 * Celebrates newly gained soldiers with three film clips and a figure or portrait that springs up
 * in the middle. initData fills the content but leaves it transparent, and comeIn makes it visible
 * once the first clip is ready. open() shows the first entry of a list and leaves the rest to a
 * further panel when this one closes.
 */
#include "screens/army/braveStatue/warframeGainSoldier.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "screens/army/camp/eliteSoldiersDef.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"

REGISTER_VIEW(warframeGainSoldier)

using engine::Value;

warframeGainSoldier::warframeGainSoldier() : touchBaseView("warframeGainSoldier") {
    enableTouchCloseSelf = isNews = true;
    first_ = &addClip("sp_jstc_001.usm", "Node_usm1", {0.5f, 0.5f});
    engine::Movie& light = addClip("sp_jstc_002.usm", "Node_usm2", {0.5f, 0});
    // The clip hangs from half the screen height below its node, so its place is set again
    // whenever the screen changes.
    followScreen(light, [&light] { light.setPosition({0, -engine::screenSize().h / 2}); });
    light.play();
    addClip(VeskDFIsRA() ? "sp_jstc_003.usm" : "sp_jstc_004.usm", "Node_usm3", {0.5f, 0}).play();
    first_->onReady([this] {
        first_->play();
        comeIn();
    });
}

engine::Movie& warframeGainSoldier::addClip(std::string_view film, std::string_view place, engine::Vec2 anchor) {
    const auto clip = engine::Movie::load(film, true);
    clip->setAnchor(anchor);
    child(place).add(clip);
    return *clip;
}

void warframeGainSoldier::initData(int64_t num, ItemId newArmyId) {
    child<engine::Text>("Text_Num").setText(i18n("Soldiers_armor_text_52", {{"num1", num}, {"name1", armyDesRead::getName(newArmyId)}}));
    // Clears the figure of an earlier call, or two would stand in one place.
    spine_.removeChildren();
    const auto spine = eliteSoldiersDef::getSpineOf(newArmyId);
    spine_.setVisible(spine.figure != nullptr);
    portrait_.setVisible(!spine.figure);
    portrait_.setFrame(armyDesRead::getPortrait(newArmyId));
    centre_.setOpacity(0);
    // Without a figure the portrait is already in place, and the lines below would use a null
    // pointer.
    if (!spine.figure) return;
    spine.figure->setPosition({0, -150});
    spine.figure->play("animation", true);
    spine_.add(spine.figure);
}

void warframeGainSoldier::open(const Value& record) {
    auto gained = record["gained"].items();
    if (gained.empty()) return initData(20, 413);
    initData(gained.front().value("num", int64_t{1}), gained.front().value("id", ItemId{413}));
    gained.erase(gained.begin());
    // Each panel takes one entry off the front: three entries give three panels in turn, and the
    // last sets no callback, which ends the chain.
    if (!gained.empty()) setCloseCallBack([rest = Value::list(gained)](int) { VeskDOpenPanel("warframeGainSoldier", {{"gained", rest}}); });
}

void warframeGainSoldier::comeIn() {
    constexpr float seconds = 0.3f;
    centre_.setScale(0);
    centre_.run(engine::together({engine::scaleTo(seconds, 1).ease(engine::Ease::BackOut), engine::fadeTo(seconds, 255)}));
}
