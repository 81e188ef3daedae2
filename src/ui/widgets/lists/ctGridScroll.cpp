/*
 * Shows cells of one size that the owner fills from untyped rows. setCells() installs the
 * callbacks; show() sets the count and the row source and refreshes. row_ is asked at each fill,
 * so what it points to must live as long as the list may fill from it.
 */
#include "ui/widgets/lists/ctGridScroll.h"

#include "engine/action/action.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/listRows.h"

REGISTER_VIEW(ctGridScroll)

using engine::Node, engine::ScrollView;

ctGridScroll::ctGridScroll(engine::Body body) : baseView(std::move(body)), list_(listOn(node())) {
    list_.onMoved([this] { listener_(*this, Event::Scrolling); });
    list_.onBounced(
        [this](ScrollView::Edge edge) { listener_(*this, edge == ScrollView::Edge::Top ? Event::BounceTop : Event::BounceBottom); });
}

void ctGridScroll::setCells(engine::Size size, engine::Fn<Node&, const void*> fillPlace) {
    const auto fill = [this, size, fillPlace = std::move(fillPlace)](Node& place, int index) {
        place.setSize(size);
        place.setOpacity(255);  // it may have left while it came in
        fillPlace(place, row_(index));
        // fillPlace must have put a child in. It is centred whatever its anchor: 120 wide with
        // anchor 0 in a place 200 wide, it gets x 100 - 60 = 40.
        Node& cell = *place.children().front();
        const engine::Vec2 anchor = cell.anchor();
        cell.setPosition({size.w / 2 + (anchor.x - 0.5f) * cell.size().w, size.h / 2 + (anchor.y - 0.5f) * cell.size().h});
    };
    const auto comeIn = [this](Node& place, int index) {
        place.setOpacity(0);
        // The third item after the first in view waits 0.15 seconds, then fades in.
        place.run(engine::sequence({engine::delay(0.05f * float(std::max(0, index - list_.firstVisible()))), engine::fadeTo(0.2f, 255)}));
    };
    list_.setSource({.count = [this] { return count_; },
                     .measure = [size](int) { return size; },
                     .make = [](int) { return engine::create<Node>(); },
                     .fill = fill,
                     .enter = comeIn});
}

void ctGridScroll::show(int count, std::function<const void*(int)> row) {
    count_ = count;
    row_ = std::move(row);
    list_.refresh();
}
