#include "screens/chat/liveRoom/djRankView.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/textRules.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/chat/liveRoom/djHead.h"
#include "screens/chat/liveRoom/liveRoom.h"
#include "state/player/gametop.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/heads.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/lists/GridScrollView.h"
#include "ui/widgets/lists/rankMarks.h"

REGISTER_VIEW(djRankView)

using namespace gChatAnchorRankType;
using engine::part;
using engine::Text;

djRankView::djRankView()
    : basePanel("djRankView"),
      rankType_(liveRoom().isBroadcastDJ() ? ALL_KINGDOM_WEEK : ONE_KINGDOM_WEEK),
      grid_(child<engine::VirtualList>("Top_Size_ScrollView_rank").attach<GridScrollView>()) {
    change_.setTitle(i18n("Anchor_text_43"));
    change_.setVisible(!liveRoom().isBroadcastDJ());
    change_.onClick([this] {
        VeskDPlaySound();
        rankType_ = isOfAllKingdoms() ? ONE_KINGDOM_WEEK : ALL_KINGDOM_WEEK;
        updateTab();
    });
    tip_.setText(i18n("Anchor_text_41"));
    tip_.setVisible(false);
    child<Text>("Top_Text_donation").setText(i18n("Anchor_text_50"));
    pattern_.setVisible(false);
    grid_.init(
        {.col = 1, .top = 10, .w = pattern_.size().w, .h = pattern_.size().h}, 0, [this] { return createCell(); },
        [this](engine::Node& cell, int index) { updateCell(cell, index); });
    engine::onTap(child("bottomBg"), [this](engine::Touch&) {
        VeskDPlaySound();
        if (rankNum_) grid_.scrollToIndex(rankNum_ - 1);
    });
    liveRoom().cleanRankList();
}

void djRankView::open(const engine::Value& record) {
    const auto anchors = liveRoom().getDJTimeList();
    initData(record.value("uid", anchors.empty() ? Uid{0} : anchors.front().uid));
}

void djRankView::onMessageListener() {
    VeskDAddMessage<MESSAGE_CHAT_DJ_RANK_UPDATE>(this, [this](auto&) { updateView(); });
}

void djRankView::initData(Uid uid) {
    djuid_ = uid;
    head_.initData(uid, gChatDJShowType::OTHER);
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title")
        .setTitle(i18n("Anchor_text_42", {{"name", liveRoom().getDJInfo(uid).nick_name}}));
    updateTab();
}

bool djRankView::isOfAllKingdoms() const { return rankType_ >= ALL_KINGDOM_WEEK; }

/// The first one is chosen at once, and loads its list.
void djRankView::updateTab() {
    constexpr int periods = 3, firstTitle = 43;  // of Anchor_text_44
    child<Text>("Top_Text_name").setText(i18n(isOfAllKingdoms() ? "Anchor_text_lordsOfAll" : "common_text_264"));
    commonTabBtn::Tabs tabs;
    for (int type = rankType_; type < rankType_ + periods; ++type)
        tabs.tabsetArray.push_back(
            {i18n("Anchor_text_" + std::to_string(firstTitle + type)), type, [this](int tag, const std::string&) { tabUpdate(tag); }});
    tabs_.initView(tabs);
}

void djRankView::tabUpdate(int rankType) {
    rankNum_ = 0;
    rankType_ = rankType;
    getData();
}

void djRankView::getData() {
    const auto known = liveRoom().getChatDJRank(djuid_, rankType_);
    VeskDAskForPage(
        node(), [uid = djuid_, type = rankType_] { liveRoom().initChatDJRank(uid, type); }, !known);
    showRows(known.value_or(std::vector<DJRank>()));
}

void djRankView::updateView() {
    const auto rows = liveRoom().getChatDJRank(djuid_, rankType_);
    if (rows) showRows(*rows);  // else this was another list
}

void djRankView::showRows(const std::vector<DJRank>& rows) {
    rankData_ = rows;
    tip_.setVisible(rankData_.empty() && !VeskDIsUnknown(node()));
    grid_.updateNum(int(rankData_.size()));
    grid_.jumpToTop();
    updateMine();
}

std::string djRankView::nameOf(const DJRank& row) const {
    return isOfAllKingdoms() ? serviceFunctions::getKingdomFormatName(row.nickName, row.kid) : row.nickName;
}
static std::string allianceOf(const DJRank& row) {
    return i18n("common_text_925", {{"conten", row.allianceName.empty() ? i18n("common_text_826") : row.allianceName}});
}

void djRankView::updateMine() {
    const auto found = std::ranges::find(rankData_, gametop::getPlayerID(), &DJRank::uid);
    const bool isThere = found != rankData_.end();
    const DJRank own = isThere ? *found : liveRoom().getChatDJRankSelfInfo(djuid_, rankType_);
    rankNum_ = isThere ? int(found - rankData_.begin()) + 1 : 0;
    const std::string unranked = VeskDIsUnknown(node()) ? "–" : i18n("common_text_827");
    child<Text>("Text_myRank").setText(isThere ? formatnumberthousands(own.rank) : unranked);
    child<Text>("Text_myName").setText(nameOf(own));
    child<Text>("Text_myAlliance").setText(allianceOf(own));
    child<Text>("Text_myNum").setText(formatnumberthousands(own.score));
    VeskDGetHeadFromManager(part<engine::Sprite>(child("bottomBg"), "Image_head"), own.iconID, own.avatar);
}

// --- Rows

engine::Ref<engine::Node> djRankView::createCell() { return shownCopy(pattern_); }

void djRankView::updateCell(engine::Node& cell, int index) {
    const DJRank& row = rankData_[size_t(index)];
    const bool isOwn = row.uid == gametop::getPlayerID();
    part<Text>(cell, "Text_num").setText(formatnumberthousands(row.score));
    part<Text>(cell, "Text_name").setText(nameOf(row));
    part<Text>(cell, "Text_alliance").setText(allianceOf(row));
    VeskDGetHeadFromManager(part<engine::Sprite>(cell, "Image_head"), row.iconID, row.avatar);
    showRankMark(part<engine::Sprite>(cell, "Sprite_index"), part<Text>(cell, "Text_index"), row.rank);
    auto& bar = part<engine::Image>(cell, "Image_barBg");
    bar.setVisible(isOwn || row.rank <= RANK_TOP_SPECIAL);
    bar.setFrame(rankPlate(row.rank, isOwn));
    engine::Node& touchArea = part(cell, "Panel_touch");
    engine::onTap(touchArea, [this, row](engine::Touch&) { btnRankClickCallBack(row); });
    engine::setTouch(touchArea, engine::Touch::Pass);
}

void djRankView::btnRankClickCallBack(const DJRank& row) const {
    VeskDPlaySound();
    if (row.uid == gametop::getPlayerID()) VeskDOpenPanel("lordView");
    else VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{row.uid, row.kid});
}
