#include "screens/worldMap/autoHunt/autokillSetItemSingle.h"

#include <cmath>

#include "base/text/format.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "state/descriptions/itemDesRead.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(autokillSetItemSingle)

int64_t autokillSetItemSingle::countAt(int percent, int64_t max, bool isReleased) {
    if (max <= 0) return 0;
    const int64_t whole = max * percent;
    return isReleased ? whole / 100 : (whole + 99) / 100;
}

autokillSetItemSingle::autokillSetItemSingle(engine::Body body) : baseView(std::move(body)) {
    bar_.setSteps(100);
    bar_.onChange([this](float) {
        if (max_ <= 0) bar_.setValue(0);
        showCount(countAt(percent(), max_, false));
    });
    engine::observeTouch(bar_, [this](engine::Touch&, engine::Phase phase) {
        if (phase != engine::Phase::Ended && phase != engine::Phase::Cancelled) return;
        VeskDCallOnNextFrame(node(), [this] {  // once the bar has followed the finger
            showCount(countAt(percent(), max_, true));
            changed_();
        });
    });
    for (const auto& [name, by] : {std::pair("Button_up", 1), std::pair("Button_down", -1)})
        child<engine::Button>(name).onClick([this, by] {
            VeskDPlaySound();
            step(by);
        });
    field_.setKind(engine::EditBox::Kind::Number);
    field_.onEvent([this](engine::EditBox::Event event) {
        const auto typed = std::clamp<int64_t>(std::atoll(field_.text().c_str()), 0, max_);
        if (event == engine::EditBox::Event::Changed && !field_.text().empty()) field_.setText(std::to_string(typed));
        if (event == engine::EditBox::Event::Ended) choose(typed);
    });
}

void autokillSetItemSingle::initData(const Item& item) {
    max_ = item.max;
    engine::part<engine::Image>(node(), "Image_item").setFrame(itemDesRead::getIcon(item.resid));
    engine::part<engine::Image>(node(), "Image_item_bg").setFrame(itemDesRead::getBg(item.resid));
    engine::part<engine::Text>(node(), "Text_name").setText(itemDesRead::getName(item.resid));
    engine::part<engine::Text>(node(), "Text_totalCount").setText(directionMarks::around("/" + formatnumberthousands(item.max)));
    bar_.setValue(max_ > 0 ? float(item.count) / float(max_) : 0);
    showCount(std::clamp<int64_t>(item.count, 0, max_));
}

int autokillSetItemSingle::percent() const { return int(std::lround(bar_.value() * 100)); }

void autokillSetItemSingle::choose(int64_t count) {
    bar_.setValue(max_ > 0 ? float(count) / float(max_) : 0);
    showCount(count);
    changed_();
}

void autokillSetItemSingle::step(int64_t by) {
    if (max_ > 0) choose(std::clamp<int64_t>(count_ + by, 0, max_));
}

void autokillSetItemSingle::showCount(int64_t count) {
    count_ = count;
    field_.setText(std::to_string(count));
}
