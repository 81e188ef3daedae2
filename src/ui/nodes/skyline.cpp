#include "ui/nodes/skyline.h"

#include <limits>
#include <span>

#include "base/lists.h"
#include "engine/layout/elements.h"
#include "engine/list/virtualList.h"
#include "engine/scene/overlaps.h"
#include "engine/widget/widgets.h"

using engine::Node;

namespace {
/// The list that is seen on a screen, unless it is a narrow one.
const engine::ScrollView* shownList(const Node& node, float least) {
    if (!node.visible() || node.opacity() == 0) return nullptr;
    if (const auto* list = dynamic_cast<const engine::ScrollView*>(&node))
        return list->axis() == engine::ScrollView::Axis::Vertical && list->size().w > least ? list : nullptr;
    for (const engine::Ref<Node>& child : node.children())
        if (const auto* list = shownList(*child, least)) return list;
    return nullptr;
}

/// Not the words at a list's end, which say that there is more.
bool isRow(const Node& node) {
    return node.parent() && dynamic_cast<const engine::VirtualList*>(node.parent()->parent()) && !dynamic_cast<const engine::Text*>(&node);
}

bool isSeen(const Node& node) {
    if (const auto* words = dynamic_cast<const engine::Text*>(&node)) return !words->text().empty();
    if (const auto* picture = dynamic_cast<const engine::Sprite*>(&node)) return !picture->frame().empty();
    return dynamic_cast<const engine::Control*>(&node) || isRow(node);
}

/// The foot of the lowest thing in a node that is seen and reaches above a line. What is meant to lie over others doesn't count.
float lowestAbove(float line, const Node& node) {
    float lowest = std::numeric_limits<float>::max();
    if (!node.visible() || node.opacity() == 0 || (engine::overlaps(node) && !isRow(node))) return lowest;
    if (isSeen(node) && node.toWorld({0, node.size().h}).y > line) lowest = node.toWorld({0, 0}).y;
    for (const engine::Ref<Node>& child : node.children()) lowest = std::min(lowest, lowestAbove(line, *child));
    return lowest;
}

constexpr std::string_view eveningSky = "img_evening_sky";

/// A low picture, and a high one where there is so much room.
struct Landscape {
    std::string_view name, low, high;
    float highNeeds;              // its sky may be hidden
    std::string_view above = {};  // where there is very much room, or nothing in the list
    float edge = 0;               // of the ground, which stays free
    float lowNeeds = 130;         // its upper part has to be seen, what is lower may be hidden
};
constexpr Landscape landscapes[] = {{"palace", "bg_skyline", "bg_skyline_high", 410, eveningSky},
                                    {"harbour", "bg_harbour", "bg_harbour_high", 410, eveningSky},
                                    {"camp", "bg_camp", "bg_camp_high", 410, eveningSky},
                                    {"garden", "bg_garden", "bg_garden_high", 410, eveningSky},
                                    {"wall", "bg_wall_walk", "bg_wall_walk_high", 410, eveningSky},
                                    {"campByDay", "bg_camp", "bg_camp_high", 410},
                                    {"gardenByDay", "bg_garden", "bg_garden_high", 410},
                                    {"reef", {}, "war_reef", 260, "img_shoal"},
                                    {"offerings", {}, "bg_beast_offerings", 300},
                                    {"honour", "honour_cup_low", "honour_cup", 440, {}, 0, 318},
                                    {"desert", "sheet_dunes", "sheet_desert", 330, {}, 4, 180}};

/// The resting place of a list without rows, and what is above a landscape, which takes its place there.
void exchange(Node& node, std::string_view from, std::string_view to) {
    if (auto* picture = dynamic_cast<engine::Sprite*>(&node); picture && picture->frame() == from) picture->setFrame(to);
    for (const engine::Ref<Node>& child : node.children()) exchange(*child, from, to);
}

class Skyline : public engine::Sprite {
public:
    explicit Skyline(const Landscape& landscape) : landscape_(landscape) {
        setAnchor({0, 0});
        setOpacity(0);
        engine::setOverlaps(*this);
        if (landscape.above.empty()) return;
        auto& sky = add(engine::create<Sprite>(landscape.above));
        sky.setAnchor({0.5f, 0});
        sky.setScale(1.6f);
        sky.setOpacity(0);
        engine::setOverlaps(sky);
    }

protected:
    engine::Ref<Node> blank() const override { return engine::create<Skyline>(landscape_); }
    void onEnter() override { wake(); }
    bool tick(float dt) override {
        constexpr float often = 0.1f, fading = 900;
        if (((untilLook_ -= dt) <= 0 || hasRoomForSky_) && visibleInScene()) {
            untilLook_ = often;
            look();
        }
        setOpacity(std::clamp(opacity() + (hasRoom_ ? fading : -fading) * dt, 0.f, 255.f));
        for (const engine::Ref<Node>& sky : children())  // which goes at once: half a moon would look out between new rows
            sky->setOpacity(hasRoomForSky_ ? std::min(sky->opacity() + fading * dt, 255.f) : 0);
        return true;
    }

private:
    /// What it stands on: a card's own foot; on a screen what the layout names, or the footer, on which the list ends.
    const Node* stand(std::span<const engine::Ref<Node>> above) const {
        if (landscape_.edge > 0) return parent();
        if (const Node* named = parent()->parent()->find("Node_landscape", true)) return named;
        for (const engine::Ref<Node>& node : above)
            if (const auto* list = shownList(*node, parent()->size().w / 2)) return list;
        return parent();
    }

    /// It has the room that the lowest row leaves free.
    void look() {
        constexpr float seam = 12;  // between a list and the footer, whose rim may also reach into the list
        const auto& all = parent()->parent()->children();
        const std::span above(std::ranges::find(all, parent(), &engine::Ref<Node>::get) + 1, all.end());
        const float bottom = parent()->toWorld({0, 0}).y, footer = stand(above)->toWorld({0, 0}).y, foot = std::max(bottom, footer - seam);
        float top = parent()->toWorld({0, parent()->size().h}).y;
        for (const engine::Ref<Node>& node : above) top = std::min(top, lowestAbove(footer + seam, *node));
        show(foot - bottom, top - foot);
        constexpr std::string_view restingPlace = "img_empty";
        if (landscape_.above.empty()) return;
        for (const engine::Ref<Node>& node : above)
            exchange(*node, hasRoom_ ? restingPlace : landscape_.above, hasRoom_ ? landscape_.above : restingPlace);
    }

    void show(float foot, float room) {
        const bool isHigh = room >= landscape_.highNeeds;
        const std::string_view picture = isHigh ? landscape_.high : landscape_.low;
        if (frame() != picture) {
            if (opacity() > 0 || picture.empty()) return void(hasRoom_ = false);
            setFrame(picture);
            setSize({parent()->size().w - 2 * landscape_.edge, size().h});
        }
        constexpr float skyAt = 410, skyNeeds = 720;
        hasRoomForSky_ = isHigh && room >= skyNeeds;
        for (const engine::Ref<Node>& sky : children()) sky->setPosition({size().w / 2, skyAt});
        hasRoom_ = isHigh || room >= landscape_.lowNeeds;
        if (hasRoom_ || opacity() == 0)
            setPosition({landscape_.edge, foot + landscape_.edge - (isHigh ? 0 : std::max(0.f, size().h - room))});
    }

    const Landscape landscape_;
    float untilLook_ = 0;
    bool hasRoom_ = false, hasRoomForSky_ = false;
};
}  // namespace

bool addSkyline(Node& ground, std::string_view landscape) {
    const Landscape* known = findIn(landscapes, landscape, &Landscape::name);
    if (known) ground.add(engine::create<Skyline>(*known));
    return known;
}

static const engine::GameAttribute saysLandscape("landscape", [](Node& ground, const engine::Attribute& value) {
    if (!addSkyline(ground, value.as<std::string_view>())) value.report("is unknown");
});
