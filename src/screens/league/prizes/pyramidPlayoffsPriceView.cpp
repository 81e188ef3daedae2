#include "screens/league/prizes/pyramidPlayoffsPriceView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/league/prizes/PyramidBattlePriceSingle.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonItemTips.h"

REGISTER_VIEW(pyramidPlayoffsPriceView)

using engine::part;
using engine::Text;

static constexpr float tipAboveLine = 60, tipAboveCell = 160;

pyramidPlayoffsPriceView::pyramidPlayoffsPriceView()
    : basePanel("pyramidPlayoffsPriceView"), list_(child<engine::VirtualList>("ScrollView_price")), tip_(list_, tipAboveLine) {
    constexpr int32_t places = 32, withGifts = 3;
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("CCS_commonFramTitle_playoffsPrice").setTitle(i18n("common_text_3301"));
    part<Text>(heading_, "Text_title").setText(i18n("common_text_4013", {{"count", places}}));
    part<Text>(bottom_, "Text_des").setText(i18n("common_text_4011", {{"count", withGifts}}));
    auto& gifts = child<engine::Button>("Button_gift");
    gifts.setTitle(i18n("common_text_4017"));
    VeskDAutoSizeButtonText(gifts);
    onPress(gifts, [] { VeskDOpenPanel("pyramidAllianceGiftView"); });

    for (engine::Node* single : {&personal_, &ranking_, &heading_}) single->setVisible(false);
    list_.setSource({.count = [this] { return int(tiers_.size()) + (tab_ == Alliance); },
                     .kind = [this](int index) { return kindAt(index); },
                     .measure = [this](int index) { return measure(index); },
                     .make = [this](int kind) { return make(kind); },
                     .fill = [this](engine::Node& row, int index) { fill(row, index); }});
    choose(Win);
}

void pyramidPlayoffsPriceView::fitToScreen() {
    constexpr float head = 186, foot = 120;
    const float height = engine::screenSize().h - head;
    list_.setSize({list_.size().w, tab_ == Alliance ? height - foot : height});
    list_.setPosition({list_.position().x, height});
}

void pyramidPlayoffsPriceView::choose(Tab tab) {
    tab_ = tab;
    tabs_.choose(tab);
    bottom_.setVisible(tab == Alliance);
    tip_.setAbove(tab == Alliance ? tipAboveCell : tipAboveLine);
    if (tab == Alliance) tiers_ = allianceWarltCtrl::getAlliancewarAllianceReward(gPostSeasonAllianceReward::ALLIANCE_RANK);
    else
        tiers_ = PyramidBattlePriceSingle::tiersOf(tab == Win ? gPersonalRewardType::WIN : gPersonalRewardType::LOSE,
                                                   gSeasonType::PINNACLE_SEASON);
    list_.refresh();  // a new size fills rows: by then it knows their kinds
    fitToScreen();
    list_.scrollTo(engine::ScrollView::Edge::Top);
}

// --- Rows. The places of alliances have a heading above them.

pyramidPlayoffsPriceView::Kind pyramidPlayoffsPriceView::kindAt(int index) const {
    if (tab_ != Alliance) return Personal;
    return index ? Ranking : Heading;
}

const allianceWarltCtrl::RewardTier& pyramidPlayoffsPriceView::tierAt(int index) const {
    return tiers_[size_t(tab_ == Alliance ? index - 1 : index)];
}

engine::Size pyramidPlayoffsPriceView::measure(int index) const {
    constexpr float gap = 10;
    switch (kindAt(index)) {
        case Heading:
            return heading_.size();
        case Ranking:
            return {ranking_.size().w, PyramidPlayoffsPriceSingle::heightOf(tierAt(index))};
        default:
            return {personal_.size().w, PyramidBattlePriceSingle::heightOf(tierAt(index)) + gap};
    }
}

engine::Ref<engine::Node> pyramidPlayoffsPriceView::make(int kind) {
    const auto row = (kind == Heading ? heading_ : kind == Ranking ? ranking_ : personal_).clone();
    row->setVisible(true);
    return row;
}

void pyramidPlayoffsPriceView::fill(engine::Node& row, int index) {
    const Kind kind = kindAt(index);
    if (kind == Personal) row.attach<PyramidBattlePriceSingle>().initData(tierAt(index), &tip_);
    if (kind == Ranking) row.attach<PyramidPlayoffsPriceSingle>().initData(tierAt(index), tip_);
}

float PyramidPlayoffsPriceSingle::heightOf(const allianceWarltCtrl::RewardTier& tier) {
    constexpr float around = 70;
    return around + lineHeight * float((int(tier.reward.size()) + inLine - 1) / inLine);
}

void PyramidPlayoffsPriceSingle::initData(const allianceWarltCtrl::RewardTier& tier, leaguePrizeTip& tip) {
    const auto [min, max] = tier.point;
    child<Text>("Text_place")
        .setText(min == max ? i18n("common_text_617", {{"num", max}}) : i18n("common_text_1770", {{"min", min}, {"max", max}}));
    const engine::Size size{node().size().w, heightOf(tier)};
    auto& plate = child<engine::Image>("Image_row");
    plate.setSize({plate.size().w, size.h - 14});
    plate.setPosition({size.w / 2, size.h / 2});
    child("Text_place").setPosition({size.w / 2, size.h - 36});
    const auto place = [=](int index) {
        return engine::Vec2(size.w / 2 + VeskDFSign(232 - float(index % inLine) * 116), size.h - 120 - float(index / inLine) * lineHeight);
    };
    showPrizeItems(child("Node_item"), tier.reward, {.place = place, .tip = &tip});
}
