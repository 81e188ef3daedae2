#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/guideDef.h"
#include "base/records/city.h"
#include "base/records/mainCity.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/cityBuildData.h"
#include "state/guide/guideCtrl.h"
#include "ui/features.h"
#include "ui/timers.h"

// Castle and hall of war: their first star opens statue and fortress, to which a guide leads.

namespace {
/// When that building is there, has been paid for a star, or has waited for one. By the next frame it knows its stars.
template <class Building>
void checkGuideSoon(Building& building) {
    VeskDCallOnNextFrame(building.node(), [&building] { building.checkBuildGuide(); });
}
template <class Building>
void checkGuideOncePaid(Building& building, int64_t bid) {
    VeskDAddMessage<MESSAGE_CHEAT_BUILD_SUCCESS>(&building, [&building, bid](auto& done) {
        if (done.bid == bid) checkGuideSoon(building);
    });
}

class cityBuildCastle : public cityBuildBaseEntity {
    void loadView() override {
        loadBaseView();
        showNamePlate("buildDes_name_101");
        checkGuideSoon(*this);
    }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        checkGuideOncePaid(*this, BUILDID::CASTLE);
    }
    void sMsgStarEnded(const MESSAGE_MAINCITYVIEW_BUILDSTAR_QUEQUE_CALLBACK& end) override {
        cityBuildBaseEntity::sMsgStarEnded(end);
        if (end.index == buildIndex) checkGuideSoon(*this);
    }

public:
    void checkBuildGuide() {
        if (getBuildStarLv() <= 0 || !VeskDIsBraveOpen()) return;
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_UPDATE_BRAVESTATUE_VIEW{});
        VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::GLORIOUS_STATUE, true);
    }
};

class cityBuildHallOfWar : public cityBuildBaseEntity {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_122"); }
    void onMessageListener() override {
        if (!cityBuildData.isListening()) cityBuildData.registerMessageListener();
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_HALLOFWAR_VIEW>(this, [this](auto&) {
            if (getBuildState() != BUILD_STATE::BUILDING) updateView();
        });
        listenToUpgradeMark();
        listenToStars();
        checkGuideOncePaid(*this, BUILDID::HALL_OF_WAR);
    }
    void sMsgStarEnded(const MESSAGE_MAINCITYVIEW_BUILDSTAR_QUEQUE_CALLBACK& end) override {
        cityBuildBaseEntity::sMsgStarEnded(end);
        if (end.index == buildIndex) checkGuideSoon(*this);
    }
    void sMsgUpdateBuildCanUpgrade() override { udpateIsCanUpGrade(); }
    void updateTopTip() override {  // the war may have begun while the city was not shown
        if (cityBuildData.getIsFighting()) showBubble();
    }
    void updateView() {
        if (cityBuildData.getIsFighting()) showBubble();
        else hideBubble(cityBuildConstDef::topType::TOP_TYPE_ALLIANCE_WAR);
        checkBuildGuide();
    }

public:
    void checkBuildGuide() {
        if (getBuildStarLv() > 0 && VeskDIsMilitaryFOpen())
            VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::MILITARY_FORTESS, true);
    }
};
}  // namespace

REGISTER_BUILD(cityBuildCastle)
REGISTER_BUILD(cityBuildHallOfWar)
