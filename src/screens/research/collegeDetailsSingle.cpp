#include "screens/research/collegeDetailsSingle.h"

#include "base/constants/activityDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/technologyDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/items.h"
#include "base/records/mainCity.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/research/researchParts.h"
#include "state/activities/activityShowCtrl.h"
#include "state/city/buildCosts.h"
#include "state/city/cityCtrl.h"
#include "state/city/mainCityFunctions.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/items/possessions.h"
#include "state/queues/queueCtrl.h"
#include "state/research/offerCtrls.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/timers.h"
#include "ui/widgets/timerLabel.h"

namespace {
// --- Where an unmet requirement leads

void leadToUpgrade(int64_t bid) {
    const auto [level, iid] = VeskDGetCtrl<cityCtrl>().getBuildMaxLv(bid);
    const int64_t index = mainCityFunctions::getBuildIndexByBid(bid, iid);
    VeskDRemoveAllPanelFromManager();
    if (level == 0) return mildGuideManager::starToBuild(bid);  // nothing stands that could be upgraded
    const engine::Fn<> showUpgrade = [=] {
        VeskDOpenPanel("buildCreateInfoPanel", {{"bid", bid}, {"iid", iid}, {"index", index}});
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.buildIndex = index});
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{});
    };
    VeskDGoToMainCityAndSendMsg(showUpgrade);
}

void leadToItem(ItemId item) {
    if (item == gBadgeItemID::AMBER_ID || item == starStoneID) {
        VeskDShowMsgTip(i18n("Glory_text_55"));
    } else if (gNebulaPalaceItemID == item) {
        const int state = VeskDGetCtrl<activityShowCtrl>().getStateByID(gActivityTimeActivityID::SHIFTING_STARS_ACTIVITY);
        if (state == gActivityState::OPEN) uiManager::show("Shiftingstars");
        else VeskDShowMsgTip(i18n("nebula_war_text_0178"));
    } else {
        VeskDOpenPanel("badgeBourseView");
    }
}

// --- What a requirement says

std::string starNeedText(const TechnologyDetails::Building& need) {
    if (need.bid == BUILDID::STAR_BRAVE_STATUE) return buildDescribeRead::getStatueNeed(need.consumeLevel);
    return i18n("common_text_2358",
                {{"n", buildDescribeRead::getName(need.bid)}, {"c", i18n("Glory_text_24", {{"lv", need.consumeLevel}})}});
}
}  // namespace

collegeDetailsSingle::collegeDetailsSingle() : baseView("collegeDetailsSingle") {}

/// Shows that part alone, and gives its text.
engine::Text& collegeDetailsSingle::begin(const char* part, bool isMet, const char* caption, engine::Fn<> jump) {
    VeskDRemoveMessageByTarget(id());
    VeskDManagerRemoveTimerByTarget(id());
    if (part_) part_->setVisible(false);
    part_ = &engine::part(node(), part);
    part_->setVisible(true);
    text_ = part_ == need_.parent() ? &need_ : &engine::part<engine::Text>(*part_, "Text_des");
    jump_.setTitle(i18n(caption));
    onPress(jump_, std::move(jump));
    isContentmented_ = isMet;
    showMet(isMet);
    return *text_;
}

void collegeDetailsSingle::showIcon(std::string_view frame) { engine::part<engine::Image>(*part_, "Image_icon").setFrame(frame); }

void collegeDetailsSingle::showMet(bool met) {
    state_.setFrame(met ? "icon_yes.png" : "icon_no.png");
    text_->setColour(met ? colours::cream : colours::missing);
    jump_.setVisible(!met);
}

bool collegeDetailsSingle::updateState(bool met) {
    showMet(met);
    if (met == isContentmented_) return true;
    VeskDCallOnNextFrame(node(), [] { VeskDSendMessage(MESSAGE_UPDATE_TECHNOLOGY{}); });
    return false;
}

void collegeDetailsSingle::initData(const TechnologyDetails::Building& need, int singleType) {
    const bool isStar = singleType == TECHNOLOGY_SINGLE_TYPE::STAR;
    begin("Node_build", need.isContentmented, "common_text_477", [isStar, bid = need.bid] {
        if (isStar) mildGuideManager::starToStars(bid);
        else leadToUpgrade(bid);
    }).setText(isStar ? starNeedText(need) : buildDescribeRead::getNameAndLevel(need.bid, need.consumeLevel));
    showIcon(buildDescribeRead::getIcon(need.bid));
}

void collegeDetailsSingle::initData(const TechnologyDetails::Tech& need, int64_t queueType) {
    const std::string name = collegeDesRead::getName(need.tid);
    begin("Node_tech", need.isContentmented, "common_text_062", [this, tid = need.tid] { techHandle_(tid); })
        .setText(queueType == gQueueTypeDef::war_tech_research ? i18n("common_text_3908", {{"name", name}, {"level", need.consumeLevel}})
                                                               : i18n("common_text_336", {{"science", name}, {"lv", need.consumeLevel}}));
}

void collegeDetailsSingle::initRunning(int64_t technologyID, int64_t queueType) {
    const auto secondsLeft = [queueType] { return VeskDGetCtrl<queueCtrl>().secondsLeft(queueType); };
    timerLabel& countdown = VeskDCreateTimerLabel(begin("Node_timer", false, "common_text_018", [queueType, secondsLeft] {
        if (secondsLeft() > 0) openSpeedUp(*VeskDGetCtrl<queueCtrl>().queryQueue(queueType), i18n("common_text_706"));
    }));
    countdown.setTimeLast([name = collegeDesRead::getName(technologyID)](const std::string& time, double) {
        return i18n("common_text_338", {{"name", name}, {"time", time}});
    });
    countdown.beginTimeNode(secondsLeft);
}

void collegeDetailsSingle::initData(const TechnologyDetails::Resource& cost, int singleType, ResNeedList resNeedList) {
    cost_ = cost;
    if (resNeedList) resNeedList_ = std::move(resNeedList);
    if (singleType == TECHNOLOGY_SINGLE_TYPE::RES) {
        showResource();
    } else {
        begin("Node_wes", cost.isContentmented, "common_text_337", [item = cost.rid] { leadToItem(item); })
            .setText(publicRead::getName(cost.rid) + "   " + formatnumberthousands(cost.currentResource) + "/" +
                     formatnumberthousands(cost.consumeResource));
    }
    showIcon(publicRead::getIcon(cost.rid));
}

// --- A resource, which he may come by while he looks

void collegeDetailsSingle::showResource() {
    begin("Node_res", cost_.isContentmented, "common_text_337", [this] {
        const auto shop = engine::create<resourceBuyView>();
        shop->initData(cost_.rid, resNeedList_ ? *resNeedList_ : std::vector<resourceBuyView::ResNeed>{});
        shop->show();
    });
    if (cost_.rid == gIDDef::FOOD) VeskdCreateTimer(id(), [this](float) { checkResource(); });
    else VeskDAddMessage<MESSAGE_RESOURCE_UPDATE>(this, [this](auto&) { checkResource(); });
    luckyBlessOpen(false);
}

int64_t collegeDetailsSingle::costThatApplies() const {
    return lucky_.visible() && isResearchBlessed() ? VeskDGetCtrl<luckyBlessCtrl>().getResult(cost_.consumeResource)
                                                   : cost_.consumeResource;
}

int64_t collegeDetailsSingle::luckyBlessOpen(bool open) {
    lucky_.setVisible(open);
    strike_.setVisible(open);
    lucky_.setText(formatnumberthousands(costThatApplies()));
    if (resNeedList_)
        for (auto& need : *resNeedList_)
            if (need.resid == cost_.rid) need.rescount = costThatApplies();
    checkResource();
    return costThatApplies();
}

void collegeDetailsSingle::checkResource() {
    const int64_t held = ownCount(cost_.rid);
    total_.setText(directionMarks::around(formatnumberthousands(held) + "/"));
    need_.setText(formatnumberthousands(cost_.consumeResource));

    // Numbers run from left to right in Arabic too: the cost stands where the line begins, the holdings left of it.
    constexpr float aside = 12;
    const float y = total_.position().y, widest = std::max(need_.size().w, lucky_.visible() ? lucky_.size().w : 0);
    if (VeskDFIsRA()) total_.setPosition({need_.position().x - widest, y});
    const float x = VeskDFIsRA() ? need_.position().x : total_.position().x + total_.size().w;
    // Struck through, the cost stands above the one that applies.
    need_.setPosition({x, lucky_.visible() ? y + aside : y});
    lucky_.setPosition({x, y - aside});
    strike_.setPosition(need_.position());
    strike_.setSize({need_.size().w, strike_.size().h});

    if (updateState(held >= cost_.consumeResource) && lucky_.visible()) showMet(held >= costThatApplies());
}
