#include "ui/panels/panelManager.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/gameMessageManager.h"
#include "base/records/scenes.h"
#include "ui/basePanel.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/givesWay.h"

namespace {
struct Panels : testing::Test {
    TestClient client;
    std::string told;  // "P-" covered, "P+" on top again, "P." left
    std::map<std::string, engine::Ref<basePanel>> panels;

    ~Panels() override { VeskDRemoveAllPanelFromManager(); }  // they write to `told` as they leave

    struct Panel : basePanel {
        Panel(Panels& test, std::string letter)
            : basePanel(engine::Ref<engine::Node>(engine::create<engine::Node>())), test(test), letter(std::move(letter)) {}
        void onLeavePanel() override { test.told += letter + "- "; }
        void onIntoPanel() override {
            test.told += letter + "+ ";
            std::exchange(whenBack, {})();
        }
        void onExitPanel() override {
            test.told += letter + ". ";
            std::exchange(whenGone, {})();
        }
        Panels& test;
        std::string letter;
        engine::Fn<> whenBack, whenGone;
    };
    Panel& open(const std::string& letter, bool hidesBelow = true) {
        auto panel = engine::create<Panel>(*this, letter);
        panel->isHidePrePanel = hidesBelow;
        panels[letter] = panel;
        panel->show();
        return *panel;
    }
    Panel& operator[](const std::string& letter) { return static_cast<Panel&>(*panels[letter]); }
    /// From the bottom up, hidden ones in brackets.
    std::string stack() const {
        std::string letters;
        for (const auto& panel : VeskDPanelManager()) {
            const std::string& letter = static_cast<Panel&>(*panel).letter;
            letters += panel->node().visible() ? letter : "(" + letter + ")";
        }
        return letters;
    }
};
}  // namespace

TEST_F(Panels, ThoseBelowAreHiddenAndTold) {
    open("P");
    open("Q");
    open("R", false);
    EXPECT_EQ(stack(), "(P)QR");
    EXPECT_EQ(told, "P- Q- ");
    told.clear();
    panels["Q"]->close();
    EXPECT_EQ(stack(), "PR") << "the one below the closed one is shown, although another covers it";
    EXPECT_EQ(told, "Q. P+ ");
}

TEST_F(Panels, GroupsAreClosed) {
    using Close = void (*)(basePanel * panel);
    const struct {
        const char* what;
        Close close;
        const char *panel, *left;
    } cases[] = {
        {"above", [](basePanel* p) { VeskDRemoveAllAfterPanelFromManager(p, true); }, "P", "P"},
        {"above, and itself", [](basePanel* p) { VeskDRemoveAllAfterPanelFromManager(p); }, "Q", "P"},
        {"below", [](basePanel* p) { VeskDRemoveAllPrePanelFromManager(p, true); }, "R", "R"},
        {"below, and itself", [](basePanel* p) { VeskDRemoveAllPrePanelFromManager(p); }, "Q", "R"},
        {"all others", [](basePanel* p) { VeskDRemoveAllExceptPanelFromManager(p); }, "Q", "Q"},
        {"all", [](basePanel*) { VeskDRemoveAllPanelFromManager(); }, "P", ""},
        {"the top one, the next stays hidden", [](basePanel*) { VeskDRemoveTopPanelFromManager(); }, "P", "(P)(Q)"},
        {"one that is not there: everything", [](basePanel* p) { VeskDRemoveAllAfterPanelFromManager(p, true); }, "X", ""},
        {"nothing", [](basePanel*) { VeskDRemoveAllAfterPanelFromManager(nullptr); }, "P", "(P)(Q)R"},
    };
    for (const auto& [what, close, panel, left] : cases) {
        SCOPED_TRACE(what);
        VeskDRemoveAllPanelFromManager();
        panels["X"] = engine::create<Panel>(*this, "X");
        for (const char* letter : {"P", "Q", "R"}) open(letter);
        close(panels[panel].get());
        EXPECT_EQ(stack(), left);
    }
}

TEST_F(Panels, NewsStaysWithWhatWasOpenedFromIt) {
    const auto tellAbove = [this](auto tell) {
        VeskDRemoveAllPanelFromManager();
        open("P");
        open("Q");
        open("question", false);
        tell();
        open("R", false);
        (*this)["Q"].closeWithAllOpened();
        const auto left = VeskDPanelManager();
        return left.size() == 3 && left[0] == panels["P"] && left[0]->node().visible() && left[2] == panels["R"];
    };
    EXPECT_TRUE(tellAbove([] { VeskDOpenGiftView({{500501, 2}}); }));
    EXPECT_TRUE(tellAbove([] { VeskDMailGainItems({{500501, 2}}); }));
    EXPECT_TRUE(tellAbove([] { VeskDShowMsgBox("He has won."); }));
    EXPECT_FALSE(tellAbove([] { VeskDShowMsgBox("Shall he fight?", "", "", [](int, commonPromptBox&) {}); })) << "a question";
}

TEST_F(Panels, OneThatIsOpenedWhileOthersCloseStays) {
    open("P");
    open("Q").whenGone = [this] { open("S"); };
    VeskDRemoveAllPanelFromManager();
    EXPECT_EQ(stack(), "S");
    EXPECT_TRUE((*this)["S"].node().inScene());

    open("P").whenBack = [this] { open("T"); };
    open("Q").close();
    EXPECT_EQ(stack(), "(S)PT") << "Q was still the top one";
    (*this)["P"].whenBack = [] { VeskDRemoveAllPanelFromManager(); };
    panels["T"]->close();
    EXPECT_EQ(stack(), "");
}

TEST_F(Panels, PriorityDecidesWhoIsShown) {
    open("P");
    auto exitBox = engine::create<Panel>(*this, "X"), other = engine::create<Panel>(*this, "Y");
    exitBox->showPanelPowerValue = other->showPanelPowerValue = 10;
    EXPECT_TRUE(exitBox->show());
    EXPECT_EQ(stack(), "X");
    EXPECT_FALSE(engine::create<Panel>(*this, "Q")->show());
    EXPECT_TRUE(other->show());
    EXPECT_EQ(stack(), "(X)Y");
}

TEST_F(Panels, TheBackKeyClosesTheTopOne) {
    open("P");
    open("Q").isCantCloseByReturn = true;
    client.command("back");
    EXPECT_EQ(stack(), "(P)Q");
    panels["Q"]->isCantCloseByReturn = false;
    client.command("back");
    EXPECT_EQ(stack(), "P");
}

TEST_F(Panels, TheSidesOfTheScreenFollowTheDimming) {
    std::vector<std::optional<float>> heard;
    VeskDAddMessage<MESSAGE_MAIN_IPHONEX_UPDATE>(engine::ownerKey("test"), [&](const auto& message) { heard.push_back(message.opacity); });
    auto panel = engine::create<Panel>(*this, "P");
    panel->setBackGround(204);
    panel->isTranslucentView = true;
    panel->show();
    panel->close();
    EXPECT_EQ(heard, (std::vector<std::optional<float>>{204, {}}));
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_F(Panels, APartOfOneGivesWayWhileAnotherIsOpenAboveIt) {
    engine::Node& bar = open("P").node().add(engine::create<engine::Node>());
    bar.attach<GivesWay>();
    const auto opacityAfter = [&](auto change) {
        change();
        client.frames(20);
        return bar.opacity();
    };
    EXPECT_EQ(opacityAfter([&] { open("Q", false); }), 0);
    EXPECT_EQ(opacityAfter([] { VeskDRemoveTopPanelFromManager(); }), 255);
}
