#include "ui/widgets/controls/commonTabBtn.h"

#include "base/lists.h"
#include "base/text/colours.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonRedPoint.h"

REGISTER_VIEW(commonTabBtn)
REGISTER_VIEW(commonTabBtnEX)

commonTabBtn::commonTabBtn(engine::Body body) : baseView(furnished(std::move(body), "commonTabBtn")) {
    setNewStyle(false);
    setContentSize(node().size());
}
commonTabBtnEX::commonTabBtnEX(engine::Body body) : commonTabBtn(furnished(std::move(body), "commonTabBtnEX")) {}

void commonTabBtn::initView(const Tabs& tabs) {
    row_.removeChildren();
    tabs_.clear();
    chosen_ = 0;
    for (const Tab& tab : tabs.tabsetArray) addTab(tab);
    arrange();
    Placed* first = tabs.defaultClick ? tagged(*tabs.defaultClick) : nullptr;
    if (!first && !tabs.unDefaultClick && !tabs_.empty()) first = &tabs_.front();
    if (!first) return showChosen();
    if (tabs.unDefaultClick) chosen_ = first->tab.tag, showChosen();
    else choose(*first);
}

void commonTabBtn::addTab(Tab tab) {
    if (!tab.tag) tab.tag = int(tabs_.size()) + 1;
    auto button = engine::create<engine::Button>();
    button->setPressZoom(false);
    button->setTitle(tab.title);
    button->onClick([this, tag = tab.tag] { tapped(tag); });
    auto& badge = button->add(engine::create<commonRedPoint>(), 1);
    row_.add(button);
    if (tab.locked) {
        auto lock = engine::create<engine::Image>();
        lock->name = "lock";
        lock->setFrame("icon_lock");
        lock->setSize({22, 22});
        button->add(lock);
    }
    tabs_.push_back({std::move(tab), button.get(), &badge});
}

void commonTabBtn::setNewStyle(bool on) {
    looks_ = {Look{on ? "row" : "tab_off", colours::quiet}, Look{on ? "tab_plate" : "tab_on", colours::cardHeading}};
    apart_ = on ? 6 : 0;
    well_.setVisible(!on);
    arrange();
    showChosen();
}

/// All as wide, in reading order.
void commonTabBtn::arrange() {
    constexpr float edge = 3, lockAt = 18;
    constexpr engine::Vec2 badgeAt{7, 3};  // inwards from the tab's corner
    const engine::Size size = node().size();
    const float width = (size.w - 2 * edge) / float(std::max<size_t>(1, tabs_.size()));
    for (size_t i = 0; i < tabs_.size(); ++i) {
        engine::Button& button = *tabs_[i].button;
        const float middle = edge + (float(i) + 0.5f) * width;
        button.setSize({width - apart_, size.h - 2 * edge});
        button.setPosition({VeskDFIsRA() ? size.w - middle : middle, size.h / 2});
        engine::TextStyle style = button.title().style();
        style.size = tabs_[i].tab.fontSize > 0 ? tabs_[i].tab.fontSize : 19;
        button.title().setStyle(style);
        tabs_[i].badge->node().setPosition({VeskDFPosX(badgeAt.x, width), size.h - 2 * edge - badgeAt.y});
        if (engine::Node* lock = button.find("lock", true)) {  // before the title, or in its place
            const float x = tabs_[i].tab.title.empty() ? width / 2 : width - lockAt;
            lock->setPosition({VeskDFPosX(x, width), size.h / 2 - edge});
        }
    }
}

void commonTabBtn::showChosen() {
    for (const Placed& each : tabs_) {
        const Look& look = looks_[each.tab.tag == chosen_];
        each.button->setFrames(look.frame, look.frame, look.frame);
        engine::TextStyle style = each.button->title().style();
        style.colour = look.colour;
        style.outline = 0;
        each.button->title().setStyle(style);
    }
}

void commonTabBtn::setContentSize(engine::Size size) {
    node().setSize(size);
    well_.setSize(size);
    arrange();
}

commonTabBtn::Placed* commonTabBtn::tagged(int tag) {
    return findIf(tabs_, [&](const Placed& each) { return each.tab.tag == tag; });
}

void commonTabBtn::choose(const Placed& placed) {
    const Tab tab = placed.tab;  // the handler may fill the row anew
    if (!tab.locked) chosen_ = tab.tag;
    showChosen();
    tab.handle(tab.tag, tab.title);
}

void commonTabBtn::tapped(int tag) {
    if (tag == chosen_) return tappedAgain_(tag);
    VeskDPlaySound();
    clickByTag(tag);
}
void commonTabBtn::clickByTag(int tag) {
    if (const Placed* tab = tagged(tag)) choose(*tab);
}
void commonTabBtn::clickByIndex(int index) {
    if (index >= 1 && index <= int(tabs_.size())) choose(tabs_[size_t(index) - 1]);
}

void commonTabBtn::setBigRedPointCount(int tag, int count) {
    if (const Placed* tab = tagged(tag)) tab->badge->updateRedPoint(count);
}
void commonTabBtn::setRedPointState(int index, bool on) {
    if (index >= 1 && index <= int(tabs_.size())) tabs_[size_t(index) - 1].badge->updateRedPoint(on ? -1 : 0);
}
