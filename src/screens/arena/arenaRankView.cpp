#include "screens/arena/arenaRankView.h"

#include "base/constants/arenaDef.h"
#include "base/records/army.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/arena/arenaArmyInfoView.h"
#include "screens/arena/arenaParts.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/lists/rankMarks.h"
#include "ui/widgets/lists/rowJump.h"

REGISTER_VIEW(arenaRankView)

using engine::part;
using engine::Text;

namespace {
constexpr engine::Size rankRowSize{640, 120};
const char* const rankScreenTag = "ArenaRankView";

/// A tap asks for the player's team.
void showRankHead(engine::Node& place, const ArenaPlayer& player, engine::Fn<> tapped) {
    showArenaHead(place, player);
    auto& head = place.attach<commonHead>();
    head.setTouchEnabled(true);
    head.setHandle(std::move(tapped));
}
}  // namespace

arenaRankView::arenaRankView() : basePanel("arenaRankView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_rank")) {
    constexpr float widest = 190;
    isHideCurrentSceneView = true;
    child<Text>("Text_nameTip").setText(i18n("common_text_3155"));
    auto& force = child<Text>("Text_desTip");
    force.setText(i18n("arena_text_36"));
    if (const float excess = force.size().w - widest; excess > 0) force.setPosition(force.position() - engine::Vec2(excess, 0));
    child<engine::Button>("Button_jump").onClick([this] {
        VeskDPlaySound();
        const auto own = std::ranges::find(rankList_, myInfo_ ? myInfo_->myRank : 0, &ArenaPlayer::rank);
        if (own != rankList_.end()) bringToMiddle(list_, rankRowSize.h * float(own - rankList_.begin()));
    });
    bottomBg_.setVisible(false);
    list_.setSource({.count = [this] { return int(rankList_.size()); },
                     .measure = [](int) { return rankRowSize; },
                     .make = [this](int) { return shownCopy(template_); },
                     .fill = [this](engine::Node& row, int index) { fillRow(row, rankList_[size_t(index)]); }});
}

void arenaRankView::open(const engine::Value& record) {
    const int battleType = record.value("battleType", gArenaBattleType::ARENA_LOCAL);
    const ArenaInfo own = VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType);
    req4info(battleType, record.value("blockID", std::max(1, own.arenaGroup)), own);
}

void arenaRankView::req4info(int battleType, int blockID, std::optional<ArenaInfo> lordInfo) {
    battleType_ = battleType;
    blockID_ = blockID;
    myInfo_ = std::move(lordInfo);
    if (const auto* section = arenaltCtrl::sectionGraded(blockID)) {
        auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_rank");
        title.setTitle(
            i18n(battleType == gArenaBattleType::ARENA_LOCAL ? "arena_title_03" : "arena_title_04", {{"group", i18n(section->name)}}));
        title.setEmblem(section->image);
    }
    VeskDAskForPage(node(), [battleType, blockID] { VeskDGetCtrl<arenaCtrl>().req4battleRanks(battleType, blockID); });
}

void arenaRankView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_ARENA_GROUPRANK>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        blockID_ = answer.groupID;
        battleType_ = answer.battleType;
        rankList_ = answer.rankList;
        initView();
    });
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) {
        if (myInfo_) myInfo_ = VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType_);
        VeskDGetCtrl<arenaCtrl>().req4battleRanks(battleType_, blockID_);
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_SEEARMYINFO>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (answer.fromPanel == rankScreenTag) arenaArmyInfoView::showFor(answer, battleType_);
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_CLOSELOADING>(this, [this](auto&) { VeskDCloseLoading(&node()); });
}

void arenaRankView::initView() {
    fitToScreen();
    if (bottomBg_.visible()) fillOwnBar();
    list_.refresh();  // his army may have changed while he reads far below
}

/// Without a place of his own the list reaches the screen's foot.
void arenaRankView::fitToScreen() {
    constexpr float aboveList = 132;
    const bool hasPlace = myInfo_ && myInfo_->myRank > 0;
    bottomBg_.setVisible(hasPlace);
    list_.setSize({list_.size().w, getPanelOffsetHeight() - aboveList - (hasPlace ? bottomBg_.size().h : 0)});
}

void arenaRankView::fillOwnBar() {
    const ArenaInfo& own = *myInfo_;
    showRankHead(part(bottomBg_, "Image_head"), own, [this] { askTeam(myInfo_->myRank, *myInfo_); });
    part<Text>(bottomBg_, "Text_myName").setText(arenaltCtrl::specialCreateName(own, battleType_ != gArenaBattleType::ARENA_LOCAL));
    part<Text>(bottomBg_, "Text_myNum").setText(formatnumberthousands(own.fightCapacity));
    showRankMark(part<engine::Sprite>(bottomBg_, "Sprite_myRank"), part<Text>(bottomBg_, "Text_myRank"), own.myRank);
}

void arenaRankView::fillRow(engine::Node& row, const ArenaPlayer& player) {
    part<Text>(row, "Text_name").setText(arenaltCtrl::specialCreateName(player, true));
    part<Text>(row, "Text_force").setText(formatnumberthousands(player.fightCapacity));
    showRankHead(part(row, "Image_head"), player, [this, player] { askTeam(player.rank, player); });
    showRankMark(part<engine::Sprite>(row, "Sprite_index"), part<Text>(row, "Text_index"), player.rank);
    const bool isOwn = myInfo_ && player.rank == myInfo_->myRank;
    part<engine::Image>(row, "Image_barBg").setFrame(rankPlate(isOwn ? 0 : player.rank, isOwn));
}

void arenaRankView::askTeam(int rank, const ArenaPlayer& player) {
    VeskDShowLoading(&node());
    VeskDGetCtrl<arenaCtrl>().req4rankArmyInfo(battleType_, blockID_, rank, player, rankScreenTag);
}
