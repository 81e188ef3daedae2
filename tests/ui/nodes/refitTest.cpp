/*
 * Checks that screens follow a change of the window's height. Each is opened twice, once at the
 * final height and once at another, then the window is resized and the places of the nodes are
 * compared. The first run thus serves as the measure, and no coordinates are written down by hand.
 * A second test covers nodes that were outside the scene during the resize and can fit themselves
 * only on entering it.
 */
#include "ui/nodes/refit.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "engine/loop/window.h"
#include "ui/panels/panels.h"

using engine::Node;

namespace {
/// Where everything on the screen stands, by its path. Further down are ornaments that move by themselves.
using Places = std::map<std::string, std::string>;
void collect(const Node& node, const std::string& path, Places& places, int depth = 0) {
    if (depth == 4) return;
    int number = 0;
    for (const auto& child : node.children()) {
        // Siblings may share a name, so their number in the row keeps the paths apart; otherwise
        // one would overwrite the other.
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
    const auto placesAfter = [](const std::string& screen, float openedAt) {
        TestClient client("en", openedAt);
        if (screen != "mainUI") client.open(screen);
        client.wait(1);
        const engine::Size pixels = engine::windowPixels();
        // The design is 640 wide, so the new height keeps the window's own width: a window 320
        // pixels wide would become 568 high.
        engine::resizeWindow({pixels.w, pixels.w * 1136 / 640});
        client.wait(1);
        return placesOf(screen);
    };
    for (const std::string screen :
         {"mainUI", "bagView", "itemSingleUse", "commonPromptBox", "buildCreatePanel", "buildCreateInfoPanel", "gallery",
          "buildMoreInfoPanel", "cityBuildFirstFight", "animationNPC", "soldiersCampView", "gameIdleGuideView", "rechargeView", "lordView",
          "buildUpgradeStatueBrave", "buildStatueBraveInfoPanel", "commonHelpMsgBox", "commonFixPopWindow"}) {
        const Places wanted = placesAfter(screen, 1136);
        Places fitted = placesAfter(screen, 960);
        // An empty map would let the loop below pass without comparing anything.
        EXPECT_FALSE(wanted.empty()) << screen;
        // A node missing after the resize gives an empty string and fails here; an additional one
        // goes unnoticed.
        for (const auto& [path, place] : wanted) EXPECT_EQ(fitted[path], place) << screen << path;
    }
}

TEST(Refit, WhatMissedAResizeFitsItselfWhenItEnters) {
    TestClient client("en", 960);
    const auto cover = engine::create<Node>();
    fillScreen(*cover);
    // Both nodes are made before the resize but added after it, so the news of it can't reach them
    // through the scene.
    const auto bag = VeskDCreatePanel("bagView");
    const engine::Size pixels = engine::windowPixels();
    engine::resizeWindow({pixels.w, pixels.w * 1136 / 640});
    engine::scene().add(cover);
    engine::scene().add(bag);
    EXPECT_EQ(cover->size().h, 1136);
    EXPECT_EQ(bag->node().box().y, 0);
    EXPECT_EQ(bag->node().box().h, 1136);
}
