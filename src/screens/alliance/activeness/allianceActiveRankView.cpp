#include "screens/alliance/activeness/allianceActiveRankView.h"

#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "screens/alliance/activeness/allianceActiveRankSingle.h"
#include "state/alliance/activeness/allianceActiveCtrl.h"
#include "state/alliance/activeness/allianceActiveltCtrl.h"
#include "state/constantRead.h"
#include "ui/dialogs/commonRankAwardView.h"
#include "ui/nodes/nodes.h"
#include "ui/nodes/refit.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/commonAutoScrollList.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(allianceActiveRankView)

using engine::Text;
namespace alliances = allianceActiveltCtrl::alliances;
namespace members = allianceActiveltCtrl::members;

allianceActiveRankView::allianceActiveRankView(engine::Body body) : touchBaseView(std::move(body)) {
    scaleActTarget = &child("Panel_touch");  // it pops in within the frame that low screens make smaller
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("alliance_active_text_001"));
    child<Text>("Text_Single").setText(i18n("pyramid_btn_35"));
    child<Text>("Text_Season").setText(i18n("common_text_069"));
    engine::Node& heads = child("Image_info");
    engine::part<Text>(heads, "Text_name").setText(i18n("common_text_264"));
    engine::part<Text>(heads, "Text_score").setText(i18n("alliance_active_text_005"));
    engine::part<Text>(heads, "Text_rank").setText(i18n("common_text_2193"));
    myRow_.setVisible(false);
    for (const bool isAlliances : {false, true})
        (isAlliances ? alliances_ : members_).onClick([this, isAlliances] {
            if (isAlliances == isAllianceRank_) return;
            VeskDPlaySound();
            chooseKind(isAlliances);
        });
    onPress(child<engine::Button>("Button_price"), [this] { openRewards(); });
    chooseKind(true);
}

void allianceActiveRankView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_ACTIVE_RANK_UPDATE>(this, [this](auto& answer) {
        if (answer.isAllianceRank == isAllianceRank_ && answer.rIndex == rIndex_) updateRank(answer.rankData);
    });
}

void allianceActiveRankView::fitToScreen() {
    constexpr float lowScreen = 940;
    scaleToScreen(child("Center_Node"), getPanelOffsetHeight() < lowScreen ? 0.9f : 1.f);
}

void allianceActiveRankView::chooseKind(bool isAllianceRank) {
    constexpr engine::Colour chosen = colours::value, other = colours::quiet, bright{255, 255, 255}, dim{120, 120, 120};
    isAllianceRank_ = isAllianceRank;
    alliances_.setColour(isAllianceRank ? bright : dim);
    members_.setColour(isAllianceRank ? dim : bright);
    child<Text>("Text_Season").setColour(isAllianceRank ? chosen : other);
    child<Text>("Text_Single").setColour(isAllianceRank ? other : chosen);

    constexpr float words = 20;
    const auto clicked = [this](int tag, const std::string&) { btnTabClick(tag); };
    std::vector<commonTabBtn::Tab> periods{
        {i18n("alliance_active_text_004"), isAllianceRank ? alliances::ever : members::ever, clicked, words},
        {i18n("alliance_active_text_003"), isAllianceRank ? alliances::week : members::week, clicked, words}};
    if (!isAllianceRank) periods.push_back({i18n("alliance_active_text_002"), members::day, clicked, words});
    auto& tabs = widget<commonTabBtnEX>("CCS_commonTabBtnEX_2");
    tabs.setContentSize({530, 56});
    tabs.setNewStyle();
    tabs.initView({.tabsetArray = std::move(periods)});
}

/// Nobody stands under another tab's name.
void allianceActiveRankView::btnTabClick(int tag) {
    rIndex_ = tag;
    VeskDAskForPage(node(), [tag, isOfAlliances = isAllianceRank_] {
        auto& activeness = VeskDGetCtrl<allianceActiveCtrl>();
        if (isOfAlliances) activeness.getRank(tag);
        else activeness.getMemberRank(tag);
    });
    updateRank({});
    const bool isRewarded = tag != (isAllianceRank_ ? alliances::ever : members::ever);
    child("Node_RewardBox").setVisible(isRewarded);
    makeRoom(isRewarded);
    showTip(tag);
}

/// The rows reach down to the frame's foot while no reward box stands there.
void allianceActiveRankView::makeRoom(bool forRewards) {
    constexpr float rewards = 92, foot = 18;
    const float lower = (forRewards ? rewards : foot) - myRow_.position().y;
    myRow_.setPosition(myRow_.position() + engine::Vec2(0, lower));
    list_.setPosition(list_.position() + engine::Vec2(0, lower));
    list_.setSize({list_.size().w, list_.size().h - lower});
}

void allianceActiveRankView::showTip(int tag) {
    constexpr float widest = 485, wrapsAt = 470, margin = 15, oneLine = 23, lineMargin = 14;
    const bool isPaid = !isAllianceRank_ && tag != members::ever;
    tip_.setVisible(isPaid);
    tipPlate_.setVisible(isPaid);
    if (!isPaid) return;
    const bool isDaily = tag == members::day;
    const int64_t places = constantRead::getConstValue(isDaily ? "ALLIANCE_DAYREWARD_RANK" : "ALLIANCE_WEEKREWARD_RANK");
    tip_.setFit(engine::Fit::Natural, {});
    tip_.setText(i18n(isDaily ? "alliance_active_text_007" : "alliance_active_text_009", {{"num", places}}));
    const float width = tip_.size().w + margin;
    const float height = width < widest ? oneLine : VeskDGetAutoHeightLabel(tip_, wrapsAt);
    tipPlate_.setSize({std::min(width, widest), height + lineMargin});
}

void allianceActiveRankView::updateRank(const ActiveRanking& ranking) {
    engine::setEmptyNotice(list_, VeskDIsUnknown(node()) ? "" : i18n("herobattle_text_05"));
    auto& list = list_.attach<commonAutoScrollList>();
    list.updateScrollView<allianceActiveRankSingle>({640, 100}, ranking.rankInfo);
    list.jumpIndexToTop();
    myRow_.setVisible(ranking.selfInfo.has_value());
    if (ranking.selfInfo) showOwn(*ranking.selfInfo);
}

void allianceActiveRankView::showOwn(const ActiveRank& own) {
    engine::part<Text>(myRow_, "Text_Num").setText(formatnumberthousands(own.point));
    engine::part<Text>(myRow_, "Text_Name")
        .setText(isAllianceRank_ ? formatPlayerName(own.allianceAbbr, own.allianceName) + " " +
                                       unbroken(i18n("common_text_926", {{"name", own.leaderName}}))
                                 : own.nickName);
    showRankMark(engine::part<engine::Sprite>(myRow_, "Sprite_myRank"), engine::part<Text>(myRow_, "Text_Rank"), own.rank,
                 i18n("common_text_827"));
    showActiveFlagOrHead(engine::part(myRow_, "Node_flag"), engine::part(myRow_, "Image_Head"), own, isAllianceRank_);
}

void allianceActiveRankView::openRewards() {
    if (isAllianceRank_) {
        VeskDOpenPanel("allianceActiveRandRewardView");
        return;
    }
    const auto awards = engine::create<commonRankAwardView>();
    awards->setSingleCCS("allianceActiveRankRewardSingle");
    awards->setTitle(i18n(rIndex_ == members::day ? "alliance_active_text_006" : "alliance_active_text_008"));
    awards->initData(allianceActiveltCtrl::getActiveMemberRankAward(rIndex_), {.singleSize = {536, 120}});
    awards->show();
}
