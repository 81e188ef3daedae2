#include "app/play/targets.h"

#include <fmt/format.h>

#include <span>

#include "app/play/sight.h"
#include "app/play/steps.h"
#include "app/play/taps.h"
#include "app/play/thumb.h"
#include "engine/input/touch.h"
#include "engine/list/virtualList.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/secondTap.h"

using engine::Node;
using engine::ScrollView;
using engine::Vec2;
using engine::VirtualList;

namespace play {
namespace {
constexpr float untilScrolling = 0.5f;  // a screen that opens has so long to bring the target by itself
constexpr int mostPages = 400;          // of one list, in a search

struct Kind {
    TargetKind::Find find;
    TargetKind::Options options;
};
std::map<std::string_view, Kind>& kinds() {
    static std::map<std::string_view, Kind> all;  // filled before main()
    return all;
}

/// One part of a path: NAME or KIND:WHAT, perhaps with #NUMBER.
struct Part {
    std::string_view what;
    const Kind* kind = nullptr;
    size_t number = 1;
};

Part readPart(std::string_view text) {
    Part part;
    if (const size_t mark = text.rfind('#'); mark != text.npos && mark + 1 < text.size() && std::isdigit(uint8_t(text[mark + 1]))) {
        part.number = size_t(std::max(1, std::atoi(std::string(text.substr(mark + 1)).c_str())));
        text = text.substr(0, mark);
    }
    const size_t colon = std::min(text.find(':'), text.size());
    const auto kind = kinds().find(text.substr(0, colon));
    if (kind != kinds().end()) part.kind = &kind->second;
    part.what = part.kind ? text.substr(std::min(colon + 1, text.size())) : text;
    return part;
}

std::vector<Part> readPath(std::string_view path) {
    std::vector<Part> parts;
    for (size_t from = 0; from <= path.size();) {
        const size_t end = std::min(path.find('/', from), path.size());
        parts.push_back(readPart(path.substr(from, end - from)));
        from = end + 1;
    }
    return parts;
}

bool isCalled(const Node& node, std::string_view name) {
    if (node.name == name) return true;
    for (const engine::Behaviour* behaviour : node.behaviours())
        if (const auto* view = dynamic_cast<const baseView*>(behaviour); view && view->className() == name) return true;
    return false;
}

void collect(Node& node, std::string_view name, std::vector<Target>& found) {
    for (const engine::Ref<Node>& each : node.children()) {
        if (isCalled(*each, name)) found.push_back({each.get()});
        collect(*each, name, found);
    }
}

/// Visible ones come first.
std::vector<Target> findAllIn(Node& root, const Part& part) {
    std::vector<Target> found;
    if (part.kind) found = part.kind->find({root, part.what});
    else collect(root, part.what, found);
    std::ranges::stable_partition(found, [](const Target& each) { return each.node->visibleInScene(); });
    return found;
}

Target findIn(Node& root, const Part& part) {
    const std::vector<Target> found = findAllIn(root, part);
    return found.size() < part.number ? Target() : found[part.number - 1];
}

/// In the first of these that shows one, else in the first that hides one.
Target findInAny(const std::vector<Node*>& roots, const Part& part) {
    Target hidden;
    for (Node* root : roots) {
        const Target found = findIn(*root, part);
        if (found && found.node->visibleInScene()) return found;
        if (!hidden) hidden = found;
    }
    return hidden;
}

/// Panels by their names, the topmost first; all else in the panel on top before the rest of the scene.
Target findFirst(const Part& part) {
    const auto panels = VeskDPanelManager();
    if (!part.kind && part.number == 1)
        for (auto panel = panels.rbegin(); panel != panels.rend(); ++panel)
            if (isCalled((*panel)->node(), part.what)) return {&(*panel)->node()};
    if (panels.empty()) return findIn(engine::scene(), part);
    return findInAny({&panels.back()->node(), &engine::scene()}, part);
}

Target follow(Target found, std::span<const Part> way) {
    for (const Part& part : way) {
        if (!found) break;
        found.near.insert(found.near.begin(), found.node);
        found = findInAny(found.near, part);
    }
    return found;
}

// --- Scrolling

void bringToMiddle(ScrollView& view, Vec2 point) {
    Vec2 way = Vec2(view.size().w, view.size().h) / 2.f - view.toLocal(point);
    if (view.axis() == ScrollView::Axis::Vertical) way.x = 0;
    if (view.axis() == ScrollView::Axis::Horizontal) way.y = 0;
    view.stopScrolling();
    view.setOffset(view.offset() + way);
}

/// The lists around it, the innermost first. One that shows the point moves only when something lies over it there.
void scrollTo(const Target& target) {
    const engine::Ref<Node> node = target.node;
    const Vec2 local = node->toLocal(target.point());
    for (Node* around = node->parent(); around; around = around->parent()) {
        auto* view = dynamic_cast<ScrollView*>(around);
        if (!view || view->isMoving() || coverOf(*view, middleOf(*view))) continue;
        const Vec2 at = node->toWorld(local);
        const Node* front = swallowerAt(at);
        if (!view->contains(at) || !isOnScreen(at) || (front && !isWithin(*front, *view))) bringToMiddle(*view, at);
    }
}

std::vector<engine::Ref<VirtualList>> listsInFront() {
    std::vector<engine::Ref<VirtualList>> lists;
    basePanel* top = VeskDCurrentTopPanelFromManager();
    forEachVisible(top ? top->node() : engine::scene(), [&](Node& node) {
        if (auto* list = dynamic_cast<VirtualList*>(&node)) lists.emplace_back(list);
    });
    return lists;
}

/// A list has cells only for the rows near its window. It stays where it was when none of its rows will do.
bool leafThrough(VirtualList& list, const std::function<bool()>& isThere) {
    const Vec2 before = list.offset();
    for (int row = 0, page = 0; row < list.count() && page < mostPages; ++page) {
        list.showItem(row);
        if (isThere()) return true;
        for (++row; row < list.count() && list.cell(row);) ++row;
    }
    list.setOffset(before);
    return false;
}

std::string namesAround(const Node& node) {
    std::vector<std::string_view> names;
    for (const Node* each = &node; each; each = each->parent())
        if (!each->name.empty()) names.push_back(each->name);
    return fmt::to_string(fmt::join(names, " in "));
}

// --- Targets that every screen has

bool standsOnButton(const Node& node) {
    for (const Node* each = node.parent(); each; each = each->parent())
        if (dynamic_cast<const engine::Button*>(each)) return true;
    return false;
}

/// What stands beside a text is found through it: the button in its row.
std::vector<Target> labelsThat(Node& within, const std::function<bool(const std::string&)>& fits) {
    std::vector<Target> found;
    forEachVisible(within, [&](Node& node) {
        const auto* text = dynamic_cast<const engine::Text*>(&node);
        if (!text || !fits(text->text())) return;
        Target& label = found.emplace_back(Target{&node, middleOf(node), &node});
        for (Node* around = node.parent(); around && isWithin(*around, within); around = around->parent()) {
            if (around->parent() && dynamic_cast<ScrollView*>(around->parent())) break;  // other rows are not beside it
            label.near.push_back(around);
        }
    });
    // Lists have rows outside their windows; a heading may read as the button below it does.
    std::ranges::stable_partition(found, [](const Target& each) { return isInView(*each.node, middleOf(*each.node)); });
    std::ranges::stable_partition(found, [](const Target& each) { return standsOnButton(*each.node); });
    return found;
}

const TargetKind byKey("key", [](const TargetKind::Search& search) {
    return labelsThat(search.within, [&](const std::string& shown) { return readsAs(shown, search.what); });
});

const TargetKind byWords("text", [](const TargetKind::Search& search) {
    return labelsThat(search.within, [&](const std::string& shown) { return shown.find(search.what) != shown.npos; });
});

/// Counted from 1, in a list that recycles its cells.
const TargetKind byRow("row", [](const TargetKind::Search& search) {
    const int index = std::atoi(std::string(search.what).c_str()) - 1;
    std::vector<Target> found;
    forEachVisible(search.within, [&](Node& node) {
        const auto* list = dynamic_cast<const VirtualList*>(&node);
        Node* cell = list && index >= 0 && index < list->count() ? list->cell(index) : nullptr;
        if (!cell) return;
        Node* hearer = hearerAt(middleOf(*cell));
        found.push_back({cell, middleOf(*cell), hearer && isWithin(*hearer, *cell) ? hearer : cell});
    });
    return found;
});
}  // namespace

Vec2 Target::point() const {
    if (!at) return Thumb::on(*node, middleOf(*node));
    return seen ? Thumb::on(*seen, *at) : *at;
}

TargetKind::TargetKind(std::string_view name, Find find, Options options) { kinds()[name] = {find, options}; }

Target findTarget(std::string_view path) {
    const std::vector<Part> parts = readPath(path);
    return follow(findFirst(parts.front()), std::span(parts).subspan(1));
}

/// Of several with the first name, as tips in a row, the one that leads on.
static Target findVisible(std::string_view path) {
    if (const Target first = findTarget(path); first && first.node->visibleInScene()) return first;
    const std::vector<Part> parts = readPath(path);
    if (parts.size() == 1 || parts.front().kind || parts.front().number > 1) return {};
    for (const Target& start : findAllIn(engine::scene(), parts.front()))
        if (const Target found = follow(start, std::span(parts).subspan(1)); found && found.node->visibleInScene()) return found;
    return {};
}

Node* find(std::string_view target) { return findTarget(target).node; }

Target awaitTarget(std::string_view path, const std::function<bool(const Target&)>& isGood) {
    const Part first = readPath(path).front();
    const TargetKind::Options options = first.kind ? first.kind->options : TargetKind::Options();
    Target target;
    const auto isThere = [&] { return bool(target = findVisible(path)); };
    const auto willDo = [&] { return isThere() && isGood(target); };
    for (float waited = 0; waited < std::max(patience, options.patience); waited += untilScrolling) {
        if (options.bringIntoView) options.bringIntoView(first.what);  // again and again: the map may only just open
        if (waitUntil(willDo, untilScrolling)) return target;
        if (!isThere())
            for (const auto& list : listsInFront())
                if (leafThrough(*list, isThere)) break;
        if (isThere()) scrollTo(target);
    }
    return {};
}

bool canBeTouched(const Target& target) {
    const Node& seen = target.seen ? *target.seen : *target.node;
    const Vec2 at = target.point();
    if (!target.node->visibleInScene() || isDeafAt(at)) return false;
    if (target.at) return isInView(seen, at) && !coverOf(seen, at);
    return std::ranges::any_of(engine::input::nodesAt(at), [&](const Node* hit) { return isWithin(*hit, seen) || leadsTo(*hit, seen); });
}

std::string whyOutOfReach(std::string_view path) {
    const Target target = findTarget(path);
    if (!target) return fmt::format("nothing is called {}", path);
    if (!target.node->visibleInScene()) return fmt::format("{} is hidden", path);
    if (!isOnScreen(target.point())) return fmt::format("{} is off the screen", path);
    if (canBeTouched(target)) return fmt::format("{} doesn't come to rest", path);
    if (!target.at && engine::touchMode(*target.node) == engine::Touch::Off) return fmt::format("{} takes no touch", path);
    const Node* front = swallowerAt(target.point());
    return fmt::format("{} is covered{}", path, front ? " by " + namesAround(*front) : "");
}
}  // namespace play
