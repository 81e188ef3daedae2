/*
 * Shows the research under way and up to two recommended technologies, and starts or speeds up
 * research from there. refresh rebuilds the whole panel when technology or resources change, while
 * tick, run by a timer, renews only the time, the bar and the speed-up button's title. Whether
 * studying_ is visible serves as the shared sign that research is running: tick, the study buttons
 * and the guide all go by it.
 */
#include "app/game/buildView/collegeView/collegeView.h"

#include "app/common/core/prices.h"
#include "app/common/helpers/sound.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/constdef/buildDef.h"
#include "app/constdef/technologyDef.h"
#include "app/constdef/wholeDefine.h"
#include "app/constdef/wholeDefineInterface.h"
#include "app/game/buildPanels/buildCreateResBuy.h"
#include "app/game/buildPanels/buildCreateResBuySingle.h"
#include "app/game/commonUIWidget/commonProgressBar.h"
#include "app/game/commonUIWidget/commonResourcesMenu.h"
#include "app/game/commonView/commonSpeedUpByItemBox.h"
#include "app/game/viewClass.h"
#include "app/records/items.h"
#include "engine/scene/part.h"
#include "state/city/cityCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/texts/buildDescribeRead.h"
#include "state/texts/collegeDesRead.h"

REGISTER_VIEW(collegeView)

using engine::part;
using engine::Text;

// Empty when no research is queued, which callers have to check.
static std::optional<Queue> researchQueue() { return VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::technology_upgrade_queue); }

collegeView::collegeView() : basePanel("collegeView") {
    fadeInDelay = 0.3f;
    isHideCurrentSceneView = true;
    bindBtnClose();
    widget<commonResourcesMenu>("CCS_commonResourcesMenu_up").setNeedScale(true);
    child<Text>("Text_heading").setText(i18n("Technology_text_01"));
    noRecommend_.setText(i18n("Technology_text_02"));
    speedUp_.onClick([this] { speedUp(); });
    VeskdCreateTimer(id(), [this](float) { tick(); });
    refresh();
}

void collegeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY>(this, [this](auto&) { refresh(); });
    // A speed-up item changes only the time left, so the cards need no rebuilding. New resources
    // do, because they change which costs are met.
    VeskDAddMessage<MESSAGE_ITEM_SPEED_UP_BACK>(this, [this](auto&) { tick(); });
    VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { refresh(); });
}

void collegeView::refresh() {
    title_.setText(buildDescribeRead::getNameAndLevel(BUILDID::COLLEGE, VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::COLLEGE).lv));
    // This has to come before the cards, because showRecommend reads studying_ to decide whether
    // their buttons work.
    showStudying();

    const auto recommended = VeskDGetCtrl<technologyCtrl>().getRecommendTech();
    noRecommend_.setVisible(recommended.empty());
    for (size_t i = 0; i < 2; ++i) {
        engine::Node& card = child("Node_recommend_" + std::to_string(i + 1));
        // With one recommendation the second card is hidden, and the check below keeps the index
        // within the list.
        card.setVisible(i < recommended.size());
        if (card.visible()) showRecommend(card, recommended[i]);
    }
}

// --- What is researched

void collegeView::showStudying() {
    const auto studied = VeskDGetCtrl<technologyCtrl>().studyingTechnology();
    studying_.setVisible(studied.has_value());
    child("Text_notice").setVisible(!studied);
    if (!studied) return;
    child<engine::Image>("Image_studying").setFrame(collegeDesRead::getIcon(studied->technologyID));
    child<Text>("Text_studying").setText(collegeDesRead::getName(studied->technologyID));
    tick();
}

void collegeView::tick() {
    const auto queue = researchQueue();
    if (!queue || !studying_.visible()) return;
    // A queue that has run out but is still listed shows zero rather than a negative time.
    const int64_t left = std::max<int64_t>(0, queue->remaining());
    time_.setText(VeskDConvertSecondToString(double(left)));
    // The bar takes the whole and the part done: with 600 in all and 150 left it gets 600 and 450.
    bar_.setProgressDate({double(queue->totaltime), double(queue->totaltime - left)});
    // The title uses the same limit as speedUp, so it names what a tap will do.
    speedUp_.setTitle(i18n(left <= VeskDGetCtrl<technologyCtrl>().getFreeSpeedUpTime() ? "common_text_049" : "common_text_018"));
}

void collegeView::speedUp() {
    VeskDPlaySound();
    // The queue is read again at the tap, as it may have ended or come within the free limit since
    // the last tick.
    const auto queue = researchQueue();
    if (!queue) return;
    if (queue->remaining() <= VeskDGetCtrl<technologyCtrl>().getFreeSpeedUpTime())
        VeskDGetCtrl<queueCtrl>().speedUpQueueReq(queue->qtype, SPEEDUP_TYPE::FREE);
    else openSpeedUp(*queue);
}

// --- What comes next

void collegeView::showRecommend(engine::Node& card, const technologyCtrl::Recommended& next) {
    // level is the current one. The card advertises level + 1, and the power shown is the
    // difference between the two: 1,500 after 1,200 appears as +300.
    const auto [tid, level] = next;
    const auto& research = VeskDGetCtrl<technologyCtrl>();
    const TechnologyDetails details = research.getTechnologyDetails(tid, level);
    part<engine::Image>(card, "Image_tech").setFrame(collegeDesRead::getIcon(tid));
    part<Text>(card, "Text_typeName").setText(collegeDesRead::getTypeTitleIcon(collegeDesRead::getType(tid)).title);
    part<Text>(card, "Text_techName").setText(i18n("common_text_334", {{"name", collegeDesRead::getName(tid)}, {"lv", level + 1}}));
    part<Text>(card, "Text_techDes").setText(collegeDesRead::getDes(tid) + " " + details.nextLevelEffect);
    part<Text>(card, "Text_powerAdd")
        .setText(i18n("common_text_128", {{"power", "+" + formatnumberthousands(collegeDesRead::getFight(tid, level + 1) -
                                                                                collegeDesRead::getFight(tid, level))}}));
    part<Text>(card, "Text_techTime").setText(VeskDConvertSecondToString(double(research.getResearchTime(details.technologyTime))));

    engine::Node& costs = part(card, "Node_costs");
    // refresh fills the same cards again and again, so the old cost cells must go first.
    costs.removeChildren();
    for (const auto& cost : details.resources) {
        auto& cell = costs.add(engine::create<buildCreateResBuySingle>());
        cell.node().setAnchor({0.5f, 0.5f});
        // The flag is passed negated: it tells the cell that this cost is not met, the same test
        // by which study collects what is missing.
        cell.initData({cost.rid, cost.consumeResource}, !cost.isLuckyContentmented);
    }
    VeskDautoSortPos(costs, 4, GridAlign::Centred, engine::Size{84, 76}, !VeskDFIsRA());

    auto& button = part<engine::Button>(card, "Button_study");
    button.setTitle(i18n("common_text_062"));
    // While research runs, the study buttons are both disabled and dimmed.
    button.setEnabled(!studying_.visible());
    button.setBright(!studying_.visible());
    // next is captured by value, because the list it comes from is local to refresh and gone by
    // the time of a tap.
    button.onClick([this, next] { study(next); });
}

void collegeView::study(const technologyCtrl::Recommended& next) {
    VeskDPlaySound();
    MissingCosts missing;
    // The costs are fetched anew, so the shortfall reflects the resources held at the tap and not
    // those when the card was drawn.
    for (const auto& cost : VeskDGetCtrl<technologyCtrl>().getTechnologyDetails(next.technologyID, next.currentLevel).resources) {
        if (cost.isLuckyContentmented) continue;
        // Only the gap is bought: needing 500 and holding 200 records 300, and the gold price is
        // worked out for those 300.
        missing.retCostRes.push_back({cost.rid, cost.consumeResource - cost.currentResource});
        missing.resToGold += serviceFunctions::resConvertToGold(cost.rid, missing.retCostRes.back().count);
    }
    // The id is copied into the function, so it can be kept for the top-up without relying on
    // next.
    const auto research = [tid = next.technologyID](int condition) { VeskDGetCtrl<technologyCtrl>().research(tid, condition); };
    // With nothing missing the research starts at once; otherwise it is handed to the top-up
    // offer, together with the condition that marks resources as short.
    if (missing.retCostRes.empty()) research(UPGRADE_CONDITION::RESOURCES_ENOUGH);
    else offerTopUp(missing, RESBUYVIEW_TYPE::STUDY_SCIENCE, [research] { research(UPGRADE_CONDITION::RESOURCES_NOT_ENOUGH); });
}

engine::Node* collegeView::gameGuide_getTarget(std::string_view itemName) {
    // During research the study buttons are disabled, so the guide is pointed at the speed-up
    // button instead.
    if (itemName == "Button_study" && studying_.visible()) return &speedUp_;
    return basePanel::gameGuide_getTarget(itemName);
}
