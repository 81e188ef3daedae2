#include "ui/widgets/ActionLayer.h"

#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/object/bounded.h"
#include "ui/viewClass.h"

REGISTER_VIEW(ActionLayer)

using engine::Vec2;

namespace {
/// Places come closer to each other the further they are from the middle.
float aligned(int fromMiddle) {
    constexpr float space = 150, factor = 0.9f;
    const float way = space * (1 - std::pow(factor, float(std::abs(fromMiddle)))) / (1 - factor);
    return fromMiddle < 0 ? -way : way;
}
}  // namespace

int ActionLayer::placesOf(Style style, int asked) {
    if (style == Style::rotate3DMove) return 5;
    return style == Style::moveScale || style == Style::ellipseMove ? asked : 7;
}

ActionLayer::Pose ActionLayer::poseAt(int place) const {
    const Vec2 middle = Vec2(node().size().w, node().size().h) / 2.f;
    const int at = place - (places_ + 1) / 2, far = std::abs(at);
    const bool atEnd = place == 1 || place == places_;
    const float side = float(at), opacity = atEnd ? 0 : 255;
    switch (style_) {
        case Style::moveScale: {
            const float share = std::pow(0.8f, float(far));
            return {middle + Vec2(aligned(at), 0), share, opacity * share, float(at <= 0 ? place : at)};
        }
        case Style::rotate3DMove: {
            static constexpr float scales[] = {1, 0.8f, 0.5f}, turns[] = {60, 45, 0, -45, 60};
            return {middle + Vec2(200 * side, 0), scales[far], opacity, float(3 - far), 255, {0, turns[place - 1], 0}};
        }
        case Style::cardMove: {
            static constexpr float drops[] = {0, 40, 100, 150};
            return {middle + Vec2(120 * side, -drops[far]),
                    1,
                    opacity,
                    far == 3 ? 20.f : float(50 - 10 * far),
                    uint8_t(at ? 77 : 255),
                    {0, 0, 10 * side}};
        }
        case Style::petCardMove: {
            static constexpr float drops[] = {10, 50, 110, 160};
            return {middle + Vec2(120 * side, -drops[far]), 1, opacity, far == 3 ? 20.f : float(50 - 10 * far), 255, {0, 0, 10 * side}};
        }
        default:
            break;
    }
    return {{middle.x, -20.f * float(far)}, 1, opacity, float(5 - far), 255, {0, 0, 30 * side}};
}

/// Before the first place comes the last. A style touches nothing of the cells but what it changes.
ActionLayer::Way ActionLayer::wayFrom(int place) const {
    if (style_ == Style::ellipseMove) {
        const float turn = 360 / float(places_), from = turn * float(place - 1);
        return {util::EllipseTo(from, from - turn, Vec2(node().size().w, node().size().h) / 2.f, 300, 100)};
    }
    const Pose from = poseAt(place), to = poseAt(util::mod(place - 1, places_));
    const bool areCards = style_ == Style::cardMove || style_ == Style::petCardMove;
    const bool passes = areCards && (place == 4 || place == 5);  // they fade while they pass each other
    Way way{util::MoveTo(from.place, to.place), util::DeepTo(from.z, to.z),
            passes ? util::FadeTimeTo(255, 170, 255, style_ == Style::cardMove ? 0.5f : 0.1f) : util::FadeTo(from.opacity, to.opacity)};
    if (style_ == Style::moveScale || style_ == Style::rotate3DMove) way.push_back(util::ScaleTo(from.scale, to.scale));
    if (style_ != Style::moveScale) way.push_back(util::Rotate3DTo(from.turn, to.turn));
    if (areCards) way.push_back(util::ColorTo({from.light, from.light, from.light}, {to.light, to.light, to.light}));
    return way;
}

bool ActionLayer::init(Style style, int showNum, int dataNum, const std::function<engine::Ref<engine::Node>()>& createCell,
                       UpdateCell updateCell) {
    if (!createCell || !updateCell || showNum <= 0 || dataNum <= 0) {
        engine::log(engine::LogLevel::Error, "ActionLayer", "init param error!");
        return false;
    }
    for (const Cell& cell : cells_) cell.node->remove();
    cells_.clear(), ways_.clear();
    style_ = style, places_ = placesOf(style, showNum), dataNum_ = dataNum, showStart_ = 1, updateCell_ = std::move(updateCell);
    for (int place = 1; place <= places_; ++place) {
        ways_.push_back(wayFrom(place));
        const engine::Ref<engine::Node> cell = createCell();
        cell->setAnchor({0.5f, 0.5f});
        node().add(cell);
        cells_.push_back({cell});
    }
    engine::onTouch(node(), [this](engine::Touch& touch, engine::Phase phase) { return onTouch(touch, phase), true; });
    updateNode(0);
    return true;
}

void ActionLayer::updateNode(float wanted) {
    if (isRound_) {
        const float round = float(dataNum_ * places_);
        offset_ = wanted - std::floor(wanted / round) * round;
    } else {
        offset_ = engine::bounded(wanted, 0.f, float(dataNum_ - places_ + 2 * (showStart_ - 1)));
    }
    updateShowNode();
    updateDataNode();
}

/// Each cell stands between its place and the one before.
void ActionLayer::updateShowNode() {
    const int whole = int(offset_);
    for (int i = 1; i <= places_; ++i)
        for (const util::Action& change : ways_[size_t(util::mod(i - whole, places_)) - 1])
            change.update(*cells_[size_t(i) - 1].node, offset_ - float(whole));
}

void ActionLayer::updateDataNode() {
    const int whole = int(offset_);
    for (int place = 1; place <= places_; ++place) {
        Cell& cell = cells_[size_t(util::mod(place + whole, places_)) - 1];
        int data = place + whole - (showStart_ - 1);
        if (isRound_) data = util::mod(data, dataNum_);
        const bool exists = data >= 1 && data <= dataNum_;
        cell.node->setVisible(exists);
        if (exists && std::exchange(cell.shows, data) != data) updateCell_(*cell.node, data);
    }
}

void ActionLayer::updateNum(int dataNum) {
    dataNum_ = dataNum;
    updateNode(offset_);
}

void ActionLayer::refreshData() {
    for (const Cell& cell : cells_)
        if (cell.shows) updateCell_(*cell.node, cell.shows);
}

void ActionLayer::bindDataToShow(int slot) {
    if (slot >= 1 && slot <= places_) showStart_ = slot;
}

void ActionLayer::onTouch(engine::Touch& touch, engine::Phase phase) {
    if (phase == engine::Phase::Began) {
        pressedAt_ = std::ceil(offset_);
    } else if (phase == engine::Phase::Moved) {
        const float wholeWay = 2 * node().size().w;  // that moves through all data
        updateNode(offset_ + (touch.point.x - touch.previous.x) / wholeWay * float(dataNum_) * direction_);
    } else {
        doBounce();
    }
    listener_(touch, phase);
}

void ActionLayer::doBounce() {
    if (!bounces_) return;
    const float way = offset_ - pressedAt_;
    if (way != 0 && std::abs(way) >= threshold_) scrollToNode(way > 0 ? std::ceil(offset_) : std::floor(offset_), turned_);
    else if (way != 0) scrollToNode(pressedAt_);
}

void ActionLayer::scrollToNode(float offset, engine::Fn<> arrived, bool fast) {
    if (scrolling_) return;
    scrolling_ = true;
    node().run(engine::sequence({engine::tween(fast ? 0.1f : 0.3f, offset_, offset, [this](float at) { updateNode(at); }),
                                 engine::call([this, arrived = std::move(arrived)] {
                                     scrolling_ = false;
                                     arrived();
                                 })}));
}

void ActionLayer::scrollToIndex(int dataIndex, int showIndex, engine::Fn<> arrived, bool fast) {
    scrollToNode(float(indexToOffset(dataIndex, showIndex)), std::move(arrived), fast);
}

/// Where that datum stands in that place; around the ring the shorter way.
int ActionLayer::indexToOffset(int dataIndex, int showIndex) const {
    const int data = engine::bounded(dataIndex, 1, dataNum_), place = engine::bounded(showIndex, 1, places_);
    if (!isRound_) return data - place + showStart_ - 1;
    const int whole = int(offset_);
    int way = data - cells_[size_t(util::mod(place + whole, places_)) - 1].shows;
    if (dataNum_ - std::abs(way) < std::abs(way)) way += way > 0 ? -dataNum_ : dataNum_;
    return whole + way;
}
