/*
 * Shows the chosen entry in a header and folds a list of all entries out beneath it. initData()
 * only stores the entries; initView() builds the rows from them and reports the choice, so it has
 * to follow every change of entries or sizes. A tapped row folds the list and goes through
 * initDefaultIndex() to the callback. Buttons, thumb and a finger on the list all end in
 * updateSlider(), which reads the position back from the list.
 */
#include "ui/widgets/controls/commonDropBox.h"

#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(commonDropBox)

static constexpr int above = 1;  // an open list covers what stands below the box

commonDropBox::commonDropBox(engine::Body body) : baseView(furnished(std::move(body), "commonDropBox")) {
    const auto clicks = [](engine::Button& button, engine::Fn<> run) {
        button.onClick([run = std::move(run)] {
            VeskDPlaySound();
            run();
        });
    };
    clicks(header_, [this] { runActionUp(); });
    clicks(direction_, [this] { open_ ? runActionUp() : runActionDown(); });
    clicks(up_, [this] { scrollBy(-1); });
    clicks(down_, [this] { scrollBy(1); });
    engine::onTouch(thumb_, [this](engine::Touch& touch, engine::Phase phase) { return dragThumb(touch, phase), true; });
    list_.setSingleCreate([this] {
        auto entry = engine::create<engine::Button>();
        entry->name = "Button_item";
        entry->setFrames("row", "row_own", "row");
        entry->setPressZoom(false);
        return entry;
    });
    list_.setScrollMoveFun([this] { updateSlider(); });
    // Matches open_ being false at the start: fold() does nothing when the state stays the same,
    // so it would not hide the panel.
    panel_.setScale({1, 0});
    panel_.setVisible(false);
    initConfig({});
}

void commonDropBox::initConfig(const Config& sizes) {
    sizes_ = sizes;
    // These names are bound by position to the members of Config. All are floats, so a changed
    // order there would mix up the sizes without an error.
    const auto& [width, singleWidth, height, barWidth, barHeight, shown] = sizes_;
    node().setSize({width, height});
    background_.setSize({width, height}), background_.setPosition({width / 2, height / 2});
    header_.setSize({singleWidth, height}), header_.setPosition({singleWidth / 2, height / 2});
    direction_.setSize({height, height}), direction_.setPosition({width - height / 2, height / 2});
    panel_.setSize({width, shown}), panel_.setPosition({width / 2, 0});
    list_.list().setSize({singleWidth, shown});
    slider_.setPosition({width - barWidth / 2, shown / 2});
    track_.setSize({barWidth, barHeight});
    // The thumb's way is 200 for any bar of 300 or longer; a shorter bar keeps a thumb of 100 and
    // a shorter way, such as 50 for a bar of 150.
    thumb_.setSize({barWidth, std::max(100.f, barHeight - 200)});
    for (engine::Button* end : {&up_, &down_}) {
        end->setSize({barWidth, barWidth});
        end->setPosition({0, (end == &up_ ? 1.f : -1.f) * (barHeight + barWidth) / 2});
    }
    updateSlider();
}

/// The list is no longer than its entries. One that shows them all needs no bar.
void commonDropBox::initView() {
    // With rows of 50 and room for 400, 5 entries make a list of 250 without a bar, and 12 need
    // 600 and get one. Without a bar the rows take the full width.
    const float needed = sizes_.singleHeight * float(entries_.size()), shown = std::min(needed, sizes_.showPanelHeight);
    const bool hasBar = hasSlider_ && needed > shown;
    const engine::Size single{hasBar ? sizes_.singleWidth : sizes_.width, sizes_.singleHeight};
    slider_.setVisible(hasBar);
    panel_.setSize({sizes_.width, shown});
    list_.list().setSize({single.w, shown});
    list_.updateScrollView(single, entries_, [this, single](engine::Node& cell, const Entry& entry) {
        auto& button = static_cast<engine::Button&>(cell);
        button.setSize(single);
        button.setTitle(entry.name);
        button.onClick([this, index = int(cell.tag) + 1] {
            VeskDPlaySound();
            runActionUp();
            initDefaultIndex(index);
        });
    });
    setPercent(0);
    setDefaultItem();
}

const commonDropBox::Entry* commonDropBox::getSelectedItem() const {
    return selected_ >= 1 && selected_ <= int(entries_.size()) ? &entries_[size_t(selected_) - 1] : nullptr;
}

void commonDropBox::initDefaultIndex(int index) {
    selected_ = index;
    setDefaultItem();
}

// With no entry at the chosen place, the header keeps its title and nothing is reported.
void commonDropBox::setDefaultItem() {
    const Entry* entry = getSelectedItem();
    if (!entry) return;
    header_.setTitle(entry->name);
    // The callback gets a copy, as it may call initData(), which replaces the entries that the
    // pointer leads into.
    chosen_(*this, selected_, Entry(*entry));
}

void commonDropBox::fold(bool open) {
    if (open == open_) return;
    open_ = open;
    node().setGlobalZ(open ? above : 0);
    direction_.setFrames(open ? "btn_drop_up" : "btn_drop_down");
    // Visible before the movement, or unfolding couldn't be seen. Stopping the running actions
    // lets a turn halfway start from the present scale, and the final call reads open_ as it is by
    // then.
    panel_.setVisible(true);
    panel_.stopActions();
    panel_.run(engine::sequence(
        {engine::scaleTo(0.2f, {1, open ? 1.f : 0.f}).ease(engine::Ease::ExpoOut), engine::call([this] { panel_.setVisible(open_); })}));
}

float commonDropBox::range() const { return list_.list().contentSize().h - list_.list().size().h; }

void commonDropBox::setPercent(float percent) {
    list_.list().scrollToPercent(std::clamp(percent, 0.f, 100.f));
    updateSlider();
}

void commonDropBox::scrollBy(int entries) {
    // One row as a share of the hidden length: 12 rows of 50 in a place of 400 hide 200, so a step
    // is 25 percent. The check also keeps out a division by zero when everything fits.
    if (range() > 0) setPercent(curPercent_ + float(entries) * 100 * sizes_.singleHeight / range());
}

void commonDropBox::dragThumb(engine::Touch& touch, engine::Phase phase) {
    if (phase == engine::Phase::Began) touch.capture(thumb_);
    if (phase != engine::Phase::Moved || barWay() <= 0) return;
    // Adds the finger's movement instead of jumping to its place. y grows upwards, so previous
    // minus present is positive on the way down: 20 down on a way of 200 adds 10 percent.
    setPercent(curPercent_ + 100 * (slider_.toLocal(touch.previous).y - slider_.toLocal(touch.point).y) / barWay());
}

/// The thumb stands where the list does.
void commonDropBox::updateSlider() {
    // Bounded because a list can be pulled past its ends; the thumb must stay on the track. On a
    // way of 200, 0 percent is at y = 100 and 100 percent at -100.
    curPercent_ = std::clamp(list_.getScrolledPercentVertical(), 0.f, 100.f);
    thumb_.setPosition({0, (0.5f - curPercent_ / 100) * barWay()});
}
