#include "screens/items/festive/clowBoxView.h"
#include "ui/animations/animationGainItem.h"
#include "ui/nodes/refit.h"

#include <map>

#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/object/value.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(clowBoxView)

namespace {
engine::Action opening() { return engine::animate("et_clown_box_%02d.png", 1, 12, 0.1f); }
engine::Action jumping() { return engine::animate("et_clown_red_%02d.png", 1, 11, 0.1f); }
}  // namespace

clowBoxView::clowBoxView() : basePanel("clowBoxView") {
    isHidePrePanel = false;
    setBackGround(204);
    for (const char* box : {"et_clown_box_04", "et_clown_box_06"}) engine::prepareFrame(box);
    for (const char* clown : {"et_clown_red_01", "et_clown_red_03", "et_clown_red_07", "et_clown_red_09"}) engine::prepareFrame(clown);
    followScreen(stage_, [this] { stage_.setPosition({engine::screenSize().w / 2, engine::screenSize().h / 2}); });
    engine::onTouch(node(), [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Ended) btnClickCallBack();
        return true;
    });
}

void clowBoxView::open(const engine::Value& record) {
    std::vector<ItemStack> result;
    for (const engine::Value& each : record["result"].items())
        result.push_back({each.value("id", ItemId{0}), each.value("count", int64_t{1})});
    initData(std::move(result));
}

void clowBoxView::initData(std::vector<ItemStack> result) {
    tableResult_ = std::move(result);
    if (tableResult_.empty()) showClow();
    else showBox();
}

engine::Node& clowBoxView::addSprite(std::string_view frame, float zOrder) {
    engine::Node& sprite = stage_.add(engine::create<engine::Sprite>(frame), zOrder);
    sprite.setAnchor({0.5f, 0.5f});
    sprite.setPosition({-25, 0});
    return sprite;
}

void clowBoxView::showBox() {
    spriteBox_ = &addSprite("et_clown_box_01.png", 0);
    spriteBox_->run(engine::sequence({engine::delay(0.1f), engine::call([this] { spriteBox_->run(opening()); }), engine::delay(0.5f),
                                      engine::call([this] { showResult(); })}));
}

void clowBoxView::showClow() {
    constexpr float beat = 0.1f;
    spriteBox_ = &addSprite("et_clown_box_01.png", 0);
    spriteBox_->run(engine::sequence({engine::delay(beat), engine::call([this] { spriteBox_->run(opening()); }), engine::delay(beat),
                                      engine::call([this] { burst(); }), engine::delay(beat), engine::call([this] { jumpOut(); }),
                                      engine::delay(1), engine::call([this] { showResult(); })}));
}

void clowBoxView::burst() {
    constexpr std::string_view effect = "et_node";
    if (engine::Node* before = node().find(effect)) return VeskDResetEffectNode(*before);
    const engine::Vec2 box = spriteBox_->position();
    engine::Node& sparks = stage_.add(
        VeskDCreateEffectNode({{.plist = "et_xiaochouyan_01.plist", .pos = box + engine::Vec2{17, -85}, .scale = engine::Vec2(1.5f)},
                               {.plist = "et_xiaochouyan_02.plist", .pos = box + engine::Vec2{10, -87}, .scale = engine::Vec2(1.2f)},
                               {.plist = "et_xiaochouParticle_01.plist", .pos = box + engine::Vec2{14, -90}},
                               {.plist = "et_xiaochouParticle_02.plist", .pos = box + engine::Vec2{12, -92}},
                               {.plist = "et_xiaochouParticle_03.plist", .pos = box + engine::Vec2{11, -100}}}),
        99);
    sparks.name = effect;
}

void clowBoxView::jumpOut() {
    spriteClow_ = &addSprite("et_clown_red_01.png", 1);
    spriteClow_->run(jumping());
}

/// After the clown it stays until the player taps.
void clowBoxView::showResult() {
    isShow_ = true;
    if (tableResult_.size() == 1) {
        VeskDPopGainItem(tableResult_.front().id, tableResult_.front().count);
    } else if (!tableResult_.empty()) {
        std::map<ItemId, int64_t> sums;
        for (const auto& [id, count] : tableResult_) sums[id] += count;
        std::vector<ItemStack> gained;
        for (const auto& [id, count] : sums) gained.push_back({id, count});
        VeskDOpenGiftView(gained);
    } else if (spriteBox_ || spriteClow_) {
        showBubble();
    } else {
        VeskDShowMsgTip(i18n("common_text_2769"));
    }
    if (spriteBox_ && !spriteClow_) node().run(engine::sequence({engine::delay(2), engine::call([this] { closePanel(); })}));
}

void clowBoxView::showBubble() {
    constexpr engine::Vec2 place{0, 232};
    engine::Node& bubble = stage_.add(engine::create<engine::Sprite>("frame_guide_05.png"));
    bubble.setAnchor({0.5f, 0.5f});
    bubble.setPosition(place);
    bubble.setScale({0.7f, 0.6f});
    bubble.setOpacity(0);
    bubble.run(engine::fadeTo(0.5f, 255));

    engine::TextStyle style{.size = 22, .colour = {55, 30, 5}, .align = VeskDFLabelR()};
    engine::Node& words = stage_.add(VeskDCreateLabel({.text = i18n("common_text_2769"), .style = style, .dimensions = {300, 100}}), 1);
    words.setAnchor({0.5f, 0.5f});
    words.setPosition(place);
    words.setOpacity(0);
    words.run(engine::sequence({engine::delay(0.3f), engine::fadeTo(0.3f, 255)}));
}

void clowBoxView::btnClickCallBack() {
    VeskDPlaySound();
    for (engine::Ref<engine::Node>* sprite : {&spriteBox_, &spriteClow_})
        if (const auto gone = std::exchange(*sprite, nullptr)) gone->remove();
    node().stopActions();
    if (!isShow_) showResult();
    closePanel();
}
