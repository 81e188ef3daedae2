/*
 * Lists who has struck one enemy and how much power each of them took. initData keeps the enemy's
 * uid in enemy_ and then asks the controller for the records. They come back later as a message,
 * and its handler fills the rows, so nothing is listed until an answer for that uid arrives.
 */
#include "screens/alliance/enemies/allianceCounterLogView.h"

#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/enemies/counterEnemies.h"
#include "state/alliance/enemies/allianceCounterSysCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/loading.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceCounterLogView)

using engine::Text;

allianceCounterLogView::allianceCounterLogView() : touchBaseView("allianceCounterLogView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("CounterSystem_btn_11"));
    template_.setVisible(false);
}

// Opened without a uid, it takes the one of the example enemy.
void allianceCounterLogView::open(const engine::Value& record) { initData(record.value("uid", counterEnemies::example().uid)); }

void allianceCounterLogView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_COUNTER_RECORD_INFO>(this, [this](auto& answer) {
        // The message carries the uid it belongs to: an answer about another enemy leaves the rows
        // as they are.
        if (answer.uid != enemy_) return;
        std::vector<CounterRecord> records = answer.enemyData;
        // Greatest counterPower first. Equal ones keep the order they came in: 500, 900, 500
        // becomes 900, 500, 500, with the first 500 still ahead of the second.
        std::ranges::stable_sort(records, std::greater(), &CounterRecord::counterPower);
        auto& list = child("ScrollView_scroll").attach<commonAutoScrollList>();
        // The size has to be read here, before the records are moved into the list below.
        fitList(list.node(), template_.size().h * float(records.size()));
        list.setSingleCreate([this] { return shownCopy(template_); });
        list.updateScrollView(template_.size(), std::move(records), [](engine::Node& row, const CounterRecord& record) {
            auto& head = engine::part(row, "CCS_commonHead_head").attach<commonHead>();
            head.setHeadSprite(record.iconID, record.avatar);
            head.setPlayerID(record.uid);
            engine::part<Text>(row, "Text_name").setText(record.nickName);
            engine::part<Text>(row, "Text_power").setText(i18n("CounterSystem_text_34", {{"num", record.counterPower}}));
        });
    });
}

void allianceCounterLogView::initData(Uid enemy) {
    enemy_ = enemy;
    VeskDAskForPage(node(), [enemy] { VeskDGetCtrl<allianceCounterSysCtrl>().getCounterRecord(enemy); });
}
