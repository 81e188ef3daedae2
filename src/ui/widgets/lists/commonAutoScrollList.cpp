/*
 * Feeds cells of one size to a virtual list and adds columns, extra room, mirroring, entry slides,
 * jumps and a scroll mark. connect() gives the list callbacks that read the members when called,
 * so show() can swap rows_, singleSize_ and look_ and then refresh. Movement comes back through
 * onMoved, which places the slider before the owner's callback runs.
 */
#include "ui/widgets/lists/commonAutoScrollList.h"

#include "engine/action/action.h"
#include "engine/list/listBreadth.h"
#include "engine/text/language.h"
#include "ui/viewClass.h"

REGISTER_VIEW(commonAutoScrollList)

using engine::Node, engine::Ref, engine::ScrollView, engine::VirtualList;

// Settles which list a view works on: the node itself if it is one, else a nested one named
// "list", else a new one as large as the node is now.
VirtualList& listOn(Node& node) {
    if (auto* list = dynamic_cast<VirtualList*>(&node)) return *list;
    if (auto* made = node.find<VirtualList>("list", true)) return *made;
    auto list = engine::create<VirtualList>();
    list->name = "list";
    list->setSize(node.size());
    return node.add(list);
}

commonAutoScrollList::commonAutoScrollList(engine::Body body) : baseView(std::move(body)), list_(listOn(node())) {
    connect();
    list_.onMoved([this] {
        placeSlider();
        moved_();
    });
    list_.onBounced([this](ScrollView::Edge edge) {
        if (edge == ScrollView::Edge::Bottom) bottom_();
    });
}

// The shift is chosen here, not looked up later, so a change of isRight_ or childOffset_ needs a
// new connect(). make_ goes before the rows' own maker.
void commonAutoScrollList::connect() {
    engine::Fn<Node&, float> shift;
    if (isRight_ || childOffset_ != engine::Vec2(0, 0)) shift = [this](Node& cell, float) { shiftCell(cell); };
    list_.setSource({.count = [this] { return rows_.count; },
                     .measure = [this](int) { return singleSize_; },
                     .make = [this](int) { return make_        ? make_()
                                                  : rows_.make ? rows_.make()
                                                               : nullptr; },
                     .fill = [this](Node& cell, int index) { rows_.fill(cell, index); },
                     .pose = std::move(shift),
                     .enter = [this](Node& cell, int index) { rows_.enter ? rows_.enter(cell, index) : slideIn(cell, index); },
                     .place = [this](int index) { return rows_.place ? rows_.place(index) : std::nullopt; }});
}

// Mirrors about the content's width, whatever the anchor: in content 640 wide, a cell 200 wide at
// x 0 with anchor 0 goes to 440 and so ends at 640. It starts from the current position, so a
// second call on the same placement would mirror it back.
void commonAutoScrollList::shiftCell(Node& cell) const {
    engine::Vec2 at = cell.position();
    if (isRight_) at.x = list_.contentSize().w - at.x + (2 * cell.anchor().x - 1) * cell.size().w;
    cell.setPosition(at + childOffset_);
}

void commonAutoScrollList::setSingleCreate(std::function<Ref<Node>()> make) {
    // Connects only when there was no maker before; a later one is picked up through make_ by the
    // callback already set.
    if (!std::exchange(make_, std::move(make))) connect();
}

void commonAutoScrollList::setChildOffset(engine::Vec2 offset) {
    childOffset_ = offset;
    connect();
}

void commonAutoScrollList::setIsRight(bool isRight) {
    isRight_ = isRight;
    connect();
}

void commonAutoScrollList::recyclingAll() {
    rows_.count = 0;
    list_.refresh();
}

void commonAutoScrollList::resetScroll() {
    connect();
    recyclingAll();
}

/// Otherwise the layout says how much room there is around the rows.
static bool statesRoom(const ListLook& look) { return look.offSetY != 0 || look.customHeight > 0; }

void commonAutoScrollList::show(ListRows rows, engine::Size singleSize, const Look& look) {
    if (rows.cell != rows_.cell) connect();
    // The old look counts too, and so is read before it is replaced: room it had set goes back to
    // 0 when the new one states none.
    const bool setsRoom = statesRoom(look) || statesRoom(look_);
    rows_ = std::move(rows), singleSize_ = singleSize, look_ = look;
    // Rounds up: 7 items in 3 columns make (7 + 2) / 3 = 3 lines. With cells 115 high and
    // customHeight 400, 55 are left below them.
    const int lines = (rows_.count + look.widthNum - 1) / std::max(1, look.widthNum);
    const bool isBroad = look.customWidth > list_.size().w, isNew = list_.count() == 0;
    list_.setColumns(look.widthNum);
    if (isBroad || list_.attached<engine::ListBreadth>()) list_.attach<engine::ListBreadth>().points = look.customWidth;
    if (isBroad) list_.setAxis(ScrollView::Axis::Both);
    if (setsRoom) list_.setPadding(-look.offSetY, std::max(0.f, look.customHeight - float(lines) * singleSize.h));
    list_.refresh(ScrollView::Hold::Top, look.actType.has_value());
    if (isBroad && isNew) list_.scrollTo(engine::readsRightToLeft() ? ScrollView::Edge::Right : ScrollView::Edge::Left);
}

/// Lower rows take longer. Only sideways: rows that come meanwhile may move the others up or down.
void commonAutoScrollList::slideIn(Node& cell, int index) {
    constexpr int sliding = 4201;
    if (isRight_) return;
    const float place = cell.position().x, way = engine::screenSize().w * (look_.actType == 1 ? -1.f : 1.f);
    const auto slideTo = [&cell](float x) { cell.setPosition({x, cell.position().y}); };
    // With item 6 the first in view, item 8 takes 0.05 * 3 = 0.15 seconds; items before the first
    // count as the first.
    const float seconds = 0.05f * float(std::max(0, index - list_.firstVisible()) + 1);
    slideTo(place + way);
    cell.stop(sliding);
    cell.run(engine::tween(seconds, place + way, place, slideTo), sliding);
}

void commonAutoScrollList::setEnabledFollowHeight() { list_.setScrollable(list_.contentSize().h > list_.size().h); }

void commonAutoScrollList::jump(int index, float place) {
    if (index == 0 && place == 0) list_.scrollTo(ScrollView::Edge::Top);  // with the room above the first row
    else list_.showItem(index, place);
    if (list_.isFilled()) list_.refresh(ScrollView::Hold::Offset, look_.actType.has_value());
}

float commonAutoScrollList::getScrolledPercentVertical() const {
    // Offset y runs from -range at the top to 0 at the bottom: content 1500 in a view of 500 with
    // offset -750 gives 100 * (1 - 0.75) = 25. Pulled past an end, the result leaves 0 to 100.
    const float range = list_.contentSize().h - list_.size().h;
    return range > 0 ? 100 * (1 + list_.offset().y / range) : 0;
}

void commonAutoScrollList::openSlider(std::string_view frame, const ListSliderLook& look) {
    if (!slider_) {
        slider_ = engine::create<engine::Image>();
        list_.add(slider_, 1);
    }
    sliderLook_ = look;
    slider_->setFrame(frame);
    slider_->setColour(look.color);
    slider_->setOpacity(0);
}

/// It gets shorter while the content is pulled past an end.
void commonAutoScrollList::placeSlider() {
    constexpr float width = 6, edge = 10, leastShare = 0.05f, fadeSeconds = 0.5f;
    const engine::Size view = list_.size();
    const float range = list_.contentSize().h - view.h;
    if (!slider_ || range <= 0) return;
    const float full = std::max(view.h * leastShare, view.h * view.h / list_.contentSize().h), way = view.h - full;
    const float at = -list_.offset().y / range;  // 1 at the top, 0 at the bottom
    const float pulled = std::max({0.f, -at, at - 1}) * range;
    // View 500, content 1000: full and way are 250. Pulled 50 past the top, at is 1.1 and the
    // length 250 * (1 - 50 / 250) = 200; its middle at 400 keeps the upper end at 500.
    const float length = full * std::max(leastShare, 1 - pulled / std::max(way, 1.f));
    const float middle = at > 1 ? view.h - length / 2 : at < 0 ? length / 2 : full / 2 + at * way;
    slider_->setSize({width, length});
    slider_->setPosition({view.w - edge + sliderLook_.offsetX, middle});
    // The fade of the last movement must end first, or it would go on dimming the picture.
    slider_->stopActions();
    slider_->setOpacity(sliderLook_.opacity);
    slider_->run(engine::fadeTo(fadeSeconds, 0));
}
