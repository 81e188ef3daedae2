#include "screens/league/pyramidBattleWinPopView.h"

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/descriptions/featureNames.h"
#include "state/descriptions/publicRead.h"
#include "state/player/gametop.h"
#include "state/wars/legendLordWarCtrl.h"
#include "ui/dialogs/commonPromptTip.h"
#include "ui/login.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/commonShareButton.h"

REGISTER_VIEW(pyramidBattleWinPopView)

using engine::part;
using engine::Text;

/// The building for which the war on that map is fought; none: for the throne.
static std::optional<int64_t> hegemonBuildingOn(int64_t mapId) {
    const int64_t building = VeskDGetCtrl<legendLordWarCtrl>().getOpenBuildID(mapId);
    if (building <= 0 || hegemonRead::isLegendLordBuilding(building)) return {};
    return building;
}

pyramidBattleWinPopView::pyramidBattleWinPopView() : touchBaseView("pyramidBattleWinPopView") {
    constexpr float patience = 10, besideOk = 155;
    commonPromptTip::holdNews(node());
    enableTouchCloseSelf = true;
    widget<commonPopBox>("CCS_commonPopBox_bg").hideTitle();
    template_.setVisible(false);
    child("Text_tip").setVisible(false);
    auto& ok = child<engine::Button>("Button_ok");
    ok.setTitle(i18n("common_text_204"));
    onPress(ok, [this] { btnOKClickCallBack(); });
    const auto share = commonShareButton::createSnapshootButton(commonShareButton::Victory);
    share->setPosition(ok.position() - engine::Vec2(VeskDFSign(besideOk), 0));
    ok.parent()->add(share, ok.z());
    VeskDCreateTimerEx(
        id(), [this](float dt) { endTime(dt); }, patience);
}

void pyramidBattleWinPopView::open(const engine::Value& record) {
    const std::vector<ItemStack> rewards{{300603, 5}, {510104, 4}, {300703, 3}, {300803, 2}};
    setStyle(record.value("style", int{PyramidBattle}));
    if (style_ == LegendLordWar) initLegendData({.occupySecs = 5400, .rank = 2, .rewards = rewards});
    else initData(rewards, record.value("showTip", true));
}

void pyramidBattleWinPopView::setStyle(int style) {
    style_ = style;
    const auto motion = [&] {
        if (style == PyramidBattle) return "animationPyramidBattleWin";
        if (style == KingWar) return "animationKingWarWin";
        if (hegemonBuildingOn(worldMapDefine::currentMapKindomID)) return "animationHegemon";
        return worldMapDefine::isKingStarMapId(gametop::getMapID()) ? "animationKingStar" : "animationLegendKing";
    }();
    engine::Node& place = child("Node_action");
    for (const auto& old : std::vector(place.children())) old->remove();
    if (const auto played = VeskDCreatAnimation(motion, false)) place.add(played);
}

void pyramidBattleWinPopView::initData(const std::vector<ItemStack>& rewards, bool showTip) {
    child<Text>("Text_des").setText(i18n("common_text_3247"));
    child<Text>("Text_tip").setText(i18n("common_text_3451"));
    child("Text_tip").setVisible(showTip);
    showRewards(rewards);
}

void pyramidBattleWinPopView::initLegendData(const LegendData& data) {
    enableTouchCloseSelf = false;
    const int64_t map = gametop::getMapID();
    const auto building = hegemonBuildingOn(map);
    const std::string place = building                               ? hegemonRead::getName(*building)
                              : worldMapDefine::isKingStarMapId(map) ? i18n("kingstarbattle_text_55")
                                                                     : i18n("common_text_4213");
    child<Text>("Text_des")
        .setText(i18n("common_text_4238",
                      {{"time", VeskDConvertSecondToString(double(data.occupySecs))}, {"rank", data.rank}, {"name", place}}));
    showRewards(data.rewards);
}

void pyramidBattleWinPopView::showRewards(const std::vector<ItemStack>& rewards) {
    constexpr float rowHeight = 80;
    auto& list = child<engine::ScrollView>("Size_ScrollView_rewards");
    for (const auto& old : std::vector(list.content().children())) old->remove();
    const float height = std::max(list.size().h, rowHeight * float(rewards.size()));
    list.setContentSize({list.size().w, height}, engine::ScrollView::Hold::Start);
    for (size_t i = 0; i < rewards.size(); ++i) {
        engine::Node& row = list.content().add(shownCopy(template_));
        row.setAnchor({0, 0});
        row.setPosition({0, height - rowHeight * float(i + 1)});
        part<engine::Image>(row, "Image_bg").setFrame(publicRead::getBg(rewards[i].id));
        part<engine::Image>(row, "Image_item").setFrame(publicRead::getIcon(rewards[i].id));
        part<Text>(row, "Text_name").setText(publicRead::getName(rewards[i].id));
        part<Text>(row, "Text_num").setText(timesText(rewards[i].count));
    }
}

/// The legend lords' war goes on: its pop-up waits for the button, and only closes.
void pyramidBattleWinPopView::doReLogin(bool isTimeEnd) {
    if (style_ != LegendLordWar) return VeskDShowLoginView();
    if (!isTimeEnd) closePanel();
}
