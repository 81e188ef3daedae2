#include "screens/remains/anchorTeamInfo.h"

#include "base/constants/mapDef.h"
#include "base/constants/remainsWarDef.h"
#include "base/lists.h"
#include "base/records/serverTime.h"
#include "base/settings.h"
#include "base/text/coordinates.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/player/lordView.h"
#include "screens/remains/anchorSearchBase.h"
#include "screens/remains/anchorUtil.h"
#include "state/descriptions/textParser.h"
#include "state/player/gametop.h"
#include "state/remains/anchorCtrl.h"
#include "state/remains/anchorDef.h"
#include "state/remains/remainsRooms.h"
#include "state/remains/remainsWarCtrl.h"
#include "state/remains/remainsWarUtil.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/navigation.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/linkedWords.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(anchorTeamInfoSingle)
REGISTER_VIEW(anchorTeamInfo)

using engine::Node;
using engine::part;
using engine::Text;

static constexpr Setting<bool> anchorTeamInfo_checkBoxStatus{"Game:anchorTeamInfo:checkBoxStatus~bool", engine::Scope::Player};

// --- A column of players

void teamInfoSingle::initData(std::vector<RemainsPlayer> players) {
    tableSingleData = std::move(players);
    for (const auto& row : scrollItems) row->remove();
    scrollItems.clear();
    updateNodeData();
}

Node& teamInfoSingle::getSingle() {
    const auto row = child("Node_single").clone();
    row->setVisible(true);
    row->setAnchor({0, 1});
    scrollItems.push_back(row);
    return node().add(row);
}

// --- One side

static constexpr float rowHeight = 195;

anchorTeamInfoSingle::anchorTeamInfoSingle(engine::Body body)
    : teamInfoSingle(furnished(std::move(body), "anchorTeamInfoSingle")), isXianXia_(remainsWarUtil::checkIsInRemainsXianXia()) {
    child("Node_single").setVisible(false);
}

void anchorTeamInfoSingle::open(const engine::Value&) { initData({RemainsPlayer{.fromKid = 7, .nickName = "Sami", .allianceAbb = "OAS"}}); }

void anchorTeamInfoSingle::updateNodeData() {
    for (size_t place = 0; place < tableSingleData.size(); ++place) {
        Node& row = getSingle();
        row.setPosition({0, -float(place) * rowHeight});
        setSingleView(row, tableSingleData[place]);
    }
}

float anchorTeamInfoSingle::getHeight() const {
    constexpr float below = 20;
    return float(tableSingleData.size()) * rowHeight + below;
}

void anchorTeamInfoSingle::setShowStatus(bool isShown) {
    showsStatus_ = isShown;
    for (const auto& row : scrollItems) part(*row, "Node_status").setVisible(isShown);
}

void anchorTeamInfoSingle::setSingleView(Node& row, const RemainsPlayer& player) {
    VeskDGetHeadFromManager(part<engine::Sprite>(row, "icon_head"), player.headid, player.avatar);
    part<Text>(row, "Text_name").setText(textParser::formatPlayerName(player.allianceAbb, player.nickName, player.fromKid));
    part<Text>(row, "Text_dan_num").setText(i18n("remains_text_130", {{"name", remainsWarRead::getDanName(player.segment)}}));
    showDeeds(row, player);
    showStatus(row, player);
    showPlace(row, player);
    engine::onTap(row, [this, player](engine::Touch&) { profile_(player); });
}

void anchorTeamInfoSingle::showDeeds(Node& row, const RemainsPlayer& player) const {
    const std::string points = formatnumberthousands(player.point);
    part<Text>(row, "Text_score_num").setText(i18n(isXianXia_ ? "common_text_2556" : "remains_text_128", {{"num", points}}));
    part<Text>(row, "Text_score_font").setText(remainsWarRead::getScoreName(remainsWarltCtrl::getRuinsWarGrade(player.point)));
    VeskDSetTextWidthHeight(part<Text>(row, "Text_army_num"), {180, 42}).setText(i18n("remains_text_169", {{"power", player.killArmyFc}}));
    const int monsters = player.killRedNpcNum + player.killBlueNpcNum + player.killMyBossNum + player.killZjssgBossNum;
    part<Text>(row, "Text_monster_num").setText(i18n("remains_text_129", {{"num", monsters}}));
    part<Text>(row, "Text_attack_num").setText(i18n("common_text_4406", {{"count", player.atkCityWinNum}}));
    for (const char* name : {"Node_score_font", "Text_monster_num", "Text_attack_num"}) part(row, name).setVisible(!isXianXia_);
}

void anchorTeamInfoSingle::showStatus(Node& row, const RemainsPlayer& player) const {
    part(row, "Node_war_top").setVisible(!player.isIn);
    part<Text>(row, "Text_war_tips").setText(i18n("Anchor_text_07"));
    part(row, "Node_status").setVisible(showsStatus_);
    part(row, "Node_attack").setVisible(player.beAttackStatus == gQueueTargetStatusType::attacking);
    part(row, "Node_mass").setVisible(player.beAttackStatus == gQueueTargetStatusType::massing);
    Node& rest = part(row, "Node_die");
    const int64_t left = player.moveCityCDEndTime - serverTime();
    rest.setVisible(left > 0);
    if (left <= 0) return;
    timerLabel& countdown = VeskDCreateTimerLabel(part<Text>(row, "Text_refresh_time"));
    countdown.setTimeEndListener([&rest] { rest.setVisible(false); });
    countdown.beginTime(double(left));
}

void anchorTeamInfoSingle::showPlace(Node& row, const RemainsPlayer& player) const {
    if (!isWar_) return;
    auto& place = part<Text>(row, "Text_pos");
    place.setText(coordinatesText({player.x, player.y}));
    VeskDDrawTextUnderLine(place);
    for (const char* name : {"frame_head", "Button_jump"})
        engine::onTap(part(row, name), [tile = Tile{player.x, player.y}](engine::Touch&) {
            if (VeskDGotoWorldMapPoint({.kingdomID = gametop::getMapID(), .tilePoint = tile, .isSelected = true}))
                VeskDRemoveAllPanelFromManager();
        });
}

// --- Both sides

anchorTeamInfo::anchorTeamInfo() : basePanel("anchorTeamInfo") {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("remains_title_05"));
    child<engine::Image>("Image_event").setFrame("bg_activity_9001104.png");
    child<Text>("Text_info_title").setText(i18n("Anchor_text_13"));
    child<Text>("Text_status").setText(i18n("common_text_685"));
    for (const char* side : {"Sprite_fire_left", "Sprite_fire_right"}) {
        const auto fire = VeskDGetCommonJetFireNode(true);
        fire->setPosition({10, 55});
        fire->fadeIn(1);
        child(side).add(fire);
    }
    VeskDSetParticleAutoCull(std::array{&child("Particle_7"), &child("Particle_8"), &child("Particle_9")}, false);
    for (anchorTeamInfoSingle* side : {&left_, &right_})
        side->setHandle([](const RemainsPlayer& player) { lordView::ask(player.uid, player.fromKid); });
    statusBox_.onChange([this](bool isChecked) {
        VeskDPlaySound();
        VeskDConfigSet(anchorTeamInfo_checkBoxStatus, isChecked);
        showStatus(isChecked);
    });

    const std::tuple<const char*, const char*, engine::Fn<>> buttons[] = {{"Button_refresh", "common_text_911", [this] { requestTeams(); }},
                                                                          {"Button_view", "Anchor_btn_09", [this] { watch(); }}};
    for (const auto& [name, title, act] : buttons) {
        child<engine::Button>(name).setTitle(i18n(title));
        onPress(child<engine::Button>(name), act);
    }
}

void anchorTeamInfo::open(const engine::Value& record) {
    if (record.value("isWar", false)) return initViewWar();
    const Realm& realm = Realm::seen();
    initView(describeRoom(realm, remainsRooms(realm).front()));
}

void anchorTeamInfo::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_WAR_TEAM_INFO_POINT_DATA>(this, [this](auto& answer) {
        if (answer.mapId != mapId_) return;
        VeskDCloseLoading(&node());
        showTeams(answer.playerPointsList);
    });
    VeskDAddMessage<MESSAGE_SERVER_REMAINS_ANCHOR_SELECT_MAP>(this, [this](auto& answer) {
        if (answer.mapId != mapId_) return;
        VeskDCloseLoading(&node());
        if (answer.warStatus == gKingdomWarStatusType::inWar) anchorUtil::selectWatchMap(mapId_);
        else VeskDShowMsgTip(i18n("common_text_4309"));
    });
}

void anchorTeamInfo::initView(const AnchorRoom& room) {
    mapId_ = room.mapId;
    score_.initInfoData(true, room);
    showParts();
    requestTeams();
}

void anchorTeamInfo::initViewWar() {
    isWar_ = true;
    mapId_ = worldMapDefine::currentMapKindomID ? worldMapDefine::currentMapKindomID : worldMapDefine::ownMapId();
    score_.initInfoData(false);
    showParts();
    statusBox_.setChecked(VeskDConfigGet(anchorTeamInfo_checkBoxStatus).value_or(false));
    showStatus(statusBox_.checked());
    for (anchorTeamInfoSingle* side : {&left_, &right_}) side->setIsWar(true);
    requestTeams();
}

void anchorTeamInfo::showParts() {
    for (const char* ofRoom : {"Node_anchor", "Node_team_bg"}) child(ofRoom).setVisible(!isWar_);
    for (const char* ofWar : {"Node_team_operator", "Node_Status"}) child(ofWar).setVisible(isWar_);
}

void anchorTeamInfo::requestTeams() {
    VeskDAskForPage(node(), [this] { VeskDGetCtrl<anchorCtrl>().reqAnchorRwPlayerPointsList(mapId_, isWar_); });
}

void anchorTeamInfo::showTeams(const std::map<int, std::vector<RemainsPlayer>>& players) {
    for (const auto& [camp, side] : {std::pair(RW_CAMP::SOUTH, &left_), std::pair(RW_CAMP::NORTH, &right_)}) {
        side->initData(valueIn(players, camp));
    }
    constexpr float above = 10;
    const float height = std::max({scroll_.size().h, left_.getHeight(), right_.getHeight()});
    scroll_.setContentSize({scroll_.size().w, height}, engine::ScrollView::Hold::Top);
    for (anchorTeamInfoSingle* side : {&left_, &right_}) side->node().setPosition({side->node().position().x, height - above});
}

void anchorTeamInfo::showStatus(bool isShown) {
    for (anchorTeamInfoSingle* side : {&left_, &right_}) side->setShowStatus(isShown);
}

void anchorTeamInfo::watch() {
    using enum anchorUtil::errType;
    switch (anchorUtil::checkCanSwitchToAnchor()) {
        case ANCHOR_STATUS:
            return VeskDShowMsgTip(i18n("Anchor_text_01"));
        case ACTIVITY:
            return VeskDShowMsgTip(i18n("Anchor_text_02"));
        case NONE:
            break;
    }
    VeskDShowMsgBox(i18n("Anchor_text_08"), i18n("common_text_204"), i18n("common_text_185"),
                    [self = engine::WeakRef<anchorTeamInfo>(this)](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES || !self.get() || self.get()->mapId_ <= 0) return;
                        VeskDShowLoading(&self.get()->node());
                        VeskDGetCtrl<anchorCtrl>().reqRemainsWarData(self.get()->mapId_);
                    });
}
