/*
 * Shows the chosen entry in a closed box and opens a list of rows below or above it. The choice is
 * held twice: tag_ says which entry is chosen, index_ at which place the shown one stands, and
 * updateChooseIndex() derives the second from the first. Sizes, direction and custom settings are
 * read when rows are built or the list opens, so they belong before initData(). A tapped row goes
 * through choose(), and opening and closing both go through showOpen().
 */
#include "ui/widgets/controls/commonDropDownBox.h"

#include "base/records/scenes.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "engine/scene/part.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonRedPoint.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(commonDropDownBox)

using engine::Size, engine::Vec2;

static constexpr int aboveNeighbours = 1;  // the open list covers what stands beside the box
// With y growing upwards, an anchor of 1 ties a part's upper edge to its point, so it reaches
// downwards; 0 ties the lower edge, so it reaches upwards.
static constexpr Vec2 hanging{0.5f, 1}, standing{0.5f, 0}, centred{0.5f, 0.5f};

commonDropDownBox::commonDropDownBox(engine::Body body) : baseView(furnished(std::move(body), "commonDropDownBox")) {
    single_.setVisible(false);
    list_.setSingleCreate([this] { return shownCopy(single_); });
    button_.onClick([this] {
        VeskDPlaySound();
        if (open_) closeBox();
        else openBox();
    });
    setBaseBorderInfo({.size = base_});
    setBtnChooseInfo();
    title_.setPosition({VeskDFPosX(base_.w - 18, base_.w), base_.h / 2});
    title_.setSize({base_.w - 74, base_.h - 10});
    arrow_.setPosition({VeskDFPosX(30, base_.w), base_.h / 2});
}

void commonDropDownBox::onMessageListener() {
    VeskDAddMessage<MESSAGE_PANELS_CHANGED>(this, [this](auto&) { closeBox(); });
}

// What the caller states wins over the usual values; with no size from either, the part keeps its
// own. In a box of 250 by 60 the point (0, -30) lands at (125, 30), the box's middle.
void commonDropDownBox::place(engine::Node& part, const PartInfo& info, Vec2 anchor, Vec2 point, std::optional<Size> size) {
    part.setAnchor(info.anchorPoint.value_or(anchor));
    if (const auto wanted = info.size ? info.size : size) part.setSize(*wanted);
    part.setPosition(Vec2(base_.w / 2, base_.h) + info.point.value_or(point));
}

void commonDropDownBox::setBaseBorderInfo(const PartInfo& info) { place(frame_, info, hanging, {0, 0}, Size{250, 60}); }
void commonDropDownBox::setBtnChooseInfo(const PartInfo& info) { place(button_, info, centred, {0, -base_.h / 2}, base_); }
void commonDropDownBox::setArrowInfo(const PartInfo& info, bool isfy) {
    place(arrow_, info, centred, {base_.w / 2 - 45, -base_.h / 2});
    arrow_.setFlip(false, isfy);
}
void commonDropDownBox::setTextChooseInfo(const PartInfo& info, engine::Colour color) {
    place(title_, info, centred, {-20, -base_.h / 2}, Size{base_.w - 80, base_.h - 20});
    title_.setColour(color);
}
void commonDropDownBox::setBorderInfo(const PartInfo& info) { place(listFrame_, info, hanging, {0, 0}, Size{250, 200}); }
void commonDropDownBox::setScrollInfo(const PartInfo& info) { place(list_.list(), info, hanging, {0, -base_.h}, Size{212, 120}); }

void commonDropDownBox::initData(Data data) {
    data_ = std::move(data);
    // Only the entries are moved out again; the height and row size stay in data_, where
    // showRows() needs them. refreshData() puts the entries back.
    refreshData(std::move(data_.childData));
    closeBox();
}

void commonDropDownBox::refreshData(std::vector<Entry> entries) {
    // Tags 0, 7, 0 become 1, 7, 3. Tags should differ, as the search for the chosen one stops at
    // the first match.
    for (size_t i = 0; i < entries.size(); ++i)
        if (!entries[i].tag) entries[i].tag = int(i) + 1;
    data_.childData = std::move(entries);
    updateChooseIndex();
    showRows();
}

void commonDropDownBox::updateChooseIndex() {
    const auto chosen = std::ranges::find(data_.childData, tag_, &Entry::tag);
    if (chosen != data_.childData.end()) index_ = int(chosen - data_.childData.begin()) + 1;
}

void commonDropDownBox::setDefaultIndex(int index) {
    // tag_ stays as it is, so the marked row doesn't change, and a later refreshData() goes back
    // to the tag's entry if there is one.
    index_ = index;
    showRows();
}

/// A list of the usual kind can always be pulled a little; a custom one gets shorter with its entries.
void commonDropDownBox::showRows() {
    constexpr float pull = 10;
    // With a maximum of 200, a box 60 high and the usual offset of -5, the room is 135 and the
    // list 125 high. Two rows of 40 need only 80, but the content is made 135 high, 10 more than
    // the list, so it can be pulled. A custom list with its parameters would be 80 high.
    const float rows = data_.childSize.h * float(data_.childData.size()), room = data_.maxHeight - base_.h + offset_.h;
    engine::VirtualList& list = list_.list();
    if (!isCustom_) list.setSize({base_.w + offset_.w, room - pull});
    else if (customParam_) list.setSize({base_.w + offset_.w, std::min(std::max(rows, data_.childSize.h), room - pull)});
    const bool has = index_ >= 1 && index_ <= int(data_.childData.size());
    title_.setText(has ? data_.childData[size_t(index_) - 1].title : "");
    list_.updateScrollView({list.size().w, data_.childSize.h}, data_.childData,
                           [this](engine::Node& row, const Entry& entry) { setSingleInfo(row, entry); },
                           {.customHeight = isCustom_ ? rows : std::max(rows, room)});
    if (open_) placeList();  // its frame follows
}

void commonDropDownBox::setSingleInfo(engine::Node& single, const Entry& entry) {
    constexpr engine::Colour dark[] = {colours::cream, colours::value}, light[] = {{116, 52, 17}, {255, 235, 14}};
    constexpr float above = 4, below = 2;  // the rim of the closed box reaches a little over the first one
    constexpr float markRoom = 36;         // a name that needs it is marked by its colour alone
    const Size size{list_.list().size().w, data_.childSize.h};
    // For a row of 40 the button is 34 high with its middle at 19: it reaches from 2 to 36 and
    // leaves 2 below and 4 above.
    const float middle = (size.h + below - above) / 2;
    const bool isChosen = entry.tag == tag_;
    single.setSize(size);
    auto& button = engine::part<engine::Button>(single, "Button_select");
    button.setSize({size.w, size.h - above - below});
    button.setPosition({size.w / 2, middle});
    button.setFrames(isLight_ && !isChosen ? "row_light" : "row");
    button.setTitle(entry.title);
    engine::TextStyle style = button.title().style();
    style.colour = (isLight_ ? light : dark)[isChosen];
    style.least = title_.style().least;
    button.title().setStyle(style);
    // Takes the tag by value, as the entry belongs to data_ and may be replaced while the row
    // still stands.
    button.onClick([this, tag = entry.tag] { choose(tag); });
    const auto beside = [&](std::string_view name, bool visible, float x) -> engine::Node& {
        auto& part = engine::part(single, name);
        part.setVisible(visible);
        part.setPosition({VeskDFPosX(x, size.w), middle});
        return part;
    };
    // Has to follow the title and its style, which decide the drawn width. In a row of 212 the
    // mark needs a name no wider than 140.
    if (!mark_.empty()) beside(mark_, isChosen && button.title().drawnSize().w <= size.w - 2 * markRoom, size.w - 22);
    engine::Node& badge = beside("img_number", entry.newNum > 0, 24);
    auto& number = engine::part<engine::Text>(badge, "label_number");
    number.setText(VeskDConvertNum(entry.newNum));
    widenBadge(badge, number);
}

// The callback comes last, when the box is closed and already shows the new choice, so it may set
// other entries itself. It is also called when the chosen entry is tapped again.
void commonDropDownBox::choose(int tag) {
    VeskDPlaySound();
    closeBox();
    tag_ = tag;
    updateChooseIndex();
    showRows();
    chosen_(tag);
}

engine::Node* commonDropDownBox::getSelectSingle() const { return list_.getChildByIndex(index_ - 1); }
void commonDropDownBox::jumpIndexToCenter(int index) { list_.jumpIndexToCenter(index - 1); }

/// The frame reaches behind the closed box.
void commonDropDownBox::placeList() {
    // A custom list without parameters stays where setBorderInfo() and setScrollInfo() put it.
    if (isCustom_ && !customParam_) return;
    const bool isBelow = dir_ == 1;
    const CustomParam custom = isCustom_ ? *customParam_ : CustomParam{};
    const auto& [left, top, right, bottom] = custom.borderPadding;
    const Size view = list_.list().size(),
               frame = isCustom_ ? Size{view.w + left + right, view.h + top + bottom} : Size{base_.w, data_.maxHeight};
    const Vec2 anchor = isBelow ? hanging : standing;
    // Downwards, the frame hangs from the box's upper edge and the list from its lower one;
    // upwards, the frame stands on the lower edge and the list on the upper one. Either way the
    // frame also lies behind the box. Below a box 60 high, a list of 125 ends at -185 and a frame
    // of 200 at -200.
    setBorderInfo({anchor, Vec2(0, (isBelow ? 0 : -base_.h) + custom.borderOffsetY), frame});
    setScrollInfo({anchor, Vec2(0, (isBelow ? -base_.h : 0) + custom.scrollOffsetY), view});
}

void commonDropDownBox::setFlipArrow(bool reversed) {
    arrowReversed_ = reversed;
    showOpen(open_);
}

void commonDropDownBox::showOpen(bool open) {
    open_ = open;
    node().setGlobalZ(open ? aboveNeighbours : 0);
    listFrame_.setVisible(open);
    list_.node().setVisible(open);
    // Normally the arrow is flipped while the box is closed; reversed, while it is open.
    arrow_.setFlip(false, open == arrowReversed_);
    closer_.setVisible(open);
}

/// The chosen entry stands in the middle; where all fit, they begin with the first.
void commonDropDownBox::openBox() {
    placeList();
    showOpen(true);
    list_.refreshScroll();
    // Three rows of 40 fit into a list of 125, so it starts with the first; four don't, and the
    // shown entry is centred.
    const bool fits = data_.childSize.h * float(data_.childData.size()) <= list_.list().size().h;
    jumpIndexToCenter(fits ? 1 : index_);
}

// Sets every part even if the list was closed already; initData() thereby brings the box into its
// closed state.
void commonDropDownBox::closeBox() { showOpen(false); }
