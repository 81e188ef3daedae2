#include "screens/city/ring/buildTipPanel.h"

#include <cmath>
#include <numbers>

#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/edition.h"
#include "base/constants/guideDef.h"
#include "base/lists.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/records/purchases.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/object/value.h"
#include "engine/render/fading.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/buildOperations.h"
#include "screens/city/ring/buildTipButton.h"
#include "screens/city/ring/cityBuildTopTipHand.h"
#include "screens/masteries/masteryStarSingle.h"
#include "state/city/cityCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/masteries/specializationRead.h"
#include "state/purchases/premiumStoreCtrl.h"
#include "state/queues/queueCtrl.h"
#include "ui/features.h"
#include "ui/guide/hand.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/util.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/scenes.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(buildTipPanel)

static constexpr Setting<bool> Guide_collegeSpeed{"Game:Guide:collegeSpeed~bool", engine::Scope::Player};
static constexpr Setting<bool> Guide_stablesSpeed{"Game:Guide:stablesSpeed~bool", engine::Scope::Player};

namespace {
constexpr float circleRadius = 260, seconds = 0.13f;
constexpr float circleOffsetNormal = 170, circleOffsetCooling = 115;  // height of the fan's centre
enum { tagAppear = 1000 };
}  // namespace

std::vector<RingPlace> ringPlaces(int buttons) {
    const float step = buttons < 4 ? 30 : 180.f / 7, first = -90 - step * float(buttons - 1) / 2;
    std::vector<RingPlace> places;
    for (int i = 1; i <= buttons; ++i) {
        const int middle = (buttons + 1) / 2;
        places.push_back({first + step * float(i - 1), float(middle > 1 ? buttons - std::abs(i - middle) : buttons - i + 1)});
    }
    return places;
}

/// What the player has spent decides about one of the operations.
buildTipPanel::buildTipPanel() : baseView("buildTipPanel") {
    util::addTouch(frame_, {}, true, nullptr, util::hitAlphaTest);  // what lies behind it isn't meant
    VeskDGetCtrl<premiumStoreCtrl>().sendOpenPage();
    VeskDShowLoading(&node());
}

void buildTipPanel::open(const engine::Value& record) {
    const int64_t bid = record.value("bid", int64_t{BUILDID::CASTLE});
    auto* building = cityBuildMgr.getBuildByBid(bid);
    target_ = {bid, building ? building->getIid() : 0, building ? building->getBuildIndex() : 0, building};
    initView();
}

void buildTipPanel::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_RECHARGECENTER_RECHARGEVIP_REFRESH>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    VeskDAddMessage<MESSAGE_SHOW_BUILD_TIP_BUTTON_HAND>(this, [this](auto& wish) {
        VeskDCreateDelayTimer(
            id(), [this, name = wish.btnName] { showBtnHand(name); }, wish.delay);
    });
}

void buildTipPanel::initView() {
    hideTip();
    node().setVisible(true);
    VeskDDelayCallOnce(id(), "build", [this] { delayInitView(); });
}

void buildTipPanel::hideTip() {
    VeskDManagerRemoveTimerByTarget(id());
    engine::fadeOut(node());
    node().setVisible(false);
    for (const auto& button : buttons_) {
        button->node().setVisible(false);
        button->reset();
    }
}

void buildTipPanel::delayInitView() {
    if (target_.building) buildTipShowBegin();
    const auto operations = target_.building ? ringOperations(*target_.building) : ringOperations(target_.bid);
    const bool busy = target_.building && (ringStateOf(*target_.building) || target_.building->getIsTraining());
    centre_ = {0, busy ? circleOffsetCooling : circleOffsetNormal};
    RearrangeBtnByCircle(operations);
    frame_.stopActions();
    frame_.setPosition({0, centre_.y + 50 - circleRadius});
    frame_.run(engine::moveBy(seconds, {0, -30}));
    showName();
    checkBuildMastery(!busy);
    VeskDCreateDelayTimer(
        id(), [this] { buildTipShowEnd(); }, seconds + 0.02f);
    if (target_.building) VeskdCreateTimer(id(), [this, operations](float) { closeWithWork(operations); });
}

/// Its work has ended, or begun elsewhere: what the ring shows can't be done any more.
void buildTipPanel::closeWithWork(const std::vector<const factionCtrl::Button*>& shown) {
    const auto now = ringOperations(*target_.building);
    if (!std::ranges::all_of(shown, [&](const auto* each) { return std::ranges::count(now, each); }))
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{target_.index});
}

/// They fly out from half way.
void buildTipPanel::RearrangeBtnByCircle(const std::vector<const factionCtrl::Button*>& operations) {
    const auto places = ringPlaces(int(operations.size()));
    for (size_t i = 0; i < operations.size(); ++i) {
        if (i == buttons_.size()) buttons_.push_back(engine::Ref(&node().add(engine::create<buildTipButton>())));
        buttons_[i]->initWithData({*operations[i], target_.building, [this, name = operations[i]->OpName] {
                                       if (runOperation(name, target_)) VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{});
                                   }});
        engine::Node& button = buttons_[i]->node();
        const float angle = places[i].degrees * std::numbers::pi_v<float> / 180;
        const engine::Vec2 way = circleRadius * engine::Vec2(std::cos(angle), std::sin(angle));
        button.stop(tagAppear);
        button.setPosition(centre_ + way / 2.f);
        button.setScale(0.5f);
        button.setZ(places[i].z);
        button.setVisible(true);
        button.run(engine::together({engine::moveTo(seconds, centre_ + way), engine::scaleTo(seconds, 1)}), tagAppear);
    }
}

/// Over the bubble that stands above the building, as far as the screen has room for it.
float buildTipPanel::titleHeight() const {
    constexpr float highest = 320, topOfBubble = 126, half = 34;
    const float usual = target_.bid == BUILDID::STAR_BRAVE_STATUE ? 230 : 165;
    const auto* city = target_.building ? cityBuildMgr.mainCity : nullptr;
    const auto* bubble = city ? city->getBufferNodeByName("build_topTip_" + std::to_string(target_.index)) : nullptr;
    return bubble ? std::clamp(node().toLocal(bubble->toWorld({0, topOfBubble})).y + half, usual, highest) : usual;
}

void buildTipPanel::showName() {
    name_.setText(i18n("buildDes_name_" + std::to_string(target_.bid)));
    constexpr float usual = 192, fits = 160, around = 30;
    const float width = name_.drawnSize().w;
    plate_.setSize({width > fits ? width + around : usual, plate_.size().h});
    plate_.parent()->setPosition({0, titleHeight()});
    plate_.parent()->stopActions();
    plate_.parent()->setScale({0.1f, 1});
    plate_.parent()->run(engine::scaleTo(seconds, 1));
}

/// An idle building tells how well it is mastered.
void buildTipPanel::checkBuildMastery(bool idle) {
    starSingle.node().setVisible(false);
    const bool known = !IsArClient() && target_.building && specializationRead::getMasteryMaxLv(target_.bid) > 0;
    if (known && idle && !VeskDGetCtrl<guideCtrl>().isGuideNotCompleted(gGuideModule::BUILD_MASTERY)) showMasteryStar();
}

void buildTipPanel::showMasteryStar() {
    const auto mastery = VeskDGetCtrl<cityCtrl>().getMasteryByMid(specializationRead::getMasteryID(target_.bid));
    starSingle.node().setVisible(mastery.has_value());
    if (mastery) starSingle.initData({.lev = mastery->lev});
}

/// Some buildings begin a lesson of the tutorial; it waits while he is led to something else there. That about stars is over for who has
/// one.
void buildTipPanel::buildTipShowBegin() {
    static constexpr std::string_view taught[] = {"OpStarUpgrade", "OpWarTechnology", "OpArena", "OpAuction"};
    if (mildGuideManager::leadsToWorkAt(target_.bid) && std::ranges::none_of(taught, mildGuideManager::leadsTo)) return;
    auto& guide = VeskDGetCtrl<guideCtrl>();
    const auto castle = VeskDGetCtrl<cityCtrl>().getBuildCell(BUILDID::CASTLE);
    const bool hasStars = castle && (castle->starLv || castle->stateEx);
    if (hasStars && guide.isGuideNotCompleted(gGuideModule::CITY_STAR_LV)) guide.testCompleteGuide(gGuideStep::CITY_STAR_LV_STEP_1);
    else if (target_.bid == BUILDID::CASTLE && VeskDCheckIsOpenBuildStar()) guide.updateGuideModule(gGuideModule::CITY_STAR_LV);

    static constexpr std::pair<int, TextValue> lessons[] = {{BUILDID::BLACK_SMITH, gGuideModule::SMITHY},
                                                            {cityBuildConstDef::fixedBuildDef::PetCenter, gGuideModule::PET_UNLOCK},
                                                            {BUILDID::MIRACLE, gGuideModule::MIRACLE_BUILDING}};
    for (const auto& [bid, module] : lessons)
        if (bid == target_.bid && guide.updateGuideModule(module, true)) mildGuideManager::clean();
    if (!target_.building || !target_.building->hasGuide()) return;  // drill ground and market know when theirs is due
    const bool isArena = target_.bid == BUILDID::DRILL_GROUDS;
    if (guide.updateGuideModule(isArena ? gGuideModule::ARENA : gGuideModule::AUCTION, !isArena)) mildGuideManager::clean();
}

/// The guide that only points goes on when the ring stands.
void buildTipPanel::buildTipShowEnd() {
    if (VeskDIsGameGuide()) return;
    const engine::Value wish = mildGuideManager::getVariate("buildTipPanel");
    const int64_t bid = wish.value("bid", int64_t{0});
    if (!bid || !target_.building) return;
    if (bid != target_.bid) return mildGuideManager::clean();
    if (!target_.building->getQueueType() || !wish.value("queuePriority", false)) return mildGuideManager::updatePanelShow("mainCityView");
    if (target_.building->getIsTraining() && mildGuideManager::leadsTo("OpUpgrade")) VeskDShowMsgTip(i18n("ring_op_trainsFirst"));
    mildGuideManager::clean();
    const auto queue = target_.building->getQueue();
    const bool takesTool = getBtnByOpName("OpSpeedUpByTool") && !(queue && queueCtrl::isFree(*queue));
    showBtnHand(takesTool ? "OpSpeedUpByTool" : "OpSpeedUpByGold");
    mildGuideManager::leadOn("commonSpeedUpByItemBox", "Button_use");
    showSpeedUpOnce();
}

/// The first time that the college or the stables are at work for a task, the tutorial says how that is shortened.
void buildTipPanel::showSpeedUpOnce() {
    struct Hint {
        int64_t bid, task;
        const Setting<bool>& due;
        int step;
    };
    const Hint hints[] = {{BUILDID::COLLEGE, 4103208, Guide_collegeSpeed, 60001}, {BUILDID::STABLES, 4103209, Guide_stablesSpeed, 60002}};
    const auto* hint = findIn(hints, target_.bid, &Hint::bid);
    if (!hint || VeskDGetCtrl<newPlayerTaskCtrl>().isTaskFinish(hint->task) || !VeskDConfigGet(hint->due).value_or(true)) return;
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{hint->step});
    VeskDConfigSet(hint->due, false);
}

buildTipButton* buildTipPanel::getBtnByOpName(std::string_view name) const {
    const auto* found = findIn(buttons_, name, [](const auto& button) { return button->getOpName(); });
    return name.empty() || !found ? nullptr : found->get();
}

/// A high building is upgraded by war levels.
void buildTipPanel::showBtnHand(const std::string& operation) {
    const auto button = [this, name = operation == "OpUpgrade" && !getBtnByOpName(operation) ? "OpWar" : operation] {
        const buildTipButton* shown = getBtnByOpName(name);
        return placeOf(shown ? shown->node().find("Button_op") : nullptr);
    };
    showHand(node(), button, {.hand = &engine::create<cityBuildTopTipHand>()->node()});
}
