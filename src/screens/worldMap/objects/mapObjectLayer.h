#pragma once
#include <limits>
#include <map>
#include <span>

#include "screens/worldMap/objects/mapKind.h"
#include "screens/worldMap/objects/signGround.h"

/// Gives views to the objects in sight, and keeps those of the others for the next that come.
class MapObjectLayer {
public:
    MapObjectLayer(engine::Node& pictures, engine::Node& signs) : pictures_(pictures), signs_(signs) {}
    void show(std::span<const MapObject> objects);
    /// Also those that are the same: names, shields and switches are no part of an object.
    void showAgain();
    /// Names and levels stand where they are seen whole: within the view, and beneath none of the covers. While the map moves each stays
    /// on its side as long as it can.
    void arrangeSigns(const engine::Rect& view, std::span<const MapCover> covers, bool isMoving);
    /// They wait until it is known how much room each figure takes: ask again.
    bool awaitsBodies() const { return awaitsBodies_; }
    mapObjectView* viewOf(int64_t id) const;
    /// The one whose name, level or figure is seen at that point of the screen. Only figures before that depth hide what stands there.
    const MapObject* objectAt(engine::Vec2 onScreen, float depth = -std::numeric_limits<float>::infinity()) const;
    /// The one that is meant by a finger on free ground: it just misses the figure, or a shield lies over the finger and that tile's
    /// middle.
    const MapObject* objectMeantAt(engine::Vec2 onScreen, engine::Vec2 middleOfTile) const;

private:
    struct Shown {
        MapObject object;
        engine::Ref<mapObjectView> view;
        bool isNew = true;
        std::optional<SignPlace> signsAt;  // none: they have no room
        float noRoomAt = 0;                // as their figure has it

        void putSigns(std::optional<SignPlace> at);
    };
    engine::Ref<mapObjectView> place(const MapObject& object);

    engine::Node& pictures_;
    engine::Node& signs_;
    std::map<int64_t, Shown> shown_;                        // by id
    std::multimap<int, engine::Ref<mapObjectView>> spare_;  // by type
    bool awaitsBodies_ = false;
};
