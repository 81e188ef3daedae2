#include "ui/phone/device.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "ui/phone/simulatedPhone.h"

TEST(Device, ANoticeTakesThePlaceOfTheOneBefore) {
    const auto pending = [] { return engine::ask("notices", "pending")->items().size(); };
    engine::ask("notices", "clear");
    VeskDAddNotice(90.2, "HARVEST", "Ready");
    VeskDAddNotice(3600, "HARVEST", "Ready again");
    EXPECT_EQ(pending(), 2u);
    VeskDAddNotice(3600, "HARVEST", "Ready again", {.isCoverOld = true});
    ASSERT_EQ(pending(), 1u);
    engine::ask("notices", "clear");
}

TEST(Device, ShakesAreHeardUntilTheOwnerIsGone) {
    engine::Stage stage;
    auto& view = stage.root().add(engine::create<engine::Node>());
    int shakes = 0, tilts = 0;
    VeskDShackON(view, [&] { ++shakes; });
    VeskDAddShakeOffsetHandl([&](engine::Vec3 pull) { tilts = int(pull.x); }, "test");
    const auto shake = [&](float strength = 3.5f) {
        engine::input::tilt({0, 0, 0});
        stage.steps(130);  // what a shake silenced is heard again
        engine::input::tilt({strength, 0, 0});
        stage.steps(3);
    };
    shake();
    EXPECT_EQ(shakes, 1);
    EXPECT_EQ(tilts, 3500);
    engine::input::tilt({0, 0, 0});
    stage.steps(3);
    EXPECT_EQ(shakes, 1) << "too soon";
    shake(3.4f);
    EXPECT_EQ(shakes, 1) << "too weak";

    const auto kept = view.detach();
    shake();
    engine::input::tilt({0, 0, 0});
    stage.root().add(kept);
    stage.steps(2);
    EXPECT_EQ(shakes, 1) << "that was while it was away";
    shake();
    EXPECT_EQ(shakes, 2) << "it hears again";

    view.remove();
    VeskDDelShakeOffsetHandl("test");
    engine::input::tilt({1, 0, 0});
    stage.steps(130);
    EXPECT_EQ(shakes, 2);
    EXPECT_EQ(tilts, 3500);
}

TEST(Device, ALogoutEndsWhatWasToldOfShakes) {
    engine::Stage stage;
    auto &before = stage.root().add(engine::create<engine::Node>()), &after = stage.root().add(engine::create<engine::Node>());
    std::string heard;
    VeskDShackON(before, [&] { heard += "before "; });
    ShackModule::unload();
    VeskDShackON(after, [&] { heard += "after"; });
    engine::input::tilt({0, 0, 0});
    stage.steps(4);
    engine::input::tilt({4, 0, 0});
    stage.steps(4);
    EXPECT_EQ(heard, "after");
}

TEST(Device, PhonesCopyThroughTheirOwnSide) {
    SimulatedPhone& phone = SimulatedPhone::running();
    for (const auto& [platform, method] :
         {std::pair(engine::Platform::Android, "JavaUtils.copy"), {engine::Platform::Ios, "ObjcUtils.copyString"}}) {
        phone.start(platform);
        VeskDCopyText("");
        VeskDCopyText("سلام");
        ASSERT_EQ(phone.count(method), 1);
        EXPECT_EQ(SimulatedPhone::argument(phone.log().back(), 0, "text"), "سلام");
    }
    phone.stop();
}

TEST(Device, TheTiltSensorRestsWhenNobodyListens) {
    engine::Stage stage;
    std::string heard;
    const auto listen = [&](const char* sign) {
        return [&heard, sign](engine::Vec3 pull) { heard += sign + std::to_string(int(pull.x)) + " "; };
    };
    VeskDAddShakeOffsetHandl(listen("A"), "A");
    VeskDAddShakeOffsetHandl(listen("B"), "B");
    VeskDAddShakeOffsetHandl(listen("C"), "A");
    engine::input::tilt({0.25f, 0, 0});
    stage.steps();
    EXPECT_EQ(heard, "B250 C250 ");
    shakeOffsetModule::setAccelerometerInterval(0.1f);
    heard.clear();
    stage.steps(12);
    EXPECT_EQ(heard, "B250 C250 B250 C250 ");
    VeskDAddShakeOffsetHandl(listen("B"), "B");
    heard.clear();
    stage.steps(2);
    EXPECT_EQ(heard, "C250 B250 C250 B250 ") << "whoever begins to listen gets every sample";
    VeskDDelShakeOffsetHandl("A");
    VeskDDelShakeOffsetHandl("B");
    heard.clear();
    stage.steps(3);
    EXPECT_EQ(heard, "");
    EXPECT_TRUE(shakeOffsetModule::getShackPanel()) << "the layer stays";
}
