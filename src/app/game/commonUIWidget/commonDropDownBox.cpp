/*
 * Shows the chosen entry in a closed box and opens a scrolling list to change it. The choice is
 * held twice: tag_ marks the row and survives new entries, index_ is the place whose title the box
 * shows. refreshData() looks up index_ by tag_, sizes the list and fills it. A click on a row
 * closes the box, stores the tag, refreshes and then tells the listener.
 */
#include "app/game/commonUIWidget/commonDropDownBox.h"

#include "app/common/format.h"
#include "app/common/sound.h"
#include "app/game/commonUIWidget/commonAutoScrollList.h"
#include "app/game/viewClass.h"
#include "engine/scene/part.h"

REGISTER_VIEW(commonDropDownBox)

static constexpr float border = 10;
static constexpr int above = 1;  // the open list covers what stands beside the box

commonDropDownBox::commonDropDownBox(engine::Body body) : baseView(furnished(std::move(body), "commonDropDownBox")) {
    single_.setVisible(false);
    // Rows are copies of a hidden pattern, so each one has to be made visible.
    list_.setSingleCreate([this] {
        auto row = single_.clone();
        row->setVisible(true);
        return row;
    });
    button_.onClick([this] {
        VeskDPlaySound();
        open_ ? closeBox() : openBox();
    });
    // While open, this area takes touches beside the list; the box closes when the finger lifts,
    // not when it lands.
    engine::onTouch(outside_, [this](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Ended) closeBox();
        return true;
    });
    closeBox();
}

void commonDropDownBox::initData(Data data) {
    data_ = std::move(data);
    refreshData(std::move(data_.childData));
    closeBox();
}

void commonDropDownBox::refreshData(std::vector<Entry> entries) {
    // Entries with the tags 0, 7, 0 get 1, 7, 3.
    for (size_t i = 0; i < entries.size(); ++i)
        if (!entries[i].tag) entries[i].tag = int(i) + 1;
    data_.childData = std::move(entries);
    const auto chosen = std::ranges::find(data_.childData, tag_, &Entry::tag);
    // If no entry has the tag, tag_ stays as it is and no row is marked. An index_ past the end
    // leaves the title empty.
    if (chosen != data_.childData.end()) index_ = int(chosen - data_.childData.begin()) + 1;
    // Must come before showChosen(), which takes the width of the rows from the list.
    placeList();
    showChosen();
}

void commonDropDownBox::showChosen() {
    const bool has = index_ >= 1 && index_ <= int(data_.childData.size());
    title_.setText(has ? data_.childData[size_t(index_) - 1].title : "");
    list_.updateScrollView({list_.list().size().w, data_.singleHeight}, data_.childData, [this](engine::Node& row, const Entry& entry) { fill(row, entry); });
}

void commonDropDownBox::fill(engine::Node& row, const Entry& entry) {
    const engine::Size size{list_.list().size().w, data_.singleHeight};
    const bool isChosen = entry.tag == tag_;
    row.setSize(size);
    auto& button = engine::part<engine::Button>(row, "Button_select");
    button.setSize(size);
    button.setPosition({size.w / 2, size.h / 2});
    button.setTitle(entry.title);
    button.title().setColour(engine::Colour::hex(isChosen ? 0xffd98a : 0xfff3d6));
    button.onClick([this, tag = entry.tag] {
        VeskDPlaySound();
        closeBox();
        // Set before the refresh, which finds index_ and the marked row by it. The listener comes
        // last, so getSelectTag() already gives it the new tag. Choosing the same entry again also
        // calls it.
        tag_ = tag;
        refreshData(data_.childData);
        chosen_(tag);
    });
    auto& mark = engine::part(row, "Image_select");
    mark.setVisible(isChosen);
    mark.setPosition({mark.position().x, size.h / 2});
    auto& badge = engine::part(row, "img_number");
    badge.setVisible(entry.newNum > 0);
    badge.setPosition({badge.position().x, size.h / 2});
    engine::part<engine::Text>(badge, "label_number").setText(VeskDConvertNum(entry.newNum));
}

// The arrow keeps its picture until the box is next opened or closed.
void commonDropDownBox::setDir(int dir) {
    dir_ = dir;
    placeList();
}

void commonDropDownBox::setCustomParam(const CustomParam& customParam) {
    customParam_ = customParam;
    placeList();
}

void commonDropDownBox::setOffset(engine::Size offset) {
    offset_ = offset;
    placeList();
}

void commonDropDownBox::setDefaultIndex(int index) {
    // The tag and the marked row stay; a later refreshData() that finds tag_ sets index_ back to
    // that entry.
    index_ = index;
    showChosen();
}

/// As high as its entries need, within the limit.
void commonDropDownBox::placeList() {
    const auto [width, height] = node().size();
    const float margin = customParam_ ? border - offset_.h : 2 * border;
    // At least one row, even if the limit leaves less. For a box 50 high with the default limits
    // the room is 200 - 50 - 20 = 130, so two rows of 40 take 80 and six are cut to 130 and
    // scroll.
    const float room = std::max(data_.singleHeight, data_.maxHeight - height - margin);
    const float shown = std::min(room, data_.singleHeight * float(std::max<size_t>(1, data_.childData.size())));
    frame_.setSize({width, height}), frame_.setPosition({width / 2, height / 2});
    if (customParam_) return placeCustom({width + offset_.w, shown});
    // Lower edge of the list's frame. With 80 shown, opening downwards gives -100, so the frame
    // ends at the lower edge of the box; upwards it begins at the upper edge.
    const float low = dir_ == 1 ? -shown - 2 * border : height;
    listFrame_.setSize({width, shown + 2 * border});
    listFrame_.setPosition({width / 2, low + border + shown / 2});
    list_.list().setSize({width - 2 * border, shown});
    list_.list().setPosition({border, low + border});
}

/// The frame reaches behind the closed box.
void commonDropDownBox::placeCustom(engine::Size view) {
    const auto [width, height] = node().size();
    const auto& [left, top, right, bottom] = customParam_->borderPadding;
    const engine::Size frame{view.w + left + right, view.h + top + bottom};
    const bool isBelow = dir_ == 1;
    listFrame_.setSize(frame);
    // Without offsets and opening downwards, the frame hangs from the top of the box and the list
    // from its bottom. A box 50 high, a list of 80 and paddings of 50 and 10 give a frame from 50
    // to -90 around a list from 0 to -80.
    listFrame_.setPosition({width / 2, customParam_->borderOffsetY + (isBelow ? height - frame.h / 2 : frame.h / 2)});
    list_.list().setSize(view);
    list_.list().setPosition({(width - view.w) / 2, customParam_->scrollOffsetY + (isBelow ? -view.h : height)});
}

void commonDropDownBox::openBox() {
    open_ = true;
    node().setGlobalZ(above);
    const engine::Size screen = engine::screenSize();
    outside_.setSize(screen);
    // Worked out at each opening, since the box may have moved; the corner of the screen is turned
    // into the box's own coordinates.
    outside_.setPosition(node().toLocal({0, 0}));
    for (engine::Node* part : std::initializer_list<engine::Node*>{&outside_, &listFrame_, &list_.node()}) part->setVisible(true);
    arrow_.setFrame(dir_ == 1 ? "arrow_up" : "arrow_down");
    // The list counts from 0 here, index_ from 1.
    list_.jumpIndexToCenter(index_ - 1);
}

void commonDropDownBox::closeBox() {
    open_ = false;
    node().setGlobalZ(0);
    for (engine::Node* part : std::initializer_list<engine::Node*>{&outside_, &listFrame_, &list_.node()}) part->setVisible(false);
    arrow_.setFrame(dir_ == 1 ? "arrow_down" : "arrow_up");
}
