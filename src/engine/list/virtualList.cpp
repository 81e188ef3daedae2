#include "engine/list/virtualList.h"

#include "engine/list/emptyNotice.h"
#include "engine/list/listBreadth.h"

#include <ranges>

#include "engine/object/bounded.h"
#include "engine/text/language.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr float pageTurn = 50;  // points that turn a page
constexpr float pageSlop = 24;
constexpr float newestRange = 50;          // how near the newest end counts as there
constexpr float pinnedZ = 1, gapZ = 0.5f;  // cells stand at 0 and below: earlier ones above later ones
}  // namespace

struct VirtualList::State {
    struct Item {
        uint64_t id;
        int kind;
        Size size;
        float at = 0, rowEnd = 0;  // of its row, from the list's start
        float across = 0;
        float length(Flow flow) const { return flow == Flow::Along ? size.w : size.h; }
        float breadth(Flow flow) const { return flow == Flow::Along ? size.h : size.w; }
    };
    struct Cell {
        uint64_t id;
        int index, kind;
        Ref<Node> node;
        bool stale = true, moved = true;  // to be filled, to be placed
    };
    struct Gap {
        int after = -1;
        float height = 0, at = 0;
        Ref<Node> panel;
    };

    ListSource source;
    int columns = 1;
    Flow flow = Flow::Down;
    Snap snap = Snap::Free;
    float before = 0, after = 0;
    float reachBefore = 0.5f, reachBehind = 0.5f;
    bool isFilled = false;
    bool isFresh = false;  // just filled: what is in view comes first
    bool inRows = true;    // else items stand anywhere, in no order
    std::optional<int> pinned;

    std::vector<Item> items;
    std::vector<int> heads;   // items of the pinned kind
    std::vector<Cell> cells;  // in order of index
    std::map<int, std::vector<Ref<Node>>> pool;
    Gap gap;
    float length = 0;
    bool filling = false;  // a refresh asked for meanwhile comes later

    int selected = -1;
    float restedAt = 0;    // the way before the finger moved it
    bool steered = false;  // code scrolls to an item: those on the way are not selected
    Fn<int> select;

    Fn<> more;
    Fn<bool> armed;
    float pull = 50;
    bool isArmed = false, asking = false, thereIsMore = true;
};

VirtualList::VirtualList() : state_(std::make_unique<State>()) {}
VirtualList::~VirtualList() = default;
Ref<Node> VirtualList::blank() const { return create<VirtualList>(); }

void VirtualList::copyFrom(const Node& other) {
    ScrollView::copyFrom(other);
    const State& from = *static_cast<const VirtualList&>(other).state_;
    state_->columns = from.columns, state_->flow = from.flow;
    setSnap(from.snap);
    state_->before = from.before, state_->after = from.after;
    state_->reachBefore = from.reachBefore, state_->reachBehind = from.reachBehind;
}

void VirtualList::setSource(ListSource source) {
    while (!state_->cells.empty()) retire(state_->cells.size() - 1);
    for (const auto& [kind, cells] : std::exchange(state_->pool, {}))
        for (const Ref<Node>& cell : cells) cell->remove();
    state_->items.clear();
    state_->source = std::move(source);
}

void VirtualList::setFlow(Flow flow) {
    state_->flow = flow;
    setAxis(flow == Flow::Along ? Axis::Horizontal : Axis::Vertical);
}
void VirtualList::setSnap(Snap snap) {
    state_->snap = snap;
    if (snap == Snap::Page) setDragSlop(pageSlop);
}
void VirtualList::setColumns(int columns) { state_->columns = std::max(1, columns); }
void VirtualList::setPadding(float before, float after) { state_->before = before, state_->after = after; }
void VirtualList::setReach(float before, float behind) { state_->reachBefore = before, state_->reachBehind = behind; }
void VirtualList::pin(int kind) { state_->pinned = kind; }
void VirtualList::onSelect(Fn<int> fn) { state_->select = std::move(fn); }
void VirtualList::onMore(Fn<> fn, float pull) { state_->more = std::move(fn), state_->pull = pull; }
void VirtualList::onArmed(Fn<bool> fn) { state_->armed = std::move(fn); }
bool VirtualList::isFilled() const { return state_->isFilled; }
int VirtualList::count() const { return int(state_->items.size()); }
int VirtualList::selected() const { return state_->selected; }

void VirtualList::setSize(Size size) {
    if (state_ && !state_->items.empty()) return keepSteady([&] { ScrollView::setSize(size); });
    ScrollView::setSize(size);
    if (state_) showEmptyNotice(*this, isFilled());
}

Node* VirtualList::cell(int index) const {
    for (const State::Cell& cell : state_->cells)
        if (cell.index == index) return cell.node.get();
    return nullptr;
}

std::vector<Node*> VirtualList::cells() const {
    std::vector<Node*> all;
    for (const State::Cell& cell : state_->cells) all.push_back(cell.node.get());
    return all;
}

int VirtualList::firstVisible() const {
    const auto& items = state_->items;
    const float start = way(offset());
    const auto passed = [&](const State::Item& item) { return item.rowEnd <= start; };
    const auto found =
        state_->inRows ? std::partition_point(items.begin(), items.end(), passed) : std::find_if_not(items.begin(), items.end(), passed);
    return found == items.end() ? int(items.size()) - 1 : int(found - items.begin());
}

// Distances along the list, and points in the view.

bool VirtualList::fromRight() const { return state_->flow == Flow::Along && readsRightToLeft(); }
float VirtualList::viewLength() const { return state_->flow == Flow::Along ? size().w : size().h; }

float VirtualList::way(Vec2 offset) const {
    if (state_->flow == Flow::Down) return offset.y - lowest().y;
    if (state_->flow == Flow::Up) return -offset.y;
    return fromRight() ? offset.x - lowest().x : -offset.x;
}

Vec2 VirtualList::offsetAt(float way, Size content) const {
    if (state_->flow == Flow::Down) return {offset().x, way + size().h - content.h};
    if (state_->flow == Flow::Up) return {offset().x, -way};
    return {fromRight() ? way + size().w - content.w : -way, offset().y};
}

/// The lower-left corner of a box in the content.
Vec2 VirtualList::corner(float at, float across, Size box) const {
    if (state_->flow == Flow::Down) return {across, contentSize().h - at - box.h};
    if (state_->flow == Flow::Up) return {across, at};
    return {fromRight() ? contentSize().w - at - box.w : at, across};
}

// Items.

void VirtualList::ask(int index) {
    const ListSource& source = state_->source;
    State::Item& item = state_->items[size_t(index)];
    item.id = source.id ? source.id(index) : uint64_t(index);
    item.kind = source.kind ? source.kind(index) : 0;
    item.size = source.measure ? source.measure(index) : Size{};
}

static float breadthOf(const VirtualList& list, float view) {
    const auto* own = list.attached<ListBreadth>();
    return own ? std::max(own->points, view) : view;
}

void VirtualList::layOut() {
    State& s = *state_;
    const bool along = s.flow == Flow::Along;
    const float slot = breadthOf(*this, along ? size().h : size().w) / float(s.columns);
    const int count = int(s.items.size());
    // A list that snaps to its centre has room for the first and the last there.
    const auto margin = [&](float padding, const State::Item& item) {
        return s.snap == Snap::Centre ? std::max(padding, (viewLength() - item.length(s.flow)) / 2) : padding;
    };
    float at = count > 0 ? margin(s.before, s.items.front()) : s.before;
    for (int row = 0; row < count; row += s.columns) {
        const int end = std::min(count, row + s.columns);
        float longest = 0;
        for (int i = row; i < end; ++i) longest = std::max(longest, s.items[size_t(i)].length(s.flow));
        for (int i = row; i < end; ++i) {
            State::Item& item = s.items[size_t(i)];
            const int column = !along && readsRightToLeft() ? s.columns - 1 - (i - row) : i - row;
            const float breadth = item.breadth(s.flow);
            item.at = at, item.rowEnd = at + longest;
            item.across = slot * float(column) + (breadth > 0 ? (slot - breadth) / 2 : 0);
        }
        at += longest;
        if (s.gap.panel && s.gap.after >= row && s.gap.after < end) s.gap.at = at, at += s.gap.height;
    }
    s.length = at + (count > 0 ? margin(s.after, s.items.back()) : s.after);
    if (const float spare = viewLength() - s.length; s.flow == Flow::Up && spare > 0) {  // a short list stands at the top
        for (State::Item& item : s.items) item.at += spare, item.rowEnd += spare;
        s.gap.at += spare;
    }
    placeFreely();
    s.heads.clear();
    for (int i = 0; s.pinned && i < count; ++i)
        if (s.items[size_t(i)].kind == *s.pinned) s.heads.push_back(i);
}

void VirtualList::placeFreely() {
    State& s = *state_;
    s.inRows = true;
    const float length = std::max(s.length, viewLength());
    for (int i = 0; s.source.place && i < count(); ++i) {
        const auto low = s.source.place(i);
        if (!low) continue;
        State::Item& item = s.items[size_t(i)];
        const bool along = s.flow == Flow::Along;
        const float fromLow = along ? low->x : low->y, size = item.length(s.flow);
        item.at = s.flow == Flow::Down || fromRight() ? length - fromLow - size : fromLow;
        item.rowEnd = item.at + size;
        item.across = along ? low->y : low->x;
        s.inRows = false;
    }
}

/// Shows the new layout, `way` from its start.
void VirtualList::settle(float way) {
    State& s = *state_;
    for (State::Cell& cell : s.cells) cell.moved = true;
    const Size content = s.flow == Flow::Along ? Size{std::max(s.length, size().w), breadthOf(*this, size().h)}
                                               : Size{breadthOf(*this, size().w), std::max(s.length, size().h)};
    reshape(content, offsetAt(way, content));
    if (!s.gap.panel) return;
    const Size box = s.gap.panel->size();
    const Vec2 low = corner(s.gap.at, 0, {size().w, s.gap.height});
    s.gap.panel->setPosition(low + Vec2(size().w - box.w, s.gap.height - box.h) / 2.f + s.gap.panel->anchor() * Vec2(box.w, box.h));
}

/// Lays out anew after a change to single rows; the first row in view stays.
void VirtualList::keepSteady(Fn<> change) {
    const auto& items = state_->items;
    const int first = firstVisible();
    const float start = way(offset()), before = first < 0 ? 0 : items[size_t(first)].at;
    change();
    layOut();
    settle(first < 0 || start <= 0 ? start : start + items[size_t(first)].at - before);
}

/// A row that asks for changes while it is being filled gets them in the next step.
bool VirtualList::postpone(std::string_view what, Fn<> call) {
    if (state_->filling) scheduler().later(id(), what, std::move(call));
    return state_->filling;
}

void VirtualList::changed(int index) {
    if (index < 0 || index >= count() || postpone("changed" + std::to_string(index), [this, index] { changed(index); })) return;
    keepSteady([&] {
        ask(index);
        auto& cells = state_->cells;
        for (size_t i = 0; i < cells.size(); ++i) {
            if (cells[i].index != index) continue;
            if (cells[i].kind != state_->items[size_t(index)].kind) return retire(i);
            cells[i].id = state_->items[size_t(index)].id;
            cells[i].stale = true;
        }
    });
}

void VirtualList::setGap(int after, float height, Ref<Node> panel) {
    keepSteady([&] {
        State::Gap& gap = state_->gap;
        if (gap.panel && gap.panel != panel) gap.panel->detach();
        if (panel && panel->parent() != &content()) content().add(panel, gapZ);
        gap = {after, height, 0, panel};
    });
}

void VirtualList::refresh(Hold hold, bool animated) {
    State& s = *state_;
    if (postpone("refresh", [this, hold, animated] { refresh(hold, animated); })) return;
    const bool isNew = s.items.empty();
    const float start = way(offset());
    const float toNewest = s.flow == Flow::Up ? start : s.length - viewLength() - start;
    std::unordered_map<uint64_t, float> rowsInView;  // and where they stand
    for (const State::Cell& cell : s.cells)
        if (const auto& item = s.items[size_t(cell.index)]; item.rowEnd > start && item.at < start + viewLength())
            rowsInView[cell.id] = item.at;

    s.items.resize(size_t(s.source.count ? std::max(0, s.source.count()) : 0));
    s.isFilled = true;
    showEmptyNotice(*this, s.items.empty());
    for (int i = 0; i < count(); ++i) ask(i);
    matchCells();
    layOut();
    if (s.cells.empty()) reachLater();

    if (hold == Hold::Start && !isDragged()) stopScrolling();
    if (hold == Hold::Start || (isNew && hold != Hold::End)) settle(0);
    else if (hold == Hold::End && toNewest <= newestRange) settle(s.flow == Flow::Up ? 0 : s.length - viewLength());
    else settle(hold == Hold::Offset ? start : steadyWay(start, rowsInView));

    if (animated)
        for (const State::Cell& cell : std::vector(s.cells)) s.source.enter(*cell.node, cell.index);
    if (s.snap == Snap::Page && s.selected < 0) s.selected = 0;
    s.selected = std::min(s.selected, count() - 1);
}

/// Where the rows that were in view are again where they stood. The middle one of their wishes counts, so that a single row that
/// was sorted elsewhere does not take the view along.
float VirtualList::steadyWay(float before, const std::unordered_map<uint64_t, float>& rowsInView) const {
    std::vector<float> moves;
    for (const State::Cell& cell : state_->cells)
        if (const auto was = rowsInView.find(cell.id); was != rowsInView.end())
            moves.push_back(state_->items[size_t(cell.index)].at - was->second);
    if (moves.empty()) return before;
    const auto middle = moves.begin() + long(moves.size() / 2);
    std::nth_element(moves.begin(), middle, moves.end());
    return before + *middle;
}

/// Cells stay with their items, wherever those stand now.
void VirtualList::matchCells() {
    State& s = *state_;
    std::unordered_map<uint64_t, int> places;
    for (const State::Cell& cell : s.cells) places[cell.id] = -1;
    for (int i = 0; i < count(); ++i)
        if (const auto found = places.find(s.items[size_t(i)].id); found != places.end() && found->second < 0) found->second = i;
    for (size_t i = s.cells.size(); i-- > 0;) {
        State::Cell& cell = s.cells[i];
        cell.index = places[cell.id];
        cell.stale = true;
        if (cell.index < 0 || s.items[size_t(cell.index)].kind != cell.kind) retire(i);
    }
    std::sort(s.cells.begin(), s.cells.end(), [](const State::Cell& a, const State::Cell& b) { return a.index < b.index; });
}

// Cells.

void VirtualList::retire(size_t place) {
    State& s = *state_;
    const State::Cell cell = s.cells[place];
    s.cells.erase(s.cells.begin() + long(place));
    s.source.release(*cell.node);
    cell.node->stopActions();
    cell.node->setVisible(false);
    s.pool[cell.kind].push_back(cell.node);
}

void VirtualList::supply(int index) {
    State& s = *state_;
    const auto place =
        std::lower_bound(s.cells.begin(), s.cells.end(), index, [](const State::Cell& cell, int i) { return cell.index < i; });
    if (place != s.cells.end() && place->index == index) return;
    const State::Item& item = s.items[size_t(index)];
    auto& spare = s.pool[item.kind];
    Ref<Node> node = spare.empty() ? s.source.make(item.kind) : spare.back();
    if (!spare.empty()) spare.pop_back();
    if (!node) return;
    node->setVisible(true);
    if (node->parent() != &content()) content().add(node);
    s.cells.insert(place, {item.id, index, item.kind, node});
}

/// The cells out of sight are made when those in view have been seen.
void VirtualList::reachLater() {
    constexpr float seconds = 0.1f;
    state_->isFresh = true;
    scheduler().later(
        id(), "reach",
        [this] {
            state_->isFresh = false;
            placeContent();
        },
        seconds);
}

float VirtualList::reach(float share) const { return state_->isFresh ? 0 : share * viewLength(); }

/// In view, or wholly within reach of it.
bool VirtualList::isNear(int index, float way) const {
    const State& s = *state_;
    const State::Item& item = s.items[size_t(index)];
    const float end = way + viewLength();
    return (item.rowEnd > way || item.at >= way - reach(s.reachBefore)) && (item.at < end || item.rowEnd <= end + reach(s.reachBehind));
}

void VirtualList::placeContent() {
    if (!state_ || state_->filling || !state_->source.make) return;
    State& s = *state_;
    if (s.source.count && s.source.count() < count()) return;  // rows are gone that refresh() hasn't heard of
    s.filling = true;
    const float start = way(offset());
    const int head = headAt(start);
    for (size_t i = s.cells.size(); i-- > 0;)
        if (const int index = s.cells[i].index; !isNear(index, start) && index != head) retire(i);
    if (head >= 0) supply(head);
    int from = 0;
    if (s.inRows) {
        const auto isBefore = [&](const State::Item& item) { return item.rowEnd <= start && item.at < start - reach(s.reachBefore); };
        from = int(std::partition_point(s.items.begin(), s.items.end(), isBefore) - s.items.begin());
    }
    for (int i = from; i < count(); ++i) {
        if (isNear(i, start)) supply(i);
        else if (s.inRows) break;
    }
    for (size_t i = 0; i < s.cells.size(); ++i) placeCell(i, head, start);
    s.filling = false;
    if (isDragged()) s.steered = false;
    else s.restedAt = start;
    if (s.snap == Snap::Centre && isMoving() && !s.steered) choose(nearest(start));
}

void VirtualList::placeCell(size_t place, int stuckHead, float way) {
    State& s = *state_;
    State::Cell& cell = s.cells[place];
    const State::Item& item = s.items[size_t(cell.index)];
    const Ref<Node> node = cell.node;
    const bool sticks = cell.index == stuckHead;
    if (std::exchange(cell.stale, false)) {
        node->tag = cell.index;
        s.source.fill(*node, cell.index);
    }
    if (sticks || s.source.pose || std::exchange(cell.moved, false)) {
        float at = item.at;
        if (sticks) {
            const auto next = std::upper_bound(s.heads.begin(), s.heads.end(), cell.index);
            at = std::max(at, way);
            if (next != s.heads.end())
                at = std::min(at, s.items[size_t(*next)].at - (item.rowEnd - item.at));  // pushed out by the next one
        }
        node->setPosition(corner(at, item.across, item.size) + node->anchor() * Vec2(node->size().w, node->size().h));
        if (const float z = sticks ? pinnedZ : float(-cell.index); node->z() != z) node->setZ(z);
        cell.moved = sticks;  // it goes back to its place once it is let go
    }
    s.source.pose(*node, (item.at + item.rowEnd) / 2 - way - viewLength() / 2);
}

/// The pinned head under which the first rows in view stand, or -1.
int VirtualList::headAt(float way) const {
    const State& s = *state_;
    const auto after = std::partition_point(s.heads.begin(), s.heads.end(), [&](int head) { return s.items[size_t(head)].at <= way; });
    return after == s.heads.begin() ? -1 : *std::prev(after);
}

// Showing and selecting.

void VirtualList::showItem(int index, float place, float seconds) {
    if (index < 0 || index >= count()) return;
    const State::Item& item = state_->items[size_t(index)];
    const float part = state_->flow == Flow::Up ? 1 - place : place;
    state_->steered = true;
    scrollToOffset(offsetAt(item.at - (viewLength() - (item.rowEnd - item.at)) * part, contentSize()), seconds);
}

/// How far the view stands from the start when it rests at that item.
float VirtualList::snapped(int index) const {
    const State::Item& item = state_->items[size_t(index)];
    const bool centred = state_->snap == Snap::Centre || state_->snap == Snap::Page;
    const float at = centred ? (item.at + item.rowEnd - viewLength()) / 2 : item.at - state_->before;
    return bounded(at, 0.f, state_->length - viewLength());
}

Vec2 VirtualList::restingAt(int index) const { return offsetAt(snapped(index), contentSize()); }

int VirtualList::nearest(float way) const {
    const auto places = std::views::iota(0, count());
    const int next = int(std::partition_point(places.begin(), places.end(), [&](int i) { return snapped(i) < way; }) - places.begin());
    if (next == 0) return count() > 0 ? 0 : -1;
    if (next == count()) return next - 1;
    return way - snapped(next - 1) < snapped(next) - way ? next - 1 : next;
}

void VirtualList::select(int index, float seconds) {
    if (index < 0 || index >= count()) return;
    if (state_->snap != Snap::Free) {
        state_->steered = true;
        scrollToOffset(restingAt(index), seconds);
    }
    choose(index);
}

void VirtualList::choose(int index) {
    if (std::exchange(state_->selected, index) != index) state_->select(index);
}

bool VirtualList::snaps() const { return state_->snap == Snap::Centre || state_->snap == Snap::Page; }

std::optional<Vec2> VirtualList::landing(Vec2 naturalEnd) {
    State& s = *state_;
    s.steered = false;
    if (s.snap == Snap::Free || s.items.empty()) return {};
    int target = nearest(way(naturalEnd));
    if (const float now = way(offset()), turned = now - s.restedAt; s.snap == Snap::Page && turned != 0) {
        target = nearest(now);
        if (std::abs(turned) <= pageTurn) target = s.selected;
        else if (turned > 0 && snapped(target) < now) ++target;  // also where the finger caught a page that was still turning
        else if (turned < 0 && snapped(target) > now) --target;
        target = std::clamp(target, 0, count() - 1);
    }
    if (s.snap != Snap::Centre) choose(target);
    return restingAt(target);
}

// More at the far end.

void VirtualList::pulled(Vec2 beyond, bool released) {
    State& s = *state_;
    if (!s.more || s.asking || !s.thereIsMore) return;
    const float way = s.flow == Flow::Down ? beyond.y : s.flow == Flow::Up ? -beyond.y : fromRight() ? beyond.x : -beyond.x;
    const bool longEnough = way > s.pull;
    if (!released) {
        if (std::exchange(s.isArmed, longEnough) != longEnough) s.armed(longEnough);
    } else if (std::exchange(s.isArmed, false)) {
        s.asking = true;
        s.armed(false);
        s.more();
    }
}

void VirtualList::setMore(bool thereIsMore) { state_->thereIsMore = thereIsMore, state_->asking = false; }
}  // namespace engine
