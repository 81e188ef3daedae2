#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/allianceMenuDef.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/records/territory.h"
#include "screens/alliance/allianceMainView.h"
#include "screens/alliance/menuFeature.h"

namespace {
/// Answers for an entry until the test ends.
class BorrowedMenuEntry {
public:
    BorrowedMenuEntry(int type, const AllianceMenuFeature::Answers& answers) : type_(type), before_(AllianceMenuFeature::of(type)) {
        AllianceMenuFeature(type, answers);
    }
    ~BorrowedMenuEntry() { AllianceMenuFeature(type_, before_); }

private:
    int type_;
    AllianceMenuFeature::Answers before_;
};
}  // namespace

TEST(AllianceMenu, FollowsAltarAndGuideMailAndShowsTheGuideItsEntries) {
    TestClient client;
    bool hasAltar = false, hasMail = false;
    const BorrowedMenuEntry beast(ALLIANCE_MAIN_MENU_TYPE::PET, {.isOpen = [&] { return hasAltar; }});
    const BorrowedMenuEntry land(ALLIANCE_MAIN_MENU_TYPE::BUILD, {.hasGuideMail = [&] { return hasMail; }});
    client.command("cheat alliance OAS");
    const auto screen = engine::create<allianceMainView>();
    screen->show();
    client.wait(1);

    const engine::Node* territory = screen->gameGuide_getTarget("allianceMenuSingle#7");
    ASSERT_TRUE(territory);
    EXPECT_FALSE(screen->gameGuide_getTarget("allianceMenuSingle#16"));
    EXPECT_FALSE(screen->node().find("icon_mail"));
    hasMail = true;
    VeskDSendMessage(MESSAGE_ALLIANCE_GUIDE_UPDATE{});
    const engine::Node* mail = screen->node().find("icon_mail");
    ASSERT_TRUE(mail);
    EXPECT_EQ(mail->parent()->parent(), territory->parent());

    client.tap("key:alliance_beast_text_31");
    EXPECT_TRUE(client.sees("key:common_text_4459"));
    hasAltar = true;
    VeskDSendMessage(MESSAGE_ALLIANCE_BUILDING_CHANGE{.bid = gAllianceBuilding::ALTAR});
    client.wait(0.5f);
    client.tap("key:alliance_beast_text_31");
    EXPECT_TRUE(client.sees("alliancePetReduceTimeView"));
}
