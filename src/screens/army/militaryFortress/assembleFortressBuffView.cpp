#include "screens/army/militaryFortress/assembleFortressBuffView.h"

#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/army/militaryFortress/buffScrollView.h"
#include "state/army/garrisons.h"
#include "state/army/militaryFortressCtrl.h"
#include "state/army/militaryFortressRead.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marchViews.h"
#include "state/worldMap/warHall/queueRoot.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(assembleFortressBuffView)

using engine::Node, engine::part, engine::Text;

namespace {
constexpr const char* membersTotalTitle = "fortress_text_27";
constexpr float notice = 28;  // more height, for the line that nothing follows

std::vector<FortressBuff> listOf(const FortressBuffs& buffs) {
    std::vector<FortressBuff> list;
    for (const auto& [id, value] : buffs) list.push_back({id, value, {}});
    return list;
}
}  // namespace

assembleFortressBuffView::assembleFortressBuffView() : touchBaseView("assembleFortressBuffView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("fortress_text_25"));
    child<Text>("Text_Tips").setText(i18n("fortress_text_35"));
    for (const char* name : {"Node_Title", "Node_Single", "Node_MemberSingle"}) child(name).setVisible(false);
    child<engine::VirtualList>("ScrollView_item")
        .setSource({.count = [this] { return int(entries_.size()); },
                    .kind = [this](int index) { return int(entries_[size_t(index)].kind); },
                    .measure =
                        [this](int index) {
                            constexpr float width = 550, heights[] = {40, 38, 168};
                            const Entry& entry = entries_[size_t(index)];
                            return engine::Size{width, heights[entry.kind] + (entry.isEmpty ? notice : 0)};
                        },
                    .make =
                        [this](int kind) {
                            static constexpr const char* templates[] = {"Node_Title", "Node_Single", "Node_MemberSingle"};
                            return shownCopy(child(templates[kind]));
                        },
                    .fill = [this](Node& node, int index) { fill(node, entries_[size_t(index)]); }});
}

void assembleFortressBuffView::initData(int64_t queueID, const March& leaderQueue) {
    VeskDGetCtrl<militaryFortressCtrl>().reqMilitaryFortessQueueBuffList(queueID);
    queueID_ = queueID;
    leader_ = leaderQueue;
    marches_ = mapCtrl().getQueueRootByWar().getMassQueuesAttackQueues(leaderQueue);
}

void assembleFortressBuffView::onMessageListener() {
    closeWithAsker();
    VeskDAddMessage<MESSAGE_MILITARY_FORTRESS_REFRESH>(this, [this](auto& answer) {
        if (answer.buffList && answer.queueID == queueID_) show(*answer.buffList);
    });
}

void assembleFortressBuffView::show(const std::map<Uid, FortressBuffs>& buffsByLord) {
    entries_.clear();
    const Uid leader = leader_.from.uid;
    const FortressBuffs ofLeader = valueIn(buffsByLord, leader);
    const FortressBuffs ofMembers = membersBuffs(buffsByLord, leader);
    add({.title = "fortress_text_26", .isEmpty = ofLeader.empty()});
    addBuffs(ofLeader);
    add({.title = membersTotalTitle, .isEmpty = ofMembers.empty()});
    addBuffs(ofMembers);
    if (!ofMembers.empty()) add({.title = "fortress_text_28"});
    for (const auto& [uid, buffs] : buffsByLord)
        if (!ofMembers.empty() && uid != leader) add({.kind = Member, .uid = uid, .buffs = listOf(buffs)});
    child<engine::VirtualList>("ScrollView_item").refresh(engine::ScrollView::Hold::Start);
}

void assembleFortressBuffView::add(Entry entry) {
    entry.place = entry.kind == Title ? 0 : entries_.back().place + 1;
    entries_.push_back(std::move(entry));
}

void assembleFortressBuffView::addBuffs(const FortressBuffs& buffs) {
    for (const FortressBuff& buff : listOf(buffs)) add({.kind = Buff, .buff = buff});
}

void assembleFortressBuffView::fill(Node& node, const Entry& entry) const {
    part(node, "Image_2").setVisible(entry.place % 2 == 0);
    if (entry.kind == Member) return fillMember(node, entry);
    if (entry.kind == Buff) {
        const auto [title, value, icon] = militaryFortressRead::getTitleAndValueStr(entry.buff.attrID, entry.buff.attrValue);
        part<engine::Image>(node, "Image_buff").setFrame(icon);
        part<Text>(node, "Text_BuffName").setText(title);
        part<Text>(node, "Text_Modulus").setText(value);
        return;
    }
    engine::Node& line = part(node, "Node_Line");
    line.setPosition({line.position().x, entry.isEmpty ? notice : 0});
    part<Text>(node, "Text_Title").setText(i18n(entry.title));
    auto& nobody = part<Text>(node, "Text_NoMember");
    nobody.setVisible(entry.isEmpty);
    nobody.setText(i18n("common_text_927"));
    auto& question = part<engine::Button>(node, "Button_Question");
    question.setVisible(entry.title == membersTotalTitle);
    question.onClick([] {
        VeskDPlaySound();
        VeskDShowHelpMsgTip(i18n("fortress_text_31"));
    });
}

/// Only the buffs are known of a member whose march has gone.
void assembleFortressBuffView::fillMember(Node& node, const Entry& entry) const {
    const auto* march = findIn(marches_, entry.uid, [](const March& each) { return each.from.uid; });
    const MapEnd from = march ? march->from : MapEnd{};
    auto& head = part(node, "CCS_commonHead").attach<commonHead>();
    head.setPlayerID(entry.uid);
    head.setScale(0.72f);
    head.setTouchEnabled(false);
    head.setHeadSprite(from.headid, from.avatar);
    part<Text>(node, "Text_Name").setText(formatPlayerName(from.allianceAbb, from.name));
    auto& buffs = part(node, "ScrollView_Buff").attach<buffScrollView>();
    buffs.setProportion(0.7f);
    buffs.setEmptyText(i18n("fortress_text_19"));
    buffs.updateScrollView({360, 35}, entry.buffs);
}

void assembleFortressBuffView::open(const engine::Value& record) {
    const int64_t rally = record.value("queueID", int64_t{0});
    if (!rally) return showExample();
    const auto leader = mapCtrl().getQueue(rally);
    if (leader) initData(rally, *leader);
    else refuseRecord("no such rally");
}

/// As if some lords with fortresses had met.
void assembleFortressBuffView::showExample() {
    constexpr int castle = 130;
    constexpr size_t lords = 3;
    const Realm& realm = Realm::seen();
    std::map<Uid, FortressBuffs> buffs;
    for (const Uid lord : lordsOfSize(realm, castle, lords)) {
        marches_.push_back({.uid = lord, .from = mapEndOf(realm, cityObjectOf(realm, lord))});
        buffs[lord] = rallyBuffsOf(realm, lord, marches_.size() == 1);
    }
    if (!marches_.empty()) leader_ = marches_.front();
    show(buffs);
}
