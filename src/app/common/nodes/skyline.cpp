#include "app/common/nodes/skyline.h"

#include "app/core/lists.h"
#include "engine/list/scrollView.h"
#include "engine/scene/overlaps.h"
#include "engine/text/text.h"

using engine::Node;

namespace {
struct Stretch {
    float foot = 0, top = 0, width = 0;
};

/// How high stands what is seen of a node. What scrolls fills its view; of what may lie over other things only whole landscapes count.
void gatherStretches(const Node& node, std::vector<Stretch>& stretches, bool overlaps = false) {
    constexpr engine::Size landscape{600, 200};
    if (!node.visible() || node.opacity() == 0) return;
    overlaps |= engine::overlaps(node);
    const auto* view = dynamic_cast<const engine::ScrollView*>(&node);
    const auto* words = dynamic_cast<const engine::Text*>(&node);
    const bool isFull = view && view->contentSize().h > view->size().h + 1;
    const bool isSeen =
        words ? !words->text().empty() : dynamic_cast<const engine::Sprite*>(&node) || dynamic_cast<const engine::Control*>(&node);
    if ((isFull || isSeen) && (!overlaps || (node.size().w > landscape.w && node.size().h > landscape.h))) {
        const engine::Vec2 foot = node.toWorld({0, 0}), top = node.toWorld({node.size().w, node.size().h});
        stretches.push_back({foot.y, top.y, top.x - foot.x});
    }
    if (isFull) return;
    for (const engine::Ref<Node>& child : node.children()) gatherStretches(*child, stretches, overlaps);
}

/// What stands on which ground: a low picture, and a high one where there is so much room.
struct Landscape {
    std::string_view ground, low, high;
    float highNeeds;       // its sky may be hidden
    float edge = 0;        // of the ground, which stays free
    float lowNeeds = 130;  // its upper part has to be seen, what is lower may be hidden
};
constexpr std::string_view palace = "bg_skyline";
constexpr Landscape landscapes[] = {{"bg_screen", palace, "bg_skyline_high", 410},
                                    {"bg_war", palace, "bg_skyline_high", 410},
                                    {"war_deep", {}, "war_reef", 260},
                                    {"bg_season_tile", palace, "bg_skyline_high", 410},
                                    {"bg_beast_hall", {}, "bg_beast_offerings", 300},
                                    {"bg_honour_hall", "honour_cup_low", "honour_cup", 440, 0, 318},
                                    {"card", "sheet_dunes", "sheet_desert", 330, 4, 180}};

/// Places for what a screen is about. Whose name holds none of these words has the palace.
constexpr std::string_view harbour[] = {"bg_harbour", "bg_harbour_high"}, camp[] = {"bg_camp", "bg_camp_high"},
                           garden[] = {"bg_garden", "bg_garden_high"}, wall[] = {"bg_wall_walk", "bg_wall_walk_high"};
constexpr std::pair<std::string_view, std::span<const std::string_view, 2>> places[] = {
    {"market", harbour}, {"trade", harbour},  {"Trade", harbour},  {"recharge", harbour}, {"merchant", harbour}, {"Shop", harbour},
    {"Store", harbour},  {"Cart", harbour},   {"Packet", harbour}, {"Treasure", harbour}, {"Exchange", harbour}, {"Warehouse", harbour},
    {"War", camp},       {"Army", camp},      {"Battle", camp},    {"pyramid", camp},     {"arena", camp},       {"troop", camp},
    {"hospital", camp},  {"wargem", camp},    {"Hunt", camp},      {"watchTower", wall},  {"embassy", wall},     {"reinforce", wall},
    {"citybuff", wall},  {"alliance", garden}};

class Skyline : public engine::Sprite {
public:
    explicit Skyline(const Landscape& landscape) : landscape_(landscape) {
        setAnchor({0, 0});
        setOpacity(0);
        engine::setOverlaps(*this);
    }

protected:
    engine::Ref<Node> blank() const override { return engine::create<Skyline>(landscape_); }
    void onEnter() override { wake(); }
    bool tick(float dt) override {
        constexpr float often = 0.1f, fade = 900;
        if ((untilLook_ -= dt) <= 0 && visibleInScene()) {
            untilLook_ = often;
            look();
        }
        setOpacity(std::clamp(opacity() + (hasRoom_ ? fade : -fade) * dt, 0.f, 255.f));
        return true;
    }

private:
    void look() {
        constexpr float seam = 12;            // between a footer and what stands on it
        constexpr float earth = 100;          // the picture's lowest part, which things may hide
        constexpr float tallestFooter = 220;  // what is taller is a list, or a picture of the screen's own
        std::vector<Stretch> stretches;
        const auto& all = parent()->parent()->children();
        for (auto other = std::ranges::find(all, parent(), &engine::Ref<Node>::get) + 1; other != all.end(); ++other)
            gatherStretches(**other, stretches);  // what lies under the ground doesn't count
        std::ranges::sort(stretches, {}, &Stretch::foot);
        const float screen = parent()->toWorld({0, 0}).y;
        float ground = screen, needed = landscape_.lowNeeds, tallest = 0;
        const auto above = std::ranges::find_if(stretches, [&](const Stretch& stretch) {
            if (stretch.foot <= ground + seam && stretch.width > size().w / 2) {
                ground = std::max(ground, stretch.top);
                tallest = std::max(tallest, stretch.top - stretch.foot);
                return false;
            }
            if (stretch.top > ground + earth) return true;
            needed = size().h;
            return false;
        });
        const float room = (above == stretches.end() ? parent()->toWorld({0, parent()->size().h}).y : above->foot) - ground;
        const bool isHigh = room >= landscape_.highNeeds;
        const std::string_view picture = isHigh ? landscape_.high : landscape_.low;
        if (frame() != picture) {
            if (opacity() > 0 || picture.empty()) return void(hasRoom_ = false);
            setFrame(picture);
            setSize({parent()->size().w - 2 * landscape_.edge, size().h});
        }
        hasRoom_ = (isHigh || room >= needed) && tallest <= tallestFooter;
        if (hasRoom_ || opacity() == 0)
            setPosition({landscape_.edge, ground - screen + landscape_.edge - (isHigh ? 0 : std::max(0.f, size().h - room))});
    }

    const Landscape landscape_;
    float untilLook_ = 0;
    bool hasRoom_ = false;
};
}  // namespace

/// The palace gives way to the place of the screen's subject.
static Landscape landscapeFor(Landscape landscape, std::string_view name) {
    const auto place = std::ranges::find_if(places, [=](const auto& each) { return name.find(each.first) != name.npos; });
    if (landscape.low == palace && place != std::end(places)) landscape.low = place->second[0], landscape.high = place->second[1];
    return landscape;
}

void addSkyline(Node& screen, std::string_view name) {
    for (const engine::Ref<Node>& child : screen.children()) {
        const auto* picture = dynamic_cast<const engine::Sprite*>(child.get());
        const auto* landscape = picture ? findIn(landscapes, picture->frame(), &Landscape::ground) : nullptr;
        if (!landscape || picture->size().h < landscape->highNeeds) continue;
        child->add(engine::create<Skyline>(landscapeFor(*landscape, name)));
        return;
    }
}
