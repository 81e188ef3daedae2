#include "screens/army/troopFlagView.h"

#include "base/constants/armyDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineInterface.h"
#include "base/constants/wholeDefineTask.h"
#include "base/prices.h"
#include "base/records/army.h"
#include "base/records/items.h"
#include "base/records/mainCity.h"
#include "base/records/marches.h"
#include "base/records/worldmap.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/scene/part.h"
#include "screens/army/armyTotals.h"
#include "screens/army/presets/presetButtons.h"
#include "screens/army/presets/troopFlagTeams.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/armyltCtrl.h"
#include "state/descriptions/armyDesRead.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/queues/queueCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/dialogs/commonSpeedUpByItemBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"

REGISTER_VIEW(troopFlagView)

using engine::part;
using engine::Text;

namespace {
constexpr size_t perLine = 4;
constexpr float cellPitch = 155, gapBelow = 10;
constexpr float rowHeights[] = {160, 40, 264, 5};  // by Row::Kind

std::optional<Queue> runningPromotion() { return VeskDGetCtrl<queueCtrl>().queryQueue(int64_t(gQueueTypeDef::prompt_army)); }

void cancelPromotion() {
    VeskDPlaySound();
    VeskDShowMsgBox(i18n("arms_promotion_text_01"), i18n("common_text_204"), i18n("common_text_185"), [](int answer, commonPromptBox&) {
        if (answer == MSGBOX_CALLBACK_YES) VeskDGetCtrl<queueCtrl>().cancelQueueReq(int64_t(gQueueTypeDef::prompt_army));
    }).onlyWhile([] { return runningPromotion().has_value(); }, "common_text_nothingToStop");
}

/// The box of either way pays by itself.
void speedUpPromotion() {
    VeskDPlaySound();
    const auto queue = runningPromotion();
    if (queue && !worldMapDefine::isInWarForbidSoldier()) openSpeedUp(*queue, i18n("common_text_765"));
}
}  // namespace

troopFlagView::troopFlagView()
    : basePanel("troopFlagView"),
      list_(child<engine::VirtualList>("Top_Size_ScrollView_troop")),
      toCamp_(child<engine::Button>("Button_camp")) {
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_flag").setTitle(i18n("mainui_text_army"));
    presets_ = presetButtons(node(), [](int preset) {
        const auto editor = engine::create<troopFlagTeams>();
        editor->req4result(preset);
        editor->show();
    });
    list_.setSource({.count = [this] { return int(rows_.size()); },
                     .kind = [this](int index) { return int(rows_[size_t(index)].kind); },
                     .measure =
                         [this](int index) {
                             return engine::Size{640, rowHeights[rows_[size_t(index)].kind] + gapBelow};
                         },
                     .make = [this](int kind) { return makeRow(kind); },
                     .fill = [this](engine::Node& node, int index) { fillRow(node, rows_[size_t(index)]); }});
    onPress(toCamp_, [] {
        VeskDRemoveAllPanelFromManager();
        mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::TRAIN_SOLDIERS);
    });
    initDetail();
    initData();
}

void troopFlagView::onMessageListener() {
    const auto refresh = [this](auto&) { refreshData(); };
    VeskDAddMessage<MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, MESSAGE_ARMY_INFO_UPDATE, MESSAGE_ARMY_DISMISSAL, MESSAGE_ARMY_TRAIN_IMM_BACK,
                    MESSAGE_MAINCITYVIEW_UPDATE_FLAG_COOLING_PANEL, MESSAGE_MAINCITYVIEW_UPDATE_FLAG_ARMY,
                    MESSAGE_SERVER_WORLD_MAP_EVENT_LSIT_INFO_NEW>(this, refresh);
    VeskDAddMessage<MESSAGE_WALLS_TROOPNAME_CHANGENAME>(this, [this](auto&) { namePresets(presets_); });
}

/// Below the words in the middle of the empty list.
void troopFlagView::fitToScreen() {
    constexpr float underMiddle = 112;
    toCamp_.setPosition({toCamp_.position().x, list_.size().h / 2 - underMiddle});
}

engine::Node* troopFlagView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName != "promotable") return basePanel::gameGuide_getTarget(itemName);
    for (const Row& row : rows_)
        for (const troopFlagCell::Troop& troop : row.troops)
            if (VeskDGetCtrl<armyCtrl>().isCanPromote(troop.id)) return list_.find(std::to_string(troop.id));
    return nullptr;
}

void troopFlagView::refreshData() {
    initData();
    initDetail();
}

void troopFlagView::initDetail() {
    part<Text>(node(), "Text_armyNum").setText(armyTotals::troops());
    part<Text>(node(), "Text_foodCostNum").setText(armyTotals::upkeep());
    part<Text>(node(), "Text_woundNum").setText(armyTotals::wounded());
    part<Text>(node(), "Text_marchNum").setText(armyTotals::marches());
    for (const std::string_view row : {"Node_info1", "Node_info2"}) VeskDToCenter(child(row), 20, VeskDFIsRA());
}

// --- The list

void troopFlagView::initData() {
    const auto& army = VeskDGetCtrl<armyCtrl>();
    VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
    promoteQueue_ = runningPromotion();
    rows_.clear();
    const bool hasAny = promoteQueue_ || army.getTotalArmyCount() > 0 || !army.getTrapList().empty();  // they may all be away
    toCamp_.setVisible(!hasAny);
    if (promoteQueue_) rows_.push_back({.kind = Row::Promotion});
    if (hasAny) {
        rows_.push_back({.title = i18n("common_text_1166", {{"have", army.getInnerCityNormalArmy()}})});
        addTroops(army.getArmyList(), false);
        rows_.push_back({.title = i18n("common_text_1508") + ": " + formatnumberthousands(army.getTrapTotalCount())});
        addTroops(army.getTrapList(), true);
    }
    list_.refresh();
}

/// Each type of soldiers begins a line of its own, its highest kinds first.
void troopFlagView::addTroops(const std::map<ItemId, int64_t>& troops, bool isTrap) {
    std::map<int, std::vector<troopFlagCell::Troop>> groups;
    for (const auto& [id, count] : troops) groups[armyLogic::getArmyTypeByID(id % 1000)].push_back({id, count, isTrap});
    for (auto& [type, kinds] : groups) {
        if (type != groups.begin()->first) rows_.push_back({.kind = Row::Divider});
        rows_.back().troopClass = armyDesRead::getClassName(type);
        std::ranges::sort(kinds, std::greater{}, &troopFlagCell::Troop::id);
        for (size_t i = 0; i < kinds.size(); ++i) {
            if (i % perLine == 0) rows_.push_back({.kind = Row::Cells});
            rows_.back().troops.push_back(kinds[i]);
        }
    }
}

engine::Ref<engine::Node> troopFlagView::makeRow(int kind) {
    static constexpr std::string_view patterns[] = {"Node_promoting", "Node_info", "Panel_armySingle", "Image_line"};
    const auto row = engine::create<engine::Node>();
    row->setSize({640, rowHeights[kind] + gapBelow});
    if (kind == Row::Cells) row->add(shownCopy(child("Image_shelf")));
    for (size_t column = 0; column < (kind == Row::Cells ? perLine : 1); ++column) {
        engine::Node& copy = row->add(shownCopy(child(patterns[kind])));
        const float x = kind == Row::Cells ? VeskDFPosX(640 - cellPitch * (float(column) + 0.5f) - 10) : 320;
        copy.setPosition({x, gapBelow + rowHeights[kind] / 2});
    }
    return row;
}

void troopFlagView::fillRow(engine::Node& node, const Row& row) {
    if (row.kind == Row::Promotion && promoteQueue_) showPromotion(*node.children().front());
    if (row.kind == Row::Title) part<Text>(node, "Text_info").setText(row.title);
    if (row.kind == Row::Title || row.kind == Row::Divider) part<Text>(node, "Text_class").setText(row.troopClass);
    if (row.kind != Row::Cells) return;
    auto& camp = part<engine::Image>(node, "Image_camp");  // where half a line is free
    camp.setVisible(row.troops.size() <= perLine / 2);
    camp.setFrame(buildDescribeRead::getIcon(int64_t(armyltCtrl::armyAttr(row.troops.front().id, ARMY_ATTR::BARRACK_ID))));
    for (size_t column = 0; column < perLine; ++column) {
        engine::Node& cell = *node.children()[column + 1];  // the shelf comes first
        cell.setVisible(column < row.troops.size());
        if (cell.visible()) cell.attach<troopFlagCell>().setInfo(row.troops[column], promoteQueue_.has_value());
    }
}

// --- The promotion that runs

void troopFlagView::showPromotion(engine::Node& block) {
    const QueueWork& work = promoteQueue_->data;
    const int warLevel = armyDesRead::getWarLv(work.toArmyID);
    promotion_ = &block;
    part<engine::Sprite>(block, "Sprite_armyHead").setFrame(armyDesRead::getIcon(work.toArmyID));
    part<engine::Sprite>(block, "Sprite_armyLevel").setFrame(armyDesRead::getLvImg(work.toArmyID));
    part(block, "Sprite_warLv").setVisible(warLevel > 0);
    part(block, "Text_warLv").setVisible(warLevel > 0);
    part<Text>(block, "Text_warLv").setText(std::to_string(warLevel));
    part<Text>(block, "Text_army").setText(armyDesRead::getName(work.toArmyID) + ": " + formatnumberthousands(work.count));
    part<engine::Button>(block, "Button_delete").onClick(cancelPromotion);

    auto& speedUp = part(block, "CCS_commonGoldSmallBtn_speed").attach<commonGoldSmallBtn>();
    if (hasSpeedUpItems(gQueueTypeDef::prompt_army)) speedUp.initData({.text = i18n("common_text_018")}, commonGoldSmallBtn::normal);
    else speedUp.initData({.title = i18n("arms_promotion_btn_02")}, commonGoldSmallBtn::gold);
    speedUp.setColor(gBtnColorDef::YELLOW);
    speedUp.setBright(!worldMapDefine::isInWarForbidSoldier(true));
    speedUp.getBtnInstance().onClick(speedUpPromotion);

    if (!timer_) timer_ = VeskdCreateTimer(id(), [this](float) { countDown(); });
    countDown();
}

/// When it ends the block goes at once; the troops change with the next refresh.
void troopFlagView::countDown() {
    engine::Node* block = promotion_.get();
    const auto queue = runningPromotion();
    const int64_t left = queue ? queue->remaining() : 0;
    if (block) block->setVisible(left > 0);
    if (left <= 0) {
        VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
        promoteQueue_.reset();
        return;
    }
    if (!block) return;
    const int64_t full = std::max<int64_t>(1, queue->ottime.value_or(queue->totaltime));
    part<Text>(*block, "textTime").setText(VeskDConvertSecondToString(double(left)));
    part<engine::ProgressBar>(*block, "LoadingBar_bar").setPercent(float(full - left) * 100 / float(full));
    if (!hasSpeedUpItems(gQueueTypeDef::prompt_army))
        part(*block, "CCS_commonGoldSmallBtn_speed")
            .attach<commonGoldSmallBtn>()
            .setGoldText(serviceFunctions::timeConvertToGold(double(left), serviceFunctions::GoldWork::Army));
}
