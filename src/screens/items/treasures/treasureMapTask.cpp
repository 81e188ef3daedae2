#include "screens/items/treasures/treasureMapTask.h"

#include "base/constants/errDef.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/coordinates.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "screens/items/treasures/treasureMapRqSuccess.h"
#include "state/descriptions/itemDesRead.h"
#include "state/descriptions/msgNotice.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "state/player/gametop.h"
#include "state/worldMap/tileArea.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/costs.h"
#include "ui/navigation.h"
#include "ui/nodes/linkedWords.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/timerLabelActivity.h"

REGISTER_VIEW(treasureMapTask)

treasureMapTask::treasureMapTask() : touchBaseView("treasureMapTask"), wish_(widget<commonGoldNormalBtn>("CCS_commonGoldNormalBtn")) {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("treasuremap_text_15"));
    engine::Button &dig = child<engine::Button>("Button_Dig"), &plain = child<engine::Button>("Button_Open");
    dig.setTitle(i18n("AncienTreasure_btn_08"));
    dig.onClick([this] {
        VeskDPlaySound();
        gotoPlace();
    });
    plain.setTitle(i18n("common_text_246_wib"));
    plain.onClick([this] { start(false); });
    wish_.getBtnInstance().onClick([this] { start(true); });
    makeLink(position_, [this] { gotoPlace(); });
}

void treasureMapTask::open(const engine::Value& record) {
    const ItemId id = record.value("id", collectSalaryRead::getTreasureMapInfo().front().treasureMapID);
    if (!collectSalaryRead::find(id)) return refuseRecord("no treasure map " + std::to_string(id));
    BagItem copy;
    if (const int64_t ends = record.value("isLimitedItem", int64_t{0})) copy.isLimitedItem = ends;
    if (const int64_t ends = record.value("isInUseLimitedItem", int64_t{0})) copy.isInUseLimitedItem = ends;
    initData(id, copy);
}

void treasureMapTask::onMessageListener() {
    VeskDAddMessage<MESSAGE_COLLECT_RANK_MESSAGE>(this, [this](auto& change) {
        if (change.subMsg != CollectChange::showOpenSuccess) return;
        VeskDCloseLoading(&node());
        const auto success = engine::create<treasureMapRqSuccess>();
        success->initData(treasureMapRqSuccess::USE_SUCCESS, itemID_);
        success->show();
        closePanel();
    });
}

void treasureMapTask::initData(ItemId itemID, const BagItem& copy) {
    itemID_ = itemID;
    status_ = copy.isInUseLimitedItem ? BINDTASK : NOTBIND;
    limitedTime_ = copy.isInUseLimitedItem.value_or(copy.isLimitedItem.value_or(0));
    engine::Text& name = child<engine::Text>("Text_ItemName");
    name.setText(itemDesRead::getName(itemID));
    name.setColour(itemDesRead::getCardColor(itemID));
    child("Node_BindTask").setVisible(status_ == BINDTASK);
    child("Node_NoBindTask").setVisible(status_ == NOTBIND);
    if (status_ == BINDTASK) showPlace();
    else showTerms();
    if (limitedTime_)
        onlyWhile([ends = limitedTime_] { return serverTime() < ends; },
                  status_ == BINDTASK ? "treasuremap_text_over" : "treasuremap_text_faded");
}

/// The tile, counted from 0.
static Tile placeOf(ItemId map, int64_t time) {
    return mapSyncUtilClient::serverTOClientPos(VeskDGetCtrl<collectSalaryCtrl>().getTaskInfo(map, time));
}

void treasureMapTask::showPlace() {
    engine::Node& stamp = child("Image_LastInfo");
    stamp.setScale(3);
    stamp.run(engine::scaleTo(0.1f, 1));
    child<engine::Text>("Text_Tips").setText(i18n("treasuremap_text_21"));
    position_.setText(coordinatesText(placeOf(itemID_, limitedTime_)));
    widget<timerLabelActivity>("CCS_timerLabelActivity_cooling").beginTime(double(limitedTime_ - serverTime()));
    child<engine::Text>("Text_LeftTime").setText(i18n("treasuremap_text_22"));
    child<engine::Text>("Text_BindTask").setText(i18n("treasuremap_text_inTime"));
}

/// Whole, or with what is left over: 90, 1.5
static std::string minutesOf(int64_t seconds) {
    std::string minutes = std::to_string(seconds / 60);
    if (const int64_t hundredths = seconds % 60 * 100 / 60) {
        minutes += "." + std::to_string(hundredths + 100).substr(1);
        if (minutes.back() == '0') minutes.pop_back();
    }
    return minutes;
}

std::string fadingText(const collectSalaryRead::TreasureMap& map) {
    return i18n("treasuremap_text_16", {{"num", minutesOf(map.limitTime)}});
}

void treasureMapTask::showTerms() {
    const collectSalaryRead::TreasureMap& map = *collectSalaryRead::find(itemID_);
    const auto show = [this](std::string_view name, std::string_view key, int64_t seconds) {
        child<engine::Text>(name).setText(i18n(key, {{"num", minutesOf(seconds)}}));
    };
    child<engine::Text>("Text_Explain_Up").setText(i18n("treasuremap_dec_01"));
    child<engine::Text>("Text_Explain_Down").setText(fadingText(map));
    show("Text_OpenTime", "treasuremap_text_17", map.excavateTime);
    show("Text_OpenTime_0", "treasuremap_text_18", map.wishTime);
    wish_.initData({.title = i18n("treasuremap_text_19"), .gold = map.wishGold});
    wish_.checkEnoughGold(map.wishGold);
}

void treasureMapTask::start(bool isWish) {
    VeskDPlaySound();
    if (worldMapDefine::ownMapId() != gametop::getKingdomID())
        return VeskDShowMsgTip(i18n(msgNotice::getTipCode(gErrDef::Err_NOT_IN_THIS_KINGDOM)));
    if (isWish && !VeskDEnoughGold(collectSalaryRead::find(itemID_)->wishGold)) return;
    VeskDGetCtrl<collectSalaryCtrl>().reqGetBeginTaskData({.isWish = isWish, .itemID = itemID_, .createTime = limitedTime_});
}

void treasureMapTask::gotoPlace() {
    if (VeskDGotoPlaceAtHome(placeOf(itemID_, limitedTime_))) VeskDRemoveAllPanelFromManager();
}
