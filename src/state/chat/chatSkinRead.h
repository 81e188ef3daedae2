#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "base/constants/chatClientDef.h"
#include "engine/object/types.h"

namespace engine {
class Cells;
}

/// How chats are dressed: bubbles with their ornaments, frames around portraits, and what is worn on them.
namespace chatSkinRead {
/// Distances from the edges of a box.
struct Sides {
    float left = 0, right = 0, top = 0, bottom = 0;
};
/// What bubbles, frames and head wears have in common. Pictures that don't come with the client are downloaded by their names.
struct Skin {
    int64_t id = 0;
    int64_t dress = 0;  // that brings it
    int restype = gChatResType::localType;
    bool isLocal() const { return restype == gChatResType::localType; }
};

/// All sides are those of a bubble whose portrait stands on its right.
struct BubbleCfg : Skin {
    std::string rightbg, leftbg;  // leftbg: beside a portrait on the left, if the mirrored picture won't do
    Sides margin, padding, bottompadding;
    engine::Rect capinsets;        // of a painted sheet: what may be stretched
    std::vector<int64_t> widgets;  // its ornaments
    engine::Colour fontcolor_rgb, bottomcolor_rgb, linkcolor, audiocolor_rgb, audioplaycolor_rgb;
    float fontsize = 22, bottomfontsize = 20;
    void read(const engine::Cells& cells);
};
/// A bubble's ornament. Its middle stands so far from the edges; 0: that edge doesn't count.
struct BubbleWidget {
    int64_t id = 0;
    std::string widgettype;       // Sprite, Animation
    std::string rightbg, leftbg;  // an animation's frames have one number in their name
    Sides padding;
    struct Param {
        float scale = 1;
        int astart = 0, aend = 0;
    } param;
    void read(const engine::Cells& cells);
};
struct AvatarFrameCfg : Skin {
    std::string img;
    int index = 0;  // some pictures sit higher than others
    void read(const engine::Cells& cells);
};
struct HeadWearCfg : Skin {
    std::string img;
    float scale = 1, imgHeight = 0;
    engine::Vec2 offset{0};  // of its middle from that of the portrait's upper edge
    void read(const engine::Cells& cells);
};

// Null, or 0, for what the tables don't know.
const BubbleCfg* getBubbleCfg(int64_t id);
const BubbleWidget* getBubbleWidget(int64_t bubble, int64_t widget);
const AvatarFrameCfg* getAvatarFrameCfg(int64_t id);
const HeadWearCfg* getHeadWearCfg(int64_t id);
int64_t getBubbleIDByCid(int64_t dress);
int64_t getHeadIDByCid(int64_t dress);
int64_t getHeadWearIDByCid(int64_t dress);

const std::vector<BubbleCfg>& bubble_cfg();
const std::vector<AvatarFrameCfg>& avatarframe_cfg();
const std::vector<HeadWearCfg>& headwear_cfg();
}  // namespace chatSkinRead
