#include "ui/panels/gamePopupWindowManager.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "ui/basePanel.h"
#include "ui/panels/panelManager.h"
#include "ui/timers.h"

namespace {
using namespace uiDequeTypeTab;

struct Popups : testing::Test {
    TestClient client;
    std::string opened;
    Popups() { VeskDCleanPopupWindowManager(); }
    ~Popups() override { VeskDCleanPopupWindowManager(); }
    PopupOpener says(const char* what) {
        return [this, what](int type) { opened += what + std::to_string(type) + " "; };
    }
    std::string after(float seconds) {
        opened.clear();
        client.wait(seconds);
        return opened;
    }
};
}  // namespace

TEST_F(Popups, OpenOneAtATimeTheMostUrgentFirst) {
    VeskDAddPopupWindow(says("fresh"));
    VeskDAddPopupWindow(says("lord"), LORDLVUP);
    VeskDAddPopupWindow(says("agreement"), AGREEMENT);
    VeskDAddPopupWindow(says("another lord"), LORDLVUP);
    VeskDManagerRemoveAllTimer();
    EXPECT_EQ(after(1.1f), "agreement0 ");
    EXPECT_EQ(after(3), "") << "until the open one has ended";
    VeskDDeleteTopWindow();
    EXPECT_EQ(after(1.1f), "lord1 ");
    EXPECT_EQ(VeskDGetCurOpenBoxKey(), LORDLVUP);
    VeskDDeleteTopWindow();
    EXPECT_EQ(after(1.1f), "fresh5 ");
}

TEST_F(Popups, WaitForAnIdlePlayer) {
    VeskDAddPopupWindow(says("gift"), GIFTCASTLE);
    client.open("itemSingleUse");
    EXPECT_EQ(after(2), "");
    VeskDRemoveAllPanelFromManager();
    EXPECT_EQ(after(1.1f), "gift1 ");
}

TEST_F(Popups, APanelOfThePlayersOwnEndsNoneThatWaits) {
    VeskDAddPopupWindow(says("lord"), LORDLVUP);
    EXPECT_EQ(after(1.1f), "lord1 ");
    VeskDDeleteTopWindow();
    client.open("itemSingleUse");
    VeskDCurrentTopPanelFromManager()->isAddToPopManager = true;
    VeskDAddPopupWindow(says("next"), LORDLVUP);
    VeskDRemoveAllPanelFromManager();
    EXPECT_EQ(after(1.1f), "next1 ");
}

TEST_F(Popups, TheLoginQueuesOneOfEachTypeButTheFirst) {
    VeskDAddPopupWindow(says("castle"), CASTLELVUP);
    VeskDAddPopupWindow(says("agreement"), AGREEMENT);
    EXPECT_FALSE(VeskDCheckIsCanAdd(WALLLVUP));
    EXPECT_TRUE(VeskDCheckIsCanAdd(PAYBACKPOP));
    EXPECT_TRUE(VeskDCheckIsCanAdd(RECHARGE));
    EXPECT_EQ(VeskDCheckOwnTypeWindow(AGREEMENT), 2);
    VeskDDeletePopupWindow(CASTLELVUP);
    EXPECT_TRUE(VeskDCheckIsCanAdd(WALLLVUP));
    VeskDAddPopupWindow({}, WALLLVUP);
    EXPECT_FALSE(VeskDCheckPopupWindow(WALLLVUP) || VeskDCheckIsCanAdd(CASTLELVUP)) << "one that can't open takes its place all the same";
}

TEST_F(Popups, OneThatFailsEndsItsEntry) {
    VeskDAddPopupWindow([](int) { throw std::runtime_error("no such gift"); }, GIFTCASTLE);
    VeskDAddPopupWindow(says("wall"), GIFTWALL);
    EXPECT_EQ(after(2.1f), "wall1 ");
}
