#pragma once
#include <string_view>

#include "base/records/chatRecord.h"
#include "engine/widget/widgets.h"

/// A sender's titles. A portrait's cap, a bubble and an emoticon's bubble each follow the one that they value most.
struct RoyalTitles {
    bool isKing = false, isLegendKing = false, isLegendForSepKing = false, isHegemon = false;

    static RoyalTitles of(const ChatRecord& record) {
        return {record.isKing, record.isLegendKing, record.isLegendForSepKing, record.isHegemon};
    }
    bool isLegend() const { return isLegendKing || isLegendForSepKing; }
    bool any() const { return isKing || isLegend() || isHegemon; }
};

/// The bubbles of the earlier rows. Each is drawn for a portrait on either side.
enum class Bubble { Plain, King, Legend, Hegemon };
struct BubbleLook {
    float arrow, far, top, bottom;  // between its edges and its words; the arrow points to the portrait
    float least;                    // its lowest height with words in it
    engine::Rect left, right;       // what stretches, by the portrait's side; from the picture's upper left
    engine::Colour time;
};
const BubbleLook& lookOf(Bubble bubble);
std::string_view pictureOf(Bubble bubble, bool isOwn, int align);
/// Puts on the picture's look; with `lift` it is so much higher than the part. Royal ones stand a little away from the portrait.
void shapeBubble(engine::Image& picture, Bubble bubble, int align, engine::Size part, float lift = 0);

/// What a message says, in its bubble. The node is as large as the bubble.
class playerBubble : public engine::Node {
public:
    playerBubble() : imgBg_(add(engine::create<engine::Image>())) { imgBg_.setAnchor({0.5f, 0}); }
    /// On the bubble as it is drawn.
    bool getIsTouchPointInPlayer(engine::Vec2 world) const { return imgBg_.contains(world); }

protected:
    engine::Image& imgBg_;
};

/// On a bubble's corner away from the portrait a king's cap, and at the other one a tail. Made when a king first speaks.
class RoyalCap {
public:
    RoyalCap(engine::Node& part, float below, float tailZ) : part_(part), below_(below), tailZ_(tailZ) {}
    void show(int align);  // the part has its size
    void hide();

private:
    engine::Node& part_;
    float below_, tailZ_;
    engine::Ref<engine::Image> cap_, tail_;
};
