#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/input/touch.h"
#include "screens/city/mainCityView.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"

/// Neither a bubble nor a flag nor a neighbour takes the tap.
TEST(City, EachBuildingAnswersInItsMiddle) {
    TestClient client;
    client.command("cheat city 130 60");
    client.wait(6);
    auto& city = *dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView("mainCityView"));
    int64_t answered = 0;
    city.takesTap = [&](int64_t index) { return answered = index, true; };
    for (const cityBuildBaseEntity* build : city.buildsOf()) {
        const int64_t index = build->getBuildIndex();
        const engine::Node* area = city.getBuildBtnByIndex(index);
        if (!area) continue;
        city.viewScrollView->lookAt(city.footOf(index), 1);
        VeskDRemoveAllPanelFromManager();  // the city's news
        client.wait(0.6f);                 // he sees what has come under his finger
        const engine::Vec2 middle = area->toWorld({area->size().w / 2, area->size().h / 2});
        if (middle.y < 250 || middle.y > 750) continue;  // under the bars
        engine::input::press(middle), engine::input::lift(middle);
        EXPECT_EQ(std::exchange(answered, 0), index) << "building " << build->getBuildBid();
    }
}
