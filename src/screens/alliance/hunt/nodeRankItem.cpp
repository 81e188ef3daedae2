/*
 * Fills the rows of the hunt's two lists and the player's own row below them. A rival without a
 * uid is a robot, which decides its place, name and head; nodeType decides whether a row shows its
 * reward or a challenge button. The handlers pass on row_ as it is when pressed, so initData() can
 * refill a row without binding them again.
 */
#include "screens/alliance/hunt/nodeRankItem.h"

#include "base/constants/wholeDefineHunt.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "state/alliance/hunt/allianceHuntDesRead.h"
#include "ui/chat/chatFunctions.h"
#include "ui/nodes/heads.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodeSets.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(nodeRankItem)
REGISTER_VIEW(nodeRankBottom)

int HuntRankRow::rankType() const { return rankData.uid ? HUNTING_RANK_TYPE::PLAYER : HUNTING_RANK_TYPE::ROBOT; }
// Used for the medal and the plate only; the reward is looked up by rankData.rank itself.
int HuntRankRow::place() const { return rankType() == HUNTING_RANK_TYPE::PLAYER ? rankData.rank : 0; }

nodeRankItem::nodeRankItem(engine::Body body) : baseView(std::move(body)) {
    challenge_.setTitle(i18n("arena_btn_04"));
    challenge_.onClick([this] {
        VeskDPlaySound();
        challenged_(row_.rankData);
    });
    engine::Node& area = child("frame_rank");
    engine::onTap(area, [this](engine::Touch&) {
        VeskDPlaySound();
        tapped_(row_);
    });
    engine::setTouch(area, engine::Touch::Pass);
}

void nodeRankItem::initData(const HuntRankRow& row) {
    row_ = row;
    const HuntRival& rival = row.rankData;
    const bool isOwn = rival.uid == chatFunctions::getSelfId(), isList = row.nodeType == HUNTING_RANK_NODE_TYPE::RANK,
               isPlayer = row.rankType() == HUNTING_RANK_TYPE::PLAYER;
    // The button belongs to the list for challenges, and he can't challenge himself there.
    challenge_.setVisible(!isList && !isOwn);
    reward_.setVisible(isList);
    child("icon_reward").setVisible(isList);
    reward_.setText(formatnumberthousands(allianceHuntDesRead::getChanllengePointByRank(rival.rank)));
    showRankMark(medal_, rank_, row.place());

    auto& head = child<engine::Sprite>("icon_head");
    // All robots share the first entry of the table. Its name is a text key and needs translating,
    // while a player's nickname is shown as it is.
    const auto& robot = allianceHuntDesRead::robotConfig[0];
    child<engine::Text>("Text_name").setText(isPlayer ? rival.uinfo.nickName : i18n(robot.Name));
    if (isPlayer) VeskDGetHeadFromManager(head, rival.uinfo.iconID, rival.uinfo.avatar);
    else head.setFrame(robot.Head);
    child<engine::Text>("Text_date").setText(formatnumberthousands(rival.score));
    child<engine::Image>("frame_rank_bg").setFrame(rankPlate(row.place(), isOwn));
}

nodeRankBottom::nodeRankBottom(engine::Body body) : baseView(furnished(std::move(body), "nodeRankBottom")) {}

void nodeRankBottom::init(const std::optional<HuntRankRow>& row) {
    auto& name = child<engine::Text>("Text_name");
    auto& medal = child<engine::Sprite>("Sprite_index");
    auto& rank = child<engine::Text>("text_my_rank");
    // Everything but the name goes when there is no row, and comes back if a later call brings
    // one.
    for (const char* part : {"Node_head", "icon_reward", "text_reward_num", "Text_date", "Sprite_index", "text_my_rank"})
        child(part).setVisible(row.has_value());
    // The name stands beside the head; the words for who has no place, in the row's middle.
    constexpr engine::Size besideHead{184, 64}, asWideAsItsWords{0, 64};
    VeskDSetTextWidthHeight(name, row ? besideHead : asWideAsItsWords);
    // Beside the head, anchor and position pass through the mirroring helpers. The middle of the
    // row is the same in both directions and needs none.
    name.setAnchor(row ? VeskDFAP({1, 0.5f}) : engine::Vec2{0.5f, 0.5f});
    name.setPosition({row ? VeskDFPosX(442) : node().size().w / 2, name.position().y});
    // Must return here, as everything below reads the row.
    if (!row) return name.setText(i18n("alliance_hunt_text_17"));
    showRankMark(medal, rank, row->place());
    name.setText(row->rankData.uinfo.nickName);
    VeskDGetHeadFromManager(child<engine::Sprite>("head_icon"), row->rankData.uinfo.iconID, row->rankData.uinfo.avatar);
    child<engine::Text>("Text_date").setText(formatnumberthousands(row->rankData.score));
    child<engine::Text>("text_reward_num")
        .setText(formatnumberthousands(allianceHuntDesRead::getChanllengePointByRank(row->rankData.rank)));
}
