#include "screens/arena/arenaPriceView.h"

#include "base/constants/arenaDef.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/lists/ctGridScroll.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(arenaPriceView)

using engine::part;
using engine::Text;

arenaPriceView::arenaPriceView()
    : touchBaseView("arenaPriceView"),
      list_(child("ScrollView_content").attach<ctGridScroll>()),
      time_(VeskDCreateTimerLabel(child<Text>("Text_des"))) {
    constexpr int kept = 20;
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n("common_text_2194"));
    child<Text>("Text_tip").setText(i18n("arena_text_17", {{"num", kept}}));
    auto& gain = child<engine::Button>("Button_gain");
    gain.setTitle(i18n("common_text_1146"));
    gain.setEnabled(false);
    gain.onClick([this] {
        VeskDPlaySound();
        VeskDShowLoading(&node());
        VeskDGetCtrl<arenaCtrl>().req2gainReward(battleType_);
    });
}

void arenaPriceView::open(const engine::Value& record) {
    const int battleType = record.value("battleType", gArenaBattleType::ARENA_LOCAL);
    req4info(battleType, std::max(1, VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType).arenaGroup));
}

void arenaPriceView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_ARENA_REWARDTIME>(this, [this](auto&) { req4info(battleType_, blockID_); });  // one came just now
    VeskDAddMessage<MESSAGE_SERVER_ARENA_GAINREWARD>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (answer.gainItems) {
            VeskDShowMsgTip(i18n("arena_text_14"));
            std::vector<GainedItem> gained;
            for (const ArenaGain& item : *answer.gainItems)
                gained.push_back({.iid = item.id, .itemCount = item.count, .rate = std::max(1, item.rate)});
            VeskDMailGainItems(std::move(gained));
        }
        req4info(battleType_, blockID_);
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_CLOSELOADING>(this, [this](auto&) { VeskDCloseLoading(&node()); });
}

void arenaPriceView::req4info(int battleType, int blockID) {
    battleType_ = battleType;
    blockID_ = blockID;
    rewards_ = VeskDGetCtrl<arenaCtrl>().getBattleInfo(battleType).rewards;
    for (auto& reward : rewards_)
        if (!reward.time) reward.time = serverTime();
    std::ranges::stable_sort(rewards_, std::greater{}, &ArenaInfo::PendingReward::time);
    VeskDGetCtrl<arenaCtrl>().clickRewardTip(battleType);
    initView();
}

void arenaPriceView::countDown() {
    time_.setTimeLast([](const std::string& time, double) { return i18n("arena_text_13", {{"time", time}}); });
    const int64_t seconds = VeskDGetCtrl<arenaCtrl>().getRewardTime(battleType_);
    time_.beginTime(double(seconds));
    child("Text_des").setVisible(seconds > 0);
}

void arenaPriceView::initView() {
    countDown();
    auto& gain = child<engine::Button>("Button_gain");
    setUsable(gain, !rewards_.empty());
    fitList(list_.node(), rowSize.h * float(rewards_.size()));
    if (std::exchange(isListed_, true)) return list_.setNewTable(rewards_);
    list_.init<ArenaInfo::PendingReward>(
        rewards_, [this](const auto& reward) { return makeRow(reward); }, rowSize);
    list_.begin2Run();
}

engine::Ref<engine::Node> arenaPriceView::makeRow(const ArenaInfo::PendingReward& reward) const {
    const auto row = template_.clone();
    row->setVisible(true);
    showRewardTiles(part(*row, "Node_items"), arenaltCtrl::awardOfRank(arenaltCtrl::getRewardByType(battleType_, blockID_), reward.rank),
                    prizes);
    part<Text>(*row, "Text_propTitle").setText(i18n("common_text_617", {{"num", reward.rank}}));
    part<Text>(*row, "Text_propTime").setText(VeskDConvertTimeToDate(reward.time.value_or(serverTime()), {.appendPostfix = true}));
    return row;
}
