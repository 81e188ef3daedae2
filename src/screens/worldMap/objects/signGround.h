#pragma once
#include <deque>
#include <optional>
#include <span>
#include <vector>

#include "engine/object/types.h"

namespace engine {
class Node;
}

/// The plates and badges that are seen of a name or a level, from the place of its node.
class Sign {
public:
    explicit Sign(const engine::Node& node);
    const std::vector<engine::Rect>& plates() const { return plates_; }
    const engine::Rect& box() const { return box_; }  // around them
    /// How much of it lies on those boxes when it stands there: 0 to 1.
    float shareOn(const std::vector<engine::Rect>& boxes, engine::Vec2 place) const;

private:
    void add(const engine::Node& node, engine::Vec2 origin);
    std::vector<engine::Rect> plates_;
    engine::Rect box_;
};

struct SignPlace {
    engine::Vec2 fromFoot;  // of its figure
    float cost;             // in points by which it could as well stand aside
};

/// A part of the interface. One sees the map through a sheer one, but would not read a name there.
struct MapCover {
    engine::Rect box;
    bool isSheer = false;
};

/// Finds room for signs, one after the other. Each is seen whole, close to its own figure, and on no other building, sign or button, nor
/// on much of a beast. In another castle's shield a name would read as that castle's.
class SignGround {
public:
    struct Figure {
        engine::Vec2 foot;
        const std::vector<engine::Rect>& body;  // from there
        bool isSmall;                           // a field or a beast, which signs would rather leave free but may cover a little
        std::vector<engine::Rect> shield{};     // from there too
        float noRoomAt = 0;                     // so much of it was seen when its sign last found no room
        engine::Rect box{};
        float seen = 0;                       // how much of it: 0 to 1
        std::vector<engine::Rect> inSight{};  // that part, from its foot
        float aside = 0;                      // from its foot to the middle of what is seen
        std::optional<engine::Rect> sign{};   // where it stands
    };
    SignGround(const engine::Rect& view, std::span<const MapCover> covers, bool isMoving)
        : view_(view), covers_(covers), isMoving_(isMoving) {}
    Figure& add(Figure figure);
    /// Once all figures are there. A sign stays where it was as long as it can while the map moves, and afterwards unless another place is
    /// clearly better; one without room looks for it again when the map rests or clearly more of its figure has come into sight. None:
    /// there is no room, or the figure itself isn't seen.
    std::optional<SignPlace> place(const Sign& sign, Figure& figure, std::optional<SignPlace> had);

private:
    void look(Figure& figure) const;
    /// What may stand in the way of a sign there.
    struct Surroundings {
        std::vector<engine::Rect> covers;
        std::vector<const Figure*> figures;
    };
    Surroundings around(const engine::Rect& area) const;
    bool isFree(const Sign& sign, engine::Vec2 place, const Figure& own, float margin, const Surroundings& around) const;
    bool readsAs(const Figure& own, const engine::Rect& sign) const;
    float costOfPlace(const Sign& sign, engine::Vec2 place, const Figure& own) const;
    std::optional<SignPlace> best(const Sign& sign, const Figure& figure) const;

    engine::Rect view_;
    std::span<const MapCover> covers_;
    bool isMoving_;
    std::deque<Figure> figures_;
    size_t looked_ = 0;  // at so many of them
};
