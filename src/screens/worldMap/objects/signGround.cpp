#include "screens/worldMap/objects/signGround.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/text/text.h"
#include "screens/worldMap/mapProjection.h"
#include "ui/nodes/geometry.h"

using engine::Rect;
using engine::Vec2;
using mapProjection::grown;

namespace {
constexpr float namesApart = 5, levelsApart = 2;  // margins between two signs: closer names read as those of one castle

/// Enough of it for a sign.
bool isSeen(const SignGround::Figure& figure) { return figure.seen >= (figure.isSmall ? 0.25f : 0.4f); }

Rect movedTo(Vec2 place, const Rect& box) { return {box.x + place.x, box.y + place.y, box.w, box.h}; }
Rect boxAround(const std::vector<Rect>& parts) {
    Rect all = parts.empty() ? Rect{} : parts.front();
    for (const Rect& part : parts) all = VeskDRectMerge(all, part);
    return all;
}
/// How much of some boxes that stand there lies on another.
float areaOn(const Rect& other, const std::vector<Rect>& boxes, Vec2 place) {
    float area = 0;
    for (const Rect& box : boxes) area += areaOf(commonPart(movedTo(place, box), other));
    return area;
}

/// How far a sign that is moved aside has to go up or down until it just touches the body, from above or from below. None: it can't.
std::optional<float> wayToTouch(const Sign& sign, const std::vector<Rect>& body, float aside, bool isAbove) {
    std::optional<float> way;
    for (const Rect& plate : sign.plates())
        for (const Rect& band : body) {
            if (plate.x + aside >= band.x + band.w || band.x >= plate.x + aside + plate.w) continue;
            const float clear = isAbove ? band.y + band.h - plate.y : band.y - plate.y - plate.h;
            way = !way ? clear : isAbove ? std::max(*way, clear) : std::min(*way, clear);
        }
    return way;
}

/// The bands that can be touched first from that side.
std::vector<Rect> outline(const std::vector<Rect>& body, bool isAbove) {
    std::vector<Rect> outer;
    std::ranges::copy_if(body, std::back_inserter(outer), [&](const Rect& band) {
        return std::ranges::none_of(body, [&](const Rect& other) {
            const bool isBefore = isAbove ? other.y + other.h > band.y + band.h : other.y < band.y;
            return isBefore && other.x <= band.x && band.x + band.w <= other.x + other.w;
        });
    });
    return outer;
}

float distanceTo(const Rect& sign, const SignGround::Figure& figure) {
    const Vec2 low(sign.x, sign.y), high = low + Vec2(sign.w, sign.h);
    const Vec2 foot(figure.box.x + figure.box.w / 2, figure.box.y), top = foot + Vec2(0, figure.box.h);
    return std::min(glm::distance(foot, glm::clamp(foot, low, high)), glm::distance(top, glm::clamp(top, low, high)));
}

/// One would hardly know the field or the beast that is beneath it.
bool hides(const Sign& sign, Vec2 place, const SignGround::Figure& small) {
    constexpr float most = 0.2f;
    float hidden = 0, all = 0;
    for (const Rect& plate : sign.plates()) hidden += areaOn(movedTo(place, plate), small.inSight, small.foot);
    for (const Rect& band : small.body) all += band.w * band.h;
    return hidden > most * all;
}
}  // namespace

Sign::Sign(const engine::Node& node) {
    add(node, {0, 0});
    box_ = boxAround(plates_);
}

void Sign::add(const engine::Node& node, Vec2 origin) {
    constexpr float rim = 1;  // in which nothing is painted
    for (const auto& child : node.children()) {
        if (!child->visible() || dynamic_cast<const engine::Text*>(child.get())) continue;
        const Rect box = movedTo(origin, child->box());
        if (box.w > 0) plates_.push_back(grown(box, -rim));  // the others only hold some
        add(*child, {box.x, box.y});
    }
}

float Sign::shareOn(const std::vector<Rect>& boxes, Vec2 place) const {
    float covered = 0;
    for (const Rect& box : boxes) covered += areaOn(box, plates_, place);
    return covered / areaOn(box_, plates_, {0, 0});
}

SignGround::Figure& SignGround::add(Figure figure) {
    figure.box = movedTo(figure.foot, boxAround(figure.body));
    return figures_.emplace_back(figure);
}

/// What the interface and the figures before it leave of it.
void SignGround::look(Figure& figure) const {
    constexpr float step = 6;
    std::vector<Rect> hidden, inRow;
    for (const MapCover& cover : covers_)
        if (!cover.isSheer && VeskDRectIntersectsRect(figure.box, cover.box)) hidden.push_back(cover.box);
    for (const Figure& other : figures_)
        if (other.foot.y < figure.foot.y && VeskDRectIntersectsRect(figure.box, other.box))
            for (const Rect& band : other.body) hidden.push_back(movedTo(other.foot, band));
    float all = 0, seen = 0, aside = 0;
    for (const Rect& band : figure.body)
        for (float y = band.y; y < band.y + band.h; y += step) {
            const float row = figure.foot.y + y + step / 2;
            inRow.clear();
            std::ranges::copy_if(hidden, std::back_inserter(inRow), [=](const Rect& box) { return box.y <= row && row < box.y + box.h; });
            std::ranges::sort(inRow, {}, &Rect::x);
            auto next = inRow.begin();
            float hiddenTo = -INFINITY;
            for (float x = band.x; x < band.x + band.w; x += step) {
                const Vec2 at(figure.foot.x + x + step / 2, row);
                ++all;
                for (; next != inRow.end() && next->x <= at.x; ++next) hiddenTo = std::max(hiddenTo, next->x + next->w);
                if (at.x <= hiddenTo || !view_.contains(at)) continue;
                ++seen;
                aside += x + step / 2;
                Rect* last = figure.inSight.empty() ? nullptr : &figure.inSight.back();
                if (last && last->y == y && last->x + last->w == x) last->w += step;
                else figure.inSight.push_back({x, y, step, step});
            }
        }
    if (!seen) return;
    figure.seen = seen / all;
    figure.aside = aside / seen;
}

SignGround::Surroundings SignGround::around(const Rect& area) const {
    Surroundings found;
    for (const MapCover& cover : covers_)
        if (VeskDRectIntersectsRect(area, cover.box)) found.covers.push_back(cover.box);
    for (const Figure& figure : figures_)
        if (VeskDRectIntersectsRect(area, figure.box) || (figure.sign && VeskDRectIntersectsRect(area, *figure.sign)))
            found.figures.push_back(&figure);
    return found;
}

bool SignGround::isFree(const Sign& sign, Vec2 place, const Figure& own, float margin, const Surroundings& around) const {
    const Rect box = movedTo(place, sign.box()), wide = grown(box, margin);
    if (!VeskDRectFullInRect(view_, wide, true)) return false;
    if (std::ranges::any_of(around.covers, [&](const Rect& cover) { return VeskDRectIntersectsRect(wide, cover); })) return false;
    const auto isNear = [&](const Figure* other) {
        return other->sign &&
               VeskDRectIntersectsRect(grown(box, (own.isSmall && other->isSmall ? levelsApart : namesApart) * margin), *other->sign);
    };
    if (std::ranges::any_of(around.figures, isNear)) return false;
    return std::ranges::none_of(around.figures, [&](const Figure* figure) {
        if (figure == &own || !VeskDRectIntersectsRect(box, figure->box)) return false;
        if (figure->isSmall) return hides(sign, place, *figure);
        return std::ranges::any_of(sign.plates(), [&](const Rect& plate) {
            const Rect there = movedTo(place - figure->foot, plate);
            return std::ranges::any_of(figure->body, [&](const Rect& band) { return VeskDRectIntersectsRect(there, band); });
        });
    });
}

/// One takes a name for that of the castle on which it lies, else a sign for that of the castle in whose shield it hangs, else of the
/// figure that has its foot or its top nearest to it and no sign that is nearer. No level touches a shield in which its field doesn't
/// stand.
bool SignGround::readsAs(const Figure& own, const Rect& sign) const {
    constexpr float clearly = 4;
    const Vec2 middle(sign.x + sign.w / 2, sign.y + sign.h / 2);
    const auto isIn = [](const std::vector<Rect>& bands, const Figure& figure, Vec2 at) {
        return std::ranges::any_of(bands, [&](const Rect& band) { return band.contains(at - figure.foot); });
    };
    const auto hangsIn = [&](const Figure& other) {
        if (!own.isSmall) return isIn(other.shield, other, middle);
        return areaOn(sign, other.shield, other.foot) > 0 && !isIn(other.shield, other, own.foot);
    };
    const bool isOnOwn = isIn(own.body, own, middle);
    if (isOnOwn && !own.isSmall) return true;
    const float away = distanceTo(sign, own) + clearly;
    return std::ranges::none_of(figures_, [&](const Figure& other) {
        if (other.foot == own.foot || !isSeen(other)) return false;  // itself, or its tent
        if (hangsIn(other)) return true;
        if (isOnOwn || other.isSmall != own.isSmall) return false;
        const float otherAway = distanceTo(sign, other);
        return otherAway < away && !(other.sign && distanceTo(*other.sign, other) < otherAway);
    });
}

float SignGround::costOfPlace(const Sign& sign, Vec2 place, const Figure& own) const {
    constexpr float onSmall = 110, inShield = 250, inRow = 90, apart = 36;
    float cost = 0;
    const Rect box = movedTo(place, sign.box()), row{box.x - apart, box.y, box.w + 2 * apart, box.h};
    const auto isInRow = [&](const MapCover& cover) { return cover.box.w > box.w && VeskDRectIntersectsRect(row, cover.box); };
    if (!own.isSmall && std::ranges::any_of(covers_, isInRow)) cost += inRow;  // it would read on from that bar
    for (const Figure& other : figures_) {
        if (&other == &own) continue;
        if (!other.isSmall) cost += own.isSmall ? 0 : inShield * sign.shareOn(other.shield, place - other.foot);
        else if (VeskDRectIntersectsRect(box, other.box)) cost += onSmall * sign.shareOn(other.inSight, place - other.foot);
    }
    return cost;
}

/// Right beneath its figure; else a little aside or lower, on the foot of its own walls, or above it.
std::optional<SignPlace> SignGround::best(const Sign& sign, const Figure& figure) const {
    const float step = isMoving_ ? 8 : 4;
    constexpr float rise = 6, margin = 5, farthestOff = 24, highestOnWalls = 138, farthestAsideAbove = 48;
    // What it costs.
    constexpr float aside = 1.2f, upOrDown = 1.6f, onWalls = 10;
    const float farthestAside = std::max(72.f, sign.box().w / 2);  // of the middle of what is seen
    const float above = figure.isSmall ? 80 : 120;
    const float lean = figure.isSmall ? 12 : 2;  // on its figure

    const float reach = farthestAside + std::abs(figure.aside) + highestOnWalls + sign.box().w + sign.box().h + namesApart * margin;
    const Surroundings near = around(grown(figure.box, reach));
    const std::vector<Rect> under = outline(figure.body, false), over = outline(figure.body, true);
    std::optional<SignPlace> best;
    const auto consider = [&](Vec2 way, float cost) {
        const Vec2 place = figure.foot + way;
        if ((best && cost >= best->cost) || !isFree(sign, place, figure, margin, near) || !readsAs(figure, movedTo(place, sign.box())))
            return;
        cost += costOfPlace(sign, place, figure);
        if (!best || cost < best->cost) best = {way, cost};
    };
    for (float away = 0; away <= farthestAside && (!best || away * aside < best->cost); away += step)
        for (const float x : {figure.aside + away, figure.aside - away}) {
            const float left = figure.foot.x + x + sign.box().x - margin;
            if (left < view_.x || left + sign.box().w + 2 * margin > view_.x + view_.w) continue;
            if (const auto beneath = wayToTouch(sign, under, x, false))
                for (float off = 0; off <= highestOnWalls; off += rise) {  // the cheapest first: then most others needn't be tried
                    const float cost = away * aside + off * upOrDown;
                    if (off <= farthestOff) consider({x, *beneath + lean - off}, cost);
                    if (off > 0) consider({x, *beneath + lean + off}, cost + onWalls);
                }
            if (away > farthestAsideAbove) continue;
            if (const auto onTop = wayToTouch(sign, over, x, true))
                for (float up = 0; up <= farthestOff; up += rise) consider({x, *onTop - lean + up}, away * aside + up * upOrDown + above);
        }
    return best;
}

std::optional<SignPlace> SignGround::place(const Sign& sign, Figure& figure, std::optional<SignPlace> had) {
    constexpr float clearly = 10, more = 0.2f;
    for (; looked_ < figures_.size(); ++looked_) look(figures_[looked_]);
    figure.noRoomAt = std::min(figure.noRoomAt, figure.seen);
    if (!isSeen(figure) || sign.plates().empty()) return {};
    const auto isStillFree = [&](Vec2 place) { return isFree(sign, place, figure, 0, around(movedTo(place, sign.box()))); };
    const bool isPushed = had && !isStillFree(figure.foot + had->fromFoot);
    if (isPushed) had = {};
    std::optional<SignPlace> place = had;
    if (!isMoving_ || isPushed || (!had && figure.seen >= figure.noRoomAt + more))
        if (const auto found = best(sign, figure); found && (!had || found->cost + clearly < had->cost)) place = found;
    if (place) figure.sign = movedTo(figure.foot + place->fromFoot, sign.box());
    else figure.noRoomAt = figure.seen;
    return place;
}
