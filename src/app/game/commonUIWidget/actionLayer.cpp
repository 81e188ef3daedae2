/*
 * Lays out reused cells in a row, ring or fan and moves them by one number, offset_. Its whole
 * part decides which cell and which datum stand in a place, its fraction how far the cells have
 * gone toward the place before. Dragging, bouncing and scrolling go through updateNode(), which
 * limits offset_, poses the cells and then gives them their data. init() comes first, as it makes
 * the cells and sets places_, by which the indices wrap.
 */
#include "app/game/commonUIWidget/actionLayer.h"

#include <glm/trigonometric.hpp>

#include "app/game/viewClass.h"
#include "engine/action/action.h"
#include "engine/dev/log.h"

REGISTER_VIEW(ActionLayer)

using engine::Vec2;

namespace {
// Holds below 1 too, where % alone would leave a negative rest: with a count of 5, 0 becomes 5, -1
// becomes 4 and 6 becomes 1.
int wrapped(int value, int count) { return ((value - 1) % count + count) % count + 1; }  // 1 to count

/// Places come closer to each other the further they are from the middle.
float aligned(int fromMiddle) {
    constexpr float space = 150, factor = 0.9f;
    // Sum of a geometric series: 1, 2 and 3 places from the middle give 150, 285 and 406.5.
    const float way = space * (1 - std::pow(factor, float(std::abs(fromMiddle)))) / (1 - factor);
    return fromMiddle < 0 ? -way : way;
}

Vec2 onEllipse(Vec2 middle, float share) {
    const float angle = glm::radians(360 * share);
    return middle + Vec2(300 * std::cos(angle), 100 * std::sin(angle));
}
}  // namespace

// The tables in poseAt() fit these counts: five places reach distance 2 from the middle, seven
// reach distance 3. A longer row would read past their ends.
int ActionLayer::placesOf(Style style, int asked) {
    if (style == Style::rotate3DMove) return 5;
    return style == Style::moveScale || style == Style::ellipseMove ? asked : 7;
}

ActionLayer::Pose ActionLayer::poseAt(int place) const {
    const Vec2 middle = Vec2(node().size().w, node().size().h) / 2.f;
    const int at = place - (places_ + 1) / 2, far = std::abs(at);
    // A cell that wraps from the first place to the last does so unseen, as both have opacity 0.
    // The ellipse is closed and needs no such ends.
    const bool atEnd = place == 1 || place == places_;
    const float side = float(at), opacity = atEnd ? 0 : 255;
    switch (style_) {
        case Style::moveScale: {
            const float share = std::pow(0.8f, float(far));
            return {middle + Vec2(aligned(at), 0), share, opacity * share, float(at <= 0 ? place : at)};
        }
        case Style::ellipseMove:
            return {onEllipse(middle, float(place - 1) / float(places_))};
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
                    at ? 77.f : 255.f,
                    {0, 0, 10 * side}};
        }
        case Style::petCardMove: {
            static constexpr float drops[] = {10, 50, 110, 160};
            return {middle + Vec2(120 * side, -drops[far]), 1, opacity, far == 3 ? 20.f : float(50 - 10 * far), 255, {0, 0, 10 * side}};
        }
        case Style::cardFan:
            break;
    }
    return {{middle.x, -20.f * float(far)}, 1, opacity, float(5 - far), 255, {0, 0, 30 * side}};
}

/// On the way from a place to the one before it.
ActionLayer::Pose ActionLayer::between(int place, float share) const {
    const Pose from = poseAt(place), to = poseAt(place - 1 > 0 ? place - 1 : places_);
    const auto mix = [share](auto a, auto b) { return a + (b - a) * share; };
    Pose pose{mix(from.place, to.place), mix(from.scale, to.scale), mix(from.opacity, to.opacity),
              mix(from.z, to.z),         mix(from.light, to.light), mix(from.turn, to.turn)};
    // A straight mix would cut across the ellipse, so the angle is mixed instead. From place 1 the
    // share turns negative, which is the stretch toward the last place.
    if (style_ == Style::ellipseMove)
        pose.place = onEllipse(Vec2(node().size().w, node().size().h) / 2.f, (float(place - 1) - share) / float(places_));
    if ((style_ == Style::cardMove || style_ == Style::petCardMove) &&
        (place == 4 || place == 5)) {  // cards fade while they pass each other
        const float deepest = style_ == Style::cardMove ? 0.5f : 0.1f;
        // Falls from 255 to 170 at the deepest share and climbs back to 255, so opacity does not
        // jump at either end. For cardMove a share of 0.25 gives 212.5.
        pose.opacity = 255 - 85 * (share < deepest ? share / deepest : (1 - share) / (1 - deepest));
    }
    return pose;
}

bool ActionLayer::init(Style style, int showNum, int dataNum, const std::function<engine::Ref<engine::Node>()>& createCell,
                       UpdateCell updateCell) {
    if (!createCell || !updateCell || showNum <= 0 || dataNum <= 0) {
        engine::log(engine::LogLevel::Error, "ActionLayer", "init param error!");
        return false;
    }
    for (const Cell& cell : cells_) cell.node->remove();
    cells_.clear();
    style_ = style, places_ = placesOf(style, showNum), dataNum_ = dataNum, updateCell_ = std::move(updateCell);
    for (int i = 0; i < places_; ++i) {
        const engine::Ref<engine::Node> cell = createCell();
        cell->setAnchor({0.5f, 0.5f});
        node().add(cell);
        // The cell's own scale is kept because updateShowNode() multiplies it by that of the pose.
        cells_.push_back({cell, cell->scale()});
    }
    engine::onTouch(node(), [this](engine::Touch& touch, engine::Phase phase) { return onTouch(touch, phase), true; });
    updateNode(0);
    return true;
}

void ActionLayer::updateNode(float wanted) {
    if (isRound_) {
        // A multiple of both counts, so that wrapping changes neither the cell nor the datum of a
        // place. With 7 data and 5 places the round is 35, and -1 becomes 34.
        const float round = float(dataNum_ * places_);
        offset_ = wanted - std::floor(wanted / round) * round;
    } else {
        // At 0 the first datum stands in place showStart_; at the upper limit the last datum
        // stands equally far from the other end. 10 data, 5 places and showStart_ 2 give a limit
        // of 7.
        offset_ = std::clamp(wanted, 0.f, std::max(0.f, float(dataNum_ - places_ + 2 * (showStart_ - 1))));
    }
    updateShowNode();
    updateDataNode();
}

/// Each cell stands between its place and the one before.
void ActionLayer::updateShowNode() {
    const int whole = int(offset_);
    for (int i = 1; i <= places_; ++i) {
        const auto& [node, scale, shows] = cells_[size_t(i) - 1];
        // With 5 places and offset 2.25, cell 1 belongs to place 4 and has gone a quarter of the
        // way to place 3.
        const Pose pose = between(wrapped(i - whole, places_), offset_ - float(whole));
        node->setPosition(pose.place);
        node->setScale(scale * pose.scale);
        node->setOpacity(pose.opacity);
        node->setZ(pose.z);
        node->setRotation3D(pose.turn);
        const auto light = uint8_t(pose.light);
        node->setColour({light, light, light});
    }
}

void ActionLayer::updateDataNode() {
    const int whole = int(offset_);
    for (int place = 1; place <= places_; ++place) {
        // The reverse of the mapping in updateShowNode(): with 5 places and offset 2, place 4
        // holds cell 1.
        Cell& cell = cells_[size_t(wrapped(place + whole, places_)) - 1];
        int data = place + whole - (showStart_ - 1);
        if (isRound_) data = wrapped(data, dataNum_);
        const bool exists = data >= 1 && data <= dataNum_;
        cell.node->setVisible(exists);
        // Filling happens only when the datum changes, not on each step of a drag. A hidden cell
        // keeps its old number and is not filled again if that datum returns.
        if (exists && std::exchange(cell.shows, data) != data) updateCell_(*cell.node, data);
    }
}

// Limits the offset anew, but cells that keep their datum are not refilled; refreshData() does
// that.
void ActionLayer::updateNum(int dataNum) {
    dataNum_ = dataNum;
    updateNode(offset_);
}

void ActionLayer::refreshData() {
    for (const Cell& cell : cells_)
        if (cell.shows) updateCell_(*cell.node, cell.shows);
}

void ActionLayer::bindDataToShow(int slot) {
    // Moves nothing by itself; the new start counts from the next updateNode().
    if (slot >= 1 && slot <= places_) showStart_ = slot;
}

void ActionLayer::onTouch(engine::Touch& touch, engine::Phase phase) {
    if (phase == engine::Phase::Began) {
        pressedAt_ = std::ceil(offset_);
    } else if (phase == engine::Phase::Moved) {
        const float wholeWay = 2 * node().size().w;  // that moves through all data
        // With a width of 600 and 10 data, a drag of 120 moves the offset by 1.
        updateNode(offset_ + (touch.point.x - touch.previous.x) / wholeWay * float(dataNum_) * direction_);
    } else {
        doBounce();
    }
    listener_(touch, phase);
}

void ActionLayer::doBounce() {
    if (!bounces_) return;
    const float way = offset_ - pressedAt_;
    // Past the threshold it goes on to the next whole offset in the direction of the drag, else
    // back. Pressed at 3 and released at 3.4, a threshold of 0.2 leads to 4, one of 0.5 back to 3.
    if (way != 0 && std::abs(way) >= threshold_) scrollToNode(way > 0 ? std::ceil(offset_) : std::floor(offset_), turned_);
    else if (way != 0) scrollToNode(pressedAt_);
}

void ActionLayer::scrollToNode(float offset, engine::Fn<> arrived, bool fast) {
    // A request during a running scroll is dropped, and its callback is not called.
    if (scrolling_) return;
    scrolling_ = true;
    node().run(engine::sequence({engine::tween(fast ? 0.1f : 0.3f, offset_, offset, [this](float at) { updateNode(at); }),
                                 engine::call([this, arrived = std::move(arrived)] {
                                     // Cleared before the callback, so that the callback can start
                                     // the next scroll.
                                     scrolling_ = false;
                                     arrived();
                                 })}));
}

void ActionLayer::scrollToIndex(int dataIndex, int showIndex, engine::Fn<> arrived, bool fast) {
    scrollToNode(float(indexToOffset(dataIndex, showIndex)), std::move(arrived), fast);
}

/// Where that datum stands in that place; around the ring the shorter way.
int ActionLayer::indexToOffset(int dataIndex, int showIndex) const {
    const int data = std::clamp(dataIndex, 1, dataNum_), place = std::clamp(showIndex, 1, places_);
    // Solves the formula of updateDataNode() for the offset: datum 6 in place 2 with showStart_ 1
    // needs 4. What lies outside the range is limited by updateNode().
    if (!isRound_) return data - place + showStart_ - 1;
    const int whole = int(offset_);
    int way = data - cells_[size_t(wrapped(place + whole, places_)) - 1].shows;
    // With 10 data, going from 9 to 2 is -7 directly but 3 across the end, so 3 is taken. The sum
    // may leave the round, as updateNode() wraps it.
    if (dataNum_ - std::abs(way) < std::abs(way)) way += way > 0 ? -dataNum_ : dataNum_;
    return whole + way;
}
