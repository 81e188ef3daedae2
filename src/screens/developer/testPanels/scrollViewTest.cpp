/*
 * Fills a commonScrollView with made-up records, as a plain list or as a wheel, downwards or
 * sideways. onCreate() sets the view up and asks for the first page; req4Data() makes ten records
 * and hands them straight to rspData(), which appends them to listData_ and refreshes the list.
 * The list's request handler asks for further pages from sIndex_ as long as wGet_ holds. An empty
 * answer after the last record ends this. The classes at the end differ from the first in their
 * Kind alone.
 */
#include "screens/developer/testPanels/scrollViewTest.h"

#include <fmt/format.h>

#include "base/chance.h"
#include "base/loginLog.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/commonScrollView.h"

namespace {
constexpr int pageSize = 10, lastRecord = 30;
constexpr float wheelNode = 150;
constexpr engine::Colour red = engine::Colour::hex(0xff0000);

// Both ends count: randomUpTo(3) gives 1, 2 or 3. The distribution needs a most of at least 1.
int randomUpTo(int most) { return std::uniform_int_distribution(1, most)(randomSource()); }
void note(const std::string& line) { engine::log(engine::LogLevel::Debug, "scroll view", line); }

engine::Text& addLabel(engine::Node& to, float zOrder = 0) {
    engine::Text& label = to.add(engine::create<engine::Text>(), zOrder);
    label.setStyle({.size = 18, .colour = red});
    return label;
}

/// A box in a colour of its own, with its place and kind.
class DNodeItem : public baseView {
public:
    explicit DNodeItem(engine::Body body = engine::Body(engine::create<engine::Node>())) : baseView(std::move(body)) {
        background_.setBackground({uint8_t(randomUpTo(255)), uint8_t(randomUpTo(255)), uint8_t(randomUpTo(255))}, 255);
        content_.setAnchor({0.5f, 0.5f});
        label_.setText(i18n("common_text_2731"));
        // Gives the box the default record's size, 580 by 100, until initData() brings a real one.
        setSize(scrollViewTest::Item().size);
    }
    // Static, as the record already holds its size and no box has to be built to learn it.
    static engine::Size measureSize(const scrollViewTest::Item& item) { return item.size; }
    void initData(const scrollViewTest::Item& item) {
        label_.setText(fmt::format("{}, nodeType ={}", item.index, item.nodeType));
        setSize(item.size);
    }

protected:
    // The content is anchored at its middle, so it has to stand at half the size to cover the box:
    // at (290, 50) for 580 by 100. Scaling then leaves its middle in place.
    void setSize(engine::Size size) {
        node().setSize(size);
        background_.setSize(size);
        content_.setSize(size);
        content_.setPosition({size.w / 2, size.h / 2});
        label_.setPosition({size.w / 2, size.h / 2});
    }
    // The order of these members matters: label_ is added to content_, which must therefore be
    // made before it.
    engine::Panel& background_ = node().add(engine::create<engine::Panel>(), -1);
    engine::Node& content_ = node().add(engine::create<engine::Node>());
    engine::Text& label_ = addLabel(content_, 15);
};

/// The wheel moves, scales and fades what stands in the box, not the box itself.
class DWheelItem : public DNodeItem {
public:
    explicit DWheelItem(engine::Body body = engine::Body(engine::create<engine::Node>())) : DNodeItem(std::move(body)) {
        engine::Sprite& picture = content_.add(engine::create<engine::Sprite>(), 16);
        picture.setFrame("frame_zb_01");
        for (engine::Node* part : {static_cast<engine::Node*>(&picture), static_cast<engine::Node*>(&scale_)})
            part->setPosition({wheelNode / 2, wheelNode / 2});
    }
    // The base's initData() calls setSize(), which puts the label in the middle, so the move to
    // the top edge, at height 140 of 150, has to come after it.
    void initData(const scrollViewTest::Item& item) {
        DNodeItem::initData(item);
        label_.setPosition({wheelNode / 2, wheelNode - 10});
    }
    void setContentScale(float scale) {
        content_.setScale({scale, scale});
        scale_.setText(fmt::format("{:.3f}", scale));
    }
    // Counts from the resting place (75, 75) and not from the present one, so repeated calls while
    // the wheel turns don't add up.
    void setContentOffset(float x, float y) { content_.setPosition({wheelNode / 2 + x, wheelNode / 2 + y}); }
    void setContentOpacity(float opacity) { content_.setOpacity(opacity); }

private:
    engine::Text& scale_ = addLabel(content_, 18);
};

/// The further from the middle, the smaller, lower and paler.
void pose(engine::Node& cell, float past) {
    // Grows from 0 in the middle to 1 at a distance of 300 and stays there. At 150 it is 0.5,
    // which gives scale 0.875, a drop of 10 and opacity 191.25; from 300 on it is 0.75, 20 and
    // 127.5.
    const float away = std::min(std::abs(past) / 300, 1.f);
    auto& item = cell.attach<DWheelItem>();
    item.setContentScale(1 - 0.25f * away);
    item.setContentOffset(0, -20 * away);
    item.setContentOpacity(255 * (1 - 0.5f * away));
}
}  // namespace

scrollViewTest::scrollViewTest() : scrollViewTest(Kind{}) {}
scrollViewTest::scrollViewTest(const Kind& kind) : commonTestView("commonTestView"), kind_(kind) {}

void scrollViewTest::onCreate() {
    commonTestView::onCreate();
    useChatGround();
    // Half the view less half a node: 580 / 2 - 75 = 215 for both wheels, so the first node's
    // middle lies at 215 + 75 = 290, the middle of the view.
    const float padding = kind_.isWheel ? (kind_.isSideways ? kind_.size.w : kind_.size.h) / 2 - wheelNode / 2 : 0;
    scroll_ = engine::create<commonScrollView>();
    engine::VirtualList& list = scroll_->list();
    list.name = "scrollView";
    list.setAnchor({0, 0});
    list.setPosition(kind_.corner);
    list.setSize(kind_.size);
    list.setBounce(true);
    list.setBackground({128, 128, 128}, 255);
    node().add(engine::Ref<engine::Node>(&list), 1);
    // The list counts from 0 and the records from 1, hence the index + 1 for a selection. A plain
    // list gets an empty handler, because pose() works on DWheelItem cells.
    scroll_->init({.nodeDirection = kind_.isSideways ? gScrollViewNodeDirection::left : gScrollViewNodeDirection::top,
                   .scrollViewType = kind_.isWheel ? gScrollViewType::wheel : gScrollViewType::default_,
                   .paddingBefore = padding,  // the first and the last can stand in the middle
                   .paddingAfter = padding,
                   .requestHandler = [this] { requestHandler(); },
                   .selWheelNodeHandler = [this](int index) { onSelWheelNode(index + 1); },
                   .handler = kind_.isWheel ? engine::Fn<engine::Node&, float>(pose) : engine::Fn<engine::Node&, float>()});
    if (!kind_.isWheel) {
        req4Data(1);
        if (!kind_.isSideways) node().run(engine::call([this] { scroll_->navigateToIndex(4 - 1); }));  // once it has its height
        return;
    }
    // onSelWheelNode() writes into this label without a check, so it must exist before records or
    // scrolling can make the wheel select one.
    labelName_ = &addLabel(node(), 15);
    labelName_->name = "labelName";
    labelName_->setPosition({320, 600});
    labelName_->setText("未选中节点");  // none is selected
    if (kind_.isSideways) list.scrollTo(engine::ScrollView::Edge::Right, 0.1f, false);
    req4Data(1);
    // Turns to the fifth record after 1.5 seconds and notes half a second later which one is
    // nearest, so the log shows whether the wheel got there.
    node().run(engine::sequence({engine::delay(1.5f), engine::call([this] { scroll_->scrollToWheelIndex(5 - 1); }), engine::delay(0.5f),
                                 engine::call([this] { note(fmt::format("the nearest is {}", scroll_->getNearestIndex() + 1)); })}));
}

/// A low screen has less room below the title.
void scrollViewTest::fitToScreen() {
    constexpr float title = 96;
    // The list stands on its lower corner, so the space below it is taken off too. A plain list in
    // a node 900 high gets 900 - 96 - 30 = 774; from 926 on it has its full 800.
    const float room = node().size().h - title - kind_.corner.y;
    scroll_->list().setSize({kind_.size.w, std::min(kind_.size.h, room)});
}

void scrollViewTest::requestHandler() {
    // After the empty answer wGet_ is false, and further pulls ask for nothing.
    if (wGet_) req4Data(sIndex_);
}

void scrollViewTest::req4Data(int startIndex) {
    // Checked for the start of a page alone, so lastRecord must be a multiple of pageSize: the
    // pages start at 1, 11 and 21, and a start of 31 gets the empty answer.
    if (startIndex > lastRecord) return rspData(startIndex, false, {});
    std::vector<Item> page;
    for (int index = startIndex; index < startIndex + pageSize; ++index) {
        const int type = randomUpTo(3);
        page.push_back({index, type, fmt::format("name_{}", index), nodeSize(type)});
    }
    // Says that more may come even after record 30; the end shows only with the next request.
    rspData(startIndex + pageSize, true, std::move(page));
}

void scrollViewTest::rspData(int idx, bool wget, std::vector<Item> dataList) {
    note(fmt::format("{} records came, the next page begins with {}", dataList.size(), idx));
    // Both are set before the list is refreshed, so a request that arises during the refresh
    // already asks for the next page and not for the same one again.
    sIndex_ = idx;
    wGet_ = wget;
    if (!dataList.empty()) {
        std::ranges::move(dataList, std::back_inserter(listData_));
        // Passes all the records so far, not just the new page. The cell type has to be the one
        // that pose() attaches for wheels.
        if (kind_.isWheel) scroll_->refreshList<DWheelItem>(listData_);
        else scroll_->refreshList<DNodeItem>(listData_);
    }
    if (!wGet_) scroll_->setHasMore(false);
}

void scrollViewTest::onSelWheelNode(int index) {
    labelName_->setText(fmt::format("选中了{}", index));
    note(fmt::format("selected {}", index) + (kind_.isSideways ? "" : "\n" + serviceFunctions::traceback()));
}

engine::Size scrollViewTest::nodeSize(int nodeType) const {
    // Wheel nodes are all alike, since the padding and the resting places reckon with wheelNode.
    // In a list, types 1 to 3 are 100, 150 and 200 high, or 200, 250 and 300 wide if it runs
    // sideways.
    if (kind_.isWheel) return {wheelNode, wheelNode};
    const float more = 50 * float(nodeType - 1);
    return kind_.isSideways ? engine::Size{200 + more, 300} : engine::Size{580, 100 + more};
}

// Fixes the Kind in a constructor without arguments, as the two below do; all behaviour stays in
// the base.
struct scrollViewTestHorizontal : scrollViewTest {
    scrollViewTestHorizontal() : scrollViewTest({.isSideways = true, .size = {580, 300}}) {}
};
struct scrollViewTestHorizontalWheel : scrollViewTest {
    scrollViewTestHorizontalWheel() : scrollViewTest({.isSideways = true, .isWheel = true, .corner = {30, 400}, .size = {580, 200}}) {}
};
struct scrollViewTestVerticalWheel : scrollViewTest {
    scrollViewTestVerticalWheel() : scrollViewTest({.isWheel = true, .corner = {130, 100}, .size = {300, 580}}) {}
};
REGISTER_VIEW(scrollViewTest)
REGISTER_VIEW(scrollViewTestHorizontal)
REGISTER_VIEW(scrollViewTestHorizontalWheel)
REGISTER_VIEW(scrollViewTestVerticalWheel)
