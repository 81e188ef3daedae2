#include "screens/worldMap/warHall/allianceWarRallyMember.h"

#include "base/constants/armyDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/chat.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/worldMap/dispatch/worldDispatchArmyView.h"
#include "screens/worldMap/marches/speedUpReCallBuyView.h"
#include "screens/worldMap/marchLists/marchBands.h"
#include "screens/worldMap/warHall/rallyActions.h"
#include "state/alliance/allianceDesRead.h"
#include "state/descriptions/featureNames.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapUtil.h"
#include "state/worldMap/marches/marchRecord.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/heads.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/controls/commonBtnInstance.h"
#include "ui/widgets/lists/FoldingList.h"

REGISTER_VIEW(allianceWarRallyMember)

using namespace gAWarRallyMemberType;
using namespace gMapMoveLineStatusType;

namespace {
constexpr float headHeight = 120, belowDetails = 10;
constexpr float recallBand = 60;

/// The highest levels first.
std::vector<TroopCount> inOrder(std::vector<TroopCount> army) {
    std::ranges::sort(army, {}, [](const TroopCount& kind) { return std::pair(-(kind.id % 100), kind.id % 1000); });
    return army;
}

void openItems(int itemType, int64_t march) {
    const auto box = engine::create<speedUpReCallBuyView>();
    box->initData(itemType, {.troopsID = march});
    box->show();
}

/// A small picture beside the head, made once.
void showBeside(const engine::Node& head, engine::Ref<engine::Sprite>& mark, const std::string& frame, float scale, float up) {
    constexpr float aside = 30;
    if (!mark) head.parent()->add(mark = engine::create<engine::Sprite>(), 1);
    mark->setFrame(frame);
    mark->setScale(scale);
    mark->setPosition(head.position() + engine::Vec2(aside, up));
}
}  // namespace

// --- Its height

allianceWarRallyMember::Details allianceWarRallyMember::Details::of(const Data& data) {
    const bool isSelfTeam = data.queue.uid == gametop::getPlayerID() && data.teamStatus == gAWarViewMemberType::NONE;
    return {data.queue, isSelfTeam, (isSelfTeam || data.isCaptain) && !data.isUnderWay};
}

float allianceWarRallyMember::Details::height() const { return MarchBands().heightOf(queue) + (isShowDetail ? recallBand : 0); }

float allianceWarRallyMember::getSingleH(const Details* details) {
    const float height = details ? details->height() : 0;
    return headHeight + (height > 0 ? height + belowDetails : 0);
}

// --- What it shows

allianceWarRallyMember::allianceWarRallyMember(engine::Body body) : baseView(furnished(std::move(body), "allianceWarRallyMember")) {
    speedUp_.setTitle(i18n("common_text_018"));
    speedUp_.onClick([this] { speedUp(); });
    recall_.onClick([this] { recall(); });
    engine::onTap(head_, [this](engine::Touch&) { tapped(); });
    engine::setTouch(head_, engine::Touch::Pass);
    frame_.attach<commonBtnInstance>().setHandle(
        [this](engine::Node&, engine::Phase, ItemId) { VeskDSendMessage(MESSAGE_CHAT_REQUEST_LORD_INFO{.playerID = data_.queue.uid}); });
}

void allianceWarRallyMember::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIACNE_WAR_RALLY_MASS_UPDATE>(this, [this](auto& rally) {
        auto* panel = dispatchPanel_.get();
        if (!panel || !rally.massNum || !rally.maxMassNum) return;
        if (VeskDSearchPanelFromManager(panel)) panel->updateMaxCount(std::max<int64_t>(0, *rally.maxMassNum - *rally.massNum));
        else dispatchPanel_ = nullptr;
    });
}

void allianceWarRallyMember::initData(const Data& data, const Details* details) {
    data_ = data;
    const bool isMember = data.type == FULL;
    stopTimer();
    member_.setVisible(isMember);
    march_.setVisible(false);
    notice_.setVisible(!isMember);
    frame_.attach<commonBtnInstance>().setTouchSwitch(isMember);
    if (isMember) showMember();
    else showPlace();
    showMarks();
    showDetails(details);
}

void allianceWarRallyMember::showPlace() {
    const bool isOpen = data_.type == OPEN;
    notice_.setText(i18n(isOpen ? "common_text_303" : data_.type == CLOSED ? "common_text_300" : "common_text_304"));
    icon_.setFrame(isOpen ? "frame_LegendaryKing_green_add" : "icon_fight_block");
    icon_.setScale(isOpen ? 0.9f : 75 / icon_.size().w);
    icon_.setZ(1);
}

void allianceWarRallyMember::showMember() {
    constexpr float headScale = 0.8f;
    const MapEnd& lord = data_.queue.from;
    VeskDGetHeadFromManager(icon_, lord.headid, lord.avatar);
    icon_.setScale(headScale);
    icon_.setZ(0);
    engine::part<engine::Text>(member_, "Text_name").setText(lord.name);
    engine::part<engine::Text>(member_, "Text_troops")
        .setText(i18n("common_text_297", {{"cur", kingdomMapUtil::getArmyCount(data_.queue.army)}}));
    showStatus();
}

void allianceWarRallyMember::showStatus() {
    using namespace gAWarViewMemberType;
    const bool isThere = data_.queue.status == moveLineStatusTypeWorking, isMoving = data_.queue.status == moveLineStatusTypeMoving;
    const bool attacks = data_.teamStatus == ATTACKER || data_.teamStatus == NONE;
    state_.setVisible(isThere);
    state_.setText(i18n(attacks ? "common_text_298" : "common_text_2608"));
    march_.setVisible(isMoving);
    speedUp_.setVisible(data_.ownTeam && !worldMapDefine::isInWarForbidSpeed(data_.queue, true));
    if (!isMoving) return;
    timer_ = VeskdCreateTimer(id(), [this](float) { countDown(); });
    countDown();
}

void allianceWarRallyMember::countDown() {
    const int64_t left = queueTimeUtil::getRemainTime(data_.queue), total = queueTimeUtil::getTotalTime(data_.queue);
    engine::part<engine::Text>(march_, "Text_time")
        .setText(i18n("common_text_295", {{"time", VeskDConvertSecondToString(double(std::max<int64_t>(0, left)))}}));
    engine::part<engine::ProgressBar>(march_, "LoadingBar_bar").setPercent(total > 0 ? float(total - left) * 100 / float(total) : 100);
    if (left > 0) return;
    stopTimer();
    VeskDCallOnNextFrame(node(), [arrived = arrived_] { arrived(); });  // the list may be filling this row just now
}

void allianceWarRallyMember::stopTimer() { VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0)); }

/// Marks a talent for rallies, and his rank.
void allianceWarRallyMember::showMarks() {
    constexpr float aside = 30, talentScale = 0.4f, rankScale = 0.6f;
    const bool isMember = data_.type == FULL, hasTalent = isMember && data_.queue.attr.contains(gAttributeEnum::MASS_SLAVE_ATTACK_RATE);
    const auto rank = isMember ? data_.queue.from.allianceRank : std::nullopt;
    if (hasTalent && !talent_) {
        showBeside(frame_, talent_, "frame_lantutianfu_shaixuan_kuan", talentScale, aside);
        auto& skill = talent_->add(engine::create<engine::Sprite>(talentSkillCtrl::getSkillIcon(2)));
        skill.setScale(0.3f / talentScale);
        skill.setPosition({talent_->size().w / 2, talent_->size().h / 2});
    }
    if (rank) showBeside(frame_, rank_, allianceDesRead::getIcon(*rank), rankScale, -aside);
    if (talent_) talent_->setVisible(hasTalent);
    if (rank_) rank_->setVisible(rank.has_value());
}

void allianceWarRallyMember::showDetails(const Details* details) {
    constexpr float rowGap = 4;
    const float height = details ? details->height() : 0, top = getSingleH(details);
    showFoldArrow(engine::part(member_, "Sprite_arr"), details);
    engine::Node& line = engine::part(details_, "Node_line");
    for (const engine::Ref<engine::Node>& part : std::vector(details_.children()))
        if (part.get() != &line) part->remove();
    line.setVisible(details);
    line.setPosition({line.position().x, height});

    node().setSize({node().size().w, top});
    details_.setSize({details_.size().w, height});
    background_.setSize({background_.size().w, top - rowGap});
    for (engine::Node* hanging : std::initializer_list<engine::Node*>{&head_, &background_})
        hanging->setPosition({hanging->position().x, top});
    details_.setPosition({details_.position().x, top - headHeight});

    recall_.setVisible(details && details->isShowDetail);
    recall_.setTitle(i18n(details && details->isSelfTeam ? "common_text_017" : "common_text_302"));
    if (!details) return;
    March march = details->queue;
    march.army = inOrder(std::move(march.army));
    MarchBands().hang(details_, march, height);
}

// --- What the player does with it

void allianceWarRallyMember::tapped() {
    VeskDPlaySound();
    if (data_.type == FULL) clicked_();
    if (data_.type == OPEN) join();
}

void allianceWarRallyMember::speedUp() {
    VeskDPlaySound();
    const bool isBanned = data_.queue.isForbidSpeed || !worldMapDefine::isInAtlantis();
    if (!data_.queue.canSpeedUp) return VeskDShowMsgTip(i18n(isBanned ? "common_text_4513" : "atlantiswar_text_0276"));
    openItems(gItemType::MARCH_SPEED_UP, data_.queue.id);
}

void allianceWarRallyMember::recall() {
    VeskDPlaySound();
    const MarchRecord* march = mapCtrl().getMarch(data_.queue.id);
    if (march && mapCtrl().checkRecall(*march) == marchErrors::needsItem) openItems(gItemType::MARCH_BACK, march->id);
    else sendingHome_.ask([id = data_.queue.id] { mapCtrl().reqBackQueueById(id); });
}

void allianceWarRallyMember::join() {
    if (data_.isSelfIn) return VeskDShowMsgTip(i18n("common_text_652"));
    if (!rallyActions::mayFightAt(data_.queue.from)) return;
    rallyActions::join(*this, data_.queue,
                       {.countsWastelandBosses = false, .opened = [this](worldDispatchArmyView& panel) { dispatchPanel_ = &panel; }});
}
