#include "screens/army/camp/soldiersDetailView.h"

#include "base/constants/buildDef.h"
#include "base/constants/edition.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/army.h"
#include "base/records/effects.h"
#include "base/records/mainCity.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/army/camp/dissolveSoldiersView.h"
#include "screens/army/camp/soldierCard.h"
#include "screens/army/camp/soldierSkillSingle.h"
#include "screens/army/camp/soldiersPromoteDetailView.h"
#include "state/army/armyCtrl.h"
#include "state/descriptions/armyDesRead.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonScrollIndicatorNumber.h"

REGISTER_VIEW(soldiersDetailView)

soldiersDetailView::soldiersDetailView() : touchBaseView("soldiersDetailView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_title_02"));
    if (!IsArClient()) engine::part(child("CCS_soldierCard_soldier"), "Text_name").setScale(0.8f);
    child<engine::Text>("Text_skills").setText(i18n("common_title_03"));
    skillRow_.setVisible(false);
    promote_.setVisible(false);
    placeButtons();
    promote_.setTitle(i18n("arms_promotion_btn_01"));
    onPress(last_, [this] { turn(-1); });
    onPress(next_, [this] { turn(1); });
    onPress(promote_, [this] { promote(); });
    onPress(dismiss_, [this] { dismiss(); });
    onPress(child<engine::Button>("Button_info"), [] { VeskDShowHelpMsgTip(i18n("soldier_text_17")); });
}

void soldiersDetailView::open(const engine::Value& record) {
    const ItemId armyid = record.value("armyid", ItemId{408});
    initData({record.value("bid", armyDesRead::getBuildID(armyid)),
              record.value("type", armyLogic::getTrapLV(armyid) ? TRAIN_TYPE::TRAP : TRAIN_TYPE::SOLDIERS), armyid});
    if (!record.value("single", false)) return;
    hideLRBtn();
    hidePage();
    setPromoteBtn();
}

void soldiersDetailView::onMessageListener() {
    const auto count = [this](auto&) { updateOwn(); };
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE, MESSAGE_ARMY_DISMISSAL, MESSAGE_MAINCITYVIEW_UPDATE_FLAG_ARMY>(this, count);
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_FLAG_COOLING_PANEL>(this, [this](auto&) { setPromoteBtn(); });
    VeskDAddMessage<MESSAGE_EFFECTS_CHANGED>(this, [this](auto&) {
        if (armyid()) showSoldier(soldierAttributes::Look::Stands);
    });
}

void soldiersDetailView::initData(const SoldierRecord& record) {
    buildID = record.bid, soldierType = record.type;
    const auto levels = armyLogic::getCanTrainList(buildID);
    tableSoldierList = levels.list;
    if (tableSoldierList.empty()) return refuseRecord("no soldiers come from that building");
    if (soldierType == TRAIN_TYPE::TRAP) {  // they have no skills
        skills_.setVisible(false);
        dismiss_.setTitle(i18n("common_text_985"));  // they are taken apart
        stretchAt(skills_.position().y + 1, -skills_.size().h);
    }
    const auto wanted = std::ranges::find(tableSoldierList, record.armyid, &armyLogic::Trainable::armyid);
    index = wanted == tableSoldierList.end() ? std::max(0, levels.highest) : int(wanted - tableSoldierList.begin());
    widget<commonScrollIndicatorNumber>("CCS_commonScrollIndicatorNumber_page")
        .initData({.count = int(tableSoldierList.size()), .intervalWidth = 16, .begin = index + 1});
    updatePage();
}

// --- A page

void soldiersDetailView::showSoldier(soldierAttributes::Look look) {
    const bool trainable = tableSoldierList[size_t(index)].iscantrain;
    auto& card = widget<soldierCard>("CCS_soldierCard_soldier");
    card.initData(armyid(), look);
    card.setGrey(!trainable);
    if (!trainable) engine::part(card.node(), "Node_war").setVisible(false);
}

void soldiersDetailView::updatePage() {
    showSoldier(soldierAttributes::Look::Runs);
    const int level = armyLogic::getArmyLV(armyid()), starLevel = armyDesRead::getStarchange(armyid());
    const bool hints = soldierType == TRAIN_TYPE::SOLDIERS && !armyLogic::isStarArmy(armyid()) && (level == 11 || level == 12) &&
                       VeskDGetBuildStarLv(buildID) < gArmyStar::trainStarLv;
    const std::string name = i18n("Glory_text_26", {{"lv", armyDesRead::getName(armyid())}});
    child<engine::Text>("Text_star").setText(hints ? i18n("Glory_text_01", {{"lv", starLevel}, {"name", name}}) : "");
    shownOwn = held();
    own_.setText(heldInCityText(armyid(), shownOwn));
    dismiss_.setBright(shownOwn > 0 && !worldMapDefine::isInWarForbidSoldier(true));
    updateSkills();
    showPromotion();
    widget<commonScrollIndicatorNumber>("CCS_commonScrollIndicatorNumber_page").setCurLight(index + 1);
}

void soldiersDetailView::updateSkills() {
    constexpr float rowHeight = 90;
    const auto skills = armyDesRead::getSkill(armyid());
    child("Text_skills").setVisible(!skills.empty());
    skills_.content().removeChildren();
    skills_.setContentSize({skills_.size().w, rowHeight * float(skills.size())}, engine::ScrollView::Hold::Top);
    float top = skills_.contentSize().h;
    for (const int64_t skill : skills) {
        const auto row = skillRow_.clone();
        skills_.content().add(row);
        row->setVisible(true);
        row->setAnchor({0, 0});
        row->setPosition({0, top -= rowHeight});
        auto& icon = engine::part(*row, "CCS_soldierSkillSingle_skill").attach<soldierSkillSingle>();
        icon.initData(skill);
        icon.setTouchEnabled(false);
        engine::part<engine::Text>(*row, "Text_name").setText(armyDesRead::getSkillName(skill));
        engine::part<engine::Text>(*row, "Text_des").setText(armyDesRead::getSkillDes(skill));
    }
}

void soldiersDetailView::turn(int by) {
    const int pages = int(tableSoldierList.size());
    index = (index + by + pages) % pages;
    updatePage();
}

// --- How many there are

int64_t soldiersDetailView::held() const { return VeskDGetCtrl<armyCtrl>().getArmyCount(armyid(), ARMY_OPTYPE::NORMAL_ARMY); }

/// The page closes with the last of them. One of whom there were none to begin with stays.
void soldiersDetailView::updateOwn() {
    const int64_t before = std::exchange(shownOwn, held());
    if (before > 0 && shownOwn <= 0) return closePanel();
    own_.setText(heldInCityText(armyid(), shownOwn));
}

void soldiersDetailView::hideLRBtn() {
    last_.setVisible(false);
    next_.setVisible(false);
}
void soldiersDetailView::hidePage() {
    page_.setVisible(false);
    ownRow_.setPosition(page_.position());
}

void soldiersDetailView::setPromoteBtn() {
    updateOwn();
    offersPromotion = true;
    showPromotion();
}

void soldiersDetailView::showPromotion() {
    promote_.setVisible(offersPromotion && soldierType == TRAIN_TYPE::SOLDIERS && VeskDGetCtrl<armyCtrl>().isCanPromote(armyid()));
    placeButtons();
    promote_.setBright(!VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::prompt_army));
}

// --- Buttons

void soldiersDetailView::placeButtons() {
    const float width = layoutRoot()->size().w;
    dismiss_.setPosition({promote_.visible() ? width - promote_.position().x : width / 2, dismiss_.position().y});
}

void soldiersDetailView::promote() {
    if (VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::prompt_army)) return VeskDShowMsgTip(i18n("arms_promotion_text_02"));
    const auto promotion = engine::create<soldiersPromoteDetailView>();
    promotion->initData(armyid());
    promotion->show();
    closePanel();
}

void soldiersDetailView::dismiss() {
    if (soldierType == TRAIN_TYPE::SOLDIERS && worldMapDefine::isInWarForbidSoldier()) return;
    openDismissal(armyid());
}
