#include "screens/league/pyramidBattleView.h"

#include "base/constants/activityDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/activities.h"
#include "base/records/platform.h"
#include "base/text/i18n.h"
#include "engine/animation/animation.h"
#include "engine/scene/part.h"
#include "screens/league/leagueEntry.h"
#include "screens/league/pinnacle/alliancePBLMainNode.h"
#include "screens/league/playoffs/pyramidPlayoffsSignUp.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/league/pyramidwarShopCtrl.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/refit.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(pyramidBattleView)

using engine::part;

namespace {
const pyramidWarCtrl& leagueOfHub() { return VeskDGetCtrl<pyramidWarCtrl>(); }
bool isPinnacleSeason() { return leagueOfHub().curSeasonType() == gSeasonType::PINNACLE_SEASON; }

bool hasLegions() { return VeskDGetCtrl<allianceMgr>().hasJoinAlliance() && !leagueOfHub().getLegionInfoList().empty(); }

void pressed(engine::Button& button, int sound, std::string_view screen) {
    button.onClick([sound, screen] {
        VeskDPlaySound("pyramidBattle", sound);
        VeskDOpenPanel(screen);
    });
}
}  // namespace

pyramidBattleView::pyramidBattleView() : basePanel("pyramidBattleView") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramid").setTitle(i18n("common_text_2517"));
    const std::pair<engine::Button*, std::string_view> titles[] = {{&legions_, "pyramid_btn_03"},
                                                                   {&history_, "common_text_3032"},
                                                                   {&shop_, "allianceWar_shop_title02"},
                                                                   {&ranks_, "common_text_851"},
                                                                   {&prizes_, "common_text_2078"}};
    for (const auto& [button, title] : titles) part<engine::Text>(*button, "Text_btnTitle").setText(i18n(title));
    child<engine::Text>("Text_out").setText(i18n("common_text_3333"));

    onPress(child<engine::Button>("Button_help"), leagueEntry::showRules);
    pressed(legions_, 5, "allianceGroupManagerView");
    pressed(shop_, 6, "pyramidBattleStoreView");
    onPress(history_, [] {
        if (hasLegions()) VeskDOpenPanel("allianceGroupHistoryView");
        else VeskDShowMsgTip(i18n("god_beast_text_16"));
    });
    onPress(ranks_, [] { VeskDOpenPanel("allianceGroupRankView"); });
    onPress(prizes_, [] { VeskDOpenPanel(isPinnacleSeason() ? "alliancePBLPrizeView" : "allianceGroupPrizeView"); });
    onPress(child<engine::Button>("Button_out"), [] { VeskDOpenPanel("alliancePBLMarkView"); });
    onPress(playoffs_, [] { VeskDOpenPanel("pyramidSelectView"); });
    mark_.setVisible(false);

    child("Node_PBLBg").setVisible(isPinnacleSeason());
    for (const char* ofRegular : {"Node_spine", "Image_big"}) child(ofRegular).setVisible(!isPinnacleSeason());
    host();
    initSpine();
    updateButton();
    VeskDPlaySound("pyramidBattle", 2);
    VeskDTestButton(node(), [] { VeskDOpenPanel("alliancePBLScheduleView"); });
}

void pyramidBattleView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH>(this, [this](auto&) { updateShopMark(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this, [this](auto&) {
        updateView();
        updatePlayoffs();
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE>(this, [this](auto&) { updateButton(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_IMPRINT_BACK>(this, [this](auto&) { updatePBLMark(); });
    VeskDAddMessage<MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY>(this, [this](auto& download) {
        if (download.key == "pyramidWar") initSpine();
    });
    VeskDAddMessage<MESSAGE_PYRAMID_SHOP_COMMON_REFRESH>(this, [this](auto&) { updateShopMark(); });
}

void pyramidBattleView::onEnterPanel() { ambience_ = VeskDPlaySound("uicontrol", 57); }
void pyramidBattleView::onExitPanel() {
    if (ambience_) VeskDPlayStopEffect(*ambience_);
}

void pyramidBattleView::fitToScreen() {
    constexpr float belowTitle = 80, aroundPinnacle = 210;
    const float height = engine::screenSize().h;
    engine::Node &ground = child("Image_big"), &pinnacle = child("Size_Image_pbl");
    ground.setScale(std::max(1.0f, (height - belowTitle) / ground.size().h));  // the pyramid towers over the panel, however high that is
    pinnacle.setScale(std::max(1.0f, (height - aroundPinnacle) / pinnacle.size().h));
    // Palm and falcon, and the light above the pyramid, keep to what the picture shows there.
    constexpr float sand = 0.25f, tip = 0.75f, palmBelow = 190, falconBelow = 42;
    const bool isNight = child("Node_PBLBg").visible();
    const float foot = isNight ? pinnacle.position().y : 0,
                tall = (isNight ? pinnacle : ground).size().h * (isNight ? pinnacle : ground).scale().x;
    const auto raise = [this](const char* part, float y) { child(part).setPosition({child(part).position().x, y}); };
    raise("Node_spine", height / 2);
    raise("Node_spine_1", foot + sand * tall + palmBelow);
    raise("Node_effect_2", foot + tip * tall);
    raise("Node_falcon", foot + tip * tall - falconBelow);
    // The hosted panel is drawn for a high screen.
    if (!hosted_) return;
    constexpr float aroundPanel = 240, widestName = 600;
    const bool isPinnacle = seasonType_ == gSeasonType::PINNACLE_SEASON;
    const float full = isPinnacle ? alliancePBLMainNode::height() : 750;
    const float scale = std::min(1.0f, (height - aroundPanel) / full);
    scaleToScreen(hosted_->node(), scale);
    if (!isPinnacle) return;  // there the flag stands beside the name
    auto& foe = engine::part<engine::Text>(hosted_->node(), "Text_foe");
    foe.setSize({widestName / scale, foe.size().h});
}

/// It is no panel of the stack.
void pyramidBattleView::host() {
    if (hosted_) hosted_->node().remove();
    seasonType_ = leagueOfHub().curSeasonType();
    hosted_ = VeskDCreatePanel(isPinnacleSeason() ? "alliancePBLMainNode" : "allianceGroupMainNode");
    if (!hosted_) return;
    stage_.add(hosted_);
    hosted_->node().setPosition({320, 0});
}

void pyramidBattleView::updateView() {
    if (seasonType_ == leagueOfHub().curSeasonType()) return;
    host();
    fitToScreen();
}

void pyramidBattleView::updateButton() {
    const auto legions = leagueOfHub().getLegionInfoList();
    legions_.setVisible(hasLegions());
    std::vector<engine::Node*> row{&history_, &shop_, &ranks_, &prizes_};
    if (legions_.visible()) row.insert(row.begin(), &legions_);
    constexpr float first = 65, last = 575;
    const float pitch = (last - first) / float(row.size() - 1);
    for (size_t i = 0; i < row.size(); ++i) row[i]->setPosition({VeskDFPosX(first + pitch * float(i)), row[i]->position().y});

    bool canFound = false;
    for (int place = int(legions.size()) + 1; place <= 4; ++place) canFound |= allianceltCtrl::getLegionUnlock(place).isUnlocked;
    part(legions_, "Sprite_redPoint").setVisible(canFound && leagueOfHub().getGroupManagerRank() == gLegionRights::LEADER);
    updateShopMark();
    updatePlayoffs();
    VeskDGetCtrl<pyramidWarCtrl>().sendGetImprint();
    updateView();
}

void pyramidBattleView::updateShopMark() {
    const auto waiting = VeskDGetCtrl<pyramidwarShopCtrl>().getReceiveStatusAndNum(gActivityCenterUIEnum::PYRAMID_BATTLE);
    part(shop_, "Sprite_redPoint").setVisible(waiting.isRed);
}

void pyramidBattleView::updatePBLMark() {
    const auto mark = leagueOfHub().getOwnMark();
    const bool isPinnacle = mark && mark->battleSeasonType == gSeasonType::PINNACLE_SEASON;
    const int regular = mark ? mark->regularSeasonAllianceState : 0;
    const bool fights = regular == gRegularSeasonAllianceState::PREPARE || regular == gRegularSeasonAllianceState::RUNNING;
    mark_.setVisible(mark && (isPinnacle ? mark->pinnacleSeasonAllianceState != gPinnacleSeasonAllianceState::PINNACLE_SIGN_UP : fights));
    child<engine::Image>("Image_out_icon").setFrame(isPinnacle ? "PBL_gotowar_small.png" : "bg_jztzc_01.png");
}

/// None are held beside a pinnacle season.
void pyramidBattleView::updatePlayoffs() {
    playoffs_.setVisible(!isPinnacleSeason());
    part(playoffs_, "Sprite_redPoint").setVisible(pyramidPlayoffsSignUp::isAwaited() || leagueOfHub().isFightingInPlayoffs());
}

void pyramidBattleView::initSpine() {
    constexpr struct {
        const char *figure, *holder;
        engine::Vec2 place;
    } figures[] = {{"pyramid_bg_03", "Node_spine_1", {-180, -190}},
                   {"pyramid_bg_04", "Node_falcon", {0, 0}},
                   {"pyramid_bg_02", "Node_spine_2", {-20, -500}},
                   {"pyramid_bg_01", "Node_spine", {-100, -570}}};
    for (const char* holder : {"Node_spine", "Node_spine_1", "Node_spine_2", "Node_falcon"}) child(holder).removeChildren();
    for (const auto& [name, holder, place] : figures) {
        const auto figure = engine::Figure::load("spine/pyramidWarV4/" + std::string(name));
        if (!figure) continue;
        figure->play("animation", true);
        child(holder).add(figure).setPosition(place);
    }
    for (const char* effect : {"Node_effect_1", "Node_effect_2"}) VeskDMixtureGLONEByParent(child(effect));
    VeskDCreatAnimationEx("pyramidBattleView", node(), {});
}
