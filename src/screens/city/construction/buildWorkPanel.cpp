#include "screens/city/construction/buildWorkPanel.h"

#include "base/constants/constValue.h"
#include "base/constants/errDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/questDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineEvent.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineItem.h"
#include "base/lists.h"
#include "base/records/activities.h"
#include "base/records/effects.h"
#include "base/records/items.h"
#include "base/records/research.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/scene/part.h"
#include "screens/city/construction/builderActivePopView.h"
#include "screens/city/construction/builderHire.h"
#include "screens/city/construction/fitToRows.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/descriptions/publicRead.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/items/backpackCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/queues/queueCtrl.h"
#include "state/research/offerCtrls.h"
#include "state/wars/nebulaActivityCtrl.h"
#include "ui/costs.h"
#include "ui/dialogs/buildCreateResBuy.h"
#include "ui/dialogs/commonBuyBox.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/dialogs/resourceBuyView.h"
#include "ui/guide/hand.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/navigation.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/uiManager.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/widgets/commonResourcesMenu.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/timerLabel.h"

buildWorkPanel::buildWorkPanel(engine::Body body) : basePanel(std::move(body)) {
    fadeInDelay = 0.3f;
    bindBtnClose();
    widget<commonResourcesMenu>("CCS_commonResourcesMenu_up").setNeedScale(true);
    nameRows();
    btnUpNow_.setBtnSize(btnUpNow_.node().size());
    btnUp_.onClick([this] { btnUpCallBack(); });
    btnUpNow_.getBtnInstance().onClick([this] { btnUpNowCallBack(); });
    lucky_.setVisible(false);
    freeTip_.setVisible(false);
}

/// Between two ornaments.
void buildWorkPanel::nameRows() {
    constexpr float gap = 20;
    auto& caption = child<engine::Text>("Text_need");
    caption.setText(i18n("common_text_726"));
    for (const char* side : {"Image_l", "Image_r"}) {
        engine::Node& ornament = child(side);
        const float away = (caption.drawnSize().w + ornament.size().w) / 2 + gap, middle = caption.position().x;
        ornament.setPosition({ornament.position().x < middle ? middle - away : middle + away, ornament.position().y});
    }
}

void buildWorkPanel::onMessageListener() {
    refreshOn<MESSAGE_RESOURCE_UPDATE, MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, MESSAGE_SERVER_BADGE_EXCHANGE_BACK, MESSAGE_ITEM_SPEED_UP_BACK,
              MESSAGE_MAINCITYVIEW_BUILDSTAR_QUEQUE_CALLBACK, MESSAGE_MAINCITYVIEW_STATUEBRAVE_QUEQUE_CALLBACK,
              MESSAGE_SERVER_LUCKY_DAY_UPDATE, MESSAGE_SERVER_LUCKYBLESS_UPDATE, MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH,
              MESSAGE_EFFECTS_CHANGED>();
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK>(this, [this](auto& end) { workEnded(end); });
    VeskDAddMessage<MESSAGE_BUILDER_OPEN>(this, [this](auto&) {
        resUpdate();
        const auto mode = std::exchange(resumes_, {});
        if (mode == OPERATE_MODE::NORMAL) beginWork();
        else if (mode) work(*mode);
    });
    VeskDAddMessage<MESSAGE_CHEAT_BUILD_SUCCESS>(this, [this](auto& done) {
        if (done.bid != subject_.bid) return;
        if (waitsFor_) accepted();
        else if (isUnderWay()) closeAll();  // it was ordered before this panel opened
    });
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(this, [this](auto& refused) {
        if (!waitsFor_ || refused.args.empty() || refused.args.front() != subject_.index) return;
        stopWaiting();
        resUpdate();
    });
}

bool buildWorkPanel::isUnderWay() const {
    const ErrCode err = check(OPERATE_MODE::NORMAL);
    return err == gErrDef::Err_BUILDSTATE_NOT_NORMAL || err == gErrDef::Err_INDEX_HAVE_BUILD;
}

void buildWorkPanel::onEnterPanel() { VeskDHideCurrentSceneViewAndMainUI({.isHideMainUI = true}, &node()); }

void buildWorkPanel::onExitPanel() {
    if (isSkip) VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.buildIndex = subject_.index, .scale = 0.9f, .skip = true});
    else VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.offsetType = MAINCITYVIEW_OFFSET_TYPE_RECOVER});
}

void buildWorkPanel::begin(const Subject& subject) {
    subject_ = subject;
    stopWaiting();
    resumes_.reset();
    if (hand_) std::exchange(hand_, {})->remove();  // it pointed at another building's needs
    haveFreeMild = isShowFinger = false;
    resUpdate();
}

void buildWorkPanel::refreshSoon() {
    VeskDDelayCallOnce(id(), "refresh", [this] { resUpdate(); });
}

void buildWorkPanel::resUpdate() {
    auto needs = readNeeds();
    if (!needs) return;
    needs_ = std::move(*needs);
    rows_ = rowsOf(needs_);
    updateView();
    showSubject();
    setFlagSizeDes();
}

/// The cloth is as long as what it tells, and ends above the panel's name.
void buildWorkPanel::setFlagSizeDes() {
    auto* cloth = node().find<engine::Image>("Sprite_flag");
    if (!cloth) return;
    auto& text = engine::part<engine::Text>(*cloth->parent(), "Text_des");
    constexpr float hem = 44, longest = 212;
    const engine::Node& plate = child("Image_name");
    const float room = cloth->parent()->toWorld({0, 0}).y - plate.toWorld({0, plate.size().h}).y;
    text.setSize({text.size().w, std::min(longest, room - hem)});
    const float height = std::max(110.f, text.drawnSize().h + hem);
    cloth->setSize({cloth->size().w, height});
    text.setPosition({0, -height / 2 - 3});
}

void buildWorkPanel::updateView() {
    buildType = statusOf(rows_);
    isFree = needs_._costtime <= freeTime();
    isEnough =
        std::ranges::all_of(rows_, [](const BuildNeed& need) { return need.isMet() || need.singleType == BUILD_CONDITION_TYPE_TIME; });
    time_.setText(VeskDConvertSecondToString(double(needs_._costtime)));
    updateLuckyBless();
    initScroll();
    showButtons();
}

/// All rows where the screen is high enough, and the city still seen above.
float buildWorkPanel::listHeight() const {
    constexpr float usual = 960, share = 0.3f;  // of what a screen has more
    const float room = room_ + std::max(0.f, getPanelOffsetHeight() - usual) * share;
    return std::min(room, buildCreateSingle::height * float(std::max<size_t>(1, rows_.size())));
}

void buildWorkPanel::fitToScreen() {
    if (!rows_.empty()) fitToRows(list_, listHeight());
    if (hand_) showUnmet();
    setFlagSizeDes();
}

void buildWorkPanel::initScroll() {
    light_.setVisible(false);
    fitToRows(list_, listHeight());
    tableScrollSingles = listNeeds(list_, rows_, [this](const BuildNeed& need) {
        if (hand_) std::exchange(hand_, {})->remove();
        scrollSingleCallBack(need);
    });
}

/// Whoever may not go on is told by the rows, so the buttons rest; what gold can replace leaves them on.
void buildWorkPanel::showButtons() {
    const bool enabled = buildType != CANT_BY_BUILD && !waitsFor_;
    btnUp_.setTitle(i18n(wording().begin));
    btnUpNow_.setTitleStr(i18n(wording().atOnce));
    setBuildBtnTouchEnable(enabled);
    setBtnUpNowState(enabled);
    pointAtNext(enabled);
}

void buildWorkPanel::setBuildBtnTouchEnable(bool enabled) {
    setUsable(btnUp_, enabled);
    btnUpNow_.setTouchEnabled(enabled);
    btnUpNow_.setBright(enabled);
}

/// Short work costs nothing once nothing is missing.
void buildWorkPanel::setBtnUpNowState(bool enabled) {
    const bool free = isFree && isEnough && enabled;
    btnUpNow_.showPrice(free ? 0 : needs_._immediatelyGold);
    freeTip_.setVisible(free);
    freeTip_.setText(i18n("common_text_3821", {{"time", std::max<int64_t>(0, freeTime()) / 60}}));
}

/// The lord is shown what is free as long as it is, and while his castle is low or a task has led him here, what he lacks: a building
/// once, a resource until he has looked for more of it.
void buildWorkPanel::pointAtNext(bool enabled) {
    const bool guided = VeskDIsGameGuide().has_value(), free = isFree && isEnough && enabled && !guided;
    const bool pointedAtFree = std::exchange(haveFreeMild, free);
    const bool isLacking = buildType == CANT_BY_BUILD || buildType == CANT_BY_RES;  // gold could replace what his bag and his fields hold
    const bool stays = free ? pointedAtFree : !pointedAtFree && isLacking && !guided;
    if (hand_ && !stays) std::exchange(hand_, {})->remove();
    if (free && !pointedAtFree) showFingerClick([this] { return &btnUpNow_.node(); }, 0);
    const bool hasPointed = buildType == CANT_BY_RES ? bool(hand_) : isShowFinger;
    const bool isLed = VeskDGetCastleLv() < CASTLE_LV15_LIMITED || mildGuideManager::leadsTo("OpUpgrade");
    if (hasPointed || guided || !isLacking || !isLed || !wayToUnmet()) return;
    isShowFinger = true;
    const bool isBeginner = VeskDGetCastleLv() < CASTLE_LV4_LIMITED;  // his first levels are done at once, one after the other
    const auto task = VeskDGetCtrl<newPlayerTaskCtrl>().getCurTask();
    if (!isBeginner && closeButton && task && task->state == gQuestStatus::COMMIT && task->task.about == subject_.bid)
        return showFingerClick([this] { return closeButton; }, 5);  // out to the reward for what he has done here
    showUnmet();
    showFingerClick([this] { return wayToUnmet(); }, 5);
}

const engine::Node* buildWorkPanel::wayToUnmet() const {
    const auto* unmet =
        findIf(tableScrollSingles, [](const auto& row) { return !row->getIsMet() && row->need().singleType != BUILD_CONDITION_TYPE_TIME; });
    return unmet ? &(*unmet)->btnJump : nullptr;
}

/// It may be the last one, below the edge.
void buildWorkPanel::showUnmet() {
    if (const engine::Node* way = wayToUnmet()) list_.setOffset({0, std::max(list_.offset().y, -way->parent()->position().y)});
}

void buildWorkPanel::showFingerClick(std::function<const engine::Node*()> target, int times) {
    hand_ = &showHand(node(), [target = std::move(target)] { return placeOf(target()); },
                      {.hand = VeskDFingerAction({.isHideEffect = true, .actionTimes = times}), .untilTouch = false});
}

void buildWorkPanel::updateLuckyBless() {
    const bool stars = wording().topUp == RESBUYVIEW_TYPE::UPGRADE_STAR || wording().topUp == RESBUYVIEW_TYPE::BUILD_STATUE_BRAVE;
    const bool upgrades = wording().topUp == RESBUYVIEW_TYPE::UPGRADE;
    const int discount = VeskDGetCtrl<luckyBlessCtrl>().discountFor(stars ? gLuckyBlessActivityEffectType::BUILD_STRENGTH
                                                                          : gLuckyBlessActivityEffectType::BUILD_UPGRADE);
    lucky_.setVisible(discount > 0 && (stars || upgrades));
    if (lucky_.visible()) openLuckyTime(discount, stars);
}

void buildWorkPanel::openLuckyTime(int discount, bool stars) {
    timerLabel& countdown = VeskDCreateTimerLabel(lucky_);
    countdown.setTimeLast([=](const std::string& time, double) {
        return i18n(stars ? "lucky_text_26" : "lucky_text_18", {{"num", std::to_string(discount / 10) + "%"}, {"time", time}});
    });
    countdown.setTimeEndListener([this] { refreshSoon(); });
    countdown.beginTime(double(VeskDGetCtrl<luckyBlessCtrl>().getRealTime()));
}

bool buildWorkPanel::lacks(const BuildNeeds& rows, std::initializer_list<int> kinds) {
    return std::ranges::any_of(rows, [&](const BuildNeed& need) { return !need.isMet() && std::ranges::count(kinds, need.singleType); });
}

void buildWorkPanel::initUpgradeDes(engine::Text& shown, const std::vector<buildMoreInfoRead::GainRow>& gains) {
    engine::Markup text;
    for (const auto& row : gains) {
        if (!text.pieces().empty()) text += engine::Markup("\n");
        text += engine::Markup(row.title + "\n") + engine::Markup::span(engine::Markup(row.value + "  "), {.bold = true});
        text += engine::Markup::span(engine::Markup(row.plusValue), {.colour = colours::cardGood, .bold = true});
    }
    shown.setMarkup(text);
}

// --- The buttons

engine::Fn<int, commonPromptBox&> buildWorkPanel::onYes(engine::Fn<> then) {
    return [self = engine::WeakRef(this), then](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES && self.get()) then();
    };
}

void buildWorkPanel::btnUpCallBack() {
    VeskDPlaySound();
    beforeWork(false, [this] { beginWork(); });
}

void buildWorkPanel::beginWork() {
    if (buildType == CANT_BY_RES || buildType == CANT_BY_TOOL) topUp();
    else if (buildType == CANT_BY_BUILDER) LightBlink();
    else work(OPERATE_MODE::NORMAL);
}

void buildWorkPanel::btnUpNowCallBack() {
    VeskDPlaySound();
    beforeWork(true, [this] {
        if (isFree && isEnough) work(OPERATE_MODE::FREE);
        else if (IS_FIRST_TIME_COST_GOLD_BUILDING || !wording().canStopAsking) askForGold();
        else upgradeNow();
    });
}

void buildWorkPanel::askForGold() {
    if (!emblemsSuffice() || !VeskDEnoughGold(needs_._immediatelyGold)) return;
    const std::string name = buildDescribeRead::getName(subject_.bid);
    BuyBoxData data{
        .msg = withPriceOfMissing(i18n(wording().askAtOnce, {{"name", name}, {"build", name}}), wholeCosts().missing().resToGold),
        .gold = needs_._immediatelyGold,
        .title = i18n(wording().atOnce)};
    const bool canStopAsking = wording().canStopAsking;
    if (canStopAsking) {
        data.checkTip = i18n("build_gold_lvup_tips_name");
        data.isCheck = IS_SELECT_LOGIN_NOTICE;
        data.isInmediaGold = true;
    }
    VeskDShowBuyBox(std::move(data), [self = engine::WeakRef(this), canStopAsking](int answer, bool asksAgain) {
        if (answer != MSGBOX_CALLBACK_YES || !self.get()) return;
        if (canStopAsking) IS_FIRST_TIME_COST_GOLD_BUILDING = asksAgain;
        self.get()->upgradeNow();
    }).onlyAt([self = engine::WeakRef(this)] { return self.get() ? self.get()->needs_._immediatelyGold : 0; });
}

void buildWorkPanel::upgradeNow() {
    if (emblemsSuffice() && VeskDEnoughGold(needs_._immediatelyGold)) work(OPERATE_MODE::IMMEDIATELY);
}

/// Gold replaces missing war emblems only as far as they can still be exchanged. Says so when it can't.
bool buildWorkPanel::emblemsSuffice() const {
    return std::ranges::all_of(rows_, [](const BuildNeed& need) {
        if (need.singleType != BUILD_CONDITION_TYPE_WE || need.isMet()) return true;
        const auto& emblem = need.as<Requirement::Tool>();
        return VeskDEnoughWarBadge(emblem.toolcount - emblem.curcount, emblem.toolid);
    });
}

WholeCosts buildWorkPanel::wholeCosts() const {
    WholeCosts costs{.others = {.resToGold = needs_._toolToGold + needs_._WEToGold}};
    for (const BuildNeed& need : rows_) {
        if (need.singleType == BUILD_CONDITION_TYPE_RES) {
            const auto& resource = need.as<Requirement::Resource>();
            costs.resources.push_back({resource.resid, resource.rescount});
        } else if (const auto* tool = std::get_if<Requirement::Tool>(&need.singleData); tool && !need.isMet()) {
            costs.others.retCostRes.push_back({tool->toolid, tool->toolcount - tool->curcount});
        }
    }
    return costs;
}

/// Offers gold for what is missing. A tutorial does not wait for an answer.
void buildWorkPanel::topUp() {
    if (!emblemsSuffice()) return;
    if (VeskDIsGameGuide()) return resBuyCallBack();
    const WholeCosts costs = wholeCosts();
    if (uiManager::offerQuickAdd(costs.missing().retCostRes)) return;
    offerTopUp(costs, wording().topUp, [self = engine::WeakRef(this)] {
        if (self.get()) self.get()->resBuyCallBack();
    }).onlyAt([self = engine::WeakRef(this)] { return self.get() ? self.get()->wholeCosts() : WholeCosts{}; });
}

void buildWorkPanel::resBuyCallBack() { work(OPERATE_MODE::GOLD_REPLACE); }

void buildWorkPanel::work(int mode) {
    if (waitsFor_) return;
    const ErrCode err = check(mode);
    if (err == gErrDef::Err_CHARGE_QUEUE_TIME_NOT_REACH) {
        if (!emblemsSuffice()) return;
        resumes_ = mode;
        return offerBuilder(mode);
    }
    if (err == gErrDef::Err_QUEUE_BUSY) return LightBlink();
    if (err) return VeskDShowMsgTip(i18n(msgNotice::getTipCode(err)));
    waitsFor_ = mode;
    resumes_.reset();
    showButtons();
    VeskDShowLoading(&btnUpNow_.node(), {.isTransparent = true});
    send(mode);
}

void buildWorkPanel::accepted() {
    const int mode = *waitsFor_;
    stopWaiting();
    if ((mode != OPERATE_MODE::IMMEDIATELY && mode != OPERATE_MODE::FREE) || !goesOn()) return closeAll();
    VeskDRemoveAllPrePanelFromManager(this, true);
    resUpdate();
    if (const auto cell = VeskDGetCtrl<cityCtrl>().getBuildCell(subject_.bid, subject_.iid))
        mildGuideManager::wasRaised(cell->bid, int(cell->lv));
    mildGuideManager::updatePanelShow(className());  // the next level may no longer be free
}

void buildWorkPanel::stopWaiting() {
    waitsFor_.reset();
    VeskDCloseLoading(&btnUpNow_.node());
}

void buildWorkPanel::runActClose() {
    VeskDDelayCallOnce(id(), "close", [this] { closePanel(); });
}

/// The second builder is away, or leaves too early. Once the first one is free again, nobody has to be hired.
void buildWorkPanel::offerBuilder(int mode) {
    using View = builderActivePopView;
    static constexpr std::string_view texts[][2] = {
        // by style: nobody is rented, somebody is
        {"building_worker_text_01", "building_worker_text_05"},
        {"building_worker_text_02", "building_worker_text_06"},
        {"building_worker_text_03", "building_worker_text_07"},
        {"building_worker_text_02", "building_worker_text_08"},
    };
    const bool owns = VeskDGetCtrl<backpackCtrl>().getItemCount(builderHire::contract) > 0,
               sells = VeskDGetCtrl<rechargeActivityCtrl>().hasMonthActivity();
    const int style = owns ? (sells ? View::toolAndCard : View::tool) : (sells ? View::cardAndGold : View::gold);
    const int64_t periods = builderHire::periodsFor(needs_._costtime), gold = periods * gConstValue::OPEN_BUILD_CHARGE_QUEUE_GOLD;
    auto offer = engine::create<View>();
    offer->initData(style,
                    i18n(texts[style - 1][VeskDGetCtrl<queueCtrl>().getBuilderStay() > 0],
                         {{"var", gold}, {"var1", gold}, {"var2", periods * BUILDER_WORK_TIME}}),
                    needs_._costtime);
    offer->onlyWhile(
        [self = engine::WeakRef(this), mode] { return self.get() && self.get()->check(mode) == gErrDef::Err_CHARGE_QUEUE_TIME_NOT_REACH; });
    offer->show();
}

/// Says that all are busy, and shows twice with whom.
void buildWorkPanel::LightBlink() {
    VeskDShowMsgTip(busyTip(), "icon_hourglass.png", &btnUp_);
    if (tableScrollSingles.empty()) return;
    list_.scrollTo(engine::ScrollView::Edge::Top);
    const engine::Node& row = tableScrollSingles.front()->node();
    light_.setPosition(light_.parent()->toLocal(row.toWorld({row.size().w / 2, row.size().h / 2})));
    light_.setOpacity(0);
    light_.setVisible(true);
    light_.stop(1);
    light_.run(engine::sequence({engine::fadeTo(0.3f, 255), engine::fadeTo(1, 0), engine::fadeTo(0.5f, 255), engine::fadeTo(1, 0)}), 1);
}

// --- The rows

void buildWorkPanel::speedUp(const Queue& queue) {
    if (queue.remaining() <= 0) refreshSoon();
    else openSpeedUp(queue);
}

/// They are exchanged, or lie among what the bag has for war.
static void showEmblemWays(ItemId emblem) {
    const bool isCommon = emblem == gBadgeItemID::COMMON_BADGE_ID;
    const engine::Value exchange{
        {"des", i18n("common_text_1906")}, {"icon", isCommon ? "icon_emblem" : "icon_emblem_great"}, {"panel", "badgeBourseView"}};
    const engine::Value bag{
        {"des", i18n("common_text_4589")}, {"icon", "icon_main_bag"}, {"panel", "bagView"}, {"record", engine::Value{{"tab", "btnWar"}}}};
    uiManager::show("GetWayPopBox", {{"itemID", emblem},
                                     {"title", i18n("equip_text_27", {{"name", publicRead::getName(emblem)}})},
                                     {"ways", engine::Value::list({exchange, bag})}});
}

void buildWorkPanel::scrollSingleCallBack(const BuildNeed& need) {
    switch (need.singleType) {
        case BUILD_CONDITION_TYPE_TIME:
            return speedUp(need.as<Queue>());
        case BUILD_CONDITION_TYPE_BUILD:
            return leaveTo(need.as<Requirement::Building>().bid);
        case BUILD_CONDITION_TYPE_RES: {
            std::vector<resourceBuyView::ResNeed> resources;
            for (const auto& resource : needs_._retCostRes) resources.push_back({resource.resid, resource.rescount});
            auto shop = engine::create<resourceBuyView>();
            shop->initData(need.as<Requirement::Resource>().resid, std::move(resources));
            shop->show();
            return;
        }
        case BUILD_CONDITION_TYPE_NEBULATOWER:
            if (VeskDGotoPlaceAtHome(nebulaTowerTile)) closeAll();
            return;
        case BUILD_CONDITION_TYPE_TOOL: {
            const auto& tool = need.as<Requirement::Tool>();
            VeskDOpenPanel(
                "propBuyView",
                {{"itemType", backpackltCtrl::getItemType(tool.toolid)}, {"itemID", tool.toolid}, {"needCount", tool.toolcount}});
            return;
        }
        default:
            return showEmblemWays(need.as<Requirement::Tool>().toolid);
    }
}

void buildWorkPanel::closeAll() { VeskDRemoveAllPrePanelFromManager(this); }

void buildWorkPanel::leaveTo(int64_t bid) {
    if (!VeskDGetCtrl<cityCtrl>().getBuildCount(bid)) GLOBAL_BUILD_PRE_BID = int(bid);
    isSkip = false;
    mildGuideManager::leadOnToUpgrade(bid);
    VeskDGotoCityBuild({.bid = bid, .isRecover = true});
    closeAll();
}
