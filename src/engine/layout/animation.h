#pragma once
#include <pugixml.hpp>

#include "engine/action/action.h"
#include "engine/scene/node.h"

namespace engine {
struct LayoutFile;

/// What the <Timeline> of a layout says.
struct Animation {
    struct Key {
        int frame = 0;
        Ease ease = Ease::Linear;  // towards the next key
        Vec3 value{0};
        std::string text;
    };
    struct Track {
        std::string node;  // "" = the root
        const struct Property* property = nullptr;
        std::vector<Key> keys;
    };
    struct Event {
        int frame = 0;
        std::string name;
    };
    std::vector<Track> tracks;
    std::vector<Event> events;  // by frame
    int last = 0;
};
std::shared_ptr<const Animation> readAnimation(const LayoutFile& file, pugi::xml_node timeline);  // null when it has none
}  // namespace engine
