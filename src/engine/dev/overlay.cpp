#include "engine/dev/overlay.h"

#include <unistd.h>

#include <ctime>
#include <fstream>

#include "engine/dev/commands.h"
#include "engine/input/touch.h"
#include "engine/render/render.h"
#include "engine/render/target.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"

namespace engine {
namespace {
constexpr int aboveAll = 1'000'000;
constexpr float refreshSeconds = 0.25f;

double processorSeconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) + double(now.tv_nsec) * 1e-9;
}
long residentMegabytes() {
    long all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * sysconf(_SC_PAGESIZE) >> 20;
}

class OverlayNode : public Node {
public:
    OverlayNode()
        : outlines_(add(create<Shapes>())), names_(add(create<Node>())), back_(add(create<Panel>())), numbers_(add(create<Text>())) {
        setGlobalZ(aboveAll);
        back_.setBackground(Colour::hex(0x0a0d30), 180);
        numbers_.setStyle({.size = 15, .align = Align::Left});
        numbers_.setAnchor({0, 0});
        numbers_.setPosition({6, 4});
    }
    void show(Overlay kind) {
        outlines_.clear();
        names_.removeChildren();
        nodes_ = 0;
        walk(scene(), kind);
        const uint64_t steps = std::max<uint64_t>(1, stepCount() - lastStep_);
        const double used = processorSeconds();
        char text[120];
        std::snprintf(text, sizeof text, "%.1f ms   %d draws   %d nodes   %ld MB", (used - lastUsed_) * 1000 / double(steps),
                      lastFrame().calls, nodes_, residentMegabytes());
        numbers_.setText(text);
        back_.setSize({numbers_.drawnSize().w + 12, numbers_.drawnSize().h + 8});
        lastStep_ = stepCount(), lastUsed_ = used;
    }

private:
    void walk(const Node& node, Overlay kind) {
        if (!node.visible() || &node == this) return;
        ++nodes_;
        if (kind == Overlay::Outlines && node.size().w > 0 && node.size().h > 0) outline(node);
        if (const auto* text = kind == Overlay::Marks ? dynamic_cast<const Text*>(&node) : nullptr)
            for (const TextHit& mark : text->marks()) outline(node, mark.rect, {0, 0, 255});
        for (const Ref<Node>& child : node.children()) walk(*child, kind);
    }
    std::array<Vec2, 4> outline(const Node& node, Rect area, Colour colour) {
        const auto& [x, y, w, h] = area;
        const std::array corners{node.toWorld({x, y}), node.toWorld({x + w, y}), node.toWorld({x + w, y + h}), node.toWorld({x, y + h})};
        for (size_t i = 0; i < corners.size(); ++i) outlines_.line(corners[i], corners[(i + 1) % 4], 1, colour, 200);
        return corners;
    }
    void outline(const Node& node) {
        const auto* panel = dynamic_cast<const Panel*>(&node);
        const Colour colour = panel && panel->clips()            ? Colour{255, 90, 90}
                              : dynamic_cast<const Text*>(&node) ? Colour{255, 220, 60}
                              : touchMode(node) != Touch::Off    ? Colour{90, 255, 120}
                                                                 : Colour{150, 170, 255};
        const Size size = node.size();
        const auto corners = outline(node, {0, 0, size.w, size.h}, colour);
        if (node.name.empty() || size.w < 30) return;
        Text& name = names_.add(create<Text>());
        name.setStyle({.size = 10, .colour = colour, .align = Align::Left, .outline = 1});
        name.setAnchor({0, 1});
        name.setPosition(corners[3] + Vec2(2, -1));
        name.setText(node.name);
    }

    Shapes& outlines_;
    Node& names_;
    Panel& back_;
    Text& numbers_;
    int nodes_ = 0;
    uint64_t lastStep_ = 0;
    double lastUsed_ = 0;
};

const bool registered = [] {
    addCommand("overlay", "off, numbers, outlines or marks", [](std::span<const std::string> words) -> std::string {
        static const std::map<std::string, Overlay> kinds = {
            {"off", Overlay::Off}, {"numbers", Overlay::Numbers}, {"outlines", Overlay::Outlines}, {"marks", Overlay::Marks}};
        const auto kind = words.empty() ? kinds.end() : kinds.find(words[0]);
        if (kind == kinds.end()) return "off, numbers, outlines or marks";
        setOverlay(kind->second);
        return words[0];
    });
    return true;
}();
}  // namespace

static Overlay shownKind = Overlay::Off;
Overlay overlay() { return shownKind; }

void setOverlay(Overlay kind) {
    shownKind = kind;
    static Ref<OverlayNode>& shown = *new Ref<OverlayNode>;
    const OwnerId owner = ownerKey("overlay");
    scheduler().cancelAll(owner);
    if (shown) shown->remove();
    shown = nullptr;
    if (kind == Overlay::Off) return;
    shown = create<OverlayNode>();
    const auto refresh = [kind](float) {
        if (!shown->inScene()) scene().add(shown);  // another scene was shown
        shown->show(kind);
    };
    refresh(0);
    scheduler().every(owner, refreshSeconds, refresh);
}
}  // namespace engine
