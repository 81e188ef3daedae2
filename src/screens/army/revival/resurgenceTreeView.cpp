#include "screens/army/revival/resurgenceTreeView.h"

#include <cmath>

#include "base/constants/activityDef.h"
#include "base/constants/edition.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/guideDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/city.h"
#include "base/records/items.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/army/revival/resurgenceArmyInfoView.h"
#include "state/army/resurrectionCtrl.h"
#include "state/descriptions/publicRead.h"
#include "state/guide/guideCtrl.h"
#include "state/items/possessions.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/meshEffects.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/phone/userSDKManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonProgressBar.h"

REGISTER_VIEW(resurgenceTreeView)

using namespace gResurrectionActivityState;

const RevivalKind& RevivalKind::tree() {
    static const RevivalKind kind{.ctrl = []() -> revivalCtrl& { return VeskDGetCtrl<resurrectionCtrl>(); },
                                  .title = "common_text_2499",
                                  .about = "common_text_2500",
                                  .single = "common_text_2502",
                                  .quick = "common_text_2723",
                                  .closed = "common_text_2503",
                                  .hours = TIME_LIMITED_48_HOURS,
                                  .icon = "#btn_rechareactivity_27.png",
                                  .noGiftIcon = "#3013.png",
                                  .gifts = IsArClient() ? std::vector<int64_t>{10005, 11071, 11917} : std::vector<int64_t>{10005, 11917},
                                  .guide = gGuideModule::REVIVE_TREE,
                                  .faq = gSDKDef::FAQSingleType::RESURGENCE_TREE,
                                  .picture = "revival_tree",
                                  .animation = "animationFHZS",
                                  .deadView = "resurgenceDeadArmyInfoView",
                                  .iconScale = 0.3f,
                                  .showsDeadWhenClosed = false};
    return kind;
}

const RevivalKind& RevivalKind::springs() {
    static const RevivalKind kind{.ctrl = []() -> revivalCtrl& { return VeskDGetCtrl<lifeWaterCtrl>(); },
                                  .title = "common_text_3459",
                                  .about = "common_text_3461",
                                  .single = "common_text_2508",
                                  .quick = "common_text_3462",
                                  .closed = "common_text_3460",
                                  .hours = TIME_LIMITED_24_HOURS,
                                  .icon = "#btn_life_water.png",
                                  .noGiftIcon = "#3018.png",
                                  .gifts = {11399, 11397},
                                  .guide = gGuideModule::NEW_REVIVE_TREE,
                                  .faq = gSDKDef::FAQSingleType::RESURGENCE_SPRINGS,
                                  .picture = "revival_springs",
                                  .animation = "animationFHZQ",
                                  .deadView = "lifeSpringsDeadArmyInfoView",
                                  .iconScale = 0.5f,
                                  .showsDeadWhenClosed = true};
    return kind;
}

resurgenceTreeView::resurgenceTreeView(const RevivalKind& kind) : basePanel("resurgenceTreeView"), kind_(kind), state_(CLOSE) {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_tree");
    title.setTitle(i18n(kind.title));
    title.setBtnHelpClickCallBack([faq = kind.faq] {
        VeskDPlaySound();
        userSDKManager::showSingleFAQ(faq);
    });
    text("Text_des").setText(i18n(kind.about));
    text("Text_waterTitle").setText(i18n(kind.single));
    text("Text_waterAllTitle").setText(i18n(kind.quick));
    child<engine::Image>("Image_event").setFrame(kind.picture);
    child("Image_duskCastle").setVisible(false);  // the tree stands there
    for (const char* icon : {"Image_water", "Image_addItem", "Image_addAllItem"})
        child<engine::Image>(icon).setFrame(publicRead::getIcon(kind.ctrl().item()));
    child<engine::Button>("Button_dead").onClick([view = kind.deadView] {
        VeskDPlaySound();
        VeskDOpenPanel(view);
    });
    single_.onClick([this] { revive(false); });
    quick_.onClick([this] { revive(true); });
    addEffects();
    updateView();
}

void resurgenceTreeView::addEffects() {
    if (const auto motion = VeskDCreatAnimation(kind_.animation)) child("Node_effect").add(motion);
    engine::Node& water = child("Node_unity");
    if (&kind_ == &RevivalKind::tree()) {
        VeskDCreateShaderEffect("treeOfLifeWater", water);
    } else {
        auto& shimmer =
            water.add(engine::MeshNode::load("Shader_loginView_meshData", "Shader_loginView_shader", "Shader_loginView_shaderCfg"));
        shimmer.setScale({0.416f, 0.4498f});
        shimmer.setBlend(engine::Blend::Additive);
    }
}

void resurgenceTreeView::onMessageListener() {
    const auto answered = [this](auto& answer) {
        updateView();
        if (answer.redata.empty()) return;
        const auto list = engine::create<resurgenceArmyInfoView>();
        list->initData(answer.redata);
        list->show();
    };
    if (&kind_ == &RevivalKind::tree()) {
        VeskDAddMessage<MESSAGE_RESURGENCE_ARMY>(this, answered);
        VeskDAddMessage<MESSAGE_RESURGENCE_TREE_STATE_CHANGE>(this, [this](auto&) { updateView(); });
    } else {
        VeskDAddMessage<MESSAGE_SPRINGS_RESURGENCE_ARMY>(this, answered);
        VeskDAddMessage<MESSAGE_SPRINGS_RESURGENCE_STATE_CHANGE>(this, [this](auto&) { updateView(); });
    }
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK>(this, [this](auto&) { updateView(); });
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { updateView(); });  // more may have fallen
}

void resurgenceTreeView::onEnterPanel() {
    if (state_ == OPEN) VeskDGetCtrl<guideCtrl>().updateGuideModule(kind_.guide, true);
}

/// The picture takes what a higher screen has more, up to a point; the controls follow it, and below them the desert shows.
void resurgenceTreeView::fitToScreen() {
    constexpr float lowestControls = -660, advert = 120, mostPicture = 656, underTitle = 70, tallScreen = 1136, screenWithAdvert = 960;
    constexpr float titleBar = 84, controlsHeight = 470;
    const float height = engine::screenSize().h;
    const bool hasAdvert = isADShow.ADType;
    engine::Node &controls = child("Node_center"), &picture = child("Panel_show"), &event = child("Image_event"),
                 &foot = child("Node_foot");
    const float top = std::max(lowestControls, 480 - height) + (hasAdvert ? advert : 0);
    controls.setPosition({controls.position().x, top});

    const float shown = std::min(mostPicture, -top + underTitle);
    const float lift = (height < tallScreen ? underTitle : 0) + (hasAdvert && height > screenWithAdvert ? underTitle : 0);
    picture.setSize({640, shown});
    picture.setPosition({picture.position().x, lift - shown});
    event.setPosition({event.position().x, shown / 2 - underTitle});
    event.setScale(std::min(1.f, (shown - lift - titleBar) / event.size().h));

    foot.setPosition({0, -top - height});
    foot.setVisible(height + top > controlsHeight + 100);
}

// --- What it shows

void resurgenceTreeView::updateView() {
    const revivalCtrl& event = kind_.ctrl();
    state_ = event.getResurrectionState();
    text("Text_water").setText(formatnumberthousands(ownCount(event.item())));
    if (state_ == OPEN) showOpen();
    else showClosed();
    showProgress();
    child("Node_dead_effect").setVisible(event.getTotalArmy() > 0 && (state_ == OPEN || kind_.showsDeadWhenClosed));
    single_.setBright(state_ == OPEN);
    quick_.setBright(state_ == OPEN);
}

void resurgenceTreeView::showClosed() {
    if (countdown_) VeskDManagerRemoveTimer(id(), std::exchange(countdown_, 0));
    text("Text_time").setText(i18n("common_text_699"));
    for (const char* notice : {"Text_notice", "Text_allNotice"}) text(notice).setText(i18n(kind_.closed, {{"h", kind_.hours}}));
    for (const char* price : {"Text_count", "Text_allCount"}) {
        text(price).setText("???");
        showPayable(text(price), true, COLOR3::WHITE);
    }
}

void resurgenceTreeView::showOpen() {
    const revivalCtrl& event = kind_.ctrl();
    if (!countdown_) {
        countdown_ = VeskdCreateTimer(id(), [this](float) { showTime(); });
        showTime();
    }
    const int64_t waiting = event.getUnResurrectionArmyCount(), held = ownCount(event.item());
    const auto notice = [&](int64_t count, int64_t base, double rate, int64_t atTheLast) {
        if (!waiting) return i18n("common_text_2504");
        if (waiting <= count) return i18n("common_text_2618", {{"count", atTheLast}});
        return i18n("common_text_2501", {{"count", count}, {"base", base}, {"army", numberText(std::round(rate * 1000) / 10) + "%"}});
    };
    const auto showPrice = [&](const char* name, int64_t price) {
        text(name).setText(i18n("common_text_155", {{"member", held}, {"total", price}}));
        showPayable(text(name), held >= price, colours::value);
    };
    const int64_t base = event.getResurrectionArmyBaseCount();
    const revivalCtrl::Quick quick = event.getQuickResurrectionInfo();
    text("Text_notice").setText(notice(event.getNextResurrectionArmyCount() + base, base, event.getResurrectionRate(), waiting));
    text("Text_allNotice").setText(notice(quick.resurrectionCount, quick.basecount, quick.rate, quick.resurrectionCount));
    showPrice("Text_count", singlePrice_ = event.getResurrectionNeedItem().count);
    showPrice("Text_allCount", quickPrice_ = quick.needGood);
}

void resurgenceTreeView::showTime() {
    const int64_t left = kind_.ctrl().getOpenLefttime();
    text("Text_time")
        .setText(left > 0 ? i18n("common_text_607", {{"time", VeskDConvertSecondToString(double(left))}}) : i18n("common_text_699"));
}

void resurgenceTreeView::showProgress() {
    const int64_t lost = kind_.ctrl().getTotalArmy(), revived = kind_.ctrl().getResurrectionArmyCount();
    widget<commonProgressBar>("CCS_commonProgressBar_tree").setProgressDate({.maxValue = double(lost), .curValue = double(revived)});
    text("Text_progress").setText(std::to_string(lost > 0 ? 100 * revived / lost : 0) + "%");
}

// --- Reviving

void resurgenceTreeView::revive(bool isQuick) {
    VeskDPlaySound();
    revivalCtrl& event = kind_.ctrl();
    if (state_ != OPEN) return VeskDShowMsgTip(i18n(kind_.closed, {{"h", kind_.hours}}), kind_.icon);
    if (event.getDeadArmy().empty()) {
        VeskDShowMsgBox(i18n("common_text_2504"), i18n("common_text_204"));
        return;
    }
    if (ownCount(event.item()) < (isQuick ? quickPrice_ : singlePrice_)) return jumpToGift();
    if (isQuick) event.reqQuickResurrection();
    else event.reqResurrection();
    updateView();
}

void resurgenceTreeView::jumpToGift() const {
    const auto offers = VeskDGetCtrl<rechargeActivityCtrl>().getHotActivityList();
    for (const int64_t gift : kind_.gifts) {
        const auto offer = offers.find(gift);
        if (offer == offers.end() || std::atoll(offer->second.extraData.c_str()) < 1) continue;
        VeskDOpenPanel("rechargeView", {{"category", offer->second.category}, {"gift", offer->second.ID}});
        return;
    }
    VeskDShowMsgTip(i18n("common_text_2512"), kind_.noGiftIcon);
}
