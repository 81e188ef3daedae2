#include <gmock/gmock.h>

#include "app/editedFiles.h"
#include "app/testClient.h"
#include "engine/dev/log.h"
#include "state/realm/realm.h"
#include "ui/panels/panelManager.h"
#include "ui/touchBaseView.h"
#include "ui/viewClass.h"

/// Else a touch on its content closes it, or one beside it reaches the screen below.
static void expectCatchesTouches(const touchBaseView& popUp) {
    const engine::Size content = popUp.scaleActTarget->size(), whole = popUp.node().size(), screen = engine::screenSize();
    EXPECT_TRUE(popUp.enableTouchCloseSelf || (content.w > 0 && content.h > 0))
        << popUp.scaleActTarget->name << " of the layout has no size";
    EXPECT_TRUE(whole.w >= screen.w && whole.h >= screen.h) << "the layout isn't 640 x 960";
}

/// What a screen lacks is named in the log: children of its layout, pictures, texts.
TEST(Screens, OpenByTheirNamesAloneAndLackNothing) {
    for (const char* language : {"ar", "en"}) {
        TestClient client(language);
        for (const std::string_view name : registeredScreens()) {
            SCOPED_TRACE(std::string(name) + " in " + language);
            engine::forgetLog();
            EXPECT_NO_THROW(client.open(name));
            client.wait(0.6f);
            if (const auto* popUp = dynamic_cast<const touchBaseView*>(VeskDCurrentTopPanelFromManager())) expectCatchesTouches(*popUp);
            EXPECT_THAT(engine::recentLog(), testing::Not(testing::Contains(testing::HasSubstr("ERROR"))));
            client.command("login player");
        }
    }
}

TEST(Screens, OpenAlthoughTheirLayoutsHaveNoChildren) {
    TestClient client;
    EditedFiles files;
    for (const std::string& layout : engine::resourceFiles("layouts", ".xml"))
        files.write(layout, "<Layout width=\"560\" height=\"540\"/>");
    callReloadScr4Dev(false);
    client.command("login player");
    for (const std::string_view name : registeredScreens()) {
        EXPECT_NO_THROW(client.open(name)) << name;
        client.wait(0.3f);
        if (!Realm::seen().uid()) client.command("login player");  // one of them led back to the login view
    }
    EXPECT_THAT(engine::recentLog(), testing::Contains(testing::HasSubstr("has no child")));
}
