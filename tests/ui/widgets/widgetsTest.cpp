/*
 * Puts single widgets into the scene of a test client and checks them from the outside, by their
 * texts, pictures, messages and callbacks. Touches are sent either by node name through the client
 * or as raw points to the engine's input, and time must then be run on before the result is read.
 * Many tests fill the same widget twice, because what an earlier filling left behind is the thing
 * to catch. Tips, volumes and the voice room reach beyond the widget itself, so those tests also
 * look at the scene, the engine or a shared object.
 */
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/chat.h"
#include "base/records/scenes.h"
#include "base/settings.h"
#include "base/text/format.h"
#include "engine/loop/loop.h"
#include "engine/phone/phone.h"
#include "state/player/lord.h"
#include "ui/panels/itemTips.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/sound.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonGoldTop.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonIcon.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonItemTips.h"
#include "ui/widgets/controls/commonBtnInstance.h"
#include "ui/widgets/controls/commonIconSliderView.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/controls/OAPButton.h"

using engine::create;

// The default place matters to callers: the tests that press at 350, 550 count on a widget at 300,
// 500, so the finger lands 50 inside it both ways.
template <class W>
static W& stand(engine::Vec2 at = {300, 500}) {
    W& widget = engine::scene().add(create<W>());
    widget.node().setPosition(at);
    return widget;
}

TEST(TitleBar, AShortTitleAfterALongOneHasItsNormalSize) {
    TestClient client;
    auto& bar = stand<commonFramTitle>({0, 800});
    bar.setTitle("The very long name of a screen that tells much more than anybody would ever want to read");
    const engine::Text& title = bar.returnTitle();
    // The size does not include the scale, so the width on the screen is their product. A long
    // title is squeezed by its scale to 460, and the next one must set the scale back to 1.
    EXPECT_NEAR(title.size().w * title.scale().x, 460, 1);
    bar.setTitle("Bag");
    EXPECT_EQ(title.scale().x, 1);
}

TEST(ItemIcon, TellsItsNameWhenItIsHeldAndForgetsItsOldCount) {
    TestClient client;
    auto& icon = stand<commonIcon>();
    icon.initData(300103, 1200);
    EXPECT_EQ(client.text("Text_num"), "1,200");
    icon.initData(300103, 0);
    EXPECT_EQ(client.text("Text_num"), "");

    std::vector<std::optional<ItemId>> tips;
    VeskDAddMessage<MESSAGE_MAINSCEN_COMMON_ICON_TIP>(1, [&](auto& tip) { tips.push_back(tip.id); });
    client.hold("Button_item", 0.2f);
    // Messages without an id may come from a short hold too, so just those that name the item are
    // counted.
    EXPECT_EQ(std::ranges::count(tips, ItemId{300103}), 0);
    tips.clear();
    client.hold("Button_item", 0.6f);
    // The hold tells three things in order: no item, the item once it has been held long enough,
    // and no item again.
    EXPECT_EQ(tips, (std::vector<std::optional<ItemId>>{std::nullopt, 300103, std::nullopt}));
}

TEST(RewardCell, SaysWhatItIsUntilTheFingerLifts) {
    TestClient client;
    stand<commonItemAward>().initData(500501, 3);
    const engine::Vec2 at{350, 550};
    engine::input::press(at);
    // The finger is still down after this wait, so the tip seen next belongs to the hold and must
    // go when it lifts.
    client.wait(0.4f);
    EXPECT_EQ(client.text("common_item_tips/Text_name"), "Builder Contract");
    engine::input::lift(at);
    client.frames(2);
    EXPECT_FALSE(client.sees("common_item_tips"));
}

TEST(RewardCell, TheTipOfATapGoesWithItsScreen) {
    TestClient client;
    auto& cell = stand<commonItemAward>();
    cell.initData(500501, 3);
    engine::input::press({350, 550});
    client.frames(2);
    // Lifted after two frames this is a tap, and its tip stays after the lift, unlike that of a
    // hold. Removing the cell has to take it away, or it would be left over a screen that is gone.
    engine::input::lift({350, 550});
    client.frames(2);
    EXPECT_TRUE(client.sees("common_item_tips"));
    cell.node().remove();
    client.frames(2);
    EXPECT_FALSE(client.sees("common_item_tips"));
}

TEST(RewardCell, ItsTipCanStandInsideOfAView) {
    for (const char* language : {"en", "ar"}) {
        TestClient client(language);
        auto& view = engine::scene().add(create<engine::Panel>(), 1000);
        view.setSize({400, 500});
        view.setPosition({100, 200});
        auto& cell = view.add(create<commonItemAward>());
        cell.initData(500501, 3);
        cell.setOwnView(view);
        cell.setBaseScale(0.5f);
        // The point is given in the cell's own coordinates, so toWorld takes care of the view's
        // place and of the cell's scale.
        engine::input::press(cell.node().toWorld({51, 51}));
        client.wait(0.4f);
        const engine::Node* tip = view.find("common_item_tips");
        ASSERT_TRUE(tip);
        const float width = tip->attached<commonItemTips>()->getBgSize().w;
        // In English the tip stands at 0 in the view and in Arabic at its own width, so a tip 300
        // wide stands at 300.
        EXPECT_EQ(tip->position().x, std::string_view(language) == "ar" ? width : 0);
        // The finger lifts far from the cell, and the tip must still go.
        engine::input::lift({0, 0});
        client.frames(2);
        EXPECT_FALSE(view.find("common_item_tips"));
    }
}

TEST(ItemTips, WordsOfTheirOwnStandWithoutTheItemBefore) {
    TestClient client;
    auto& held = stand<commonItemAward>().node();
    const auto shows = [](commonItemTips* tips, const char* part) { return tips && tips->node().find(part)->visible(); };
    EXPECT_TRUE(shows(VeskDShowCommonTips(held, gIDDef::FOOD), "Text_num"));
    // An initFunc that returns true has filled the tip itself, so the id of 0 is no item to look
    // up. The number has to be hidden for such words and shown again for the next item, which is
    // why an item comes before and after.
    const auto ownWords = [](commonItemTips& tips, ItemId) { return tips.customData("Shield", "Protects"), true; };
    EXPECT_FALSE(shows(VeskDShowCommonTips(held, 0, {.initFunc = ownWords}), "Text_num"));
    EXPECT_TRUE(shows(VeskDShowCommonTips(held, gIDDef::FOOD), "Text_num"));
}

TEST(Tabs, OneIsChosenAndLockedOnesOnlyAnswer) {
    TestClient client;
    auto& tabs = stand<commonTabBtn>({30, 500});
    std::vector<int> heard;
    const auto hear = [&](int tag, const std::string&) { heard.push_back(tag); };
    tabs.initView({.defaultClick = 20,
                   .tabsetArray = {{.title = "One", .tag = 10, .handle = hear},
                                   {.title = "Two", .tag = 20, .handle = hear},
                                   {.title = "Later", .tag = 30, .handle = hear, .locked = true}}});
    // Taps a raw point in the row of tabs: 100, 320 and 520 fall on the first, second and third.
    // The step lets the engine handle the touch before anything is checked.
    const auto tap = [](float x) {
        engine::input::press({x, 523});
        engine::input::lift({x, 523});
        engine::step();
    };
    tap(320);  // the chosen one
    tap(520);
    EXPECT_EQ(tabs.getCurTag(), 20);
    tap(100);
    // 20 is heard once although it is both the default and tapped again. The locked 30 calls its
    // handler but does not become the current tag; 10 does both.
    EXPECT_EQ(heard, (std::vector<int>{20, 30, 10}));
    EXPECT_EQ(tabs.getCurTag(), 10);
}

TEST(TroopRow, AnEarlierRowLeavesNothingBehind) {
    for (const char* language : {"en", "ar"}) {
        TestClient client(language);
        auto& row = stand<commonArmySingle>();
        const auto& count = *row.node().find<engine::Text>("Text_armyCount");
        // These are the parts of the count that a row with troops left changes, taken together so
        // that one comparison finds whatever was not put back.
        const auto look = [&] { return std::tuple(count.text(), count.position(), count.colour()); };
        row.initData({401, 12500});
        const auto before = look();
        // Both a left of 0 and one of 70 are tried, so the plain row that follows comes after each
        // kind of filling.
        for (const int64_t left : {0, 70}) row.initData({401, 12500, left});
        EXPECT_EQ(client.text("Text_armyCurCount"), "70");
        EXPECT_NE(look(), before);
        row.initData({401, 12500});
        EXPECT_EQ(look(), before);
    }
}

TEST(PlayerHead, OpensAProfileUnlessAScreenHasOtherPlans) {
    TestClient client;
    auto& head = stand<commonHead>();
    Uid asked = 0;
    VeskDAddMessage<MESSAGE_CHAT_REQUEST_LORD_INFO>(1, [&](auto& request) { asked = request.playerID; });
    head.setPlayerID(77);
    client.tap("Button_touch");
    // The exchange also clears asked, so that the 0 expected below proves that the second tap sent
    // no request.
    EXPECT_EQ(std::exchange(asked, 0), 77);
    bool told = false;
    // A handler takes the place of the profile request; it is not called in addition to it.
    head.setHandle([&] { told = true; });
    client.tap("Button_touch");
    EXPECT_TRUE(told);
    EXPECT_EQ(asked, 0);
}

TEST(PlayerHead, NobodyWearsTheViewersPicture) {
    TestClient client;
    Lord& own = client.realm()->player<Lord>();
    // The viewer has both a numbered picture and one of his own, so a head that fell back to him
    // would show either.
    own.imageId = 6, own.avatar = "/a/own.png";
    auto& head = stand<commonHead>();
    const auto shown = [&] { return head.node().find<engine::Sprite>("Sprite_head")->frame(); };
    head.setHeadSprite();
    EXPECT_EQ(shown(), "head_6");
    head.setHeadSprite(5);
    // Gives a picture that is loaded late the time to arrive and wrongly replace head_5.
    client.wait(1);
    EXPECT_EQ(shown(), "head_5");
}

TEST(GoldBar, RollsToTheNewAmountAndCountsOtherThingsOnRequest) {
    TestClient client;
    auto& bar = stand<commonGoldTop>();
    const int64_t before = bar.getGold();
    client.realm().give(gIDDef::GOLD, 1000);
    client.wait(0.5f);
    // Half a second after the gift the figure is still rolling, so it must not show the final
    // amount yet.
    EXPECT_NE(client.text("Text_gold"), formatnumberthousands(before + 1000));
    client.wait(2);
    EXPECT_EQ(client.text("Text_gold"), formatnumberthousands(before + 1000));

    bool tapped = false;
    bar.initWithData({.rid = gIDDef::BORE, .rcount = 7, .handle = [&] { tapped = true; }});
    // Gold still changes, but the bar now counts something else and must stay at 7. The wait is
    // there to catch a roll that starts all the same.
    client.realm().give(gIDDef::GOLD, 5);
    client.wait(1.5f);
    EXPECT_EQ(client.text("Text_gold"), "7");
    client.tap("Button_gold");
    EXPECT_TRUE(tapped);
}

TEST(ButtonBehaviour, TellsTapsFromDragsAndLongPresses) {
    TestClient client;
    auto& panel = engine::scene().add(create<engine::Panel>());
    panel.setSize({200, 100});
    panel.setPosition({200, 400});
    auto& button = panel.attach<commonBtnInstance>();
    std::string heard;
    button.setHandle([&](engine::Node&, engine::Phase phase, ItemId) { heard += phase == engine::Phase::Ended ? "tap " : "held "; });
    // Moves at once after the press and then waits, so the way decides first and the time second.
    // The wait after the lift keeps one touch apart from the next.
    const auto touch = [](float way, float seconds) {
        engine::input::press({250, 450});
        engine::input::move({250 + way, 450});
        play::wait(seconds);
        engine::input::lift({250 + way, 450});
        play::wait(0.3f);
    };
    touch(8, 0.1f);
    touch(9, 0.1f);
    // Of the two touches one was heard: a move of 8 is still a tap, a move of 9 is not.
    EXPECT_EQ(heard, "tap ");
    button.setIgnoreMove();
    touch(60, 0.1f);
    EXPECT_EQ(heard, "tap tap ");
    button.setLongHandle([&](engine::Node&, engine::Phase phase, ItemId) { heard += phase == engine::Phase::Ended ? "tap " : "held "; });
    touch(0, 0.6f);
    // The long press is heard once as held, and lifting the finger afterwards adds no tap.
    EXPECT_EQ(heard, "tap tap held ");
}

TEST(ButtonBehaviour, AHeldItemTellsWhatItIsAndATapStillCounts) {
    TestClient client;
    auto& panel = engine::scene().add(create<engine::Panel>(), 1000);
    panel.setSize({200, 100});
    panel.setPosition({200, 400});
    auto& button = panel.attach<commonBtnInstance>();
    int taps = 0;
    // A tap counts only with the right id, so the number also proves that setItemInfo hands the
    // item on to the handler.
    button.setHandle([&](engine::Node&, engine::Phase, ItemId id) { taps += id == 500501; });
    button.setItemInfo(500501, 3);
    // Returns whether the tip was there while the finger was down, and checks itself that it is
    // gone after the lift.
    const auto touch = [&](float way, float seconds) {
        engine::input::press({250, 450});
        engine::input::move({250 + way, 450});
        client.wait(seconds);
        const bool tells = client.sees("common_item_tips");
        engine::input::lift({250 + way, 450});
        client.wait(0.4f);
        EXPECT_FALSE(client.sees("common_item_tips"));
        return tells;
    };
    EXPECT_FALSE(touch(0, 0.2f));
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(touch(0, 0.6f));
    EXPECT_EQ(taps, 1) << "it was no tap";
    // With an item set, a move of 20 stops the tip but keeps the tap, while the plain button above
    // loses its tap at 9.
    EXPECT_FALSE(touch(20, 0.6f));
    EXPECT_EQ(taps, 2) << "it moved too early to be held";

    button.setTouchShowTips(true);  // already at the press
    engine::input::press({250, 450});
    client.frames(2);
    EXPECT_TRUE(client.sees("common_item_tips"));
    // Calls the touch off instead of lifting the finger, which must clear the tip just the same.
    engine::input::letGo();
    client.frames(2);
    EXPECT_FALSE(client.sees("common_item_tips")) << "nothing stays of a touch that was called off";
}

TEST(BundleButton, APriceInTokensFollowsTheDiscount) {
    TestClient client;
    auto& button = stand<OAPButton>();
    // Brings the tokens to exactly 39 whatever the player starts with, by giving the difference.
    client.realm().give(TOKEN_ITEM, 39 - client.realm().count(TOKEN_ITEM));
    struct Case {
        int discount;
        std::string now;
        bool hasFull;
    } cases[] = {{100, "39/50", false}, {79, "39/40", true}};  // rounded up
    for (const auto& [discount, now, hasFull] : cases) {
        client.command("cheat tokenDiscount " + std::to_string(discount));
        button.initData({.rid = 1002, .payType = OAPButton::tokens});
        EXPECT_EQ(client.text("Text_nowPrice"), now);
        EXPECT_EQ(client.sees("Text_oriPrice"), hasFull);
    }
    // The discount of 79 is still in force, but a price handed in as text is shown as it is, and
    // the full price of the case before must go.
    button.initData({.rid = 1002, .nowPrice = "$4.99"});
    EXPECT_EQ(client.text("Text_nowPrice"), "$4.99");
    EXPECT_FALSE(client.sees("Text_oriPrice"));
}

TEST(VolumeSlider, IsHeardAtOnceButNotInAVoiceRoom) {
    using enum engine::SoundGroup;
    TestClient client;
    auto& slider = stand<commonIconSliderView>();
    const auto icon = [&] { return slider.node().find<engine::Image>("Sprite_slider")->frame(); };
    const auto drag = [&](float share) { client.drag("Slider_common", share); };
    for (const auto& [kind, name] : {std::pair(Music, "music"), std::pair(Effects, "sound")}) {
        const auto other = kind == Music ? Effects : Music;
        const float before = engine::volume(other);
        slider.resetSpriteIcon(kind);
        // Going to the full end first makes sure that the silence comes from a real move of the
        // slider.
        drag(1);
        drag(0);
        EXPECT_EQ(engine::volume(kind), 0);
        EXPECT_EQ(engine::volume(other), before);
        EXPECT_EQ(icon(), "icon_set_" + std::string(name) + "_close");
        // Reads the saved value back, so the closed icon would change here if the drag had altered
        // just the sound being heard.
        slider.readLocalSettings();
        EXPECT_EQ(icon(), "icon_set_" + std::string(name) + "_close") << "it was saved when he let go";
    }
    VoiceChatSDKManager::getInstance().isInVoiceRoom = true;
    slider.resetSpriteIcon(Music);
    // Music was left at 0 by the loop, so a drag to the full end that changes nothing shows that
    // the voice room holds the volume.
    drag(1);
    EXPECT_EQ(engine::volume(Music), 0);
    // The manager is shared and outlives this test, so the flag must be put back for those that
    // follow.
    VoiceChatSDKManager::getInstance().isInVoiceRoom = false;
}

TEST(VolumeSlider, BringsBackEffectsThatWereOffAtTheStart) {
    TestClient client;
    // The volume has to be 0 before init, since the test is about effects that are off when the
    // engine starts. Checking the volume alone would not do: a sound must really be playing after
    // the drag.
    VeskDConfigSet(Config::GameOptionsView_soundVolume, 0.f);
    AudioEngine::init();
    stand<commonIconSliderView>().resetSpriteIcon(engine::SoundGroup::Effects);
    client.drag("Slider_common", 0.5f);
    VeskDPlaySound();
    EXPECT_GT(engine::countSounds(engine::SoundGroup::Effects), 0);
}
