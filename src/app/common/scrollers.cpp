/*
 * Builds scrolling lists from nodes that exist already. All of them go through fill, which gives a
 * VirtualList its source; the wheel and the carousel reach it through hold, which adds snapping
 * and selection, and pass a pose that places the item inside its cell. Grids call fill directly
 * and have no selection.
 */
#include "app/common/scrollers.h"

#include "app/common/arrange.h"
#include "app/common/sound.h"
#include "engine/text/language.h"

using engine::Node, engine::Ref, engine::Size, engine::VirtualList;

/// Each item is a kind of its own, so a cell never changes what it holds.
static void fill(VirtualList& list, const Items& items, Size cell, engine::Fn<Node&, float> pose = {}) {
    // The callbacks hold their own copy of the items, so the nodes stay alive with the list, and
    // later changes to itemArray do not reach it.
    list.setSource({.count = [count = int(items.size())] { return count; },
                    .kind = [](int index) { return index; },
                    .measure = [cell](int) { return cell; },
                    .make = [items, cell](int kind) {
                        auto holder = engine::create<Node>();
                        holder->setSize(cell);
                        // The item must be the holder's first child, since the poses fetch it with
                        // children().front().
                        holder->add(items[size_t(kind)]);
                        VeskDCenterChild(*items[size_t(kind)]);
                        return holder;
                    },
                    .pose = std::move(pose)});
    list.refresh(engine::ScrollView::Hold::Start);
}

void SelectingScroller::hold(Items items, Size view, Size cell, engine::Fn<Node&, float> pose) {
    itemArray = std::move(items);
    setSize(view);
    setSnap(Snap::Centre);
    onSelect([this](int index) {
        VeskDPlaySound(0.05f);
        // listener_ is read at each selection, so it can be set or replaced after hold.
        listener_(index);
    });
    fill(*this, itemArray, cell, std::move(pose));
}

void wheelScrollView::initData(Items items, Size view, float cellHeight, const WheelOptions& options) {
    const float radius = options.circleR.value_or(view.w);
    hold(std::move(items), view, {view.w, cellHeight}, [=](Node& cell, float past) {
        // Places the item on a circle: with radius 200 and past 120, height is 0.6 and inward 40.
        // The clamp keeps the root real beyond the radius.
        const float height = std::clamp(past / radius, -1.f, 1.f), inward = radius * (1 - std::sqrt(1 - height * height));
        Node& item = *cell.children().front();
        item.setPosition({view.w / 2 + options.offsetX + (engine::readsRightToLeft() ? inward : -inward), item.position().y});
        // Fades to 30 per cent at half the view's height from the middle and stays there; halfway
        // to that point it is 65 per cent.
        if (!options.ignoreOpacity) item.setOpacity(255 * (1 - 0.7f * std::min(1.f, std::abs(past) / view.h * 2)));
    });
}

void wheelScrollView::unfoldAction(float seconds) {
    // Read before the jump to the bottom, which may change the selection. No selection counts as
    // the first item.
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
    hold(std::move(items), view, {cellWidth, view.h}, [=](Node& cell, float) {
        Node& item = *cell.children().front();
        // Centred anew on each call, or the rise would add up every time the pose runs.
        VeskDCenterChild(item);
        item.setPosition(item.position() + engine::Vec2(0, rise));
    });
    // Comes after hold, because the cells must exist before one can be selected.
    selectedCellIndex(start);
}

Ref<transverseScrollView> VeskDCreateTransverseScrollView(Items items, Size view, float cellWidth, const CarouselOptions& options) {
    auto carousel = engine::create<transverseScrollView>();
    carousel->initData(std::move(items), view, cellWidth, options);
    return carousel;
}

static Ref<VirtualList> grid(const GridOptions& options, const Items& items, VirtualList::Flow flow) {
    auto list = engine::create<VirtualList>();
    list->setSize(options.view);
    list->setFlow(flow);
    list->setColumns(options.column);
    fill(*list, items, options.cellSize);
    return list;
}
Ref<VirtualList> VeskDCreateScrollGrid(const GridOptions& options, Items items) { return grid(options, items, VirtualList::Flow::Down); }
Ref<VirtualList> VeskDCreateHorizontalScrollGrid(GridOptions options, Items items) {
    options.column = 1;
    return grid(options, items, VirtualList::Flow::Along);
}
Ref<VirtualList> VeskDCreateVerticalScrollGrid(GridOptions options, Items items) {
    options.column = 1;
    return grid(options, items, VirtualList::Flow::Down);
}
