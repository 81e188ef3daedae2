#include "screens/research/collegeDetailsView.h"

#include "base/constants/exaltedPrivilegeDef.h"
#include "base/constants/technologyDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/prices.h"
#include "base/records/effects.h"
#include "base/records/guide.h"
#include "base/records/items.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/research/collegeDetailsSingle.h"
#include "screens/research/researchParts.h"
#include "screens/research/technologyCard.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/purchases/exaltedPrivilegeCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/research/technologyCtrl.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/press.h"
#include "ui/scenes.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"

REGISTER_VIEW(collegeDetailsView)

static constexpr float insideRequirements = 175;  // where the dialog grows and shrinks

bool isNeverBoughtForResearch(ItemId item) { return item == gBadgeItemID::AMBER_ID || gNebulaPalaceItemID == item; }

collegeDetailsView::collegeDetailsView()
    : touchBaseView("collegeDetailsView"),
      card_(widget<technologyCard>("Node_techInfo")),
      instant_(widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn_studyingNow")) {
    engine::part<engine::Text>(child("Node_line_top"), "Text_title").setText(i18n("common_text_380", {{"need", ""}}));
    instant_.initData({.title = i18n("common_text_335")});
    instant_.getBtnInstance().onClick([this] { instantTapped(); });
    research_.onClick([this] { researchTapped(); });
    speedUp_.onClick([this] { speedUpTapped(); });
    if (VeskDGetCtrl<exaltedPrivilegeCtrl>().checkPrivilege(gExaltedPrivilegeType::TECHNOLOGY_QUEUE)) {
        wait_ = &child<engine::Button>("Button_wait");
        wait_->onClick([this] { waitTapped(); });
    }
    updateLuckyBless();
}

void collegeDetailsView::open(const engine::Value& record) { initData(record.value("tid", technologyltCtrl::technologies().front().tid)); }

void collegeDetailsView::initData(int64_t tid, std::optional<int64_t> queueType) {
    if (!technologyltCtrl::technology(tid)) return refuseRecord("no technology " + std::to_string(tid));
    record_.technologyID = tid;
    queueType_ = queueType.value_or(technologyltCtrl::queueType(tid));
    updateView();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

void collegeDetailsView::onMessageListener() {
    const auto refresh = [this](auto&) { updateView(); };
    VeskDAddMessage<MESSAGE_UPDATE_TECHNOLOGY, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, MESSAGE_EFFECTS_CHANGED>(this, refresh);
    VeskDAddMessage<MESSAGE_SERVER_LUCKYBLESS_UPDATE>(this, [this](auto&) {
        updateLuckyBless();
        updateView();
    });
}

void collegeDetailsView::updateLuckyBless() {
    luckyBlessIsOpen_ = isResearchBlessed();
    showResearchBlessing(child<engine::Text>("Text_luckyDes"));
}

void collegeDetailsView::updateView() {
    const auto& research = VeskDGetCtrl<technologyCtrl>();
    const int64_t tid = record_.technologyID;
    record_ = research.getTechnoDataByID(tid).value_or(record_);
    details_ = research.getTechnologyDetails(tid, record_.currentLevel);

    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(collegeDesRead::getName(tid));
    card_.show(record_, details_);
    if (collegeDesRead::isSpecialShow(tid)) card_.showSpecialEffects(record_);
    if (researchPowerGain(tid, record_.currentLevel) == 0) card_.hidePower();

    if (record_.currentLevel >= record_.maxLevel) showMode(Mode::MaxLevel);
    else showMode(details_.upgradeIngTechnology ? Mode::InProgress : Mode::Requirements);
}

void collegeDetailsView::showMode(Mode mode) {
    constexpr float least = 345, low = 440, high = 712;  // high: five rows fit
    const bool lists = mode == Mode::Requirements;
    const float height = lists ? high : mode == Mode::MaxLevel ? least : low;
    mode_ = mode;
    VeskDManagerRemoveTimer(id(), std::exchange(countdown_, 0));
    if (const float more = height - layoutRoot()->size().h; more != 0) stretchAt(insideRequirements, more);

    list_.content().removeChildren();
    list_.setVisible(lists);
    engine::part(node(), "Node_line_top").setVisible(lists);
    engine::part(node(), "Node_line_bottom").setVisible(mode == Mode::MaxLevel);
    engine::part(node(), "Node_time").setVisible(mode == Mode::InProgress);
    engine::part(node(), "Node_btns").setVisible(mode != Mode::MaxLevel);
    for (engine::Node* part : std::initializer_list<engine::Node*>{&research_, &speedUp_, &amberNote_, wait_.get()})
        if (part) part->setVisible(false);

    if (lists) showRequirements();
    else if (mode == Mode::InProgress) showProgress();
}

/// While it is free, the soft guide points at the button.
void collegeDetailsView::showInstantPrice(int64_t gold) {
    isFree_ = gold == 0;
    instant_.showPrice(gold);
    const bool points = isFree_ && !VeskDIsGameGuide() && instant_.getBtnInstance().enabled();
    if (points && !isMildFree_) mildGuideManager::drawFingerToTarget(instant_.getBtnInstance());
    if (!points && isMildFree_) mildGuideManager::clean();
    isMildFree_ = points;
}

// --- Before the research

collegeDetailsView::Blockers collegeDetailsView::findBlockers() const {
    using std::ranges::all_of;
    const auto isMet = [](const auto& need) { return need.isContentmented; };
    Blockers found;
    found.isOpen = all_of(details_.build, isMet) && all_of(details_.starbuild, isMet) && all_of(details_.tech, isMet);
    if (!all_of(details_.resources, &TechnologyDetails::Resource::isLuckyContentmented)) found.cantStudying = TECHNOLOGY_SINGLE_TYPE::RES;
    if (const auto item = std::ranges::find_if_not(details_.wartool, isMet); item != details_.wartool.end()) {
        found.cantStudying = TECHNOLOGY_SINGLE_TYPE::WAR;
        found.needWarBadgeBuy = item->consumeResource - item->currentResource;
        found.needWarBadgeID = item->rid;
        found.lacksAmber = isNeverBoughtForResearch(item->rid);
    }
    if (VeskDGetCtrl<technologyCtrl>().studyingTechnology(queueType_)) found.cantStudying = TECHNOLOGY_SINGLE_TYPE::QUEUE;
    return found;
}

void collegeDetailsView::showRequirements() {
    const auto& research = VeskDGetCtrl<technologyCtrl>();
    blockers_ = findBlockers();
    for (engine::Button* button : {&research_, &instant_.getBtnInstance()}) setUsable(*button, blockers_.isOpen && !blockers_.lacksAmber);
    amberNote_.setVisible(blockers_.lacksAmber);
    amberNote_.setText(i18n(gNebulaPalaceItemID == blockers_.needWarBadgeID ? "nebula_war_text_0184" : "Technology_text_03"));

    const bool mayWait = wait_ && queueType_ == gQueueTypeDef::technology_upgrade_queue && blockers_.isOpen &&
                         blockers_.cantStudying == TECHNOLOGY_SINGLE_TYPE::QUEUE;
    if (mayWait) wait_->setVisible(true);
    research_.setVisible(!mayWait);

    const int64_t seconds = research.getResearchTime(details_.technologyTime, queueType_);
    engine::part<engine::Text>(research_, "Text_showTime").setText(VeskDConvertSecondToString(double(seconds)));
    instant_.node().setPosition({-research_.position().x, research_.position().y});
    showInstantPrice(details_.cost);
    instant_.setAmberCollegeVisible(blockers_.lacksAmber);
    initScroll();
}

void collegeDetailsView::initScroll() {
    using namespace TECHNOLOGY_SINGLE_TYPE;
    std::vector<engine::Ref<collegeDetailsSingle>> rows;
    const auto nextRow = [&]() -> collegeDetailsSingle& { return *rows.emplace_back(engine::create<collegeDetailsSingle>()); };

    if (const auto running = VeskDGetCtrl<technologyCtrl>().studyingTechnology(queueType_))
        nextRow().initRunning(running->technologyID, queueType_);
    for (const auto& need : details_.build) nextRow().initData(need, BUILD);
    for (const auto& need : details_.starbuild) nextRow().initData(need, STAR);
    for (const auto& need : details_.tech) {
        nextRow().initData(need, queueType_);
        rows.back()->setTechHandle([this](int64_t tid) { initData(tid, queueType_); });
    }
    for (const auto& cost : details_.wartool) nextRow().initData(cost, WAR);
    const auto resNeedList = std::make_shared<std::vector<resourceBuyView::ResNeed>>();
    for (const auto& cost : details_.resources) {
        resNeedList->push_back({cost.rid, cost.consumeResource});
        nextRow().initData(cost, RES, resNeedList);
        if (luckyBlessIsOpen_) rows.back()->luckyBlessOpen(true);
    }

    const float height = collegeDetailsSingle::height * float(rows.size());
    if (height < list_.size().h) stretchAt(insideRequirements, height - list_.size().h);
    list_.setContentSize({list_.size().w, height}, engine::ScrollView::Hold::Top);
    list_.setBounce(height > list_.size().h);
    float top = list_.contentSize().h;
    for (const auto& row : rows) list_.content().add(row).node().setPosition({0, top -= collegeDetailsSingle::height});
}

// --- While it runs

void collegeDetailsView::showProgress() {
    instant_.setTouchEnabled(true);
    instant_.setBright(true);
    instant_.setAmberCollegeVisible(false);
    countdown_ = VeskdCreateTimer(id(), [this](float) { tick(); });
    tick();
}

/// At its end the realm's news brings the next level.
void collegeDetailsView::tick() {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(queueType_);
    const int64_t left = queue ? std::max<int64_t>(0, queue->remaining()) : 0, total = queue ? std::max<int64_t>(1, queue->totaltime) : 1;
    timeLeft_.setText(VeskDConvertSecondToString(double(left)));
    bar_.setPercent(float(total - left) * 100 / float(total));
    showInstantPrice(queue ? queueCtrl::getSpeedUpGold(*queue) : 0);
    placeProgressButtons();
    if (left == 0) VeskDManagerRemoveTimer(id(), std::exchange(countdown_, 0));
}

void collegeDetailsView::placeProgressButtons() {
    speedUp_.setVisible(!isFree_ && hasSpeedUpItems(queueType_));
    instant_.node().setPosition({speedUp_.visible() ? -speedUp_.position().x : 0, speedUp_.position().y});
}

/// Where nothing can be begun, the guide shows the technology itself.
engine::Node* collegeDetailsView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName == research_.name && !research_.visibleInScene()) return VeskDIsGameGuide() ? &card_.node() : nullptr;
    return touchBaseView::gameGuide_getTarget(itemName);
}
