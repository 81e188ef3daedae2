#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/records/buildingRing.h"
#include "base/text/i18n.h"
#include "engine/widget/widgets.h"
#include "screens/city/cityParts.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/cityBuildTipBox.h"
#include "state/city/buildLogic.h"
#include "state/city/wallsCtrl.h"
#include "state/research/technologyCtrl.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/watchTower.h"
#include "ui/basePanel.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/nodes/freeArea.h"
#include "ui/panels/panelManager.h"
#include "ui/timers.h"

using namespace BUILDID;

/// Now and then somebody in an idle building says what could be done there.
class citySpeech : public baseView {
public:
    explicit citySpeech(mainCityView& city) : baseView(engine::Ref<engine::Node>(engine::create<engine::Node>())), city_(city) {}
    void onMessageListener() override {
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_BUILD_TIP_BOX>(this, [this](auto&) { say(); });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_HIDE_BUILD_TIP_BOX>(this, [this](auto& wish) {
            if (wish.buildIndex == speaker_) hush();
        });
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_OFFSET_BUILD, MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND, MESSAGE_MAINCITYVIEW_GO_TO_BUILD>(
            this, [this](auto&) { hush(); });  // a panel opens over the city, or a hand points there
        VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_TIP_SHOWN>(this, [this](auto&) { hush(); });
    }
    void onEnterOther() override {
        constexpr float pause = 24;
        VeskDCreateTimerEx(
            id(), [this](float) { say(); }, pause);
    }

private:
    static std::string_view remarkOf(cityBuildBaseEntity& build) {
        switch (build.getBuildBid()) {
            case STABLES:
            case RANGE:
            case CHARIOT_PLANT:
            case BARRACKS:
                return "city_text_say_camp";
            case COLLEGE:
                return VeskDGetCtrl<technologyCtrl>().getRecommendTech().empty() ? "" : "city_text_say_college";
            case CASTLE:
                return buildLogic::getIdleBuildQueue() && !buildLogic::worksWaiting().empty() ? "city_text_say_builders" : "";
            default:
                return "";
        }
    }
    /// What is said there can be read.
    bool isInSight(engine::Vec2 place) const {
        constexpr engine::Size words{180, 136};
        const engine::Rect free = freeArea();
        return engine::Rect{free.x + words.w / 2, free.y, free.w - words.w, free.h - words.h}.contains(city_.marks->toWorld(place));
    }
    void say() {
        hush();
        const bool isLed = city_.getBufferNodeByName(mainCityView::buildTopTipHandNodeName);  // by a hand with a sign
        if (isLed || city_.ringAt() || VeskDCurrentTopPanelFromManager() || !commonPromptTip::standing().empty()) return;
        std::vector<cityBuildBaseEntity*> idle;
        for (auto* build : city_.buildsOf())
            if (!remarkOf(*build).empty() && build->canShowTopTipBox() && isInSight(city_.headOf(build->getBuildIndex())) &&
                !city_.getBufferNodeByName("build_topTip_" + std::to_string(build->getBuildIndex())))
                idle.push_back(build);
        engine::Node* guard = city_.buildings->find("soldier_guard_2");
        const bool isQuiet = !mapCtrl().getWatchTowerQueue().isAlarmed() && !VeskDGetCtrl<wallsCtrl>().getBurningTime();
        const bool isBeforePalace = guard && guard->position().y < city_.footOf(cityBuildConstDef::buildIndexDef::index_Castle).y;
        const bool guardReports = isQuiet && isBeforePalace && guard->visible() && isInSight(guard->position());
        if (idle.empty() && !guardReports) return;
        const size_t turn = next_++ % (idle.size() + guardReports);
        box_ = engine::create<cityBuildTipBox>();
        if (turn == idle.size()) return sayOnTheWay(*guard);
        auto& build = *idle[turn];
        speaker_ = build.getBuildIndex();
        box_->initWithData({.boxType = cityBuildConstDef::TipBoxType::TEXT_TYPE_1,
                            .content = i18n(remarkOf(build)),
                            .handler = [this] { city_.openRing(speaker_), hush(); },
                            .maxWidth = 190,
                            .needCenter = true,
                            .autoDelete = true,
                            .delayTime = 5});
        show();
        box_->node().setPosition(city_.headOf(speaker_));
    }
    void sayOnTheWay(engine::Node& guard) {
        box_->initWithData({.boxType = cityBuildConstDef::TipBoxType::TEXT_TYPE_1,
                            .content = i18n("city_text_say_guard"),
                            .handler = [this] { hush(); },
                            .maxWidth = 190,
                            .needCenter = true,
                            .autoDelete = true,
                            .follow = &guard});
        show();
    }
    /// The words are as large whether he sees the whole city or one house.
    void show() {
        city_.marks->add(box_, 1900);  // over the bubbles
        box_->node().setScale(1 / city_.viewScrollView->zoom());
    }
    void hush() {
        speaker_ = 0;
        if (const auto box = std::exchange(box_, nullptr)) box->node().remove();
    }

    mainCityView& city_;
    engine::Ref<cityBuildTipBox> box_;
    int64_t speaker_ = 0;
    size_t next_ = 0;
};
REGISTER_CITY_PART(citySpeech)
