#include "screens/remains/anchorMonsterInfo.h"

#include "base/text/colours.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/phone/phone.h"
#include "state/descriptions/textParser.h"
#include "state/player/gametop.h"
#include "state/remains/anchorDef.h"
#include "state/remains/remainsWarCtrl.h"
#include "state/remains/watchedBattle.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/navigation.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(anchorMonsterInfoSingle)
REGISTER_VIEW(anchorBuildingInfoSingle)
REGISTER_VIEW(anchorMonsterInfo)

using engine::Text;

static remainsWarCtrl& war() { return VeskDGetCtrl<remainsWarCtrl>(); }

// --- What both kinds share

anchorMonsterInfoBase::anchorMonsterInfoBase(engine::Body body) : baseView(std::move(body)) {
    if (auto* ground = node().find<engine::Button>("Button_bg"))
        onPress(*ground, [this] {
            if (uPos && VeskDGotoWorldMapPoint({.kingdomID = gametop::getMapID(), .tilePoint = *uPos})) VeskDRemoveAllPanelFromManager();
        });
}

void anchorMonsterInfoBase::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_BUILD_STATUS>(this, [this](auto&) { updateStatus(); });
}

void anchorMonsterInfoBase::setPlace(Tile tile) {
    uPos = tile;
    uStatusPos = {tile.x + 1, tile.y + 1};
    updateStatus();
}

void anchorMonsterInfoBase::resetUI() {
    for (engine::Node* part : {&status_, &statusGround_, &attack_, &help_}) part->setVisible(false);
}

void anchorMonsterInfoBase::updateStatus() {
    using namespace gQueueTargetStatusType;
    resetUI();
    const int status = war().getBuildingStatus(uStatusPos);
    const bool isAttacked = status == attacking || status == massing;
    if (!isAttacked && status != helping) return;
    status_.setVisible(true);
    statusGround_.setVisible(true);
    auto& words = child<Text>("Text_status");
    words.setText(i18n(isAttacked ? "Anchor_text_15" : "common_text_2913"));
    words.setColour(isAttacked ? COLOR3::RED : COLOR3::GREEN);
    addStatusAcction(isAttacked ? attack_ : help_);
}

void anchorMonsterInfoBase::addStatusAcction(engine::Node& marker) {
    marker.setVisible(true);
    marker.stopActions();
    marker.run(engine::forever(engine::sequence({engine::fadeTo(0.5f, 255), engine::delay(1), engine::fadeTo(0.5f, 0)})));
}

// --- A boss

anchorMonsterInfoSingle::anchorMonsterInfoSingle(engine::Body body)
    : anchorMonsterInfoBase(furnished(std::move(body), "anchorMonsterInfoSingle")),
      returns_(VeskDCreateTimerLabel(child<Text>("Text_refresh_time"))) {
    icon_.setFrame("icon_yjzz_world_boss.png");
    returns_.setTimeEndListener([this] {
        time_.setVisible(false);
        showKiller({});
    });
}

void anchorMonsterInfoSingle::open(const engine::Value&) { initView(true, remainsMap::north); }

void anchorMonsterInfoSingle::onMessageListener() {
    anchorMonsterInfoBase::onMessageListener();
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_BOSS_REFRESH_TIME>(this, [this](auto&) { updateBoss(); });
}

void anchorMonsterInfoSingle::initView(bool isMy, Tile pos) {
    isMy_ = isMy;
    child<Text>("Text_name").setText(i18n(isMy ? "remains_text_north" : "remains_text_south"));
    beast_.setText(i18n(isMy ? "map_name_boss24" : "map_name_boss25"));
    updateBoss();
    setPlace(pos);
}

/// A killer is named until the boss returns.
void anchorMonsterInfoSingle::updateBoss() {
    const auto killer = isMy_ ? war().getBossKiller_My() : war().getBossKiller_Zjssg();
    const int64_t left = isMy_ ? war().getBossRefreshTime_My() : war().getBossRefreshTime_Zjssg();
    time_.setVisible(left > 0);
    showKiller(killer && left > 0 ? textParser::formatPlayerName(killer->allianceAbbr, killer->nickName, killer->kid) : "");
    if (left > 0) returns_.beginTime(double(left));
    else returns_.removeTime();
}

void anchorMonsterInfoSingle::showKiller(const std::string& name) {
    killer_.setVisible(!name.empty());
    beast_.setVisible(name.empty());
    icon_.setGrey(!name.empty());
    child<Text>("Text_killer_name").setText(i18n("Anchor_text_11", {{"name", name}}));
}

// --- The building

anchorBuildingInfoSingle::anchorBuildingInfoSingle(engine::Body body)
    : anchorMonsterInfoBase(furnished(std::move(body), "anchorBuildingInfoSingle")) {
    occupy_.setVisible(false);
}

void anchorBuildingInfoSingle::open(const engine::Value&) { showOwner({}); }

void anchorBuildingInfoSingle::onMessageListener() {
    anchorMonsterInfoBase::onMessageListener();
    VeskDAddMessage<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK>(this, [this](auto& answer) {
        if (answer.siteClassID == remainsMap::temple) showOwner(answer.retdata);
    });
    VeskDAddMessage<MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_STATECHANGED, MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEONWERCHANGED>(
        this, [this](auto&) { askOwner(); });
}

void anchorBuildingInfoSingle::initView(Tile pos) {
    setPlace(pos);
    askOwner();
}

void anchorBuildingInfoSingle::askOwner() {
    if (uPos) mapCtrl().getPlaceOwnerInfo(uPos->x, uPos->y);
}

void anchorBuildingInfoSingle::showOwner(const Occupant& owner) {
    const std::string name = owner.uid > 0 ? textParser::formatPlayerName(owner.abbr, owner.name, owner.fromKid) : i18n("common_text_480");
    child<Text>("Text_occupy_name").setText(i18n("Anchor_text_12", {{"name", name}}));
    occupy_.setVisible(true);
}

// --- The sheet

static constexpr float slideSeconds = 0.1f;

anchorMonsterInfo::anchorMonsterInfo() : touchBaseView("anchorMonsterInfo") {
    enableTouchCloseSelf = true;
    scaleActTarget = &content_;
    setBackGround(0);
    if (const auto area = engine::ask("device", "safeArea")) inset_ = float(area->value("bottom", 0));
    setCloseHandler([this](touchBaseView&) { leave(); });
    widget<anchorMonsterInfoSingle>("CCS_anchorMonsterInfoSingle_zjssg").initView(false, remainsMap::south);
    widget<anchorMonsterInfoSingle>("CCS_anchorMonsterInfoSingle_my").initView(true, remainsMap::north);
    widget<anchorBuildingInfoSingle>("CCS_anchorBuildingInfoSingle_remains").initView(remainsMap::building);
}

/// It slides instead of growing.
void anchorMonsterInfo::endShow() {
    touchBaseView::endShow();
    content_.stopActions();
    content_.setScale(1);
    const float x = content_.position().x;
    content_.setPosition({x, hidden()});
    content_.run(engine::moveTo(slideSeconds, {x, inset_}));
}

void anchorMonsterInfo::leave() {
    content_.stopActions();
    content_.run(
        engine::sequence({engine::moveTo(slideSeconds, {content_.position().x, hidden()}), engine::call([this] { node().remove(); })}));
}
