#include "screens/city/ring/cityBuildTipBox.h"

#include "base/chance.h"
#include "base/constants/cityBuildConstDef.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildTipBox)

using namespace cityBuildConstDef::TipBoxType;

namespace {
constexpr engine::Size least{125, 75}, aroundText{32, 30}, aroundPicture{32, 20}, aroundWide{60, 60};
enum { tagHide = 1, tagPulse = 2 };
}  // namespace

cityBuildTipBox::cityBuildTipBox(engine::Body body) : baseView(std::move(body)) {
    frame_.onClick([this] { engine::Fn<>(settings_.handler)(); });
}

void cityBuildTipBox::open(const engine::Value& record) {
    initWithData(
        {.boxType = cityBuildConstDef::TipBoxType::TEXT_TYPE_1, .content = record.value("content", "أهلًا! Hello!"), .needCenter = true});
}

void cityBuildTipBox::initWithData(Settings settings) {
    settings_ = std::move(settings);
    node().stop(tagHide);
    node().stop(tagPulse);
    node().setOpacity(255);
    node().setVisible(true);
    VeskDManagerRemoveTimer(id(), timer_);

    const bool picture = settings_.boxType == IMG;
    picture_.setVisible(picture);
    text_.setVisible(!picture);
    engine::Size size;
    if (picture) {
        picture_.setFrame(settings_.content);
        const engine::Size room = settings_.imgSize.value_or(picture_.size());
        size = {room.w + aroundPicture.w, room.h + aroundPicture.h};
    } else {
        engine::TextStyle style = text_.style();
        style.align = settings_.needCenter ? engine::Align::Centre : engine::Align::Start;
        text_.setStyle(style);
        text_.setFit(engine::Fit::Natural, {});
        text_.setText(settings_.content);
        const bool wide = settings_.boxType == TEXT_TYPE_2;
        if (wide || text_.size().w > settings_.maxWidth) text_.setFit(engine::Fit::Wrap, {settings_.maxWidth, 0});
        if (wide) size = {settings_.maxWidth + aroundWide.w, text_.size().h + aroundWide.h};
        else size = {std::max(least.w, text_.size().w + aroundText.w), std::max(least.h, text_.size().h + aroundText.h)};
    }
    frame_.setSize(size);
    frame_.setPosition({0, size.h / 2});
    for (engine::Node* content : {static_cast<engine::Node*>(&picture_), static_cast<engine::Node*>(&text_)})
        content->setPosition({0, size.h / 2});
    if (settings_.boxType == TEXT_TYPE_1 && !settings_.needCenter) {  // from where reading starts
        constexpr float aside = 18, above = 13;
        text_.setPosition({VeskDFSign((size.w - text_.size().w) / 2 - aside), above + text_.size().h / 2});
    }
    arrow_.setPosition({12, 3});

    if (settings_.needFade) showFadeAct();
    if (settings_.autoDelete) hideLater();
    if (settings_.follow.get()) startTimer();
}

void cityBuildTipBox::showFadeAct() { node().run(engine::forever(engine::fadeOver(1.2f, 0.7f * 255, 255, 2.f / 3)), tagPulse); }

void cityBuildTipBox::hideLater() {
    const float seconds = settings_.delayTime.value_or(float(VeskDGetRandNum(1, 3, 6).front()));
    node().run(engine::sequence({engine::delay(seconds), engine::call([this] {
                                     node().setVisible(false);
                                     VeskDManagerRemoveTimer(id(), timer_);
                                 })}),
               tagHide);
}

void cityBuildTipBox::startTimer() {
    updateTime();
    timer_ = VeskDCreateTimerEx(
        id(), [this](float) { updateTime(); }, 0.02f);
}

void cityBuildTipBox::updateTime() {
    const engine::Node* guard = settings_.follow.get();
    if (guard && guard->name == "soldier_guard_2") node().setPosition(guard->position() + engine::Vec2(4, 37));  // over his head
}
