/*
 * Shows an arena team with its lord, heroes, artifact and troops and, for the player's own team, a
 * second tab with bonuses. open() and showFor() both lead to initData(), which stores copies of
 * the data and lays the view out. listTeam() or listAttributes() then writes the kind of each row
 * into rows_ and refreshes the list, whose callbacks measure, make and fill rows by those kinds.
 * The data and rows_ must therefore change together.
 */
#include "screens/arena/arenaArmyInfoView.h"

#include "base/constants/arenaDef.h"
#include "base/constants/buildDef.h"
#include "base/lists.h"
#include "base/records/player.h"
#include "base/text/i18n.h"
#include "engine/layout/layout.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/arena/arenaParts.h"
#include "screens/player/lordView.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonArmySingle.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonTabBtn.h"
#include "ui/widgets/heroes/heroShowBanner.h"

REGISTER_VIEW(arenaArmyInfoView)

using engine::part;
using engine::Text;

static const char* const lookUpTag = "arenaArmyInfoView";

arenaArmyInfoView::arenaArmyInfoView() : touchBaseView("arenaArmyInfoView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_019"));
    // The callbacks read rows_ when the list calls them, so a change of rows_ needs a refresh().
    // make builds a row for a kind, and fill puts in the data of one index.
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .kind = [this](int index) { return int(rows_[size_t(index)]); },
                     .measure =
                         [this](int index) {
                             return engine::Size{list_.size().w, heightOf(rows_[size_t(index)])};
                         },
                     .make = [this](int kind) { return makeRow(Row(kind)); },
                     .fill = [this](engine::Node& row, int index) { fillRow(row, index); }});
}

void arenaArmyInfoView::open(const engine::Value& record) {
    const int battleType = record.value("battleType", gArenaBattleType::ARENA_LOCAL);
    const ArenaInfo own = VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType);
    initData(own, own.armyInfo, own.arenaBuff, battleType, true);
}

void arenaArmyInfoView::showFor(const MESSAGE_SERVER_ARENA_SEEARMYINFO& answer, int battleType) {
    const auto view = engine::create<arenaArmyInfoView>();
    view->initData(answer.lordInfo, answer.armyInfo, {}, battleType);
    view->show();
}

void arenaArmyInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_LORDINFO_BY_UID>(this, [this](auto& answer) {
        // The message can answer a request made elsewhere; only the one with this view's tag is
        // taken.
        if (answer.clientData.targetName != lookUpTag) return;
        // Closed before the check for a lord, so an answer without one does not leave the cover
        // up.
        VeskDCloseLoading(&node());
        if (!answer.lord) return;
        const auto profile = engine::create<lordView>();
        profile->initData(*answer.lord);
        profile->show();
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_ATTRIBUTE>(this, [this](auto& data) {
        readAttributes(data);
        // A hidden head marks the bonus tab. On the details tab the values are only stored, and
        // showAttributes() lists them later.
        if (!head_.visible()) listAttributes();
    });
}

void arenaArmyInfoView::initData(const ArenaPlayer& lordInfo, const std::vector<TroopCount>& armyList, const std::vector<int64_t>& armyBuff,
                                 int battleType, bool isOwn) {
    lordInfo_ = lordInfo;
    armyList_ = armyList;
    armyBuff_ = armyBuff;
    battleType_ = battleType;
    isOwn_ = isOwn;
    suitView();
    // Another player's team is drawn at once; for the own team drawing is left to the handlers of
    // the tabs.
    if (!isOwn) return initView();
    widget<commonTabBtnEX>("CCS_commonTabBtnEX_tab")
        .initView({.tabsetArray = {{.title = i18n("common_text_121"), .handle = [this](int, auto&) { showDetails(); }},
                                   {.title = i18n("common_text_120"), .handle = [this](int, auto&) { showAttributes(); }}}});
}

// --- Layout

static void placeAt(engine::Node& node, float y) { node.setPosition({node.position().x, y}); }

/// The list always ends at the foot; the tabs push down what stands above it.
void arenaArmyInfoView::hangList(float top, float height) {
    // The callers' pairs share one foot: 60 - 390, 110 - 440 and 250 - 580 all give -330. A new
    // pair must keep to that.
    placeAt(list_, top);
    list_.setSize({580, height});
}

void arenaArmyInfoView::suitView() {
    child("Node_btn").setVisible(isOwn_);
    placeAt(head_, isOwn_ ? 225 : 275);
    placeAt(midBar_, isOwn_ ? 100 : 150);
    if (isOwn_) hangList(60, 390);
    else hangList(110, 440);
}

void arenaArmyInfoView::showDetails() {
    // Brings the list back down, as showAttributes() hangs it higher to use the room of the hidden
    // head.
    suitView();
    head_.setVisible(true);
    midBar_.setVisible(true);
    initView();
}

void arenaArmyInfoView::showAttributes() {
    head_.setVisible(false);
    midBar_.setVisible(false);
    hangList(250, 580);
    listAttributes();
    // Asked for only while nothing is stored; the list stays empty until a message brings the
    // values.
    if (attributeData_.empty()) VeskDAskForPage(list_, [type = battleType_] { VeskDGetCtrl<arenaCtrl>().req4BattleInfo(type); });
}

// --- Details

void arenaArmyInfoView::initView() {
    if (lordInfo_) setHead();
    listTeam();
    int64_t soldiers = 0;
    for (const TroopCount& troop : armyList_) soldiers += troop.num;
    child<Text>("Text_totalArmyCount").setText(i18n("common_text_466", {{"count", soldiers}}));
}

void arenaArmyInfoView::setHead() {
    const ArenaPlayer& lord = *lordInfo_;
    engine::Node& picture = part(head_, "Image_head");
    showArenaHead(picture, lord);
    auto& head = picture.attach<commonHead>();
    head.setTouchEnabled(true);
    head.setHandle([this] {
        // A tap on a robot's head starts neither the cover nor the request.
        if (lordInfo_->robotFlag) return;
        VeskDShowLoading(&node());
        VeskDGetCtrl<lordInfoCtrl>().getLordInfoByUid(lordInfo_->uid, lordInfo_->kid, {.targetName = lookUpTag});
    });
    part<Text>(head_, "Text_lordName").setText(arenaltCtrl::specialCreateName(lord, battleType_ != gArenaBattleType::ARENA_LOCAL));
    part<Text>(head_, "Text_lordForce").setText(i18n("arena_columntext_04", {{"pow", lord.fightCapacity}}));
    part<Text>(head_, "Text_lordCastelLv")
        .setText(lord.castleLv ? buildDescribeRead::getNameAndLevel(BUILDID::CASTLE, int(*lord.castleLv)) : "");
}

// --- The list: heroes, the artifact and all troops, or the bonuses

float arenaArmyInfoView::heightOf(Row row) const {
    constexpr float troop = 100, banner = 120, attribute = 40;
    // lordInfo_ is set whenever this row exists, since listTeam() adds Heroes only for a lord who
    // has some.
    if (row == Row::Heroes) return banner + heroShowBanner::extendHeightFor(lordInfo_->heroInfo.size());
    return row == Row::Arms ? banner : row == Row::Troop ? troop : attribute;
}

void arenaArmyInfoView::listTeam() {
    sortArenaTroops(armyList_);
    rows_.clear();
    if (lordInfo_ && !lordInfo_->heroInfo.empty()) rows_.push_back(Row::Heroes);
    if (lordInfo_ && !lordInfo_->armsInfo.empty()) rows_.push_back(Row::Arms);
    rows_.resize(rows_.size() + armyList_.size(), Row::Troop);
    list_.refresh(engine::VirtualList::Hold::Start);
}

void arenaArmyInfoView::listAttributes() {
    rows_.assign(attributeData_.size(), Row::Attribute);
    list_.refresh(engine::VirtualList::Hold::Start);
}

engine::Ref<engine::Node> arenaArmyInfoView::makeRow(Row kind) const {
    constexpr float bannerHeight = 120;
    if (kind == Row::Troop) return engine::loadLayout("arenaTroopRow");
    if (kind == Row::Attribute) {
        return shownCopy(attributeTemplate_);
    }
    const auto banner = engine::create<engine::Node>();  // further heroes hang below it
    banner->setSize({list_.size().w, bannerHeight});
    return banner;
}

void arenaArmyInfoView::fillRow(engine::Node& row, int index) {
    const Row kind = rows_[size_t(index)];
    if (kind == Row::Heroes) return row.attach<heroShowBanner>().initData(lordInfo_->heroInfo);
    if (kind == Row::Arms) return row.attach<artifactShowBanner>().initData(lordInfo_->armsInfo);
    if (kind == Row::Troop) {
        // Troops are the last rows, so the offset skips what stands before them. With heroes,
        // artifact and 5 troops there are 7 rows, and row 2 gives 5 - 7 + 2 = 0, the first troop;
        // the unsigned wrap on the way cancels out.
        const auto& [id, num] = armyList_[armyList_.size() - rows_.size() + size_t(index)];
        auto& troop = row.attach<commonArmySingle>();
        troop.initData({.id = id, .num = num});
        return troop.setStarVisible(arenaltCtrl::judgeIsStar(armyBuff_, id));
    }
    const Attribute& attribute = attributeData_[size_t(index)];
    part<Text>(row, "Text_attribute").setText(i18n(attribute.name));
    // Values are in tenths of a percent: 125 stands for 12.5.
    part<Text>(row, "Text_value").setText(VeskDFValueSuit(double(attribute.value) / 10, "%"));
    part(row, "Image_aBg").setVisible(index % 2 == 1);
}

// --- What the own team gains

void arenaArmyInfoView::readAttributes(const MESSAGE_SERVER_ARENA_ATTRIBUTE& data) {
    static constexpr const char* classes[] = {"infantry", "cavalry", "archer", "charists", "elite"};
    struct Group {
        const std::map<std::string, int64_t>& values;
        int firstText, eliteText;
    };
    // A new answer replaces the old values instead of adding 15 more.
    attributeData_.clear();
    for (const auto& [values, first, elite] : {Group{data.akPlus, 1313, 3238}, {data.dfPlus, 1317, 3239}, {data.hpPlus, 1321, 3240}})
        for (int i = 0; i < int(std::size(classes)); ++i) {
            // The first four classes have text numbers in a row, while elite has its own: for
            // dfPlus, archer is 1317 + 2 = 1319 and elite 3239.
            const int key = i + 1 < int(std::size(classes)) ? first + i : elite;
            attributeData_.push_back({"common_text_" + std::to_string(key), valueIn(values, classes[i])});
        }
}
