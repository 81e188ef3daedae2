#include "screens/worldMap/warHall/allianceWarHistorySingle.h"

#include "base/constants/buildDef.h"
#include "base/constants/chatConst.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/worldMap/marches/marchWords.h"
#include "state/alliance/allianceBWList.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/allianceQuery.h"
#include "state/alliance/rules/warChronicle.h"
#include "state/city/cityCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/basePanel.h"
#include "ui/dialogs/chatPopupMenu.h"
#include "ui/nodes/heads.h"
#include "ui/panels/loading.h"
#include "ui/panels/openers.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceWarHistorySingle)

using engine::part;

namespace {
int64_t idOfSide(const WarSide& side) { return side.teamId ? side.teamId : side.aid; }
int64_t ownSideId() {
    const auto& alliance = VeskDGetCtrl<allianceMgr>();
    return worldMapDefine::isInTeamStatus() ? alliance.getOwnTeamID() : alliance.getOwnAid();
}
int64_t ownKingdom() {
    const auto own = VeskDGetCtrl<lordInfoCtrl>().getLordInfo();
    return own.sourceKid ? own.sourceKid : own.partition;
}
}  // namespace

std::optional<int> listOfSide(const WarSide& side) {
    const auto& lists = VeskDGetCtrl<allianceBWList>();
    const auto ofTeam = side.teamId ? lists.isInBWList(side.teamId) : std::nullopt;
    return ofTeam || !side.aid ? ofTeam : lists.isInBWList(side.aid);
}

allianceWarHistorySingle::allianceWarHistorySingle(engine::Body body) : baseView(furnished(std::move(body), "allianceWarHistorySingle")) {
    child<engine::Button>("Button_mine").onClick([this] { sideClicked(mine_); });
    child<engine::Button>("Button_enemy").onClick([this] { sideClicked(enemy_); });
}

void allianceWarHistorySingle::initData(const WarRecord& record) {
    const int64_t own = ownSideId();
    mine_ = idOfSide(record.def) == own ? record.def : record.atk;
    enemy_ = idOfSide(record.def) != own ? record.def : record.atk;
    const Uid ownPlayer = idOfSide(record.atk) == own ? record.atk.uid : record.def.uid;
    const bool hasWon = ownPlayer == record.winner, isAttack = record.atk.uid == ownPlayer;

    child<engine::Image>("frame_warrecord_bg").setFrame(hasWon ? "frame_warrecord_block" : "frame_warrecord_blue");
    child<engine::Sprite>("Image_flag").setFrame(hasWon ? "frame_flag_record_02" : "frame_flag_record_01");
    auto& kind = child<engine::Sprite>("icon_fight_type");
    kind.setFrame(isAttack ? "icon_fight_attack" : "icon_alliancewar_defender");
    kind.setScale(isAttack ? 0.8f : 0.6f);
    auto& result = child<engine::Text>("Text_result");
    result.setText(i18n(hasWon ? "common_text_290" : "common_text_291"));
    result.setColour(hasWon ? colours::value : colours::quiet);
    child<engine::Text>("Text_time").setText(VeskDConverSecondToDate(serverTime() - record.time, {.appendPostfix = true}));
    showSide(child("Node_mine"), mine_);
    showLosses(lossesIn(Realm::seen(), own, record));
    showSide(child("Node_enemy"), enemy_);
}

/// They stand below the name, which makes room.
void allianceWarHistorySingle::showLosses(const Losses& losses) {
    constexpr float alone = 32, aboveLosses = 50;
    const bool hasAny = losses.dead + losses.wounded > 0;
    auto& name = part<engine::Text>(child("Node_mine"), "Text_attackName");
    name.setPosition({name.position().x, hasAny ? aboveLosses : alone});
    child<engine::Text>("Text_losses").setText(hasAny ? marchWords::lossesOf(losses) : "");
}

void allianceWarHistorySingle::showSide(engine::Node& node, const WarSide& side) {
    auto& head = part<engine::Image>(node, "Image_head");
    std::string name = side.nname;
    if (side.objId) {
        name = allianceDesRead::getBuildName(*side.objId);
        const MapObjectKind* kind = findMapObjectKind(gMapObjTypeDef::mapObjTypeAllianceBuild, int(*side.objId));
        head.setFrame(side.flag ? allianceDesRead::getFlagIcon(*side.flag) : kind ? kind->frame : std::string());
    } else VeskDGetHeadFromManager(head, side.iconID, side.avatar);

    const bool isForeign = side.sourcekid != ownKingdom();
    if (isForeign && !worldMapDefine::isInTeamStatus())
        name = i18n("common_text_342", {{"kid", std::to_string(side.sourcekid)}}) + "\n" + name;
    auto& nameText = part<engine::Text>(node, "Text_attackName");
    nameText.setText(name);
    nameText.setColour(isForeign ? colours::missing : colours::quiet);
    part<engine::Text>(node, "Text_attackAlliance").setText(side.abbr.empty() ? "" : "(" + side.abbr + ")");

    const auto list = idOfSide(side) ? VeskDGetCtrl<allianceBWList>().isInBWList(idOfSide(side)) : std::nullopt;
    auto& mark = part<engine::Sprite>(node, "Sprite_bwIcon");
    mark.setVisible(list.has_value());
    if (list) mark.setFrame(*list == gAllianceBWListType::BLACK ? "icon_alliance_blacklist" : "icon_alliance_whitelist");
}

void allianceWarHistorySingle::sideClicked(const WarSide& side) {
    VeskDPlaySound();
    if (side.objId && idOfSide(side) && side.sourcekid == ownKingdom()) {
        if (basePanel* history = VeskDSearchPanelFromManagerByName("allianceWarHistory")) VeskDShowLoading(&history->node());
        VeskDGetCtrl<allianceQuery>().reqAllianceByID(idOfSide(side), {.from = asker});
        return;
    }
    if (side.uid == VeskDGetCtrl<lordInfoCtrl>().getLordInfo().uid) {
        VeskDOpenPanel("lordView");
        return;
    }
    std::vector<int> choices{chatConst::OpId::OpSendEmail, chatConst::OpId::OpViewInfo, chatConst::OpId::OpShield};
    if (VeskDGetCtrl<cityCtrl>().getBuildMaxLv(BUILDID::CASTLE).lv >= CASTLE_LV10_LIMITED) choices.push_back(chatConst::OpId::OpSendFlower);
    VeskDShowPlayerOperatePanel(side.nname, choices,
                                {.playerId = side.uid, .kid = side.sourcekid, .nickName = side.nname, .allianceAbbr = side.abbr});
}
