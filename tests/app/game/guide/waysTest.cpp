#include <gtest/gtest.h>

#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/scenes.h"
#include "app/constdef/gameDefines.h"
#include "app/game/guide/mildGuideManager.h"
#include "app/records/scenes.h"
#include "app/testClient.h"
#include "app/text/i18n.h"
#include "engine/store/table.h"
#include "state/daily/everydayTaskRead.h"
#include "state/player/guideCtrl.h"

// Behind every "Go" is a place where something can be done.

namespace {
struct Asked {
    std::string way;  // of a task or source, as "2:118"
    void read(const engine::Cells& cells) {
        cells("guideId", way);  // of the alliance's activeness
        cells("guide", way);    // of its mobilization
        cells("quest", way);    // of a source of items
    }
};
std::set<std::string> allWays() {
    std::set<std::string> ways;
    for (const char* name : {"activeTasks", "mobilizationTasks", "sources"}) {
        const engine::Table<Asked> table(name);
        for (const Asked& row : table.rows())
            if (!row.way.empty()) ways.insert(row.way);
    }
    return ways;
}

class Traveller {
public:
    Traveller() {
        client_.command("cheat city 40");
        client_.command("cheat tutorials");
        client_.command("cheat alliance LEO 5");
        client_.wait(1);
    }
    /// Follows the hand until a screen opens, the map is shown, or nothing more is pointed at.
    std::string follow(const std::function<bool()>& start) {
        VeskDRemoveAllPanelFromManager();
        VeskDSendMessage(MESSAGE_MAINSCEN_ONSHOW{VIEW_TYPE_CITY});
        client_.wait(1.5f);
        if (!start()) return "doesn't start";
        for (int taps = 0; taps < 3; ++taps) {
            client_.wait(2);
            if (VeskDCurrentSceneShowView("worldMapView")) return "map";
            if (!client_.panels().empty()) return client_.panels();
            try {
                client_.command("tap hand");
            } catch (const std::runtime_error&) {
                return taps ? "building" : "nothing is pointed at";
            }
        }
        return "building";
    }

private:
    TestClient client_;
};
}  // namespace

TEST(Ways, OfTasksAndSourcesLeadSomewhere) {
    Traveller player;
    for (const std::string& way : allWays()) {
        const std::string end = player.follow([&] { return mildGuideManager::starMildByNewPlayerStringParam(way); });
        EXPECT_TRUE(end != "doesn't start" && end != "nothing is pointed at" && end.find("plainPanel") == end.npos) << way << ": " << end;
    }
    for (const auto& task : everydayTaskRead::tasks()) {
        if (task.jumpType == "none") continue;
        const std::string end = player.follow([&] { return mildGuideManager::starMildByEverydayTaskID(task.type); });
        EXPECT_TRUE(end != "doesn't start" && end != "nothing is pointed at" && end.find("plainPanel") == end.npos)
            << task.type << ": " << end;
    }
}

TEST(Ways, TheGuideHasWordsForEachStep) {
    TestClient client;
    const engine::Table<GuideStep> steps("guideSteps");
    for (const GuideStep& step : steps.rows()) EXPECT_TRUE(hasText("guide_say_" + std::to_string(step.step))) << step.step;
}
