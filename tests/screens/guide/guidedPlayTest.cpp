#include <gtest/gtest.h>

#include "app/testClient.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "state/city/cityCtrl.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "ui/panels/panelManager.h"

// A new player who taps nothing but what a hand points at, and reads what the guide says.

namespace {
/// What the uppermost hand that can be seen points at: its own place, or the button of the ring that it stands over.
const engine::Node* handIn(const engine::Node& node) {
    const engine::Node* found = nullptr;
    if (!node.visible()) return found;
    if (node.name == "shouzhi") return node.parent();
    for (const auto& child : node.children())
        if (const auto* hand = handIn(*child)) found = hand;
    return found;
}

class Newcomer {
public:
    explicit Newcomer(TestClient& client) : client_(client) {}
    /// Waits until something is to be tapped, and taps it. A screen where nothing more is to be done he leaves. False: nothing comes.
    bool goOn() {
        for (int i = 0; i < 60; ++i) {
            client_.wait(0.5f);
            if (i % 16 == 15 && !client_.panels().empty()) client_.command("back");
            const std::string_view top = VeskDCurrentTopPanelNameFromManager();
            if (top == "gameIdleGuideView") return tap({320, 480});
            if (top == "allianceJoinView") return joinTheFirst();
            for (const char* next : {"btn_pass", "commonAgreementBox/Button_ok", "cityUpgradeUnlockView/Button_go"}) {
                if (!client_.sees(next)) continue;
                client_.tap(next);
                return true;
            }
            const engine::Node* hand = handIn(engine::scene());
            if (!hand) continue;
            const engine::Vec2 at = hand->toWorld({0, 0});
            if (at == last_ || at.y < 0 || at.x < 0 || at.x > 640) {
                last_ = {};
                continue;  // the camera still moves, or the tap needs its time
            }
            last_ = at;
            return tap(at);
        }
        return false;
    }
    std::string where() const {
        const auto task = VeskDGetCtrl<newPlayerTaskCtrl>().getCurTask();
        return "at task " + std::to_string(task ? task->task.id : 0) + ", screens: " + client_.panels();
    }

private:
    /// Nobody points at an alliance: he chooses.
    bool joinTheFirst() {
        for (const char* step : {"tap allianceFirstJoinView/Button_join", "tap Top_ScrollView_list/row:1", "tap Button_join", "home"})
            client_.command(step);
        return true;
    }
    bool tap(engine::Vec2 at) {
        client_.command("tap " + std::to_string(at.x) + " " + std::to_string(at.y));
        return true;
    }
    TestClient& client_;
    engine::Vec2 last_{0};
};
}  // namespace

TEST(GuidedPlay, LeadsThroughTheFirstChapters) {
    constexpr int64_t firstOfChoices = 4103400;
    TestClient client;
    cityBuildFunction::isNeedFirstFight = true;  // as in a window
    client.command("logout");
    for (int tries = 0; tries < 50 && !Realm::running().uid(); ++tries) client.wait(0.2f);
    Newcomer player(client);
    auto& tasks = VeskDGetCtrl<newPlayerTaskCtrl>();
    for (int taps = 0; taps < 300 && tasks.getCurChapterID() < firstOfChoices; ++taps) {
        ASSERT_TRUE(player.goOn()) << "nothing points anywhere after " << taps << " taps, " << player.where();
    }
    EXPECT_EQ(tasks.getCurChapterID(), firstOfChoices) << player.where();
    EXPECT_GE(VeskDGetCtrl<cityCtrl>().getCastleLevel(), 5);
    cityBuildFunction::isNeedFirstFight = false;
}
