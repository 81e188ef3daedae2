/*
 * Keeps a few reminders in the city in step with the player's records: the ship's tips, the
 * embassies' help lists and the gift before the castle. Messages, a timer each minute and the
 * first frame after entering call the same small methods, which compare the records with what is
 * shown. timeTip_ and gift_ hold what stands there now and are null when nothing does.
 */
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/records/activities.h"
#include "base/records/alliance.h"
#include "base/records/buildingRing.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/cityGiftBox.h"
#include "screens/daily/login/timeTip.h"
#include "ui/timers.h"

using namespace cityBuildConstDef;
using namespace cityBuildFunction;

/// The ship says when its cargo comes and that it is there, the embassy when allies wait for help; a celebration leaves a gift before the
/// castle, and the way to the monument is shown once.
class cityReminders : public baseView {
public:
    explicit cityReminders(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_UPDATE_LOGIN_REWARD>(this, [this](auto&) { lookAtShip(), placeTimeTip(); });
        VeskDAddMessage<MESSAGE_ALLIACNE_GET_ALLIANCE_HELP_LIST_SUCCESS, MESSAGE_ALLIACNE_MEMBER_UPDATE>(this,
                                                                                                         [this](auto&) { lookAtAllies(); });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_DELETE_MATOU_TIP>(this, [this](auto&) { removeTimeTip(); });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN>(this, [this](auto&) { placeTimeTip(); });
    }
    void onEnterOther() override {
        constexpr float everyMinute = 60;
        VeskDCreateTimerEx(
            id(), [this](float) { lookAtShip(), lookAtAllies(), lookAtGift(); }, everyMinute);
        // The embassies are left out here: they are looked at when an alliance message comes or
        // the first minute is over.
        VeskDCallOnNextFrame(node(), [this] {
            lookAtShip(), placeTimeTip(), lookAtGift();
            if (getGuideBuildLegendMonument()) VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND{.bid = BUILDID::MONUMENT});
        });
    }

private:
    void lookAtAllies() {
        for (cityBuildBaseEntity* embassy : city_.buildsOf(BUILDID::EMBASSY)) embassy->updateAllianceHelpList();
    }
    void lookAtShip() {
        constexpr int ship = buildIndexDef::index_HuoChuang;
        // The ship shows one tip at most. If getHasWuzi() and getHasCargo() both hold, the first
        // one wins; 0 means that the tip has to go.
        const int waits = getHasWuzi() ? topType::TOP_TYPE_HUOCHUANG : getHasCargo() ? topType::TOP_TYPE_COLLECT_GANGKOU : 0;
        if (waits) VeskDSendMessage(MESSAGE_MAINCITYVIEW_ADD_BUILD_TOP_TIP{ship, nullptr, waits});
        else VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TOP_TIP{ship, nullptr, {}});
    }

    void placeTimeTip() {
        // Removed before the ring is checked: so calls in a row never leave two tips, and an open
        // ring at the ship leaves none.
        removeTimeTip();
        if (city_.ringAt() == buildIndexDef::index_HuoChuang) return;  // the ship's ring would cover it
        timeTip_ = engine::create<timeTip>();
        city_.marks->add(timeTip_).node().setPosition(city_.footOf(buildIndexDef::index_HuoChuang) + engine::Vec2(0, -40));
    }
    void removeTimeTip() {
        // Empties the member first, so a second call finds null and does nothing.
        if (const auto tip = std::exchange(timeTip_, nullptr)) tip->node().remove();
    }

    void lookAtGift() {
        // Past this line the records and the city differ. So a box that stands there has to go,
        // and if none does, a new one is made.
        if (getHasCelebrationGift() == bool(gift_)) return;
        if (const auto taken = std::exchange(gift_, nullptr)) return taken->node().remove();
        gift_ = engine::create<cityGiftBox>();
        city_.marks->add(gift_).node().setPosition(city_.footOf(buildIndexDef::index_Castle) + engine::Vec2(-95, -92));
        gift_->node().setScale(0.75f);
    }

    mainCityView& city_;
    engine::Ref<cityGiftBox> gift_;
    engine::Ref<timeTip> timeTip_;
};
REGISTER_CITY_PART(cityReminders)
