#include "ui/nodes/scrollers.h"

#include "engine/input/touch.h"
#include "engine/object/bounded.h"
#include "engine/text/language.h"
#include "ui/nodes/arrange.h"
#include "ui/sound.h"

using engine::Node, engine::Ref, engine::Size, engine::VirtualList;

/// Each item is a kind of its own, so a cell never changes what it holds.
void ItemScroller::hold(Items items, Size view, Size cell, engine::Fn<Node&, float> pose) {
    itemArray = std::move(items);
    setSize(view);
    setSource({.count = [this] { return int(itemArray.size()); },
               .kind = [](int index) { return index; },
               .measure = [cell](int) { return cell; },
               .make =
                   [this, cell](int kind) {
                       auto holder = engine::create<Node>();
                       holder->setSize(cell);
                       holder->add(itemArray[size_t(kind)]);
                       VeskDCenterChild(*itemArray[size_t(kind)]);
                       return holder;
                   },
               .pose = std::move(pose)});
    refresh(Hold::Start);
}

void SelectingScroller::selectWithClick() {
    setSnap(Snap::Centre);
    onSelect([this](int index) {
        VeskDPlaySound(0.05f);
        listener_(index);
    });
}

void wheelScrollView::initData(Items items, Size view, float cellHeight, const WheelOptions& options) {
    selectWithClick();
    engine::onTap(*this, [this](engine::Touch& touch) { turnTo(touch.point); });
    hold(std::move(items), view, {view.w, cellHeight}, [=, this](Node& cell, float past) {
        const float half = size().h / 2;
        float radius = options.circleR.value_or(view.w);
        if (const auto aside = options.endsInward) radius = std::max(radius, (half * half / *aside + *aside) / 2);
        const float height = std::clamp(past / radius, -1.f, 1.f), inward = radius * (1 - std::sqrt(1 - height * height));
        Node& item = *cell.children().front();
        item.setPosition({view.w / 2 + options.offsetX + (engine::readsRightToLeft() ? inward : -inward), item.position().y});
        if (!options.ignoreOpacity) item.setOpacity(255 * (1 - 0.7f * std::min(1.f, std::abs(past) / half)));
    });
}

/// A tap brings what it hits to the middle.
void wheelScrollView::turnTo(engine::Vec2 tapped) {
    for (int i = 0; i < count(); ++i)
        if (const Node* hit = cell(i); hit && hit->contains(tapped)) return selectedCellIndex(i, 0.2f);
}

void wheelScrollView::unfoldAction(float seconds) {
    const int chosen = std::max(0, selected());
    scrollTo(Edge::Bottom);
    selectedCellIndex(chosen, seconds);
}

Ref<wheelScrollView> VeskDCreateWheelScrollView(Items items, Size view, float cellHeight, const WheelOptions& options) {
    auto wheel = engine::create<wheelScrollView>();
    wheel->initData(std::move(items), view, cellHeight, options);
    return wheel;
}

void transverseScrollView::initData(Items items, Size view, float cellWidth, const CarouselOptions& options) {
    const int start = options.startIndex.value_or(int(items.size()) / 2);
    const float rise = options.y.value_or(view.h / 2) - view.h / 2;
    setFlow(Flow::Along);
    selectWithClick();
    hold(std::move(items), view, {cellWidth, view.h}, [=](Node& cell, float) {
        Node& item = *cell.children().front();
        VeskDCenterChild(item);
        item.setPosition(item.position() + engine::Vec2(0, rise));
    });
    selectedCellIndex(start);
}

Ref<transverseScrollView> VeskDCreateTransverseScrollView(Items items, Size view, float cellWidth, const CarouselOptions& options) {
    auto carousel = engine::create<transverseScrollView>();
    carousel->initData(std::move(items), view, cellWidth, options);
    return carousel;
}

UIScrollGrid::UIScrollGrid(const GridOptions& options, Flow flow) : options_(options), along_(flow == Flow::Along) {
    const LocateMode mode = options.locateMode.value_or(along_ ? LOCATE_MODE_LEFT : LOCATE_MODE_TOP);
    centred_ = mode == LOCATE_MODE_CENTER;
    setFlow(flow);
    setColumns(options.column);
    setSnap(centred_ ? Snap::Centre : mode == LOCATE_MODE_NONE ? Snap::Free : Snap::Edge);
    onMoved([this] { showRequestMoreNode(); });
    if (centred_) engine::onTap(*this, [this](engine::Touch& touch) { stepTo(toLocal(touch.point)); });
}

void UIScrollGrid::setItems(Items items) {
    const int chosen = engine::bounded(selected() < 0 ? options_.selectedIndex : selected(), 0, int(items.size()) - 1);
    hold(std::move(items), options_.view, options_.cellSize,
         centred_ ? [this](Node& cell, float past) { pose(cell, past); } : engine::Fn<Node&, float>());
    select(chosen);
}

void UIScrollGrid::addItems(const Items& items) {
    itemArray.insert(itemArray.end(), items.begin(), items.end());
    refresh();
    setMore(true);
}

void UIScrollGrid::updateItemAt(int index, const Ref<Node>& item) {
    const Ref<Node> before = std::exchange(itemArray[size_t(index)], item);
    Node* cell = before->parent();
    if (!cell) return;  // it comes into view later
    before->remove();
    cell->add(item);
    VeskDCenterChild(*item);
    refresh();
}

/// In the middle an ordinary flick turns by one cell; only a faster one runs on.
std::optional<engine::Vec2> UIScrollGrid::landing(engine::Vec2 naturalEnd) {
    constexpr float slowest = 600, fastest = 6000;
    const auto along = [this](engine::Vec2 way) { return along_ ? way.x : way.y; };
    const float speed = along(fingerSpeedAtRelease());
    const std::optional<engine::Vec2> nearest = ItemScroller::landing(naturalEnd);
    if (!centred_ || std::abs(speed) < slowest || std::abs(speed) > fastest) return nearest;
    for (const int next : {selected(), selected() + 1, selected() - 1})
        if (next >= 0 && next < count() && along(restingAt(next) - offset()) * speed > 0) return restingAt(next);
    return nearest;
}

void UIScrollGrid::pose(Node& cell, float past) const {
    const float share = std::abs(past) / ((along_ ? options_.view.w : options_.view.h) / 2);
    const auto towards = [&](float least, float most) { return std::clamp(most - share * (most - least), 0.f, most); };
    Node& item = *cell.children().front();
    VeskDCenterChild(item);
    const float aside = share * options_.minScrollOffset;
    item.setPosition(item.position() + (along_ ? engine::Vec2(0, aside) : engine::Vec2(aside, 0)));
    item.setScale(towards(options_.minScrollScale, 1));
    item.setOpacity(towards(options_.minScrollOpacity, 255));
    const auto grey = uint8_t(towards(options_.minScrollDark, 255));
    item.setColour({grey, grey, grey});
    cell.setZ(-share);
}

/// A tap beside the middle cell brings its neighbour there.
void UIScrollGrid::stepTo(engine::Vec2 tapped) {
    const float past = along_ ? (engine::readsRightToLeft() ? -1.f : 1.f) * (tapped.x - size().w / 2) : size().h / 2 - tapped.y;
    const float half = (along_ ? options_.cellSize.w : options_.cellSize.h) / 2;
    if (std::abs(past) > half) select(selected() + (past > 0 ? 1 : -1), 0.1f);
}

static constexpr float pullFurther = 100;

void UIScrollGrid::onRequestMoreCallback(engine::Fn<UIScrollGrid&> request) {
    request_ = std::move(request);
    onMore([this] { request_(*this); }, pullFurther + (tips_[0] ? tips_[0]->size().h : 0));
}

void UIScrollGrid::addRequestMoreTipNodes(const Ref<Node>& pullOn, const Ref<Node>& letGo) {
    tips_ = {pullOn, letGo};
    for (const Ref<Node>& tip : tips_) {
        add(tip, 1);
        tip->setPosition({options_.view.w / 2, 5 + tip->size().h / 2});
        tip->setVisible(false);
    }
    if (request_) onRequestMoreCallback(request_);
}

void UIScrollGrid::showRequestMoreNode() {
    if (!tips_[0]) return;
    const float pulled = offset().y - tips_[0]->size().h;
    tips_[0]->setVisible(request_ && pulled > 0 && pulled < pullFurther);
    tips_[1]->setVisible(request_ && pulled >= pullFurther);
}

static Ref<UIScrollGrid> grid(const GridOptions& options, Items items, VirtualList::Flow flow) {
    auto made = engine::create<UIScrollGrid>(options, flow);
    made->setItems(std::move(items));
    return made;
}
Ref<UIScrollGrid> VeskDCreateScrollGrid(const GridOptions& options, Items items) {
    return grid(options, std::move(items), VirtualList::Flow::Down);
}
Ref<UIScrollGrid> VeskDCreateHorizontalScrollGrid(GridOptions options, Items items) {
    options.column = 1;
    return grid(options, std::move(items), VirtualList::Flow::Along);
}
Ref<UIScrollGrid> VeskDCreateVerticalScrollGrid(GridOptions options, Items items) {
    options.column = 1;
    return grid(options, std::move(items), VirtualList::Flow::Down);
}
