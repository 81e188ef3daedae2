#include "screens/alliance/mobilization/tasks/allianceTaskRankingsSingle.h"

#include "base/records/chat.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/input/touch.h"
#include "screens/alliance/allianceFlag.h"
#include "state/alliance/allianceDesRead.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(allianceTaskRankingsSingle)
REGISTER_VIEW(allianceTaskRankOwn)

using engine::Text;

void MobilizationRankRow::showKind(bool isAlliance) {
    for (const char* name : {"node_alliance", "Node_flag"}) child(name).setVisible(isAlliance);
    for (const char* name : {"node_user", "Image_head"}) child(name).setVisible(!isAlliance);
}

void MobilizationRankRow::init(const MobilizationAllianceRank& row) {
    constexpr float usual = 24, wordy = 20;
    showKind(true);
    child<Text>("Text_name_alliance")
        .setText(serviceFunctions::getKingdomFormatName(formatPlayerName(row.allianceAbbr, row.allianceName), row.kid));
    child<Text>("Text_alliance_leader").setText(i18n("common_text_170", {{"name", row.leadername}}));
    auto& score = child<Text>("Text_score_alliance");
    engine::TextStyle style = score.style();
    style.size = row.score ? usual : wordy;
    score.setStyle(style);
    score.setText(row.score ? formatnumberthousands(row.score) : i18n("common_text_3404"));
    engine::Node& flag = child("Node_flag");
    allianceDesRead::getFlagWithParticle(row.allianceFlag, flag);
    flag.setScale(flagScale_);
    showRankMark(medal_, child<Text>("Text_index_alliance"), row.rank);
}

void MobilizationRankRow::init(const MobilizationMemberRank& row) {
    constexpr float widestName = 204;
    showKind(false);
    VeskDGetHeadFromManager(child<engine::Sprite>("Image_head"), row.uInfo.iconID, row.uInfo.avatar);
    auto& name = child<Text>("Text_name");
    name.setText(row.uInfo.nickName);
    name.setFit(engine::Fit::Shrink, {widestName, 60});
    child<Text>("Text_score").setText(formatnumberthousands(row.score));
    child<Text>("Text_donate").setText(std::to_string(row.completenum) + "/" + std::to_string(row.receivenum));
    showRankMark(medal_, child<Text>("Text_index"), row.rank);
    child<engine::Sprite>("icon_alliance").setFrame(allianceDesRead::getIcon(row.alliancerank));
}

// --- In the list

allianceTaskRankingsSingle::allianceTaskRankingsSingle(engine::Body body) : MobilizationRankRow(std::move(body)) {
    engine::Node& area = child("Panel_touch");
    onRowTap(area, [this] { tapped(); });
    engine::setTouch(area, engine::Touch::Pass);
}

void allianceTaskRankingsSingle::init(const MobilizationAllianceRank& row) {
    MobilizationRankRow::init(row);
    aid_ = row.aid, uid_ = 0;
    bar_.setVisible(true);
    bar_.setFrame(rankPlate(row.rank, false));
}

void allianceTaskRankingsSingle::init(const MobilizationMemberRank& row) {
    MobilizationRankRow::init(row);
    aid_ = 0, uid_ = row.uInfo.uid;
    const bool isOwn = uid_ && uid_ == chatFunctions::getSelfId();
    bar_.setVisible(isOwn || medal_.visible());
    bar_.setFrame(rankPlate(row.rank, isOwn));
}

void allianceTaskRankingsSingle::tapped() {
    if (aid_) asksForCard_(aid_);
    else if (uid_ && uid_ != chatFunctions::getSelfId()) VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{.playerID = uid_});
}

// --- At the foot

allianceTaskRankOwn::allianceTaskRankOwn(engine::Body body) : MobilizationRankRow(std::move(body)) {
    flagScale_ = 0.5f;
    child("node_alliance").setAnchor({0, 0});
}

/// A medal needs more room than a number.
void allianceTaskRankOwn::init(const MobilizationAllianceRank& row) {
    MobilizationRankRow::init(row);
    const bool hasMedal = medal_.visible(), isRight = VeskDFIsRA();
    const auto stand = [](engine::Node& node, float x) { node.setPosition({x, node.position().y}); };
    stand(child("Node_flag"), isRight ? (hasMedal ? 410.f : 460.f) : (hasMedal ? 260.f : 220.f));
    stand(child("node_alliance"), (isRight ? -1.f : 1.f) * (hasMedal ? 100.f : 80.f));
    if (hasMedal) stand(medal_, isRight ? 490.f : 160.f);
}
