#include "app/game/commonUIWidget/lists/ctGridScroll.h"

#include "app/game/commonUIWidget/lists/listRows.h"
#include "app/game/viewClass.h"
#include "engine/action/action.h"

REGISTER_VIEW(ctGridScroll)

using engine::Node, engine::ScrollView;

ctGridScroll::ctGridScroll(engine::Body body) : baseView(std::move(body)), list_(listOn(node())) {
    list_.onMoved([this] { listener_(*this, Event::Scrolling); });
    list_.onBounced(
        [this](ScrollView::Edge edge) { listener_(*this, edge == ScrollView::Edge::Top ? Event::BounceTop : Event::BounceBottom); });
    list_.setSource({.count = [this] { return count_; },
                     .measure = [this](int) { return cellSize_; },
                     .make = [](int) { return engine::create<Node>(); },
                     .fill =
                         [this](Node& place, int index) {
                             place.removeChildren();
                             const auto cell = makeFor_(row_(index));
                             const engine::Vec2 anchor = cell->anchor();
                             cell->setPosition({cellSize_.w / 2 + (anchor.x - 0.5f) * cell->size().w,
                                                cellSize_.h / 2 + (anchor.y - 0.5f) * cell->size().h});
                             place.setSize(cellSize_);
                             place.add(cell);
                         },
                     .enter =
                         [this](Node& place, int index) {
                             place.setOpacity(0);
                             place.run(engine::sequence(
                                 {engine::delay(0.05f * float(std::max(0, index - list_.firstVisible()))), engine::fadeTo(0.2f, 255)}));
                         }});
}

void ctGridScroll::show(int count, std::function<const void*(int)> row) {
    count_ = count;
    row_ = std::move(row);
    list_.refresh();
}
