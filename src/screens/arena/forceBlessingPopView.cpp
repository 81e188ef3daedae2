#include "screens/arena/forceBlessingPopView.h"

#include "base/constants/arenaDef.h"
#include "base/records/player.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/object/value.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "ui/costs.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/htmlRichText.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/panels/secondTap.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(forceBlessingPopView)

using engine::Text;

static constexpr int refreshMaxTimes = 9999;

forceBlessingPopView::forceBlessingPopView() : touchBaseView("forceBlessingPopView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("circus_text_18"));
    child<Text>("txtForce").setText(i18n("circus_text_22"));
    child<Text>("txtIns").setText(i18n("circus_text_24"));
    child<Text>("txtRefresh").setText(i18n("common_text_911"));
    button_.onClick([this] { draw(); });
}

void forceBlessingPopView::open(const engine::Value& record) { initData(record.value("battleType", gArenaBattleType::ARENA_LOCAL)); }

void forceBlessingPopView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_ARENA_REFRESH_BUFF>(this, [this](auto&) {
        VeskDCloseLoading(&node());
        initData(bType_);
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_CLOSELOADING>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    // At midnight the draws cost as little as at first; gold that was bought meanwhile may cover the price.
    VeskDAddMessage<MESSAGE_SERVER_ARENA_MYINFOCHANGE, MESSAGE_LORDINFO_UPDATE_BASE>(this, [this](auto&) { initData(bType_); });
}

int64_t forceBlessingPopView::price() const {
    const int drawn = VeskDGetCtrl<arenaCtrl>().getBattleInfo(bType_).refreshBuffTimes;
    return arenaltCtrl::getCostGoldByTypeAndTimes(bType_, drawn + 1).Gold;
}

void forceBlessingPopView::initData(std::optional<int> bType) {
    if (!bType) return;
    bType_ = *bType;
    showPrice(VeskDGetCtrl<arenaCtrl>().getBattleInfo(bType_).refreshBuffTimes);
    showBlessings();
}

void forceBlessingPopView::showPrice(int drawn) {
    const int64_t gold = price();
    const bool isOver = drawn >= refreshMaxTimes;
    priceGroup_.setVisible(gold > 0 && !isOver);
    button_.setTitle(isOver ? i18n("common_text_max") : gold > 0 ? "" : i18n("circus_text_23"));
    button_.title().setColour(isOver ? COLOR3::RED : COLOR3::WHITE);
    setUsable(button_, !isOver);
    const bool canPay = VeskDEnoughGold(gold, true);
    child<Text>("txtGold").setText(formatnumberthousands(gold));
    VeskDToCenter(child("Node_cost"), 6, VeskDFIsRA());
    for (const char* name : {"txtRefresh", "txtGold"}) showPayable(child<Text>(name), canPay, COLOR3::YELLOW);
}

void forceBlessingPopView::showBlessings() {
    constexpr size_t lines = 2;
    Text* blessings[lines] = {&child<Text>("txtBlessing_1"), &child<Text>("txtBlessing_2")};
    for (Text* line : blessings) line->setVisible(false);
    const auto drawn = VeskDGetCtrl<arenaCtrl>().getBattleInfo(bType_).personalBuff;
    for (size_t i = 0; i < std::min(lines, drawn.size()); ++i) {
        const auto* kind = arenaltCtrl::getArmyBuff(drawn[i].effectType);
        if (!kind) continue;
        blessings[i]->setMarkup(i18n_html(
            "common_text_1298",
            {{"title", i18n(kind->effectName) + " ", {.colour = colours::cardText}}, {"value", numberText(double(drawn[i].value) / 10)}},
            {.colour = colours::cardHeading}));
        blessings[i]->setVisible(true);
    }
    child("txtNoBlessing").setVisible(drawn.empty());
    const auto restraints = arenaltCtrl::getRestraintList(bType_);
    const char* const places[] = {"txtInfantry", "txtCavalry", "txtArcher"};
    for (size_t i = 0; i < std::min(std::size(places), restraints.size()); ++i)
        child<Text>(places[i]).setMarkup(i18n_html(
            restraints[i].effectName, {{"num", numberText(double(restraints[i].Buffdigit) / 10) + "%", {.colour = colours::cardHeading}}},
            {.colour = colours::cardText}));
}

void forceBlessingPopView::draw() {
    VeskDPlaySound();
    const int64_t gold = price();
    if (!VeskDEnoughGold(gold)) return;
    if (!gold || !wasFree_) {
        wasFree_ = !gold;
        return request();
    }
    VeskDShowBuyBox({.msg = i18n("arena_text_blessAgain", {{"gold", gold}}), .gold = gold, .title = i18n("common_text_282")},
                    [self = engine::WeakRef(this)](int answer, bool) {
                        if (answer != MSGBOX_CALLBACK_YES || !self.get()) return;
                        self.get()->wasFree_ = false;
                        self.get()->request();
                    });
}

void forceBlessingPopView::request() {
    shieldFromSecondTap();
    VeskDShowLoading(&node());
    VeskDGetCtrl<arenaCtrl>().reqRefreshBuff(bType_);
}
