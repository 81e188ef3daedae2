#include "screens/items/festive/halloweenView.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/items/festive/halloweenActionView.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/festive/propCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/phone/device.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(halloweenView)

halloweenView::halloweenView() : touchBaseView("halloweenView") {
    num_.setVisible(false);
    copy_.onClick([this] { copy(); });
    good_.onClick([this] { vote(true); });
    bad_.onClick([this] { vote(false); });

    for (const char* pumpkin : {"Sprite_pumpkinL", "Sprite_pumpkinR"})
        VeskDFadeINOUT(engine::part(engine::part(node(), pumpkin), "et_nangua_light"),
                       {.fadeOut = 2, .fadeIn = 2, .delay = 0, .beginOpacity = 1, .endOpacity = 0.5f});
    constexpr float way = 32, seconds = 1.5f;
    child("Sprite_silk")
        .run(engine::forever(
            engine::sequence({engine::scaleTo(seconds, engine::Vec2{1, 4.5f}), engine::scaleTo(seconds, engine::Vec2{1, 3.5f})})));
    child("Sprite_spider").run(engine::forever(engine::sequence({engine::moveBy(seconds, {0, -way}), engine::moveBy(seconds, {0, way})})));
}

void halloweenView::open(const engine::Value& record) {
    initData({record.value("jokeID", int64_t{1}), record.value("likeNum", int64_t{120}), record.value("unlikeNum", int64_t{7})});
}

void halloweenView::initData(const Joke& jokeData) {
    joke_ = jokeData;
    des_.setText(itemDesRead::getJokeDes(joke_.jokeID));
    showCounts(joke_);
}

void halloweenView::showCounts(const Joke& joke) {
    engine::part<engine::Text>(node(), "Text_bad").setText(i18n("common_text_2227", {{"count", joke.unlikeNum}}));
    engine::part<engine::Text>(node(), "Text_good").setText(i18n("common_text_2228", {{"count", joke.likeNum}}));
}

void halloweenView::onEnterPanel() {
    const auto butterflies = engine::create<halloweenActionView>();
    butterflies->initData(true);
    butterflies->show();
}

void halloweenView::copy() {
    constexpr ItemId jokeItem = 802601;
    VeskDPlaySound();
    VeskDCopyText(des_.text());
    VeskDShowMsgTip(i18n("common_text_1062"), itemDesRead::getIcon(jokeItem), &copy_);
}

void halloweenView::vote(bool isGood) {
    VeskDPlaySound();
    letVote(false);
    const auto request = [isGood, id = joke_.jokeID] {
        if (isGood) VeskDGetCtrl<propCtrl>().likeJoke(id);
        else VeskDGetCtrl<propCtrl>().unlikeJoke(id);
    };
    vote_.ask(request, [this, isGood](bool accepted) { accepted ? counted(isGood) : letVote(true); });
}

void halloweenView::letVote(bool may) {
    for (engine::Button* button : {&good_, &bad_}) setUsable(*button, may);
}

void halloweenView::counted(bool isGood) {
    ++(isGood ? joke_.likeNum : joke_.unlikeNum);
    showCounts(joke_);
    num_.setColour(isGood ? COLOR3::GREEN : COLOR3::RED);
    num_.setPosition((isGood ? good_ : bad_).position() + engine::Vec2{0, 45});
    num_.setVisible(true);
    num_.run(engine::sequence({engine::moveBy(0.8f, {0, 15}), engine::fadeTo(0.5f, 0)}));
}
