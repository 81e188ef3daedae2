#include "screens/daily/login/dailyLoginView.h"

#include "base/constants/cityBuildConstDef.h"
#include "base/records/city.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/render/render.h"
#include "engine/scene/overlaps.h"
#include "screens/daily/login/dailyLoginCard.h"
#include "screens/daily/login/dailyRewardItem.h"
#include "screens/daily/login/rewardDetailView.h"
#include "state/daily/loginRewardCtrl.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/publicRead.h"
#include "state/kingdom/periods.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/realm/existing.h"
#include "ui/animations/animationCollectItems.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/controls/commonBtnInstance.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(dailyLoginView)

dailyLoginView::dailyLoginView() : basePanel("dailyLoginView") {
    isHideCurrentSceneView = isAddToPopManager = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_bag");
    title.setTitle(i18n("login_title_01"));
    title.setBtnHelpClickCallBack([] { VeskDShowHelpMsgTip(i18n("login_text_02")); });
    bindBtnClose();
    child<engine::Button>("Button_allDays").onClick([] {
        VeskDPlaySound();
        VeskDOpenPanel("dailyLoginShowView");
    });
    child("Node_box").add(VeskDCreatAnimation("animationDailyBox"));
    onPress(child<engine::Button>("Button_box"), [this] { listGreatRewards(); });
    VeskDClipCircleImg(child("Panel_cut"), 47);
    initData();
}

/// The cards lie like the five of a die, as large as the room that the days leave them allows, and further apart where it is high.
void dailyLoginView::fitToScreen() {
    constexpr float topBlock = 440, cardBlock = 490, largest = 1.34f, closest = 106;
    const float room = getPanelOffsetHeight() - topBlock, scale = std::min(largest, room / cardBlock);
    const float apart = closest + (room / scale - cardBlock) / 2;
    engine::Node& cards = child("Node_cards");
    cards.setPosition({cards.position().x, room / 2});
    cards.setScale(scale);
    for (const auto& [row, y] : {std::pair("Node_upper", apart), std::pair("Node_lower", -apart)}) child(row).setPosition({0, y});
    const float strip = getPanelOffsetHeight() - 76;  // up to behind the title
    for (const char* side : {"1", "2"}) {
        child("Image_strip_" + std::string(side)).setSize({strip, 18});
        child("Image_stripShadow_" + std::string(side)).setSize({strip, 120});
    }
}

void dailyLoginView::onMessageListener() {
    VeskDAddMessage<MESSAGE_DAILYLOGIN_NOTIFY_DAILYREWARD>(this, [this](auto&) { initData(); });
    VeskDAddMessage<MESSAGE_DAILYLOGIN_RECEIVEREWARD_SUCCESS>(this, [this](auto& claim) {
        VeskDCloseLoading();
        won_ = VeskDGetCtrl<loginRewardCtrl>().getReward(existing(dailyLoginRead::getLoginAwardByDay(curDay)));
        won_->count *= claim.mul;
        animationCollectItems::keepDown(won_->id);  // it rises here, once the card has turned
        initData(claim);
        VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_EFFECT{cityBuildConstDef::OtherBuildDef::HuoChuang});
    });
    VeskDAddMessage<MESSAGE_DAILYLOGIN_REWARD>(this, [this](auto& shown) {
        showDays();
        awardEffect(shown.param.mul);
        won_.reset();
    });
}

/// Whoever leaves while the card still turns sees what it brought fly to his bag.
void dailyLoginView::onExitPanel() {
    if (won_) VeskDSendMessage(MESSAGE_MAINCITYVIEW_SHOW_COLLECTITEMS{{*won_}, cityBuildConstDef::itemActType::actBag});
}

void dailyLoginView::onEnterPanel() {
    if (VeskDGetCtrl<loginRewardCtrl>().isFinishGuide() || !isCanReceive) return;
    isInGuide = true;
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{loginRewardCtrl::guideStep});
}

void dailyLoginView::endShow() {
    if (!pyramidWarltCtrl::checkPwXianXiaSai()) closePanel();
}

dailyLoginCard& dailyLoginView::card(int location) { return widget<dailyLoginCard>("CCS_dailyLoginCard_" + std::to_string(location)); }

engine::Node* dailyLoginView::gameGuide_getTarget(std::string_view itemName) {
    return itemName == "luckyCard" ? &card(1).button() : basePanel::gameGuide_getTarget(itemName);
}

void dailyLoginView::initData(const std::optional<Claim>& param) {
    const auto& ctrl = VeskDGetCtrl<loginRewardCtrl>();
    curDay = ctrl.getCurDay();
    isCanReceive = ctrl.getCanReceive();
    if (!param) showDays();  // what the card brings is told when it has turned
    showTime();
    setNextPreview();
    for (const LoginCard& record : ctrl.getCardList()) card(record.location).initData(record, param, isInGuide);
}

void dailyLoginView::showDays() {
    constexpr float pitch = 116;
    const int first = firstDayShown(curDay, dailyLoginRead::getMaxDay());
    for (int place = 0; place < daysShown; ++place) {
        const auto* day = dailyLoginRead::getLoginAwardByDay(first + place);
        if (!day) break;
        if (place == std::ssize(showArray)) {
            auto& cell = strip_.add(engine::create<dailyRewardItem>());
            cell.setCenterModel();
            cell.node().setPosition({VeskDFSign(pitch * float(daysShown / 2 - place)), 0});
            showArray.push_back(&cell);
        }
        showArray[size_t(place)]->initData(*day, &node());
    }
}

void dailyLoginView::showTime() {
    timerLabel& time = VeskDCreateTimerLabel(child<engine::Text>("Text_time"));
    if (isCanReceive) return time.setString(i18n("login_text_03"));
    time.setTimeLast([](const std::string& left, double) { return i18n("solomon_text_02", {{"time", left}}); });
    time.beginTime(double(nextTurn(Period::Day, serverTime()) - serverTime()));
}

void dailyLoginView::setNextPreview() {
    using namespace dailyLoginRead;
    const Day* target = &getNextShow(curDay);
    int count = curDay;
    if (target->day == curDay && !isCanReceive) {  // today's milestone is taken
        const int next = std::max(1, (curDay + 1) % getMaxDay());
        target = VeskDGetCtrl<loginRewardCtrl>().getRewardType() == 0 ? &getNextShowNew(next) : &getNextShow(next);
        count = curDay % getMaxDay();
    }
    child<engine::Text>("Text_milestone").setText(i18n("solomon_text_01", {{"day", target->day}}));
    child<engine::ProgressBar>("LoadingBar_milestone").setPercent(100.f * float(count) / float(target->day));
    child<engine::Text>("Text_progress").setText(std::to_string(count) + "/" + std::to_string(target->day));

    const ItemStack reward = VeskDGetCtrl<loginRewardCtrl>().getReward(*target);
    child<engine::Image>("Image_quality").setFrame(publicRead::getBg(reward.id));
    child<engine::Image>("Image_item").setFrame(publicRead::getIcon(reward.id));
    const std::string figure = itemDesRead::getNumByID(reward.id);  // what one of it holds
    child<engine::Text>("Text_count").setText(reward.count == 1 && !figure.empty() ? figure : formatnumberthousands(reward.count));
    child("Node_item").attach<commonBtnInstance>().setItemInfo(reward.id, reward.count);
}

/// What the days to come have in the chest.
void dailyLoginView::listGreatRewards() const {
    const int next = isCanReceive ? curDay : curDay % dailyLoginRead::getMaxDay() + 1;
    std::vector<int64_t> list;
    for (const dailyLoginRead::Day& day : dailyLoginRead::getLoginAward())
        if (day.extraShow == 1 && day.day >= next) {
            const auto [id, count] = VeskDGetCtrl<loginRewardCtrl>().getReward(day);
            list.insert(list.end(), {id, count});
        }
    const auto rewards = engine::create<rewardDetailView>();
    rewards->initData(list);
    rewards->show();
}

/// The copies of today's reward rise from its day one after the other, and drop out of the screen together.
void dailyLoginView::awardEffect(int mul) {
    using namespace engine;
    constexpr float stagger = 0.2f, apart = 100, height = 100, aboveDays = 1;
    const auto* today = dailyLoginRead::getLoginAwardByDay(curDay);
    if (!today) return;
    const ItemStack reward = VeskDGetCtrl<loginRewardCtrl>().getReward(*today);
    const Node& source = showArray.at(size_t(curDay - firstDayShown(curDay, dailyLoginRead::getMaxDay())))->node();
    for (int copy = 0; copy < mul; ++copy) {
        auto& cell = strip_.add(create<commonItemAward>(), aboveDays);
        cell.initData(reward.id, reward.count);
        cell.setScale(0.9f);
        cell.setTouchEnabled(false);
        setOverlaps(cell.node());
        cell.node().setAnchor({0.5f, 0.5f});
        cell.node().setPosition(source.position() - Vec2(0, 10));
        const auto start = [&cell] {
            VeskDPlaySound("normalcontrol", 4);
            cell.showEffect();
        };
        const float late = stagger * float(copy), x = VeskDFSign(apart / 2 * float(mul - 1 - 2 * copy));
        cell.node().run(sequence({delay(late), call(start), moveTo(0.5f, {x, height}).ease(Ease::ExpoOut), delay(1 - late),
                                  moveTo(0.5f, {0, -screenSize().h}).ease(Ease::ExpoIn), delay(0.5f), removeSelf()}));
    }
}
