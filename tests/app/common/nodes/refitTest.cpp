#include "app/common/nodes/refit.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "engine/loop/window.h"

using engine::Node;

namespace {
/// Where everything on the screen stands, by its path. Further down are ornaments that move by themselves.
using Places = std::map<std::string, std::string>;
void collect(const Node& node, const std::string& path, Places& places, int depth = 0) {
    if (depth == 4) return;
    int number = 0;
    for (const auto& child : node.children()) {
        const std::string at = path + "/" + child->name + "#" + std::to_string(++number);
        const engine::Rect box = child->box();
        places[at] = std::to_string(std::lround(box.x)) + " " + std::to_string(std::lround(box.y)) + " " +
                     std::to_string(std::lround(box.w)) + " " + std::to_string(std::lround(box.h));
        collect(*child, at, places, depth + 1);
    }
}
Places placesOf(const std::string& screen) {
    Places places;
    if (const Node* node = play::find(screen)) collect(*node, "", places);
    return places;
}
}  // namespace

TEST(Refit, AnOpenScreenThenStandsAsIfItHadBeenOpenedSo) {
    for (const std::string name : {"mainUI", "bagView", "itemSingleUse", "commonPromptBox", "buildCreatePanel", "gallery",
                                   "buildMoreInfoPanel", "cityBuildFirstFight", "animationNPC"}) {
        const auto show = [&](TestClient& client) {
            if (name != "mainUI") client.open(name);
            client.wait(1);
        };
        Places wanted, fitted;
        {
            TestClient client("en", 1136);
            show(client);
            client.wait(1);  // what moves by itself is then as far
            wanted = placesOf(name);
        }
        {
            TestClient client("en", 960);
            show(client);
            const engine::Size pixels = engine::windowPixels();
            engine::resizeWindow({pixels.w, pixels.w * 1136 / 640});
            client.wait(1);
            fitted = placesOf(name);
        }
        EXPECT_FALSE(wanted.empty()) << name;
        for (const auto& [path, place] : wanted) EXPECT_EQ(fitted[path], place) << name << path;
    }
}
