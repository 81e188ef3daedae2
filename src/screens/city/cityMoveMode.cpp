#include "base/constants/buildDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "screens/city/cityParts.h"
#include "screens/city/citySites.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/cityBuildMoveTip.h"
#include "state/city/buildFacts.h"
#include "state/city/cityCtrl.h"
#include "state/city/construction.h"
#include "state/items/possessions.h"
#include "ui/panels/dialogs.h"

/// While it lasts, two taps let buildings of the fields change places, or one move to a free field.
class cityMoveMode : public baseView {
public:
    explicit cityMoveMode(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_ENTER_MOVE_MODE>(this, [this](auto&) { begin(); });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_LEAVE_MOVE_MODE>(this, [this](auto&) { end(); });
        VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) {
            if (!tip_) return;
            if (ownCount(buildersCrane)) showTip();
            else end();
        });
    }
    void onExitOther() override { end(); }

private:
    void begin() {
        if (tip_) return;
        city_.hideTip();
        city_.takesTap = [this](int64_t index) { return tapped(index); };
        tip_ = engine::create<cityBuildMoveTip>();
        tip_->setCallBackHandle([] { VeskDSendMessage(MESSAGE_MAINCITYVIEW_LEAVE_MOVE_MODE{}); });
        showTip();
        engine::setTouch(tip_->node(), engine::Touch::Off);  // the city below is what is to be tapped
        const auto* movable = findIf(BUILD_INDEX, [this](int64_t index) {
            const auto* build = city_.getBuildByIndex(index);
            return VeskDGetBuildTypeByIndex(index) && build && build->getIsCanMove();
        });
        if (movable) city_.viewScrollView->lookAt(city_.footOf(*movable), {}, 0.5f);
    }
    void showTip() { tip_->showTip(i18n("city_text_move", {{"count", ownCount(buildersCrane)}})); }
    void end() {
        choose(0);
        city_.takesTap = {};
        if (const auto tip = std::exchange(tip_, nullptr)) {
            tip->setCallBackHandle({});
            tip->close();
        }
    }
    bool tapped(int64_t index) {
        const auto* site = citySites::find(index);
        const auto* build = city_.getBuildByIndex(index);
        const bool may = site && site->outer() && !site->bid && !citySites::lockedArea(index) && (!build || build->getIsCanMove());
        if (!may || (!chosen_ && !build)) VeskDShowMsgTip(i18n("city_text_stays"));
        else if (!chosen_) choose(index);
        else if (const int64_t from = chosen_; choose(0), from != index) VeskDGetCtrl<cityCtrl>().exchangeBuildReq(from, index);
        return true;
    }
    void choose(int64_t index) {
        if (auto* before = city_.getBuildByIndex(chosen_)) before->node().stopActions(), before->node().setOpacity(255);
        chosen_ = index;
        if (auto* build = city_.getBuildByIndex(index))
            build->node().run(engine::forever(engine::sequence({engine::fadeTo(0.45f, 120), engine::fadeTo(0.45f, 255)})));
    }

    mainCityView& city_;
    engine::Ref<cityBuildMoveTip> tip_;
    int64_t chosen_ = 0;
};
REGISTER_CITY_PART(cityMoveMode)
