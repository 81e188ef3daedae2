#include "screens/arena/arenaRecordView.h"

#include "base/calendar.h"
#include "base/constants/arenaDef.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/list/virtualList.h"
#include "engine/object/value.h"
#include "engine/scene/part.h"
#include "screens/arena/arenaParts.h"
#include "screens/arena/mailItemDetailView.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/loading.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(arenaRecordView)

using engine::part;
using engine::Text;

arenaRecordView::arenaRecordView() : basePanel("arenaRecordView"), list_(child<engine::VirtualList>("Top_Size_ScrollView_record")) {
    constexpr engine::Size rowSize{640, 85};
    isHideCurrentSceneView = true;
    widget<commonFramTitle>("Top_CCS_commonFramTitle_arenaRecord").setTitle(i18n("arena_title_02"));
    list_.setSource({.count = [this] { return int(recordList_.size()); },
                     .measure = [=](int) { return rowSize; },
                     .make = [this](int) { return shownCopy(template_); },
                     .fill = [this](engine::Node& row, int index) { fillRow(row, recordList_[size_t(index)]); }});
}

void arenaRecordView::open(const engine::Value& record) { req4info(record.value("battleType", gArenaBattleType::ARENA_LOCAL)); }

void arenaRecordView::req4info(int battleType) {
    battleType_ = battleType;
    VeskDAskForPage(node(), [battleType] { VeskDGetCtrl<arenaCtrl>().req4battleReport(battleType); });
}

void arenaRecordView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_ARENA_RECORDLIST>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        recordList_ = answer.recordList;
        list_.refresh(engine::VirtualList::Hold::Start);
        VeskDGetCtrl<arenaCtrl>().clickRecordTip(battleType_);
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_DETAILREPORT>(this, [this](auto& answer) {
        VeskDCloseLoading(&node());
        if (!answer.detailReport) return;
        const auto mail = engine::create<mailItemDetailView>();
        mail->show();
        mail->hideRightAndLeftBtn();
        mail->initWithData(arenaltCtrl::reportReMake(*answer.detailReport, battleType_), "key");
    });
    VeskDAddMessage<MESSAGE_SERVER_ARENA_CLOSELOADING>(this, [this](auto&) { VeskDCloseLoading(&node()); });
}

void arenaRecordView::fillRow(engine::Node& row, const ArenaRecord& record) const {
    const ArenaPlayer& opponent = record.bAtker ? record.defInfo : record.atkInfo;
    part<Text>(row, "Text_lord").setText(arenaltCtrl::specialCreateName(opponent, battleType_ != gArenaBattleType::ARENA_LOCAL));
    showArenaHead(part(row, "Image_head"), opponent);
    part<engine::Sprite>(row, "Sprite_result").setFrame(record.bAtker ? "icon_alliancewar_attacker.png" : "icon_alliancewar_defender.png");
    part<Text>(row, "Text_time").setText(directionMarks::around(dateText("%Y-%m-%d %H:%M:%S", record.time)));

    const int fallen = record.newRank - record.oldRank;
    part<Text>(row, "Text_rank").setText(fallen ? formatnumberthousands(std::abs(fallen)) : "");
    auto& arrow = part<engine::Image>(row, "Image_arrow");
    arrow.setVisible(fallen != 0);
    arrow.setFlip(false, fallen > 0);
    arrow.setGrey(fallen > 0);

    const bool hasWon = record.bWin == record.bAtker;  // the record tells whether the attacker won
    part<engine::Image>(row, "Image_result").setFrame(hasWon ? "frame_flag_record_02.png" : "frame_flag_record_01.png");
    auto& plate = part<engine::Image>(row, "Image_sheer");
    plate.setFrame(hasWon ? "frame_warrecord_blue.png" : "frame_warrecord_block.png");
    plate.setGrey(!hasWon);
    auto& result = part<Text>(row, "Text_result");
    result.setText(i18n(hasWon ? "arena_text_win" : "arena_text_lose"));
    result.setColour(hasWon ? COLOR3::YELLOW : COLOR3::GREE);
    part<engine::Button>(row, "Button_replay").onClick([this, index = record.index] {
        VeskDPlaySound();
        VeskDShowLoading(&node());
        VeskDGetCtrl<arenaCtrl>().req4detailReport(battleType_, index);
    });
}
