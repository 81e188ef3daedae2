#include "app/common/playerFacts.h"
#include "app/common/settings.h"
#include "app/common/timers.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/cityBuildConstDef.h"
#include "app/constdef/edition.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/game/mainCity/cityParts.h"
#include "app/game/mainCity/mainCityView.h"
#include "app/records/activities.h"
#include "state/activities/loginRewardCtrl.h"
#include "state/activities/timeRewardCtrl.h"

using namespace cityBuildConstDef;

namespace {
/// Goods for the time that was played; supplies for today's login.
bool getHasCargo() {
    const auto reward = VeskDGetCtrl<timeRewardCtrl>().getTimeRewardData();
    return reward && reward->isReceive == 2;
}
bool getHasWuzi() { return VeskDGetCtrl<loginRewardCtrl>().getCanReceive(); }

/// Once after somebody has asked for it.
bool getGuideBuildLegendMonument() {
    if (!IsArClient() || VeskDGetCastleLv() < CASTLE_LV6_LIMITED || VeskDConfigGet(Config::mainCityView_guideBuildLegendMonument).value_or(true)) return false;
    VeskDConfigSet(Config::mainCityView_guideBuildLegendMonument, true);
    return true;
}
}  // namespace

/// The ship says when it has brought something, and the way to the monument is shown once.
class cityReminders : public baseView {
public:
    explicit cityReminders(mainCityView&) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_UPDATE_LOGIN_REWARD>(this, [this](auto&) { lookAtShip(); });
    }
    void onEnterOther() override {
        constexpr float everyMinute = 60;
        VeskDCreateTimerEx(id(), [this](float) { lookAtShip(); }, everyMinute);
        VeskDCallOnNextFrame(node(), [this] {
            lookAtShip();
            if (getGuideBuildLegendMonument()) VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND{.bid = BUILDID::MONUMENT});
        });
    }

private:
    void lookAtShip() {
        constexpr int ship = buildIndexDef::index_HuoChuang;
        const int waits = getHasWuzi() ? topType::TOP_TYPE_HUOCHUANG : getHasCargo() ? topType::TOP_TYPE_COLLECT_GANGKOU : 0;
        if (waits) VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP{ship, nullptr, waits});
        else VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP{ship, nullptr, {}});
    }
};
REGISTER_CITY_PART(cityReminders)
