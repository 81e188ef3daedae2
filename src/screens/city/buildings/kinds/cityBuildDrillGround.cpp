#include "base/constants/activityDef.h"
#include "base/constants/arenaDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/guideDef.h"
#include "base/records/activities.h"
#include "base/records/arena.h"
#include "base/records/mainCity.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/kinds/kindHelpers.h"
#include "state/arena/arenaCtrl.h"
#include "state/city/cityCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/player/lordInfoCtrl.h"

/// The way to the arena: a guide leads there once, later a bubble tells of its news.
class cityBuildDrillGround : public cityBuildBaseEntity {
    void loadView() override { loadBaseView(), showNamePlate("buildDes_name_121"); }
    void onMessageListener() override {
        cityBuildBaseEntity::onMessageListener();
        VeskDAddMessage<MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH, MESSAGE_MAINCITYVIEW_UPDATE_DRILL_VIEW,
                        MESSAGE_SERVER_ARENA_BUILDGUIDE>(this, [this](auto&) { updateTopTip(); });
        VeskDAddMessage<MESSAGE_SERVER_ARENA_TIPCHANGE>(this, [this](auto&) { checkDrillArenaAuction(); });
    }
    void onAfterInitWithBuildCell() override { checkDrillArenaAuction(); }
    void updateTopTip() override { checkGuide(), checkDrillArenaAuction(); }
    bool isCustomIdle() override { return getIconType() == 0; }

    static bool isConRight() {
        return VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::DRILL_GROUDS).lv >= CASTLE_LV16_LIMITED &&
               isActivityOpen(gActivityTimeActivityID::ARENA_ACTIVITY) && VeskDGetCtrl<lordInfoCtrl>().getSourceKid() <= 0;
    }
    bool hasGuide() override {
        return getState() == "idle" && isConRight() && VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::ARENA);
    }
    /// What the arenas tell, the more urgent first; 0 for nothing.
    static int getIconType() {
        const auto news = [](int arena) { return VeskDGetCtrl<arenaCtrl>().getTipState(arena).kind; };
        return std::max(news(gArenaBattleType::ARENA_LOCAL), news(gArenaBattleType::AREAN_GLOBAL));
    }

    void checkDrillArenaAuction() {
        const int news = hasGuide() || !isConRight() ? 0 : getIconType();
        if (news > 0) VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_DRILL_ARENA_TOP_TIP{news});
        else VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_DRILL_ARENA_TOP_TIP{});
    }
    void checkGuide() override {
        const bool due = hasGuide();
        if (setEffect("et_Activity", due, 3, makeGuideGlow)) showBubble(cityBuildConstDef::topType::TOP_TYPE_PROMPT);
        if (!due && !hasQueueBubble()) hideBubble();
    }
};
REGISTER_BUILD(cityBuildDrillGround)
