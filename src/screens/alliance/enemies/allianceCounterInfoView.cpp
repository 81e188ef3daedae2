#include "screens/alliance/enemies/allianceCounterInfoView.h"

#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "screens/alliance/enemies/allianceCounterLogView.h"
#include "screens/alliance/enemies/counterEnemies.h"
#include "state/alliance/enemies/allianceCounterSysCtrl.h"
#include "state/alliance/enemies/enemies.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonHead.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceCounterInfoView)

using engine::Text;

allianceCounterInfoView::allianceCounterInfoView() : touchBaseView("allianceCounterInfoView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("CounterSystem_btn_04"));
    child<Text>("Text_title_1").setText(i18n("CounterSystem_text_16"));
    child<Text>("Text_title_2").setText(i18n("CounterSystem_text_18"));
    template_.setVisible(false);
    auto& publish = child<engine::Button>("Button_publish");
    publish.setTitle(i18n("CounterSystem_btn_01"));
    onPress(publish, [this] { counterEnemies::leadTo(data_.uid); });
    onPress(child<engine::Button>("Button_info"), [this] {
        const auto log = engine::create<allianceCounterLogView>();
        log->initData(data_.uid);
        log->show();
    });
}

void allianceCounterInfoView::open(const engine::Value& record) {
    const auto known = VeskDGetCtrl<allianceCounterSysCtrl>().getAllianceEnemyInfo(record.value("uid", Uid{0}));
    if (!known && !record["uid"].isNothing()) return refuseRecord("that lord is no enemy of the alliance");
    initData(known ? *known : counterEnemies::example());
}

void allianceCounterInfoView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_COUNTER_ENEMY_INFO>(this, [this](auto& answer) {
        if (!data_.uid || answer.enemyData.uid != data_.uid) return;
        data_ = answer.enemyData;
        fill();
        showAttacked();
        VeskDCloseLoading(&lose_);
    });
}

void allianceCounterInfoView::initData(const CounterEnemy& enemy) {
    data_ = enemy;
    fill();
    if (!isCounting_) VeskdCreateTimer(id(), [this](float) { countDown(); });
    isCounting_ = true;
    countDown();
    VeskDShowLoading(&lose_, {.size = lose_.size()});
    VeskDGetCtrl<allianceCounterSysCtrl>().getAllianceEnemyInfoReq(enemy.uid);
}

void allianceCounterInfoView::fill() {
    counterEnemies::showHead(node(), data_);
    const bool isPaid = data_.completedPower >= data_.targetPower;
    child<Text>("Text_des").setText(i18n(isPaid ? "CounterSystem_text_isPaid" : "CounterSystem_text_19"));
    child("Button_publish").setVisible(!isPaid);
    child<Text>("Text_power").setText(i18n("CounterSystem_text_17", {{"num1", data_.completedPower}, {"num2", data_.targetPower}}));
    showRewards();
}

void allianceCounterInfoView::showRewards() {
    constexpr float gap = 20;
    engine::Node& row = child("Node_items");
    const std::vector<engine::Ref<engine::Node>> cells = row.children();
    for (const auto& cell : cells) cell->setVisible(false);
    for (size_t i = 0; i < data_.completeRewards.size(); ++i) {
        const engine::Ref<engine::Node> cell = i < cells.size() ? cells[i] : cells.front()->clone();
        if (i >= cells.size()) row.add(cell);
        cell->setVisible(true);
        auto& award = cell->attach<commonItemAward>();
        award.setOwnView(node());
        award.initData(data_.completeRewards[i].id, data_.completeRewards[i].count);
    }
    VeskDToCenter(row, gap, VeskDFIsRA());
}

/// Two in a row, the first where reading starts.
void allianceCounterInfoView::showAttacked() {
    struct Pair {
        std::array<std::optional<CounterEnemy::Player>, 2> players;
        bool isShaded;
    };
    std::vector<Pair> pairs;
    for (size_t i = 0; i < data_.attackList.size(); ++i) {
        if (i % 2 == 0) pairs.push_back({.isShaded = i % 4 == 2});
        pairs.back().players[i % 2] = data_.attackList[i];
    }
    auto& list = lose_.attach<commonAutoScrollList>();
    list.setSingleCreate([this] { return shownCopy(template_); });
    fitList(lose_, template_.size().h * float(pairs.size()));
    list.updateScrollView(template_.size(), std::move(pairs), [](engine::Node& row, const Pair& pair) {
        engine::part(row, "Image_single").setVisible(pair.isShaded);
        for (const size_t side : {0, 1}) {
            engine::Node& half = engine::part(row, side ? "Node_left" : "Node_right");
            const auto& player = pair.players[side];
            half.setVisible(player.has_value());
            if (!player) continue;
            auto& head = engine::part(half, "CCS_commonHead_head").attach<commonHead>();
            head.setHeadSprite(player->iconID, player->avatar);
            head.setPlayerID(player->uid);
            engine::part<Text>(half, "Text_name").setText(player->nickName);
        }
    });
}

void allianceCounterInfoView::countDown() {
    const int64_t left = data_.time + enemyIsListedFor - serverTime();
    if (left <= 0) return closePanel();
    child<Text>("Text_time").setText(i18n("CounterSystem_text_20", {{"time", VeskDConvertSecondToString(double(left))}}));
}
